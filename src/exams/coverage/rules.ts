// One grade's classes against its subjects: whether whoever teaches each pair has questions for it.
import { naturalCompare } from '@/core/order'
import { getServerOrigin } from '@/core/server'
import {
  bankMatchesJurusan,
  bankMatchesMapelTingkat,
  isBankContributor,
  type TeachingRow,
} from '@/exams/bank-duties/rules'
import { inferBankTingkat, parseTingkatNumber, toRomanTingkat } from '@/exams/exam-kinds/rules'
import type { BankSoal, NudgeHistory } from '@/exams/rules'

/**
 * As computed below, `bankSoal` is set only on a COVERED cell, and a NOT_APPLICABLE cell has no
 * teacher, phone or reminder target.
 */
export type MatrixCell = {
  status: 'COVERED' | 'MISSING' | 'NOT_APPLICABLE'
  mapelId: string
  mapelName: string
  kelasId: string
  kelasName: string
  tingkat: number
  jurusanKode?: string
  bankSoal?: BankSoal
  guruPengampu?: string
  guruPengampuId?: string
  guruPengampuPhone?: string
  /** Under which a reminder is recorded. */
  targetId?: string
}

/**
 * Derived from the function, so a field changed in its result reaches the message builders through
 * the type checker.
 */
export type ClassSubjectMatrixResult = ReturnType<typeof computeClassSubjectMatrix>

/** What anybody may know of the active event's questions: counts, and whom to remind. */
export type PublicMatrix = {
  event?: { id?: string; nama_event?: string; target_tingkat?: number[] } | null
  sekolah?: { id?: string; nama_sekolah?: string } | null
  guruMapel: TeachingRow[]
  bankSoal: BankSoal[]
  guruPhoneMap: Record<string, string>
  nudgeHistory: NudgeHistory
}

type Sources = {
  rawGuruMapel: TeachingRow[]
  bankList: BankSoal[]
  tingkat: number
  guruPhoneMap?: Record<string, string>
}
/**
 * `jurusanId` serves only to match majors. It may be missing, and then the codes are compared
 * instead.
 */
type Column = { kelasId: string; kelasName: string; jurusanKode?: string; jurusanId?: string | null }

const subjectOf = (row: TeachingRow) => row.Mapel?.nama_mapel || 'Mata Pelajaran'
const upper = (text?: string | null) => (text ?? '').toUpperCase().trim()
/**
 * Zero, null and words such as `XI` all become undefined, so that the callers' `??` chains move on
 * to the next source.
 */
const numberIn = (grade: unknown) => Number(grade) || undefined
/**
 * Only the first grade word in the text counts: in `X TKJ 10` that is `X`, and the class's running
 * number 10 is not reached.
 */
const gradeWordIn = (text: unknown) => parseTingkatNumber(/\b(XII|XI|X|1[0-2])\b/i.exec(String(text))?.[0])

/**
 * A numeric grade wins, then the grade word in the class name, then a Roman XI or XII from the
 * record. Whatever is still undecided counts as grade 10, a plain `X` included.
 */
function gradeOfClass({ Kelas, Mapel }: TeachingRow) {
  const given = Kelas?.tingkat ?? Mapel?.tingkat
  return numberIn(given) ?? gradeWordIn(Kelas?.nama_kelas) ?? { XI: 11, XII: 12 }[String(given)] ?? 10
}

/**
 * A grade on the subject itself outranks its name. Specialised subjects start at grade 11: asked
 * for 10 they give 11 and drop out, while asked for 12 they give 12 and stay. A name without any
 * hint takes the wanted grade, so it fits whichever grade is being viewed.
 */
function gradeOfSubject(row: TeachingRow, wanted: number) {
  const name = upper(subjectOf(row))
  const given = numberIn(row.Mapel?.tingkat) ?? gradeWordIn(row.Mapel?.tingkat)
  if (given) return given
  if (/DDPK|DASAR|FASE E/.test(name)) return 10
  return /KONSENTRASI|FASE F|^(KK|MPP) /.test(name) ? Math.max(wanted, 11) : wanted
}

/** Whether an assignment that names no class is meant for this one. */
function reaches(row: TeachingRow, { jurusanId, jurusanKode }: Column) {
  const [code, own] = [upper(row.Jurusan?.kode || row.Jurusan?.singkatan), upper(jurusanKode)]
  // Ids decide when both sides have one, and codes only after that. Failing both, the class's code
  // must occur in the subject's name, or the row must name no major at all. A row whose major
  // cannot be compared is therefore not spread over every class.
  if (row.jurusan_id && jurusanId) return row.jurusan_id === jurusanId
  if (code && own) return code === own
  return (!!own && upper(subjectOf(row)).includes(own)) || (!row.jurusan_id && !code)
}

/**
 * Collects the classes, the subjects and the one teaching row that answers for each pair. Subjects
 * are recorded only through `pair`, so one that reaches no class of this grade gets no row in the
 * matrix.
 */
