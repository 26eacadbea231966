import { fetchPicture, pictureInAddress, readAsDataUrl } from '@/platform/files/bytes'
import type { Workspace } from '@/workspace'
import { pictureName } from './pasting'

/** Fetches pasted pictures that are only named by an address, and hands them on. */
export function createPictures(workspace: Pick<Workspace, 'attachments' | 'lab' | 'toast'>) {
  async function dataUrlOrBlobUrlToFile(address: unknown, namePrefix = 'pano_gorsel') {
    if (typeof address !== 'string') return false
    try {
      const isInAddress = /^data:image\//i.test(address)
      if (!isInAddress && !/^(?:blob:|https?:\/\/)/i.test(address)) return false
      const picture = isInAddress ? pictureInAddress(address) : await fetchPicture(address)
      if (!picture) return false
      const type = picture.type.startsWith('image/') ? picture.type : 'image/png'
      workspace.attachments.attachFileToChatAndDuviVoz(picture, pictureName(namePrefix, type), type, true)
      return true
    } catch (error) {
      console.warn('Görsel verisi dönüştürülemedi:', error)
      return false
    }
  }

  async function handToLab(file: File, imageFilename: string, isImage: boolean) {
    const { duviVozIngestForm, showDuviVozIngestDrawer } = workspace.lab
    const imageBase64 = await readAsDataUrl(file).catch(() => null)
    if (!imageBase64) return
    Object.assign(duviVozIngestForm, { imageBase64, imageFilename, imagePreview: isImage ? imageBase64 : null })
    showDuviVozIngestDrawer.value = true
  }

  const refuseFolder = () =>
    workspace.toast.showGuideToast(
      'Klasörler eklenemez. İçindeki dosyaları ya da klasörün ZIP arşivini ekleyebilirsiniz.',
      'Klasör Eklenmedi',
      '⚠️',
    )

  return { dataUrlOrBlobUrlToFile, handToLab, refuseFolder }
}
