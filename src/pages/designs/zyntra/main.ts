import { createApp } from 'vue'
import './style.css'
import ZyntraStudio from './ZyntraStudio.vue'

createApp(ZyntraStudio).mount('#app')
