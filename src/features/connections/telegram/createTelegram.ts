import { computed, ref, watch } from 'vue'
import { messengers } from '@/config/connections'
import { keptForm } from '@/ui/fields/keptForm'
import type { TelegramStatus, TelegramVault } from '@/wire/connections/telegram'
import {
  type OrderReply,
  type ServiceAction,
  createAction,
  saysOk,
  type ServiceNeighbours,
} from '../actions/createAction'
import { createStatusRead } from '../actions/createStatusRead'

/** The owner's messenger account, through which the server hears incoming calls. */
export function createTelegram(workspace: ServiceNeighbours) {
  const reading = createStatusRead<{ status?: TelegramStatus; vault?: TelegramVault }>(
    workspace,
    '/api/comms/telegram/status',
  )
  const telegramPhoneInput = ref(messengers.telegramNumber)
  const telegramApiIdInput = ref('')
  const telegramApiHashInput = ref('')
  const telegram2faInput = ref('')
  const telegramOtpInput = ref('')
  /** The code is read in another app, and the phone may end the page meanwhile. */
  const signIn = keptForm('tovin_new_telegram', () => ({ isCodeSent: false }))
  const telegramError = ref('')
  const telegramSuccessMsg = ref('')

  function endSignIn() {
    telegramOtpInput.value = telegramError.value = ''
    telegramSuccessMsg.value = 'Çağrı dinleyicisi başladı.'
    signIn.value.isCodeSent = false
  }
  const isListening = () => reading.status.value && Boolean(reading.status.value.status?.listener_running)
  // The code was right, though its answer may have got lost. What the first reading finds has nothing to do with it.
  watch(isListening, (is, was) => is && was === false && signIn.value.isCodeSent && endSignIn())

  /** The steps of the sign-in follow each other; what became of each stands in the same two lines. */
  const step = (name: string, otherwise: string, done: string, more: Partial<ServiceAction<void, OrderReply>>) =>
    createAction<void>(workspace, {
      address: `/api/comms/telegram/${name}`,
      succeeded: saysOk,
      failed: { otherwise, unanswered: 'Bağlantı hatası: ' },
      error: telegramError,
      read: reading.read,
      ...more,
      apply(reply) {
        telegramSuccessMsg.value = done
        more.apply?.(reply)
      },
    })

  const save = step('credentials', 'Bilgiler kaydedilemedi.', 'Bilgiler şifreli kasaya kaydedildi.', {
    lacks: () =>
      !(telegramPhoneInput.value.trim() && telegramApiIdInput.value.trim()) &&
      'Lütfen telefon numarasını ve api_id değerini girin.',
    body: () => ({
      phone: telegramPhoneInput.value.trim(),
      api_id: telegramApiIdInput.value.trim(),
      api_hash: telegramApiHashInput.value.trim(),
      password: telegram2faInput.value,
    }),
    apply() {
      telegramApiHashInput.value = telegram2faInput.value = ''
    },
  })

  const sendCode = step('send-code', 'Kod gönderilemedi.', 'Kod Telegram uygulamanıza gönderildi.', {
    apply() {
      signIn.value.isCodeSent = true
    },
    // Where only the answer got lost, the code comes all the same.
    heard: (reply) => reply ?? (signIn.value.isCodeSent = true),
  })

  const verify = step('verify-code', 'Kod doğrulanamadı.', 'Çağrı dinleyicisi başladı.', {
    lacks: () => !telegramOtpInput.value.trim() && 'Lütfen 5 haneli kodu girin.',
    body: () => ({ code: telegramOtpInput.value.trim() }),
    apply: endSignIn,
  })

  const isTelegramBusy = computed(() => [save, sendCode, verify].some(({ isBusy }) => isBusy.value))
  const inTurn = (run: () => Promise<boolean>) => async () => {
    if (isTelegramBusy.value) return false
    telegramSuccessMsg.value = ''
    return run()
  }

  return {
    telegramData: computed(() => reading.status.value?.status),
    telegramVaultData: computed(() => reading.status.value?.vault),
    knowledge: reading.knowledge,
    isTelegramLoading: reading.isReading,
    fetchTelegramStatus: reading.read,
    telegramPhoneInput,
    telegramApiIdInput,
    telegramApiHashInput,
    telegram2faInput,
    telegramOtpInput,
    telegramCodeSent: computed(() => signIn.value.isCodeSent),
    isTelegramBusy,
    telegramError,
    telegramSuccessMsg,
    saveTelegramCredentials: inTurn(save.run),
    sendTelegramLoginCode: inTurn(sendCode.run),
    verifyTelegramLoginCode: inTurn(verify.run),
  }
}
