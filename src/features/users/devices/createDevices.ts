import { computed, reactive, ref, watch } from 'vue'
import type { DevicesTab } from '@/features/menus/contract'
import { randomBase36 } from '@/platform/ids'
import type { FailureWords } from '@/platform/requests/failures'
import { inTime } from '@/platform/requests/patience'
import { localStore } from '@/platform/storage'
import { createDrafts } from '@/ui/fields/drafts'
import type { Workspace } from '@/workspace'
import type { Device, UserAccount } from '../contract'
import { createSaves } from '../oneByOne'
import { createRoles } from '../roles/createRoles'
import { toggled } from '../roles/changes'
import { categories, devicesIn } from './categories'
import { getDeviceAllowedProjects, isMasterDevice, timeAgo, yorunRoleOf } from './deviceFacts'

type Decision = 'approve' | 'reject' | 'delete'

type Neighbours = Pick<Workspace, 'access' | 'insideOf' | 'menus' | 'questions' | 'server' | 'toast' | 'users'>

/** Letting devices in, turning them away, and what may be opened on them. */
export function createDevices(workspace: Neighbours) {
  const { access, menus, questions, server, toast, users } = workspace
  const { projectsCatalog } = workspace.insideOf(createRoles)
  const editingDeviceId = ref('')
  const names = createDrafts()
  const editDeviceNameInput = names.field(
    () => editingDeviceId.value,
    () => deviceOf(editingDeviceId.value)?.name ?? '',
  )
  const savingDevicePermId = ref('')
  const inspectedId = ref('')
  /** As the list has it now; none when it has gone. */
  const deviceInspectTarget = computed(() => deviceOf(inspectedId.value))
  /** Devices about which something is being decided: a second press would only be refused. */
  const deciding = reactive(new Set<string>())
  const saves = createSaves(saveRights, users.moment)
  /** Rights that were set here, until a list tells them that was asked for later. */
  const ownRights = new Map<string, string[]>()

  watch(
    users.devicesList,
    (devices) => {
      for (const device of devices) {
        const rights = ownRights.get(device.id)
        if (!rights) continue
        if (saves.isNews(device.id, users.devicesAskedAt.value)) ownRights.delete(device.id)
        else device.allowed_projects = rights
      }
    },
    { flush: 'sync' },
  )

  const deviceOf = (id: string) => users.devicesList.value.find((one) => one.id === id)
  const post = (id: string, what: string, json?: unknown, keepalive = false) =>
    server.post(`/api/devices/${encodeURIComponent(id)}/${what}`, json, { ...inTime(), keepalive })

  /** A list that was asked for before this moment is older than what stands. */
  const overtakeLists = () => void (users.devicesAskedAt.value = users.moment())

  /** Reads the list whatever came of it: it shows what holds. */
  async function decide(id: string, what: Decision, done: string, failed: FailureWords) {
    if (deciding.has(id)) return
    deciding.add(id)
    const reply = await post(id, what)
    deciding.delete(id)
    if (reply.ok) showDecided(id, what)
    const read = users.fetchDevices()
    if (reply.ok && done) await read
    toast.tellOutcome(reply, done, failed)
  }

  /** At once: the list may take its time. */
  function showDecided(id: string, what: Decision) {
    overtakeLists()
    const status = what === 'approve' ? 'approved' : 'rejected'
    users.devicesList.value = users.devicesList.value.flatMap((device) => {
      if (device.id !== id) return device
      return what === 'delete' ? [] : { ...device, status }
    })
  }

  const notLetIn = { otherwise: 'Sunucu hatası', before: 'Onay hatası: ', unanswered: '⚠️ Hata: ' }
  const approveDevice = (id: string) => decide(id, 'approve', '', notLetIn)
  const approveUserDevice = (id: string) =>
    decide(id, 'approve', '✅ Cihaz başarıyla onaylandı ve kullanıma açıldı.', notLetIn)

  async function rejectDevice(id: string) {
    const title = 'Bu cihazın yetkisini kaldırmak istediğinize emin misiniz?'
    if (id === access.deviceId.value && !(await isSure(id, title, 'Yetkiyi Kaldır'))) return
    await decide(id, 'reject', '', { otherwise: 'Sunucu hatası', before: 'Reddetme hatası: ' })
  }

  /** Several may have the same name, and nothing in the list tells which one its reader holds. */
  function isSure(id: string, title: string, confirm: string) {
    const own = 'Şu an bu cihazı kullanıyorsunuz. Yeniden girmek için başka bir cihazdan onay gerekir.'
    const text = id === access.deviceId.value ? own : ''
    return questions.ask({ title, text, quote: `${deviceOf(id)?.name ?? ''} (${id})`, confirm, isDangerous: true })
  }

  async function deleteDevice(id: string) {
    if (deciding.has(id)) return
    const title = 'Bu cihaz kaydını listeden tamamen silmek istediğinize emin misiniz?'
    if (!(await isSure(id, title, 'Sil'))) return
    await decide(id, 'delete', '', { otherwise: 'Cihaz silinemedi.', unanswered: 'Cihaz silme hatası: ' })
  }

  async function deleteDeviceFromUserModal(id: string) {
    if (deciding.has(id)) return
    const title = 'Bu cihaz kaydını kullanıcı hesabından kaldırmak istediğinize emin misiniz?'
    if (!(await isSure(id, title, 'Kaldır'))) return
    await decide(id, 'delete', '✅ Cihaz kullanıcı hesabından kaldırıldı.', {
      otherwise: 'Cihaz silinemedi',
      before: 'Kaldırma hatası: ',
      unanswered: '⚠️ Hata: ',
    })
  }

  const startEditDevice = ({ id }: Device) => void (editingDeviceId.value = id)

  function cancelEditDevice() {
    names.forget(editingDeviceId.value)
    editingDeviceId.value = ''
  }

  async function saveAdminDeviceName(id: string) {
    const name = editDeviceNameInput.value.trim()
    if (!name) return
    const reply = await post(id, 'rename', { name })
    const failed = { otherwise: 'Cihaz adı güncellenemedi.', unanswered: 'Cihaz adı güncelleme hatası: ' }
    if (!toast.tellOutcome(reply, '', failed)) return users.fetchDevices()
    overtakeLists()
    names.forget(id)
    const device = deviceOf(id)
    if (device) device.name = name
    if (id === access.deviceId.value) {
      access.deviceName.value = access.customDeviceName.value = name
      localStore.write('tovin_device_name', name)
    }
    if (editingDeviceId.value === id) editingDeviceId.value = ''
  }

  const allowedOn = (device: Device) => getDeviceAllowedProjects(device, projectsCatalog.value)

  async function toggleDeviceProjectPermission(chosen: Device, projectId: string) {
    if (isMasterDevice(chosen)) return
    const { id } = chosen
    const shutsOut = id === access.deviceId.value && projectId === 'tovin' && allowedOn(chosen).includes(projectId)
    const title = 'Bu cihazın Tovin erişimini kapatmak istediğinize emin misiniz?'
    if (shutsOut && !(await isSure(id, title, 'Erişimi Kapat'))) return
    // While the question stood there, the list may have been read anew.
    const device = deviceOf(id) ?? chosen
    device.allowed_projects = toggled(allowedOn(device), projectId)
    ownRights.set(device.id, device.allowed_projects)
    void saves.changed(device.id)
  }

  async function saveRights(id: string, isLast = false) {
    const device = deviceOf(id)
    if (!device) return
    savingDevicePermId.value = id
    const rights = { allowed_projects: allowedOn(device), yorun_role: yorunRoleOf(device) }
    const reply = await post(id, 'permissions', rights, isLast)
    if (savingDevicePermId.value === id) savingDevicePermId.value = ''
    const done = `✅ "${device.name || id}" cihazının uygulama yetkisi güncellendi.`
    toast.tellOutcome(reply, done, { otherwise: '⚠️ Cihaz yetkisi güncellenemedi.', unanswered: '⚠️ Cihaz yetkisi: ' })
  }

  /** Enters a device that is to be the user's. Answers whether it stands in the list now. */
  async function addDeviceForUser(user: UserAccount, name: string, platform: string): Promise<boolean> {
    if (!name.trim()) return false
    const reply = await server.post(
      '/api/auth/user-request-device',
      {
        user_id: user.id || `usr_${user.username}`,
        device_id: `dev_${randomBase36(8)}${Date.now().toString(36)}`,
        device_name: name.trim(),
        platform: platform.trim() || 'Android',
        description: `${user.display_name || user.username} için yönetici tarafından eklenen cihaz`,
      },
      inTime(),
    )
    // Where only the answer got lost, the list has it: entered again, it would stand there twice.
    const read = users.fetchDevices()
    if (reply.ok) await read
    return toast.tellOutcome(reply, '✅ Cihaz başarıyla eklendi ve kullanıcıya bağlandı!', {
      otherwise: 'Hata oluştu',
      before: 'Cihaz eklenemedi: ',
      unanswered: '⚠️ Hata: ',
    })
  }

  return {
    formatTimeAgo: (time?: number) => timeAgo(time, server.now() / 1000),
    /** Those of the chosen category, and how many each has. */
    shownDevices: computed(() => devicesIn(menus.deviceModalTab.value, users.devicesList.value)),
    deviceTabs: computed(() => {
      const { value: devices } = users.devicesList
      const countOf = (id: DevicesTab) => (devices.length ? devicesIn(id, devices).length : undefined)
      return categories.map((category) => ({ ...category, count: countOf(category.id) }))
    }),
    approvedCount: computed(() => users.devicesList.value.filter(({ status }) => status === 'approved').length),
    editingDeviceId,
    editDeviceNameInput,
    savingDevicePermId,
    inspectedId,
    deviceInspectTarget,
    deciding,
    approveDevice,
    rejectDevice,
    deleteDevice,
    approveUserDevice,
    deleteDeviceFromUserModal,
    startEditDevice,
    cancelEditDevice,
    saveAdminDeviceName,
    allowedOn,
    toggleDeviceProjectPermission,
    addDeviceForUser,
  }
}
