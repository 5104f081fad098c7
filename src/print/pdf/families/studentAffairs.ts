/*
 * Draws three kinds of student affairs documents: a summons to parents, the roster of flag
 * ceremonies, and the yearly recap of a class's achievements or violations. The exported function
 * picks the drawing by print type and passes everything on unchanged. Each drawing fills gaps in
 * the request with blanks, defaults or sample rows, so a document comes out even with little data,
 * and the y below it is returned.
 */
import { formatHariTanggal, formatTanggal } from '@/core/dates'
import { ownNip } from '@/core/format'
import { getTenantToday, getTimezoneLabel } from '@/core/time'
import { drawClassDocumentHeading, resolveSchoolYearLabel } from '@/print/pdf/headings'
import { drawStudentLetter, meetingDay } from '@/print/pdf/letter'
import type { DrawDocument, PdfAchievement, PdfCeremony, PdfViolation } from '@/print/pdf/request'
import { table, tableGap, text, type PdfCell } from '@/print/pdf/writer'

export const renderKesiswaanDocument: DrawDocument = (doc, run, ...place) => {
  // The map is built on each call because the functions in it are constants declared further down,
  // which can't be read while the module is still loading. Types that aren't in it go to the
  // recap.
  const draw = { letter_summons: drawSummons, jadwal_pembina_upacara: drawCeremonyRoster }[run.printType] ?? drawRecap
  return draw(doc, run, ...place)
}

const drawSummons: DrawDocument = (doc, { selectedClassId, filterData, eventDetails, letterDate }, y, width) => {
  const student = filterData.selectedStudent
  // The class selected in the form comes first; the student's own class is used only when no class
  // in the list has that id.
  const kelas = filterData.classes?.find(({ id }) => String(id) === selectedClassId) ?? student?.Kelas
  // A missing NIS becomes ten underscores to be filled in by hand. The default letter number takes
  // the first four characters: NIS 12345 gives "800 / 1234 / Kesiswaan /" and the year, a missing
  // one gives four underscores there.
  const nis = String(student?.nis || '__________')
  const { nomorSurat, tanggalPertemuan, waktuPertemuan, tempatPertemuan, agendaPertemuan } = eventDetails ?? {}
  return drawStudentLetter(doc, y, width, {
    title: 'SURAT PANGGILAN ORANG TUA / WALI SISWA (KESISWAAN)',
    number: nomorSurat || `800 / ${nis.slice(0, 4)} / Kesiswaan / ${getTenantToday().slice(0, 4)}`,
    subject: 'Panggilan Orang Tua / Wali Siswa',
    student: {
      name: student?.nama_siswa || '____________________________',
      nis,
      kelas: kelas?.nama_kelas || '________________',
    },
    opening: [
      'Sehubungan dengan adanya hal penting yang perlu dikoordinasikan bersama jajaran kesiswaan',
      'terkait ketertiban, kedisiplinan, dan perkembangan proses KBM putra/putri Bapak/Ibu di sekolah,',
      'kami mengharap kehadiran Bapak/Ibu Orang Tua / Wali Siswa pada:',
    ],
    particulars: [
      ['Hari / Tanggal', meetingDay(tanggalPertemuan, letterDate)],
      ['Waktu', waktuPertemuan || `08.00 ${getTimezoneLabel()} s.d. Selesai`],
      ['Tempat', tempatPertemuan || 'Ruang Wakil Kepala Sekolah / Staf Kesiswaan'],
      ['Agenda', agendaPertemuan || 'Koordinasi Kedisiplinan & Perkembangan Siswa'],
    ],
    closing: [
      'Demikian undangan panggilan ini kami sampaikan, atas perhatian dan kerjasama Bapak/Ibu',
      'kami mengucapkan terima kasih.',
    ],
  })
}

/**
 * A status that isn't listed here, or none at all, is printed as "Dijadwalkan".
 */
const ceremonyStatus: Record<string, string> = {
  SELESAI: 'Terlaksana',
  DIGANTIKAN: 'Handover / Digantikan',
  DIBATALKAN: 'Dibatalkan',
}

