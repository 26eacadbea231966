/*
 * Plants sample devices in each state that the device list can show, a trail of places for the
 * first of them, and one more user account. Each sample is split in two: what belongs to an access
 * request goes to devices, the rest to deviceFacts under the same id. All times are epoch seconds
 * counted back from one moment, so the ages fit together whenever the planting happens.
 */
import type { AccessRequest } from '../access/devices.ts'
import type { DeviceFacts } from '../access/facts.ts'
import type { Company } from '../company.ts'

const hour = 3600
const day = 24 * hour

/**
 * Every field that plantDevices does not pick out by name ends up in the device facts, so a new
 * field here is stored there unless it is picked out as well.
 */
interface Sample extends DeviceFacts {
  id: string
  name: string
  platform: string
  browser: string
  description: string
  state: 'approved' | 'pending' | 'expired' | 'rejected'
}

const home = { latitude: 40.6264, longitude: 22.9484, city: 'Thessaloniki', country: 'Greece', isp: 'Cosmote' }
const athens = { latitude: 37.9755, longitude: 23.7348, city: 'Athens', country: 'Greece', isp: 'Vodafone' }
const talvia = { user_id: 'usr_talvia', user_username: 'talvia' }

const samples: Sample[] = [
  {
    ...home,
    ...talvia,
    id: 'dev_ornek1lq8x2k4a',
    name: 'Talvia Telefon',
    platform: 'Android 16',
    browser: 'Chrome 148',
    description: 'Günlük kullanım',
    state: 'approved',
  },
  {
    ...home,
    id: 'dev_ornek2lq8x2k4b',
    name: 'Lomi Tablet',
    platform: 'Android Tablet',
    browser: 'Tovin Yorun',
    description: 'Ders çalışma tableti',
    state: 'approved',
    user_id: 'usr_lomi',
    user_username: 'lomi',
    allowed_projects: ['yorun'],
  },
  {
    ...athens,
    id: 'dev_ornek3lq8x2k4c',
    name: 'Atina Ofis Bilgisayarı',
    platform: 'Windows 11',
    browser: 'Firefox 151',
    description: 'Atina ofisinden muhasebe raporlarına bakmak için',
    state: 'pending',
  },
  {
    id: 'dev_ornek4lq8x2k4d',
    name: 'Eski Dizüstü',
    platform: 'Linux',
    browser: 'Firefox 140',
    description: 'Yedek bilgisayar',
    state: 'expired',
    city: 'Larissa',
    country: 'Greece',
  },
  {
    id: 'dev_ornek5lq8x2k4e',
    name: 'Bilinmeyen Telefon',
    platform: 'iOS 20',
    browser: 'Safari',
    description: 'Merhaba',
    state: 'rejected',
    city: 'Patras',
    country: 'Greece',
  },
]

/** Where the first of them has been, oldest first. */
const trail: [city: string, latitude: number, longitude: number, hoursAgo: number][] = [
  ['Athens', 37.9838, 23.7275, 52],
  ['Lamia', 38.9, 22.4342, 47],
  ['Larissa', 39.639, 22.4191, 44],
  ['Katerini', 40.2719, 22.5025, 41],
  ['Thessaloniki', 40.6264, 22.9484, 2],
]

/** None of them has a token: nobody gets in with a sample. */
export function plantDevices({ accounts, deviceFacts, devices }: Company) {
  const now = Date.now() / 1000
  for (const { id, name, platform, browser, description, state, ...facts } of samples) {
    const unknown = { os: platform, screen: '412x915', language: 'tr-TR', timezone: 'Europe/Athens', user_agent: '' }
    // A request is entered only as rejected or pending. Approval follows as a step of its own, and
    // an expired sample differs from a pending one just by its age: 48 hours instead of 3.
    const request: AccessRequest = {
      ...unknown,
      device_id: id,
      name,
      platform,
      browser,
      description,
      token_hash: '',
      ip: '85.72.14.9',
      status: state === 'rejected' ? 'rejected' : 'pending',
      requested_at: now - (state === 'expired' ? 2 * day : 3 * hour),
    }
    devices.enter(request)
    // The request has to be entered first, since approve gets nothing but its id.
    if (state === 'approved') devices.approve(id)
    // Approved devices were seen a minute ago, the others five hours ago. The spread comes first,
    // so last_ip and last_seen win over a sample's own values.
    deviceFacts.change(id, { ...facts, last_ip: request.ip, last_seen: now - (state === 'approved' ? 60 : 5 * hour) })
  }
  // The points belong to the first sample, so another device put in front would take over the
  // trail. They are added oldest first, from 52 hours ago to 2.
  for (const [city, latitude, longitude, hoursAgo] of trail)
    deviceFacts.addPoint(samples[0]!.id, {
      city,
      latitude,
      longitude,
      country: 'Greece',
      isp: 'Cosmote',
      ip: '85.72.14.9',
      accuracy: 25,
      source: 'ip_network',
      created_at: now - hoursAgo * hour,
    })
  // The form carries no id, so save derives usr_deniz from the name. No PIN hash is passed either.
  accounts.save({
    username: 'deniz',
    display_name: 'Deniz (Muhasebe)',
    avatar: '👩‍💻',
    role: 'user',
    allowed_projects: ['tovin', 'pendro'],
    yorun_permissions: { student_panel: false, parent_panel: false, allowed_subjects: [], tovin_modules: ['chat'] },
  })
}
