import type { Ref } from 'vue'

/** Where prompts are written. What stands in it survives reloads until it has been handed over. */
export interface Composer {
  inputPrompt: Ref<string>
  /** Sends what the composer holds to the open conversation, or begins a new one with it. */
  sendMessage(): void
}
