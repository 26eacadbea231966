import type { Page } from '@playwright/test'
import { changePerson, enter, expect, prompt, test } from '../support/browser.ts'
import { ownerPin } from '../support/startServer.ts'
import { hum } from '../../server/voice/sound.ts'
import { call } from '../support/workspace.ts'

test.use({ isLocked: true })

const lock = (page: Page) => page.getByRole('main', { name: 'Tovin Kullanıcı Girişi' })
const password = (page: Page) => page.getByLabel('Kullanıcı Şifresi / Parola')
const isFocusedIn = (page: Page, selector: string) =>
  page.evaluate((within) => Boolean(document.activeElement?.closest(within)), selector)

async function signIn(page: Page) {
  await password(page).fill(ownerPin)
  await page.keyboard.press('Enter')
  await expect(lock(page)).toBeHidden()
}

test('keeps everybody out until somebody signs in, and asks again in a new tab only', async ({ page, context }) => {
  await enter(page)
  await expect(password(page)).toBeFocused()
  await password(page).fill('0000')
  await page.keyboard.press('Enter')
  await expect(page.getByRole('alert')).toHaveText('Hatalı kullanıcı adı veya şifre.')
  await signIn(page)
  await page.keyboard.type('Merhaba')
  await expect(page.getByLabel('İstem', { exact: true })).toHaveText('Merhaba')
  await page.reload()
  await expect(page.getByLabel('İstem', { exact: true })).toBeVisible()
  await expect(lock(page)).toBeHidden()

  const other = await context.newPage()
  await other.goto('/')
  await expect(lock(other)).toBeVisible()
})

/** The owner signs in, and asks something in a project that nobody else may open. Answers what he sees of it. */
async function workInPendro(page: Page) {
  await enter(page)
  await signIn(page)
  await call(page, 'projects', 'moveTo', { projectId: 'pendro' })
  await prompt(page, 'Maaşları hazırla')
  const card = page.locator('article', { hasText: 'Maaşları hazırla' }).first()
  await expect(card).toBeVisible()
  await expect(page.locator('article[aria-busy="true"]')).toHaveCount(0)
  return card
}

test.describe('with two people', () => {
  test.use({ settings: { pins: { orvel: ownerPin, talvia: '5678' } } })

  test('shuts the tab of one when the other signs in beside it, also after a reload', async ({ page, context }) => {
    await enter(page)
    await signIn(page)
    const other = await context.newPage()
    await other.goto('/')
    await other.getByRole('button', { name: 'Talvia' }).click()
    await password(other).fill('5678')
    await other.keyboard.press('Enter')
    await expect(lock(other)).toBeHidden()
    await expect(lock(page)).toBeVisible()
    await expect(page.getByRole('alert')).toContainText('başka bir kullanıcı giriş yaptı')
    await page.reload()
    await expect(lock(page)).toBeVisible()
    await page.getByRole('button', { name: 'Orvel' }).click()
    await signIn(page)
    await expect(lock(other)).toBeVisible()
  })

  test('leaves nobody the words of the one before, and gives each his own back', async ({ page }) => {
    const field = page.getByLabel('İstem', { exact: true })
    await enter(page)
    await signIn(page)
    await field.fill('Maaşları hazırla')
    await changePerson(page, 'Talvia', '5678')
    await expect(field).toHaveText('')
    await page.reload()
    await expect(field).toHaveText('')
    await page.waitForLoadState('networkidle')
    await field.fill('Ödevi anlat')
    await changePerson(page, 'Orvel', ownerPin)
    await expect(field).toHaveText('Maaşları hazırla')
    await page.reload()
    await page.waitForLoadState('networkidle')
    await expect(field).toHaveText('Maaşları hazırla')
    await changePerson(page, 'Talvia', '5678')
    await expect(field).toHaveText('Ödevi anlat')
  })

  test('hides a project from whoever may not open it, and shows it to its owner again', async ({ page }) => {
    const card = await workInPendro(page)
    // The server answers for her before the page hears of her.
    await page.route('**/api/auth/user-login', async (route) => {
      const response = await route.fetch()
      await call(page, 'conversations', 'fetchConversations')
      await route.fulfill({ response })
    })
    await changePerson(page, 'Talvia', '5678')
    await page.unroute('**/api/auth/user-login')
    await expect(card).toBeHidden()
    await page.reload()
    await changePerson(page, 'Orvel', ownerPin)
    await expect(card).toBeVisible()
  })

  test('leaves him where he was whose page ends while the other is signing in', async ({ page }) => {
    const card = await workInPendro(page)
    const isTaken = new Promise<void>((resolve) => {
      // The server has let her in, and nobody hears of it.
      void page.route('**/api/auth/user-login', (route) => void route.fetch().then(() => resolve()))
    })
    await call(page, 'users', 'lockAdminSession')
    await page.getByRole('button', { name: 'Talvia' }).click()
    await password(page).fill('5678')
    await page.keyboard.press('Enter')
    await isTaken
    // Letting the held request go would let her in after all.
    await page.reload()
    await page.unroute('**/api/auth/user-login')
    await page.getByRole('button', { name: 'Orvel' }).click()
    // By then, its first questions have been answered.
    await page.waitForLoadState('networkidle')
    await signIn(page)
    await expect(card).toBeVisible()
  })
})

