import { createApp } from 'vue'
import { guideKeyboard } from '@/ui/keys/keyboardFocus'
import './style.css'
import SubscriptionsBoard from './SubscriptionsBoard.vue'

guideKeyboard()
createApp(SubscriptionsBoard).mount('#app')
