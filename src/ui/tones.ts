/** Colours by name, for what is asked to be of a colour and tells no state. They suit the dark ground. */
export const tones = {
  grey: '#a9b4c8',
  green: '#34d399',
  lime: '#a3e635',
  yellow: '#fde047',
  amber: '#fbbf24',
  orange: '#fb923c',
  red: '#f87171',
  rose: '#fb7185',
  pink: '#f472b6',
  purple: '#c084fc',
  violet: '#a78bfa',
  indigo: '#a5b4fc',
  blue: '#60a5fa',
  sky: '#7dd3fc',
  cyan: '#22d3ee',
  teal: '#2dd4bf',
} as const

export type Tone = keyof typeof tones
