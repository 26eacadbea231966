/** Where the map of devices has its pictures from. Without it, the places stand on plain ground. */
export const tileServer = 'https://server.arcgisonline.com'
