/** What the agents' tools are called on the screen. */
const tools: Record<string, [name: string, icon: string]> = {
  run_command: ['Komut Çalıştırma', '🖥️'],
  read_file: ['Dosya Okuma / İnceleme', '📖'],
  edit_file: ['Dosya Düzenleme', '✏️'],
  write_file: ['Dosya Oluşturma / Kaydetme', '💾'],
  search_web: ['Web / İnternet Araması', '🌐'],
  manage_task: ['Arka Plan Görev Yönetimi', '⚙️'],
  invoke_subagent: ['Alt Ajan Görevlendirme', '🤖'],
  define_subagent: ['Alt Ajan Tanımlama', '🧬'],
  manage_subagents: ['Alt Ajanları Yönetme', '👥'],
  send_message: ['Ajanlar Arası Mesajlaşma', '💬'],
  ask_question: ['Kullanıcıya Soru Sorma', '❓'],
  schedule: ['Zamanlanmış Görev / Timer', '⏱️'],
}

/** A name may carry where its tool comes from, as in "srv:read_file". */
const ownName = (name: string | null | undefined) => name?.trim().split(':').pop()!.trim() ?? ''
/**
 * A plain lookup would also find what every object inherits, so a tool named `constructor` would
 * yield a function instead of a row.
 */
const known = (name: string) => (Object.hasOwn(tools, name) ? tools[name] : undefined)

/**
 * Looks up the name without its prefix: "srv:read_file" finds the row of `read_file`, and an
 * unlisted "srv:foo" is shown as "foo".
 */
export function getToolFriendlyName(name: string | null | undefined): string {
  const own = ownName(name)
  // `||` and not `??`, because a missing name arrives here as an empty string.
  return known(own)?.[0] ?? (own || 'Sistem İşlemi')
}

export const getToolIcon = (name: string | null | undefined): string => known(ownName(name))?.[1] ?? '⚡'
