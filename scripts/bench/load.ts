/*
 * Shows the list bench at the hash `#list` and the map bench at any other, once the texts have
 * loaded.
 */
import { createPinia } from 'pinia'
import { createApp } from 'vue'
import { loadTexts } from '@/locale'
import '@/styles'
import ListBench from './ListBench.vue'
import MapBench from './MapBench.vue'

await loadTexts('start')
createApp(location.hash === '#list' ? ListBench : MapBench)
  .use(createPinia())
  .mount('#app')
