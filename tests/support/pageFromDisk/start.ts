import './page.css'
import { createApp, defineAsyncComponent } from 'vue'

createApp(defineAsyncComponent(() => import('./LatePart.vue'))).mount('main')
