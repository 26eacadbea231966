import { createApp } from 'vue'
import { guideKeyboard } from '@/ui/keyboardFocus'
import './style.css'
import SubscriptionsBoard from './SubscriptionsBoard.vue'

guideKeyboard()
createApp(SubscriptionsBoard).mount('#app')