test('lies above what is open and what opens later, and lets no key through', async ({ page }) => {
  await enter(page)
  await signIn(page)
  await call(page, 'users', 'openUsersModalFromMenu', 'users')
  await call(page, 'notices', 'openParallelTasksModal')
  const behind = page.locator('#main-workspace [role=dialog]')
  await expect(behind).toHaveCount(1)
  await call(page, 'users', 'lockAdminSession')
  await expect(password(page)).toBeFocused()
  await page.keyboard.press('Escape')
  await call(page, 'lightbox', 'openLightbox', '/icon-192.png')
  await expect(behind).toHaveCount(2)
  await expect(password(page)).toBeFocused()
  const isOnTop = await page.evaluate(() => !document.elementFromPoint(195, 400)?.closest('#main-workspace'))
  expect(isOnTop).toBe(true)
  for (let press = 0; press < 12; press++) {
    await page.keyboard.press('Tab')
    expect(await isFocusedIn(page, '#main-workspace')).toBe(false)
  }
  await page.goBack()
  await expect(behind).toHaveCount(2)
  await signIn(page)
})

test('silences what plays, and what begins to play behind it', async ({ page }) => {
  await enter(page)
  await signIn(page)
  const recording = { is_audio: true, download_url: '/api/file-download?path=ses.wav' }
  await page.route('**/api/file-view?*', (route) => route.fulfill({ json: recording }))
  await page.route('**/api/file-download?*', (route) => route.fulfill({ contentType: 'audio/wav', body: hum(20) }))
  await call(page, 'documents', 'openMdViewerModal', '/root/ses.wav')
  const player = page.locator('audio')
  const isPaused = () => player.evaluate((audio: HTMLAudioElement) => audio.paused)
  await player.evaluate((audio: HTMLAudioElement) => audio.play())
  await call(page, 'users', 'lockAdminSession')
  await expect.poll(isPaused).toBe(true)
  await player.evaluate((audio: HTMLAudioElement) => void audio.play().catch(() => {}))
  await expect.poll(isPaused).toBe(true)
})

test.describe('with a finger', () => {
  // A key belongs to a name, which an address of numbers is not.
  test.use({ baseURL: async ({ company }, use) => use(company.url.replace('127.0.0.1', 'localhost')) })

  test('opens by finger where this device knows its owner', async ({ page }) => {
    const session = await page.context().newCDPSession(page)
    await session.send('WebAuthn.enable')
    const { authenticatorId } = await session.send('WebAuthn.addVirtualAuthenticator', {
      options: {
        protocol: 'ctap2',
        transport: 'internal',
        hasResidentKey: true,
        hasUserVerification: true,
        isUserVerified: true,
        automaticPresenceSimulation: true,
      },
    })
    await enter(page)
    await password(page).fill(ownerPin)
    await page.getByRole('button', { name: 'Şifreyi Doğrula ve Bu Cihaza Biyometrik Kaydet' }).click()
    await expect(page.getByText('başarıyla tanımlandı!')).toBeVisible()
    const { credentials } = await session.send('WebAuthn.getCredentials', { authenticatorId })
    expect(credentials).toHaveLength(1)

    await call(page, 'users', 'lockAdminSession')
    await page.getByRole('button', { name: 'Biyometrik Giriş' }).click()
    await expect(lock(page)).toBeHidden()
    await page.evaluate(() => sessionStorage.clear())
    await page.reload()
    await expect(page.getByText('Biyometrik doğrulama başarılı!')).toBeVisible()
    await expect(lock(page)).toBeHidden()
  })
})
