import { STORE_HISTORY } from '@/common/const/common'
import { useHistory } from '@/store/useHistory'

/** The passenger's earlier searches, which deals and mall share. */
export const useSearchHistory = () => useHistory<string>(STORE_HISTORY.PURCHASE_HISTORY)
