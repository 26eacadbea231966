/** Stands in for a spoken prompt until its words are there. */
export const transcribingText = '🎙️ Ses işleniyor ve metne dönüştürülüyor...'

/** Only the whole text: somebody may write about these words. */
export const isTranscribingText = (text: string | null | undefined) => text?.trim() === transcribingText

/** A card, or an entry of a queue, that keeps the place of a spoken prompt. */
export const awaitsWords = ({ text, _isVoiceTranscribing }: { text?: string; _isVoiceTranscribing?: boolean }) =>
  Boolean(_isVoiceTranscribing) || isTranscribingText(text)

/** After so long nobody expects a spoken prompt to leave by itself any more: it is read over first. */
export const SPOKEN_LEAVES_WITHIN_MS = 15 * 60_000
