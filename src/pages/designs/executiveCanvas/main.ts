/*
 * Shows the executive canvas design through showDesign, with no further argument.
 */
import { showDesign } from '../shared/showDesign'
import ExecutiveCanvas from './ExecutiveCanvas.vue'
import './style.css'

showDesign(ExecutiveCanvas)
