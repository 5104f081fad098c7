import type { Kelas } from '@/academic/classes/rules'
import type { StrukturUnit } from '@/academic/organisation/rules'
import { isSame } from '@/core/edits'
import { getTenantToday } from '@/core/time'
import { isSentSummons, type SuratKeluar } from '@/office/rules'
import type { PdfClass, PdfPeriod } from '@/print/pdf/headings'
import type { CetakBerkasRequest, LetterDetails, PrintedForm } from '@/print/pdf/request'
import type { Siswa } from '@/students/rules'
import type { Guru } from '@/teachers/rules'

export { readLetter } from './registeredLetters'

/** One document that a print centre offers. */
export type DocumentOption = {
  /** The print type. */
  value: string
  label: string
  /** Made for one class, a grade or the whole school: nothing can be drawn before that is chosen. */
  requireClass?: boolean
  /** Knows one class or the whole school, but no grades. */
  noGrades?: boolean
  /** The first month that it tells of, where that is not today's state: there were classes that have been closed since. */
  tellsFrom?: (chosenMonth: string) => string
}

/** The papers that the school office prepares for its classes. */
export const academicDocuments: DocumentOption[] = [
  { value: 'attendance', label: '1. DAFTAR HADIR HARIAN SISWA', requireClass: true },
  { value: 'journal', label: '2. Buku Jurnal KBM Kelas (Kosong)', requireClass: true },
  { value: 'roster', label: '3. Daftar Kelas & Lembar Nilai', requireClass: true },
  { value: 'sk_load', label: '4. Lampiran SK Beban Mengajar' },
]

/** What the user has chosen. */
export type Choices = {
  selectedPrintType: string
  /** A class id, `all`, or `all_tingkat_11`. */
  selectedClassId: string
  selectedStudentId: string
  /** A teacher id or `all`. */
  selectedGuruId: string
  eventDetails: LetterDetails
  includeSchoolLogo: boolean
}

type Setters = { [Choice in keyof Choices as `set${Capitalize<Choice>}`]: (value: Choices[Choice]) => void }

/** What a print centre's form gets to work with. */
export type FormProps = Choices &
  Setters & {
    docOptions: DocumentOption[]
    classes: Kelas[]
    loadingClasses: boolean
    students: Siswa[]
    loadingStudents: boolean
    gurus: Guru[]
    loadingGurus: boolean
  }

/** What a document is made of. It stays with the PDF, which is named and registered by it. */
export type GenerationRequest = Choices &
  Pick<CetakBerkasRequest, 'sekolah' | 'tenantInfo' | 'logoDaerahBase64' | 'logoSekolahBase64'> & {
    classes: Kelas[]
    students: Siswa[]
    gurus: Guru[]
    strukturList: StrukturUnit[]
    /** The register's, by class: a letter that has left the screen has one. */
    letterNumbers?: Record<string, string>
    checklistData: PrepChecklist | null
    /** What of all this could not be read. */
    missing: string[]
    /** A page may stay open overnight: what bears a date, or a month and year that nobody chose, is then made anew. */
    madeOn?: string
  }

export type GenerationOptions = {
  /** Ends a document that nobody waits for any more. */
  signal: AbortSignal
  onProgress: (done: number, total: number) => void
  /** Tells what each class's letter is made of: a class without one has no letter. */
  onLetter?: (classId: string, letter: PrintedForm) => void
  /** Tells what could not be read; the document is made without it, and the user is warned. */
  onMissing: (name: string) => void
}

export type PdfGenerator = (request: GenerationRequest, options: GenerationOptions) => Promise<Blob>

/** How far the school is with its records, and which year and semester it is in. */
export type PrepChecklist = PdfPeriod & {
  current_year?: { id: string; tahun?: string | null } | null
  current_semester?: { id: string; nama_semester?: string | null } | null
  items?: ChecklistItem[] | null
}

/** Only the key is always there. */
export type ChecklistItem = { key: string; label?: string | null; is_ready?: boolean | null; detail?: string | null }

/** The classes that a class choice stands for, in the order of the list. */
export function chosenClasses<Row extends PdfClass>(classes: Row[], choice: string): Row[] {
  if (choice === 'all') return classes
  const grade = choice.match(/^all_tingkat_(.+)$/)?.[1]
  return classes.filter(({ id, tingkat }) => (grade ? Number(tingkat) === Number(grade) : String(id) === choice))
}

/** The grades that have classes. */
export const gradesIn = (classes: Pick<Kelas, 'tingkat'>[]) =>
  [...new Set(classes.map(({ tingkat }) => tingkat))].filter((grade) => grade > 0).sort((a, b) => a - b)

export function printFileName(module: string, request: GenerationRequest) {
  const { selectedPrintType, selectedClassId, selectedGuruId, classes, gurus } = request
  // The class office has a class list under the same code.
  if (selectedPrintType === 'roster' && module !== 'academic') {
    const kelas = classes.find(({ id }) => id === selectedClassId)
    return `Jadwal KBM Kelas ${kelas?.nama_kelas || 'Seluruh Kelas'}.pdf`
  }
  if (selectedPrintType === 'roster_teacher') {
    const guru = gurus.find(({ id }) => id === selectedGuruId)
    return `Jadwal Mengajar Guru ${guru?.nama_guru || 'Seluruh Guru'}.pdf`
  }
  if (selectedPrintType === 'calendar') return 'Kalender Akademik Sekolah.pdf'
  return `${module}_cetak_berkas_${selectedPrintType}.pdf`
}

