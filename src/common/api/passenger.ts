import { get, type Id, post, type Value } from './call'

export type UserInfo = {
  id: Id
  name: string
  phone: string
  /** "00853", "00852" or "0086" */
  phoneAreaCode: string
  avatar?: string
  /** 1 male, 2 female */
  sex?: Value
  birthday?: string
  /** 1 and 2 run a shop. */
  roleType?: Value
  /** 2 has rides in the dispatch system's history. */
  type?: Value
  inviterId?: Id
}

export type UserChange =
  | Partial<Pick<UserInfo, 'name' | 'avatar' | 'sex' | 'birthday'>>
  | { phone: string; code: string; phoneAreaCode: string }

export const getInfo = get<(query?: object) => UserInfo>('/app/customer/getInfo', { timeout: 15_000 })
export const editUser = post<(body: UserChange) => void>('/app/customer/edit')
