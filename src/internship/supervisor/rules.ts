// What a supervisor's desk shows, all of it derived from the one list of placements.

import { formatTanggal } from '@/core/dates'
import { groupsOf } from '@/core/groups'
import { percentOf } from '@/core/percent'
import { dayOf } from '@/core/records'
import { getTenantToday } from '@/core/time'
import { entryLine, feedbackNote, readJournal } from '@/internship/attendance/rules'
import { evaluateDudiScoreCompleteness } from '@/internship/grading/rules'
import {
  currentPerStudent,
  type Penempatan,
  attendedDays,
  classNameOf,
  isLeave,
  type AbsensiPkl,
} from '@/internship/placements/rules'
import { newestFirst } from '@/internship/rules'
import { awaitsPickUp, jointNote, occasionOf } from '@/internship/visits/rules'

/**
 * Derived on each reading by reviewOf from is_verified and the feedback in the journal.
 */
export type LogbookReviewStatus = 'MENUNGGU_REVIEW' | 'DISETUJUI' | 'REVISI'
/**
 * The row types follow from what the builders return, so a field added or renamed there changes
 * them for every user.
 */
export type PklSuperviseeRow = ReturnType<typeof buildSuperviseeRows>[number]
export type PklLogbookReviewRow = ReturnType<typeof buildLogbookReviewRows>[number]
export type PklDeskStats = ReturnType<typeof computeDeskSummary>['stats']

/**
 * Fallbacks apply to empty strings as well as missing values, so lists and groups can rely on
 * having some text.
 */
const namesOf = (row: Penempatan) => ({
  nama_siswa: row.Siswa?.nama_siswa || 'Siswa PKL',
  kelas: classNameOf(row) || '-',
  nama_mitra: row.Mitra?.nama || 'Mitra Industri DU/DI',
})

/**
 * Gives one row per placement and does not merge interns; computeDeskSummary passes in a list
 * already reduced to one placement each. A final journal is either waiting or not, so
 * jurnal_pending_count is 0 or 1, and a nilai_akhir of 0 becomes undefined like a missing one.
 */
export const buildSuperviseeRows = (placements: Penempatan[]) =>
  placements.map((row) => ({
    id: row.id,
    siswa_id: row.siswa_id,
    ...namesOf(row),
    nis: row.Siswa?.nis || '-',
    mitra_id: row.mitra_id,
    alamat_mitra: row.Mitra?.alamat ?? '',
    kontak_mitra: row.Siswa?.no_hp ?? '',
    pembimbing_industri: row.Pembimbing?.nama_guru || 'Instruktur DU/DI',
    tanggal_mulai: row.tanggal_mulai ?? '',
    tanggal_selesai: row.tanggal_selesai ?? '',
    status: row.status,
    total_kehadiran: attendedDays(row),
    jurnal_pending_count: Number(row.jurnal_json?.status === 'MENUNGGU_REVIEW'),
    nilai_akhir: row.nilai_json?.nilai_akhir || undefined,
    predikat: row.nilai_json?.predikat ?? '',
  }))

/**
 * What an intern wrote on a day, and where its review stands. A leave counts once it is confirmed, so it waits here, too.
 * A day that only tells why somebody worked elsewhere has nothing to review.
 */
export function reviewOf({ status, keterangan, kegiatan: stored, is_verified }: AbsensiPkl) {
  // Nullish when the stored text is no readable journal; the text is then reviewed as it stands.
  const entries = readJournal(stored)
  // Feedback is left out so that a supervisor's note alone does not make a day reviewable. It also
  // keeps kegiatan unchanged when feedback is added, which matters to approveJournal, as it
  // compares this text to notice edits.
  const written =
    entries
      ?.filter(({ type }) => type !== 'FEEDBACK')
      .map(entryLine)
      .join('\n') ?? stored
  // For status SAKIT and keterangan "Demam" this gives "Permohonan sakit: Demam". On other days it
  // is false and gets filtered out below.
  const leave = isLeave({ status }) && `Permohonan ${status?.toLowerCase()}: ${keterangan ?? '-'}`
  const kegiatan = [leave, written].filter(Boolean).join('\n').trim()
  // The marker stands behind its entry's time.
  const rest = kegiatan.replace(/^(\[[\d:.]+\] )?\[Alasan Presensi:[^\]]*\]\s*/i, '')
  // The stripped text only decides whether there is something to review; the returned kegiatan
  // keeps the marker. An entry at 07:00 holding just "[Alasan Presensi: Luar Radius]" leaves an
  // empty rest, so the day is skipped. The second test catches an empty journal that came through
  // as raw text.
  if (!rest || rest === '[]') return undefined
  const catatan_pembimbing = feedbackNote(entries ?? [])
  // Verification is tested first because feedback stays in the journal after approval. In the
  // other order an approved day with an old note would still show as REVISI.
  const status_verifikasi: LogbookReviewStatus = is_verified
    ? 'DISETUJUI'
    : catatan_pembimbing
      ? 'REVISI'
      : 'MENUNGGU_REVIEW'
  return { kegiatan, status_verifikasi, catatan_pembimbing }
}

/**
 * Days for which reviewOf finds nothing contribute an empty array, which flatMap removes. The
 * row's id is that of the day, and penempatan_id is kept so that approveJournal can read the days
 * afresh.
 */
