import { createApp } from 'vue'
import { guideKeyboard } from '@/ui/keys/keyboardFocus'
import { admittedServer } from '../shared/admittedServer'
import { backClosesLayers } from '../shared/backClosesLayers'
import { createReport, reportKey } from './createReport'
import ReportPage from './ReportPage.vue'
import './style.css'

guideKeyboard()
const report = createReport(admittedServer())
const app = createApp(ReportPage).provide(reportKey, report)
backClosesLayers(app)
app.mount('#app')
void report.loadData()
