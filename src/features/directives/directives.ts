import { ref } from 'vue'
import { notYet } from '@/platform/notYet'
import type { Directives } from './contract'

export function createTovinDirectivesModule(): Directives {
  return {
    getPromptDirectives: notYet('getPromptDirectives'),
    attachPromptDirectivesToUserMsg: notYet('attachPromptDirectivesToUserMsg'),
    expandedPromptDirectives: ref({}),
    isPromptDirectivesExpanded: notYet('isPromptDirectivesExpanded'),
    togglePromptDirectives: notYet('togglePromptDirectives'),
    renderDirectiveContent: notYet('renderDirectiveContent'),
  }
}
