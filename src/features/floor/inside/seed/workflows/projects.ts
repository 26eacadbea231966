/** The projects to which workflows belong, as their cards name them. */
export const projects = {
  tovin: { name: 'Tovin (Çekirdek Sistem)', icon: '🏛️' },
  yorun: { name: 'Tovin Yorun', icon: '🦉' },
  tirun: { name: 'Tovin.Tirun', icon: '💹' },
  pendro: { name: 'Pendro', icon: '🥟' },
  kuloterin: { name: 'KuloTerin', icon: '🧳' },
  halcovalabs: { name: 'Halcova Labs', icon: '💊' },
  'qelmarin-fintech': { name: 'Tovin.Qelfora', icon: '🏛️' },
}
