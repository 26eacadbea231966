import { ref, shallowRef } from 'vue'
import { benchBlocks } from '../seed/runs/blocks'
import type { DevizadiBlock } from './run'

const TEST_MS = 450

/** Tries the building blocks of workflows one by one. */
export function createBench() {
  const devizadiBlocks = shallowRef(benchBlocks)
  const devizadiBenchSelectedBlock = shallowRef(benchBlocks[0]!)
  const devizadiBenchResult = ref(benchBlocks[0]!.testOutput)
  const devizadiBenchRunning = ref(false)
  let timer: ReturnType<typeof setTimeout> | undefined

  function testDevizadiBlock(block: DevizadiBlock) {
    clearTimeout(timer) // the result of a block that is no longer selected would stand under this one
    devizadiBenchSelectedBlock.value = block
    devizadiBenchRunning.value = true
    devizadiBenchResult.value = 'Çalışıyor... (Yerel tarayıcı motoru test ediliyor)'
    timer = setTimeout(() => {
      devizadiBenchRunning.value = false
      devizadiBenchResult.value = `✓ Başarılı: ${block.testOutput}`
    }, TEST_MS)
  }

  return {
    devizadiBlocks,
    devizadiBenchSelectedBlock,
    devizadiBenchResult,
    devizadiBenchRunning,
    testDevizadiBlock,
  }
}
