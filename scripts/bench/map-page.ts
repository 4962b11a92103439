/*
 * Mounts the map bench alone, without a store or loaded texts.
 */
import { createApp } from 'vue'
import '@/styles/index.css'
import MapBench from './MapBench.vue'

createApp(MapBench).mount('#app')
