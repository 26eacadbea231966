import type { Locator, Page } from '@playwright/test'
import { enter, expect, holdBack, stopClock, test } from '../support/browser.ts'
import { comeToRest } from '../support/comeToRest.ts'
import { call } from '../support/workspace.ts'

const strip = (page: Page) => page.getByRole('navigation', { name: 'Ana ekranlar' })
/** Its name may end with what waits there. */
const button = (page: Page, screen: string) =>
  strip(page).getByRole('button', { name: new RegExp(`^${screen}( \\d+)?$`) })
const goTo = (page: Page, screen: string) => button(page, screen).click()

/** A finger that goes from one place to the next, in steps that a real one makes. */
async function drag(page: Page, from: Locator, to: { x: number; y: number }) {
  const session = await page.context().newCDPSession(page)
  const box = (await from.boundingBox())!
  const start = { x: box.x + box.width / 2, y: box.y + box.height / 2 }
  const touch = (type: 'touchStart' | 'touchMove' | 'touchEnd', touchPoints: { x: number; y: number }[]) =>
    session.send('Input.dispatchTouchEvent', { type, touchPoints })
  await touch('touchStart', [start])
  for (let step = 1; step <= 10; step++) {
    const way = step / 10
    await touch('touchMove', [{ x: start.x + (to.x - start.x) * way, y: start.y + (to.y - start.y) * way }])
  }
  await touch('touchEnd', [])
}

test.describe('with a finger', () => {
  test.use({ hasTouch: true })

  test('the strip gives way to it, and the chosen screen is there again after a reload', async ({ page }) => {
    await enter(page)
    const settings = button(page, 'Ayarlar')
    await expect(settings).not.toBeInViewport()
    await drag(page, button(page, 'Radar'), { x: 40, y: 30 })
    await expect(page.locator('#screen-chat')).toBeInViewport()
    await expect(settings).toBeInViewport({ ratio: 1 })
    await comeToRest(settings)
    await settings.tap()
    await expect(page.locator('#screen-settings')).toBeInViewport({ ratio: 0.95 })
    await page.reload()
    await expect(page.locator('#screen-settings')).toBeInViewport({ ratio: 0.95 })
    await expect(settings).toBeInViewport({ ratio: 1 })
  })

  test('a project is dragged to another place, and the server hears of it', async ({ page }) => {
    await enter(page)
    const reorder = page.waitForRequest('**/api/projects/reorder')
    const listed = page.waitForResponse('**/api/projects')
    await page.locator('#project-dropdown-container > button').tap()
    await listed
    const entries = page.locator('[data-project-index]')
    const third = (await entries.nth(2).boundingBox())!
    const names = await entries.allInnerTexts()
    await drag(page, entries.first().getByTitle('Sıralamayı değiştirmek için sürükleyin'), {
      x: third.x + 40,
      y: third.y + 30,
    })
    expect((await reorder).postDataJSON().project_ids).toHaveLength(names.length)
    expect(await entries.allInnerTexts()).toEqual([names[1], names[2], names[0], ...names.slice(3)])
  })
})

test('the screens that others make stand in their places and meet the page', async ({ page }) => {
  await enter(page)
  const crm = page.locator('#screen-crm')
  await expect(button(page, 'CRM')).toContainText('2')
  await goTo(page, 'CRM')
  await expect(crm.getByLabel('İstem', { exact: true })).toBeVisible()
  await crm.getByRole('button', { name: 'Tamamla' }).first().click()
  await expect(page.getByRole('status').filter({ hasText: 'hatırlatma tamamlandı' })).toBeVisible()
  await expect(button(page, 'CRM')).toContainText('1')
  await goTo(page, 'Görevler')
  await expect(page.locator('#screen-tasks').getByText('Yeni sürümün notlarını yaz')).toBeVisible()
  await goTo(page, 'Sohbet')
  await expect(page.locator('#screen-chat').getByLabel('İstem', { exact: true })).toBeFocused()
})

