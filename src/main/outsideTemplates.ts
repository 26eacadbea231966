import { compile } from '@vue/compiler-dom'
import { registerRuntimeCompiler } from 'vue'
import * as templateParts from './templateParts'

/** From now on, components may describe what they show by a text, as those of others do. */
registerRuntimeCompiler((template: string) => {
  const { code } = compile(template, { hoistStatic: true })
  // oxlint-disable-next-line no-new-func, typescript/no-implied-eval -- it is the script of whoever brought the template
  const render = new Function('Vue', code)(templateParts)
  return Object.assign(render, { _rc: true })
})
