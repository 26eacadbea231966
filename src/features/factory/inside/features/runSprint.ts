const BETWEEN_STEPS_MS = 600

export interface FailedStep {
  code: string
  failure: string
}

interface Sprint {
  codes: string[]
  /** Asked when the step's turn comes: somebody may have run it by hand. */
  hasPassed(code: string): boolean
  /** Its turn has come. */
  announce(code: string): void
  /** Answers why the step failed; nothing when it passed. */
  run(code: string): Promise<string | null>
}

/** Runs what has not passed yet, one step after another. A step that fails does not stop the next ones. */
export async function runSprint({ codes, hasPassed, announce, run }: Sprint): Promise<FailedStep[]> {
  const failed: FailedStep[] = []
  for (const code of codes) {
    if (hasPassed(code)) continue
    announce(code)
    await new Promise((resolve) => setTimeout(resolve, BETWEEN_STEPS_MS))
    if (hasPassed(code)) continue
    const failure = await run(code)
    if (failure !== null) failed.push({ code, failure })
  }
  return failed
}
