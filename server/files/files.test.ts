import { strToU8, zipSync } from 'fflate'
import { readdirSync } from 'node:fs'
import { utimes } from 'node:fs/promises'
import { Agent, type IncomingMessage, request } from 'node:http'
import { join } from 'node:path'
import sharp from 'sharp'
import { afterEach, beforeEach, expect, it } from 'vitest'
import type { UploadedFile } from '../../src/wire/attachments.ts'
import { createDevice } from '../../tests/support/serverDevice.ts'
import { startServer, type TestServer } from '../../tests/support/startServer.ts'
import { listArchive } from './archives.ts'

let server: TestServer
let device: ReturnType<typeof createDevice>

beforeEach(async () => {
  server = await startServer({ seed: true })
  device = createDevice(server)
  await device.register()
})
afterEach(() => server.close())

const pair = () => ({ 'x-device-id': device.id, 'x-device-token': device.token })

async function upload(name: string, bytes: Uint8Array | string): Promise<UploadedFile> {
  const form = new FormData()
  form.append('file', new Blob([bytes as BlobPart]), name)
  const reply = await fetch(`${server.url}/api/chat/upload`, { method: 'POST', body: form, headers: pair() })
  expect(reply.status).toBe(200)
  return ((await reply.json()) as { file: UploadedFile }).file
}
const get = (path: string, headers: Record<string, string> = pair()) => fetch(server.url + path, { headers })

it('keeps a picture, shows a small one, and gives neither to strangers', async () => {
  const picture = await sharp({ create: { width: 600, height: 400, channels: 3, background: '#7c3aed' } })
    .png()
    .toBuffer()
  const file = await upload('Ekran görüntüsü (1).png', picture)
  expect(file).toMatchObject({ name: 'Ekran görüntüsü (1).png', mime_type: 'image/png', is_image: true, is_zip: false })
  expect(file.url).toMatch(/^\/api\/uploads\/[\w.-]+\.png$/)
  expect(Buffer.from(await (await get(file.url)).arrayBuffer())).toEqual(picture)

  const small = await sharp(await (await get(file.thumb_url!)).arrayBuffer()).metadata()
  expect(small).toMatchObject({ format: 'webp', width: 240, height: 240 })
  expect((await get(file.url, {})).status).toBe(401)
  expect((await get(`${file.url}?token=${device.id}:${device.token}`, {})).status).toBe(200)
})

it('shows the name of a file as its owner reads it, and hides no ending in it', async () => {
  const names = await Promise.all(['27" ekran.xlsx', 'fatura\u202Excod.exe'].map((name) => upload(name, 'a')))
  expect(names.map(({ name }) => name)).toEqual(['27" ekran.xlsx', 'faturaxcod.exe'])
})

it('lists an archive by its address and by its path', async () => {
  const file = await upload('arsiv.zip', zipSync({ 'a/b.txt': new Uint8Array(2000), 'c.txt': new Uint8Array(3) }))
  const names = [
    { name: 'a/b.txt', size: 2000 },
    { name: 'c.txt', size: 3 },
  ]
  expect(file).toMatchObject({ is_zip: true, extracted_count: 2, extracted_files: names })
  for (const where of [`url=${file.url}`, `path=${encodeURIComponent(file.path)}`]) {
    const { body } = await device.ask('GET', `/api/chat/zip-contents?${where}`)
    expect(body).toMatchObject({ files: names, file_count: 2, total_uncompressed_size: 2003 })
  }
  const broken = await upload('bozuk.zip', 'PK bozuk')
  expect((await device.ask('GET', `/api/chat/zip-contents?url=${broken.url}`)).status).toBe(422)
})

it.each([
  ['a Turkish Windows', '\x9E\x8D\xA7.txt', 'Şığ.txt'],
  ['a Mac', Buffer.from('Şığ.txt').toString('latin1'), 'Şığ.txt'],
])('reads the names in an archive of %s', (_whose, stored, name) => {
  const plain = 'x'.repeat(stored.length)
  const archive = Buffer.from(zipSync({ [plain]: new Uint8Array(2) })).toString('latin1')
  const entries = listArchive(Buffer.from(archive.replaceAll(plain, stored), 'latin1'))
  expect(entries).toEqual([{ name, size: 2 }])
})

