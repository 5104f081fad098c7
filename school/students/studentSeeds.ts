/*
 * Builds the register of a trial school: present pupils class by class, leavers up to a total of
 * 1,300, and a registration for the semesters they sat through. The rows are derived from a
 * running number and the opening year, so a rerun in the same period gives the same pupils under
 * the same ids. A few rows are then overwritten with known accounts and deliberate irregularities.
 * seedEnrolments reads pupils and semesters back from the store, so both must be there before it
 * runs.
 */
import { attended } from '../academic/classes.ts'
import { text } from '../engine/action.ts'
import { addDays, firstDaysOf, openingPeriod } from '../engine/clock.ts'
import type { Row, Seed } from '../engine/store.ts'
import { addressOf, faithOf, genderOf, nameOf, phoneOf, pick, scatter } from '../seed/names.ts'

const path = 'academic/siswa'
const enrolments = 'academic/siswa-akademik'

/** 1,300 pupils: some have left or wait for their numbers, and last year's leavers stand without a class. */
export function seedStudents(school: Parameters<Seed>[0]): Row<typeof path>[] {
  const { start } = openingPeriod()
  let count = 0
  // The first four classes get 34 pupils, later ones 35 to 37: place 4 has 36, place 5 has 37,
  // place 6 has 35. Numbers run on from class to class, so another class size moves the ids after
  // it, and with them the pupils whom the fixed ids below hit.
  const pupils = attended(school).flatMap((kelas, place) =>
    Array.from({ length: place < 4 ? 34 : 35 + (place % 3) }, () =>
      pupil((count += 1), Number(kelas.tingkat), kelas.id),
    ),
  )
  const leavers = Array.from({ length: 1300 - pupils.length }, () => {
    // The number is raised here, and the same count then goes to pupil(), so leavers carry on
    // where the pupils stopped.
    const status = pick(['LULUS', 'LULUS', 'LULUS', 'PINDAH', 'KELUAR', 'TIDAK_AKTIF'], (count += 1))
    const tanggal_keluar = `${start}-06-${status === 'LULUS' ? '20' : '12'}`
    // Grade 13 makes them enter a year before the present twelfth grade. With start 2026 they came
    // in 2023, the twelfth grade in 2024.
    return {
      ...pupil(count, 13, null),
      status,
      tanggal_keluar,
      alasan_keluar: status === 'LULUS' ? 'Lulus' : 'Pindah domisili',
    }
  })
  // Two with accounts of their own sit in one class; the third has graduated.
  const [siswa, petugas] = pupils.filter(({ kelas_id }) => kelas_id === 'xi-pplg-1') as [
    Row<typeof path>,
    Row<typeof path>,
  ]
  const known = new Map([
    [
      leavers.find(({ status }) => status === 'LULUS')!.id,
      { user_id: 'alumni', nama_siswa: 'Dimas Aditya Pratama', jenis_kelamin: 'L' },
    ],
    [siswa.id, { user_id: 'siswa', nama_siswa: 'Muhammad Rizky Ramadhan' }],
    [petugas.id, { user_id: 'petugas', nama_siswa: 'Salsabila Putri Anggraini', jenis_kelamin: 'P' }],
  ])
  // That class also has two namesakes, and a pupil who lives with a guardian.
  const [ward, first, namesake] = pupils.filter(({ kelas_id }) => kelas_id === 'xi-pplg-1').slice(-3)
  // Places count from zero and ids from one: pupils[414] is siswa-0415, so siswa-0416 shares his
  // NIS, and siswa-0745 has the NISN of siswa-0620.
  const slips: Record<string, Partial<Row<typeof path>>> = {
    [namesake!.id]: { nama_siswa: first!.nama_siswa, jenis_kelamin: first!.jenis_kelamin },
    [ward!.id]: { nama_wali: 'Suparman Wiradinata', pekerjaan_wali: 'PEDAGANG', no_hp_wali: '081234500017' },
    'siswa-0233': { nis: null },
    'siswa-0351': { nisn: null },
    'siswa-0488': { nisn: '009100488' },
    'siswa-0416': { nis: pupils[414]!.nis },
    'siswa-0745': { nisn: pupils[619]!.nisn },
    'siswa-0902': { catatan: 'Menunggu salinan ijazah SMP.' },
    'siswa-1299': { status: 'DO', alasan_keluar: 'Tidak hadir tanpa keterangan selama satu semester' },
    'siswa-1300': { status: 'MENINGGAL', alasan_keluar: 'Meninggal dunia' },
  }
  // Later spreads win, so a slip outweighs a known account, and both outweigh the generated row.
  // An id in neither adds nothing.
  return [...pupils, ...leavers].map((one) => ({ ...one, ...known.get(one.id), ...slips[one.id] }))

  function pupil(n: number, tingkat: number, kelas_id: string | null): Row<typeof path> {
    const entered = start - tingkat + 10
    const jenis_kelamin = genderOf(n)
    const nama_siswa = nameOf(n, jenis_kelamin)
    // With entry in 2026 the birthday falls between 2010-07-15 and 2011-07-09, which makes a
    // newcomer about fifteen.
    const tanggal_lahir = addDays(`${entered - 16}-07-15`, scatter(n) % 360)
    const id = `siswa-${String(n).padStart(4, '0')}`
    const mark = scatter(n)
    const hasApp = mark % 4 > 0
    // Pupil 7 who entered in 2026 gets NIS 262700007 and NISN 0010100007. The running number at
    // the end keeps them apart.
    return {
      id,
      user_id: id,
      kelas_id,
      status: 'AKTIF',
      nama_siswa,
      // New pupils get their numbers later; until then a temporary one stands there.
      nis:
        mark % 97 === 0
          ? `1111${String(n).padStart(5, '0')}`
          : `${entered % 100}${(entered % 100) + 1}${String(n).padStart(5, '0')}`,
      nisn:
        mark % 89 === 0
          ? `9999${String(n).padStart(6, '0')}`
          : `${String((entered - 16) % 100).padStart(4, '0')}${String(100_000 + n).padStart(6, '0')}`,
      nik: mark % 23 === 0 ? null : `3273${tanggal_lahir.slice(2).replaceAll('-', '')}${String(n).padStart(6, '0')}`,
      no_kk: `3273${String(scatter(n * 29)).padStart(12, '0')}`,
      jenis_kelamin,
      tempat_lahir: pick(['Bandung', 'Sumedang', 'Garut', 'Cimahi', 'Jakarta'], mark),
      tanggal_lahir,
      agama: faithOf(nama_siswa),
      ...addressOf(n),
      no_hp: phoneOf(n),
      tinggi_badan: 150 + (mark % 30),
      berat_badan: 42 + (mark % 28),
      anak_ke: 1 + (mark % 4),
      sekolah_asal: pick(['SMPN 8 Bandung', 'SMPN 1 Cileunyi', 'MTsN 2 Bandung', 'SMP Plus Al-Ghifari'], mark),
      transportasi: pick(['SEPEDA_MOTOR', 'ANGKUTAN_UMUM', 'ANTAR_JEMPUT', 'JALAN_KAKI'], mark),
      nama_ayah: nameOf(n + 20_000, 'L'),
      pekerjaan_ayah: pick(['WIRASWASTA', 'BURUH', 'KARYAWAN_SWASTA', 'PNS', 'PEDAGANG', 'PETANI'], mark),
      pendidikan_ayah: pick(['SMA', 'SMP', 'S1', 'D3'], mark),
      penghasilan_ayah: pick(['1_2_JUTA', '2_3_JUTA', '3_5_JUTA', 'KURANG_1_JUTA'], mark),
      nama_ibu: nameOf(n + 30_000, 'P'),
      pekerjaan_ibu: pick(['IRT', 'PEDAGANG', 'GURU', 'KARYAWAN_SWASTA'], mark),
      pendidikan_ibu: pick(['SMA', 'SMP', 'S1', 'SD'], mark),
      no_hp_ortu: mark % 19 === 0 ? null : phoneOf(n + 20_000),
      nama_wali: null,
      tanggal_masuk: firstDaysOf(entered).Ganjil,
      no_rfid: mark % 6 ? String(2_000_000_000 + scatter(n * 31)) : null,
      foto: mark % 3 ? `foto/${jenis_kelamin}-${mark % 6}.png` : null,
      catatan: null,
      is_app_installed: hasApp,
      ...(hasApp && {
        app_version: '1.0.3',
        ota_version: '1.4.0',
        device_model: 'Xiaomi Redmi 12',
        device_os: 'Android 13',
      }),
    }
  }
}

