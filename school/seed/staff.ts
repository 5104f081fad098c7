/*
 * Makes up the register of teachers and staff, and lists the demo accounts that go with it.
 * `seedStaff` joins three groups: demo people with a `guru` record, numbered teachers and office
 * workers. It hands each to `employee`, which derives the remaining fields from a number and lets
 * given values win. A few teachers are altered afterwards. The same number gives the same choices,
 * though birth dates that no staff number settles count back from today.
 */
import { text } from '../engine/action.ts'
import { addDays, today } from '../engine/clock.ts'
import { once } from '../engine/once.ts'
import type { Row, Seed } from '../engine/store.ts'
import { addressOf, faithOf, genderOf, nameOf, phoneOf, pick, scatter } from './names.ts'

type Guru = Row<'academic/guru'>

export type Person = {
  /** Before `@sekolah.test`, and the user's id. */
  login: string
  /** What the account shows, for the list at the first start. */
  shows: string
  /**
   * With titles, since it goes into `nama_guru` as it stands.
   */
  name: string
  gender: 'L' | 'P'
  role: string
  /** The post held in the organisation structure. */
  post?: string
  /** Further rights, which no post gives. */
  capabilities?: string[]
  /** The record in the staff register; who has none is not employed by the school. */
  guru?: Partial<Guru>
}

/**
 * Whatever stands in `more` overrides the defaults, and later overrides what `employee` works out.
 */
const teacher = (nip: string, more: Partial<Guru> = {}) => ({ nip, jenis_ptk: 'PENDIDIK', ...more })
/**
 * A null `nip` is kept as null: `employee` spreads the given person last, over any number it built
 * itself.
 */
const office = (nip: string | null) => ({ nip, jenis_ptk: 'TENAGA_KEPENDIDIKAN', pendidikan_terakhir: 'SMA' })

/** One account for every kind of user of the first school, besides its pupils. */
export const demoStaff: Person[] = [
  { login: 'admin', shows: 'administrator', name: 'Ratna Wulandari, S.Kom.', gender: 'P', role: 'ADMIN' },
  {
    login: 'kepsek',
    shows: 'kepala sekolah',
    name: 'Dr. H. Bambang Sutrisno, M.Pd.',
    gender: 'L',
    role: 'GURU',
    post: 'KEPALA_SEKOLAH',
    guru: teacher('196805121994031007', { pangkat_golongan: 'IV/c - Pembina Utama Muda' }),
  },
  {
    login: 'guru',
    shows: 'guru mata pelajaran',
    name: 'Budi Santoso, S.Pd.',
    gender: 'L',
    role: 'GURU',
    guru: teacher('198703152011011004'),
  },
  {
    login: 'walikelas',
    shows: 'wali kelas',
    name: 'Siti Nurhaliza Rahmawati, S.Pd.',
    gender: 'P',
    role: 'GURU',
    post: 'WALIKELAS',
    guru: teacher('198911202014032005'),
  },
  {
    login: 'kurikulum',
    shows: 'wakil kepala sekolah, kurikulum',
    name: 'Dewi Anggraini Kusumawardhani, M.Pd.',
    gender: 'P',
    role: 'GURU',
    post: 'KURIKULUM',
    guru: teacher('197906042005012009'),
  },
  {
    login: 'kaprog',
    shows: 'ketua program keahlian',
    name: 'Agus Firmansyah, S.T.',
    gender: 'L',
    role: 'GURU',
    post: 'KAPROG',
    guru: teacher('198208172009021003'),
  },
  {
    login: 'piket',
    shows: 'guru piket',
    name: 'Rina Marlina, S.Pd.',
    gender: 'P',
    role: 'GURU',
    guru: teacher('199001092015032006', { is_piket_guru: true, active_piket_count: 1 }),
  },
  {
    login: 'bpbk',
    shows: 'guru BK',
    name: 'Yuliana Puspitasari, S.Psi.',
    gender: 'P',
    role: 'GURU',
    post: 'BPBK',
    guru: teacher('198507242010012011'),
  },
  {
    login: 'kesiswaan',
    shows: 'wakil kepala sekolah, kesiswaan',
    name: 'Hendra Gunawan, S.Pd., M.M.',
    gender: 'L',
    role: 'GURU',
    post: 'KESISWAAN',
    guru: teacher('197512032003121005'),
  },
  {
    login: 'hubin',
    shows: 'wakil kepala sekolah, hubungan industri',
    name: 'Ir. Taufik Hidayatullah, M.T.',
    gender: 'L',
    role: 'GURU',
    post: 'HUBIN',
    guru: teacher('197203281999031004'),
  },
  {
    login: 'pembimbing',
    shows: 'pembimbing PKL',
    name: 'Maya Sari Dewi, S.Kom.',
    gender: 'P',
    role: 'GURU',
    capabilities: ['hubin.guidance.manage', 'hubin.pkl.view.list'],
    guru: teacher('199204182019032007', { is_pembimbing_pkl: true, active_pkl_count: 12 }),
  },
  {
    login: 'tu',
    shows: 'kepala tata usaha',
    name: 'Sri Hartati, S.E.',
    gender: 'P',
    role: 'TENDIK',
    post: 'TU_KEPALA',
    guru: { ...office('197001251992032003'), pendidikan_terakhir: 'S1' },
  },
  {
    login: 'sarpras',
    shows: 'wakil kepala sekolah, sarana prasarana',
    name: 'Dedi Kurniawan, S.T.',
    gender: 'L',
    role: 'GURU',
    post: 'SARPRAS',
    guru: teacher('197810102006041012'),
  },
  {
    login: 'toolman',
    shows: 'toolman bengkel',
    name: 'Asep Saepudin',
    gender: 'L',
    role: 'TENDIK',
    post: 'TOOLMAN',
    guru: office(null),
  },
  {
    login: 'gerbang',
    shows: 'petugas gerbang',
    name: 'Slamet Riyadi',
    gender: 'L',
    role: 'TENDIK',
    post: 'GERBANG',
    guru: office(null),
  },
  {
    login: 'koperasi',
    shows: 'bendahara koperasi',
    name: 'Nining Suryaningsih, A.Md.',
    gender: 'P',
    role: 'TENDIK',
    post: 'BENDAHARA_KOPERASI',
  },
  {
    login: 'anggota',
    shows: 'anggota koperasi dari luar',
    name: 'Joko Widianto',
    gender: 'L',
    role: 'ANGGOTA_KOPERASI_EXTERNAL',
  },
  // What the domains add, each as `staff` in its own `staff.ts`.
  ...Object.values(import.meta.glob<Person[]>('../**/staff.ts', { eager: true, import: 'staff' })).flat(),
]
// Runs as the module loads, after the domains' accounts have been joined in, so that their logins
// are held against these too.
demoStaff.map(({ login }) => login).forEach(once('The demo account'))

