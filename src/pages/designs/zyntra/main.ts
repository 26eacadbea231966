import { showDesign } from '../shared/showDesign'
import './style.css'
import ZyntraStudio from './ZyntraStudio.vue'

showDesign(ZyntraStudio)
