import { ref, type Ref } from 'vue'
import { timeOfDay } from '@/text/clock'
import { notedHere } from '@/text/notedHere'
import type { Workspace } from '@/workspace'
import type { LibraryJob } from './libraryJob'
import { libraryJobs } from './seed'

/** The standing procedures of the departments. They live in the page: a reload brings the first ones back. */
export function createJobLibrary({ cockpit, toast }: Pick<Workspace, 'cockpit' | 'toast'>) {
  const jobsList: Ref<LibraryJob[]> = ref(libraryJobs())

  const openJobModal = (job: LibraryJob) => void (cockpit.selectedJob.value = job)

  function runJobManually(job: LibraryJob) {
    job.askedForAt = timeOfDay()
    const words = `⚡ "${job.name}" görevi manuel olarak tetiklendi. Çıktı ilgili kanala iletiliyor.`
    toast.showGuideToast(words, notedHere('çalıştırma'), '📝')
    cockpit.selectedJob.value = null
  }

  return { jobsList, openJobModal, runJobManually }
}
