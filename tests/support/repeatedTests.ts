import { stripVTControlCharacters } from 'node:util'
import type { FullConfig, Reporter, Suite } from '@playwright/test/reporter'

/** Names in a run's last lines what failed at first and passed when it was repeated: the run is green, its fault stays. */
export default class RepeatedTests implements Reporter {
  private run!: Suite

  onBegin(_: FullConfig, run: Suite) {
    this.run = run
  }

  onEnd() {
    const repeated = this.run.allTests().filter((test) => test.outcome() === 'flaky')
    if (repeated.length) console.log('\nFailed at first, and passed only when repeated:')
    for (const { location, title, results } of repeated) {
      const [reason] = stripVTControlCharacters(results[0]?.error?.message ?? '').split('\n')
      console.log(`  ${location.file.split('/tests/browser/').at(-1)}:${location.line} ${title}\n    ${reason}`)
    }
  }
}
