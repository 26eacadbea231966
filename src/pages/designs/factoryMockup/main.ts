/*
 * Passes the FactoryMockup component and its '#factory-app' selector to showDesign on load.
 */
import { showDesign } from '../shared/showDesign'
import FactoryMockup from './FactoryMockup.vue'
import './style.css'

showDesign(FactoryMockup, '#factory-app')
