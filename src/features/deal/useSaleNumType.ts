import { configKey } from '@/common/api/pay'
import { useExtra } from '@/common/loading/useExtra'

/** The operator's way to show the number of sold pieces. Until it is known, cards show the short form. */
export const useSaleNumType = () => useExtra(async () => (await configKey({ id: 'life.sold.show.config' })).msg).record
