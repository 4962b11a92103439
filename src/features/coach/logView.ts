import { addCustomerLog } from '@/common/api/log'
import { LOG_OPERATOR, LOG_PAGE } from '@/common/const/log'

export const logView = (page: keyof typeof LOG_PAGE) => addCustomerLog(LOG_PAGE[page], LOG_OPERATOR.VIEW)
