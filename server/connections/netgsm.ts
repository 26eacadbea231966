/*
 * Plays a telephone switchboard with three concerns in one stored state: the account, one line for
 * each project, and the last page the driven browser opened. The pilot route opens no page; it
 * picks a description by the address and stores it. The picture route draws that description anew
 * at each request, so there is no image file to keep in step. The schemas let empty strings
 * through, and the handlers refuse the ones that matter.
 */
import { setTimeout } from 'node:timers/promises'
import sharp from 'sharp'
import { Type } from 'typebox'
import type { BrowserPilot, NetgsmStatus, ProjectPhoneLine } from '../../src/wire/connections/netgsm.ts'
import { type Api, Refusal } from '../api.ts'
import type { Company } from '../company.ts'
import { requireDomain } from './domains.ts'
import { storedState } from './storedState.ts'
import { checkSecret, maskSecret } from './secrets.ts'
import { forConnections, forEverybody } from '../users/forWhom.ts'

const Text = Type.String({ maxLength: 2000 })
const Connect = Type.Object({ subscriber_no: Text, sip_password: Text, api_token: Text, social_alias_root: Text })
const Pilot = Type.Object({ target_url: Text, prompt_command: Text, click_text: Text })
const Provision = Type.Object({ project_id: Text, project_name: Text, domain: Text, phone_number: Text })

/**
 * The wire type plus the mask, which the status route removes again.
 */
interface Switchboard extends NetgsmStatus {
  project_lines: ProjectPhoneLine[]
  password_masked?: string
}

const TAKES_MS = 1200
/**
 * An optional plus and then 7 to 20 digits, blanks, brackets or hyphens, so "08500000000" passes
 * and "u" does not.
 */
const number = /^\+?[\d\s()-]{7,20}$/
const picture = '/uploads/browser_pilot/latest_pilot_view.png'

/** What the browser finds on a page, told by the page's address. */
const pages: { address: RegExp; page: Omit<BrowserPilot, 'active_url' | 'action_note' | 'screenshot_url'> }[] = [
  {
    address: /basvuru|kimlik/,
    page: {
      page_title: 'Başvuru Formu',
      headings: ['Kimlik Doğrulama'],
      captcha_gate: { gated: true, message: 'Sayfa bir insan olduğunuzu doğrulamak istiyor.' },
    },
  },
  {
    address: /tarife|fiyat/,
    page: { page_title: 'Ses Tarifeleri', headings: ['Dakika Paketleri', 'Yurt Dışı Aramalar'], wizard_options: [] },
  },
  {
    address: /0850/,
    page: {
      page_title: '0850 Numara',
      headings: ['Numaranızı Seçin', 'Nasıl Çalışır?'],
      wizard_options: [{ label: 'Başvuruya geç', url: 'https://netgsm.example/basvuru', action: 'Başvur' }],
    },
  },
  {
    address: /./,
    page: {
      page_title: 'Üyelik',
      headings: ['Hizmet Seçimi', 'Bireysel', 'Kurumsal'],
      wizard_options: [
        { label: '0850 numara al', url: 'https://netgsm.example/0850', action: '0850' },
        { label: 'Tarifelere bak', url: 'https://netgsm.example/tarifeler', action: 'Tarifeler' },
      ],
    },
  },
]

