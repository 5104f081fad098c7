/*
 * Builds the demo records of the counselling desk. `seedCases` chooses students, dates and states;
 * the sessions, summonses, visits, assessments, referrals and log entries are then derived from
 * the cases, which they read back through `school.find`. Dates count from today, and variety comes
 * from the running index rather than from chance, so record numbers keep their meaning from one
 * run to the next.
 */
import { addDays, momentOf, today } from '../engine/clock.ts'
import type { Row, Seed, Seeds } from '../engine/store.ts'
import { pick } from '../seed/names.ts'
import { pointsOf } from './aboutStudents.ts'

type School = Parameters<Seed>[0]
type Case = Row<'bpbk/cases'>

const problems = [
  ['KEDISIPLINAN', 'Sering terlambat dan membolos', 'Lima kali terlambat dalam sebulan, dua kali tidak masuk kelas.'],
  ['AKADEMIS', 'Nilai menurun di mata pelajaran kejuruan', 'Tugas praktik tidak dikumpulkan sejak tengah semester.'],
  ['PRIBADI', 'Murung setelah orang tua berpisah', 'Menarik diri di kelas dan sulit berkonsentrasi.'],
  ['SOSIAL', 'Berselisih dengan teman sekelas', 'Saling mengejek di grup kelas, berlanjut di bengkel.'],
] as const

/**
 * Takes the earlier of the two days, so that no follow-up lies in the future. Sorting as text
 * works because the days are written year first. The newest case is 3 days old: 2 days later is
 * yesterday, but 7 days later would be 4 days ahead and becomes today.
 */
const later = (kasus: Case, days: number) => [addDays(kasus.tanggal_kasus, days), today()].sort()[0]!

/** Every ninth record lies in the recycle bin. */
const written = (n: number, day: string) => ({
  petugas_id: 'bpbk',
  created_at: momentOf(day, '09:00'),
  ...(n % 9 === 8 && { deleted_at: momentOf(day, '13:00'), deleted_by: 'bpbk' }),
})

/** Of the demo homeroom teacher's class, one for each visibility; then the students with the most points. */
function seedCases(school: School): Case[] {
  const pupils = school.find('academic/siswa', { status: 'AKTIF' })
  const known = pupils.filter(({ kelas_id }) => kelas_id === 'xi-pplg-1')
  // Counted once per student, so that the sort below only looks the totals up.
  const points = new Map(pupils.map(({ id }) => [id, pointsOf(school, id).poin_pelanggaran]))
  const troubled = pupils.toSorted((a, b) => points.get(b.id)! - points.get(a.id)!).slice(0, 24)
  // The three known students come first and become `kasus-1` to `kasus-3`, with SENSITIVE, LIMITED
  // and PUBLIC in that order; the tests rely on these ids. The class needs at least five active
  // students. One who also has many points gets a second case.
  return [known[2]!, known[0]!, known[4]!, ...troubled].map(({ id: siswa_id }, n) => {
    const [kategori, judul, keterangan] = pick(problems, n + 2)
    // The first case is 3 days old, the second 8, the third 13, so the list runs from newest to
    // oldest.
    const tanggal_kasus = addDays(today(), -3 - n * 5)
    // The first closed case has n = 4: it was opened 23 days ago and closed 14 days later, 9 days
    // ago.
    const status = pick(['PROSES', 'TERBUKA', 'PROSES', 'RUJUKAN', 'SELESAI'] as const, n)
    return {
      id: `kasus-${n + 1}`,
      siswa_id,
      judul,
      kategori,
      keterangan,
      tanggal_kasus,
      status,
      prioritas: pick(['TINGGI', 'SEDANG', 'RENDAH', 'SEDANG'] as const, n),
      visibility: pick(['SENSITIVE', 'LIMITED', 'PUBLIC'] as const, n),
      ...(status === 'SELESAI' && {
        catatan_selesai: 'Perilaku membaik setelah pendampingan.',
        closed_at: momentOf(addDays(tanggal_kasus, 14), '11:00'),
      }),
      ...written(n, tanggal_kasus),
    }
  })
}

/**
 * Counts positions among the live cases, not case numbers. `kasus-9` lies in the bin, so position
 * 8 belongs to `kasus-10`.
 */
const casesOf = (school: School, every = 1) =>
  school.find('bpbk/cases', { deleted_at: null }).filter((_, n) => n % every === 0)

/**
 * Referrals are drawn from deleted cases too. They pass 8 or 0 to `written`, and as 8 % 9 is 8, a
 * referral lies in the bin exactly when its case does. The log is built from the reversed cases,
 * oldest first, because the audit list turns the order round again. Its entries show each case as
 * TERBUKA, the state at its creation, whatever its status is now.
 */