/**
 * With the 12 office workers and the 14 demo people above who have a `guru` record, this makes
 * 110. Accounts added by domains come on top.
 */
const TEACHERS = 84
const OFFICE = 12
/**
 * Repeated entries weigh more: 'S.Pd.' comes up for 2 remainders of 9, and 'PNS' below for 3 of 8.
 */
const degrees = ['S.Pd.', 'S.Pd.', 'S.T.', 'S.Kom.', 'M.Pd.', 'S.E.', 'S.Pd., M.Si.', 'S.Ag.', 'S.Sn.']
const employment = ['PNS', 'PNS', 'PPPK', 'PNS', 'GTY', 'HONORER', 'PPPK', 'GTT']

/** The register of all teachers and staff: 110 people, some with the gaps that real registers have. */
export const seedStaff: Seed<'academic/guru'> = () => {
  // `n` counts only those with a record. Putting somebody in the middle shifts the numbers of all
  // who follow, and with them their made-up phones, addresses and cards.
  const demo = demoStaff
    .filter(({ guru }) => guru)
    .map(({ login, name, gender, guru }, n) =>
      employee(n, { id: `guru-${login}`, user_id: login, nama_guru: name, jenis_kelamin: gender, ...guru }),
    )
  // The offset of 5000 gives teachers other name numbers than the workers at 6000 and the mothers
  // at 9000.
  const teachers = Array.from({ length: TEACHERS }, (_, n) => {
    const gender = genderOf(n + 5000)
    const nama_guru = `${nameOf(n + 5000, gender)}, ${pick(degrees, scatter(n))}`
    // Ids count from 1 while `n` counts from 0, so the duty desk falls to guru-061 to guru-072.
    // The closing digit matters: `lessonsOf` in `plan.ts` tells these teachers from the demo ones
    // by it.
    const id = `guru-${String(n + 1).padStart(3, '0')}`
    // Twelve of them take turns at the duty desk.
    const duty = n >= 60 && n < 72 && { is_piket_guru: true, active_piket_count: 1 }
    // Nine look after the seeded interns.
    const interns = n >= 39 && n < 48 && { is_pembimbing_pkl: true }
    // Teachers take the numbers 50 to 133 and workers 200 to 211, leaving those below 50 to the
    // demo staff. The ranges must not meet, because the number ends the `nip` and the `nik`.
    return employee(n + 50, {
      id,
      user_id: id,
      nama_guru,
      jenis_kelamin: gender,
      jenis_ptk: 'PENDIDIK',
      ...duty,
      ...interns,
    })
  })
  const workers = Array.from({ length: OFFICE }, (_, n) => {
    const gender = genderOf(n + 6000)
    const id = `staf-${String(n + 1).padStart(3, '0')}`
    const more = { jenis_kelamin: gender, ...office(null), status_kepegawaian: pick(['HONORER', 'PNS'], n) } as const
    return employee(n + 200, { id, user_id: id, nama_guru: nameOf(n + 6000, gender), ...more })
  })
  // Two share a number by mistake, and one has only a temporary one.
  teachers[7] = { ...teachers[7]!, nip: teachers[6]!.nip }
  // Set after `employee` has run, so that birth date, entry and status stay as they were worked
  // out and are not read from this number.
  teachers[8] = { ...teachers[8]!, nip: '999000000000000008' }
  // Records from before the kinds of staff were renamed.
  teachers[9] = { ...teachers[9]!, jenis_ptk: 'GURU' }
  return [...demo, ...teachers, ...workers]
}

