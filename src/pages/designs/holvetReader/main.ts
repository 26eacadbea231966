/*
 * Hands the studio component to showDesign and loads its styles.
 */
import { showDesign } from '../shared/showDesign'
import HolvetStudio from './HolvetStudio.vue'
import './style.css'

showDesign(HolvetStudio)
