/*
 * Turns raw lessons into attendance counts, hours, digest lines and the CSV journal book, without
 * side effects. `countsOf` and `hoursOf` are the common base, so digest and book read a lesson in
 * the same way. The shelf rules are passed on from here as well, which gives the screens one place
 * to import from.
 */
import { countedIn, journalOf, taughtBy, type KbmSessionView, type RawKbmSession } from '@/attendance/lesson/rules'
import { formatPukul, formatTanggal } from '@/core/dates'
import { formatTenantTime } from '@/core/time'

export * from './shelf'

/** A total that is not given leaves the late students out. */
export function countsOf({ summary, _summary }: RawKbmSession) {
  // The counts can sit in three places, and a lesson with none of them yields zeros throughout.
  const counts = countedIn(summary, _summary?.attendance_counts, _summary) ?? {}
  const { HADIR: hadir = 0, SAKIT: sakit = 0, IZIN: izin = 0, ALPA: alpa = 0, TERLAMBAT: terlambat = 0 } = counts
  return { hadir, sakit, izin, alpa, terlambat, total: counts.TOTAL ?? counts.total ?? hadir + sakit + izin + alpa }
}

/** `S:1 A:2`, or nothing where nobody is away. */
export const absencesText = ({ sakit, izin, alpa }: ReturnType<typeof countsOf>) =>
  [sakit && `S:${sakit}`, izin && `I:${izin}`, alpa && `A:${alpa}`].filter(Boolean).join(' ')

/**
 * The check on `total` keeps a lesson without recorded attendance from passing as full. Late
 * students break it too: 28 present and 2 late of 30 is false, as 28 is not 30.
 */
export const isAllPresent = (counts: ReturnType<typeof countsOf>) =>
  !absencesText(counts) && counts.total > 0 && counts.hadir === counts.total

/**
 * Hours given as text win over the timestamps, which are put into the tenant's time. What is
 * missing shows as `--:--`.
 */
export const hoursOf = (raw: RawKbmSession) => ({
  start: raw.jam_mulai || formatTenantTime(raw.waktu_mulai) || '--:--',
  end: raw.jam_selesai || formatTenantTime(raw.waktu_selesai) || '--:--',
})

/**
 * A journal with just an id does not count as filled, although `digestRowOf` accepts it as
 * progress.
 */
export const isJournalFilled = ({ ProgresMateri }: KbmSessionView) =>
  !!(ProgresMateri?.judul_materi || ProgresMateri?.deskripsi)

/** A line of the digest for a lesson that was held or runs, and none for another. */
export function digestRowOf(raw: RawKbmSession) {
  const progres = journalOf(raw) ?? {}
  const hasProgress = progres.judul_materi || progres.deskripsi || progres.id
  const status = typeof raw.status === 'string' ? raw.status.toUpperCase() : ''
  // Progress earns a line whatever the status is; without it, the status must be one of these
  // three. A status that is not text counts as empty.
  if (!hasProgress && !['SELESAI', 'BERLANGSUNG', 'AKTIF'].includes(status)) return undefined
  const { start, end } = hoursOf(raw)
  const hours = formatPukul(start, end)
  const label = raw.jam_label || (raw.slot_kbm && `Slot ${raw.slot_kbm}`) || hours
  // `id` is the journal's where there is one and the lesson's otherwise, so use `sesiId` to
  // address the lesson.
  return {
    id: progres.id || raw.id,
    sesiId: raw.id,
    tanggal: raw.tanggal || raw.waktu_mulai || '-',
    kelas: raw.Kelas?.nama_kelas || raw.kelas_nama || 'Kelas',
    kelasId: raw.kelas_id,
    mapel: raw.Mapel?.nama_mapel || raw.mapel_nama || 'Mata Pelajaran',
    mapelId: raw.mapel_id,
    jamKe: `${label} (${hours})`,
    materiPokok: progres.judul_materi || (status === 'BERLANGSUNG' ? 'Sedang Berlangsung' : 'Belum Diisi'),
    capaianPembelajaran: progres.deskripsi || 'Belum ada uraian materi / CP tercatat.',
    pencapaianPersen: progres.pencapaian_persen ?? 0,
    catatanKelas: progres.kendala || 'Tidak ada catatan khusus.',
    kehadiranSiswa: countsOf(raw),
    statusSesi: status || 'SELESAI',
    progresRaw: progres,
  }
}

/** A spreadsheet would run what begins like a formula. */
const csvCell = (text: string) =>
  `"${(text !== '-' && /^[=+@-]/.test(text) ? `'${text}` : text).replaceAll('"', '""')}"`

export function journalBookCsv(sessions: KbmSessionView[], isManager: boolean) {
  // Yields one cell or none, and is used in head and rows alike, so the columns stay aligned: nine
  // for managers, eight for others.
  const teacher = (text: string) => (isManager ? [text] : [])
  const head = [
    'No',
    'Hari/Tanggal',
    'Waktu/Jam',
    ...teacher('Guru Pengajar'),
    'Kelas',
    'Mata Pelajaran',
    'Kehadiran Siswa',
    'Materi Pokok & Capaian',
    'Kendala/Catatan',
  ]
  const rows = sessions.map((sesi, i) => {
    const { session, tanggal, kelas_nama, mapel_nama, ProgresMateri: journal } = sesi
    const { hadir, sakit, izin, alpa } = countsOf(session)
    const { start, end } = hoursOf(session)
    return [
      String(i + 1),
      formatTanggal(tanggal),
      `${start}-${end}`,
      ...teacher(taughtBy(sesi)),
      kelas_nama,
      mapel_nama,
      `H:${hadir} S:${sakit} I:${izin} A:${alpa}`,
      journal?.judul_materi ? `${journal.judul_materi} (${journal.pencapaian_persen ?? 0}%)` : 'Belum Diisi',
      journal?.kendala || '-',
    ].map(csvCell)
  })
  // The head is joined unquoted, which holds as long as its titles contain no comma or quote. The
  // rows have already passed through `csvCell`.
  return [head, ...rows].map((cells) => cells.join(',')).join('\n')
}
