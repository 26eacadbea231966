import { Bot, FlaskConical, GalleryVerticalEnd, Microscope, Puzzle, Radar } from '@lucide/vue'
import type { Component } from 'vue'
import { getUserTovinModules } from '@/features/users/rights'
import type { WorkspaceView } from '@/workspace'

export interface MenuTool {
  label: string
  /** What it is good for, in a few words. */
  note?: string
  badge?: string
  icon: Component
  open(workspace: WorkspaceView): void
  /** Left out of the menu while this is false. */
  isOffered?(workspace: WorkspaceView): boolean
}

/** The tools that the profile menu leads to, in its order. */
export const menuTools: MenuTool[] = [
  {
    label: 'Tovin Radar & OSINT',
    note: 'Trendler, Akademi, Canlı Keşifler & Bilişsel Kütüphane',
    badge: 'İstihbarat',
    icon: Radar,
    open: ({ screens }) => screens.switchMainScreen('radar'),
  },
  {
    label: 'İstihbarat Akışı',
    note: 'Radar Kartları, Kurslar, Kitaplar & Devreye Alma Raporu',
    icon: GalleryVerticalEnd,
    open: ({ menus }) => menus.openRadarModal(),
  },
  {
    label: 'Yazılım Fabrikası',
    note: 'Departmanlar, Ajanlar, İş Akışları & Sprintler',
    icon: FlaskConical,
    open: ({ factory }) => factory.openFactoryModal(),
  },
  {
    label: 'Fabrika Ajanları',
    note: 'Görevler, Onaylar, Rutinler & Belgeler',
    icon: Bot,
    open: ({ agents }) => agents.openFactoryAgents(),
  },
  {
    label: 'Repo Laboratuvarı',
    note: 'Repolar, Skill’ler, Reels Notları & Zihin Haritası',
    icon: Microscope,
    open: ({ lab }) => lab.openDuviVozModal(),
    isOffered: ({ users }) => getUserTovinModules(users.currentUserAccount).includes('duvivoz'),
  },
  {
    label: 'Ajan Yetenekleri',
    note: 'Yüklü Yetenekler & Açık Katalog',
    icon: Puzzle,
    open: ({ users }) => (users.showSkillsModal = true),
  },
]