/** In which class each pupil sat in every semester since he came, last year's graduates among them. */
export function seedEnrolments(school: Parameters<Seed>[0]): Row<typeof enrolments>[] {
  const semesters = school.find('academic/semester')
  const finals = attended(school).filter(({ tingkat }) => tingkat === 12)
  // The order matters: one step to the left is one year earlier.
  const romans = ['x', 'xi', 'xii', 'alumni']
  const thisYear = openingPeriod().start
  // Graduates are stored without a class, so they are dealt out in turn over the twelfth-grade
  // classes, xii-pplg-1 becoming alumni-pplg-1. This serves the reckoning below only; their stored
  // rows keep no class.
  const graduates = school
    .find(path, { status: 'LULUS' })
    .map((one, n) => ({ ...one, kelas_id: finals[n % finals.length]!.id.replace('xii', 'alumni') }))
  return [...school.find(path, { status: 'AKTIF' }), ...graduates].flatMap((siswa) => {
    const [grade = '', ...rest] = text(siswa.kelas_id).split('-')
    const entered = Number(text(siswa.tanggal_masuk).slice(0, 4))
    return semesters.flatMap((semester) => {
      const year = Number(text(semester.tahun_pelajaran_id).slice(3))
      // Someone in xi now was in x a year ago: 1 - 1 = 0. A graduate is alumni this year, xii last
      // year and x three years back.
      const then = romans[romans.indexOf(grade) - (thisYear - year)]
      // Years before entry would reach past the start of the list, and a graduate's present year
      // has no class to register.
      if (year < entered || then === 'alumni') return []
      const of = { siswa_id: siswa.id, semester_id: semester.id, tahun_pelajaran_id: semester.tahun_pelajaran_id }
      const isLast = siswa.status === 'LULUS' && then === 'xii' && semester.nama_semester === 'Genap'
      const status = isLast ? 'LULUS' : 'AKTIF'
      // Pupil and semester together make the id, so there is one registration for each pair. Only
      // the grade changes over the years; the rest of the class id stays.
      return { id: `${siswa.id}-${semester.id}`, ...of, kelas_id: [then, ...rest].join('-'), status }
    })
  })
}