export const counsellingSeeds: Seeds['cakrawala'] = {
  'bpbk/cases': seedCases,
  'bpbk/konseling': (school) =>
    casesOf(school).map((kasus, n) => ({
      id: `konseling-${n + 1}`,
      siswa_id: kasus.siswa_id,
      kasus_bk_id: n % 4 === 3 ? null : kasus.id,
      tanggal: later(kasus, 2),
      tipe: pick(['INDIVIDU', 'INDIVIDU', 'KELOMPOK', 'KARIR'] as const, n),
      masalah: kasus.judul,
      solusi: 'Membuat kesepakatan tertulis dan bertemu lagi pekan depan.',
      status: kasus.status === 'SELESAI' ? 'SELESAI' : 'PROSES',
      visibility: kasus.visibility,
      ...written(n, later(kasus, 2)),
    })),
  'bpbk/pemanggilan': (school) =>
    casesOf(school, 2).map((kasus, n) => {
      // The first two are fixed as BARU and DIKIRIM and lie ahead, in 3 and 2 days. From the third
      // on the index runs past the pair, `??` falls through to `pick`, and the date is at most
      // today, since these meetings have an outcome.
      const status = (['BARU', 'DIKIRIM'] as const)[n] ?? pick(['HADIR', 'TIDAK_HADIR', 'HADIR'] as const, n)
      return {
        id: `pemanggilan-${n + 1}`,
        siswa_id: kasus.siswa_id,
        kasus_bk_id: kasus.id,
        alasan: pick(['Membicarakan perkembangan belajar', 'Keterlambatan berulang', 'Poin pelanggaran tinggi'], n),
        tanggal_pemanggilan: n < 2 ? addDays(today(), 3 - n) : later(kasus, 7),
        ...(n % 5 < 4 && { waktu_pertemuan: '09:00', tempat_pertemuan: 'Ruang BK' }),
        status,
        ...(status === 'HADIR' && { keterangan_pertemuan: 'Orang tua bersedia memantau jam berangkat dari rumah.' }),
        ...written(n, kasus.tanggal_kasus),
      }
    }),
  'bpbk/home-visit': (school) =>
    casesOf(school, 2).map((kasus, n) => ({
      id: `kunjungan-${n + 1}`,
      siswa_id: kasus.siswa_id,
      tanggal: momentOf(later(kasus, 9), '14:00'),
      alasan: 'Tidak masuk tiga hari berturut-turut tanpa kabar.',
      hasil: n % 3 ? 'Bertemu ibu siswa; siswa membantu berdagang dan akan kembali bersekolah.' : null,
      ...written(n, later(kasus, 9)),
    })),
  'bpbk/asesmen': (school) =>
    casesOf(school, 2).map((kasus, n) => ({
      id: `asesmen-${n + 1}`,
      siswa_id: kasus.siswa_id,
      tanggal: momentOf(later(kasus, 1), '10:00'),
      nama_asesmen: pick(['Gaya Belajar', 'Minat Karier', 'Daftar Cek Masalah'], n),
      hasil_skor: pick(['Kinestetik', 'Realistik', 'Bidang sosial 42%'], n),
      ...written(n, later(kasus, 1)),
    })),
  'bpbk/rujukan': (school) =>
    school.find('bpbk/cases', { status: 'RUJUKAN' }).map((kasus, n) => ({
      id: `rujukan-${n + 1}`,
      siswa_id: kasus.siswa_id,
      kasus_bk_id: kasus.id,
      pihak_rujukan: pick(['Psikolog Puskesmas Cibiru', 'Dinas Sosial Kota Bandung'], n),
      tanggal_rujukan: later(kasus, 10),
      alasan_rujukan: 'Memerlukan penanganan ahli di luar sekolah.',
      progres_terakhir: n % 2 ? null : 'Sudah dua kali bertemu; dijadwalkan lagi bulan depan.',
      ...written(kasus.deleted_at ? 8 : 0, later(kasus, 10)),
    })),
  'bpbk/audit-logs': (school) =>
    school
      .find('bpbk/cases')
      .toReversed()
      .map((kasus) => ({
        id: `log-${kasus.id}`,
        action: 'CREATE',
        entity: 'cases',
        entity_id: kasus.id,
        user_id: 'bpbk',
        created_at: momentOf(kasus.tanggal_kasus, '09:00'),
        oldValue: null,
        newValue: { siswa_id: kasus.siswa_id, judul: kasus.judul, status: 'TERBUKA', visibility: kasus.visibility },
      })),
}
