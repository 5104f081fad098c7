/** A post in the organisation structure, as the signed-in user carries it. */
type Post = [code: string, name: string]

/**
 * Only `email`, `shows`, `name` and `role` are needed. The outside member of the cooperative, last
 * in the list, carries just these and a gender. What does not apply to a person is left out, not
 * set to null.
 */
export type Person = {
  /**
   * A short word without an @, different for each entry of the list. The tests ask as 'guru',
   * 'kesiswaan', 'walikelas' and 'siswa', and the seeded achievements name 'kesiswaan' as their
   * `petugas_id`, so renaming an entry here means looking for the same word there.
   */
  email: string
  /** What the account shows, for the list printed at the first start. */
  shows: string
  /**
   * Academic degrees and titles are part of this one string, before or after the name. There is no
   * separate field for them.
   */
  name: string
  /**
   * A plain string, so the compiler does not notice a misspelt role. The role alone does not tell
   * duties apart: the principal, a homeroom teacher and a plain subject teacher are all 'GURU' and
   * differ in `posts` and `capabilities`.
   */
  role: string
  /**
   * The code, first in the pair, is the part that access rules compare, as in
   * `holdersOf('KAPROG')`; the second part is a title to read. A changed code therefore has to be
   * changed in those rules too. The field takes several posts, though no entry below has more than
   * one.
   */
  posts?: Post[]
  /**
   * Eighteen digits have to stay a string: above 9007199254740991 a JavaScript number no longer
   * keeps its last digits exactly. The administrator, the toolman, the gate officer and the two
   * people of the cooperative have none.
   */
  nip?: string
  gender?: 'L' | 'P'
  /** Educator or office staff; without it the person is not in the staff register. */
  jenis_ptk?: 'PENDIDIK' | 'TENAGA_KEPENDIDIKAN'
  /**
   * Rights are compared as text, so the spelling has to match the rule. Writing achievements, for
   * example, asks for 'kesiswaan.manage' or 'bpbk.manage', which the entries 'kesiswaan' and
   * 'bpbk' carry. Someone may also get access without any entry here: the head of programme has
   * none and reaches the students of his major through his post.
   */
  capabilities?: string[]
  /** Further fields of the teacher profile. */
  profile?: Record<string, unknown>
}

/**
 * Spread at the top of an entry, so that a key written below it would win. Without `as const` the
 * type of `jenis_ptk` would widen to string and the entries would no longer fit `Person`.
 */
const teacher = { role: 'GURU', jenis_ptk: 'PENDIDIK' } as const
/**
 * Shared by the head of administration, the toolman and the gate officer. The administrator and
 * the two people of the cooperative spread neither constant and so have no `jenis_ptk`.
 */
const office = { role: 'TENDIK', jenis_ptk: 'TENAGA_KEPENDIDIKAN' } as const

