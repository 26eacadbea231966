import { createApp } from 'vue'
import ExecutiveCanvas from './ExecutiveCanvas.vue'
import './style.css'

createApp(ExecutiveCanvas).mount('#app')
