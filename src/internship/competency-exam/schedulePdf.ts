/*
 * Gathers what a printed exam schedule needs and draws it as a PDF. scheduleOf finds the school
 * year first, loads school, settings and office holders for it, resolves the signers and returns a
 * blob; buildUkkSchedulePdf draws from the data it is given, so it can be run without the cache.
 * The drawing keeps one running height, y, which each block takes over from the one before, with
 * drawSession returning where its table ended.
 */
import { strukturQueries } from '@/academic/organisation/queries'
import { tahunPelajaranQueries } from '@/academic/periods/queries'
import { signingDayIn } from '@/academic/periods/rules'
import { academicQueries } from '@/academic/queries'
import { cache } from '@/core/cache'
import { formatTanggalIndonesia } from '@/core/dates'
import { getTimezoneLabel } from '@/core/time'
import { readSchoolForPrint } from '@/documents/embeds'
import { resolveUkkSigners } from '@/internship/signers/resolve'
import { personOf } from '@/internship/signers/rules'
import { signingPlaceAndDate } from '@/print/pdf/headings'
import { drawPdfKopSurat } from '@/print/pdf/letterhead'
import { openPdf, pdfText, table, text, type PdfDocument } from '@/print/pdf/writer'

import { ukkQueries } from './queries'
import type { Exam, PlottedSession, UkkSettings } from './rules'

/**
 * Any part of the school may be missing.
 */
type School = Partial<Awaited<ReturnType<typeof readSchoolForPrint>>>
type Schedule = {
  exam: Exam
  settings?: UkkSettings
  school: School
  signers: ReturnType<typeof resolveUkkSigners>
  sesiList: PlottedSession[]
  signingDay?: string
}

/**
 * The schedule is printed also when the school's profile or the settings cannot be read; that of another year is not, or
 * today's people would sign it.
 */
export async function scheduleOf(exam: Exam, sesiList: PlottedSession[]) {
  // The years have to come first: the id found here decides whose profile and office holders are
  // requested next.
  const years = await cache.fetchQuery(tahunPelajaranQueries.whole())
  // Set when the exam's year is known and not active. A year that is not in the list is therefore
  // handled like the current one, with no id passed on.
  const otherYear = years.find(({ tahun, is_active }) => tahun === exam.year && !is_active)
  const tahun_pelajaran_id = otherYear?.id
  // For the current year a failed read becomes undefined and printing goes on. For another year
  // the error is thrown again, which makes the Promise.all below reject.
  const orNone = (error: unknown) => {
    if (otherYear) throw error
    return undefined
  }
  // Settings are fetched afresh because of staleTime 0, and their failure is tolerated for any
  // year, since they supply only the scheme and the title, which have default texts.
  const [school, profile, settings, tree, positions] = await Promise.all([
    readSchoolForPrint(),
    cache.fetchQuery(academicQueries.sekolah(tahun_pelajaran_id)).catch(orNone),
    cache.fetchQuery({ ...ukkQueries.settings(exam), staleTime: 0 }).catch(() => undefined),
    cache.fetchQuery(strukturQueries.holders(tahun_pelajaran_id)).catch(orNone),
    cache.fetchQuery(strukturQueries.posts(tahun_pelajaran_id)).catch(orNone),
  ])
  const sources = { tree, positions, profile, isOtherYear: !!otherYear }
  const signers = resolveUkkSigners(sources, exam.jurusanId, exam.jurusanNama)
  const signingDay = signingDayIn(otherYear)
  return (await buildUkkSchedulePdf({ exam, settings, school, signers, sesiList, signingDay })).output('blob')
}

