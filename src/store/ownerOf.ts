import type { UserInfo } from '@/common/api/passenger'
import { inTime } from '@/common/loading/inTime'
import { type TransportFailure, request } from '@/common/request'

const NOBODY: TransportFailure = { errMsg: 'request:fail no passenger' }

/**
 * Loads the record of a token's passenger. Fails for a token that is no longer valid, without opening the sign-in page.
 */
export function ownerOf(token: string, options?: Parameters<typeof inTime>[1]): Promise<UserInfo> {
  const header = { Authorization: token }
  return inTime(
    async () => {
      const { data } = await request<UserInfo | null>({
        url: '/app/customer/getInfo',
        header,
        custom: { notShowErr: true },
      })
      if (!data?.id) throw NOBODY
      return data
    },
    { isQuiet: true, ...options },
  )
}
