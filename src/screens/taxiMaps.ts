export const screens = import.meta.glob(['./pages/travel/index.vue', './pages/travel/macao.vue'], { base: '../' })
