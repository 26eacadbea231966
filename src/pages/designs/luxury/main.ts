/*
 * Mounts the luxury showcase at showDesign's default place, '#app'.
 */
import { showDesign } from '../shared/showDesign'
import LuxuryShowcase from './LuxuryShowcase.vue'
import './style.css'

showDesign(LuxuryShowcase)