/** The switchboard in the cloud. The browser that is driven on its pages is a drawing. */
export function netgsmRoutes(app: Api, company: Company) {
  const state = storedState(company, 'netgsm', (): Switchboard => ({ connected: false, project_lines: [] }))

  app.get('/api/comms/netgsm/status', { config: forEverybody }, () => {
    const { password_masked: _mask, ...status } = state.get()
    return status
  })

  app.post('/api/comms/netgsm/connect', { config: forConnections, schema: { body: Connect } }, ({ body }) => {
    // Comes before the password, so a malformed number gives 422 even when the password would be
    // refused too.
    if (!number.test(body.subscriber_no)) throw new Refusal(422, 'Abone numarası anlaşılamadı.')
    const password = checkSecret(
      body.sip_password,
      'Netgsm bu abone numarası ve şifreyle giriş yapılmasına izin vermedi.',
    )
    const account = { subscriber_no: body.subscriber_no }
    state.change({ connected: true, account, password_masked: maskSecret(password) })
    return { ok: true }
  })

  app.post('/api/comms/netgsm/disconnect', { config: forConnections }, () => {
    // Clears just the account fields. The project lines and the last page stay, so they are there
    // again after the next link.
    state.change({ connected: false, account: undefined, password_masked: undefined })
    return { ok: true }
  })

  app.post('/api/comms/netgsm/browser-pilot', { config: forConnections, schema: { body: Pilot } }, async ({ body }) => {
    const { target_url: active_url, click_text, prompt_command } = body
    if (!/^https?:\/\/[^\s/]+\.[^\s/]+/.test(active_url)) throw new Refusal(422, 'Sayfa adresi anlaşılamadı.')
    await setTimeout(TAKES_MS / (company.pace.speed || 1))
    // The first match wins, so the order of `pages` is part of the rule: an address with both
    // "0850" and "basvuru" opens the form. The last entry matches any character, which is why a
    // page is found for every address that got this far; keep it last.
    const { page } = pages.find(({ address }) => address.test(active_url))!
    // A click outranks the prompt. With both empty the note reads "İstem uygulandı: yok".
    const action_note = click_text ? `"${click_text}" adımına basıldı.` : `İstem uygulandı: ${prompt_command || 'yok'}`
    // Replaces the page before it, so there is one picture at a time, shared by everyone who may
    // see it.
    state.change({ browser_pilot: { ...page, active_url, action_note, screenshot_url: `/static${picture}` } })
    return { ok: true, message: `${page.page_title} sayfası açıldı.` }
  })

  // The address stays the same while the picture changes, so a cached copy would show an older
  // page; hence `no-store`.
  app.get(picture, { config: forEverybody }, async (_request, reply) => {
    const { browser_pilot } = state.get()
    if (!browser_pilot) throw new Refusal(404, 'Tarayıcı henüz bir sayfa açmadı.')
    return reply
      .type('image/png')
      .header('cache-control', 'private, no-store')
      .send(await draw(browser_pilot))
  })

  app.post(
    '/api/comms/netgsm/provision-project',
    { config: forConnections, schema: { body: Provision } },
    ({ body }) => {
      const { project_id, phone_number } = body
      const { project_lines } = state.get()
      if (!number.test(phone_number)) throw new Refusal(422, 'Hat numarası eksik veya anlaşılamadı.')
      // A project has at most one line. A second request is refused and does not replace the
      // number.
      if (project_lines.some((line) => line.project_id === project_id))
        throw new Refusal(409, `${body.project_name} projesinin zaten bir hattı var.`)
      const line = {
        project_id,
        phone_number,
        social_email_alias: `${project_id}@${requireDomain(body.domain)}`,
        voice_agent_persona: 'Sakin ve çözüm odaklı Türkçe asistan',
        telegram_bot: { handle: `@${project_id}_ornek_bot` },
        whatsapp_cloud_api: { voice_calls_policy: 'Aramalar 0850 hattına yönlendirilir' },
      }
      state.change({ project_lines: [...project_lines, line] })
      return { ok: true }
    },
  )
}

const signs: Record<string, string> = { '&': '&amp;', '<': '&lt;', '>': '&gt;', '"': '&quot;' }
/**
 * One pass over the text, so the ampersands it puts in are not escaped again: "a=<b>" becomes
 * "a=&lt;b&gt;". The pattern and the keys of `signs` must list the same characters, or a sign
 * would turn into "undefined".
 */
const escaped = (text = '') => text.replace(/[&<>"]/g, (sign) => signs[sign]!)

function draw({ active_url, page_title, headings = [] }: BrowserPilot): Promise<Buffer> {
  // Boxes start at 230, 340, 450 and 560, each 86 high with a gap of 24. Four fit into the 720 of
  // the picture; a fifth would start at 670 and be cut off at the lower edge.
  const boxes = headings.map(
    (heading, place) =>
      `<rect x="60" y="${230 + 110 * place}" width="1160" height="86" rx="12" fill="#fff"/>` +
      `<text x="92" y="${283 + 110 * place}" font-size="28" fill="#334155">${escaped(heading)}</text>`,
  )
  const page =
    `<svg xmlns="http://www.w3.org/2000/svg" width="1280" height="720" font-family="sans-serif">` +
    `<rect width="1280" height="720" fill="#eef2f7"/><rect width="1280" height="72" fill="#cbd5e1"/>` +
    `<rect x="60" y="16" width="1160" height="40" rx="20" fill="#fff"/>` +
    `<text x="84" y="43" font-size="20" fill="#475569">${escaped(active_url)}</text>` +
    `<text x="60" y="170" font-size="52" font-weight="bold" fill="#0f172a">${escaped(page_title)}</text>` +
    `${boxes.join('')}</svg>`
  return sharp(Buffer.from(page)).png().toBuffer()
}