test('a prompt half written for a contact is still for him after a reload', async ({ page }) => {
  await enter(page)
  const crm = page.locator('#screen-crm')
  await goTo(page, 'CRM')
  await crm.getByRole('button', { name: 'Ali Kaya' }).click()
  await crm.getByLabel('İstem', { exact: true }).fill('Teklifi hatırlat')
  await page.reload()
  await expect(crm.locator('[aria-current="true"]')).toContainText('Ali Kaya')
  await crm.getByRole('button', { name: 'Gönder' }).click()
  await expect(page.getByTitle('Ali Kaya — CRM kişi ekranına git')).toBeVisible()

  // Nothing is half written now: the next one begins without him.
  await goTo(page, 'CRM')
  await page.reload()
  await expect(crm.getByText('Ali Kaya')).toBeVisible()
  await expect(crm.locator('[aria-current="true"]')).toHaveCount(0)
})

test('a screen of others may be described by options, too', async ({ page, company }) => {
  const script = () => {
    // What is in `Vue` may be taken at once, and two parts may draw each other.
    const { defineComponent, markRaw, onUnmounted } = (window as any).Vue
    const Folder = defineComponent({ props: ['of'], template: '<Entry v-for="one in of" :key="one" :one="one" />' })
    const Entry = { props: ['one'], components: { Folder }, template: '<p>{{ one }}<Folder :of="[]" /></p>' }
    Folder.components = markRaw({ Entry })
    ;(window as any).TovinTasksScreen = {
      components: { Folder },
      setup: () => onUnmounted(() => {}),
      props: ['activeProject', 'refreshCounter'],
      emits: ['pending-count-changed'],
      data: () => ({ open: 0, refreshed: 0 }),
      computed: {
        title: (screen: any) => `${screen.activeProject.name}: ${screen.open} iş, ${screen.refreshed}. yenileme`,
      },
      watch: { refreshCounter: 'refresh' },
      methods: {
        refresh(this: any) {
          this.refreshed++
        },
      },
      created(this: any) {
        this.open = 7
        this.$emit('pending-count-changed', this.open)
      },
      template:
        '<h2 :class="{ many: open > 5 }">{{ title }}</h2><keep-alive><Folder :of="[`Teklifler`]" /></keep-alive>' +
        '<transition-group><p v-for="n in 2" :key="n" @click="refresh">{{ n }}</p></transition-group>',
    }
  }
  await page.route('**/TovinTasksScreen.js*', (route) =>
    route.fulfill({ contentType: 'text/javascript', body: `(${script})()` }),
  )
  await enter(page)
  await expect(button(page, 'Görevler')).toContainText('7')
  await goTo(page, 'Görevler')
  const title = page.locator('#screen-tasks').getByRole('heading')
  await expect(title).toHaveText(/.+: 7 iş, 0\. yenileme/)
  await expect(page.locator('#screen-tasks')).toContainText('Teklifler')
  await company.push({ type: 'tasks_updated' })
  await expect(title).toContainText('1. yenileme')
  await page.locator('#screen-tasks').getByText('2', { exact: true }).click()
  await expect(title).toContainText('2. yenileme')
})

test('the finance cockpit fills its place by itself', async ({ page }) => {
  const script = `
    const Cockpit = { props: ['account'], template: '<h2>{{ account }}: {{ open }}</h2>', data: () => ({ open: 7 }) }
    new MutationObserver(() => {
      const place = document.querySelector('#pendro-finance-cockpit-root:not([data-v-app])')
      if (place) Vue.createApp(Cockpit, { account: 'Kasa' }).mount(place)
    }).observe(document.body, { childList: true, subtree: true })`
  await page.route('**/PendroFinanceCockpit.js*', (route) =>
    route.fulfill({ contentType: 'text/javascript', body: script }),
  )
  await enter(page)
  await page.locator('#project-dropdown-container > button').click()
  await page.getByRole('button', { name: 'Pendro', exact: true }).click()
  await expect(page.getByText('Kasa: 7')).toBeAttached()
  await goTo(page, 'Kokpit')
  await expect(page.getByRole('heading', { name: 'Kasa: 7' })).toBeVisible()
})

