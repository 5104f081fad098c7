/*
 * Checks the decree rules from template to archive entry: marking the yearly fields, filling the
 * keys, cleaning the result, choosing the template and naming the files. Most cases are tables of
 * small HTML snippets, run against one shared school and one shared set of values. The comparisons
 * are on exact markup, so a change in how pages are serialised shows up here too.
 */
import { expect, test } from 'vitest'

import {
  archiveEntryOf,
  decreeFileName,
  decreePages,
  getDefaultSkTemplatePages,
  markAnnualFields,
  markAnnualVariable,
  mergeSkPages,
  mergeValuesOf,
  missingIn,
  resolveSkTemplate,
  variablePill,
  withLetterhead,
} from './rules'

const page = (html: string) => [{ label: 'SK', html }]
/**
 * Has no active year, so "2026/2027" is derived from `today`. Both records carry a name, which
 * shows that the profile goes before the tenant.
 */
const school = { today: '2026-07-15', profile: { nama: 'SMK 1' }, tenant: { name: 'Lain' }, town: 'Garut' }
/**
 * The name holds markup, the replacement pattern `$&` and a key, none of which may be interpreted
 * when it is filled in. With no `namaKelas` given, the class "X 1" has to come out of `jabatan`.
 */
const values = mergeValuesOf({ namaGuru: 'Ani <b>$&</b> {{tmt}}', jabatan: 'WALI KELAS X 1' }, school)

function marksIn(html: string) {
  const root = Object.assign(document.createElement('div'), { innerHTML: markAnnualFields(page(html))[0]!.html })
  // Reduces each mark to its label, cut from the title, and its text.
  return [...root.querySelectorAll<HTMLElement>('.annual-field-mark')].map(({ title, textContent }) => [
    /Area (.*) ini/.exec(title)?.[1],
    textContent,
  ])
}

// The last case expects no marks: a `title` attribute is not page text, and "Tanggal Lahir :" has
// a word between "Tanggal" and the colon.
test.each([
  ['<p>NOMOR : 421/$&amp; </p>', [['Nomor SK', '421/$&']]],
  ['<p>Pada Tanggal: 🔄 EDIT TIAP TAHUN: 15 Juli<br>Kepala</p>', [['Tanggal SK', '15 Juli']]],
  [
    '<p>Tahun Pelajaran <mark>🔄 EDIT TIAP TAHUN: {{tahunPelajaran}}</mark></p>',
    [['Tahun Pelajaran', '{{tahunPelajaran}}']],
  ],
  [`<p>Nomor : ${markAnnualVariable(' 12 ', 'Tahun Pelajaran')}</p>`, [['Nomor SK', '12']]],
  ['<p title="Nomor: 1">Tanggal Lahir : 1 Mei</p>', []],
])('the yearly fields of %s', (html, marks) => {
  expect(marksIn(html)).toEqual(marks)
  const once = markAnnualFields(page(html))
  // Marking a marked page again must change nothing, or marks would pile up with each pass.
  expect(markAnnualFields(once)).toEqual(once)
})

// `{{NamaGuru}}` stays because keys are matched with their capitals. The last case keeps its
// unusual quotes and tags, since a page without changes is returned as written and not as the
// parser would print it.
test.each([
  ['<p>{{NAMAGURU}}</p>', '<p>Ani &lt;b&gt;$&amp;&lt;/b&gt; {{tmt}}</p>'],
  [
    '{{namaKelas}} {{jabatan}} {{tahunPelajaran}} {{namaSekolah}} {{kotaSk}}',
    'X 1 WALI KELAS X 1 2026/2027 SMK 1 Garut',
  ],
  [`${markAnnualVariable('{{nomorSurat}}')} {{NamaGuru}}`, '[BELUM DIISI] {{NamaGuru}}'],
  ["<P class='x'>Tetap<br/></P>", "<P class='x'>Tetap<br/></P>"],
])('%s is merged to %s', (html, merged) => expect(mergeSkPages(page(html), values)).toEqual(page(merged)))

test('a decree keeps only the value of a pill, and nothing that runs', () => {
  const pages = page(`<p>${variablePill('{{namaKelas}}')}<img src="x" onerror="alert(1)"><script>alert(2)</script></p>`)
  expect(decreePages(pages, values)).toEqual(page('<p>X 1&nbsp;<img src="x"></p>'))
  // `{{tmt` is allowed through because the teacher's name in `values` contains it as plain text.
  expect(decreePages(getDefaultSkTemplatePages(), values)[0]!.html).not.toMatch(/\{\{(?!tmt)|annual-field-mark/)
})

// None of these holds a usable page: `[null]` is a list, but its one entry is filtered out.
test.each([[undefined], [[]], [{ config: {} }], ['teks'], [[null]]])(
  'the stored template %o is the default one',
  (sk_wali_kelas_template) => {
    expect(resolveSkTemplate({ sk_wali_kelas_template })).toEqual({ pages: getDefaultSkTemplatePages() })
  },
)

test.each([
  ['<p>Nomor : 421/7<br>Tentang</p>', '421/7'],
  ['<p><b>Nomor</b>&nbsp;: <b>421/7</b></p><p>Tentang</p>', '421/7'],
  ['<table><tr><td>Nomor</td><td>:</td><td>421/7</td><td>Lampiran : -</td></tr></table>', '421/7'],
  ['<p>Nomor :</p><p>Tentang</p>', undefined],
  ['<p>Nomor : {{nomorSk}}</p>', undefined],
])('the archive has the number that was typed as %s', (html, number) => {
  // The data is empty, so the number can come only from the page text. In the last case the key
  // was filled with the missing mark, which does not count as a number.
  expect(archiveEntryOf({}, school, decreePages(page(html), values)).nomor_sk).toBe(number)
})

test('only what a template asks for can be missing', () => {
  const template = page('{{NAMAGURU}} {{pangkatGol}} {{kabKota}} {{nomorSurat}}')
  const known = mergeValuesOf({ namaGuru: 'Ani', pangkatGol: 'III/b' }, school)
  // `pangkatGol` is reported though the first decree has it, as one decree without it is enough.
  // `{{nomorSurat}}` is reported under its main name, and `kabKota` is known from the town.
  expect(missingIn(template, [known, values])).toEqual(['pangkatGol', 'nomorSk'])
})

test('a template keeps its own letterhead, and equal names get files of their own', () => {
  const own = resolveSkTemplate({ sk_wali_kelas_template: page('<div id="kop-surat-shared"></div>') }).pages
  expect(withLetterhead(own, 'KOP')).toEqual(own)
  expect(withLetterhead([...page('1'), ...page('2')], 'KOP').map(({ html }) => html)).toEqual(['KOP1', '2'])
  // The taken name differs in capitals alone and still counts as taken, so the new file gets "_2".
  expect(decreeFileName('Ani, S.Pd', 'X/1', ['SK_Wali_Kelas_ANI__S_Pd_X_1.html'])).toBe(
    'SK_Wali_Kelas_Ani__S_Pd_X_1_2.html',
  )
})
