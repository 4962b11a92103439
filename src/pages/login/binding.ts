/** The WeChat or Apple account that waits for a phone number, as the back end has named it to this app. */
let waiting = ''

export const awaitBinding = (customerOauthId: string): void => void (waiting = customerOauthId)
export const endBinding = (): void => awaitBinding('')

/** Anybody can put an id into a link: whoever signed in with it would give its owner the account. */
export const ownBinding = (customerOauthId?: string): string => (customerOauthId === waiting ? waiting : '')