test('the company map has its root in the middle and hears which project is selected', async ({ page }) => {
  await enter(page)
  await expect(page.locator('iframe')).toHaveCount(0)
  await goTo(page, 'Yaratım Alanı')
  const plan = page.frameLocator('#screen-floorplan iframe').locator('#plan')
  await expect(plan).toContainText('Ürün')
  await plan.evaluate((element) => (element.style.translate = '90px'))
  await goTo(page, 'Yaratım Alanı')
  await expect(plan).toHaveCSS('translate', '0px')
  await page.locator('#project-dropdown-container > button').click()
  await page.getByRole('button', { name: 'Tirun', exact: true }).click()
  await expect(plan).toContainText('Tirun')
})

test("the company map's page finds the stations and workflows when it begins", async ({ page }) => {
  const script = `
    const stations = Object.values(parent.METRO_STATIONS_BY_PROJECT).flat()
    const workflows = parent.MASTER_WORKFLOWS_DATA.flatMap((stream) => stream.workflows)
    document.body.textContent = stations.length + ' stations, ' + workflows.length + ' workflows'`
  await page.route('**/company-map', (route) =>
    route.fulfill({ contentType: 'text/html', body: `<body><script>${script}</script>` }),
  )
  await enter(page)
  await goTo(page, 'Yaratım Alanı')
  await expect(page.frameLocator('#screen-floorplan iframe').getByText('103 stations, 33 workflows')).toBeVisible()
})

test('a company map that does not come says so in our words, and comes by itself', async ({ page }) => {
  await page.route('**/company-map', (route) => route.fulfill({ status: 502, body: 'Bad Gateway' }))
  await enter(page)
  await goTo(page, 'Yaratım Alanı')
  const map = page.locator('#screen-floorplan')
  await expect(map.getByRole('alert')).toContainText('Bu sayfa yüklenemedi.')
  await expect(map.locator('iframe')).toBeHidden()
  await page.unroute('**/company-map')
  await expect(map.locator('iframe')).toBeVisible()
  await expect(map.getByRole('alert')).toBeHidden()
})

test('a press beside a menu or a step back closes only that, the next step leads to the chat, and what was typed is kept', async ({
  page,
}) => {
  await enter(page)
  await goTo(page, 'Kokpit')
  await page.getByRole('button', { name: 'Yeni Hatırlatma' }).click()
  const title = page.locator('#screen-cockpit form').getByRole('textbox').first()
  await title.fill('Elektrik faturası')
  const profile = page.getByRole('button', { name: /^Profil/ })
  const menu = page.getByRole('dialog', { name: 'Profil' })
  await profile.click()
  await expect(menu).toBeVisible()
  await button(page, 'Radar').click({ force: true })
  await expect(menu).toBeHidden()
  await expect(button(page, 'Kokpit')).toHaveAttribute('aria-current', 'page')
  await profile.click()
  await expect(menu).toBeVisible()
  await page.goBack()
  await expect(menu).toBeHidden()
  await expect(title).toBeInViewport()
  await page.goBack()
  await expect(page.locator('#screen-chat').getByLabel('İstem', { exact: true })).toBeInViewport()
  await goTo(page, 'Kokpit')
  await expect(title).toHaveValue('Elektrik faturası')
})

test('a screen is fetched with the first visit, comes by itself when the line is back, and is kept', async ({
  page,
}) => {
  const asked: string[] = []
  await page.route('**/assets/SettingsScreen*.js', (route) => (asked.push(route.request().url()), route.abort()))
  await enter(page)
  const settings = page.locator('#screen-settings')
  await expect(button(page, 'CRM')).toContainText('2')
  expect(asked).toEqual([])
  await goTo(page, 'Ayarlar')
  await expect(settings.getByRole('button', { name: 'Yeniden dene' })).toBeVisible()
  await page.unroute('**/assets/SettingsScreen*.js')
  // The tab of the screen; the devices have tabs of their own.
  const devices = settings.getByRole('tab', { name: 'Cihazlar' }).first()
  await devices.click()
  await goTo(page, 'Radar')
  await goTo(page, 'Ayarlar')
  await expect(devices).toHaveAttribute('aria-selected', 'true')
})

