import { createApp, h } from 'vue'
import MapView from '@/map/MapView.vue'

/** The least that a page can do to show a map: what the taxi map is measured against. */
createApp({
  render: () => h(MapView, { style: 'height: 100vh', latitude: 22.1936, longitude: 113.54, scale: 17 }),
}).mount('#app')
