// @vitest-environment happy-dom
import { readdirSync, readFileSync } from 'node:fs'
import { beforeEach, describe, expect, it } from 'vitest'
import { ownKey } from '@/boot/ownKey'
import { ACCOUNT } from './lockRules'
import { beginPage, placeOf } from './places'
import { localStore, tabStore } from './storage'

const own = 'tovin_active_conv_id'

function beginPageOf(username: string) {
  localStorage[ACCOUNT] = JSON.stringify({ id: `usr_${username}`, username })
  beginPage()
}

beforeEach(() => {
  localStorage.clear()
  sessionStorage.clear()
  beginPage()
})

describe('what a page remembers for its person', () => {
  it('is found by nobody else, and by him when he is back', () => {
    localStore.write(own, 'maaşlar')
    beginPageOf('ada')
    expect([localStore.read(own), localStore.keys('tovin_active')]).toEqual([null, []])
    localStore.write(own, 'bütçe')
    expect(localStore.keys('tovin_active')).toEqual([own])
    beginPageOf('orvel')
    expect([localStore.read(own), localStore.keys('tovin_active')]).toEqual(['maaşlar', [own]])
    expect(localStorage[`ada:${own}`]).toBe('bütçe')
  })

  it('stays his while somebody else signs in', () => {
    localStorage[ACCOUNT] = JSON.stringify({ id: 'usr_ada', username: 'ada' })
    localStore.write(own, 'maaşlar')
    beginPage()
    expect(localStore.read(own)).toBeNull()
  })

  it('is found where former releases have left it: under its plain name for whoever was signed in', () => {
    localStorage.clear()
    Object.assign(localStorage, { [own]: 'bütçe', [`orvel:${own}`]: 'maaşlar' })
    // The browser has brought back a tab from before she came.
    Object.assign(sessionStorage, { [own]: 'kasa', tovin_tab_of: 'orvel' })
    beginPageOf('ada')
    expect([localStore.read(own), tabStore.read(own)]).toEqual(['bütçe', null])
    beginPageOf('orvel')
    expect([localStore.read(own), tabStore.read(own)]).toEqual(['maaşlar', 'kasa'])
  })

  it('is found once the server has said whose a sign-in is', () => {
    localStorage.clear()
    localStorage.tovin_user_auth_token = 'of ada'
    beginPage()
    localStore.write(own, 'bütçe')
    beginPageOf('ada')
    expect(localStore.read(own)).toBe('bütçe')
  })

  it('is found by what runs before the page, too', () => {
    for (const username of ['orvel', 'ada']) {
      beginPageOf(username)
      expect(ownKey(own)).toBe(placeOf(own))
    }
  })
})

/** The device's own, or common to all who work there, or stored with the name of whom it belongs to. */
const ofTheDevice = [
  /^tovin_(device|app|session|manual_refresh|reload|ota|last_(auto_heal|ota)|attempted|installed|postponed|update)_?/,
  /^tovin_(first_person|tab_of|user_auth|current_user|admin_auth|biometric|last_login|greeting|auto_tts|tts_)/,
  /^tovin_(dismissed_version|dismiss_limit|read_ts|unread_convs|conv_closed|sidebar_crm|scroll_|projects_order|users_changed)/,
  /^tovin_(factory_approvals|radar_(installations|report_open)|handled_voice|cancelled_voice)/,
  /^tovin_(drafts|recordings|new_(account|delivery|features|project|reminder|telegram)|crm_contact|reconciliation_drafts|weekly_report)/,
  // What has opened the page is for whoever signs in there.
  /^tovin_(notif_target|shared_batches)$/,
  // Nothing is stored under these.
  /^tovin_(locks|notice|draft_|user_)$/,
]

it('is settled of each key under which pages store something whether it is its person’s own', () => {
  const code = readdirSync('src', { recursive: true, encoding: 'utf8' })
    .filter((file) => /\.(ts|vue)$/.test(file) && !/\.test\.|yorun/.test(file))
    .map((file) => readFileSync(`src/${file}`, 'utf8'))
    .join('\n')
  beginPageOf('ada')
  const keys = new Set(Array.from(code.matchAll(/['"`](tovin_\w+)/g), ([, key]) => key!))
  const shared = [...keys].filter((key) => placeOf(key) === key)
  expect(shared.filter((key) => !ofTheDevice.some((one) => one.test(key)))).toEqual([])
})
