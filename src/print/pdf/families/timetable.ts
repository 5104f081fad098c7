/*
 * Prints weekly timetables, one page for each class or teacher, and a separate sample calendar of
 * six months. For the timetables, the lessons are first sorted into named groups, then each group
 * gets a letterhead, a week table and a signature. Within the table a weekday is split into lines,
 * a line into cells that may span several hours, and a cell gets its label, its teacher or class,
 * and its time. The request travels along all the way, because labels and times are looked up in
 * it.
 */
import { cellNamesAmong } from '@/academic/subjects/rules'
import { ALL_DAY_CODES } from '@/core/dates'
import { groupBy } from '@/core/groups'
import { signingPlaceAndDate } from '@/print/pdf/headings'
import { drawPdfKopSurat } from '@/print/pdf/letterhead'
import type { Principal } from '@/print/pdf/principal'
import type { CetakBerkasRequest, DrawDocument, Id, PdfLesson } from '@/print/pdf/request'
import {
  pageSize,
  signerForms,
  signers,
  table,
  tableGap,
  text,
  type PdfCell,
  type PdfDocument,
} from '@/print/pdf/writer'
import { isKnownTime, lanesOf, slotOfClass } from '@/schedule/rules'

const weekend = ['SABTU', 'MINGGU']
/**
 * Slots run from 0 to 12, so the cells of a line cover 13 columns after the day, and a lesson with
 * a higher slot is not drawn. The usual times below hold one entry for each slot and have to grow
 * along with this number.
 */
const lastSlot = 12

/** Where neither the school's lesson hours nor the timetable tell the time. */
const usualTimes = [
  '06:30-07:00',
  '07:00-07:45',
  '07:45-08:30',
  '08:30-09:15',
  '09:35-10:20',
  '10:20-11:05',
  '11:05-11:50',
  '12:30-13:15',
  '13:15-14:00',
  '14:00-14:45',
  '14:45-15:30',
  '15:30-16:15',
  '16:15-17:00',
].map((time) => time.split('-'))

type Group = [name: string, lessons: PdfLesson[]]

/** What the cells of one week are written from. */
type Sheet = CetakBerkasRequest & { shorten: (name: string) => string }

/** Draws one page for each class or teacher, every page with its own letterhead and signature. */
export async function renderJadwalRoster(
  doc: PdfDocument,
  request: CetakBerkasRequest,
  principal: Principal,
  pause: (done: number, total: number) => Promise<void>,
) {
  const groups = request.printType === 'roster_teacher' ? teachersOf(request) : classesOf(request)
  // With no lessons to group, one empty week is printed under the name "---" instead of a bare
  // page.
  if (!groups.length) groups.push(['---', []])
  for (const [index, group] of groups.entries()) {
    // The caller gets its turn before each page and learns how many are done: with three groups 0,
    // 1 and 2 of 3.
    await pause(index, groups.length)
    // The first group is drawn on the page that is already there.
    if (index > 0) doc.addPage()
    drawWeek(doc, group, request, principal)
  }
}

/**
 * Ids may come as numbers or as strings, so 5 equals "5". Null, undefined and an empty string
 * count as the same too, which lets two hours without a teacher run on as one lesson.
 */
const isSame = (one: Id | null | undefined, other: Id | null | undefined) => String(one ?? '') === String(other ?? '')

/**
 * Any one of the three marks is enough. The null check matters because Number(null) is 0, which
 * would turn each lesson without a slot into a habituation.
 */
const isHabituation = ({ is_pembiasaan, jenis_kegiatan, slot_index }: PdfLesson) =>
  !!is_pembiasaan || jenis_kegiatan?.toUpperCase() === 'PEMBIASAAN' || (slot_index != null && Number(slot_index) === 0)

const teacherOf = ({ Guru }: PdfLesson) => Guru?.User?.full_name || Guru?.nama_guru || 'Guru Tanpa Nama'

function teachersOf({ selectedGuruId, filterData }: CetakBerkasRequest): Group[] {
  const lessons = filterData.jadwalList ?? []
  // For all teachers, lessons are grouped by id and name, and the common ones are added to each
  // group afterwards. They are kept out of the grouping, or they would form a page of their own
  // under "Guru Tanpa Nama".
  if (!selectedGuruId || selectedGuruId === 'all') {
    // What nobody teaches, such as a ceremony, stands in everybody's week.
    const isForAll = (lesson: PdfLesson) => isHabituation(lesson) && !lesson.Guru
    const groups = groupBy(
      lessons.filter((lesson) => !isForAll(lesson)),
      // Two teachers may share a name.
      (lesson) => `${lesson.guru_id ?? ''} ${teacherOf(lesson)}`,
    )
    const common = lessons.filter(isForAll)
    return [...groups.values()].map((own) => [teacherOf(own[0]!), [...own, ...common]])
  }
  const guru = filterData.gurus?.find(({ id }) => isSame(id, selectedGuruId))
  const own = lessons.filter((lesson) => isSame(lesson.guru_id, selectedGuruId) || isHabituation(lesson))
  return [[guru?.nama_guru || 'Guru', own]]
}

