import { createApp } from 'vue'
import LuxuryShowcase from './LuxuryShowcase.vue'
import './style.css'

createApp(LuxuryShowcase).mount('#app')
