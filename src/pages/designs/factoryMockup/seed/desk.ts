/*
 * Builds the starting approvals, messages and threads of the page. Approvals and threads take
 * their names and task titles from the given departments through one lookup, so they follow the
 * department data, while messages are written out in full. The departments must already hold the
 * ids used here. Each call returns new arrays and objects.
 */
import type { MockupApproval, MockupCommsMessage, MockupDepartment, MockupThread } from '../records'

/** The approvals, messages and threads that the page begins with, all about work of the given departments. */
export function createDesk(departments: MockupDepartment[]) {
  // Resolves two ids into the fields that an approval spreads into itself. The agent is searched
  // only inside the given department, so a right agent id with a wrong deptId is not found.
  const about = (deptId: string, agentId: string) => {
    // The exclamation mark only quiets the compiler: with an unknown id, find gives undefined and
    // the next line throws.
    const department = departments.find((one) => one.id === deptId)!
    const agent = department.specialistAgents.find((one) => one.id === agentId)!
    // The first task stands for the agent's work, so reordering tasks changes this title.
    return { deptId, deptName: department.name, agentId, agentName: agent.name, taskTitle: agent.tasks[0]!.title }
  }

  // Two pending and two already approved, so both states are present from the start.
  const userApprovals: MockupApproval[] = [
    {
      id: 'appr-1',
      projectId: 'tovin',
      ...about('satis_destek', 'satis-asistan'),
      title: 'Kurumsal Bilgilendirme E-postası',
      text: '48 kurumsal müşteriye yeni sürümü anlatan bilgilendirme e-postası gönderilecek.',
      status: 'pending',
      time: '16:12',
    },
    {
      id: 'appr-2',
      projectId: 'tovin',
      ...about('devreye_alma', 'devreye-sre'),
      title: 'Canlı Veritabanına Yeni İndeksler',
      text: 'Arama indeksleri üretim veritabanına uygulanacak. Tahmini süre 40 saniye, kesinti beklenmiyor.',
      status: 'pending',
      time: '16:15',
    },
    {
      id: 'appr-3',
      projectId: 'tovin',
      ...about('yazilim', 'yazilim-db'),
      title: 'Günlük Şifreli Yedekleme Politikası',
      text: 'Yedekler her gece şifrelenip ayrı diskte 30 gün saklanacak.',
      status: 'approved',
      time: '14:30',
    },
    {
      id: 'appr-4',
      projectId: 'tovin',
      ...about('guvenlik', 'guvenlik-pentest'),
      title: 'Dış Kitaplıklar için Güvenlik Duvarı Kuralları',
      text: 'Derleme sunucusu yalnızca onaylı paket kaynaklarına erişebilecek.',
      status: 'approved',
      time: '13:45',
    },
  ]

  // projectId is 'all' here, not one project's id. Only the message that requires approval starts
  // as pending; the others are sent.
  const messagesList: MockupCommsMessage[] = [
    {
      id: 'm1',
      projectId: 'all',
      type: 'internal',
      from: 'Yazılım, Mimari ve Veritabanı',
      to: 'Devreye Alma ve Sunucu Operasyonları',
      time: '16:04',
      text: 'Yeni arama indeksleri hazır. Yayın penceresi için uygun saati bekliyoruz.',
      requiresApproval: false,
      status: 'sent',
    },
    {
      id: 'm2',
      projectId: 'all',
      type: 'external',
      from: 'Satış ve Müşteri İletişimi',
      to: 'Kurumsal Müşteriler (E-posta ve Mesaj)',
      time: '16:05',
      text: 'Yarın 03:00–03:10 arasında planlı bakım yapılacaktır. Siparişleriniz etkilenmez.',
      requiresApproval: true,
      status: 'pending',
    },
    {
      id: 'm3',
      projectId: 'all',
      type: 'internal',
      from: 'Devreye Alma ve Sunucu Operasyonları',
      to: 'Siber Güvenlik ve Denetim',
      time: '16:06',
      text: 'Yayın öncesi son tarama raporunu rica ediyoruz.',
      requiresApproval: false,
      status: 'sent',
    },
  ]

  const thread = (id: string, deptId: string, agent: string, lastUpdated: string, asked: string, answered: string) => {
    const { agentId, agentName, taskTitle } = about(deptId, agent)
    // satisfies keeps role as the literal 'user' or 'assistant'; widened to string, the result
    // would not fit MockupThread[].
    return {
      id,
      title: `${agentName}: ${taskTitle}`,
      agentId,
      agentName,
      taskTitle,
      lastUpdated,
      messages: [
        { role: 'user', content: asked },
        { role: 'assistant', content: answered },
      ],
    } satisfies MockupThread
  }
  const activeConversations: MockupThread[] = [
    thread(
      'conv-1',
      'yazilim',
      'yazilim-db',
      '16:10',
      'Tovin veritabanı şemasını ve indekslerini kontrol eder misin?',
      'On iki tablo ve yabancı anahtarları doğrulandı. Görev ve belge aramaları için iki indeks eklendi.',
    ),
    thread(
      'conv-2',
      'satis_destek',
      'satis-asistan',
      '15:45',
      'Kurumsal bülten hazır mı?',
      'Bülten hazırlandı ve gönderim için onay masasına iletildi.',
    ),
  ]

  return { userApprovals, messagesList, activeConversations }
}
