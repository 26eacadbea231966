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

export interface JobFile extends JobSections {
  folder: string
  /** The file's name where it isn't the id. */
  slug?: string
  title: string
  /** A job with a version is named by its file. */
  version?: string
  /** The file's heading where it is shorter than the title. */
  heading?: string
  /** Its steps are told with their numbers. */
  isNumbered?: boolean
  dept?: string
  agent?: string
  authority?: string
}

export const jobPath = ({ folder, slug }: JobFile, id: string) => `departments/${folder}/${slug ?? id}.md`

export const numbered = (steps: string[]) => steps.map((step, index) => `${index + 1}. ${step}`)
