import { afterEach, beforeAll, beforeEach, describe, expect, it, vi } from 'vitest'
import type { SaleGoodsExtent } from '@/common/api/purchase'
import { loadTexts, setLocale } from '@/locale'
import { type ContactsDraft, type TravelerDraft, blankTraveler, contactsOf, problemOf } from './traveler'

const EVERYTHING = { contactsCard: 1, contactsBirthdayFlag: 1, contactsGuardianFlag: '1', contactsEmail: 1 }
const NAMES = { contactName: '陳大文', contactFirstName: 'CHAN', contactLastName: 'TAI MAN' }
const ADULT = { ...NAMES, cardType: '1', cardNo: '12345678', contactBirthday: '1990-06-15' }
const GUARDIAN = { contactGuardian: '陳伯', contactGuardianFirstName: 'CHAN', contactGuardianLastName: 'PAK' }

const draftOf = (travelers: Partial<TravelerDraft>[], rest: Partial<ContactsDraft> = {}): ContactsDraft => ({
  travelers: travelers.map((entries) => ({ ...blankTraveler(), ...ADULT, ...entries })),
  areaCode: '00853',
  contactPhone: '66123456',
  contactEmail: 'chan@example.com',
  ...rest,
})

beforeAll(async () => {
  await loadTexts('/pages/life/purchase/submitOrder')
  await setLocale('zh-Hant')
})
beforeEach(() => void vi.setSystemTime(new Date(2026, 2, 10)))
afterEach(() => void vi.useRealTimers())

describe('the first problem', () => {
  it.each<[Partial<TravelerDraft>, string | undefined]>([
    [{}, undefined],
    [blankTraveler(), '請輸入姓名'],
    [{ contactName: '  ' }, '請輸入姓名'],
    [{ contactFirstName: ' ' }, '請輸入拼音姓'],
    [{ contactFirstName: 'CH4N', contactLastName: '' }, '拼音姓只能輸入字母'],
    [{ contactLastName: 'JOÃO' }, '拼音名只能輸入字母'],
    [{ contactLastName: '大文' }, '拼音名只能輸入字母'],
    [{ cardNo: '', contactBirthday: '' }, '請輸入證件號碼'],
    [{ cardNo: '1234567' }, '證件號碼格式錯誤'],
    [{ cardNo: 'A'.repeat(20) }, undefined],
    [{ cardNo: 'A'.repeat(21) }, '證件號碼格式錯誤'],
    [{ contactBirthday: '' }, '請選擇出生日期'],
    [{ contactBirthday: '2008-03-10' }, undefined],
    [{ contactBirthday: '2008-03-11' }, '請輸入監護人'],
    [{ contactBirthday: '2008-03-11', contactGuardian: '陳伯' }, '請輸入監護人拼音姓'],
    [{ contactBirthday: '2008-03-11', ...GUARDIAN, contactGuardianLastName: 'P.' }, '監護人拼音名只能輸入字母'],
  ])('of the traveller %j is %s', (entries, message) => {
    expect(problemOf(draftOf([entries]), EVERYTHING)?.message).toBe(message)
  })

  it.each<[Partial<TravelerDraft>[], Partial<ContactsDraft>, string]>([
    [[{}, { contactName: '' }, { cardNo: '1' }], { contactPhone: '' }, '請輸入出行人2姓名'],
    [[{ cardNo: '1' }, { contactName: '' }], {}, '出行人1證件號碼格式錯誤'],
    [[{ contactFirstName: '1' }], {}, '出行人1拼音姓只能輸入字母'],
    [[{}], { contactPhone: '', contactEmail: '' }, '手機號不可為空'],
    [[{}], { areaCode: '00852', contactPhone: '13800138000' }, '手機號格式有誤'],
    [[{}], { areaCode: '0086', contactPhone: '13800138000', contactEmail: '' }, '請輸入聯繫郵箱'],
  ])('among %j with %j is %s', (travelers, rest, message) => {
    expect(problemOf(draftOf(travelers, rest), { ...EVERYTHING, multiContactsFlag: 1 })?.message).toBe(message)
  })

  it('is the guardian for everybody when no birthday is asked', () => {
    expect(problemOf(draftOf([{}]), { contactsGuardianFlag: 1 })?.message).toBe('請輸入監護人')
  })
})

const PHONE = { contactPhone: '0085366123456' }
const BOTH = { ...PHONE, contactEmail: 'chan@example.com' }
const CHILD = { ...ADULT, contactBirthday: '2020-01-01', ...GUARDIAN }

it.each<[string, SaleGoodsExtent, Partial<TravelerDraft>[], object]>([
  ['names alone', {}, [{ contactFirstName: '  ou  yang ' }], { ...NAMES, contactFirstName: 'OU YANG', ...PHONE }],
  ['no guardian for an adult, whatever was typed', EVERYTHING, [GUARDIAN], { ...ADULT, ...BOTH }],
  ['a list', { ...EVERYTHING, multiContactsFlag: 1 }, [{}, CHILD], { contactList: [ADULT, CHILD], ...BOTH }],
])('sends %s', (_, extent, travelers, body) => {
  expect(contactsOf(draftOf(travelers), extent)).toStrictEqual(body)
})
