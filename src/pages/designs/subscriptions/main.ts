import { createApp } from 'vue'
import './style.css'
import SubscriptionsBoard from './SubscriptionsBoard.vue'

createApp(SubscriptionsBoard).mount('#app')