/** The sessions with their participants, who initial it on the day. */
export async function buildUkkSchedulePdf({ exam, settings, school, signers, sesiList, signingDay }: Schedule) {
  const { sekolah, tenantInfo, logoDaerahBase64, logoSekolahBase64 } = school
  const doc = await openPdf()
  const centred = { align: 'center', width: 180 } as const
  let y = drawPdfKopSurat(doc, 210, sekolah, tenantInfo, logoDaerahBase64, logoSekolahBase64, true)
  doc.setFont('times')
  text(doc, 'JADWAL PELAKSANAAN & PLOTING PESERTA UJI KOMPETENSI KEAHLIAN (UKK)', 105, y + 9, {
    align: 'center',
    size: 12,
    bold: true,
  })
  y = text(doc, `Program Keahlian: ${exam.jurusanNama || '-'}`, 105, y + 14, { ...centred, size: 10, italic: true }) + 6
  // Year and scheme share one line in two columns. The scheme may wrap within its 90, so the
  // height is taken from it and not from the year.
  text(doc, `Tahun Pelajaran : ${exam.year}`, 15, y, { size: 9 })
  y = text(doc, `Skema Sertifikasi: ${settings?.skema_sertifikasi || 'Skema Sertifikasi KKNI Level II'}`, 105, y, {
    size: 9,
    width: 90,
  })
  y =
    text(doc, `Judul Penugasan : ${settings?.judul_penugasan_id || 'Ujian Praktik Kejuruan Mandiri'}`, 15, y + 5, {
      size: 9,
      width: 180,
    }) + 6
  if (!sesiList.length)
    y = text(doc, 'Belum ada jadwal sesi yang diplotkan.', 105, y + 10, { ...centred, italic: true }) + 8

  // Both checks must see the same y. At 240 a page is added and the session starts at 20; at 230
  // it still starts where it is.
  sesiList.forEach((session, place) => {
    if (y > 230) doc.addPage()
    y = drawSession(doc, session, place + 1, y > 230 ? 20 : y) + 8
  })

  // Adding the page leaves y as it was, so the next line can repeat the test: 25 on a fresh page,
  // otherwise 6 below the last block.
  if (y > 230) doc.addPage()
  y = y > 230 ? 25 : y + 6
  const columns = [
    [25, 'Mengetahui / Memverifikasi,', 'Ketua Program Keahlian', signers.kaprog],
    [135, signingPlaceAndDate({ sekolah, tenantInfo }, signingDay), 'Kepala Sekolah', signers.kepsek],
  ] as const
  // Heights are chained because role and name may wrap: 22 is left for the signature below the
  // role, and the NIP follows 4 below the name. Without a name both lines are dots to fill in by
  // hand; a name without a NIP gets "-".
  for (const [x, above, role, signer] of columns) {
    const { nama, nip } = personOf(signer)
    const end = text(doc, `${above}\n${role},`, x, y, { width: 62, step: 5 })
    const below = text(doc, nama || '.'.repeat(40), x, end + 22, { bold: !!nama, width: 62 }) + 4
    text(doc, `NIP. ${nip || (nama ? '-' : '.'.repeat(30))}`, x, below, { size: 8.5 })
  }
  return doc
}

function drawSession(doc: PdfDocument, session: PlottedSession, number: number, top: number) {
  const { nama_sesi, ruang, tanggal, jam_mulai, jam_selesai, mitra_nama, siswa_list } = session
  const title = `${number}. ${nama_sesi.toUpperCase()} — Ruang: ${ruang || '-'} | Tanggal: ${formatTanggalIndonesia(tanggal)} (${jam_mulai ?? ''} - ${jam_selesai ?? ''} ${getTimezoneLabel()})`
  const examiners = `Penguji Internal: ${session.asesor_internal || '-'}   |   Penguji Eksternal (DU/DI): ${session.asesor_eksternal || '-'}${mitra_nama ? ` [${mitra_nama}]` : ''}`
  // Counts the lines beyond the first. Font and size must be set before splitting, as jsPDF
  // measures with the current ones, and 172 must match the width used for drawing below.
  const extraLines = (words: string, style: string, size: number) =>
    (doc.setFont('times', style).setFontSize(size).splitTextToSize(pdfText(words), 172) as string[]).length - 1
  // 12 holds one line of title and one of examiners; each further line adds 4, the step of the
  // text. A title on two lines gives 12 + 4 * 1 = 16.
  const height = 12 + 4 * (extraLines(title, 'bold', 10) + extraLines(examiners, 'normal', 8.5))
  // The box is filled, so it has to be drawn before the words or it would cover them.
  doc.setFillColor(241, 245, 249).setDrawColor(148, 163, 184).roundedRect(15, top, 180, height, 1.5, 1.5, 'FD')
  const end = text(doc, title, 19, top + 5, { size: 10, bold: true, width: 172, step: 4 })
  text(doc, examiners, 19, end + 4.5, { size: 8.5, width: 172, step: 4 })
  // With the box at 60 and 16 high, the table starts at 79. A session without participants still
  // gets one row that says so.
  return table(doc, {
    startY: top + height + 3,
    head: [['No', 'NIS', 'Nama Peserta Ujian', 'Kelas', 'Paraf Kehadiran']],
    body: siswa_list.length
      ? siswa_list.map(({ nis, nama_siswa, kelas }, place) => [
          place + 1,
          nis || '-',
          nama_siswa,
          kelas || '-',
          '.'.repeat(30),
        ])
      : [['-', '-', 'Belum ada peserta diplotkan pada sesi ini', '-', '-']],
    styles: { fontSize: 8.5, cellPadding: 2, halign: 'center', lineColor: [203, 213, 225] },
    headStyles: { fillColor: [30, 41, 59], textColor: 255 },
    columnStyles: {
      0: { cellWidth: 10 },
      1: { cellWidth: 25 },
      2: { halign: 'left' },
      3: { cellWidth: 25 },
      4: { cellWidth: 35 },
    },
  }).endY
}