const sampleCeremonies: PdfCeremony[] = ['2026-07-13', '2026-07-20', '2026-08-03'].map((tanggal, index) => ({
  tanggal,
  GuruUtama: { nama_guru: `CONTOH PEMBINA ${index + 1}`, nip: '00000000 000000 0 000' },
  KelasPetugas: { nama_kelas: 'CONTOH' },
  tema_amanat: 'CONTOH TEMA AMANAT',
}))

const drawCeremonyRoster: DrawDocument = (doc, { filterData, checklistData }, y, width) => {
  // The year named in the request wins over the checklist's current year, and the computed label
  // is the last resort.
  const year = filterData.tahunAjaranNama || checklistData?.current_year?.tahun || resolveSchoolYearLabel()
  const semester = filterData.semesterNama || 'Ganjil'
  const centred = { align: 'center' } as const
  const title = 'DAFTAR PENUGASAN PEMBINA & PETUGAS UPACARA BENDERA'
  const note =
    'Lampiran resmi rotasi penugasan pembina upacara bendera hari Senin dan rombel petugas pelaksana upacara.'
  text(doc, title, width / 2, y + 6, { ...centred, size: 11, bold: true })
  const period = `SEMESTER ${semester.toUpperCase()} TAHUN PELAJARAN ${year}`
  text(doc, period, width / 2, y + 11, { ...centred, size: 9.5, bold: true })
  text(doc, note, width / 2, y + 16, { ...centred, size: 8 })

  const schedules = filterData.schedules?.length ? filterData.schedules : sampleCeremonies
  // The widths add up to 185, which with the side margins of 12.5 fills a page 210 wide; a wider
  // column has to take its room from another. The order here also sets the heads and the column
  // styles, so the body cells below must follow it.
  const columns = [
    { title: 'NO', cellWidth: 8, halign: 'center' },
    { title: 'HARI / TANGGAL', cellWidth: 32, halign: 'center' },
    { title: 'PEMBINA UPACARA UTAMA', cellWidth: 55, halign: 'left' },
    { title: 'ROMBEL PETUGAS UPACARA', cellWidth: 26, halign: 'center' },
    { title: 'TEMA / AMANAT UPACARA', cellWidth: 42, halign: 'left' },
    { title: 'KETERANGAN / STATUS', cellWidth: 22, halign: 'center' },
  ] as const
  // The cell of the ceremony leader stacks the name, the NIP if ownNip accepts it, and the
  // substitute. Parts that are missing are filtered out, so they leave no blank lines.
  return (
    table(doc, {
      startY: y + 20,
      margin: { top: 15, right: 12.5, bottom: 12, left: 12.5 },
      head: [columns.map((column) => column.title)],
      body: schedules.map((entry, index) => [
        index + 1,
        dateOr(formatHariTanggal, entry.tanggal),
        [
          entry.GuruUtama?.nama_guru || '-',
          ownNip(entry.GuruUtama?.nip) && `NIP: ${entry.GuruUtama?.nip}`,
          entry.GuruPengganti?.nama_guru && `(Digantikan: ${entry.GuruPengganti.nama_guru})`,
        ]
          .filter(Boolean)
          .join('\n'),
        entry.KelasPetugas?.nama_kelas || '-',
        entry.tema_amanat || '-',
        ceremonyStatus[entry.status ?? ''] ?? 'Dijadwalkan',
      ]),
      styles: { fontSize: 8, cellPadding: 2.5, lineColor: 0, valign: 'middle' },
      headStyles: { cellPadding: { horizontal: 1, vertical: 2 }, halign: 'center' },
      bodyStyles: { textColor: [15, 23, 42] },
      columnStyles: Object.fromEntries(columns.map(({ cellWidth, halign }, index) => [index, { cellWidth, halign }])),
    }).endY + tableGap
  )
}

