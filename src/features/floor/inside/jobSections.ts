/** A standing job, always told in the same seven sections. */
export interface JobSections {
  purpose: string
  trigger: string
  inputs: string
  steps: string[]
  output: string
  doneWhen: string
  edgeCases: string
}
