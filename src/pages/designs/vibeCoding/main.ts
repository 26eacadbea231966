import { createApp } from 'vue'
import './style.css'
import VibeStudio from './VibeStudio.vue'

createApp(VibeStudio).mount('#app')
