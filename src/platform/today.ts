import { ref } from 'vue'

const midnight = () => new Date().setHours(0, 0, 0, 0)
const newest = ref(midnight())
setInterval(() => (newest.value = midnight()), 60_000)

/** When today began. Whoever shows or watches it hears of each new day: a page may stay open for days. */
export const today = () => newest.value && midnight()