function classesOf({ selectedClassId, filterData }: CetakBerkasRequest): Group[] {
  const lessons = filterData.jadwalList ?? []
  const nameOf = (id: Id | null | undefined) => filterData.classes?.find((kelas) => isSame(kelas.id, id))?.nama_kelas
  // One class gets its own lessons and the habituations that name no class or "all".
  if (selectedClassId !== 'all') {
    const isForAll = ({ kelas_id }: PdfLesson) => !kelas_id || kelas_id === 'all'
    const own = lessons.filter(
      (lesson) => isSame(lesson.kelas_id, selectedClassId) || (isHabituation(lesson) && isForAll(lesson)),
    )
    return [[nameOf(selectedClassId) || 'Kelas', own]]
  }
  const taught = lessons.filter((lesson) => !isHabituation(lesson))
  const groups = groupBy(taught, ({ Kelas }) => Kelas?.nama_kelas || 'Tanpa Kelas')
  // The groups are keyed by class name, but a habituation is placed by its class id, so the id is
  // turned into a name first. It joins only a group that taught lessons have already opened.
  for (const lesson of lessons.filter(isHabituation)) groups.get(nameOf(lesson.kelas_id) ?? '')?.push(lesson)
  return [...groups]
}

function drawWeek(doc: PdfDocument, [name, lessons]: Group, request: CetakBerkasRequest, principal: Principal) {
  const { sekolah, tenantInfo, logoDaerahBase64, logoSekolahBase64, includeSchoolLogo = false } = request
  const { width, height } = pageSize(doc)
  const isTeacher = request.printType === 'roster_teacher'
  const y = drawPdfKopSurat(doc, width, sekolah, tenantInfo, logoDaerahBase64, logoSekolahBase64, includeSchoolLogo)
  // The short names are worked out from all labels on this page. They have to be made by the same
  // lessonLabel call that cellOf uses, or a label would be looked up that was never handed in.
  const sheet = {
    ...request,
    shorten: cellNamesAmong(lessons.map((lesson) => lessonLabel(lesson, activityOf(lesson, request)))),
  }
  const title = isTeacher ? 'JADWAL MENGAJAR GURU' : 'JADWAL PELAJARAN MINGGUAN KELAS'
  text(doc, title, width / 2, y + 6, { size: 11, bold: true, align: 'center' })
  const owner = `${isTeacher ? 'NAMA GURU' : 'KELAS'}: ${name.toUpperCase()}`
  text(doc, owner, width / 2, y + 11, { size: 8.5, align: 'center' })
  doc
    .setDrawColor(203, 213, 225)
    .setLineWidth(0.2)
    .line(15, y + 14, width - 15, y + 14)

  const dayOf = (lesson: PdfLesson) => lesson.hari?.trim().toUpperCase()
  // Saturday and Sunday take up room only when a lesson falls on them; the other days are listed
  // even if they are empty.
  const days = ALL_DAY_CODES.filter((day) => !weekend.includes(day) || lessons.some((lesson) => dayOf(lesson) === day))
  const slots = Array.from({ length: lastSlot }, (_, index) => `JAM ${index + 1}`)
  // The columns add up to 20 + 20 + 12 × 18.8 = 265.6, just under the 267 that a page 297 wide
  // leaves between edges of 15. The day is written only on its first line; a second line leaves
  // that cell blank.
  const { endY } = table(doc, {
    startY: y + 15,
    tableWidth: 'wrap',
    head: [['HARI', 'JAM 0\n(PEMBIASAAN)', ...slots]],
    body: days.flatMap((day) =>
      linesOf(lessons.filter((lesson) => dayOf(lesson) === day)).map((line, place) => [
        place ? '' : day,
        ...cellsOf(line, day, sheet),
      ]),
    ),
    styles: {
      fontSize: 6,
      cellPadding: { vertical: 1.5, horizontal: 0.7 },
      halign: 'center',
      valign: 'middle',
      minCellHeight: 11,
    },
    headStyles: { lineWidth: 0.2, minCellHeight: 0 },
    columnStyles: {
      0: { cellWidth: 20, fontStyle: 'bold', fillColor: [248, 250, 252] },
      1: { cellWidth: 20, fillColor: [254, 243, 199] },
      ...Object.fromEntries(slots.map((_, index) => [index + 2, { cellWidth: 18.8 }])),
    },
  })

  // The last line stands 38 mm below the table and has to stay clear of the paper's edge.
  const isFull = endY + 38 > height - 8
  // On a page 210 high the signature moves to a new page once the table ends below 164, and then
  // starts at 32.
  if (isFull) doc.addPage()
  signers(doc, (isFull ? 20 : endY) + 12, signerForms.tall, [
    {
      x: width - 65,
      above: signingPlaceAndDate({ sekolah, tenantInfo }, request.letterDate),
      role: 'Kepala Sekolah,',
      ...principal,
    },
  ])
}

