import { strToU8, zipSync } from 'fflate'
import { expect, it } from 'vitest'
import { documentAsMarkdown } from './letter.ts'
import { readSlides } from './slides.ts'
import { workbookAsMarkdown } from './workbook.ts'

/** The main part of an office document and, by their kinds, those that it leads to. They lie where few programs put them. */
function office(main: string, parts: Record<string, string> = {}) {
  const links = Object.keys(parts).map((name, at) => {
    const place = at % 2 ? `../ek/${name}.xml` : `/ek/${name}.xml`
    return `<Relationship Id="${name}" Type="a/${name.replace(/\d/, '')}" Target="${place}"/>`
  })
  const files = {
    '_rels/.rels': '<Relationship Type="a/officeDocument" Target="ana/belge2.xml"/>',
    'ana/belge2.xml': main,
    'ana/_rels/belge2.xml.rels': links.join(''),
    ...Object.fromEntries(Object.entries(parts).map(([name, xml]) => [`ek/${name}.xml`, xml])),
  }
  return zipSync(Object.fromEntries(Object.entries(files).map(([name, xml]) => [name, strToU8(xml)])))
}

const paragraph = (text: string, look = '') => `<w:p><w:pPr>${look}</w:pPr><w:r><w:t>${text}</w:t></w:r></w:p>`
const run = (text: string, look = '') => `<w:r><w:rPr>${look}</w:rPr>${text}</w:r>`
const letter = (body: string, parts: Record<string, string> = {}) =>
  documentAsMarkdown(office(`<w:body>${body}</w:body>`, parts))