function pairsOf({ rawGuruMapel, tingkat }: Sources) {
  // Rows without a subject id are dropped here, which is what lets `pair` assert that `mapel_id`
  // is present.
  const examined = rawGuruMapel.filter((row) => row.mapel_id && !/bimbingan|konseling|bk/i.test(subjectOf(row)))
  const columns = new Map<string, Column>()
  const subjects = new Map<string, { mapelId: string; mapelName: string; mapelKode?: string | null }>()
  const teachers = new Map<string, TeachingRow>()
  function pair(row: TeachingRow, kelasId: string) {
    const mapelId = row.mapel_id!
    if (!subjects.has(mapelId))
      subjects.set(mapelId, { mapelId, mapelName: subjectOf(row), mapelKode: row.Mapel?.kode_mapel })
    // The first row for a pair keeps it, so a second teacher of the same subject and class does
    // not replace the first.
    if (!teachers.has(`${mapelId}_${kelasId}`)) teachers.set(`${mapelId}_${kelasId}`, row)
  }

  // Rows that name a class must go first. They create the columns that the second loop spreads
  // over, and they claim their pairs before a general assignment can.
  for (const row of examined) {
    const { kelas_id: kelasId, Kelas, Jurusan } = row
    if (!kelasId || gradeOfClass(row) !== tingkat) continue
    const kelasName = Kelas?.nama_kelas || 'Kelas'
    // Without a recorded major, the second word of the class name serves: `X TKJ 10` gives `TKJ`.
    // A name of one word gives an empty code.
    const jurusanKode = Jurusan?.kode || Jurusan?.singkatan || Kelas?.Jurusan?.kode || upper(kelasName.split(/\s+/)[1])
    if (!columns.has(kelasId)) columns.set(kelasId, { kelasId, kelasName, jurusanKode, jurusanId: Kelas?.jurusan_id })
    pair(row, kelasId)
  }
  // Assignments without a class fill in the pairs still free, and only in columns found above.
  // They never add a class of their own.
  for (const row of examined.filter((one) => !one.kelas_id && gradeOfSubject(one, tingkat) === tingkat)) {
    for (const column of columns.values()) if (reaches(row, column)) pair(row, column.kelasId)
  }
  return {
    columns: [...columns.values()].sort((a, b) => naturalCompare(a.kelasName, b.kelasName)),
    subjects: [...subjects.values()].sort((a, b) => naturalCompare(a.mapelName, b.mapelName)),
    teachers,
  }
}

function tally(cells: MatrixCell[]) {
  // Cells that nobody teaches count neither for nor against. With nothing required the percentage
  // is 100, which also avoids dividing by zero; 1 of 6 gives 17.
  const required = cells.filter(({ status }) => status !== 'NOT_APPLICABLE').length
  const covered = cells.filter(({ status }) => status === 'COVERED').length
  return { required, covered, percentage: required ? Math.round((covered * 100) / required) : 100 }
}

/**
 * Crosses every subject with every class of the grade, then tallies the same cells by class, by
 * subject and overall, so the three views cannot disagree.
 */
export function computeClassSubjectMatrix(sources: Sources) {
  const { bankList, tingkat, guruPhoneMap = {} } = sources
  const { columns, subjects, teachers } = pairsOf(sources)
  // Narrows the banks once, before the cells are made: empty ones go, as do those of another
  // grade. A bank whose grade cannot be inferred passes the last check.
  const filled = bankList.filter(
    (bank) =>
      bank.jumlah_soal > 0 &&
      bankMatchesMapelTingkat(bank, bank.mapel_id, tingkat) &&
      (inferBankTingkat(bank) ?? tingkat) === tingkat,
  )

  const cells = subjects.flatMap(({ mapelId, mapelName }) =>
    columns.map(({ jurusanId, ...column }): MatrixCell => {
      const place = { mapelId, mapelName, ...column, tingkat }
      const row = teachers.get(`${mapelId}_${column.kelasId}`)
      if (!row) return { status: 'NOT_APPLICABLE', ...place }
      const guruId = row.guru_id || undefined
      const fitting = filled.filter(
        (bank) => bank.mapel_id === mapelId && bankMatchesJurusan(bank, jurusanId, column.jurusanKode),
      )
      // The teacher's own bank is preferred. One the teacher merely contributes to is the second
      // choice, and a fitting bank by somebody else leaves the cell MISSING.
      const bankSoal =
        fitting.find((bank) => bank.guru_id === guruId) ?? fitting.find((bank) => isBankContributor({ bank, guruId }))
      // The reminder target leaves out the class: a teacher with the same subject in two classes
      // of grade 10 has one target for both, such as `ani_Matematika_10`. Without a teacher's id
      // there is neither phone nor target.
      return {
        status: bankSoal ? 'COVERED' : 'MISSING',
        ...place,
        bankSoal,
        guruPengampu: row.Guru?.nama_guru || 'Guru Pengampu',
        guruPengampuId: guruId,
        guruPengampuPhone: guruId && guruPhoneMap[guruId],
        targetId: guruId && `${guruId}_${mapelId}_${tingkat}`,
      }
    }),
  )
  const { required, covered, percentage } = tally(cells)
  // `cellMap` uses the same subject and class key as the teachers' map, and holds the
  // NOT_APPLICABLE cells too.
  return {
    tingkat,
    classes: columns.map((column) => ({
      ...column,
      ...tally(cells.filter(({ kelasId }) => kelasId === column.kelasId)),
    })),
    subjects: subjects.map((subject) => ({
      ...subject,
      ...tally(cells.filter(({ mapelId }) => mapelId === subject.mapelId)),
    })),
    cellMap: Object.fromEntries(cells.map((cell) => [`${cell.mapelId}_${cell.kelasId}`, cell])),
    totalCellsRequired: required,
    totalCellsCovered: covered,
    totalCellsMissing: required - covered,
    overallPercentage: percentage,
  }
}