test('a screen that was left stands where it was, and no key goes there', async ({ page }) => {
  await page.setViewportSize({ width: 1100, height: 800 })
  const conversations = Array.from({ length: 200 }, (_, index) => ({
    id: `c${index}`,
    title: `Konu ${index}`,
    project_id: 'tovin',
    msg_count: 2,
  }))
  await page.route(/\/api\/conversations(?:\?.*)?$/, (route) => route.fulfill({ json: { conversations } }))
  await page.route('**/api/conversations/c*', (route) => route.fulfill({ json: { ...conversations[0], messages: [] } }))
  await enter(page)
  const archive = page.getByRole('complementary')
  await archive.getByText('Konu 3', { exact: true }).hover()
  await page.mouse.wheel(0, 6000)
  const entry = archive.getByText('Konu 100', { exact: true })
  await entry.scrollIntoViewIfNeeded()
  const drawn = await entry.elementHandle()
  const place = await entry.boundingBox()

  const field = page.locator('#screen-chat').getByLabel('İstem', { exact: true })
  await field.focus()
  await goTo(page, 'Kokpit')
  await page.keyboard.type('Kimse')
  await expect(field).toBeHidden()
  await field.focus()
  await expect(field).not.toBeFocused()
  await goTo(page, 'Sohbet')
  await expect(field).toBeFocused()
  await expect(field).toHaveText('')
  await comeToRest(page.locator('#main-screens-track'))
  expect(await entry.boundingBox()).toEqual(place)
  expect(await drawn!.evaluate((element) => element.isConnected)).toBe(true)
})

test('a screen that is visited before the others have come is still the same afterwards', async ({ page }) => {
  await page.goto('/')
  await page.getByLabel('Erişim Gerekçesi').fill('Deneme')
  await stopClock(page)
  const comes = (place: Locator) => expect.poll(() => page.clock.runFor(1).then(() => place.isVisible())).toBe(true)
  await page.getByRole('button', { name: 'Giriş Yetkisi Talep Et' }).click()
  await comes(button(page, 'CRM'))
  await call(page, 'screens', 'switchMainScreen', 'crm')
  const contact = page.locator('#screen-crm').getByRole('listitem').first()
  await comes(contact)
  const tasks = page.locator('#screen-tasks')
  await expect(tasks).toBeEmpty()
  const before = await contact.elementHandle()
  await call(page, 'screens', 'switchMainScreen', 'chat')
  await page.clock.runFor(2000)
  await expect(tasks).not.toBeEmpty()
  expect(await before!.evaluate((element) => element.isConnected)).toBe(true)
})

test('no chat waits for the screens that others make', async ({ page }) => {
  await enter(page)
  const letGo = await holdBack(page, '**/scripts/components/*')
  await page.reload({ waitUntil: 'commit' })
  await page.locator('#screen-chat').getByLabel('İstem', { exact: true }).fill('Merhaba')
  await goTo(page, 'CRM')
  const crm = page.locator('#screen-crm')
  await expect(crm.getByLabel('İstem', { exact: true })).toBeVisible()
  await expect(crm.locator('.animate-spin')).toBeVisible()
  letGo()
  await expect(crm.getByText('Eleni Markou')).toBeVisible()
})

test('the page starts without the screens that others make', async ({ page }) => {
  await page.route('**/scripts/components/*', (route) => route.fulfill({ status: 404 }))
  await enter(page)
  await goTo(page, 'CRM')
  await expect(page.locator('#screen-crm').getByLabel('İstem', { exact: true })).toBeVisible()
  await goTo(page, 'Görevler')
  await expect(page.locator('#screen-tasks')).toHaveText('')
})

test('a long project name is whole and covers nothing', async ({ page }) => {
  const projects = [{ id: 'uzun', name: 'Uluslararası Süperkalifrajilistikekspialidoçöslük Platformu', icon: '🚢' }]
  await page.route('**/api/projects', (route) => route.fulfill({ json: { projects } }))
  await page.setViewportSize({ width: 390, height: 844 })
  await enter(page)
  const selector = page.locator('#project-dropdown-container > button')
  await expect(selector).toContainText('Platformu')
  const inside = await selector.evaluate((opener) => {
    const name = document.createRange()
    name.selectNodeContents(opener)
    const { top, bottom, right } = name.getBoundingClientRect()
    const header = opener.closest('header')!.getBoundingClientRect()
    const screens = document.querySelector('nav')!.getBoundingClientRect()
    return [top >= header.top, bottom <= header.bottom, right <= screens.left]
  })
  expect(inside).toEqual([true, true, true])
})
