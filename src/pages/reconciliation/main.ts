import { createApp } from 'vue'
import { guideKeyboard } from '@/ui/keys/keyboardFocus'
import { createQuestions } from '@/ui/layers/questions'
import { admittedServer } from '../shared/admittedServer'
import { backClosesLayers } from '../shared/backClosesLayers'
import { createDesk, deskKey } from './createDesk'
import ReconciliationPage from './ReconciliationPage.vue'
import './style.css'

guideKeyboard()
const desk = createDesk(admittedServer(), createQuestions())
const app = createApp(ReconciliationPage).provide(deskKey, desk)
backClosesLayers(app)
app.mount('#app')
void desk.loadDashboard()
