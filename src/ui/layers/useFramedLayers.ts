import { ref, type Ref } from 'vue'
import { closeInFrame } from './framedLayers'
import { useLayer } from './layer'

/** A step back closes what lies over a framed page first. The frame says in `layersInFrame` whether something does. */
export function useFramedLayers(frame: Readonly<Ref<HTMLIFrameElement | null>>) {
  const hasLayers = ref(false)
  useLayer({
    isOpen: () => hasLayers.value,
    close: (press) => frame.value?.contentWindow?.dispatchEvent(new CustomEvent(closeInFrame, { detail: press })),
    level: 0,
  })
  return hasLayers
}
