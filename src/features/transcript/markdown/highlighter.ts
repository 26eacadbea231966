import highlighter from 'highlight.js/lib/core'
import bash from 'highlight.js/lib/languages/bash'
import c from 'highlight.js/lib/languages/c'
import cpp from 'highlight.js/lib/languages/cpp'
import csharp from 'highlight.js/lib/languages/csharp'
import css from 'highlight.js/lib/languages/css'
import dart from 'highlight.js/lib/languages/dart'
import diff from 'highlight.js/lib/languages/diff'
import dockerfile from 'highlight.js/lib/languages/dockerfile'
import go from 'highlight.js/lib/languages/go'
import graphql from 'highlight.js/lib/languages/graphql'
import ini from 'highlight.js/lib/languages/ini'
import java from 'highlight.js/lib/languages/java'
import javascript from 'highlight.js/lib/languages/javascript'
import json from 'highlight.js/lib/languages/json'
import kotlin from 'highlight.js/lib/languages/kotlin'
import markdown from 'highlight.js/lib/languages/markdown'
import nginx from 'highlight.js/lib/languages/nginx'
import php from 'highlight.js/lib/languages/php'
import powershell from 'highlight.js/lib/languages/powershell'
import python from 'highlight.js/lib/languages/python'
import ruby from 'highlight.js/lib/languages/ruby'
import rust from 'highlight.js/lib/languages/rust'
import scss from 'highlight.js/lib/languages/scss'
import shell from 'highlight.js/lib/languages/shell'
import sql from 'highlight.js/lib/languages/sql'
import swift from 'highlight.js/lib/languages/swift'
import typescript from 'highlight.js/lib/languages/typescript'
import xml from 'highlight.js/lib/languages/xml'
import yaml from 'highlight.js/lib/languages/yaml'

const common = { bash, css, javascript, json, python, sql, typescript, xml, yaml }
const others = {
  c,
  cpp,
  csharp,
  dart,
  diff,
  dockerfile,
  go,
  graphql,
  ini,
  java,
  kotlin,
  markdown,
  nginx,
  php,
  powershell,
  ruby,
  rust,
  scss,
  shell,
  swift,
}
for (const [name, language] of Object.entries({ ...common, ...others })) highlighter.registerLanguage(name, language)
highlighter.registerAliases('vue', { languageName: 'xml' })

/** Guessing tries every language; what is longer is judged by its beginning. */
const GUESSED_FROM = 2000

/**
 * Some languages look again from every letter for the end of a word or a row of blank lines: what is packed into one line,
 * as a picture in a style sheet is, would hold up the page for minutes.
 */
const LONGEST_LINE = 1000
const LONGEST_CODE = 30_000
const isForReaders = (code: string) =>
  code.length <= LONGEST_CODE && code.split('\n').every((line) => line.length <= LONGEST_LINE)

/** Long code that is made to be slow seldom comes alone. Its reader waits for one block, not for all. */
const LONG_CODE = 5000
const SLOW_MS = 1000
const REST_MS = 10_000
let restsUntil = 0

/** The code as HTML with its parts marked, in the named language, else in the one that it looks like. */
export function highlight(code: string, language: string): string {
  if (!isForReaders(code)) return ''
  if (code.length < LONG_CODE) return colour(code, language)
  const began = Date.now()
  if (began < restsUntil) return ''
  const coloured = colour(code, language)
  if (Date.now() - began > SLOW_MS) restsUntil = Date.now() + REST_MS
  return coloured
}

function colour(code: string, language: string): string {
  const known = highlighter.getLanguage(language) ? language : guess(code)
  return known ? highlighter.highlight(code, { language: known, ignoreIllegals: true }).value : ''
}

const guess = (code: string) => highlighter.highlightAuto(code.slice(0, GUESSED_FROM), Object.keys(common)).language
