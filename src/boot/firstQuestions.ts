/*
 * What the page needs to know before it can open a conversation, one answer after the other. Asked here, all at once and
 * while its scripts are on their way, a slow line is crossed once. The conversation itself is asked for by the page, when
 * it hears what happens meanwhile.
 */

import { ownKey } from './ownKey'

/** A question that hangs keeps one of the browser's few connections from those that would get through. */
const ANSWER_WITHIN_MS = 8000

const stored = (key: string) => localStorage.getItem(key) || ''

function askFirstQuestions() {
  const pair = { 'x-device-id': stored('tovin_device_id'), 'x-device-token': stored('tovin_device_token') }
  if (!pair['x-device-id'] || !pair['x-device-token']) return
  const token = stored('tovin_user_auth_token')
  const headers: Record<string, string> = token ? { ...pair, 'x-user-token': token } : pair
  const patience = new AbortController()
  setTimeout(() => patience.abort(), ANSWER_WITHIN_MS)
  const ask = (path: string) => ({
    path,
    headers,
    askedAt: Date.now(),
    answer: answerTo(path, headers, patience.signal),
  })
  window.__TOVIN_ASKED__ = [
    ask('/api/auth/check'),
    ...(isLocked() ? [] : [ask('/api/auth/user-session?project_id=tovin')]),
    ask('/api/projects'),
    ask(`/api/conversations?${stored(ownKey('tovin_last_list')) || 'project_id=tovin'}`),
  ]
}

/** The lock asks by itself who stands before it. */
const isLocked = () =>
  stored('tovin_app_lock_required') !== '0' && sessionStorage.getItem('tovin_session_unlocked') !== '1'

/** Null for a refusal, or what no server of ours has written: by the time the page asks, it may be different. */
async function answerTo(path: string, headers: Record<string, string>, signal: AbortSignal) {
  try {
    // The scripts and the start screen's picture go first.
    const response = await fetch(path, { headers, signal, cache: 'no-store', priority: 'low' })
    const text = await response.text()
    JSON.parse(text)
    return response.ok ? new Response(text, response) : null
  } catch {
    return null
  }
}

try {
  askFirstQuestions()
} catch {
  // Where storage is closed, the page asks by itself.
}
