import dayjs from 'dayjs'
import type { Calls } from '../business'
import { timeText } from '../clock'
import { files } from '../files/files'
import { type Customer, type PhoneNumber, forPassenger, isPhone, isSamePhone, passengers } from '../passengers'
import { bodyOf, lacking, ok, refuse, refuseLacking } from '../reply'
import { WRONG_CODE, takeCode } from './sms'

type NewNumber = PhoneNumber & { code: string }

const isBirthday = (day: string) =>
  dayjs(day).format('YYYY-MM-DD') === day && day >= '1900-01-01' && day <= timeText().slice(0, 10)

/** The rule for each field, and the message for a value that breaks it. */
const RULES: Record<string, [fits: (value: string, passenger: Customer) => boolean, refusal: string]> = {
  name: [(name) => /^[\p{Script=Han}A-Za-z\d ]{2,18}$/u.test(name.trim()), '昵稱須為2至18位中文、數字或英文'],
  sex: [(sex) => sex === '1' || sex === '2', '性別不正確'],
  birthday: [isBirthday, '生日不正確'],
  avatar: [(url, { id }) => files().some((file) => file.fileUrl === url && file.customerId === id), '頭像不存在'],
}

function changeNumber(passenger: Customer, { code, phone, phoneAreaCode }: NewNumber): string | undefined {
  const number = { phone, phoneAreaCode }
  if (!isPhone(number)) return '手機號格式有誤'
  // The code is checked first. Otherwise anybody could find out which numbers are known here.
  if (!takeCode(number, code)) return WRONG_CODE
  if (passengers().customers.some((customer) => isSamePhone(customer, number))) return '該手機號已被註冊'
  Object.assign(passenger, number)
}

function changeFields(passenger: Customer, body: Record<string, unknown>): string | undefined {
  const fields = Object.entries(RULES).filter(([name]) => name in body)
  if (fields.length === 0) return '沒有可修改的內容'
  for (const [name, [fits, refusal]] of fields) if (!fits(String(body[name] ?? ''), passenger)) return refusal
  for (const [name] of fields) Object.assign(passenger, { [name]: body[name] })
}

export const profileCalls: Calls = (api) => {
  api.get('/prod-api/app/customer/getInfo', forPassenger(ok))
  api.post(
    '/prod-api/app/customer/edit',
    forPassenger(async (context, passenger) => {
      const body = await bodyOf(context)
      const missing = 'phone' in body && lacking(body, ['phone', 'phoneAreaCode', 'code'])
      if (missing) return refuseLacking(context, missing)
      const refusal = 'phone' in body ? changeNumber(passenger, body as NewNumber) : changeFields(passenger, body)
      return refusal ? refuse(context, refusal) : ok(context)
    }),
  )
}
