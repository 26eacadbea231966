import { expect, it } from 'vitest'
import { placeOn, type Beneath } from './place'

it.each<[string, Partial<Beneath>, string]>([
  ['the chat', {}, 'over-chat'],
  ['the contacts with their composer', { screen: 'crm', hasDock: true }, 'over-dock'],
  ['the contacts without it', { screen: 'crm' }, 'on-screen'],
  ['the settings', { screen: 'settings' }, 'on-screen'],
  ['a window over the chat', { isCovered: true }, 'on-window'],
  ['a question over the contacts', { screen: 'crm', hasDock: true, isCovered: true }, 'on-window'],
])('has a place of its own on %s', (_, beneath, place) =>
  expect(placeOn({ screen: 'chat', hasDock: false, isCovered: false, ...beneath })).toBe(place),
)
