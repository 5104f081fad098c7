/*
 * Builds the sample placements and the days the interns spent at their partners, with dates
 * counted from today so that running and finished internships keep their distance from the
 * present. The number in a placement's id decides its partner, supervisor, visits and special
 * cases, and together with the age of a day also the attendance. `seedDays` reads the placements
 * back from the store, so they must be seeded first. It lays a list of dates over each placement's
 * period, and `dayAtWork` fills in the days that remain.
 */
import { feedbackEntry, writeJournal, type PklJournalEntry } from '../../src/internship/attendance/journal.ts'
import { workingDays } from '../attendance/schoolDays.ts'
import { addDays, momentOf, openingPeriod, today, toTime } from '../engine/clock.ts'
import type { Seed } from '../engine/store.ts'
import { pick, scatter } from '../seed/names.ts'
import { withSeededGrades } from './gradeSeeds.ts'
import type { InternDay, Placement, Visit } from './kinds.ts'
import { sampleLink } from './photos.ts'

const inDays = (days: number) => `${addDays(today(), days)}T00:00:00.000Z`

const notes = {
  PENGANTARAN: 'Siswa diserahkan kepada pihak DU/DI dan mengikuti orientasi tata tertib serta K3.',
  MONITORING: 'Jurnal terisi rutin. Siswa sudah dilibatkan dalam pekerjaan harian bersama mentor.',
  INSIDENTAL: 'Pembinaan atas keterlambatan berulang; disepakati berangkat lebih awal.',
  PENJEMPUTAN: 'Siswa ditarik kembali ke sekolah dan lembar penilaian diserahkan kepada instruktur.',
}

/**
 * Every stage but INSIDENTAL carries a photo and a position. Where a condition is false, the
 * spread adds no key at all, so such a visit lacks these fields instead of holding empty ones.
 */
const visit = (n: number, tahap: keyof typeof notes, days: number, time = '09:30'): Visit => ({
  id: `kunjungan-${n}-${tahap.toLowerCase()}`,
  tahap,
  tanggal: new Date(momentOf(addDays(today(), days), time)).toISOString(),
  catatan: notes[tahap],
  jurnal_verified: true,
  ...(tahap !== 'INSIDENTAL' && { foto_url: sampleLink('contoh-berkas'), latitude: -6.95, longitude: 107.63 }),
  ...(tahap === 'MONITORING' && { catatan_dudi: 'Cepat belajar dan teliti. Perlu lebih berani bertanya.' }),
})

/**
 * `pkl-1` to `pkl-31` are at work, the first twelve under `pembimbing`; `pkl-1` is `petugas`, `pkl-11` overdue, `pkl-12`
 * transferred from `pkl-0`, and `pkl-31` without a supervisor. Three further classes finished ten weeks ago.
 */
export const seedPlacements: Seed<'hubin/penempatan'> = (school) => {
  const { start, semester } = openingPeriod()
  const pupilsOf = (kelas_id: string) => school.find('academic/siswa', { kelas_id })
  // He sits in another class than the rest, and is put first so that he gets number 1.
  const petugas = pupilsOf('xi-pplg-1').filter(({ user_id }) => user_id === 'petugas')
  const working = [...petugas, ...pupilsOf('xii-pplg-1').slice(0, 30)]
  const finished = ['xii-tkro-1', 'xii-akl-1', 'xii-akl-2'].flatMap(pupilsOf)
  const basics = ({ id, kelas_id }: (typeof working)[number], n: number) => ({
    id: `pkl-${n}`,
    siswa_id: id,
    kelas_id,
    tahun_pelajaran_id: `tp-${start}`,
    semester_id: `tp-${start}-${semester.toLowerCase()}`,
    updated_at: inDays(-1),
  })

  const active = working.map((siswa, i): Placement => {
    const n = i + 1
    // Numbers 4, 10, 12, 16, 22, 24 and 28 have no delivery visit. Odd numbers have a monitoring
    // visit, a minute apart: 540 + 1 minutes gives 09:01 for `pkl-1`.
    const visits = [
      // Those of one partner were delivered together.
      ...(n % 12 === 0 || n % 6 === 4 ? [] : [visit(n, 'PENGANTARAN', -40)]),
      ...(n % 2 === 1 ? [visit(n, 'MONITORING', -14, toTime(540 + n))] : []),
      ...(n === 5 ? [visit(n, 'INSIDENTAL', -6)] : []),
    ]
    // Up to `pkl-12`, three interns in a row share a partner, since `i / 3` rounded down is 0 for
    // the first three and 3 for `pkl-10` to `pkl-12`.
    return {
      ...basics(siswa, n),
      mitra_id: `mitra-${n <= 12 ? pick([4, 2, 8, 4], Math.floor(i / 3)) : pick([2, 4, 7, 6], n)}`,
      pembimbing_id: n <= 12 ? 'guru-pembimbing' : n < 31 ? `guru-0${40 + (n % 2)}` : null,
      status: 'AKTIF',
      tanggal_mulai: inDays(-40),
      tanggal_selesai: inDays(n === 11 ? -1 : 50),
      kunjungan_json: visits,
      ...(n === 3 && { is_flexible_location: true }),
      ...(n === 11 && {
        jurnal_json: { file_url: sampleLink('contoh-berkas'), submitted_at: inDays(-1), status: 'MENUNGGU_REVIEW' },
      }),
      ...(n === 12 && { catatan_pkl: 'Mutasi: dari Garmen Rajawali Mulia (bidang kerja tidak sesuai)' }),
    }
  })

  // The semester is replaced if the last day fell in the calendar year in which the school year
  // began. With a start of 2026 and today 20 January 2027, seventy days ago is 11 November 2026,
  // which gives `tp-2026-ganjil`.
  const done = (siswa: (typeof working)[number], n: number): Placement => ({
    ...basics(siswa, n),
    // In January they are of the semester before.
    ...(inDays(-70).startsWith(String(start)) && { semester_id: `tp-${start}-ganjil` }),
    mitra_id: `mitra-${pick([1, 3, 5, 7, 2, 6, 1], n)}`,
    pembimbing_id: `guru-0${42 + (n % 7)}`,
    status: 'SELESAI',
    tanggal_mulai: inDays(-160),
    tanggal_selesai: inDays(-70),
    kunjungan_json: [visit(n, 'PENGANTARAN', -160), visit(n, 'MONITORING', -115), visit(n, 'PENJEMPUTAN', -70)],
  })
  // The same pupil as `pkl-12`, whose placement begins 40 days ago. This one ends 41 days ago, so
  // the two don't overlap.
  const left: Placement = {
    ...done(working[11]!, 0),
    mitra_id: 'mitra-6',
    tanggal_mulai: inDays(-55),
    tanggal_selesai: inDays(-41),
    kunjungan_json: [visit(0, 'PENGANTARAN', -55)],
    updated_at: inDays(-41),
  }
  const all = [left, ...active, ...finished.map((siswa, i) => done(siswa, i + 32))]
  return all.map((placement) => withSeededGrades(school, placement))
}

