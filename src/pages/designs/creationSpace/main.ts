/*
 * Shows the creation space design through showDesign, naming '#factory-app' as well.
 */
import { showDesign } from '../shared/showDesign'
import CreationSpace from './CreationSpace.vue'
import './style.css'

showDesign(CreationSpace, '#factory-app')
