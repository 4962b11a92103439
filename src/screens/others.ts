/** A screen's file is its route; what belongs to one screen alone lies beside it under a capital letter. */
export const screens = import.meta.glob(
  [
    './pages*/**/[a-z]*.vue',
    './pages/order/charteredBus/ToBeSubmitted.vue',
    '!./pages/index/index.vue',
    '!./pages/travel/{index,macao}.vue',
  ],
  { base: '../' },
)