it.each([
  ['numbers as they are written', paragraph('Ücret 12.500 TL, kod 000012'), 'Ücret 12.500 TL, kod 000012'],
  [
    'neither where a picture lies, nor how a field is made, nor hidden notes',
    `<w:p><w:r><wp:posOffset>30124400</wp:posOffset><w:instrText>PAGEREF _Toc1 \\h</w:instrText><w:t>Pano</w:t></w:r>
      ${run('<w:t>, not</w:t>', '<w:vanish/>')}${run('<w:tab/><w:t>3</w:t>', '<w:vanish w:val="0"/>')}</w:p>`,
    'Pano\u20033',
  ],
  [
    'what changes have made of a text',
    `<w:p><w:del><w:r><w:delText>10.000</w:delText><w:tab/></w:r></w:del><w:ins><w:r><w:t>12.500</w:t></w:r></w:ins>
      <w:moveFrom><w:r><w:t>TL</w:t></w:r></w:moveFrom></w:p>`,
    '12.500',
  ],
  [
    'the lines of an address',
    '<w:p><w:r><w:t>Gül Sok. No: 5</w:t><w:br/><w:t>Şişli</w:t></w:r></w:p>',
    'Gül Sok. No: 5  \nŞişli',
  ],
  [
    'the words of a text box once',
    `<w:p><mc:Choice><w:txbxContent>${paragraph('Bir')}${paragraph('İki')}</w:txbxContent></mc:Choice>
      <mc:Fallback><w:txbxContent>${paragraph('Bir')}</w:txbxContent></mc:Fallback></w:p>`,
    'Bir  \nİki',
  ],
  [
    'signs that Markdown would take for its own',
    ['10*20*30', '___/___/2026', '3. madde', '- not', '&lt;a@b.co>', 'C:\\_a', 'a_b']
      .map((text) => paragraph(text))
      .join(''),
    '10\\*20\\*30\n\n\\_\\_\\_/\\_\\_\\_/2026\n\n3\\. madde\n\n\\- not\n\n\\<a@b.co>\n\nC:\\\\\\_a\n\na_b',
  ],
  [
    'raised and lowered figures, and the lines of formulas',
    `<w:p>${run('<w:t>5 × 10</w:t>')}${run('<w:t>3</w:t>', '<w:vertAlign w:val="superscript"/>')}${run('<w:t> H</w:t>')}
      ${run('<w:t>2</w:t>', '<w:vertAlign w:val="subscript"/>')}${run('<w:t>O = 3</w:t>')}
      <m:f><m:num><m:t>1</m:t></m:num><m:den><m:t>a+b</m:t></m:den></m:f>
      <m:sSup><m:e><m:t>x</m:t></m:e><m:sup><m:t>n</m:t></m:sup></m:sSup>
      <m:d><m:e><m:t>P−1</m:t></m:e></m:d><m:d><m:dPr><m:begChr m:val="["/><m:endChr m:val="]"/></m:dPr><m:e><m:t>a</m:t></m:e></m:d>
      <m:rad><m:deg><m:t>3</m:t></m:deg><m:e><m:t>8</m:t></m:e></m:rad><m:nary><m:naryPr><m:chr m:val="∑"/></m:naryPr><m:e><m:t>x</m:t></m:e></m:nary>
      <m:d><m:e><m:eqArr><m:e><m:t>x=1</m:t></m:e><m:e><m:t>2y=3</m:t></m:e></m:eqArr></m:e></m:d></w:p>
      <w:p><m:m><m:mr><m:e><m:t>1</m:t></m:e><m:e><m:t>2</m:t></m:e></m:mr><m:mr><m:e><m:t>3</m:t></m:e></m:mr></m:m></w:p>`,
    '5 × 10³ H₂O = 3 1/(a+b)xⁿ(P−1)\\[a] ³√8∑x(x=1  \n2y=3)\n\n1\u20032  \n3',
  ],
  [
    'what was struck out by hand',
    `<w:p>${run('<w:t>10.</w:t>', '<w:strike/>')}${run('<w:t>000 </w:t>', '<w:dstrike/>')}
      ${run('<w:t>12.500 TL</w:t>', '<w:strike w:val="0"/>')}</w:p>`,
    '~~10.000~~ 12.500 TL',
  ],
  [
    'the boxes of a form',
    `<w:p><w:sym w:font="Wingdings" w:char="F0FE"/><w:sym w:font="Wingdings 2" w:char="00A3"/><w:sym w:font="MS Gothic" w:char="2611"/>
      <w:checkBox><w:default w:val="0"/><w:checked/></w:checkBox>
      ${run('<w:t> \uF0A8 þ</w:t>', '<w:rFonts w:ascii="Wingdings"/>')}
      <w:ddList><w:result w:val="1"/><w:listEntry w:val="Bekar"/><w:listEntry w:val="Evli"/></w:ddList></w:p>`,
    '☑☐☑☒ ☐ ☑Evli',
  ],
  [
    'a table as one',
    `<w:tbl>
      <w:tr><w:tc><w:tcPr><w:gridSpan w:val="2"/></w:tcPr>${paragraph('Ürün')}</w:tc><w:tc>${paragraph('Tutar')}</w:tc></w:tr>
      <w:tr><w:tc>${paragraph('Çay')}</w:tc><w:tc>${paragraph('kutu')}</w:tc><w:tc>${paragraph('90')}${paragraph('TL')}</w:tc></w:tr>
    </w:tbl>${paragraph('Saygılarla')}`,
    '| Ürün |  | Tutar |\n| --- | --- | ---: |\n| Çay | kutu | 90\u2003TL |\n\nSaygılarla',
  ],
  [
    'rows that begin further right, and cells of impossible widths',
    `<w:tbl><w:tr><w:trPr><w:gridBefore w:val="1"/></w:trPr><w:tc>${paragraph('Çay')}</w:tc></w:tr>
      <w:tr>${['0', '-5', '1.5'].map((width) => `<w:tc><w:tcPr><w:gridSpan w:val="${width}"/></w:tcPr>${paragraph('a')}</w:tc>`).join('')}</w:tr></w:tbl>`,
    '|  | Çay |  |\n| --- | --- | --- |\n| a | a | a |',
  ],
])('shows of a letter %s', (_what, body, expected) => expect(letter(body)).toBe(expected))

const level = (place: number, format: string, pattern: string, more = '') =>
  `<w:lvl w:ilvl="${place}"><w:start w:val="1"/><w:numFmt w:val="${format}"/><w:lvlText w:val="${pattern}"/>${more}</w:lvl>`
const list = (id: number, kind: number, more = '') =>
  `<w:num w:numId="${id}"><w:abstractNumId w:val="${kind}"/>${more}</w:num>`