const dateOr = (format: (date: string) => string, date: string | null | undefined) => {
  // When the formatter answers "-", the stored string is printed as it is, so a date it can't
  // write stays visible. A dash remains only where there is no date.
  const written = date ? format(date) : '-'
  return written === '-' ? date || '-' : written
}

/**
 * The drawing adds the number and the date itself, so cells returns only what follows them: five
 * heads go with three cells.
 */
type Recap<T> = { title: string; head: string[]; cells: (entry: T) => PdfCell[]; samples: T[] }

/** What stands in the recap of a class that has no records. */
const none = [{ Siswa: { nama_siswa: 'NIHIL' } }, {}, {}]

/**
 * A class without achievements shows two rows, NIHIL in the first and dashes in the second.
 */
const achievements: Recap<PdfAchievement> = {
  title: 'LAPORAN REKAPITULASI PRESTASI SISWA KELAS',
  head: ['NO', 'TANGGAL', 'NAMA SISWA', 'PRESTASI / PENGHARGAAN', 'KATEGORI / TINGKAT'],
  cells: ({ Siswa, nama_prestasi, tingkat_prestasi }) => [
    Siswa?.nama_siswa || '-',
    nama_prestasi || '-',
    tingkat_prestasi || '-',
  ],
  samples: none.slice(0, 2),
}

const violations: Recap<PdfViolation> = {
  title: 'LAPORAN REKAPITULASI PELANGGARAN KELAS',
  head: ['NO', 'TANGGAL', 'NAMA SISWA', 'JENIS PELANGGARAN', 'POIN INFR'],
  // Names fall through on an empty string too, but points only on null or undefined, so a record
  // given 0 points stays at 0 even if the catalogue has 10.
  cells: ({ Siswa, JenisPelanggaran, jenis_pelanggaran, poin }) => [
    Siswa?.nama_siswa || '-',
    JenisPelanggaran?.nama_pelanggaran || jenis_pelanggaran || '-',
    // A record keeps the points that it was given, whatever the catalogue says by now.
    `${poin ?? JenisPelanggaran?.poin ?? 0} Poin`,
  ],
  samples: none,
}

type Dated = { tanggal?: string | null }

/**
 * Draws one of two recaps with the same layout. The records are narrowed to one school year first,
 * and the recap's samples step in when the list is missing or when nothing in it belongs to that
 * year.
 */
const drawRecap: DrawDocument = (doc, run, y, width) => {
  const { filterData, printType, selectedClassId, checklistData } = run
  const kelas = filterData.classes?.find(({ id }) => String(id) === selectedClassId)
  // A class's list holds its students' earlier years too, and the heading names one.
  const year = parseInt(checklistData?.current_year?.tahun ?? '') || parseInt(resolveSchoolYearLabel())
  // parseInt reads just the leading digits, so a label such as "2025/2026" counts as 2025. A
  // record without a date can't be placed in a year and is kept.
  const isOfYear = ({ tanggal }: Dated) => !tanggal || parseInt(resolveSchoolYearLabel(tanggal)) === year
  // The type parameter ties each recap to records of its own kind, so violations can't be drawn
  // with the cells of achievements.
  const draw = <T extends Dated>(recap: Recap<T>, all: T[] | null | undefined) => {
    const records = all?.filter(isOfYear)
    return (
      table(doc, {
        startY: drawClassDocumentHeading(doc, recap.title, kelas, y, width, checklistData),
        head: [recap.head],
        body: (records?.length ? records : recap.samples).map((entry, index) => [
          index + 1,
          dateOr(formatTanggal, entry.tanggal),
          ...recap.cells(entry),
        ]),
        styles: { fontSize: 8.5, cellPadding: 3 },
        columnStyles: { 0: { cellWidth: 12, halign: 'center' }, 1: { cellWidth: 26 }, 4: { cellWidth: 30 } },
      }).endY + tableGap
    )
  }
  // Print types other than recap_achievements are drawn as violations.
  return printType === 'recap_achievements'
    ? draw(achievements, filterData.achievements)
    : draw(violations, filterData.violations)
}
