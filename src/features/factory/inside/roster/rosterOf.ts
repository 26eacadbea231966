import type { FactoryAgent } from '@/wire/factory'

const order =
  'kutay gorkem ergin tugrul mete isil ilter alaz sunay demir bora damla sinan pars bati dogan hulgu ulas gokmen deniz koray oguz aksakallar'.split(
    ' ',
  )
const placeOf = ({ id }: FactoryAgent) => (order.includes(id) ? order.indexOf(id) : order.length)

/** They build the factory itself, and no other project. */
const builders = new Set(['demir', 'bora', 'damla', 'dogan', 'mete'])

/** Who works on a project, in the order of the line. Other projects have agents of their own, who come first. */
export function rosterOf(projectId: string, agents: FactoryAgent[], ownAgents: FactoryAgent[]): FactoryAgent[] {
  const sorted = agents.toSorted((one, other) => placeOf(one) - placeOf(other))
  if (projectId.toLowerCase().includes('tovin')) return sorted
  const taken = new Set([...builders, ...ownAgents.map(({ id }) => id)])
  return [...ownAgents, ...sorted.filter(({ id }) => !taken.has(id))]
}