const views: [string, object][] = [
  ['akis-notlari.md', { title: 'akis-notlari', content: expect.stringContaining('# Akış notları') }],
  ['rapor.pdf', { is_pdf: true, pdf_pages: { length: 2 }, content: expect.stringContaining('148 iş') }],
  [
    'yol-haritasi.pptx',
    { is_presentation: true, slides: [{ slide_number: 1, title: 'Ödeme sistemi: yol haritası' }, {}, {}] },
  ],
  ['butce.xlsx', { is_spreadsheet: true, content: expect.stringContaining('| Sunucular | 1250 | 1250 | 1400 |') }],
  ['sozlesme.docx', { content: expect.stringContaining('## Ödeme\n\nÖdemeler') }],
  ['sayfa.html', { is_html: true, static_url: expect.stringMatching(/^\/api\//) }],
  ['tanitim.mp4', { is_video: true }],
  ['arsiv.zip', { is_zip: true, content: expect.stringContaining('notlar/akis-notlari.md') }],
]
it.each(views)('makes %s ready for viewing', async (name, expected) => {
  const { body } = await device.ask('GET', `/api/file-view?path=/root/projects/pendro/${name}`)
  expect(body).toMatchObject(expected)
})

it.each<[string, string, string, number]>([
  ['numbers with a comma', 'Ad;Tutar;Not\r\nMaya;1.250,50;"a;b"\r\n', '| Maya | 1.250,50 | a;b |', 3],
  ['commas', '\uFEFFAd,Not\nMaya,"un, su\nve ""tuz"""', '| Maya | un, su\u2003ve "tuz" |', 2],
  ['lines inside of its cells', 'Ad;Not\r\n"iki\r\nsatır";3', '| iki\u2003satır | 3 |', 2],
  ['a separator that it names', 'sep=|\r\nAd|Not\r\na,b;c,d|e', '| a,b;c,d | e |', 2],
  ['150,000 rows', 'a;b\n'.repeat(150_000), '| a | b |', 2],
  ['numbers below a title with a comma', 'Yılmaz, Ahmet\nGün;Tutar\n1.05.2026;1.250,50', '| 1.05.2026 | 1.250,50 |', 2],
  ['commas beside lists', 'Ad,Etiket\nMaya,a;b\nLomi,c;d;e', '| Lomi | c;d;e |', 2],
  ['numbers alone', '1,2\n3,4', '| 3 | 4 |', 2],
  ['a single column of amounts', 'Tutar\n1,50\n2,50', '| 2,50 |', 1],
  ['spaces before its quotes', 'Gün, Tutar\n1.05, "1.250,50"', '| 1.05 | 1.250,50 |', 2],
  ['a single column of names', 'Müşteri\nYılmaz, Ahmet\nKaya, Ayşe', '| Kaya, Ayşe |', 1],
  [
    'more commas in its titles than rows',
    'Yılmaz, Ahmet\nModa, Kadıköy\nMayıs, 2026\nGün;Tutar\n1.05;2,50',
    '| 1.05 | 2,50 |',
    2,
  ],
])('cuts a table with %s into its cells', async (_what, text, last, width) => {
  const { path } = await upload('tablo.csv', text)
  const { body } = await device.ask('GET', `/api/file-view?path=${encodeURIComponent(path)}`)
  const rows: string[] = body.content.split('\n')
  expect([rows.at(-1), rows[0]!.split(' | ').length]).toEqual([last, width])
})

const turkishWindows = (text: string) =>
  Buffer.from(text.replaceAll('ş', '\xFE').replaceAll('ğ', '\xF0').replaceAll('İ', '\xDD'), 'latin1')

it.each<[string, string, Uint8Array, string]>([
  [
    'sizes and codes',
    'a.csv',
    Buffer.from('Kod;Ölçü;Tutar\n007;10*20*30;1.250,50'),
    '| Kod | Ölçü | Tutar |\n| --- | --- | ---: |\n| 007 | 10\\*20\\*30 | 1.250,50 |',
  ],
  ['a note as it was written', 'not.txt', Buffer.from('# 3\nşeker'), '```txt\n# 3\nşeker\n```'],
  ['the letters of a Turkish Windows', 'a.csv', turkishWindows('İş;Dağ'), '| İş | Dağ |\n| --- | --- |'],
  ['those that look like one of ours', 'a.txt', turkishWindows('VERGİ\xA0iş, dağ'), '```txt\nVERGİ\xA0iş, dağ\n```'],
  ['commas between tabs', 'a.tsv', Buffer.from('Ad, soyad, yaş\tNot'), '| Ad, soyad, yaş | Not |\n| --- | --- |'],
  ['a table without a word as nothing', 'a.tsv', Buffer.from('\uFEFF\t\t\n\t'), ''],
  ['wide letters', 'a.csv', Buffer.from('\uFEFFİş\tDağ', 'utf16le'), '| İş | Dağ |\n| --- | --- |'],
  ['wide letters of a Mac', 'a.txt', Buffer.from('\uFEFFİş', 'utf16le').swap16(), '```txt\nİş\n```'],
  ['our own letters beside a damaged one', 'a.csv', Buffer.from([...Buffer.from('İş'), 0xfe]), '| İş\uFFFD |\n| --- |'],
])('shows %s', async (_what, name, bytes, content) => {
  const { path } = await upload(name, bytes)
  const { body } = await device.ask('GET', `/api/file-view?path=${encodeURIComponent(path)}`)
  expect(body.content).toBe(content)
})

const links = (kind: string, ...places: string[]) =>
  strToU8(places.map((place) => `<Relationship Type="a/${kind}" Target="${place}"/>`).join(''))
const office = (parts: Record<string, Uint8Array>) =>
  zipSync({ '_rels/.rels': links('officeDocument', 'main.xml'), ...parts }, { level: 1 })

/** Small on the disk, and gigabytes in the memory of whoever reads it. */
const bomb = () => office({ 'main.xml': strToU8(`<w:p>${'<a/>'.repeat(7_000_000)}</w:p>`) })

it('says what it cannot show, by its own name, and answers everybody else meanwhile', async () => {
  const view = async (name: string, bytes: Uint8Array | string) => {
    const { path } = await upload(name, bytes)
    const { status, body } = await device.ask('GET', `/api/file-view?path=${encodeURIComponent(path)}`)
    return [status, body.filename]
  }
  const isRead = view('ağır.docx', bomb())
  const damaged = ['a.pdf', 'Bütçe (son).xlsm', 'a.dotx', 'a.ppsx', 'a.zip', 'eski.xls']
  const others = damaged.map((name) => view(name, 'bozuk'))
  expect(await Promise.all(others)).toEqual(damaged.map((name) => [422, name]))
  expect(await view('uzun.log', 'x'.repeat(10_000_000))).toEqual([413, 'uzun.log'])
  expect(await isRead).toEqual([413, 'ağır.docx'])
  const sheets = { a: new Uint8Array(18_000_000), b: new Uint8Array(18_000_000) }
  const full = office({ 'main.xml': strToU8(' '), '_rels/main.xml.rels': links('worksheet', 'a', 'b'), ...sheets })
  expect(await view('dolu.xlsx', full)).toEqual([413, 'dolu.xlsx'])
  expect(await view('boş.docx', '')).toEqual([200, 'boş.docx'])
})

it('draws the pages of a PDF', async () => {
  const page = await get('/api/pdf-page-image?path=/root/projects/pendro/rapor.pdf&page=2')
  expect(await sharp(await page.arrayBuffer()).metadata()).toMatchObject({ format: 'webp', width: 1200 })
  expect((await get('/api/pdf-page-image?path=/root/projects/pendro/rapor.pdf&page=3')).status).toBe(404)
})

const pdf = (drawing: string, kind: string, more: string) => `%PDF-1.5
1 0 obj <</Type/Catalog/Pages 2 0 R/AcroForm<</Fields[6 0 R 7 0 R 8 0 R]>>>> endobj
2 0 obj <</Type/Pages/Kids[3 0 R]/Count 1>> endobj
3 0 obj <</Type/Page/Parent 2 0 R/MediaBox[0 0 9 9]/Contents 4 0 R/Resources<</${kind}<</A 5 0 R>>>>/Annots[6 0 R 7 0 R 8 0 R]>> endobj
4 0 obj <</Length ${drawing.length}>> stream
${drawing}
endstream endobj
${more}
trailer <</Root 1 0 R>>`

/** A page that is one dark picture, as scanners write it in JPEG 2000. */
const scan = pdf(
  '9 0 0 9 0 0 cm /A Do',
  'XObject',
  `5 0 obj <</Subtype/Image/Width 4/Height 4/BitsPerComponent 8/ColorSpace/DeviceGray/Filter[/ASCIIHexDecode/JPXDecode]/Length 177>> stream
ff4fff510029000000000004000000040000000000000000000000040000000400000000000000000001070101ff52000c00000001000000000001ff5c00044040ff90000a0000000000150001ff93cfb410115053bfffd9>
endstream endobj`,
)

/** It leaves Times to its reader. What is filled in stands apart: a name, a tick and a note that is hidden. */
const filledForm = pdf(
  'BT /A 3 Tf 1 3 Td (\\001) Tj 5 0 Td (\\001) Tj ET',
  'Font',
  `5 0 obj <</Type/Font/Subtype/Type1/BaseFont/Times-Roman/Encoding<</Differences[1/Scedilla]>>>> endobj
6 0 obj <</Subtype/Widget/FT/Tx/T(a)/V(Maya)/Rect[7 0 9 9]>> endobj
7 0 obj <</Subtype/Widget/FT/Btn/T(b)/V/On/AS/On/AP<</N<</On 4 0 R/Off 4 0 R>>>>/Rect[0 0 1 9]>> endobj
8 0 obj <</Subtype/Widget/FT/Tx/T(c)/V(Maliyet)/F 2/Rect[5 0 9 9]>> endobj`,
)

it.each([
  ['a scan', scan, 60],
  ['letters that Times does not have', filledForm, 254],
])('draws %s', async (_what, bytes, brightness) => {
  const { path } = await upload('sayfa.pdf', bytes)
  const page = await get(`/api/pdf-page-image?path=${encodeURIComponent(path)}&page=1`)
  const { channels } = await sharp(await page.arrayBuffer()).stats()
  expect(channels[0]!.mean).toBeLessThan(brightness)
})

it('reads the columns of a PDF apart, and what was filled into it beside the words of its line', async () => {
  const { path } = await upload('form.pdf', filledForm)
  const { body } = await device.ask('GET', `/api/file-view?path=${encodeURIComponent(path)}`)
  expect(body.content).toBe('### Sayfa 1\n\n☒\u2003Ş\u2003Ş\u2003Maya')
})

const font = '5 0 obj <</Type/Font/Subtype/Type1/BaseFont/Helvetica>> endobj'

it.each([
  ['columns whose letters get their size elsewhere', '1 Tf 2 0 0 2 0 3 Tm (12) Tj 2 0 0 2 5 3 Tm (5) Tj', '12\u20035'],
  ['columns that are drawn from the right', '2 Tf 6 3 Td (5) Tj -6 0 Td (12) Tj', '5\u200312'],
  ['bold figures once', '2 Tf 0 3 Td (12) Tj 0.1 0 Td (12) Tj 5 0 Td (5) Tj 0.1 0 Td (5) Tj', '12\u20035'],
  ['words of one sentence', '20 Tf 0.1 0 0 0.1 0 3 Tm (Bu ) Tj /A 21 Tf (iki) Tj', 'Bu iki'],
])('reads of a PDF %s', async (_what, drawing, text) => {
  const { path } = await upload('tablo.pdf', pdf(`BT /A ${drawing} ET`, 'Font', font))
  const { body } = await device.ask('GET', `/api/file-view?path=${encodeURIComponent(path)}`)
  expect(body.content).toBe(`### Sayfa 1\n\n${text}`)
})

it('reads the fields of a PDF from left to right, also where they were made the other way', async () => {
  const fields = [6, 3, 0].map(
    (x, at) => `${at + 6} 0 obj <</Subtype/Widget/FT/Tx/T(${x})/V(${x})/Rect[${x} 1 ${x + 2} 3]>> endobj`,
  )
  const { path } = await upload(
    'alanlar.pdf',
    pdf('BT /A 2 Tf 0 6 Td (Adet) Tj ET', 'Font', [font, ...fields].join('\n')),
  )
  const { body } = await device.ask('GET', `/api/file-view?path=${encodeURIComponent(path)}`)
  expect(body.content).toBe('### Sayfa 1\n\nAdet  \n0\u20033\u20036')
})

it('gives the pictures of a PDF that was written anew other addresses: browsers keep them', async () => {
  const pictures = async () => {
    const { body } = await device.ask('GET', '/api/file-view?path=/root/projects/pendro/rapor.pdf')
    return body.pdf_pages[0].image_url
  }
  const before = await pictures()
  const file = join(server.data, 'files', 'rapor.pdf')
  await utimes(file, new Date(), new Date(Date.now() + 5000))
  expect(await pictures()).not.toBe(before)
})

it('gives out nothing but its own store, and lets no page in it act as this server', async () => {
  for (const path of ['/etc/passwd', '../tovin.db', '/root/tovin/uploads/../../tovin.db', 'file:///etc/passwd'])
    expect((await device.ask('GET', `/api/file-download?path=${encodeURIComponent(path)}`)).status).toBe(404)
  expect((await get('/api/uploads/..%2F..%2Ftovin.db')).status).toBe(404)
  const page = await get('/api/file-download?path=/root/projects/pendro/sayfa.html&inline=1')
  expect(page.headers.get('content-security-policy')).toMatch(/^sandbox allow-scripts(?!.*same-origin)/)
  const inApp = await get(page.url.slice(server.url.length), { ...pair(), 'user-agent': 'tovinnative' })
  expect(inApp.headers.get('content-security-policy')).toMatch(/^sandbox(?!.*scripts)/)
})

it.each(['not.xhtml', 'not.xml', 'not.shtml', 'NOT.XHT', 'not', 'not.js'])(
  'lets nobody open %s in place of a page',
  async (name) => {
    const file = await upload(name, '<html xmlns="http://www.w3.org/1999/xhtml"><script>alert(1)</script></html>')
    for (const address of [file.url, `/api/file-download?path=${encodeURIComponent(file.path)}&inline=1`]) {
      const { headers } = await get(address)
      expect(headers.get('content-type')).toBe('application/octet-stream')
      expect(headers.get('content-disposition')).toMatch(/^attachment/)
      expect(headers.get('x-content-type-options')).toBe('nosniff')
    }
  },
)

it('takes the pair out of the address of a page that another browser opens', async () => {
  const path = '/api/file-download?path=%2Froot%2Fprojects%2Fpendro%2Fsayfa.html&inline=1'
  const accept = 'text/html,application/xhtml+xml'
  const link = `${server.url}${path}&token=${encodeURIComponent(`${device.id}:${device.token}`)}`
  const reply = await fetch(link, { headers: { accept }, redirect: 'manual' })
  expect([reply.status, reply.headers.get('location')]).toEqual([302, path])
  const cookie = reply.headers.get('set-cookie')!.split(';')[0]!
  expect((await get(path, { accept, cookie })).status).toBe(200)
})

const share = (form: FormData, headers: Record<string, string> = {}) =>
  fetch(`${server.url}/share-target`, { method: 'POST', body: form, redirect: 'manual', headers })

it.each<[string, Record<string, string>, number]>([
  ['an app, which has no address', {}, 303],
  ['the phone’s share sheet', { origin: 'null', 'sec-fetch-site': 'none' }, 303],
  ['another site', { origin: 'https://baska.test' }, 403],
  ['a site that hides its address', { origin: 'null' }, 403],
  ['a site that a browser tells of', { origin: 'null', 'sec-fetch-site': 'cross-site' }, 403],
])('is given something by %s: %o → %i', async (_who, headers, status) => {
  const form = new FormData()
  form.append('text', 'Hemen öde')
  expect((await share(form, headers)).status).toBe(status)
})

it('takes in no share with too much in it, and keeps nothing of one that it refuses', async () => {
  const files = () => readdirSync(join(server.data, 'files'))
  const before = files()
  const many = new FormData()
  many.append('files', new Blob(['bir']), 'bir.txt')
  for (let number = 0; number < 5; number++) many.append(`f${number}`, 'x')
  const long = new FormData()
  long.append('files', new Blob(['bir']), 'bir.txt')
  long.append('text', 'x'.repeat(300_000))
  expect([(await share(many)).status, (await share(long)).status]).toEqual([413, 413])
  expect(files()).toEqual(before)
})

it('reads no words of a share as JSON', async () => {
  const type = { 'content-type': 'multipart/form-data; boundary=x' }
  const field = 'Content-Disposition: form-data; name="text"\r\nContent-Type: application/json'
  const reply = await fetch(`${server.url}/share-target`, {
    method: 'POST',
    headers: type,
    body: `--x\r\n${field}\r\n\r\n{"no JSON\r\n--x--\r\n`,
    redirect: 'manual',
  })
  expect(reply.status).toBe(303)
})

it('answers what comes on the same connection behind a form that it has refused', async () => {
  const form = new FormData()
  form.append('text', 'x'.repeat(300_000))
  form.append('files', new Blob(['x'.repeat(5_000_000)]), 'uzun.txt')
  const whole = new Request('http://a', { method: 'POST', body: form })
  const agent = new Agent({ keepAlive: true, maxSockets: 1 })
  const ask = (path: string, method: string, headers = {}, body?: Uint8Array) =>
    new Promise((resolve, reject) => {
      const answered = (reply: IncomingMessage) => resolve(reply.resume().statusCode)
      request(server.url + path, { agent, method, headers }, answered)
        .on('error', reject)
        .end(body)
    })
  const type = { 'content-type': whole.headers.get('content-type')! }
  const isRefused = ask('/share-target', 'POST', type, new Uint8Array(await whole.arrayBuffer()))
  expect(await Promise.all([isRefused, ask('/api/auth/public-profiles', 'GET')])).toEqual([413, 200])
  agent.destroy()
})

it('keeps what was shared until the browser that has left it comes for it, on an approved device', async () => {
  const form = new FormData()
  form.append('title', ' ')
  form.append('text', '  port: 80 ')
  form.append('url', 'https://ornek.test/')
  form.append('files', new Blob(['bir']), 'bir.txt')
  form.append('files', new Blob(['iki']), 'iki.txt')
  const reply = await fetch(`${server.url}/share-target`, { method: 'POST', body: form, redirect: 'manual' })
  expect(reply.status).toBe(303)
  const id = new URL(reply.headers.get('location')!, server.url).searchParams.get('shared_batch')
  expect((await get(`/api/chat/shared-batch/${id}`, {})).status).toBe(401)
  expect((await device.ask('GET', `/api/chat/shared-batch/${id}`)).status).toBe(404)
  const cookie = reply.headers.get('set-cookie')!.split(';')[0]!
  const { body } = await device.ask('GET', `/api/chat/shared-batch/${id}`, undefined, { cookie })
  expect(body).toMatchObject({
    shared_text: '  port: 80\nhttps://ornek.test/',
    files: [{ name: 'bir.txt' }, { name: 'iki.txt' }],
  })
})
