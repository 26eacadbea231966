/** On a slow network nothing seems to happen, and the button is pressed again: that is the same order, sent once. */
export function once<Order extends unknown[]>(send: (...order: Order) => Promise<void>) {
  const underWay = new Set<string>()
  return async (...order: Order) => {
    const key = JSON.stringify(order)
    if (underWay.has(key)) return
    underWay.add(key)
    await send(...order).finally(() => underWay.delete(key))
  }
}
