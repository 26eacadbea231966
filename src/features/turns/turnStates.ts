/** How the registry of running turns tells that a turn runs and waits for nothing. */
export const inProcess = { tunnelState: 'processing', queuePosition: 0, queueTotal: 0 } as const

export const engineStarts = 'ZIZ motoru başlatılıyor...'
export const othersGoOn = 'Diğer eşzamanlı işlem devam ediyor...'
