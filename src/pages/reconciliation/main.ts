import { createApp } from 'vue'
import { createQuestions } from '@/ui/layers/questions'
import { admittedServer } from '../shared/admittedServer'
import { createDesk, deskKey } from './createDesk'
import ReconciliationPage from './ReconciliationPage.vue'
import './style.css'

const desk = createDesk(admittedServer(), createQuestions())
createApp(ReconciliationPage).provide(deskKey, desk).mount('#app')
void desk.loadDashboard()
