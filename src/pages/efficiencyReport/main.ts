import { createApp } from 'vue'
import { guideKeyboard } from '@/ui/keys/keyboardFocus'
import { admittedServer } from '../shared/admittedServer'
import { createReport, reportKey } from './createReport'
import ReportPage from './ReportPage.vue'
import './style.css'

guideKeyboard()
const report = createReport(admittedServer())
createApp(ReportPage).provide(reportKey, report).mount('#app')
void report.loadData()
