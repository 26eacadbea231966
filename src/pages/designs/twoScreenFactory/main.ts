/*
 * Passes the page's root component to the shared `showDesign`, styles included.
 */
import { showDesign } from '../shared/showDesign'
import './style.css'
import TwoScreenFactory from './TwoScreenFactory.vue'

showDesign(TwoScreenFactory)
