import type { Tone } from '@/ui/tones'
import type { UserAccount } from '../contract'

/** What marks an account's role in the list. */
export function markOf({ role }: Pick<UserAccount, 'role'>): { icon: string; tone: Tone } {
  if (role === 'master') return { icon: '👑', tone: 'amber' }
  if (role === 'parent') return { icon: '👨‍👧', tone: 'purple' }
  return role === 'student' ? { icon: '🎒', tone: 'teal' } : { icon: '👤', tone: 'grey' }
}
