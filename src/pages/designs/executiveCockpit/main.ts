import { createApp } from 'vue'
import ExecutiveCockpit from './ExecutiveCockpit.vue'
import './style.css'

createApp(ExecutiveCockpit).mount('#app')
