import { createApp } from 'vue'
import { guideKeyboard } from '@/ui/keyboardFocus'
import LuxuryShowcase from './LuxuryShowcase.vue'
import './style.css'

guideKeyboard()
createApp(LuxuryShowcase).mount('#app')