const clauses = {
  numbering: `<w:numbering>
    <w:abstractNum w:abstractNumId="1">${level(0, 'decimal', '%1.', '<w:pStyle w:val="Balk1"/>')}
      ${level(1, 'decimal', '%1.%2.')}${level(2, 'lowerLetter', '%3)')}${level(3, 'upperRoman', 'EK-%4')}</w:abstractNum>
    <w:abstractNum w:abstractNumId="2">${level(0, 'bullet', '·')}${level(1, 'bullet', 'o')}</w:abstractNum>
    ${list(1, 1)}${list(2, 2)}${list(3, 1, '<w:lvlOverride w:ilvl="0"><w:startOverride w:val="5"/></w:lvlOverride>')}
  </w:numbering>`,
  styles: `<w:styles>
    <w:style w:styleId="Balk1"><w:name w:val="heading 1"/><w:pPr><w:numPr><w:numId w:val="1"/></w:numPr></w:pPr></w:style>
    <w:style w:styleId="Madde"><w:name w:val="Madde"/><w:basedOn w:val="Balk1"/></w:style>
    <w:style w:styleId="Not"><w:rPr><w:vanish/></w:rPr></w:style><w:style w:styleId="Eski"><w:rPr><w:strike/></w:rPr></w:style>
  </w:styles>`,
}
const styled = (text: string, style: string, more = '') => paragraph(text, `<w:pStyle w:val="${style}"/>${more}`)
const numbered = (text: string, numId: number, place = 0) =>
  paragraph(text, `<w:numPr><w:ilvl w:val="${place}"/><w:numId w:val="${numId}"/></w:numPr>`)

it.each([
  [
    'clauses by their numbers',
    [
      styled('Taraflar', 'Balk1'),
      numbered('Satıcı', 1, 1),
      numbered('Alıcı', 1, 1),
      numbered('kişi', 1, 2),
      numbered('şirket', 1, 2),
      numbered('Unvan', 1, 3),
      styled('Ücret', 'Madde'),
      numbered('Peşin', 1, 1),
      styled('Ara', 'Balk1', '<w:numPr><w:numId w:val="0"/></w:numPr>'),
    ],
    [
      '# 1\\. Taraflar',
      '1.1. Satıcı',
      '1.2. Alıcı',
      'a) kişi',
      'b) şirket',
      'EK-I Unvan',
      '# 2\\. Ücret',
      '2.1. Peşin',
      '# Ara',
    ],
  ],
  [
    'a list that begins anew',
    [numbered('Bir', 1), numbered('Beş', 3), numbered('Altı', 3), numbered('Yedi', 1)],
    ['1\\. Bir', '5\\. Beş', '6\\. Altı', '7\\. Yedi'],
  ],
  [
    'bullets, each below its own',
    [numbered('Derin', 2, 1), numbered('Rapor', 2), numbered('Özet', 2, 1), paragraph('Son')],
    ['- Derin', '- Rapor', '  - Özet', 'Son'],
  ],
  [
    'no number of a clause that was taken out or hidden',
    [
      numbered('Bir', 1),
      ...['<w:del/>', '<w:vanish/>'].map((mark) =>
        numbered('', 1).replace('</w:pPr>', `<w:rPr>${mark}</w:rPr></w:pPr>`),
      ),
      numbered('Üç', 1),
    ],
    ['1\\. Bir', '3\\. Üç'],
  ],
  [
    'what a style hides or strikes out',
    [
      styled('Maliyet 7.000', 'Not', '<w:numPr><w:numId w:val="1"/></w:numPr>'),
      styled('Bedel 10.000', 'Eski'),
      `<w:p>${run('<w:t>9</w:t>', '<w:rStyle w:val="Eski"/>')}</w:p>`,
    ],
    ['~~Bedel 10.000~~', '~~9~~'],
  ],
  [
    'the rows of a table that Word counts',
    [`<w:tbl><w:tr><w:tc>${numbered('', 1)}</w:tc></w:tr><w:tr><w:tc>${numbered('', 1)}</w:tc></w:tr></w:tbl>`],
    ['| 1\\. |\n| ---: |\n| 2\\. |'],
  ],
])('shows %s', (_what, body, expected) => expect(letter(body.join(''), clauses)).toBe(expected.join('\n\n')))

