import { describe, expect, it } from 'vitest'
import { safeHref } from './addresses'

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
