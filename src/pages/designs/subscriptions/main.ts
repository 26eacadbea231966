/*
 * Mounts the subscriptions board at showDesign's default place, '#app'.
 */
import { showDesign } from '../shared/showDesign'
import './style.css'
import SubscriptionsBoard from './SubscriptionsBoard.vue'

showDesign(SubscriptionsBoard)
