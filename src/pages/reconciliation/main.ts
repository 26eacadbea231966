import { createApp } from 'vue'
import { guideKeyboard } from '@/ui/keys/keyboardFocus'
import { createQuestions } from '@/ui/layers/questions'
import { admittedServer } from '../shared/admittedServer'
import { createDesk, deskKey } from './createDesk'
import ReconciliationPage from './ReconciliationPage.vue'
import './style.css'

guideKeyboard()
const desk = createDesk(admittedServer(), createQuestions())
createApp(ReconciliationPage).provide(deskKey, desk).mount('#app')
void desk.loadDashboard()
