/*
 * Plays the social network: linking stores a fixed page and account together with a masked token,
 * and the media route serves a fixed set of posts while the link stands. The posts are built once
 * when the module loads, their pictures being SVG drawings inside data addresses, so nothing has
 * to be fetched for them. The mask lives in the same state as the public fields, and the status
 * route has to take it out before answering.
 */
import { Type } from 'typebox'
import type { InstagramPost, InstagramStatus } from '../../src/wire/connections/meta.ts'
import { type Api, Nullable, Optional, Refusal } from '../api.ts'
import type { Company } from '../company.ts'
import { storedState } from './storedState.ts'
import { checkSecret, maskSecret } from './secrets.ts'
import { forConnections, forEverybody } from '../users/forWhom.ts'

const Connect = Type.Object({
  access_token: Type.String({ maxLength: 2000 }),
  instagram_account_id: Nullable(Type.String({ maxLength: 100 })),
})
/**
 * Query values arrive as text, hence a pattern of one or two digits instead of a number type. It
 * keeps signs, fractions and words away from `Number` below.
 */
const Media = Type.Object({ limit: Optional(Type.String({ pattern: '^[0-9]{1,2}$' })) })

/** A picture for each post: a sign on a coloured ground. */
const picture = (sign: string, hue: number) =>
  `data:image/svg+xml,${encodeURIComponent(
    `<svg xmlns="http://www.w3.org/2000/svg" viewBox="0 0 100 100"><defs><linearGradient id="g" x2="1" y2="1">` +
      `<stop stop-color="hsl(${hue} 55% 42%)"/><stop offset="1" stop-color="hsl(${hue + 50} 60% 24%)"/>` +
      `</linearGradient></defs><rect width="100" height="100" fill="url(#g)"/>` +
      `<text x="50" y="64" font-size="40" text-anchor="middle">${sign}</text></svg>`,
  )}`

/**
 * The position of a row gives its id, its link and its colour: the hues are 20, 90, 160 and 230,
 * each running to one 50 degrees further. Moving a row changes all three.
 */
const posts: InstagramPost[] = [
  ['🥐', 'Sabah 05:30, fırından ilk tepsi çıktı.', 48, 6],
  [
    '🚚',
    'Soğuk zincir filomuza iki yeni araç katıldı. Artık Attika’nın her yerine aynı gün teslimat yapıyoruz.',
    31,
    2,
  ],
  ['🍯', '', 77, 11],
  ['🫒', 'Zeytinli poğaça bu hafta menüde.', 19, 0],
].map(([sign, caption, like_count, comments_count], place) => ({
  id: `1790${place}`,
  caption: caption as string,
  media_url: picture(sign as string, 20 + 70 * place),
  permalink: `https://www.instagram.com/p/ornek${place}/`,
  like_count: like_count as number,
  comments_count: comments_count as number,
}))

/** The social network with the company's page, inbox, picture channel and advertising account. */
export function metaRoutes(app: Api, company: Company) {
  // The mask is added to the wire type here and not in it, since clients do not receive it.
  const state = storedState(company, 'meta', (): InstagramStatus & { token_masked?: string } => ({ connected: false }))

  app.get('/api/instagram/status', { config: forEverybody }, () => {
    // Whatever is added to this state is sent to everybody allowed to read the status, unless it
    // is taken out here like the mask.
    const { token_masked: _mask, ...status } = state.get()
    return status
  })

  app.post('/api/instagram/connect', { config: forConnections, schema: { body: Connect } }, ({ body }) => {
    const token = checkSecret(body.access_token, 'Meta bu erişim anahtarını kabul etmedi. Yeni bir tane alın.')
    // For the account id both null and an empty string fall back to the fixed one, which is why
    // `||` is used and not `??`. The media count is taken from the list, so it agrees with what
    // the media route can show.
    state.change({
      connected: true,
      connected_page: { id: '104500000000001', name: 'Pendro Artisan' },
      instagram_account_id: body.instagram_account_id || '17840000000000001',
      account_info: { username: 'pendro.ornek', followers_count: 1284, media_count: posts.length },
      token_masked: maskSecret(token),
    })
    return { ok: true, message: 'Sayfa, gelen kutusu, Instagram ve reklam hesabı bağlandı.' }
  })

  app.post('/api/instagram/disconnect', { config: forConnections }, () => {
    state.forget()
    return { ok: true }
  })

  app.get('/api/instagram/media', { config: forEverybody, schema: { querystring: Media } }, ({ query }) => {
    if (!state.get().connected) throw new Refusal(409, 'Instagram hesabı bağlı değil.')
    // Without a limit 12 are allowed, which covers the four posts there are. A limit of "2" gives
    // the first two, "0" an empty list.
    return { posts: posts.slice(0, Number(query.limit ?? 12)) }
  })
}
