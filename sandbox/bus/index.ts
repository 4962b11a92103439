/*
 * Declares the business of chartered buses for the steering page: its calls, its sample buttons
 * and a list of all hires. Each line is built anew from the hire, so its state follows the clock.
 */
import type { Business, List } from '../business'
import { hireCalls } from './calls'
import { type Hire, hires, statusOf } from './hires'
import { buttons, hireUrl } from './samples'

function lineOf(hire: Hire) {
  const { request, refund, rating } = hire.detail
  const parts = [
    `${hire.number} · ${statusOf(hire)} · MOP ${hire.amount} · isCallOther ${request.isCallOther}`,
    `${request.passengerName} ${request.passengerAreaCode} ${request.passengerPhone}`,
    request.passengerRemark,
    refund && `refund: ${refund.reason}`,
    rating && `level ${rating.starLevel}: ${rating.desc}`,
  ]
  // The filter drops the remark, refund or rating that a hire lacks.
  return { text: parts.filter(Boolean).join(' · '), open: hireUrl(hire) }
}

const orders: List = { name: 'bus.orders', title: 'Orders', lines: () => hires.all().map(lineOf) }

export default { title: 'Chartered buses', calls: hireCalls, buttons, lists: [orders] } satisfies Business
