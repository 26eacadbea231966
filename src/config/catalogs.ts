/** What the public catalogue of agent skills is called. */
export const skillsCatalogName = 'Skill Atlas'

/** What the service is called from which the agents take ready-made parts of screens. */
export const designServiceName = 'Magic Bileşen Kataloğu'
