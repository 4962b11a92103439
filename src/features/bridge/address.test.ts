/*
 * Checks, purely on strings, how the address of a web page is filled, read and titled. The tables
 * give an address and the exact text expected back, so the order of parameters and their encoding
 * count too. One shared context serves both the trusted and the untrusted cases, and only the flag
 * passed to `addContext` differs.
 */
import { expect, it } from 'vitest'
import { addContext, addParams, getParams, hostTitle } from './address'

const context = { channelId: 'quvano', adminCode: '820004', location: '113.5,22.1', token: 'T1', externalUserId: '7' }
/**
 * `externalUserId` is missing here because `addContext` adds it only behind a route that
 * "isHash=finally" has moved to the end.
 */
const ALL = 'channelId=quvano&adminCode=820004&location=113.5,22.1&token=T1'

// An empty `channelId=` counts as no value, so the name is added again, while `channelId=other`
// stays. "#part" is no route, so the parameters go in front of it; "#/orders" is one and takes
// them behind it.
it.each([
  { address: 'https://a.mo/x', filled: `https://a.mo/x?${ALL}` },
  {
    address: 'https://a.mo/x?q=1&channelId=other',
    filled: 'https://a.mo/x?q=1&channelId=other&adminCode=820004&location=113.5,22.1&token=T1',
  },
  { address: 'https://a.mo/x?channelId=', filled: `https://a.mo/x?channelId=&${ALL}` },
  { address: 'https://a.mo/x?q=1#part', filled: `https://a.mo/x?q=1&${ALL}#part` },
  { address: 'https://a.mo/?q=1#/orders', filled: `https://a.mo/?q=1#/orders?${ALL}` },
  { address: 'https://a.mo/#/orders?type=2', filled: `https://a.mo/#/orders?type=2&${ALL}` },
  {
    address: 'https://a.mo/?q=1#/orders?isHash=finally&sign=YWI=&to=#/x',
    filled: `https://a.mo/?q=1&isHash=finally&sign=YWI=&to=%23/x&${ALL}#/orders?externalUserId=7`,
  },
  {
    address: 'https://a.mo/#/orders?isHash=finally&externalUserId=3',
    filled: `https://a.mo/?isHash=finally&externalUserId=3&${ALL}#/orders`,
  },
])('$address is told everything when trusted', ({ address, filled }) => {
  expect(addContext(address, context, true)).toBe(filled)
})

// `channelId` is the one name of the context outside the private list. The route still moves to
// the end, but without `externalUserId`.
it.each([
  { address: 'https://a.mo/x', filled: 'https://a.mo/x?channelId=quvano' },
  { address: 'https://a.mo/#/orders?isHash=finally', filled: 'https://a.mo/?isHash=finally&channelId=quvano#/orders' },
])('$address is told nothing of the passenger when it is a stranger’s', ({ address, filled }) => {
  expect(addContext(address, context, false)).toBe(filled)
})

it('reads the parameters of the address and of its route', () => {
  // `b` is empty in the first query, so the route's 2 counts. Only the first "=" separates name
  // from value, which keeps the one at the end of `sign`, and the undecodable "%zz" stays as it
  // is.
  expect(getParams('https://a.mo/?sign=YWI=&a=%26&b=&bad=%zz#/x?b=2&appTitle=接送機')).toEqual({
    sign: 'YWI=',
    a: '&',
    b: '2',
    bad: '%zz',
    appTitle: '接送機',
  })
})

// The port is no part of the title. "security-check.evil.test" has exactly 24 characters, the most
// that remain of a longer name.
it.each([
  ['https://a.mo:8443/?appTitle=Quvano', 'a.mo'],
  ['https://www.quvano.com.security-check.evil.test/', '…security-check.evil.test'],
  ['', ''],
])('%s is titled "%s"', (address, title) => expect(hostTitle(address)).toBe(title))

it('what is added stays one value', () => {
  expect(addParams('https://a.mo/x', { inviterId: '7&token=1#' })).toBe('https://a.mo/x?inviterId=7%26token%3D1%23')
})
