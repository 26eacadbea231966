/**
 * Where the company's server is reached from outside, for example `https://tovin.example`. Needed where a page does not
 * come from that server, as the offline page inside the Android shell; empty means the server that sent the page.
 */
export const publicOrigin = ''
