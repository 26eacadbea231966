import { createApp } from 'vue'
import { guideKeyboard } from '@/ui/keys/keyboardFocus'
import { backClosesLayers } from '../shared/backClosesLayers'
import RadarPreview from './RadarPreview.vue'
import './style.css'

guideKeyboard()
const app = createApp(RadarPreview)
backClosesLayers(app)
app.mount('#app')
