import type { Reply } from '@/platform/server'
import type { FactoryHandoff } from '@/wire/lab'
import type { Workspace } from '@/workspace'
import type { Catalog } from '../catalog/createCatalog'
import { once } from '../once'
import { createTelling } from '../telling'

type Neighbours = Pick<Workspace, 'factory' | 'notices' | 'projects' | 'toast'>
type HandOffReply = Reply<{ handoffs?: FactoryHandoff[] }>

const title = 'Fabrika Bant Hattı'

const decisions = {
  approved: {
    note: 'Kullanıcı tarafından onaylandı.',
    notice: 'Fabrika istasyon devri ve kapı geçişi onaylandı.',
  },
  returned_to_dev: {
    note: 'QA/SRE üzerinden Geliştirme istasyonuna düzeltme için iade edildi.',
    notice: 'İş paketi 3. Geliştirme (DEV) departmanına otomatik iade edildi.',
  },
}

/** From development to testing, as the line does it by itself. */
const devToQa = {
  from_dept: 'DEV',
  to_dept: 'QA_SRE',
  project: 'Tovin (Çekirdek Sistem)',
  title: '3. Geliştirme (DEV) ➔ 4. Test & SRE Otomatik Devir Paketi',
  summary:
    'Geliştirme alt rolleri (3.2 Backend & 3.3 Mobil/Web) işi tamamladı; 4. Test & SRE departmanına E2E doğrulama için otomatik devredildi.',
  auto_triggered: true,
  approval_gate: 'Onay Kapısı #3 (Canlıya Çıkış Öncesi Test Raporu)',
}

/** Work that goes from station to station, and what the owner decides about it. */
export function createHandOffs(workspace: Neighbours, { duviVozData, fetchDuviVozData, order, whyNot }: Catalog) {
  const { say, warn } = createTelling(workspace.toast, title)

  function apply({ body }: HandOffReply) {
    if (Array.isArray(body?.handoffs)) duviVozData.value.handoffs = body.handoffs
  }

  const statusOf = (handOffId: string) => duviVozData.value.handoffs.find(({ id }) => id === handOffId)?.status

  const decideFactoryHandoff = once(async (handoff_id: string, decision: keyof typeof decisions) => {
    const { factory, notices, projects } = workspace
    // Nobody overrules on an old page what he has not seen.
    const seen = statusOf(handoff_id)
    if (!(await fetchDuviVozData())) return warn('Devrin güncel durumu okunamadı; karar kaydedilmedi.')
    if (statusOf(handoff_id) !== seen) return warn('Bu devir için bu arada başka bir yerden karar verildi.')
    const { note, notice } = decisions[decision]
    const reply: HandOffReply = await order('POST', 'handoffs/decision', { handoff_id, decision, user_note: note })
    if (!reply.ok) {
      console.warn('Bant hattı kararı kaydedilirken hata oluştu:', reply.status, reply.detail)
      return warn(whyNot(reply, 'Karar kaydedilemedi; devir olduğu gibi duruyor.'))
    }
    apply(reply)
    const projectId = factory.factorySelectedProject.value || projects.selectedProject.value?.id
    notices.notifyAgentDecision(notice, { projectId, conversationTitle: title })
  })

  const triggerDemoDevToQaHandoff = once(async () => {
    const reply: HandOffReply = await order('POST', 'handoffs', devToQa)
    if (!reply.ok) return warn(whyNot(reply, 'Otomatik devir tetiklenemedi.'))
    apply(reply)
    say('⚡ 3. Geliştirme ➔ 4. Test & SRE otomatik devir mesajı bant hattına iletildi!')
  })

  return { decideFactoryHandoff, triggerDemoDevToQaHandoff }
}
