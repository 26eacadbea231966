const clock = new Intl.DateTimeFormat('tr-TR', { hour: '2-digit', minute: '2-digit' })
const clockWithSeconds = new Intl.DateTimeFormat('tr-TR', { timeStyle: 'medium' })

export const timeOfDay = () => clock.format(new Date())
export const timeWithSeconds = () => clockWithSeconds.format(new Date())
