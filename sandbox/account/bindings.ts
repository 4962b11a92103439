import type { Calls } from '../business'
import { type Customer, forPassenger, newId, passengers } from '../passengers'
import { ok, refuse, refuseLacking } from '../reply'

const bindingsOf = ({ id }: Customer) => passengers().oauths.filter(({ customerId }) => customerId === id)

/** The WeChat and Apple identities with which a passenger may sign in. */
export const bindingCalls: Calls = (api) => {
  api.get(
    '/prod-api/app/sysCustomerOauth/list',
    forPassenger((context, passenger) =>
      ok(
        context,
        bindingsOf(passenger).map(({ id, source }) => ({ id, source })),
      ),
    ),
  )
  api.put(
    '/prod-api/app/sysCustomerOauth/bind',
    forPassenger((context, passenger) => {
      const { code: identity, source } = context.req.query()
      if (!identity) return refuseLacking(context, 'code')
      if (source !== 'wechat' && source !== 'apple') return refuseLacking(context, 'source')
      if (bindingsOf(passenger).some((binding) => binding.source === source)) return refuse(context, '請先解除原有綁定')
      const { oauths } = passengers()
      const known = oauths.find((oauth) => oauth.source === source && oauth.identity === identity)
      if (known?.customerId) return refuse(context, '該賬號已綁定其他手機號')
      if (known) known.customerId = passenger.id
      else oauths.push({ id: newId(), source, identity, customerId: passenger.id })
      return ok(context)
    }),
  )
  api.put(
    '/prod-api/app/sysCustomerOauth/unbind',
    forPassenger((context, passenger) => {
      const binding = bindingsOf(passenger).find(({ id }) => String(id) === context.req.query('id'))
      if (!binding) return refuse(context, '綁定記錄不存在')
      passengers().oauths = passengers().oauths.filter((oauth) => oauth !== binding)
      return ok(context)
    }),
  )
}
