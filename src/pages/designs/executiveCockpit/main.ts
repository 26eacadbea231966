import { createApp } from 'vue'
import { guideKeyboard } from '@/ui/keys/keyboardFocus'
import ExecutiveCockpit from './ExecutiveCockpit.vue'
import './style.css'

guideKeyboard()
createApp(ExecutiveCockpit).mount('#app')
