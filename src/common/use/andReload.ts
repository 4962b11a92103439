/**
 * For a step that changes what the page shows: the page asks for the true state also when the step has failed. It may
 * have been carried out, and only its answer lost; a further tap would then be refused for ever.
 *
 *     const { send } = useSending((coupon: Coupon) => andReload(claimCoupon(coupon.id), coupons.load))
 */
export const andReload = <Answer>(step: Promise<Answer>, reload: () => unknown): Promise<Answer> =>
  step.finally(() => void reload())
