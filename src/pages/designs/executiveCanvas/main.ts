import { createApp } from 'vue'
import { guideKeyboard } from '@/ui/keys/keyboardFocus'
import ExecutiveCanvas from './ExecutiveCanvas.vue'
import './style.css'

guideKeyboard()
createApp(ExecutiveCanvas).mount('#app')
