export const FEEDBACK_PAGE = '/pages/personal/feedback/feedback'
export const HISTORY_PAGE = '/pages/personal/feedback/historicalFeedback'
