/**
 * How far the device's clock is off. A reply carries its date in whole seconds, and was written somewhere between the
 * request and its arrival: the offset moves only as far as it must to fit into that, so a right clock is left alone and
 * a wrong one is known better with every reply.
 */
export function createServerClock() {
  let offset = 0

  function learn(replyDate: string | null, askedAt: number) {
    const date = Date.parse(replyDate ?? '')
    if (Number.isNaN(date)) return
    const least = date - Date.now()
    const most = date + 999 - askedAt
    offset = Math.min(Math.max(offset, least), Math.max(most, least))
  }

  return {
    learn,
    now: () => Date.now() + offset,
    deviceTime: (epochSeconds: number) => Math.round(epochSeconds * 1000) - offset,
  }
}
