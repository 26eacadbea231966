import { nextTick, watch } from 'vue'
import type { Workspace } from '@/workspace'
import type { Attachments } from '../contract'
import { fileInputOf } from '../picking/fileInputs'

const wanted = { video: { facingMode: 'user', width: { ideal: 1280 }, height: { ideal: 720 } }, audio: false }

export function createWebcam(workspace: Pick<Workspace, 'attachments' | 'users'>) {
  const { showCameraModal, cameraError, webcamVideo } = workspace.attachments
  let stream: MediaStream | null = null

  async function openWebcamModal() {
    cameraError.value = ''
    showCameraModal.value = true
    await nextTick()
    if (!navigator.mediaDevices?.getUserMedia) {
      cameraError.value = 'Tarayıcınız doğrudan kamera erişimini desteklemiyor.'
      return
    }
    try {
      show(await navigator.mediaDevices.getUserMedia(wanted))
    } catch (error) {
      console.warn('Kamera hatası:', error)
      const { name, message } = error as Error
      cameraError.value = `Kameraya erişilemedi: ${name === 'NotAllowedError' ? 'İzin verilmedi' : message}`
    }
  }

  function show(camera: MediaStream) {
    stopCameraStream()
    stream = camera
    // The owner may have closed the dialog while the browser asked for permission.
    if (!showCameraModal.value) stopCameraStream()
    else if (webcamVideo.value) webcamVideo.value.srcObject = camera
    // The dialog may still be on its way.
    else watch(webcamVideo, (video) => video && stream === camera && (video.srcObject = camera), { once: true })
  }

  async function capturePhotoFromWebcam() {
    const video = webcamVideo.value
    if (!video) return
    const canvas = document.createElement('canvas')
    canvas.width = video.videoWidth || 640
    canvas.height = video.videoHeight || 480
    canvas.getContext('2d')?.drawImage(video, 0, 0, canvas.width, canvas.height)
    const photo = await new Promise<Blob | null>((resolve) => canvas.toBlob(resolve, 'image/jpeg', 0.92))
    if (!photo) return
    const name = `kamera_${Date.now()}.jpg`
    workspace.attachments.addAttachedFile(new File([photo], name, { type: 'image/jpeg' }), name, 'image/jpeg', true)
    closeCameraModal()
  }

  function stopCameraStream() {
    stream?.getTracks().forEach((track) => track.stop())
    stream = null
    if (webcamVideo.value) webcamVideo.value.srcObject = null
  }

  function closeCameraModal() {
    stopCameraStream()
    showCameraModal.value = false
    cameraError.value = ''
  }

  function triggerFallbackCameraInput() {
    closeCameraModal()
    fileInputOf('camera')?.click()
  }

  // Nobody sees behind the lock that the camera is on.
  watch(workspace.users.isAppSessionLocked, closeCameraModal)

  return {
    openWebcamModal,
    capturePhotoFromWebcam,
    closeCameraModal,
    stopCameraStream,
    triggerFallbackCameraInput,
  } satisfies Partial<Attachments>
}
