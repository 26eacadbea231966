/*
 * Passes the studio's root component to the shared `showDesign`, styles included.
 */
import { showDesign } from '../shared/showDesign'
import './style.css'
import VibeStudio from './VibeStudio.vue'

showDesign(VibeStudio)
