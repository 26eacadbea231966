import { expect, it } from 'vitest'
import { inputTypeOf, linksWithout } from './links'

it.each([
  ['  ', ''],
  ['a/b, c/d', '📦 Çoklu Bağlantı (2 Adet)'],
  ['Orsa/yelken.js', '🐙 GitHub Reposu (README.md + Mimari Analiz)'],
  ['https://GitLab.com/orsa/yelken', '🦊 GitLab Reposu'],
  ['https://pypi.org/project/yelken', '🐍 PyPI Python Paketi'],
  ['https://www.instagram.com/reel/x', '🎬 Instagram Reels / Post'],
  ['HTTPS://orsa.example', '🌐 Web / Araç Bağlantısı'],
  ['yelken', '🔎 Repo / Araç Araması'],
])('calls "%s" %s', (text, label) => expect(inputTypeOf(text)).toBe(label))

it.each([
  ['of a longer name', 'https://github.com/orsa/yelken', 'https://github.com/orsa/yelken-ui'],
  ['of the same name elsewhere', 'https://pypi.org/project/yelken/', 'https://github.com/orsa/yelken'],
  ['that only asks for something else', 'https://orsa.example/watch?v=1', 'https://orsa.example/watch?v=2'],
])('misses a link %s', (_, repo_url, missing) => {
  const find = { id: '1', name: 'yelken', repo_url }
  expect(linksWithout([find], [repo_url, missing])).toEqual([missing])
  expect(linksWithout([find, { ...find, id: '2' }], [repo_url, missing])).toEqual([missing])
  expect(linksWithout([find], [`${repo_url}#readme`, repo_url])).toEqual([])
})

it('knows a find by its name where its link says it otherwise, and misses none that may lead to it', () => {
  const finds = ['orsa/yelken', 'orsa/pupa'].map((name) => ({ id: name, name, repo_url: `https://github.com/${name}` }))
  expect(linksWithout(finds, ['git@github.com:orsa/yelken.git', 'https://kisa.example/x'])).toEqual([])
  expect(linksWithout(finds.slice(0, 1), ['git@github.com:orsa/yelken.git', 'yok'])).toEqual(['yok'])
  expect(linksWithout(finds.slice(0, 1), ['Yel', 'ken', 'yok'])).toEqual(['yok'])
})
