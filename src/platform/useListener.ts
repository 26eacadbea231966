import { onScopeDispose } from 'vue'

type Events = WindowEventMap & DocumentEventMap

/** Listens from now until the component or scope in which it was called is gone. */
export function useListener<Type extends keyof Events>(
  target: Window | Document,
  type: Type,
  hear: (event: Events[Type]) => unknown,
  isCapturing = false,
) {
  const listener = hear as EventListener
  target.addEventListener(type, listener, isCapturing)
  onScopeDispose(() => target.removeEventListener(type, listener, isCapturing))
}