const cells = (...numbers: string[]) => numbers.map((number, style) => `<c s="${style}"><v>${number}</v></c>`).join('')
/** One sheet, whose cells have these formats in their order. Those of the format "@" are struck out. */
const sheet = (content: string, formats: (string | number)[] = [], book = '') =>
  workbookAsMarkdown(
    office(`${book}<sheet name="Kasa" r:id="worksheet"/>`, {
      worksheet: content,
      sharedStrings: '<si><t>000012</t></si><si><t>10*20</t><rPh><t>on</t></rPh></si>',
      styles: `${formats.map((code, at) => `<numFmt numFmtId="${200 + at}" formatCode="${code}"/>`).join('')}
        <fonts><font/><font><strike/></font></fonts><cellStyleXfs><xf numFmtId="14"/></cellStyleXfs>
        <cellXfs>${formats
          .map(
            (code, at) =>
              `<xf numFmtId="${typeof code === 'number' ? code : 200 + at}" fontId="${code === '@' ? 1 : 0}"/>`,
          )
          .join('')}</cellXfs>`,
    }),
  ).split('\n')

it('puts notes below a text, numbered as it names them', () => {
  const notes = (kind: string, ...texts: string[]) =>
    texts.map((text, id) => `<w:${kind} w:id="${id}">${paragraph(` ${text}`)}</w:${kind}>`).join('')
  const parts = { footnotes: notes('footnote', 'KDV hariç', 'Peşin'), endnotes: notes('endnote', 'Ek 1') }
  const body = `<w:p><w:r><w:t>12.500 TL</w:t><w:footnoteReference w:id="1"/></w:r></w:p>
    <w:p><w:r><w:t>900 TL</w:t><w:footnoteReference w:id="0"/><w:endnoteReference w:id="0"/></w:r></w:p>`
  expect(letter(body, parts)).toBe('12.500 TL¹\n\n900 TL²ⁱ\n\n¹ Peşin\n\n² KDV hariç\n\nⁱ Ek 1')
})

it.each<[number | string, string, string]>([
  [0, '23.987999999999996', '23,988'],
  [0, '8690504000013', '8690504000013'],
  [9, '0.2', '%20'],
  ['0.0%;[Red]-0.0%', '-0.125', '-%12,5'],
  ['#,##0.00\\ &quot;₺&quot;;[Red]#,##0.00\\ &quot;₺&quot;', '-1234.5', '-1.234,50 ₺'],
  ['0%;[Red]0%', '-0.2', '-%20'],
  ['0;0', '-5', '5'],
  ['[$$-409]#,##0.00', '1250.5', '$1.250,50'],
  ['[Red]#,##0.00\\ &quot;USD&quot;', '46143.5', '46.143,50 USD'],
  ['_-* #,##0.00\\ &quot;₺&quot;_-;\\-* #,##0.00\\ &quot;₺&quot;_-', '-3', '-3,00 ₺'],
  [14, '46143', '1.05.2026'],
  ['dd/mm/yyyy\\ hh:mm;@', '46143.75', '01.05.2026 18:00'],
  [20, '0.375', '09:00'],
  [46, '1.5', '36:00:00'],
  [14, '-1', '-1'],
  ['&quot;', '4.5', '4,5'],
  ['0'.repeat(100_000), '5', '5'],
])('writes with the format %s the number %s as %s', (code, number, expected) => {
  expect(sheet(`<row>${cells(number)}</row>`, [code])[2]).toBe(`| ${expected} |`)
})

it('counts the days of an old Mac from its own first one, but not its hours', () => {
  const mac = '<workbookPr date1904="1"/>'
  expect(sheet(`<row>${cells('44681', '1.5')}</row>`, [14, 46], mac)[2]).toBe('| 1.05.2026 | 36:00:00 |')
})