/**
 * The lines of one weekday. There is a second one for what is taught beside the first: to the other group of a class that
 * is split, or by a teacher who has the same hour in the morning and in the afternoon.
 */
function linesOf(ofDay: PdfLesson[]) {
  // Only taught lessons with a slot are divided into lanes. Their slots are made numbers first,
  // since they may arrive as strings.
  const taught = ofDay.flatMap((lesson) =>
    isHabituation(lesson) || lesson.slot_index == null
      ? []
      : { ...lesson, hari: '', slot_index: Number(lesson.slot_index) },
  )
  // The empty default gives a day without lessons one line all the same, so its row still appears
  // in the table.
  const [first = [], ...beside] = lanesOf(taught)
  return [[...first, ...ofDay.filter(isHabituation)], ...beside]
}

/** The cells of one line; lessons that run on over several hours share one. */
function cellsOf(lessons: PdfLesson[], day: string, sheet: Sheet): PdfCell[] {
  // The first lesson found for a slot wins. Taught lessons stand before habituations in the first
  // line, so they take precedence where both claim the same slot.
  const bySlot = Array.from({ length: lastSlot + 1 }, (_, slot) =>
    lessons.find(({ slot_index }) => slot_index != null && Number(slot_index) === slot),
  )
  const cells: PdfCell[] = []
  // The inner loop moves the same counter on, so hours that were merged aren't visited again: one
  // lesson in slots 2, 3 and 4 becomes a cell spanning 3, and the next cell starts at 5. Spans and
  // empty cells together must fill all 13 columns, or later lessons would shift to the wrong hour.
  for (let slot = 0; slot <= lastSlot; slot++) {
    const first = bySlot[slot]
    const start = slot
    while (first && continues(first, bySlot[slot + 1])) slot++
    cells.push(first ? cellOf(first, bySlot[slot] ?? first, [start, slot], day, sheet) : '')
  }
  return cells
}

/**
 * Class, teacher, subject and kind must all agree; the times of the two hours play no part.
 */
const continues = (lesson: PdfLesson, next: PdfLesson | undefined) =>
  !!next &&
  isSame(next.kelas_id, lesson.kelas_id) &&
  isSame(next.guru_id, lesson.guru_id) &&
  isSame(next.mapel_id, lesson.mapel_id) &&
  isSame(next.jenis_kegiatan?.toUpperCase(), lesson.jenis_kegiatan?.toUpperCase())

function cellOf(first: PdfLesson, last: PdfLesson, [start, end]: [number, number], day: string, sheet: Sheet): PdfCell {
  const { Guru, Kelas, jenis_kegiatan } = first
  // Whatever stands in slot 0 is written as a habituation, even without a mark.
  const isPlain = !(first.is_pembiasaan || jenis_kegiatan === 'PEMBIASAAN' || start === 0)
  const activity = activityOf(first, sheet)
  const label = isPlain ? sheet.shorten(lessonLabel(first, activity)) : habituationLabel(first, activity)
  const time = timeOf(first, last, [start, end], day, sheet)
  const teacher = Guru?.nama_guru || Guru?.User?.full_name || 'Guru'
  const lines =
    sheet.printType === 'roster_teacher'
      ? [(Kelas?.nama_kelas || 'Kelas').toUpperCase(), label]
      : [label.toUpperCase(), teacher]
  // A habituation shows its label without teacher or class. Its colours are spread last, so they
  // replace the blue of a lesson that spans several hours.
  return {
    content: [...(isPlain ? lines : [label]), time].filter(Boolean).join('\n'),
    colSpan: end - start + 1,
    styles: {
      fontStyle: 'bold',
      ...(end > start && { fillColor: [239, 246, 255] }),
      ...(!isPlain && { fillColor: [254, 252, 232], textColor: [146, 64, 14] }),
    },
  }
}

