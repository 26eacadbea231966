import { createApp } from 'vue'
import { guideKeyboard } from '@/ui/keys/keyboardFocus'
import CreationSpace from './CreationSpace.vue'
import './style.css'

guideKeyboard()
createApp(CreationSpace).mount('#factory-app')
