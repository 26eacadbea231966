// @vitest-environment happy-dom
import { readdirSync, readFileSync } from 'node:fs'
import { expect, it } from 'vitest'
import { localStore } from '@/platform/storage'
import { changeHands } from './belongings'

/** The device's own, or common to all who work there, or stored with the name of whom it belongs to. */
const ofTheDevice = [
  /^tovin_(device|app|session|manual_refresh|reload|ota|last_(auto_heal|ota)|attempted|installed|postponed|update)_?/,
  /^tovin_(user_auth|current_user|admin_auth|biometric|last_login|signing_in|tab_of|greeting|auto_tts|tts_speed)/,
  /^tovin_(dismissed_version|dismiss_limit|read_ts|unread_convs|conv_closed|sidebar_crm|scroll_|projects_order)/,
  /^tovin_(factory_approvals|radar_(installations|report_open)|repo_lab_overrides|handled_voice|cancelled_voice)/,
  /^tovin_(drafts|recordings|in_flight_voice|new_(account|delivery|project|reminder)|reconciliation_drafts)/,
  // Nothing is stored under these.
  /^tovin_(locks|draft_|user_)$/,
]

it('knows of each key under which pages store something whether it goes with its person', () => {
  const code = readdirSync('src', { recursive: true, encoding: 'utf8' })
    .filter((file) => /\.(ts|vue)$/.test(file) && !/\.test\.|yorun/.test(file))
    .map((file) => readFileSync(`src/${file}`, 'utf8'))
    .join('\n')
  const keys = new Set(Array.from(code.matchAll(/['"`](tovin_\w+)/g), ([, key]) => key!))
  for (const key of keys) localStore.write(key, 'his')
  changeHands(localStore, 'orvel', 'ada')
  expect([...keys].filter((key) => localStore.read(key) && !ofTheDevice.some((own) => own.test(key)))).toEqual([])
  expect(localStore.read('orvel:tovin_active_conv_id')).toBe('his')
})