type Letter = Pick<SuratKeluar, 'tujuan_surat' | 'kategori_surat'> & { title: (agenda?: string | null) => string }

const parents = 'Orang Tua / Wali Siswa'

/** The letters among the documents: none leaves the screen before the register of outgoing letters has numbered it. */
const letters = {
  letter_summons: {
    title: (agenda) => `Surat Panggilan Orang Tua: ${agenda || 'Klarifikasi & Pembinaan'}`,
    tujuan_surat: parents,
    kategori_surat: 'Panggilan',
  },
  letter_bk_call: {
    title: (agenda) => `Surat Panggilan Konseling BK: ${agenda || 'Layanan BK'}`,
    tujuan_surat: parents,
    kategori_surat: 'Panggilan',
  },
  pkl_intro: {
    title: () => 'Surat Pengantar Praktik Kerja Lapangan (PKL)',
    tujuan_surat: 'Pimpinan / HRD DUDI Mitra',
    kategori_surat: 'Dinas',
  },
  attendance_warning: {
    title: () => 'Surat Peringatan Ketidakhadiran Siswa (SP)',
    tujuan_surat: parents,
    kategori_surat: 'Peringatan',
  },
} satisfies Record<string, Letter>

export type PrintLetterType = keyof typeof letters

export const isLetter = (printType: string): printType is PrintLetterType => printType in letters

const numberWith = (module: string, count: string) =>
  `800 / ${count} / ${module.toUpperCase()} / ${getTenantToday().slice(0, 4)}`

/** Asks the register for its next number, which it puts in place of "OUT". */
export const nextNumber = (module: string) => numberWith(module, 'OUT')

/** What a letter bears until the register has given it a number. */
export const openNumber = (module: string) => numberWith(module, '.....')

/** What was typed and taken back is not said: with it, the same letter would pass for another one. */
export function numbered(module: string, printType: string, details: LetterDetails): LetterDetails {
  const said: LetterDetails = Object.fromEntries(Object.entries(details).filter(([, value]) => value?.trim()))
  return isLetter(printType) ? { ...said, nomorSurat: said.nomorSurat?.trim() || openNumber(module) } : said
}

export const hasOwnNumber = (module: string, { eventDetails: { nomorSurat } }: GenerationRequest) =>
  !!nomorSurat && nomorSurat !== openNumber(module)

/** A letter of one class, or of whatever else `id` names. */
export type LetterEntry = { id: string; letter: SuratKeluar }

/** The register's entries for what is printed: one for each letter, mostly a class's. The register prints them again from these very words. */
export function letterEntries(
  module: string,
  request: GenerationRequest,
  forms?: Record<string, PrintedForm>,
): LetterEntry[] {
  const { selectedPrintType, selectedClassId, selectedStudentId, eventDetails, classes } = request
  if (!isLetter(selectedPrintType)) return []
  const { title, ...letter } = letters[selectedPrintType]
  const agenda = eventDetails.agendaPertemuan
  const drawn = forms
    ? Object.entries(forms).map(([id, { kelas }]) => ({ id, nama_kelas: kelas?.nama_kelas }))
    : chosenClasses(classes, selectedClassId)
  return drawn.map(({ id, nama_kelas }) => ({
    id,
    letter: {
      nomor_surat: hasOwnNumber(module, request) ? eventDetails.nomorSurat! : nextNumber(module),
      judul: selectedStudentId ? title(agenda) : `${title(agenda)} - ${nama_kelas}`,
      tanggal_surat: getTenantToday(),
      isi_ringkas: `Digenerasikan dari modul Cetak Berkas (${module}). Agenda: ${agenda || '-'}`,
      ...letter,
      ...(selectedStudentId && { siswa_id: selectedStudentId }),
      ...(forms?.[id] && { dokumen: { jenis: 'cetak_berkas' as const, isi: forms[id] } }),
    },
  }))
}

/** The counsellors' summons is entered when it is sent, in words of its own. Its number and student tell it. */
export const isItsSummons = (entry: SuratKeluar, letter: SuratKeluar) =>
  isSentSummons(entry) && entry.siswa_id === letter.siswa_id && entry.nomor_surat === letter.nomor_surat

/** Its words without the signer's name, which is settled when the letter is signed. */
const wordsOf = ({ dokumen }: SuratKeluar) => dokumen && { ...dokumen, isi: { ...dokumen.isi, principal: undefined } }

/** A number of its own names one letter. Where the register counted, the day and all that it says tell letters apart. */
export const isSameLetter = (entry: SuratKeluar, letter: SuratKeluar) =>
  (!entry.dokumen || isSame(wordsOf(entry), wordsOf(letter))) &&
  (['kategori_surat', 'siswa_id', 'judul', 'isi_ringkas'] as const).every(
    (field) => (entry[field] || '') === (letter[field] || ''),
  ) &&
  (letter.nomor_surat.includes(' / OUT / ')
    ? entry.tanggal_surat.startsWith(letter.tanggal_surat)
    : entry.nomor_surat === letter.nomor_surat)
