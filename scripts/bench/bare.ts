import { createApp, h } from 'vue'
import MapView from '@/map/MapView.vue'

/** The barest page that shows a map. The taxi map is compared with it. */
createApp({
  render: () => h(MapView, { style: 'height: 100vh', latitude: 22.1936, longitude: 113.54, scale: 17 }),
}).mount('#app')
