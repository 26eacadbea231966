import { createApp } from 'vue'
import HolvetStudio from './HolvetStudio.vue'
import './style.css'

createApp(HolvetStudio).mount('#app')
