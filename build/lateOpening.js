const OPENERS = [
  ...['navigateTo', 'redirectTo', 'switchTab', 'reLaunch', 'navigateBack'],
  ...['goAppNextPage', 'goWebview', 'handleBackPath', 'openOrderTab'],
  ...['openCashier', 'openCouponChooser', 'showActionSheet', 'openShareSheet', 'goThirdAppMap'],
]
/** Calls that tell whether the passenger is still on the page. */
const LOOKS = ['isHere', 'currentPage']
/** The passenger has just answered these, and so is there. */
const QUESTIONS = ['showDialog', 'showActionSheet']

const nameOf = (call) => call?.callee?.name ?? call?.callee?.property?.name

/** Whether a function runs only when a promise has ended, as in `saving.then(() => …)`. */
const isContinuation = ({ parent }) => ['then', 'finally', 'catch'].includes(nameOf(parent))

/**
 * A lint rule: after an `await`, no page or sheet opens, and no page closes, before a look at whether the passenger is
 * still there.
 *
 * @type {import('eslint').Rule.RuleModule}
 */
export const lateOpening = {
  meta: {
    type: 'problem',
    messages: { late: 'The passenger may have left by now: take `useOnward` or `useBack` of src/common/sending/.' },
    schema: [],
  },
  create(context) {
    /** The functions around the present code, each with those parts of its paths that run now. */
    const functions = []
    /** The parts after an `await` without a later look. A branch is a part of its own, and follows on others. */
    const late = new Set()
    const now = () => functions.at(-1).parts
    const begin = (part) => {
      now().add(part)
      if (part.prevSegments.some((earlier) => late.has(earlier))) late.add(part)
    }

    return {
      onCodePathStart({ initialSegment }, node) {
        functions.push({ parts: new Set() })
        if (isContinuation(node)) late.add(initialSegment)
      },
      onCodePathEnd: () => functions.pop(),
      onCodePathSegmentStart: begin,
      onCodePathSegmentEnd: (part) => now().delete(part),
      'AwaitExpression:exit'({ argument }) {
        const isAnswered = QUESTIONS.includes(nameOf(argument))
        for (const part of now()) late[isAnswered ? 'delete' : 'add'](part)
      },
      'CallExpression:exit'(node) {
        if (LOOKS.includes(nameOf(node))) now().forEach((part) => late.delete(part))
        if (OPENERS.includes(node.callee.name) && [...now()].some((part) => late.has(part)))
          context.report({ node, messageId: 'late' })
      },
    }
  },
}
