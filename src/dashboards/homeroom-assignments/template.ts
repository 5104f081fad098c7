/*
 * Supplies the decree template: the keys an editor can offer, the reading of a school's stored
 * template, and a built-in one to fall back on. `resolveSkTemplate` accepts two stored shapes and
 * turns to the default when neither yields a page. The default is put together from small HTML
 * helpers and holds keys in double braces, which are filled in later for each teacher.
 */
import type { EditorPageConfig } from '@/curriculum/editor/rules'

import { markAnnualVariable, type SkPage } from './merge'

export type SkLayoutConfig = EditorPageConfig
/**
 * `config` is absent for the default template and for one stored as a bare list of pages.
 */
export type SkTemplate = { pages: SkPage[]; config?: SkLayoutConfig }

const yearly = (name: string) => `${name} 🔄 (Berubah Tiap Tahun)`

/**
 * A key must be spelled exactly as `merge.ts` knows it, or it stays in the decree as text.
 * `{{kotaSk}}` is filled there as well but is not offered in this list.
 */
export const SK_MERGE_VARIABLES = [
  { key: '{{tahunPelajaran}}', label: yearly('Tahun Pelajaran') },
  { key: '{{nomorSk}}', label: yearly('Nomor SK') },
  { key: '{{tanggalSk}}', label: yearly('Tanggal SK') },
  { key: '{{tmt}}', label: yearly('TMT (Mulai Tgl)') },
  { key: '{{namaGuru}}', label: 'Nama Guru' },
  { key: '{{nipGuru}}', label: 'NIP Guru' },
  { key: '{{pangkatGol}}', label: 'Pangkat/Gol' },
  { key: '{{namaKelas}}', label: 'Nama Kelas' },
  { key: '{{jabatan}}', label: 'Jabatan' },
  { key: '{{pendidikanTerakhir}}', label: 'Pendidikan' },
  { key: '{{namaSekolah}}', label: 'Nama Sekolah' },
  { key: '{{kabKota}}', label: 'Kab/Kota' },
  { key: '{{namaKepala}}', label: 'Nama Kepsek' },
  { key: '{{nipKepala}}', label: 'NIP Kepsek' },
  { key: '{{pangkatKepala}}', label: 'Pangkat Kepsek' },
]

/** The pages in a stored value; none where it is no list of pages. */
export const pagesIn = (stored: unknown): SkPage[] =>
  Array.isArray(stored)
    ? stored.filter((page: Partial<SkPage> | null): page is SkPage => typeof page?.html === 'string')
    : []

/** The school's own template: a record of pages and layout, or in older profiles the pages alone. */
export function resolveSkTemplate(profile?: { sk_wali_kelas_template?: unknown } | null): SkTemplate {
  // The cast checks nothing; the stored value may be of any shape, and `pagesIn` does the sorting
  // out.
  const stored = profile?.sk_wali_kelas_template as Partial<SkTemplate> | null | undefined
  // A bare list has no `pages`, so the list itself is passed on. A record such as `{ config: {} }`
  // also falls through to itself, but is no array and gives no pages.
  const pages = pagesIn(stored?.pages ?? stored)
  // Without a usable page the stored layout is dropped too, so a layout is never combined with the
  // default pages.
  return pages.length ? { pages, config: stored?.config ?? undefined } : { pages: getDefaultSkTemplatePages() }
}

/**
 * The width is added just where one is given: '3%' yields " width: 3%;" and an empty string adds
 * nothing. The content is inserted as markup, so text with special characters has to be escaped
 * beforehand.
 */
const cell = (html: string, width = '') =>
  `<td style="border: none; padding: 1pt 3pt; vertical-align: top;${width && ` width: ${width};`}">${html}</td>`

/**
 * Each row becomes name, colon and text. The text cell has no width and takes what is left, 79%
 * beside '18%' and '3%'. As the text may be markup, a table can sit inside another, as under
 * KESATU.
 */
const table = (width: string, rows: [string, string][]) =>
  `<table style="border: none; margin: 2pt 0;"><tbody>${rows
    .map(([name, text]) => `<tr>${cell(name, width)}${cell(':', '3%')}${cell(text)}</tr>`)
    .join('')}</tbody></table>`

const centred = (html: string) => `<p style="margin: 5pt 0; text-align: center;">${html}</p>`

/**
 * Builds new objects on each call, so a caller that changes the pages does not affect the next
 * one.
 */
export function getDefaultSkTemplatePages(): SkPage[] {
  const year = markAnnualVariable('{{tahunPelajaran}}', 'Tahun Pelajaran')
  // The order here is the order on paper. "Nomor :", "Tanggal :" and "TAHUN PELAJARAN" directly
  // before their values are the words by which `markAnnualFields` finds the yearly fields; the
  // laws' "Nomor 20" has no colon and is passed over. The start date has no such words in that
  // search, so its mark comes from here alone.
  const html = [
    centred(
      `<strong style="text-transform: uppercase;">KEPUTUSAN KEPALA {{namaSekolah}}</strong><br>Nomor : ${markAnnualVariable('{{nomorSk}}', 'Nomor SK')}`,
    ),
    centred(`<strong>TENTANG<br>PENGANGKATAN WALI KELAS TAHUN PELAJARAN ${year}</strong>`),
    table('18%', [
      ['Menimbang', 'bahwa untuk kelancaran pembinaan peserta didik perlu diangkat seorang wali kelas.'],
      [
        'Mengingat',
        'Undang-Undang Nomor 20 Tahun 2003 tentang Sistem Pendidikan Nasional dan Undang-Undang Nomor 14 Tahun 2005 tentang Guru dan Dosen.',
      ],
    ]),
    centred('<strong>MEMUTUSKAN</strong>'),
    table('18%', [
      [
        'KESATU',
        `Mengangkat guru berikut sebagai <strong>{{jabatan}}</strong>, terhitung mulai ${markAnnualVariable('{{tmt}}', 'TMT')}.${table(
          '36%',
          [
            ['Nama', '<strong>{{namaGuru}}</strong>'],
            ['NIP', '{{nipGuru}}'],
            ['Pangkat/Golongan', '{{pangkatGol}}'],
            ['Pendidikan', '{{pendidikanTerakhir}}'],
          ],
        )}`,
      ],
      [
        'KEDUA',
        'Wali kelas bertugas membina peserta didik kelas {{namaKelas}}, memantau kehadiran dan hasil belajarnya, menjalin hubungan dengan orang tua, serta melapor kepada Kepala Sekolah secara berkala.',
      ],
      ['KETIGA', 'Keputusan ini berlaku sejak ditetapkan, dan akan diperbaiki apabila terdapat kekeliruan.'],
    ]),
    `<p style="margin: 10pt 0 0 50%;">Ditetapkan di : {{kabKota}}<br>Pada Tanggal : ${markAnnualVariable('{{tanggalSk}}', 'Tanggal SK')}<br>Kepala Sekolah,<br><br><br><br><strong><u>{{namaKepala}}</u></strong><br>NIP. {{nipKepala}}</p>`,
  ]
  return [{ label: 'SK Wali Kelas', html: `<div style="line-height: 1.3;">${html.join('\n')}</div>` }]
}