/** One account for every kind of user of the first school. */
export const demoStaff: Person[] = [
  { email: 'admin', shows: 'administrator', name: 'Ratna Wulandari, S.Kom.', role: 'ADMIN', gender: 'P' },
  {
    ...teacher,
    email: 'kepsek',
    shows: 'kepala sekolah',
    name: 'Dr. H. Bambang Sutrisno, M.Pd.',
    nip: '196805121994031007',
    gender: 'L',
    posts: [['KEPALA_SEKOLAH', 'Kepala Sekolah']],
    capabilities: ['dashboard.view.kepsek', 'attendance.reports.view', 'correspondence.outbox.sign'],
  },
  {
    ...teacher,
    email: 'guru',
    shows: 'guru mata pelajaran',
    name: 'Budi Santoso, S.Pd.',
    nip: '198703152011011004',
    gender: 'L',
  },
  {
    ...teacher,
    email: 'walikelas',
    shows: 'wali kelas',
    name: 'Siti Nurhaliza Rahmawati, S.Pd.',
    nip: '198911202014032005',
    gender: 'P',
    posts: [['WALIKELAS', 'Wali Kelas']],
    capabilities: ['dashboard.view.walikelas', 'academic.homeroom.manage'],
  },
  {
    ...teacher,
    email: 'kurikulum',
    shows: 'wakasek kurikulum',
    name: 'Dewi Anggraini Kusumawardhani, M.Pd.',
    nip: '197906042005012009',
    gender: 'P',
    posts: [['WAKASEK_KURIKULUM', 'Wakil Kepala Sekolah Bidang Kurikulum']],
    capabilities: [
      'dashboard.view.kurikulum',
      'curriculum.view',
      'curriculum.manage',
      'academic.teaching.view',
      'academic.teaching.manage',
      'academic.schedules.view.list',
    ],
  },
  {
    ...teacher,
    email: 'kaprog',
    shows: 'kepala program keahlian',
    name: 'Agus Firmansyah, S.T.',
    nip: '198208172009021003',
    gender: 'L',
    posts: [['KAPROG', 'Kepala Program Keahlian']],
  },
  {
    ...teacher,
    email: 'piket',
    shows: 'guru piket',
    name: 'Rina Marlina, S.Pd.',
    nip: '199001092015032006',
    gender: 'P',
    posts: [['PIKET', 'Guru Piket']],
    profile: { is_piket_guru: true, active_piket_count: 1 },
  },
  {
    ...teacher,
    email: 'bpbk',
    shows: 'guru BK',
    name: 'Yuliana Puspitasari, S.Psi.',
    nip: '198507242010012011',
    gender: 'P',
    posts: [['BPBK', 'Bimbingan dan Konseling']],
    capabilities: ['bpbk.view', 'bpbk.manage', 'bk.cases.view.list', 'bk.cases.manage', 'view_bpbk'],
  },
  {
    ...teacher,
    email: 'kesiswaan',
    shows: 'wakasek kesiswaan',
    name: 'Hendra Gunawan, S.Pd., M.M.',
    nip: '197512032003121005',
    gender: 'L',
    posts: [['WAKASEK_KESISWAAN', 'Wakil Kepala Sekolah Bidang Kesiswaan']],
    capabilities: ['kesiswaan.view', 'kesiswaan.manage', 'dashboard.view.kesiswaan', 'affairs.violations.report'],
  },
  {
    ...teacher,
    email: 'hubin',
    shows: 'wakasek hubungan industri',
    name: 'Ir. Taufik Hidayatullah, M.T.',
    nip: '197203281999031004',
    gender: 'L',
    posts: [['WAKASEK_HUBIN', 'Wakil Kepala Sekolah Bidang Hubungan Industri']],
    capabilities: [
      'hubin.view',
      'hubin.manage',
      'hubin.partners.manage',
      'hubin.mou.manage',
      'hubin.pkl.manage',
      'hubin.pkl.view.list',
      'dashboard.view.hubin',
    ],
  },
  {
    ...teacher,
    email: 'pembimbing',
    shows: 'pembimbing PKL',
    name: 'Maya Sari Dewi, S.Kom.',
    nip: '199204182019032007',
    gender: 'P',
    posts: [['PEMBIMBING_PKL', 'Pembimbing PKL']],
    capabilities: ['hubin.guidance.manage', 'hubin.pkl.view.list'],
    profile: { is_pembimbing_pkl: true, active_pkl_count: 12 },
  },
  {
    ...office,
    email: 'tu',
    shows: 'kepala tata usaha',
    name: 'Sri Hartati, S.E.',
    nip: '197001251992032003',
    gender: 'P',
    posts: [['TU_KEPALA', 'Kepala Tata Usaha']],
    capabilities: ['academic.teachers.view.list', 'correspondence.inbox.manage', 'correspondence.outbox.manage'],
  },
  {
    ...teacher,
    email: 'sarpras',
    shows: 'wakasek sarana prasarana',
    name: 'Dedi Kurniawan, S.T.',
    nip: '197810102006041012',
    gender: 'L',
    posts: [['WAKASEK_SARPRAS', 'Wakil Kepala Sekolah Bidang Sarana Prasarana']],
    capabilities: ['sarpras.view', 'sarpras.manage', 'sarpras.inventory.manage', 'sarpras.loans.manage'],
  },
  {
    ...office,
    email: 'toolman',
    shows: 'toolman bengkel',
    name: 'Asep Saepudin',
    gender: 'L',
    posts: [['TOOLMAN', 'Toolman']],
    capabilities: ['sarpras.loans.manage'],
  },
  {
    ...office,
    email: 'gerbang',
    shows: 'petugas gerbang',
    name: 'Slamet Riyadi',
    gender: 'L',
    posts: [['GERBANG', 'Petugas Gerbang']],
    capabilities: ['attendance.gate.scan', 'attendance.gate.tap.entry', 'dashboard.view.gerbang'],
  },
  {
    // Employed by the cooperative, not by the school.
    role: 'PEGAWAI',
    email: 'koperasi',
    shows: 'bendahara koperasi',
    name: 'Nining Suryaningsih, A.Md.',
    gender: 'P',
    posts: [['BENDAHARA_KOPERASI', 'Bendahara Koperasi']],
    capabilities: ['coop.pos.access', 'cooperative.pos.access', 'coop.manage', 'cooperative.dashboard.view'],
  },
  {
    role: 'ANGGOTA_KOPERASI_EXTERNAL',
    email: 'anggota',
    shows: 'anggota koperasi dari luar',
    name: 'Joko Widianto',
    gender: 'L',
  },
]
