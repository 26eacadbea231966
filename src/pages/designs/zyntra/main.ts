import { createApp } from 'vue'
import { guideKeyboard } from '@/ui/keys/keyboardFocus'
import './style.css'
import ZyntraStudio from './ZyntraStudio.vue'

guideKeyboard()
createApp(ZyntraStudio).mount('#app')
