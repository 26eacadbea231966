import { ref, type Ref } from 'vue'
import type { Workspace } from '@/workspace'
import type { LibraryJob } from './libraryJob'
import { libraryJobs } from './seed'

/** The standing procedures of the departments. They live in the page: a reload brings the first ones back. */
export function createJobLibrary({ cockpit }: Pick<Workspace, 'cockpit'>) {
  const jobsList: Ref<LibraryJob[]> = ref(libraryJobs())

  const openJobModal = (job: LibraryJob) => void (cockpit.selectedJob.value = job)

  function runJobManually(job: LibraryJob) {
    alert(`⚡ "${job.name}" görevi manuel olarak tetiklendi. Çıktı ilgili kanala iletiliyor.`)
    cockpit.selectedJob.value = null
  }

  return { jobsList, openJobModal, runJobManually }
}
