import { createApp } from 'vue'
import './style.css'
import TwoScreenFactory from './TwoScreenFactory.vue'

createApp(TwoScreenFactory).mount('#app')
