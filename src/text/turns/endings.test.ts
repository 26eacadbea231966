/*
 * Checks how the last paragraph and the resume flag together decide an ending.
 */
import { expect, it } from 'vitest'
import { endingOf, failedWith, resumeRefused, resumeUnanswered, stoppedElsewhere, stoppedHere } from './endings'

// The order of the checks shows here: a stop notice wins over the resume flag, and the flag over a
// failure. The multi-line reason still counts as failed because `failedWith` closes its empty
// lines, which keeps the failure mark in the last paragraph.
it.each([
  ['Bitti.', false, null],
  [`Yarım\n\n${stoppedElsewhere}`, false, 'stopped'],
  [`\n\n${stoppedHere}\n`, true, 'stopped'],
  [`Yarım\n\n${failedWith('Disk dolu.')}`, false, 'failed'],
  [`Yarım\n\n${failedWith('Disk dolu.\nYer açın.\n\n  at write (fs.js:7)\n')}`, false, 'failed'],
  ['\n\n❌ **Hata:** Disk dolu.\n\nYer açın.', false, 'failed'],
  [`Yarım\n\n${failedWith('Kesildi')}`, true, 'brokenOff'],
  ['Yarım', true, 'brokenOff'],
  [`${resumeRefused}Dolu`, false, 'failed'],
  [`${resumeUnanswered}yok`, false, 'failed'],
  ['Şöyle yazılır:\n\n❌ **Hata:** örneği\n\nBitti.', false, null],
  ['Günlükte "❌ **Hata:** Disk dolu." yazıyor.', false, null],
])('tells how an answer ended: %j', (text, canResume, ending) => {
  // Either spelling of the flag must give the same ending.
  expect(endingOf({ id: 'a', sender: 'tovin', text, canResume })).toBe(ending)
  expect(endingOf({ id: 'a', sender: 'tovin', text, can_resume: canResume })).toBe(ending)
})