const tasks = [
  'Mengikuti rapat pagi dan mencatat pembagian tugas tim.',
  'Memperbaiki tampilan formulir pendaftaran pada aplikasi pelanggan.',
  'Menguji fitur laporan bulanan dan menuliskan temuan.',
  'Memasang kabel jaringan dan mengatur router di ruang layanan.',
  'Menyusun dokumentasi penggunaan aplikasi kasir.',
]

/**
 * A single mark decides all details of a day. The last three days and today are spared sickness
 * and leave, and a mark divisible by both 29 and 41 counts as sickness, which is tested first.
 */
function dayAtWork(n: number, ago: number): Partial<InternDay> {
  const mark = scatter(n * 97 + ago)
  if (ago > 3 && mark % 29 === 0)
    return { status: 'SAKIT', keterangan: 'Demam', image_url: sampleLink('contoh-berkas') }
  if (ago > 3 && mark % 41 === 0) return { status: 'IZIN', keterangan: 'Urusan keluarga' }
  const isLate = mark % 13 === 0
  const isAway = mark % 17 === 0
  const entries: PklJournalEntry[] = [
    { time: '08:15', text: `${isAway ? '[Alasan Presensi: Tugas Lapangan / Luar] ' : ''}${pick(tasks, mark)}` },
    { time: '13:30', text: pick(tasks, mark + 2), ...(mark % 4 === 0 && { image_url: sampleLink('contoh-berkas') }) },
    ...(n === 2 && ago > 0 && ago < 4 ? [feedbackEntry('Lengkapi dengan foto hasil pekerjaan.', '19.05')] : []),
  ]
  // Who is late arrives at 07:50 (470 minutes), the others from 06:40 to 06:59. Today has an `ago`
  // of 0 and so no time of leaving yet.
  return {
    status: isLate ? 'TERLAMBAT' : 'HADIR',
    jam_masuk: `${toTime(isLate ? 470 : 400 + (mark % 20))}:00`,
    jam_pulang: ago ? `${toTime(960 + (mark % 25))}:00` : null,
    // One writes free text, as the first version of the app stored it.
    kegiatan: n === 4 ? pick(tasks, mark) : writeJournal(entries),
    image_url: sampleLink('contoh-swafoto'),
    is_outside_radius: isAway,
    distance_meters: isAway ? 2340 : mark % 60,
    address_snapshot: isAway ? 'Jl. Braga No. 10, Bandung' : null,
  }
}

/** Everybody's days at the partners. The last three wait for the supervisor, and `petugas` has not come yet today. */
export const seedDays: Seed<'hubin/absensi'> = (school) => {
  const isWorkingDay = workingDays(school)
  // Today and the 160 days before it, which just reaches the first day of the finished placements.
  const dates = Array.from({ length: 161 }, (_, ago) => addDays(today(), -ago))
  const placements = school.find('hubin/penempatan').filter(({ status }) => status !== 'BATAL')
  return placements.flatMap(({ id, siswa_id, tanggal_mulai, tanggal_selesai }): InternDay[] => {
    // Cuts off `pkl-`, so `pkl-12` gives 12. An id of another form would give no number.
    const n = Number(id.slice(4))
    return dates.flatMap((date, ago): InternDay | [] => {
      // ISO dates compare as text in the order of time. A placement without an end is measured
      // against the date itself and so stays open, and an empty list makes `flatMap` drop the day.
      if (date < tanggal_mulai.slice(0, 10) || date > (tanggal_selesai ?? date).slice(0, 10)) return []
      // Today goes by the number alone, whatever the calendar says: odd ones have not come yet.
      // Earlier days need a working day, and those older than three days have a few absences
      // without a record.
      const isAbsent = ago ? !isWorkingDay(date) || (ago > 3 && scatter(n * 31 + ago) % 37 === 0) : n % 2 === 1
      if (isAbsent) return []
      const day = { id: `${id}-${date}`, siswa_pkl_id: id, siswa_id, tanggal: `${date}T00:00:00.000Z` }
      // The details come last, so that a sick day or a late arrival replaces the status HADIR.
      return { ...day, status: 'HADIR', is_verified: ago > 3, ...dayAtWork(n, ago) }
    })
  })
}
