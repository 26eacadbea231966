import { createApp } from 'vue'
import RadarPreview from './RadarPreview.vue'
import './style.css'

createApp(RadarPreview).mount('#app')
