import type { UserAccount } from '@/features/users/contract'

/** Who stands in front of the device until somebody has signed in. */
export const ownerAccount: UserAccount = {
  id: 'usr_orvel',
  username: 'orvel',
  display_name: 'Orvel (Tam Yetkili Yönetici)',
  avatar: '👨‍💻',
  role: 'master',
  allowed_projects: ['tovin', 'yorun', 'ssh', 'pendro', 'drevmark', 'holvet', 'tirun', 'kuloterin'],
}
