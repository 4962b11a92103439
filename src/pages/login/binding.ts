/** The WeChat or Apple account that waits for a phone number, by the id that the back end has given to this app. */
let waiting = ''

export const awaitBinding = (customerOauthId: string): void => void (waiting = customerOauthId)
export const endBinding = (): void => awaitBinding('')

/**
 * The id, but only if this app got it from the back end. Anybody can put an id into a link, and a passenger who signed
 * in with it would give its owner their account.
 */
export const ownBinding = (customerOauthId?: string): string => (customerOauthId === waiting ? waiting : '')
