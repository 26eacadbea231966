import { computed, ref } from 'vue'
import { searchFor } from '@/text/folded'
import type { GithubAccount, GithubRepo } from '@/wire/connections/github'
import type { Workspace } from '@/workspace'
import { byStatus, createAction, type ServiceNeighbours } from '../actions/createAction'
import { createDisconnect } from '../actions/createDisconnect'
import { createGithubReading } from './createGithubReading'

/** Copying a large repository takes its time. */
const CLONE_LIMIT_MS = 10 * 60_000

export const projectFolder = (name: string) => `/root/projects/${name}`

/** The account at the source hosting service, and its repositories as projects. */
export function createGithub(
  workspace: ServiceNeighbours & Pick<Workspace, 'connections' | 'insideOf' | 'projects' | 'screens'>,
) {
  const { connections, projects, screens, toast } = workspace
  const reading = workspace.insideOf(createGithubReading)
  const { githubConnected, githubRepos } = connections
  const githubTokenInput = ref('')
  const githubError = ref('')
  const githubSuccessMsg = ref('')
  const githubRepoSearch = ref('')

  const filteredGithubRepos = computed(() => {
    const isMeant = searchFor(githubRepoSearch.value)
    return githubRepos.value.filter(({ name, description, language }) => isMeant(name, description, language))
  })

  function notice(text: string, milliseconds: number) {
    githubSuccessMsg.value = text
    setTimeout(() => (githubSuccessMsg.value = ''), milliseconds)
  }

  const connect = createAction<void, { account?: GithubAccount; message?: string }>(workspace, {
    address: '/api/connections/github/connect',
    lacks: () => !githubTokenInput.value.trim() && 'Lütfen bir GitHub Personal Access Token (PAT) girin.',
    body: () => ({ token: githubTokenInput.value.trim() }),
    succeeded: byStatus,
    failed: { otherwise: 'GitHub bağlantısı kurulamadı.', unanswered: 'Bağlantı hatası: ' },
    error: githubError,
    readIfFailed: reading.fetchGithubStatus,
    apply(reply) {
      reading.applyGithubStatus({ connected: true, account: reply.account })
      githubTokenInput.value = ''
      notice(reply.message || 'GitHub başarıyla bağlandı!', 4000)
    },
  })

  const disconnect = createDisconnect(workspace, {
    address: '/api/connections/github/disconnect',
    asks: {
      title: 'GitHub hesabınızın bağlantısını kesmek istediğinize emin misiniz?',
      text: 'Kayıtlı Git kimlik bilgileri temizlenecektir.',
      confirm: 'Bağlantıyı Kes',
      isDangerous: true,
    },
    failed: { otherwise: 'GitHub bağlantısı kesilemedi.', unanswered: 'Bağlantı kesilemedi: ' },
    readIfFailed: reading.fetchGithubStatus,
    apply() {
      reading.applyGithubStatus({ connected: false })
      reading.applyGithubRepos({ repos: [] })
      githubTokenInput.value = ''
      notice('GitHub bağlantısı kaldırıldı.', 3000)
    },
  })

  const clone = createAction<GithubRepo>(workspace, {
    address: '/api/connections/github/clone',
    lacks: (repo) => !repo?.full_name,
    body: ({ full_name, name }) => ({ full_name, target_name: name }),
    concerns: ({ full_name }) => full_name,
    limit: CLONE_LIMIT_MS,
    takesNothing: true,
    succeeded: byStatus,
    failed: {
      otherwise: 'Hata',
      before: 'Klonlama hatası: ',
      unanswered: 'Klonlama sırasında bağlantı hatası: ',
    },
    readIfFailed: reading.fetchGithubRepos,
    async apply(_, { full_name }) {
      reading.applyGithubRepos({
        repos: githubRepos.value.map((one) => (one.full_name === full_name ? { ...one, is_cloned: true } : one)),
      })
      await projects.fetchProjects()
    },
    done: (_, { name }) => `✅ ${name} başarıyla ${projectFolder(name)} dizinine izole olarak çekildi.`,
  })

  const pull = createAction<GithubRepo, { last_commit?: string; output?: string }>(workspace, {
    address: '/api/connections/github/pull',
    lacks: (repo) => !repo?.name,
    body: ({ name }) => ({ repo_name: name }),
    concerns: ({ name }) => name,
    limit: CLONE_LIMIT_MS,
    succeeded: byStatus,
    failed: { otherwise: 'Hata', before: 'Git pull hatası: ', unanswered: 'Git pull sırasında hata: ' },
    done: (reply, { name }) => `🔄 ${name} güncellendi: ${reply?.last_commit || reply?.output || 'Güncel'}`,
  })

  /** A copy that has just been made may be missing from the list that the page has. */
  async function openClonedProject(repo: GithubRepo) {
    if (!repo?.name) return
    const find = () =>
      projects.projectsList.value.find(
        ({ name, path }) =>
          name.toLowerCase() === repo.name.toLowerCase() || path === (repo.target_path || projectFolder(repo.name)),
      )
    if (!find()) await projects.fetchProjects()
    const project = find()
    if (!project) {
      toast.showGuideToast(`⚠️ ${repo.name} proje listesinde bulunamadı, lütfen sayfayı yenileyin.`)
      return
    }
    screens.switchMainScreen('chat')
    void projects.selectProject(project, null)
    toast.showGuideToast(`🚀 ${project.name} projesi seçildi. Sohbet bu projede başladı.`)
  }

  /** The list shows only while the account is linked: who is not asks for none. */
  async function readAll() {
    await reading.fetchGithubStatus()
    if (githubConnected.value) await reading.fetchGithubRepos()
  }

  return {
    ...reading,
    readAll,
    githubTokenInput,
    githubError,
    githubSuccessMsg,
    githubRepoSearch,
    filteredGithubRepos,
    connectGitHub() {
      githubSuccessMsg.value = ''
      return connect.run()
    },
    isConnectingGithub: connect.isBusy,
    disconnectGitHub: disconnect.run,
    cloneGithubRepo: clone.run,
    cloningRepoName: clone.busyWith,
    pullGithubRepo: pull.run,
    pullingRepoName: pull.busyWith,
    openClonedProject,
  }
}
