import type { DuviVozItem } from '@/wire/lab'
import { folded } from '@/text/folded'

/** Shorter names turn up in any text. */
const LEAST_LENGTH = 4

/** By what others speak of a find: the name of its repository, else its title. */
function tokenOf({ name }: DuviVozItem): string {
  const repository = name.split('/')[1]
  return folded(repository || name.split('—')[0]!.trim())
}

const speaksOf = ({ compatibility = '' }: DuviVozItem, token: string) =>
  token.length >= LEAST_LENGTH && folded(compatibility).includes(token)

/** Tells which finds work well with this one, because one of the two says so. */
export function synergyWith(selected: DuviVozItem | null): (item?: DuviVozItem | null) => boolean {
  if (!selected) return () => false
  const token = tokenOf(selected)
  return (item) =>
    Boolean(item) && item!.id !== selected.id && (speaksOf(selected, tokenOf(item!)) || speaksOf(item!, token))
}
