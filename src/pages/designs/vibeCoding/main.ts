import { createApp } from 'vue'
import { guideKeyboard } from '@/ui/keys/keyboardFocus'
import './style.css'
import VibeStudio from './VibeStudio.vue'

guideKeyboard()
createApp(VibeStudio).mount('#app')
