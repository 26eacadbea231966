import { openNewWindow } from '@/platform/newWindow'
import { shell } from '@/platform/shell'
import type { Workspace } from '@/workspace'
import { useCodeButton } from './codeBlock'
import { takeWords } from './copiedWords'
import { type Destination, destinationOf } from './destination'
import { downloadFile, installPackage } from './downloads'

type Neighbours = Pick<Workspace, 'access' | 'documents' | 'lightbox' | 'shares' | 'toast' | 'voice'>

export type ProseClicks = ReturnType<typeof createProseClicks>

/**
 * The one listener for clicks inside rendered texts. A tap keeps the user in the app where that is possible, and never
 * leads the workspace's own page away unasked.
 */
export function createProseClicks(workspace: Neighbours) {
  function handleProseClick(event: MouseEvent) {
    const clicked = event.target instanceof Element ? event.target : null
    const button = clicked?.closest<HTMLElement>('[data-pre-action]')
    if (button) {
      swallow(event)
      // The button that sends a block as a message listens to being held.
      if (button.dataset.preAction !== 'send-hold') void useCodeButton(button, workspace)
      return
    }
    const image = clicked?.closest('img')
    if (image) {
      if (!image.src) return
      swallow(event)
      return workspace.lightbox.openLightbox(image.src, image.alt || 'Ekran Görseli')
    }
    const link = clicked?.closest<HTMLAnchorElement>('a[href]')
    if (link) follow(link, event)
  }

  /** A new tab of the browser would find nothing under the address of a file. */
  function pressMiddle(event: MouseEvent) {
    const link = (event.target as Element).closest<HTMLAnchorElement>('.prose-dark a[href]')
    if (link && event.button === 1) follow(link, event)
  }

  function follow(link: HTMLAnchorElement, event: MouseEvent) {
    const destination = destinationOf(link.dataset.rawHref || link.getAttribute('href')!)
    if (destination.to === 'platform') return
    if (destination.to === 'outside') {
      // Without the shell's help and without a new window, the link does it by itself; so it does for the middle button.
      if (!event.button) window.openExternalWebUrl?.(destination.address, event)
      return
    }
    swallow(event)
    go(destination, link)
  }

  function go(destination: Exclude<Destination, { to: 'platform' | 'outside' }>, link: HTMLAnchorElement) {
    switch (destination.to) {
      case 'composer':
        return void workspace.shares.transferPromptToTovinProject(destination.prompt)
      case 'lightbox':
        return workspace.lightbox.openLightbox(destination.address, link.textContent?.trim() || 'Tasarım Görseli')
      case 'installer':
        return installPackage(destination, workspace)
      case 'download':
        return void downloadFile(destination, workspace)
      case 'viewer':
        return workspace.documents.openMdViewerModal(destination.target)
      case 'heading':
        return showHeading(link, destination.name)
      case 'page':
        return openPage(destination.address)
    }
  }

  /** The shell has one web view: the workspace makes room for the other page in it. */
  function openPage(address: string) {
    workspace.voice.saveCurrentVoiceAndPromptDrafts()
    shell.run('setBackIntercept', [false])
    if (workspace.access.isNativeApp.value) location.assign(address)
    else openNewWindow(address)
  }

  document.addEventListener('auxclick', pressMiddle)
  document.addEventListener('keydown', pressPicture)
  document.addEventListener('copy', takeWords)
  document.addEventListener('cut', takeWords)
  return { handleProseClick }
}

/** A picture is a button only by its role, and answers to a button's keys all the same. */
function pressPicture(event: KeyboardEvent) {
  if (!(event.target instanceof HTMLImageElement) || !['Enter', ' '].includes(event.key)) return
  event.preventDefault()
  event.target.click()
}

function swallow(event: Event) {
  event.preventDefault()
  event.stopPropagation()
}

const words = (text: string) => text.toLocaleLowerCase('tr').replace(/[^\p{L}\p{N}]+/gu, '')

/** A table of contents names the headings below it by their words. */
function showHeading(link: HTMLElement, name: string) {
  const headings = link.closest('.prose-dark')?.querySelectorAll('h1, h2, h3, h4, h5, h6') ?? []
  const heading = [...headings].find((one) => words(one.textContent ?? '') === words(name))
  heading?.scrollIntoView({ block: 'start', behavior: 'smooth' })
}
