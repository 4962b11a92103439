/** A screen's path is its route. The parts of one screen lie beside it, with a capital letter. */
export const screens = import.meta.glob(
  [
    './pages*/**/[a-z]*.vue',
    './pages/order/charteredBus/ToBeSubmitted.vue',
    '!./pages/index/index.vue',
    '!./pages/travel/{index,macao}.vue',
  ],
  { base: '../' },
)
