// @vitest-environment happy-dom
import { beforeEach, expect, it, vi } from 'vitest'
import { createWorkspace } from '@/main/createWorkspace'
import { held } from '../../../../tests/support/conversationPage'
import { fakeNetwork } from '../../../../tests/support/fakeNetwork'
import type { Device, UserAccount } from '../contract'
import { createTrail } from '../map/createTrail'
import { devicePlace, isOnline, placed, stack } from '../map/places'
import { createDevices } from './createDevices'
import { getUserDevices, timeAgo } from './deviceFacts'

const LIST = 'GET /api/devices'

async function page(devices: Device[], routes: Record<string, unknown> = {}) {
  const list = () => ({ devices: structuredClone(devices) })
  const net = fakeNetwork({ [LIST]: list, ...routes })
  const workspace = createWorkspace(net.network)
  workspace.access.deviceStatus.value = 'approved'
  const admin = workspace.insideOf(createDevices)
  await workspace.users.fetchDevices()
  return { ...net, ...workspace, admin }
}

beforeEach(() => localStorage.clear())

it.each([
  [0, ''],
  [1e9, 'Az önce'],
  [1e9 - 59, 'Az önce'],
  [1e9 - 60, '1 dk önce'],
  [1e9 - 3599, '59 dk önce'],
  [1e9 - 3600, '1 sa önce'],
  [1e9 - 86_400, '1 gün önce'],
  [1e9 + 500, 'Az önce'],
])('tells how long ago %d was: %s', (time, text) => expect(timeAgo(time, 1e9)).toBe(text))

it('knows whose a device is, by id or name, said by itself or its metadata', () => {
  const devices: Device[] = [
    { id: 'a', user_username: ' ADA ' },
    { id: 'b', metadata: { user_id: 'usr_ada' } },
    { id: 'c', user_id: 'usr_can', metadata: { user_id: 'usr_ada' } },
    { id: 'd' },
  ]
  expect(getUserDevices({ id: 'usr_ada', username: 'ada' }, devices).map(({ id }) => id)).toEqual(['a', 'b'])
  expect(getUserDevices({ id: '', username: '' }, devices)).toEqual([])
})

it('saves the newest rights last, whatever list arrives meanwhile', async () => {
  const RIGHTS = 'POST /api/devices/a/permissions'
  const first = held({})
  const { admin, routes, sent, users } = await page([{ id: 'a', status: 'approved' }], { [RIGHTS]: first.answer })
  const device = () => users.devicesList.value[0]!
  const late = held({ devices: [{ id: 'a', status: 'approved' }] })
  routes[LIST] = late.answer
  const isRead = users.fetchDevices()
  admin.toggleDeviceProjectPermission(device(), 'yorun')
  admin.toggleDeviceProjectPermission(device(), 'pendro')
  late.release()
  await isRead
  expect(admin.allowedOn(device())).toEqual(['tovin', 'pendro'])
  first.release()
  const lists = () => sent(RIGHTS).map(({ body }) => body.allowed_projects)
  await vi.waitFor(() => expect(lists()).toEqual([['tovin'], ['tovin', 'pendro']]))
})

it('says why a device was not let in, and shows what holds', async () => {
  const odd = 'a"><img src=x>'
  const path = `POST /api/devices/${encodeURIComponent(odd)}/approve`
  const { admin, sent, toast } = await page([{ id: odd, status: 'pending' }], {
    [path]: { status: 409, body: { detail: 'Onay beklemiyor.' } },
  })
  await admin.approveDevice(odd)
  expect(toast.updateGuideToast.value).toBe('Onay hatası: Onay beklemiyor.')
  expect(sent(LIST)).toHaveLength(2)
})

it('shows a device that was added, let in or renamed although only a gateway has answered: pressed again, it stood there twice', async () => {
  const gateway = { status: 502, text: '<h1>Bad Gateway' }
  const { admin, sent, toast } = await page([], {
    'POST /api/auth/user-request-device': gateway,
    'POST /api/devices/a/*': gateway,
  })
  expect(await admin.addDeviceForUser({ id: 'usr_a', username: 'a' } as UserAccount, 'Tablet', '')).toBe(false)
  expect(sent(LIST)).toHaveLength(2)
  expect(toast.updateGuideToast.value).toContain('yine de yapılmış olabilir')
  toast.closeGuideToast()
  await admin.approveDevice('a')
  expect(sent(LIST)).toHaveLength(3)
  expect(toast.updateGuideToast.value).toContain('yine de yapılmış olabilir')
  admin.editDeviceNameInput.value = 'Masa'
  await admin.saveAdminDeviceName('a')
  expect(sent(LIST)).toHaveLength(4)
})

