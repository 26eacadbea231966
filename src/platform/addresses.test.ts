import { describe, expect, it } from 'vitest'
import { decodedPath, safeHref } from './addresses'

describe('safeHref', () => {
  it.each([
    ['/api/uploads/a.png', '/api/uploads/a.png'],
    ['https://example.com/a?b=c', 'https://example.com/a?b=c'],
    ['blob:http://localhost/1', 'blob:http://localhost/1'],
    [' /kisa yol ', '/kisa yol'],
    ['javascript:alert(1)', undefined],
    ['JaVaScRiPt:alert(1)', undefined],
    ['\u0001javascript:alert(1)', undefined],
    ['java\nscript:alert(1)', undefined],
    ['data:text/html,<script>1</script>', undefined],
    ['file:///etc/passwd', undefined],
    ['http://', undefined],
    ['', undefined],
    [null, undefined],
    [42, undefined],
  ])('%j gives %j', (address, expected) => expect(safeHref(address)).toBe(expected))
})

it.each([
  ['file:///root/ak%C4%B1%C5%9F%20%282%29.md', '/root/akış (2).md'],
  ['/root/%50%20indirim.png', '/root/%50 indirim.png'],
  ['/root/%2550%20indirim.png', '/root/%50 indirim.png'],
  ['/root/%100%20y%C3%BCn,%20%80%20ipek.md', '/root/%100 yün, %80 ipek.md'],
  ['/root/a%2520b.md', '/root/a%20b.md'],
])('finds the path in %s', (address, path) => expect(decodedPath(address)).toBe(path))
