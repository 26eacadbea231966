const day = new Intl.DateTimeFormat('tr-TR', { day: '2-digit', month: '2-digit', year: 'numeric' })

/** As dates stand in documents: "05.11.2026". */
export const today = () => day.format(new Date())