it.each(['', '<workbookPr date1904="1"/>'])('writes a day as Excel does that stands there as a text %s', (book) => {
  const days = ['2026-05-01', '2026-05-01T00:00:00'].map((day) => `<c t="d"><v>${day}</v></c>`).join('')
  expect(sheet(`<row>${days}</row>`, [14], book)[2]).toBe('| 1.05.2026 | 1.05.2026 |')
})

it('shows how to reckon what nobody has reckoned', () => {
  const row = `<row><c><f>A2*2</f></c><c><f t="shared" si="0"/><v/></c><c t="s"><f>A1</f></c><c><v>0</v></c></row>`
  expect(sheet(row)[2]).toBe('| \\=A2\\*2 | \\=… | \\=A1 | 0 |')
})

it('tells an empty text that a program has not stored from what nobody has reckoned', () => {
  const row = `<row><c t="str"><f>IF(A1="","",1)</f></c><c><f t="shared" si="0"/></c><c t="str"><f>A1+1</f></c></row>`
  const reckoned = '<row><c><f>2*3</f><v>6</v></c></row>'
  expect(sheet(row)[2]).toBe('| \\=IF(A1="","",1) | \\=… | \\=A1+1 |')
  expect(sheet(row + reckoned)[2]).toBe('|  |  | \\=A1+1 |')
})

it.each([
  ['of programs that leave it to Excel', '<calcPr fullCalcOnLoad="1"/>', '0', '\\=A1-9'],
  ['the same, written otherwise', '<calcPr fullCalcOnLoad="1"/>', '0.0', '\\=A1-9'],
  ['of those that say nothing of it', '', '0', '\\=A1-9'],
  ['that was reckoned', '<calcPr calcId="191029"/>', '0.0', '0'],
])('tells a total that is 0 from one that nobody has reckoned: %s', (_, book, result, text) => {
  const row = `<row><c><f>A1-9</f><v>${result}</v></c></row>`
  expect(sheet(row, [], book)[2]).toBe(`| ${text} |`)
  for (const other of ['<c><f>2*3</f><v>6</v></c>', '<c t="str"><f>IF(A1="","",1)</f><v></v></c>'])
    expect(sheet(`${row}<row>${other}</row>`, [], book)[2]).toBe('| 0 |')
})

it('writes texts with their format too, errors as a Turkish Excel does, and what was struck out as such', () => {
  const texts = '<c t="s"><v>0</v></c><c t="str" s="1"><v>20&#13;\n21</v></c><c t="e" s="2"><v>#N/A</v></c>'
  expect(sheet(`<row>${texts}</row>`, [0, '&quot;KDV &quot;@', '@'])[2]).toBe('| 000012 | KDV 20\u200321 | ~~#YOK~~ |')
})

it('puts each figure under its heading and to the right, and leaves out what is hidden', () => {
  const rows = `<cols><col min="2" max="2" hidden="1"/></cols>
    <row><c r="A1" t="s"><v>0</v></c><c r="B1"><v>7</v></c><c r="D1"><v>3</v></c></row>
    <row hidden="1"><c><v>8</v></c></row><row><c r="AB9" s="1"/></row>
    <x:row><x:c r="C2" t="s"><x:v>1</x:v></x:c><x:c t="b"><x:v>1</x:v></x:c></x:row>`
  const secret = '<sheet name="Maliyet" state="hidden" r:id="worksheet"/>'
  const expected = ['## Kasa', '', '| 000012 |  | 3 |', '| --- | --- | ---: |', '|  | 10\\*20 | DOĞRU |']
  expect(sheet(rows, [], secret)).toEqual(expected)
})

