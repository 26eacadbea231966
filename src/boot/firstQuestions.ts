/*
 * What the page needs to know before it can open a conversation, one answer after the other. Asked here, all at once and
 * while its scripts are on their way, a slow line is crossed once. The conversation itself is asked for by the page, when
 * it hears what happens meanwhile.
 */

const stored = (key: string) => localStorage.getItem(key) || ''

function askFirstQuestions() {
  const pair = { 'x-device-id': stored('tovin_device_id'), 'x-device-token': stored('tovin_device_token') }
  if (!pair['x-device-id'] || !pair['x-device-token']) return
  const person = { 'x-user-token': stored('tovin_user_auth_token') }
  window.__TOVIN_ASKED__ = [
    ask('/api/auth/check', pair),
    ask('/api/auth/user-session?project_id=tovin', { ...person, ...pair }),
    ask('/api/projects', pair),
    ask(`/api/conversations?${stored('tovin_last_list') || 'project_id=tovin'}`, pair),
  ]
}

function ask(path: string, headers: Record<string, string>) {
  // The scripts and the start screen's picture go first.
  const answer = fetch(path, { headers, cache: 'no-store', priority: 'low' }).catch(() => null)
  return { path, headers, askedAt: Date.now(), answer }
}

try {
  askFirstQuestions()
} catch {
  // Where storage is closed, the page asks by itself.
}
