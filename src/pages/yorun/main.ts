import { createApp } from 'vue'
import { browserNetwork } from '@/platform/server'
import { guideKeyboard } from '@/ui/keys/keyboardFocus'
import { backClosesLayers } from '../shared/backClosesLayers'
import { fitSlides } from './carousel/fitSlides'
import { createLearningApp } from './createLearningApp'
import { learningAppKey } from './learningApp'
import { startLearningApp } from './startLearningApp'
import YorunPage from './YorunPage.vue'
import './yorun.css'

guideKeyboard()
const app = createLearningApp(browserNetwork(), fitSlides)
startLearningApp(app, () => {
  const page = createApp(YorunPage).provide(learningAppKey, app)
  backClosesLayers(page)
  page.mount('#yorun')
})
