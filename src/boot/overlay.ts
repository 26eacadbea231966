import { inTime } from './inTime'
import { installTovinSshApp } from './links'
import overlayStyle from './overlay.css?inline'
import { ownKey } from './ownKey'
import { isAppActuallyRendered, uncloakApp } from './rendered'

/** Covers a page that did not start with what its owner can still do. */
export function renderEmergencyRecoveryOverlay() {
  if (isAppActuallyRendered() || document.getElementById('tovin-emergency-overlay')) return
  uncloakApp()

  const icon = create('img', { src: '/project-icons/tovin.png', alt: 'Tovin' })
  icon.onerror = () => (icon.style.display = 'none')

  const field = create('input', {
    id: 'tovin-emerg-prompt',
    type: 'text',
    placeholder: 'Acil isteminizi buraya yazın...',
    autocomplete: 'off',
  })
  const send = create('button', { id: 'tovin-emerg-send', type: 'submit', textContent: 'Gönder' })
  const status = create('p', { id: 'tovin-emerg-status' })
  status.setAttribute('role', 'status')
  const promptBox = create('form', {}, [field, send])
  promptBox.onsubmit = (event) => {
    event.preventDefault()
    void sendPrompt(field, send, status)
  }

  const heal = create('button', { id: 'tovin-emerg-heal', type: 'button', textContent: '🔄 Onar ve Yenile' })
  heal.onclick = () => void healAndReload(status)
  const recoveryConsole = create('a', { href: '/recovery', textContent: '🛠️ Kurtarma Konsolu' })

  const terminalApp = create('a', {
    href: '/tovin.ssh.apk',
    download: 'tovin.ssh.apk',
    textContent: '>_ tovin.ssh İndir (APK)',
  })
  terminalApp.onclick = installTovinSshApp

  const card = create('main', {}, [
    icon,
    create('h1', { textContent: 'Otonom Kurtarma Devrede' }),
    create('p', { textContent: 'Arayüz başlatılırken bir kesinti algılandı ve otomatik onarım tetiklendi.' }),
    promptBox,
    status,
    create('nav', {}, [heal, recoveryConsole]),
    terminalApp,
  ])
  const style = create('style', { textContent: overlayStyle })
  const place = document.body || document.documentElement
  place.appendChild(create('div', { id: 'tovin-emergency-overlay' }, [style, card]))
}

function create<Tag extends keyof HTMLElementTagNameMap>(
  tag: Tag,
  properties: Record<string, string>,
  children: Node[] = [],
) {
  const element = Object.assign(document.createElement(tag), properties)
  children.forEach((child) => element.appendChild(child))
  return element
}

function tell(status: HTMLElement, text: string, state: '' | 'done' | 'failed' = '') {
  status.textContent = text
  status.className = state
}

async function healAndReload(status: HTMLElement) {
  tell(status, 'Son sağlam sürüm doğrulanıyor ve önbellek temizleniyor...')
  try {
    sessionStorage.setItem('tovin_manual_refresh', '1')
    sessionStorage.removeItem('tovin_reload_timestamps')
  } catch {
    // The address of the next start says the same.
  }
  try {
    await inTime(fetch('/api/recovery/heal', { method: 'POST' }), ANSWER_WITHIN_MS)
  } catch {
    // A fresh start helps even when the server repaired nothing.
  }
  if (await isPageThere()) reloadWith('_healed')
  else tell(status, 'Sunucu şu anda yanıt vermiyor. Birazdan yeniden deneyin.', 'failed')
}

/** The prompt may have been to start the server anew. */
async function reloadWhenThere() {
  if (await isPageThere()) reloadWith('_sent')
  else setTimeout(reloadWhenThere, 2000)
}

/** While the server starts anew, its gateway's page would stand in this one's place, and lead nowhere. */
async function isPageThere() {
  try {
    const reply = await inTime(fetch('/'), ANSWER_WITHIN_MS)
    return ![502, 503, 504].includes(reply.status)
  } catch {
    return false
  }
}

async function sendPrompt(field: HTMLInputElement, send: HTMLButtonElement, status: HTMLElement) {
  const prompt = field.value.trim()
  if (!prompt) return
  const hold = (isHeld: boolean) => (field.readOnly = send.disabled = isHeld)
  hold(true)
  tell(status, 'İstem çekirdeğe iletiliyor...')
  const id = unanswered.get(prompt) ?? `${Date.now()}-${Math.random()}`
  unanswered.set(prompt, id)
  try {
    const refusal = await inTime(postPrompt(prompt, id), ANSWER_WITHIN_MS)
    unanswered.delete(prompt)
    if (refusal) throw new Error(refusal)
    field.value = ''
    tell(status, '✅ İstem arka planda çalıştırıldı! Sayfa yenileniyor...', 'done')
    setTimeout(reloadWhenThere, 1500)
  } catch (error) {
    tell(status, `Hata: ${(error as Error).message}`, 'failed')
    hold(false)
  }
}

const ANSWER_WITHIN_MS = 30_000
/** The ids of prompts of which nobody knows whether they have arrived: pressed again, such a one is the same. */
const unanswered = new Map<string, string>()

/** Answers why the server's chat does not take it, or nothing. Whatever else comes back is no answer. */
async function postPrompt(prompt: string, id: string): Promise<string> {
  const reply = await fetch('/api/chat/send', {
    method: 'POST',
    headers: {
      'Content-Type': 'application/json',
      'x-device-id': localStorage.getItem('tovin_device_id') || '',
      'x-device-token': localStorage.getItem('tovin_device_token') || '',
      'x-user-token': localStorage.getItem('tovin_user_auth_token') || '',
      // The browser asks again by itself, too, when the connection breaks.
      'Idempotency-Key': id,
    },
    // The server knows a prompt by its own id also after a restart.
    body: JSON.stringify({
      item_id: id,
      prompt,
      conversation_id: localStorage.getItem(ownKey('tovin_active_conv_id')) || null,
    }),
  })
  if (reply.ok) {
    await reply.json()
    return ''
  }
  const { status } = reply
  const body = await reply.json().catch(() => null)
  const reason = String(body?.detail || status)
  // As `isRefusal` in platform/requests says it, of which nothing can be imported here.
  if (status === 413 || (status < 500 && body && ![408, 425, 429].includes(status))) return reason
  throw new Error(reason)
}

/** Unless the application has come up in the meantime. */
function reloadWith(mark: string) {
  if (!isAppActuallyRendered()) location.replace(`/?${mark}=${Date.now()}`)
}