/**
 * Fills in a whole record around what is given. A given `nip` settles birth and entry:
 * 198703152011011004 yields 1987-03-15 and 2011-01-01. Without one, both dates are made up and a
 * number is built from them.
 */
function employee(n: number, person: Guru): Guru {
  // A civil servant's number begins with the day of birth and the month of entry.
  const [, year, month, date, entry, from] = text(person.nip).match(/^(\d{4})(\d\d)(\d\d)(\d{4})(\d\d)/) ?? []
  // From 24 to 60 years.
  const age = 24 + (scatter(n * 3) % 37)
  const tanggal_lahir = year
    ? `${year}-${month}-${date}`
    : addDays(today(), -Math.round(age * 365.25) - (scatter(n) % 360))
  // Entry lies 8583 days after birth. The youngest made-up person was born at least 8766 days ago,
  // so this date is in the past for everybody without a given number.
  const tmt_guru = entry ? `${entry}-${from}-01` : addDays(tanggal_lahir, Math.round(23.5 * 365.25))
  const status_kepegawaian = person.nip ? 'PNS' : pick(employment, scatter(n))
  // Only these two kinds get a built number and a rank; for the others both are null unless given.
  const isCivilServant = status_kepegawaian === 'PNS' || status_kepegawaian === 'PPPK'
  const hasApp = scatter(n * 7) % 3 > 0
  // Eight digits of birth, six of entry, one for gender and three for `n`, eighteen in all. An `n`
  // above 999 would make it longer.
  const nip = `${tanggal_lahir.replaceAll('-', '')}${tmt_guru.slice(0, 7).replace('-', '')}${
    person.jenis_kelamin === 'L' ? 1 : 2
  }${String(n).padStart(3, '0')}`
  // The order counts: `person` comes last, so given fields replace the made-up ones, even with
  // null. Photos exist for two of three remainders, and as the same scattered number picks the
  // file, only the digits 1, 2, 4 and 5 occur, all of which `pictureAt` can draw. Where `hasApp`
  // is false, spreading it adds no device fields.
  return {
    nip: isCivilServant ? nip : null,
    nuptk: scatter(n) % 4 ? String(1_000_000_000_000_000 + scatter(n) * 7919) : null,
    nik: `3273${tanggal_lahir.slice(2).replaceAll('-', '')}${String(n).padStart(6, '0')}`,
    no_kk: `3273${String(scatter(n * 19)).padStart(12, '0')}`,
    npwp: null,
    nama_ibu_kandung: nameOf(n + 9000, 'P'),
    no_hp: phoneOf(n),
    ...addressOf(n),
    tempat_lahir: pick(['Bandung', 'Garut', 'Sumedang', 'Tasikmalaya', 'Yogyakarta'], scatter(n)),
    tanggal_lahir,
    agama: faithOf(text(person.nama_guru)),
    status_kepegawaian,
    pendidikan_terakhir: 'S1',
    pangkat_golongan: isCivilServant
      ? pick(['III/b - Penata Muda Tk. I', 'III/d - Penata Tk. I', 'IV/a - Pembina'], n)
      : null,
    tmt_guru,
    no_rfid: scatter(n) % 5 ? String(1_000_000_000 + scatter(n * 23)) : null,
    max_jp: scatter(n) % 6 ? null : 30,
    foto: scatter(n) % 3 ? `foto/${text(person.jenis_kelamin)}-${scatter(n) % 6}.png` : null,
    is_app_installed: hasApp,
    ...(hasApp && {
      app_version: '1.0.3',
      ota_version: '1.4.0',
      device_model: 'Samsung (SM-A155F)',
      device_os: 'Android 14',
    }),
    ...person,
  }
}
