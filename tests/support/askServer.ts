import type { Page } from '@playwright/test'

/**
 * Asks the server what another tab of this device would ask, for whoever is signed in there. It gets through while the
 * page itself has no line.
 */
export async function askServer(page: Page, method: string, path: string, body?: object): Promise<any> {
  const headers = await page.evaluate(() => ({
    'x-device-id': localStorage.getItem('tovin_device_id') ?? '',
    'x-device-token': localStorage.getItem('tovin_device_token') ?? '',
    'x-user-token': localStorage.getItem('tovin_user_auth_token') ?? '',
    'x-tab-id': 'another',
  }))
  const reply = await page.request.fetch(path, { method, headers, data: body })
  // What is not there (yet) is an answer, too.
  if (!reply.ok() && reply.status() !== 404)
    throw new Error(`${method} ${path}: ${reply.status()} ${await reply.text()}`)
  return reply.json()
}
