import { shell } from '@/platform/shell'
import { base64UrlToBuf, bufToBase64Url } from './base64Url'

export type BiometricPromptResult = { ok: true; credId: string } | { ok: false; error: string }

const PATIENCE_MS = 60_000
const APP_NAME = 'Tovin Proje Fabrikası'

const failed = (error: string): BiometricPromptResult => ({ ok: false, error })
const passed = (credId: string): BiometricPromptResult => ({ ok: true, credId })
const randomBytes = () => crypto.getRandomValues(new Uint8Array(32))

/** Asks for a finger or a face: the Android shell where there is one, else the device's own authenticator. */
export function createBiometricCheck() {
  let running: AbortController | null = null

  /** A new check ends the one before. */
  async function runNativeOrWebBiometricPrompt(
    mode: 'enroll' | 'verify',
    username: string,
    displayName: string,
    existingCredId = '',
  ): Promise<BiometricPromptResult> {
    cancel()
    const { signal } = (running = new AbortController())
    if (shell.offers('authenticateBiometric')) return askShell(username, displayName, signal)
    const unsupported = failed('Bu tarayıcı veya cihaz biyometrik doğrulamayı desteklemiyor.')
    if (!window.PublicKeyCredential || !navigator.credentials) return unsupported
    try {
      const credId =
        mode === 'enroll' ? await makeKey(username, displayName, signal) : await useKey(existingCredId, signal)
      return credId ? passed(credId) : unsupported
    } catch (error) {
      const { name, message } = error as Error
      return ['NotAllowedError', 'AbortError'].includes(name)
        ? failed('Biyometrik doğrulama kullanıcı tarafından iptal edildi veya izin verilmedi.')
        : failed(`Biyometrik sensör yanıt vermedi: ${message || name}`)
    }
  }

  function cancel() {
    running?.abort()
    running = null
  }

  return { runNativeOrWebBiometricPrompt, cancel }
}

/** The first to answer settles it: the owner, the clock or whoever cancels. */
function askShell(username: string, displayName: string, signal: AbortSignal) {
  return new Promise<BiometricPromptResult>((resolve) => {
    const settle = (result: BiometricPromptResult) => {
      clearTimeout(timer)
      resolve(result)
    }
    const hear = (isRight: boolean, message = '') => {
      if (isRight) settle(passed(`native_biometric_${username}`))
      else if (message === 'cancelled') settle(failed('Biyometrik doğrulama iptal edildi.'))
      else settle(failed(`Biyometrik doğrulama başarısız: ${message}`))
    }
    const timer = setTimeout(() => settle(failed('Biyometrik doğrulama zaman aşımına uğradı.')), PATIENCE_MS)
    signal.addEventListener('abort', () => hear(false, 'cancelled'))
    // It stays there when all is settled: the shell may answer once more.
    window.onTovinBiometricResult = hear
    try {
      window.TovinUpdater!.authenticateBiometric!(`Tovin Yönetici Girişi (${displayName || username})`)
    } catch (error) {
      settle(failed((error as Error)?.message || 'Native biyometrik hata'))
    }
  })
}

async function makeKey(username: string, displayName: string, signal: AbortSignal) {
  const key = await navigator.credentials.create({
    signal,
    publicKey: {
      challenge: randomBytes(),
      rp: { name: APP_NAME, id: location.hostname || 'localhost' },
      user: {
        id: new TextEncoder().encode(`tovin_user_${username}`),
        name: username,
        displayName: displayName || username,
      },
      pubKeyCredParams: [-7, -257].map((alg) => ({ type: 'public-key', alg })),
      authenticatorSelection: {
        authenticatorAttachment: 'platform',
        userVerification: 'required',
        residentKey: 'preferred',
      },
      timeout: PATIENCE_MS,
      attestation: 'none',
    },
  })
  return key && bufToBase64Url((key as PublicKeyCredential).rawId)
}

/** Without a key of its own, as after the shell's prompt, any that this page has made may answer. */
async function useKey(credId: string, signal: AbortSignal) {
  const isOwn = credId && !/^(native_|local_bio_)/.test(credId)
  const key = await navigator.credentials.get({
    signal,
    publicKey: {
      challenge: randomBytes(),
      userVerification: 'required',
      timeout: PATIENCE_MS,
      ...(isOwn && {
        allowCredentials: [{ type: 'public-key', id: base64UrlToBuf(credId), transports: ['internal', 'hybrid'] }],
      }),
    },
  })
  return key && (credId || bufToBase64Url((key as PublicKeyCredential).rawId))
}

/** Whether the device can check at all. */
export async function hasBiometricCheck(): Promise<boolean> {
  if (shell.offers('authenticateBiometric')) return true
  const ask = globalThis.PublicKeyCredential?.isUserVerifyingPlatformAuthenticatorAvailable
  // Its keys belong to a name, never to an address of numbers.
  if (!ask || /^[\d.]+$|:/.test(location.hostname)) return false
  return ask.call(PublicKeyCredential).catch(() => false)
}
