// @vitest-environment happy-dom
import { expect, it } from 'vitest'
import { destinationOf } from './destination'

const own = location.origin

it.each([
  ['action://transfer?prompt=Merhaba%20d%C3%BCnya', { to: 'composer', prompt: 'Merhaba dünya' }],
  ['action://transfer?prompt=100%25', { to: 'composer', prompt: undefined }],
  ['#transfer-to-tovin', { to: 'composer', prompt: undefined }],
  ['#özet', { to: 'heading', name: 'özet' }],
  ['https://a.example/b.PNG?x=1', { to: 'lightbox', address: 'https://a.example/b.PNG?x=1' }],
  ['file:///root/a.svg', { to: 'lightbox', address: 'file:///root/a.svg' }],
  ['/app/Tovin.apk?v=2', { to: 'installer', address: `${own}/app/Tovin.apk?v=2`, name: 'tovin.apk' }],
  ['https://a.example/tovin.apk', { to: 'outside', address: 'https://a.example/tovin.apk' }],
  [
    '/api/file-download?path=%2Froot%2Fa%20b.zip',
    {
      to: 'download',
      address: `${own}/api/file-download?path=%2Froot%2Fa%20b.zip`,
      path: '/root/a b.zip',
      name: 'a b.zip',
    },
  ],
  [
    'https://a.example/api/file-download?path=/x.zip',
    { to: 'outside', address: 'https://a.example/api/file-download?path=/x.zip' },
  ],
  ['/root/projeler/ak%C4%B1%C5%9F%20notlar%C4%B1.md', { to: 'viewer', target: '/root/projeler/akış notları.md' }],
  ['file:///root/arsiv.zip', { to: 'viewer', target: '/root/arsiv.zip' }],
  ['file:///root/tovin-yorun/web/index.html', { to: 'page', address: '/yorun' }],
  ['https://a.example/rapor.pdf', { to: 'viewer', target: 'https://a.example/rapor.pdf' }],
  ['https://a.example/novnc/vnc.html', { to: 'outside', address: 'https://a.example/novnc/vnc.html' }],
  ['/designs/pano.html', { to: 'viewer', target: '/designs/pano.html' }],
  ['/api/projects/p/preview/', { to: 'viewer', target: '/api/projects/p/preview/' }],
  ['https://a.example/api/projects/p/preview/', { to: 'outside' }],
  ['http://127.0.0.1:9/duvivoz', { to: 'page', address: `${own}/duvivoz` }],
  ['http://localhost.evil.example/x', { to: 'outside' }],
  ['https://zeva.example.evil.example/', { to: 'outside' }],
  ['/nu-sol/website/', { to: 'outside', address: `${own}/nu-sol/website/` }],
  ['mailto:a@a.example', { to: 'platform' }],
  ['javascript:alert(1)', { to: 'platform' }],
])('leads from %s', (written, expected) => expect(destinationOf(written)).toMatchObject(expected))
