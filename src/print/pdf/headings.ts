import { isVocational } from '@/academic/rules'
import { formatTenantDateTime } from '@/core/dates'
import { useAuthStore } from '@/core/session'
import { getTenantToday } from '@/core/time'
import { NO_TOWN, townOf } from '@/print/letterhead/town'

import { text, type PdfDocument } from './writer'

/** A class as it is listed; rooms and other groups that a document is printed for come in the same shape. */
export type PdfClass = {
  id?: string | number | null
  nama_kelas?: string | null
  tingkat?: string | number | null
  Jurusan?: { nama?: string | null; nama_jurusan?: string | null } | null
  jurusan_nama?: string | null
  jurusan?: unknown
  WaliKelas?: { Guru?: { nama_guru?: string | null; nip?: string | null } | null }[] | null
}

/** Of the readiness checklist: which year and semester the school is in. */
export type PdfPeriod = {
  current_year?: { id?: string | null; tahun?: string | null } | null
  current_semester?: { nama_semester?: string | null } | null
}

/** In this order: the first that the class name contains. */
const programmes: [marks: string[], name: string][] = [
  [['TM', 'TP', 'MESIN'], 'Teknik Pemesinan'],
  [['TJKT', 'TKJ', 'KOMPUTER', 'JARINGAN'], 'Teknik Komputer dan Jaringan'],
  [['TKR', 'KENDARAAN'], 'Teknik Kendaraan Ringan'],
  [['TSM', 'SEPEDA MOTOR'], 'Teknik Sepeda Motor'],
  [['TOI', 'OTOMASI'], 'Teknik Otomasi Industri'],
  [['TAV', 'AUDIO VIDEO'], 'Teknik Audio Video'],
  [['TE', 'ELEKTRONIKA'], 'Teknik Elektronika'],
  [['AKL', 'AKUNTANSI'], 'Akuntansi dan Keuangan Lembaga'],
  [['KUL', 'KULINER', 'TATA BOGA'], 'Kuliner'],
  [['PHT', 'PERHOTELAN'], 'Perhotelan'],
  [['DPIB', 'BANGUNAN'], 'Desain Pemodelan dan Informasi Bangunan'],
  [['RPL', 'PERANGKAT LUNAK'], 'Rekayasa Perangkat Lunak'],
]

// A grade may be written `XI`.
const hasTrades = (kelas: PdfClass | null | undefined) =>
  isVocational(useAuthStore.getState().user?.tenant?.jenjang || 'SMK') && !(Number(kelas?.tingkat || 10) < 10)

export function resolveProgramKeahlianName(kelas: PdfClass | null | undefined): string {
  const { Jurusan, jurusan_nama, jurusan } = kelas ?? {}
  const major = Jurusan?.nama || Jurusan?.nama_jurusan || jurusan_nama || jurusan
  const recorded = typeof major === 'string' ? major.trim() : ''
  const className = (kelas?.nama_kelas ?? '').toUpperCase()
  const isNamed = (marks: string[]) => marks.some((mark) => className.includes(mark))
  // Many schools have this one recorded for classes of other programmes.
  const isTrusted = recorded.toLowerCase() !== 'teknik elektronika' || isNamed(['TE', 'ELEKTRONIKA'])
  if (recorded && isTrusted) return recorded
  // Other schools have none, whatever their classes are called.
  if (!hasTrades(kelas)) return recorded || '-'
  return programmes.find(([marks]) => isNamed(marks))?.[1] ?? (recorded || '-')
}

/** `2025/2026`, for today or for a date that begins with year and month. */
export function resolveSchoolYearLabel(date?: string | null): string {
  const today = getTenantToday()
  const [, year, month] = /^(\d{4})-(\d{1,2})(?!\d)/.exec(date || today) ?? []
  const first = year ? Number(year) - (Number(month) >= 7 ? 0 : 1) : Number(today.slice(0, 4)) - 1
  return `${first}/${first + 1}`
}

/** Where the school's documents are signed: in its town, or where that is written in by hand. */
export const signingCity = (...schools: Parameters<typeof townOf>) => townOf(...schools) || NO_TOWN

type Schools = { sekolah?: object | null; tenantInfo?: object | null }

/** `Bandung, 22 Desember 2025`, for today or for the day on which a document was signed. */
export const signingPlaceAndDate = ({ sekolah, tenantInfo }: Schools, date?: string | null) =>
  `${signingCity(sekolah, tenantInfo)}, ${formatTenantDateTime(date || new Date())}`

/** Two bold lines on whom a document is about: its programme and class, or what a school without trades has of them. */
export function drawClassFacts(doc: PdfDocument, kelas: PdfClass | null | undefined, y: number, unnamed: string) {
  const [programme, name] = [resolveProgramKeahlianName(kelas), kelas?.nama_kelas || unnamed]
  const facts = hasTrades(kelas)
    ? { 'Program Keahlian': programme, 'Tingkat/Konsentrasi Keahlian': name }
    : { Kelas: name, ...(programme !== '-' && { Jurusan: programme }) }
  const bold = { size: 8.5, bold: true }
  Object.entries(facts).forEach(([label, value], line) => {
    text(doc, label, 15, y + 4 * line, bold)
    text(doc, `: ${value}`, 58, y + 4 * line, bold)
  })
}

/** Draws the title of a class's document with its school year, programme and class, and returns the y below. */
export function drawClassDocumentHeading(
  doc: PdfDocument,
  title: string,
  kelas: PdfClass | null | undefined,
  y: number,
  pageWidth: number,
  checklistData?: PdfPeriod | null,
  subtitle?: string,
  date?: string,
): number {
  const middle = pageWidth / 2
  const year = checklistData?.current_year?.tahun || resolveSchoolYearLabel(date)
  text(doc, title.toUpperCase(), middle, y + 6, { size: 11, bold: true, align: 'center' })

  let below = y + 10
  if (subtitle) {
    text(doc, subtitle.toUpperCase(), middle, below, { size: 9.5, bold: true, align: 'center' })
    below += 4
  }
  // A semester names its year itself.
  if (subtitle?.toUpperCase().includes('SEMESTER')) below -= 4
  else text(doc, `TAHUN PELAJARAN ${year}`, middle, below, { size: 9.5, bold: true, align: 'center' })

  drawClassFacts(doc, kelas, below + 6, 'Kelas')
  return below + 15
}
