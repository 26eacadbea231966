/** How the assistant's state looks: the sphere, the glow inside it, and the cage around it. */
export const orbModes = {
  idle: { name: '🔵 Sakin (Idle)', sphere: '#8b5cf6', glow: '#4c1d95', cage: '#06b6d4' },
  thinking: { name: '🟣 Düşünce (Thinking)', sphere: '#a855f7', glow: '#6b21a8', cage: '#f43f5e' },
  streaming: { name: '🟢 Canlı Akış (Streaming)', sphere: '#10b981', glow: '#064e3b', cage: '#34d399' },
  warning: { name: '🟠 Uyarı (Radar)', sphere: '#f59e0b', glow: '#78350f', cage: '#fbbf24' },
}
export type OrbMode = keyof typeof orbModes
