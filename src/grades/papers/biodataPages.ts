import { AGAMA_OPTIONS } from '@/academic/reference/rules'
import { known } from '@/core/format'
import { formatAlamatDuaBaris, formatAngkaTerbilang } from '@/grades/rules'
import { image, table, text, type PdfDocument } from '@/print/pdf/writer'
import { normalizeStudentIdentity, reader, type Source } from '@/students/identity/rules'

import { countLines, fitLine, lineHeight, nipLine, signerName } from './drawing'
import { biodataDayOf, issuerOf, longDate, orDash, type RaporSchool } from './rules'

type Cover = Record<'namaSiswa' | 'nis' | 'nisn' | 'jenjangLine1' | 'jenjangLine2', string> &
  Record<'topLogoBase64' | 'midLogoBase64', string | null> & { fontFamily?: string }

export function renderRaporCoverPage(doc: PdfDocument, { fontFamily = 'Cambria', ...cover }: Cover) {
  const large = { size: 16, bold: true, align: 'center' } as const
  doc.setFont(fontFamily)
  image(doc, cover.topLogoBase64, { x: 89, y: 24, width: 32, height: 38 })
  text(doc, cover.jenjangLine1, 105, 72, large)
  text(doc, cover.jenjangLine2, 105, 80, large)

  if (!image(doc, cover.midLogoBase64, { x: 82, y: 96, width: 46, height: 46 })) {
    doc.setDrawColor(100, 116, 139).setLineWidth(0.6).circle(105, 119, 22)
    text(doc, 'LOGO\nSEKOLAH', 105, 117, { size: 9, align: 'center', step: 6 })
  }

  const boxed = (label: string, value: string, y: number) => {
    text(doc, label, 105, y - 5, { ...large, size: 14 })
    doc.setDrawColor(0).setLineWidth(0.6).rect(32.5, y, 145, 14)
    fitLine(doc, value, 105, y + 9.2, { ...large, width: 137 })
  }
  boxed('Nama Peserta Didik :', orDash(cover.namaSiswa).toUpperCase(), 168)
  boxed('NIS / NISN :', `${orDash(cover.nis)} / ${orDash(cover.nisn)}`, 199)

  fitLine(doc, 'KEMENTERIAN PENDIDIKAN, KEBUDAYAAN, RISET, DAN TEKNOLOGI', 105, 258, { ...large, width: 194 })
  text(doc, 'REPUBLIK INDONESIA', 105, 266, large)
}

/** Filled in by hand. */
const UNKNOWN = '.'.repeat(40)

/** A row without a value is a heading of those below it. */
type Row = [number: string, label: string, value?: string]

function rowsOf(student: Source): Row[] {
  const person = normalizeStudentIdentity(student)
  const read = reader(student)
  const religion = AGAMA_OPTIONS.find(({ value }) => value === read('agama'))
  const hasGuardian = person.namaWali !== '-'
  const address = (street: string | undefined, ...suffixes: string[]) => {
    const part = (name: string) => read(...suffixes.map((suffix) => name + suffix))
    const parts = ['dusun', 'rt', 'rw', 'kelurahan', 'kecamatan', 'kabupaten'].map(part)
    return formatAlamatDuaBaris(street, ...(parts as []))
  }
  // The village and district of a student who lodges elsewhere are not the parents'.
  const [own, parental] = [student.alamat, student.alamat_ortu].map((street) => known(street).toLowerCase())
  const isAtHome = !parental || parental === own
  return [
    ['1.', 'Nama Peserta Didik Lengkap', orDash(person.nama).toUpperCase()],
    ['2.', 'Nomor Induk Siswa / NISN', `${person.nis} / ${person.nisn}`],
    ['3.', 'Tempat Tanggal Lahir', person.ttlFormatted],
    // The identity view guesses these two, which an official paper must not.
    ['4.', 'Jenis Kelamin', read('jenis_kelamin') ? person.jenisKelaminLabel : '-'],
    ['5.', 'Agama / Kepercayaan', religion?.label ?? orDash(read('agama'))],
    ['6.', 'Status dalam Keluarga', read('status_dalam_keluarga') ?? 'Anak Kandung'],
    ['7.', 'Anak ke', formatAngkaTerbilang(read('anak_ke'))],
    ['8.', 'Alamat Peserta Didik', address(read('alamat'), '')],
    ['9.', 'Nomor Telepon Rumah', read('no_telepon') ?? person.kontakOrtu],
    ['10.', 'Sekolah Asal', person.sekolahAsal],
    ['11.', 'Diterima di sekolah ini'],
    ['', 'Di kelas', read('kelas_awal') || UNKNOWN],
    ['', 'Pada tanggal', orDash(person.tanggalMasuk)],
    ['12.', 'Nama Orang Tua'],
    ['', 'a. Ayah', person.namaAyah],
    ['', 'b. Ibu', person.namaIbu],
    ['13.', 'Alamat Orang Tua', address(read('alamat_ortu', 'alamat'), '_ortu', ...(isAtHome ? [''] : []))],
    ['', 'Nomor Telepon Rumah', read('no_telepon_ortu') ?? person.kontakOrtu],
    ['14.', 'Pekerjaan Orang Tua'],
    ['', 'a. Ayah', person.pekerjaanAyah],
    ['', 'b. Ibu', person.pekerjaanIbu],
    ['15.', 'Nama Wali Peserta Didik', person.namaWali],
    [
      '16.',
      'Alamat Wali Peserta Didik',
      hasGuardian ? address(read('alamat_wali', 'alamat_ortu', 'alamat'), '_wali') : '-',
    ],
    ['', 'Nomor Telepon Rumah', hasGuardian ? (read('no_telepon_wali') ?? person.noHpWali) : '-'],
    ['17.', 'Pekerjaan Wali Peserta Didik', person.pekerjaanWali],
  ]
}

