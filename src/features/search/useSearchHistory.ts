import { STORE_HISTORY } from '@/common/const/common'
import { useHistory } from '@/store/useHistory'

/** What the passenger has searched for, among deals and in the mall alike. */
export const useSearchHistory = () => useHistory<string>(STORE_HISTORY.PURCHASE_HISTORY)
