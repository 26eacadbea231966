/*
 * Shows the executive cockpit design through showDesign, with no further argument.
 */
import { showDesign } from '../shared/showDesign'
import ExecutiveCockpit from './ExecutiveCockpit.vue'
import './style.css'

showDesign(ExecutiveCockpit)
