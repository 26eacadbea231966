import { ref } from 'vue'
import { telephony } from '@/config/connections'
import { plainName } from '@/text/plainName'
import type { NetgsmStatus } from '@/wire/connections/netgsm'
import { createAction, saysOk, type ServiceNeighbours } from '../actions/createAction'
import { createDisconnect } from '../actions/createDisconnect'
import { createStatusRead } from '../actions/createStatusRead'

interface NewLine {
  project: string
  domain: string
  number: string
}

/** The company's switchboard, the browser that the server drives on its pages, and the lines of the projects. */
export function createNetgsm(workspace: ServiceNeighbours) {
  const status = createStatusRead<NetgsmStatus>(workspace, '/api/comms/netgsm/status', {
    complaint: 'fetchNetgsmStatus failed:',
  })
  const netgsmSubscriberInput = ref(telephony.subscriberNumber)
  const netgsmSipPassInput = ref('')
  const netgsmApiTokenInput = ref('')
  const netgsmSocialAliasInput = ref(telephony.socialAlias)
  const netgsmConnError = ref('')
  const netgsmPilotUrlInput = ref(telephony.pages.membership)
  const netgsmPilotPromptInput = ref('Sabit Telefon (0850, 0212, 0312 vb. Numara / VoIP) adımlarını aç')
  const netgsmCloneProjectIdInput = ref('pendro')
  const netgsmCloneDomainInput = ref(telephony.newLine.domain)
  const netgsmClonePhoneInput = ref(telephony.newLine.number)
  /** The picture keeps its address: what changes with each run makes the browser ask for it anew. */
  const pictureVersion = ref(Date.now())

  let knownNumber = telephony.subscriberNumber
  async function fetchNetgsmStatus() {
    await status.read()
    const number = status.status.value?.account?.subscriber_no
    if (!number) return
    // A new one may be half typed.
    if (netgsmSubscriberInput.value === knownNumber) netgsmSubscriberInput.value = number
    knownNumber = number
  }

  const connect = createAction(workspace, {
    address: '/api/comms/netgsm/connect',
    lacks: () => !netgsmSubscriberInput.value.trim() && 'Lütfen Netgsm Abone No veya 0850 Numarası girin.',
    body: () => ({
      subscriber_no: netgsmSubscriberInput.value.trim(),
      sip_password: netgsmSipPassInput.value.trim(),
      api_token: netgsmApiTokenInput.value.trim(),
      social_alias_root: (netgsmSocialAliasInput.value || telephony.socialAlias).trim(),
    }),
    succeeded: saysOk,
    failed: { otherwise: 'Netgsm bağlantısı başarısız.', unanswered: 'Bağlantı hatası: ' },
    error: netgsmConnError,
    apply() {
      netgsmSipPassInput.value = netgsmApiTokenInput.value = ''
    },
    read: fetchNetgsmStatus,
    readsFirst: true,
    done: (reply) => `📞 ${reply?.message || 'Netgsm 0850 ve Omnichannel Sesli Ajan bağlandı!'}`,
  })

  const disconnect = createDisconnect(workspace, {
    address: '/api/comms/netgsm/disconnect',
    done: '🔒 Netgsm 0850 bağlantısı kapatıldı.',
    read: fetchNetgsmStatus,
  })

  const pilot = createAction<{ target: string; click: string }>(workspace, {
    address: '/api/comms/netgsm/browser-pilot',
    body({ target, click }) {
      netgsmPilotUrlInput.value = target
      return { target_url: target, prompt_command: netgsmPilotPromptInput.value.trim(), click_text: click }
    },
    succeeded: saysOk,
    failed: { otherwise: 'Tarayıcı Pilotu hatası.', before: '⚠️ ', unanswered: '⚠️ Tarayıcı Pilotu hatası: ' },
    apply() {
      pictureVersion.value = Date.now()
    },
    read: fetchNetgsmStatus,
    readsFirst: true,
    done: (reply) => `🌐 ${reply?.message || 'Tarayıcı Pilotu sayfayı açtı ve istemi uyguladı!'}`,
  })

  const runNetgsmBrowserPilot = (customUrl = '', customClick = '') =>
    pilot.run({
      target: (customUrl || netgsmPilotUrlInput.value || telephony.pages.membership).trim(),
      click: customClick.trim(),
    })

  const provision = createAction<NewLine>(workspace, {
    address: '/api/comms/netgsm/provision-project',
    lacks({ project, domain, number }) {
      if (!project || !domain) return '⚠️ Lütfen proje kodunu ve alan adını girin.'
      return !number && '⚠️ Lütfen yeni hattın numarasını girin.'
    },
    body: ({ project, domain, number }) => ({
      project_id: project,
      project_name: project.toUpperCase(),
      domain,
      phone_number: number,
    }),
    succeeded: saysOk,
    failed: { otherwise: 'Kurulum hatası.', before: '⚠️ ', unanswered: '⚠️ Hata: ' },
    read: fetchNetgsmStatus,
    readsFirst: true,
    done: (reply) => `⚡ ${reply?.message || 'Yeni proje hattı Kas Hafızası şablonuyla kuruldu!'}`,
  })

  const provisionNetgsmProjectLine = () =>
    provision.run({
      project: plainName(netgsmCloneProjectIdInput.value),
      domain: plainName(netgsmCloneDomainInput.value),
      number: netgsmClonePhoneInput.value.trim() || telephony.newLine.number,
    })

  return {
    netgsmData: status.status,
    knowledge: status.knowledge,
    isNetgsmLoading: status.isReading,
    fetchNetgsmStatus,
    netgsmSubscriberInput,
    netgsmSipPassInput,
    netgsmApiTokenInput,
    netgsmSocialAliasInput,
    netgsmConnError,
    connectNetgsmAccount: connect.run,
    isConnectingNetgsm: connect.isBusy,
    disconnectNetgsmAccount: disconnect.run,
    netgsmPilotUrlInput,
    netgsmPilotPromptInput,
    runNetgsmBrowserPilot,
    isRunningNetgsmPilot: pilot.isBusy,
    pictureVersion,
    netgsmCloneProjectIdInput,
    netgsmCloneDomainInput,
    netgsmClonePhoneInput,
    provisionNetgsmProjectLine,
    isProvisioningNetgsmProject: provision.isBusy,
  }
}
