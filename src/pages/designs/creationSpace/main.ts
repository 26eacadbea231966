import { createApp } from 'vue'
import CreationSpace from './CreationSpace.vue'
import './style.css'

createApp(CreationSpace).mount('#factory-app')
