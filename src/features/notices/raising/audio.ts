export type Audio = ReturnType<typeof createAudio>

/** The page's way to sound. */
export function createAudio() {
  let context: AudioContext | undefined

  /** Browsers let a page sound only after the user has pressed something on it. */
  function awake(): AudioContext | undefined {
    if (typeof AudioContext === 'undefined') return undefined
    context ??= new AudioContext()
    if (context.state === 'suspended') context.resume().catch(() => {})
    return context
  }

  function unlock() {
    try {
      awake()
    } catch {
      // The notice itself will be seen.
    }
  }

  return { awake, unlock }
}
