import { createApp } from 'vue'
import { guideKeyboard } from '@/ui/keys/keyboardFocus'
import './style.css'
import TwoScreenFactory from './TwoScreenFactory.vue'

guideKeyboard()
createApp(TwoScreenFactory).mount('#app')
