import { CircleGauge, Gem, MessageCircleMore, PackageCheck, Radar, Settings, Users, Waypoints } from '@lucide/vue'
import type { Component } from 'vue'
import type { ScreenId } from './mainScreens'

export const screenIcons: Record<ScreenId, Component> = {
  cockpit: CircleGauge,
  chat: MessageCircleMore,
  crm: Users,
  tasks: PackageCheck,
  floorplan: Waypoints,
  radar: Radar,
  subscriptions: Gem,
  settings: Settings,
}