/**
 * The kind of a lesson may be an id from the list of activities; if it is a plain word such as KBM
 * that matches no id, there is no name.
 */
const activityOf = ({ jenis_kegiatan }: PdfLesson, { filterData }: CetakBerkasRequest) =>
  filterData.jenisKegiatanList?.find(({ id }) => isSame(id, jenis_kegiatan))?.nama

/**
 * Here the entry's own name goes before the subject, while a lesson's label starts with the
 * subject.
 */
const habituationLabel = ({ nama, Mapel }: PdfLesson, activity?: string | null) =>
  withoutMarks(nama || Mapel?.nama_mapel || activity)

/**
 * The kind KBM is passed over as a label, so a lesson with nothing else to show reads "Mata
 * Pelajaran".
 */
const lessonLabel = ({ Mapel, nama_kegiatan, nama, jenis_kegiatan }: PdfLesson, activity?: string | null) =>
  withoutMarks(
    Mapel?.nama_mapel ||
      nama_kegiatan ||
      nama ||
      activity ||
      (jenis_kegiatan !== 'KBM' && jenis_kegiatan) ||
      'Mata Pelajaran',
  )

/**
 * The tag goes first so that the word after it stands at the start: "[KESISWAAN] Pembiasaan
 * Literasi" becomes "Literasi". If nothing is left, the label is "PEMBIASAAN".
 */
const withoutMarks = (label: string | null | undefined) =>
  (label ?? '')
    .replace(/^\s*\[KESISWAAN\]\s*/i, '')
    .replace(/^PEMBIASAAN\s*/i, '')
    .trim() || 'PEMBIASAAN'

function timeOf(
  first: PdfLesson,
  last: PdfLesson,
  [start, end]: [number, number],
  day: string,
  { tenantInfo, filterData }: CetakBerkasRequest,
) {
  // A merged cell runs from the start of its first hour to the end of its last, so both lessons
  // are needed.
  const own = [first.jam_mulai, last.jam_selesai]
  if (filterData.haveOwnTimes && own.every(isKnownTime)) return `(${own.join('-')})`
  const hours = tenantInfo?.shift_jam_pelajaran
  // On short days a long lesson ends with the last bell.
  const bells = Array.from({ length: first.is_pembiasaan ? 0 : end - start + 1 }, (_, index) =>
    slotOfClass(hours, first.kelas_id, day, start + index),
  ).filter((bell) => !!bell)
  // Where the school has set its lesson hours, one without a bell has no time: another shift's would run backwards.
  const isOwn = first.is_pembiasaan || !hours?.shifts?.length
  // Bells come first, then the lesson's own time, then the usual one. With none of the first two,
  // slots 2 to 3 give (07:45-09:15).
  const from = bells[0]?.start || (isOwn && (first.jam_mulai || usualTimes[start]?.[0]))
  const to = bells.at(-1)?.end || (isOwn && (last.jam_selesai || first.jam_selesai || usualTimes[end]?.[1]))
  // If either end is unknown no time is shown, and the cell then drops that line.
  return from && to ? `(${from}-${to})` : ''
}

const calendar = [
  ['Juli', '18 Hari', '13 Hari', 'PLS & Awal Tahun Ajaran'],
  ['Agustus', '21 Hari', '10 Hari', 'HUT RI & Pembelajaran Efektif'],
  ['September', '19 Hari', '11 Hari', 'Asesmen Tengah Semester'],
  ['Oktober', '22 Hari', '9 Hari', 'Bulan Bahasa & Pembelajaran'],
  ['November', '21 Hari', '9 Hari', 'Praktik Industri'],
  ['Desember', '10 Hari', '21 Hari', 'PAS & Pembagian Rapor'],
]

/**
 * Takes no data from the request, so the same six months are printed each time, with a note below
 * that says they are an example.
 */
export const renderAcademicCalendar: DrawDocument = (doc, _run, y, width) => {
  const title = 'KALENDER AKADEMIK & HARI EFEKTIF SEKOLAH'
  text(doc, title, width / 2, y + 6, { size: 11, bold: true, align: 'center' })
  const { endY } = table(doc, {
    startY: y + 14,
    head: [['BULAN', 'HARI EFEKTIF', 'HARI LIBUR', 'KEGIATAN UTAMA']],
    body: calendar,
    styles: { fontSize: 9, cellPadding: 3.5 },
  })
  // Nobody should sign these figures as the school's own.
  const note =
    'CONTOH: jumlah hari di atas belum diambil dari kalender sekolah. Cetak kalender sekolah dari menu Kalender Akademik.'
  return text(doc, note, 15, endY + 4, { size: 7 }) + tableGap
}