it('decides once, however often it is pressed, and shows it whatever older list comes', async () => {
  const path = 'POST /api/devices/a/approve'
  const first = held({})
  const { admin, questions, routes, sent, users } = await page([{ id: 'a', status: 'pending' }], {
    [path]: first.answer,
  })
  const isDone = admin.approveDevice('a')
  await admin.approveDevice('a')
  // Agreed to now, it would be lost.
  await admin.deleteDevice('a')
  expect(questions.question.value).toBeNull()
  const late = held({ devices: [{ id: 'a', status: 'pending' }] })
  routes[LIST] = late.answer
  const isRead = users.fetchDevices()
  routes[LIST] = { status: 503 }
  first.release()
  await isDone
  late.release()
  await isRead
  expect([sent(path).length, users.devicesList.value[0]!.status]).toEqual([1, 'approved'])
})

it('shuts out the device in hand only after a yes, and others at once', async () => {
  const { access, admin, questions, sent, users } = await page([{ id: 'a' }, { id: 'b' }])
  access.deviceId.value = 'a'
  void admin.rejectDevice('b')
  const isDone = admin.rejectDevice('a')
  await vi.waitFor(() => expect(questions.question.value?.text).toContain('bu cihazı kullanıyorsunuz'))
  questions.answer(false)
  await isDone
  expect([sent('POST /api/devices/a/reject').length, sent('POST /api/devices/b/reject').length]).toEqual([0, 1])
  const isClosed = admin.toggleDeviceProjectPermission(users.devicesList.value[0]!, 'tovin')
  await vi.waitFor(() => expect(questions.question.value).not.toBeNull())
  await users.fetchDevices()
  questions.answer(true)
  await isClosed
  expect(admin.allowedOn(users.devicesList.value[0]!)).not.toContain('tovin')
})

it('changes the name here only when the server has it', async () => {
  const path = 'POST /api/devices/a/rename'
  const { access, admin, routes, users } = await page([{ id: 'a', name: 'Eski' }], { [path]: { status: 500 } })
  access.deviceId.value = 'a'
  admin.startEditDevice(users.devicesList.value[0]!)
  admin.editDeviceNameInput.value = ' Yeni '
  await admin.saveAdminDeviceName('a')
  expect([users.devicesList.value[0]!.name, admin.editingDeviceId.value]).toEqual(['Eski', 'a'])
  routes[path] = {}
  await admin.saveAdminDeviceName('a')
  expect([users.devicesList.value[0]!.name, access.deviceName.value]).toEqual(['Yeni', 'Yeni'])
  expect(admin.editingDeviceId.value).toBe('')
})

it.each<[string, Partial<Device>, unknown]>([
  ['where it says', { latitude: 1, longitude: 2, city: 'Athens' }, [1, 2]],
  ['in its city', { latitude: 0, longitude: 0, city: 'Nea THESSALONIKI' }, [40.6401, 22.9444]],
  ['in its country', { country: 'Greece' }, [38.2, 23.7]],
  ['nowhere', { city: 'Roma' }, null],
])('places a device %s', (_, facts, place) => expect(devicePlace({ id: 'a', ...facts })).toEqual(place))

it('leaves refused devices off the map, and knows who is online', () => {
  const home = { latitude: 1, longitude: 2 }
  const devices = ['approved', 'rejected', 'pending'].map((status) => ({ id: status, status, ...home }))
  expect(placed(devices).map(({ device }) => device.id)).toEqual(['approved', 'pending'])
  expect([isOnline({ id: 'a', last_seen: 701 }, 1000), isOnline({ id: 'a', last_seen: 700 }, 1000)]).toEqual([
    true,
    false,
  ])
})

it('lets no device on the map cover another', () => {
  const points = [...Array.from({ length: 10 }, () => ({ x: 0, y: 100 })), { x: 30, y: 110 }, { x: 500, y: 100 }]
  const steps = stack(points).map(({ aside, up }) => `${aside} ${up}`)
  expect(steps.join(', ')).toBe('0 0, 0 1, 0 2, 1 0, 1 1, 1 2, -1 0, -1 1, -1 2, 0 3, 0 5, 0 0')
})

it('shows the trail of the device that was chosen last, and none after closing', async () => {
  const slow = held({ locations: [{ device_id: 'a' }, { device_id: 'a' }] })
  const devices: Device[] = [{ id: 'a' }, { id: 'b', latitude: 1, longitude: 2, last_seen: 5 }]
  const { insideOf, ...workspace } = await page(devices, {
    'GET /api/devices/a/locations': slow.answer,
    'GET /api/devices/b/locations': {},
  })
  const trail = insideOf(createTrail)
  const [a, b] = workspace.users.devicesList.value as [Device, Device]
  const isLate = trail.viewDeviceOnMap(a)
  await trail.viewDeviceOnMap(b)
  slow.release()
  await isLate
  expect(trail.activeDeviceLocations.value).toMatchObject([{ device_id: 'b', source: 'ip_network', created_at: 5 }])
  const isAgain = trail.viewDeviceOnMap(a)
  trail.closeDeviceMap()
  await isAgain
  expect([trail.activeDeviceLocations.value, trail.selectedDeviceForMap.value]).toEqual([[], null])
})
