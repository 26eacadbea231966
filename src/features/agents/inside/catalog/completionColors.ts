const badges = {
  green: 'border-done/20 bg-done/8 text-done',
  amber: 'border-wait/20 bg-wait/8 text-wait',
  red: 'border-stop/20 bg-stop/8 text-stop',
}
const bars = {
  green: 'bg-linear-to-r from-done/25 to-done/70',
  amber: 'bg-linear-to-r from-wait/25 to-wait/70',
  red: 'bg-linear-to-r from-stop/25 to-stop/70',
}
const cards = {
  green: 'border-done/25 hover:border-done/60',
  amber: 'border-wait/25 hover:border-wait/60',
  red: 'border-stop/25 hover:border-stop/60',
}

const departmentTone = (percent: number) => (percent >= 85 ? 'green' : percent >= 45 ? 'amber' : 'red')
const stepTone = (percent: number) => (percent === 100 ? 'green' : percent >= 40 ? 'amber' : 'red')

export const getFactoryCompletionBadgeClass = (percent: number) => badges[departmentTone(percent)]
export const getFactoryCompletionBarClass = (percent: number) => bars[departmentTone(percent)]
export const getFactoryStepCardColorClass = (percent: number) => cards[stepTone(percent)]
