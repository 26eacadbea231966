import { createApp } from 'vue'
import { guideKeyboard } from '@/ui/keys/keyboardFocus'
import RadarPreview from './RadarPreview.vue'
import './style.css'

guideKeyboard()
createApp(RadarPreview).mount('#app')