export const buildLogbookReviewRows = (placements: Penempatan[]) =>
  placements.flatMap((row) =>
    row.AbsensiPkl.flatMap((day) => {
      const review = reviewOf(day)
      const { id, tanggal, jam_masuk, jam_pulang, image_url } = day
      return review
        ? [
            {
              id,
              penempatan_id: row.id,
              ...namesOf(row),
              tanggal: dayOf(tanggal) || 'Hari ini',
              jam_masuk,
              jam_pulang,
              image_url,
              ...review,
            },
          ]
        : []
    }),
  )

/** One visit to a partner, with the interns who were met. */
export type PklVisitGroup = Record<
  | 'id'
  | 'penempatan_id'
  | 'nama_mitra'
  | 'tanggal_iso'
  | 'tanggal_kunjungan'
  | 'tahap'
  | 'tujuan'
  | 'catatan_supervisi',
  string
> & { total_siswa: number; siswa_names: string[] }

/**
 * Visits are stored with each placement, so a trip that met three interns exists three times. This
 * joins them again by partner and occasion.
 */
function buildVisitGroups(placements: Penempatan[]) {
  // The partner is part of the key, so visits at the same time to different partners stay apart.
  // The position in the list is passed to occasionOf along with the visit.
  const visits = placements.flatMap((row) =>
    row.kunjungan_json.map((visit, place) => ({
      row,
      visit,
      key: `${row.Mitra?.id || row.mitra_id || 'mitra'}_${occasionOf(visit, place)}`,
    })),
  )
  const groups = groupsOf(visits, ({ key }) => key).map(([key, met]): PklVisitGroup => {
    // A group exists because at least one visit had its key, so the first is there. It supplies
    // id, date and stage for the whole group, while names and notes are gathered from everyone
    // met.
    const { row, visit } = met[0]!
    // An intern with two placements in the same group is named once, and total_siswa follows this
    // list.
    const siswa_names = [...new Set(met.map((one) => one.row.Siswa?.nama_siswa || 'Siswa'))]
    const notes = met.map((one) => ({ ...namesOf(one.row), catatan: one.visit.catatan }))
    return {
      id: String(visit.id ?? key),
      penempatan_id: row.id,
      nama_mitra: namesOf(row).nama_mitra,
      tanggal_iso: visit.tanggal ?? '',
      tanggal_kunjungan: visit.tanggal ? formatTanggal(visit.tanggal) : 'Sesi Supervisi',
      tahap: visit.tahap || 'MONITORING',
      tujuan: visit.tahap || 'MONITORING',
      catatan_supervisi: jointNote(notes) || 'Monitoring pelaksanaan PKL siswa.',
      siswa_names,
      total_siswa: siswa_names.length,
    }
  })
  // Sorting uses the raw date, as tanggal_kunjungan is already formatted for display or holds a
  // fallback text.
  return groups.sort((a, b) => newestFirst(a.tanggal_iso, b.tanggal_iso))
}

/** Journals and visits of all placements, but each intern counts once. */
export function computeDeskSummary(all: Penempatan[]) {
  // Figures about interns use this reduced list, while journals and visits below use all. Somebody
  // who changed partners thus counts as one intern, yet the journals from both places stay open
  // for review.
  const placements = currentPerStudent(all, getTenantToday())
  const siswaList = buildSuperviseeRows(placements)
  const logbookList = buildLogbookReviewRows(all)
  const kunjunganList = buildVisitGroups(all)
  // Counts over the reduced list, so its results are numbers of interns and can be set against
  // placements.length.
  const count = (test: (row: Penempatan) => boolean) => placements.filter(test).length
  // Assessed and not assessed add up to the total: 3 complete out of 4 leave 1 in
  // siswa_belum_dinilai.
  const assessed = count((row) => evaluateDudiScoreCompleteness(row).isComplete)
  // Unverified days count whether or not anything was written, so absensi_pending_verification can
  // exceed jurnal_pending_review. Partners are told apart by name, and placements without one
  // share the fallback name and count as a single partner.
  const stats = {
    total_siswa_bimbingan: placements.length,
    siswa_aktif: count(({ status }) => status === 'AKTIF'),
    siswa_selesai: count(({ status }) => status === 'SELESAI'),
    total_mitra_industri: new Set(siswaList.map(({ nama_mitra }) => nama_mitra)).size,
    absensi_pending_verification: all.flatMap((row) => row.AbsensiPkl).filter((day) => !day.is_verified).length,
    jurnal_pending_review: logbookList.filter((row) => row.status_verifikasi === 'MENUNGGU_REVIEW').length,
    total_kunjungan_terlaksana: kunjunganList.length,
    persentase_dinilai: percentOf(assessed, placements.length),
    siswa_bimbingan_list: siswaList,
    kunjungan_terbaru: kunjunganList,
    siswa_belum_dinilai: placements.length - assessed,
    siswa_sudah_dinilai: assessed,
    siswa_belum_dikunjungi: count(({ kunjungan_json }) => !kunjungan_json.length),
    siswa_overdue: count(awaitsPickUp),
  }
  // The lists are the same arrays that stats refers to, so sorting or changing one in place would
  // show in the other.
  return { stats, siswaList, logbookList, kunjunganList }
}
