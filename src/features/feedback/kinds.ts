export const SUGGESTION = 2

/** The kinds of feedback, in the order of the form. */
// prettier-ignore
export const FEEDBACK_TYPE_LIST = [
  { value: SUGGESTION, i18n: 'mine.feedback.suggestions', cn: '意见与建议', tag: '/static/images/person/feedback_tags2.png' },
  { value: 1, i18n: 'mine.feedback.abnormal', cn: '功能异常', tag: '/static/images/person/feedback_tags1.png' },
  { value: 9, i18n: 'mine.feedback.other', cn: '其它', tag: '/static/images/person/feedback_tags9.png' },
]

export const kindOf = (value: unknown) => FEEDBACK_TYPE_LIST.find((kind) => kind.value === Number(value))