const [TABLE_TOP, LOWEST_BLOCK] = [20, 252]

/** Long addresses take their room from between the rows first, then from the letters. */
function tableSize(doc: PdfDocument, rows: Row[]) {
  for (let size = 12; ; size -= 0.5) {
    const lines = rows.reduce(
      (sum, [, , value], place) => sum + countLines(doc, String(value ?? ''), 95.4, size, !place),
      0,
    )
    const padding = (LOWEST_BLOCK - 4 - TABLE_TOP - lines * lineHeight(size)) / rows.length / 2
    if (padding >= 0.8 || size <= 7) return { size, padding: Math.max(0, Math.min(1.8, padding)) }
  }
}

/** Draws in the document's current font. */
export function renderOfficialBiodataPage(
  doc: PdfDocument,
  student: Source,
  school: RaporSchool,
  photo: string | null,
) {
  text(doc, 'KETERANGAN TENTANG DIRI PESERTA DIDIK', 105, 15, { size: 16, bold: true, align: 'center' })
  const rows = rowsOf(student)
  const { size, padding } = tableSize(doc, rows)
  const { endY } = table(doc, {
    startY: TABLE_TOP,
    theme: 'plain',
    margin: { left: 16, right: 16, bottom: 5 },
    body: rows.map(([number, label, value], place) => [
      number,
      label,
      value === undefined ? '' : ':',
      { content: value ?? '', styles: { fontStyle: place ? 'normal' : 'bold' } },
    ]),
    styles: { fontSize: size, lineWidth: 0, cellPadding: { vertical: padding, horizontal: 0.8 } },
    columnStyles: {
      0: { cellWidth: 8 },
      1: { cellWidth: 69 },
      2: { cellWidth: 4, halign: 'center' },
      3: { cellWidth: 97 },
    },
  })

  const y = Math.min(endY + 4, LOWEST_BLOCK)
  doc.setDrawColor(0).setLineWidth(0.4).rect(62, y, 28, 36)
  const complaint = '[renderOfficialBiodataPage] Gagal menyematkan foto siswa ke PDF:'
  if (!image(doc, photo, { x: 62.3, y: y + 0.3, width: 27.4, height: 35.4 }, complaint)) {
    text(doc, 'Pas Foto\n3x4', 76, y + 16, { size: 10, align: 'center', step: 6 })
  }

  const { place, principal } = issuerOf(school)
  const date = longDate(biodataDayOf(school.settings, reader(student)('tanggal_masuk')))
  text(doc, `${place}, ${date}\nKepala Sekolah`, 125, y + 5, { size: 10, step: 5 })
  signerName(doc, principal.nama, 125, y + 30, { size: 10, underline: [0.8, 0.35] })
  text(doc, nipLine(principal.nip), 125, y + 35)
}
