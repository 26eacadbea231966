// @vitest-environment happy-dom
import { afterEach, beforeEach, describe, expect, it, vi } from 'vitest'
import { downloadApkFile, openExternalWebUrl } from './links'

const NOW = 1_700_000_000_000
const origin = 'https://tovin.example'

/** Clicks a link whose handler is the given one, and tells what the page would still do by itself. */
function clickLink(handler: (event: Event) => void) {
  const link = document.createElement('a')
  link.addEventListener('click', handler)
  const click = new MouseEvent('click', { cancelable: true, bubbles: true })
  link.dispatchEvent(click)
  return { isLeftToTheLink: !click.defaultPrevented }
}

const followed: { href: string; download: string }[] = []

beforeEach(() => {
  vi.useFakeTimers({ now: NOW })
  ;(window as unknown as { happyDOM: { setURL(url: string): void } }).happyDOM.setURL(`${origin}/?x=1`)
  vi.spyOn(window, 'open').mockReturnValue(null)
  vi.spyOn(console, 'warn').mockImplementation(() => {})
  vi.spyOn(HTMLAnchorElement.prototype, 'click').mockImplementation(function (this: HTMLAnchorElement) {
    followed.push({ href: this.href, download: this.download })
  })
  window.showGuideToast = vi.fn()
})

afterEach(() => {
  vi.restoreAllMocks()
  vi.useRealTimers()
  followed.length = 0
  delete window.TovinUpdater
  delete window.NuSolBridge
})

describe('downloadApkFile', () => {
  it.each([
    { path: undefined, address: `${origin}/tovin.apk?v=${NOW}`, name: 'tovin.apk' },
    { path: 'yorun.apk', address: `${origin}/yorun.apk?v=${NOW}`, name: 'yorun.apk' },
    { path: 'https://files.example/a/b.apk', address: 'https://files.example/a/b.apk', name: 'b.apk' },
  ])('$path is saved as $name', ({ path, address, name }) => {
    downloadApkFile(path)
    expect(followed).toEqual([{ href: address, download: name }])
    expect(window.showGuideToast).toHaveBeenCalledWith(`📲 ${name} indiriliyor... Kurulum ekranı açılacaktır.`)
  })

  it('leaves the installation to the shell, and does the work itself when the shell fails', () => {
    const downloadAndInstall = vi.fn()
    window.TovinUpdater = { downloadAndInstall }
    expect(clickLink((event) => downloadApkFile('/a.apk', '', event)).isLeftToTheLink).toBe(false)
    expect(downloadAndInstall).toHaveBeenCalledWith(`${origin}/a.apk?v=${NOW}`)
    expect(followed).toEqual([])

    downloadAndInstall.mockImplementation(() => {
      throw new Error('no space')
    })
    downloadApkFile('/a.apk')
    expect(followed).toHaveLength(1)
  })
})

describe('openExternalWebUrl', () => {
  it('tries one shell, the other, then a new window', () => {
    const failing = vi.fn(() => {
      throw new Error('no browser')
    })
    const openExternalUrl = vi.fn()
    window.TovinUpdater = { openExternalUrl: failing }
    window.NuSolBridge = { openExternalUrl }
    expect(openExternalWebUrl('site/a')).toBe(false)
    expect(failing).toHaveBeenCalledWith(`${origin}/site/a`)
    expect(openExternalUrl).toHaveBeenCalledWith(`${origin}/site/a`)
    expect(window.open).not.toHaveBeenCalled()

    delete window.NuSolBridge
    const opened = { opener: window } as unknown as Window
    vi.mocked(window.open).mockReturnValue(opened)
    expect(openExternalWebUrl('https://b.example/')).toBe(false)
    expect(opened.opener).toBeNull()
    expect(followed).toEqual([])
  })

  it('lets a clicked link open itself when every other way is refused', () => {
    window.TovinUpdater = {
      openExternalUrl: () => {
        throw new Error('no browser')
      },
    }
    let answer: boolean | undefined
    const { isLeftToTheLink } = clickLink((event) => (answer = openExternalWebUrl('https://b.example/', event)))
    expect(answer).toBe(true)
    expect(isLeftToTheLink).toBe(true)
    expect(followed).toEqual([])
  })

  it('follows a link of its own when nothing was clicked, and does nothing without an address', () => {
    expect(openExternalWebUrl('https://b.example/')).toBe(false)
    expect(followed).toEqual([{ href: 'https://b.example/', download: '' }])
    expect(openExternalWebUrl('')).toBe(false)
    expect(followed).toHaveLength(1)
  })
})