it.each<[string, string, string[]]>([
  [
    'nothing that merged cells cover',
    `<row r="1"><c r="A1"><v>1</v></c><c r="B1"><v>2</v></c><c r="C1"><v>3</v></c></row>
      <row r="2"><c r="A2"><v>4</v></c><c r="C2"><v>5</v></c></row><row><c><v>6</v></c></row><mergeCell ref="A1:B2"/>`,
    ['| 1 |  | 3 |', '| ---: | --- | ---: |', '|  |  | 5 |', '| 6 |  |  |'],
  ],
  [
    'a merged cell as long as any of its columns and rows is seen',
    `<col min="1" max="1" hidden="1"/><row r="1" hidden="1"><c r="A1"><v>2026</v></c><c r="D1"><v>9</v></c></row>
      <row r="2"><c r="A2"><v>7</v></c><c r="B2"/><c r="C2"><v>60</v></c></row><mergeCell ref="A1:B2"/>`,
    ['| 2026 | 60 |', '| ---: | ---: |'],
  ],
  [
    'what stands beside merged cells that cannot be',
    `<row><c><v>1</v></c></row>${['', 'B', 'A1:B', '2:1', 'A2:A1', 'AAAAAAAA1:ZZZZZZZZ9'].map((ref) => `<mergeCell ref="${ref}"/>`).join('')}`,
    ['| 1 |', '| ---: |'],
  ],
])('shows %s', (_what, rows, expected) => expect(sheet(rows).slice(2)).toEqual(expected))

it('finds each sheet by its link', () => {
  const names = '<sheets><sheet name="Mayıs" r:id="worksheet2"/><sheet name="Nisan" r:id="worksheet1"/></sheets>'
  const sheets = { worksheet1: '<row><c><v>4</v></c></row>', worksheet2: '<row/>' }
  expect(workbookAsMarkdown(office(names, sheets))).toBe('## Mayıs\n\n_Boş sayfa._\n\n## Nisan\n\n| 4 |\n| ---: |')
})

const words = (text: string) => `<a:p><a:r><a:t>${text}</a:t></a:r></a:p>`
const row = (...texts: string[]) => `<a:tr>${texts.map((text) => `<a:tc>${words(text)}</a:tc>`).join('')}</a:tr>`

it.each([
  [
    'figures as they are written',
    words('Bütçe') + words('10.000</a:t></a:r><a:br/><a:r><a:t>TL') + `<mc:Fallback>${words('Çay')}</mc:Fallback>`,
    ['Bütçe', '10.000\nTL'],
  ],
  ['each cell in its column', row('12</a:t><a:br/><a:t>500', '', '007') + row('', ''), ['', '12\u2003500 |  | 007']],
  [
    'what stands higher, and what was struck out',
    `<a:p><a:r><a:t>10</a:t></a:r><a:r><a:rPr baseline="30000"/><a:t>6</a:t></a:r>
      <a:r><a:rPr strike="sngStrike"/><a:t>9 </a:t></a:r></a:p>`,
    ['10⁶~~9~~'],
  ],
  [
    'signs that a font draws, and no shape that is hidden',
    `<a:p><a:r><a:rPr><a:sym typeface="Wingdings"/></a:rPr><a:t>\uF0E0 n</a:t></a:r></a:p>
      <p:grpSp><p:sp><p:nvSpPr><p:cNvPr hidden="1"/></p:nvSpPr>${words('7.000')}</p:sp></p:grpSp>`,
    ['→ n'],
  ],
])('reads of a slide %s', (_what, slide, [title, ...paragraphs]) => {
  const order = [2, 3, 1].map((number) => `<p:sldId r:id="slide${number}"/>`).join('')
  const hidden = `<p:sld show="0">${words('Maliyet')}</p:sld>`
  const slides = office(order, { slide1: '', slide2: slide, slide3: hidden })
  expect(readSlides(slides)).toEqual([
    { slide_number: 1, title, paragraphs },
    { slide_number: 3, title: '', paragraphs: [] },
  ])
})

it.each([
  [
    'a raised number of many digits',
    () => letter(`<w:p>${run(`<w:t>${'1'.repeat(160_000)}</w:t>`, '<w:vertAlign w:val="superscript"/>')}</w:p>`),
  ],
  [
    'merged cells that all reach to the end of their sheet',
    () => {
      const merged = Array.from({ length: 2000 }, (_, above) => `<mergeCell ref="A${above + 1}:XFD1048576"/>`).join('')
      return sheet(`${'<row hidden="1"><c><v>1</v></c></row>'.repeat(2000)}<row r="1048576"/>${merged}`)
    },
  ],
])('is not held up by %s', (_what, read) => {
  const begun = performance.now()
  expect(read()).not.toHaveLength(0)
  expect(performance.now() - begun).toBeLessThan(5000)
})
