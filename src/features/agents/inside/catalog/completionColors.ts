const badges = {
  green: 'border-done/30 bg-done/14 text-done',
  amber: 'border-wait/30 bg-wait/14 text-wait',
  red: 'border-stop/30 bg-stop/14 text-stop',
}
const bars = {
  green: 'bg-linear-to-r from-green-500 to-green-300',
  amber: 'bg-linear-to-r from-amber-500 to-yellow-300',
  red: 'bg-linear-to-r from-red-800 to-red-500',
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