type Occasion = { school?: string; event?: string }

/**
 * The path must stay equal to the one registered in this folder's routes, or the links sent in
 * messages lead nowhere.
 */
export const matrixLinkOf = (tingkat: number) => `${getServerOrigin()}/cbt/public-matrix?tingkat=${tingkat}`

/**
 * Grade 10 reads `Tingkat X (Kelas 10)`.
 */
const gradeLabel = (tingkat: number) => `Tingkat ${toRomanTingkat(tingkat)} (Kelas ${tingkat})`

/** For the teachers' WhatsApp group. */
export const matrixGroupText = (matrix: ClassSubjectMatrixResult, { school, event }: Occasion, unit = 'slot') =>
  [
    '📢 *MATRIKS KESIAPAN BANK SOAL CBT*',
    `🏛️ *${school || 'Sekolah'}*`,
    `📝 *${event || 'Asesmen CBT'}*`,
    '',
    `📊 *Progres ${gradeLabel(matrix.tingkat)}:*`,
    `- Terisi: *${matrix.totalCellsCovered}* dari *${matrix.totalCellsRequired}* ${unit} (${matrix.overallPercentage}%)`,
    `- Rombel: *${matrix.classes.length} Kelas*`,
    `- Mata Pelajaran: *${matrix.subjects.length} Mapel*`,
    '',
    'Bapak/Ibu Guru dapat memeriksa status kesiapan butir soal dan kelengkapan mapel rombel masing-masing melalui tautan resmi Meja Panitia:',
    `👉 ${matrixLinkOf(matrix.tingkat)}`,
    '',
    '_Mohon kerja samanya untuk melengkapi butir soal sebelum batas waktu penjadwalan._',
    '— *Panitia Pelaksana CBT*',
  ].join('\n')

/**
 * Cells with a teaching row already carry a name or a general title, so the fallback serves cells
 * without one.
 */
export const teacherOf = (cell: MatrixCell) => cell.guruPengampu || 'Bapak/Ibu Guru'

/**
 * The wording says that no bank exists yet, but the status is not checked here: pass a MISSING
 * cell.
 */
export const deskReminderOf = (cell: MatrixCell, sender: string) =>
  [
    `Halo Bapak/Ibu ${teacherOf(cell)},`,
    '',
    `Mengingatkan persiapan Asesmen Ujian CBT untuk mata pelajaran *${cell.mapelName}* di rombel *${cell.kelasName}* (Tingkat ${toRomanTingkat(cell.tingkat)}) yang saat ini belum memiliki bank soal di sistem meja panitia.`,
    'Mohon kesediaannya untuk segera menyiapkan dan mengunggah naskah butir soal agar proses penjadwalan ujian dapat berjalan lancar.',
    '',
    'Terima kasih atas kerja samanya.',
    `— Panitia CBT (${sender})`,
  ].join('\n')

/**
 * Unlike the desk's reminder, this one names the event and school and carries a link. The caller
 * supplies the address, and missing names fall back to general words.
 */
export const publicReminderOf = (cell: MatrixCell, { school, event }: Occasion, address: string) =>
  [
    `Halo Bapak/Ibu ${teacherOf(cell)},`,
    '',
    `Mengingatkan persiapan ${event || 'Asesmen CBT'} di ${school || 'Sekolah'} untuk mata pelajaran *${cell.mapelName}* di rombel *${cell.kelasName}* (${gradeLabel(cell.tingkat)}) yang saat ini belum memiliki bank soal di meja panitia.`,
    '',
    'Mohon kesediaannya untuk segera menyiapkan dan mengunggah butir soal agar proses verifikasi dan pencetakan jadwal ujian dapat berjalan tepat waktu.',
    '',
    'Progres kesiapan bank soal dapat dipantau bersama di:',
    address,
    '',
    'Terima kasih atas kerja samanya.',
    '— Panitia Pelaksana CBT',
  ].join('\n')
