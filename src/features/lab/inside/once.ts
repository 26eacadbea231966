const DOUBLE_TAP_MS = 400

/**
 * On a slow network nothing seems to happen, and the button is pressed again; on a fast one the second half of a double
 * tap comes after the answer. Both are the same order, sent once.
 */
export function once<Order extends unknown[]>(send: (...order: Order) => Promise<void>) {
  const underWay = new Set<string>()
  return async (...order: Order) => {
    const key = JSON.stringify(order)
    if (underWay.has(key)) return
    underWay.add(key)
    await send(...order).finally(() => setTimeout(() => underWay.delete(key), DOUBLE_TAP_MS))
  }
}
