import { createApp } from 'vue'
import { guideKeyboard } from '@/ui/keys/keyboardFocus'
import LuxuryShowcase from './LuxuryShowcase.vue'
import './style.css'

guideKeyboard()
createApp(LuxuryShowcase).mount('#app')
