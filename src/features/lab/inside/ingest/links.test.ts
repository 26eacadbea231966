import { expect, it } from 'vitest'
import { inputTypeOf } from './links'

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
