import type { UserAccount } from '@/features/users/contract'

/** Who stands in front of the device until somebody has signed in. */
export const ownerAccount: UserAccount = {
  id: 'orvel',
  username: 'orvel',
  display_name: 'Tam Yetkili Yönetici',
  avatar: '👨‍💻',
  role: 'master',
}
