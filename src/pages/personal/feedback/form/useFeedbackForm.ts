import { reactive, ref, watch } from 'vue'
import { answerOf } from '@/common/answerOf'
import { type Feedback, feedbackList, feedbackSubmit } from '@/common/api/customer'
import { useDraft } from '@/common/keeping/useDraft'
import { isUnanswered } from '@/common/request'
import { orDone } from '@/common/sending/orDone'
import { useBackAfter } from '@/common/sending/useBack'
import { useSending } from '@/common/sending/useSending'
import { alert, success } from '@/common/showing/toast'
import { TOLERANCE } from '@/common/time/backEndClock'
import { strToDate } from '@/common/time/date'
import { SUGGESTION } from '@/features/feedback/kinds'
import { usePictureChooser } from '@/features/pictures/usePictureChooser'
import { type KeptPicture, useUploads } from '@/features/pictures/useUploads'
import { t } from '@/locale'
import { usePage } from '@/shell/lifecycle'
import { entriesOf, threadsOf } from '../history/threads'
import { type Form, bodyOf, readFollowedUp } from './body'

const MOST_PICTURES = 3
const BACK_AFTER = 2000

/**
 * The subjects whose feedback is being sent. If the passenger opens the form again before the answer comes, it is empty,
 * so that the same feedback isn't sent twice.
 */
const sending = new Set<string>()

/** New feedback, or with `lastFeedbackInfo` a follow-up to that entry's reply. */
export function useFeedbackForm() {
  const page = usePage()
  const goBack = useBackAfter(BACK_AFTER)
  const lastFeedbackInfo = readFollowedUp(page)
  const subject = String(lastFeedbackInfo?.id ?? 'new')
  const draft = useDraft<Form & { photos?: KeptPicture[] }>('feedbackDraft', subject)
  const { photos, ...written } = (!sending.has(subject) && draft.left) || {}
  const form = reactive<Form>({ content: '', feedbackType: SUGGESTION, feedbackBizType: 1, ...written })
  const uploads = useUploads(MOST_PICTURES, photos)
  watch([form, uploads.kept], () => draft.keep({ ...form, photos: uploads.kept.value }))
  const isSent = ref(false)
  const { choose, isExplaining } = usePictureChooser({
    words: () => ({ cancel: t('common.button.cancel'), limit: t('mine.feedback.canUpload') }),
  })

  const addPictures = async (room: number) => uploads.add(await choose(room, { isDirect: Boolean(lastFeedbackInfo) }))

  /** Whether the back end has a feedback with these words that was written since `sentAt`. */
  async function hasArrived(sentAt: number): Promise<boolean> {
    const { data } = await feedbackList()
    const isNew = ({ content, createTime }: Feedback) =>
      content === form.content && strToDate(createTime).valueOf() > sentAt - TOLERANCE
    return threadsOf(data).flatMap(entriesOf).some(isNew)
  }

  const { isSending, send: submit } = useSending(async () => {
    if (isSent.value || !uploads.checkSettled()) return
    if (!form.content) return alert(t('mine.feedback.tip.empty'))
    if (!(await uploads.dropFailed())) return
    const sentAt = Date.now()
    sending.add(subject)
    await orDone(
      () => answerOf(feedbackSubmit(bodyOf(form, uploads.fileIds.value, lastFeedbackInfo))),
      async (failure) => isUnanswered(failure) && hasArrived(sentAt),
    ).finally(() => sending.delete(subject))
    isSent.value = true
    // A passenger who has opened the form again may have begun to write something else.
    if (draft.left?.content === form.content) draft.drop()
    success(t('mine.feedback.tip.success'))
    await goBack()
  })

  return { lastFeedbackInfo, form, uploads, isExplaining, isSending, isSent, addPictures, submit }
}
