import { createApp } from 'vue'
import { guideKeyboard } from '@/ui/keys/keyboardFocus'
import HolvetStudio from './HolvetStudio.vue'
import './style.css'

guideKeyboard()
createApp(HolvetStudio).mount('#app')
