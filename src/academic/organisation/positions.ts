/** A part of a division's work, with a post of its own. */
export type PositionSlot = {
  /** Marks whoever fills it, as `assignment_flag`. */
  flag: string
  /** The post's usual title. */
  label: string
  /** Its duties, as printed. */
  description: string
  /**
   * Set on one slot per division, the one whose holder heads it. `divisionPosts` keeps that slot
   * out of the staff posts and takes its label as the title of a vacant top post; a division
   * without the mark would list all its slots as staff.
   */
  isLeader?: true
}

/**
 * Keyed by position code in capitals, because `getPositionSlots` uppercases what it is asked for.
 * The order within a division matters: people assigned without a flag fill the vacant posts from
 * top to bottom, so moving an entry can move such people to another post. A flag has to be unique
 * within its division, since lookups stop at the first match. Members refer to it through
 * `assignment_flag`, so renaming one cuts its holders off from their slot.
 */
const slots: Record<string, PositionSlot[]> = {
  KURIKULUM: [
    {
      flag: 'WAKA_KURIKULUM',
      label: 'Waka Bidang Kurikulum',
      description:
        'Memimpin perencanaan, pelaksanaan, dan evaluasi program kurikulum serta pembagian tugas mengajar guru.',
      isLeader: true,
    },
    {
      flag: 'PENJADWALAN',
      label: 'Staf Penjadwalan',
      description: 'Menyusun jadwal pelajaran dan jadwal piket, serta menyesuaikannya saat guru berhalangan.',
    },
    {
      flag: 'ASESMEN',
      label: 'Staf Asesmen',
      description: 'Menyiapkan asesmen formatif dan sumatif, bank soal, pengawas, serta rekap nilai rapor.',
    },
    {
      flag: 'KOSP',
      label: 'Staf KOSP',
      description: 'Menyusun dan memperbarui Kurikulum Operasional Satuan Pendidikan beserta perangkat ajarnya.',
    },
    {
      flag: 'P5',
      label: 'Staf P5',
      description: 'Mengoordinasikan Projek Penguatan Profil Pelajar Pancasila: tema, fasilitator, dan rapor projek.',
    },
    {
      flag: 'ADMINISTRASI',
      label: 'Staf Administrasi Kurikulum',
      description: 'Mengarsipkan dokumen kurikulum, jurnal mengajar, dan laporan supervisi.',
    },
  ],
  KESISWAAN: [
    {
      flag: 'WAKA_KESISWAAN',
      label: 'Waka Bidang Kesiswaan',
      description: 'Memimpin pembinaan siswa, tata tertib, organisasi siswa, dan kegiatan ekstrakurikuler.',
      isLeader: true,
    },
    {
      flag: 'KETERTIBAN',
      label: 'Staf Ketertiban',
      description: 'Menegakkan tata tertib, mencatat pelanggaran, dan menindaklanjutinya bersama wali kelas.',
    },
    {
      flag: 'OSIS',
      label: 'Staf OSIS',
      description: 'Membina pengurus OSIS dan mendampingi program kerja serta kegiatan siswa.',
    },
    {
      flag: 'PRESTASI',
      label: 'Staf Prestasi',
      description: 'Menjaring bakat siswa, menyiapkan peserta lomba, dan mendata prestasi.',
    },
    {
      flag: 'KARAKTER',
      label: 'Staf Karakter',
      description: 'Menjalankan program pembiasaan, keagamaan, dan penguatan karakter.',
    },
    {
      flag: 'PPKSP',
      label: 'Satgas PPKSP',
      description: 'Mencegah dan menangani kekerasan di sekolah serta mendampingi siswa yang terdampak.',
    },
  ],
  HUBIN: [
    {
      flag: 'WAKA_HUBIN',
      label: 'Waka Bidang Hubin',
      description: 'Memimpin kerja sama dengan dunia industri dan masyarakat serta pelaksanaan PKL.',
      isLeader: true,
    },
    {
      flag: 'KEMITRAAN',
      label: 'Staf Kemitraan DUDI',
      description: 'Menjajaki mitra industri, menyiapkan nota kesepahaman, dan memantau masa berlakunya.',
    },
    {
      flag: 'PKL',
      label: 'Staf Penempatan PKL',
      description: 'Menempatkan peserta PKL, mengatur pembimbing, dan memantau kehadiran serta jurnal mereka.',
    },
    {
      flag: 'BKK',
      label: 'Staf BKK',
      description: 'Menghubungkan alumni dengan lowongan kerja dan menelusuri serapan lulusan.',
    },
    {
      flag: 'TEFA',
      label: 'Staf TEFA',
      description: 'Mengembangkan teaching factory: produk, pesanan, dan keterlibatan siswa.',
    },
  ],
  SARPRAS: [
    {
      flag: 'WAKA_SARPRAS',
      label: 'Waka Bidang Sarpras',
      description: 'Memimpin perencanaan, pengadaan, dan pemeliharaan sarana serta prasarana sekolah.',
      isLeader: true,
    },
    {
      flag: 'INVENTARIS',
      label: 'Staf Inventaris',
      description: 'Mendata dan memberi label barang, mengelola peminjaman, serta melaporkan keadaannya.',
    },
    {
      flag: 'GEDUNG',
      label: 'Staf Pemeliharaan Gedung',
      description: 'Memeriksa ruang, listrik, dan air secara berkala serta menindaklanjuti kerusakan.',
    },
    {
      flag: 'K3',
      label: 'Staf K3 Lingkungan',
      description: 'Menjaga keselamatan dan kesehatan kerja di bengkel serta kebersihan lingkungan.',
    },
  ],
  TU_KEPALA: [
    {
      flag: 'KEPALA_TU',
      label: 'Koordinator TU',
      description: 'Memimpin layanan tata usaha dan membagi tugas tenaga administrasi.',
      isLeader: true,
    },
    {
      flag: 'PERSURATAN',
      label: 'Staf Persuratan',
      description: 'Mencatat surat masuk dan keluar, memberi nomor, serta mengarsipkannya.',
    },
    {
      flag: 'KEUANGAN',
      label: 'Staf Keuangan/SPP',
      description: 'Menerima pembayaran, membukukan kas, dan menyusun laporan keuangan.',
    },
    {
      flag: 'KEPEGAWAIAN',
      label: 'Staf Dapodik/Kepegawaian',
      description: 'Memutakhirkan Dapodik serta berkas, pangkat, dan kenaikan gaji berkala pegawai.',
    },
  ],
  BKK: [
    {
      flag: 'KETUA_BKK',
      label: 'Ketua BKK',
      description: 'Memimpin penyaluran lulusan dan kerja sama dengan pemberi kerja.',
      isLeader: true,
    },
    {
      flag: 'PENYALURAN',
      label: 'Staf Penyaluran Alumni',
      description: 'Mendata pencari kerja dan mendampingi lamaran, tes, serta wawancara.',
    },
    {
      flag: 'LOKER',
      label: 'Staf Kemitraan Loker',
      description: 'Mengumpulkan dan memeriksa lowongan dari perusahaan mitra.',
    },
    {
      flag: 'TRACER',
      label: 'Staf Tracer Study',
      description: 'Menelusuri keadaan alumni dan melaporkan tingkat serapannya.',
    },
  ],
  BPBK: [
    {
      flag: 'KOORDINATOR_BK',
      label: 'Koordinator BP/BK',
      description: 'Memimpin program bimbingan konseling dan membagi siswa asuh kepada para konselor.',
      isLeader: true,
    },
    {
      flag: 'PRIBADI_SOSIAL',
      label: 'Konselor Pribadi-Sosial',
      description: 'Mendampingi masalah pribadi, keluarga, dan pergaulan siswa.',
    },
    {
      flag: 'BELAJAR',
      label: 'Konselor Belajar',
      description: 'Membantu siswa mengatasi kesulitan belajar bersama guru mata pelajaran.',
    },
    {
      flag: 'KARIER',
      label: 'Konselor Karier',
      description: 'Membimbing pilihan studi lanjut, kerja, dan wirausaha.',
    },
  ],
}

/** The posts that a division is made of, in their order. Other divisions have a leader and staff. */
export const getPositionSlots = (code: string) => slots[code.toUpperCase()] ?? []

/**
 * Gives null for a missing or empty flag and for one that the division does not have, so
 * `leaderOf` can treat all three as "no slot". The code may be in any case, but the flag must
 * match exactly: ('hubin', 'PKL') gives "Staf Penempatan PKL", while ('HUBIN', 'INVENTARIS') gives
 * null.
 */
export const getSlotLabel = (code: string, flag?: string | null) =>
  (flag && getPositionSlots(code).find((slot) => slot.flag === flag)?.label) || null

/**
 * The list below is checked against this shape but keeps its narrower literal types. That is why
 * the callbacks that read it annotate their parameter as `Group`: it widens `codes` to plain
 * strings, so `includes` accepts any code, and makes `isAt` readable on entries that lack it.
 */
type Group = {
  /**
   * Ends up as a member of the `StrukturTab` union, so renaming one is a type change for whoever
   * uses that union.
   */
  id: string
  label: string
  /**
   * Position codes in capitals. Groups may overlap: KESISWAAN stands under both PIMPINAN and
   * KETARUNAAN. An empty list marks the group for codes that no other group names.
   */
  codes: readonly string[]
  /** Schools of other levels have no such posts. */
  isAt?: (jenjang: string) => boolean
}

/**
 * Expects a string in any case, so "smk" counts as well. Besides the three workshop groups it
 * decides whether HUBIN and BKK belong to the management.
 */
const isVocational = (jenjang: string) => ['SMK', 'MAK'].includes(jenjang.toUpperCase())
/**
 * Schools of these levels go without the BP/BK group and without deputies next to the principal.
 */
const isPrimary = (jenjang: string) => ['SD', 'MI'].includes(jenjang.toUpperCase())

/** The structure is looked at in groups of posts. */
export const STRUKTUR_TABS = [
  {
    id: 'PIMPINAN',
    label: 'Pimpinan',
    codes: ['KEPALA_SEKOLAH', 'KURIKULUM', 'KESISWAAN', 'HUBIN', 'SARPRAS', 'TU_KEPALA', 'BKK'],
  },
  {
    id: 'TATA_USAHA',
    label: 'Tata Usaha',
    codes: ['TU_PERSURATAN', 'TU_KEUANGAN', 'TU_KEPEGAWAIAN', 'TU_SARPRAS'],
  },
  { id: 'KAPROG', label: 'Kaprog', codes: ['KAPROG'], isAt: isVocational },
  { id: 'KABENG', label: 'Kabeng', codes: ['KABENG'], isAt: isVocational },
  { id: 'TOOLMAN', label: 'Toolman', codes: ['TOOLMAN'], isAt: isVocational },
  { id: 'WALI_KELAS', label: 'Wali Kelas', codes: ['WALIKELAS'] },
  { id: 'PEMBINA_ESKUL', label: 'Pembina Eskul', codes: ['PEMBINA_ESKUL'] },
  { id: 'BP_BK', label: 'BP/BK', codes: ['BPBK'], isAt: (jenjang) => !isPrimary(jenjang) },
  { id: 'GERBANG', label: 'Gerbang', codes: ['GERBANG'] },
  { id: 'PETUGAS_KELAS', label: 'Petugas Kelas', codes: ['PETUGAS_KELAS', 'PETUGAS_ABSENSI'] },
  {
    id: 'KOPERASI',
    label: 'Koperasi',
    codes: [
      'KETUA_KOPERASI',
      'BENDAHARA_KOPERASI',
      'SEKRETARIS_KOPERASI',
      'MANAJER_TOKO_KOPERASI',
      'PENGAWAS_KOPERASI',
    ],
  },
  {
    id: 'KETARUNAAN',
    label: 'Ketarunaan',
    codes: ['KEPALA_SEKOLAH', 'KESISWAAN', 'KETUA_PEMBINA_TARUNA', 'PEMBINA_ESKUL'],
  },
  // Whatever else the school has: only its chart tells.
  { id: 'LAINNYA', label: 'Jabatan Lainnya', codes: [] },
] as const satisfies readonly Group[]

/**
 * Derived from the list, so a new group extends the union by itself. This rests on `as const`:
 * with a plain `Group[]` annotation every id would widen to `string`.
 */
export type StrukturTab = (typeof STRUKTUR_TABS)[number]['id']

/**
 * Looks through the groups of all levels, whether or not the school at hand shows them, and
 * compares codes exactly as written. LAINNYA has no codes and so never matches: KOORDINATOR_DHUHA
 * gives false and can be told apart as one of the remaining posts.
 */
export const isInGroup = (code: string) => STRUKTUR_TABS.some(({ codes }: Group) => codes.includes(code))

/**
 * A group without `isAt` is shown everywhere. The fallback has to be `??`, since `||` would turn a
 * false answer into true and show every group. Of the 13 groups an SMK keeps all, an SMP loses
 * KAPROG, KABENG and TOOLMAN and keeps 10, and an SD loses BP_BK as well and keeps 9.
 */
export const tabsAt = (jenjang: string) => STRUKTUR_TABS.filter((tab: Group) => tab.isAt?.(jenjang) ?? true)

/** Who stands next to the principal, and who runs the school's daily work. */
export function managementCodes(jenjang: string) {
  // Has to come before the vocational check, whose other branch would otherwise give a primary
  // school KURIKULUM and KESISWAAN as deputies.
  if (isPrimary(jenjang)) return { wakil: [], operasional: ['TU_KEPALA'] }
  // A vocational school adds HUBIN to the deputies and BKK to the daily work; the rest is the same
  // for both. The principal's own code is in neither list. A code may be listed although the
  // school has no such unit, because `buildManagementTree` skips codes without units.
  return isVocational(jenjang)
    ? { wakil: ['KURIKULUM', 'KESISWAAN', 'HUBIN'], operasional: ['SARPRAS', 'TU_KEPALA', 'BKK'] }
    : { wakil: ['KURIKULUM', 'KESISWAAN'], operasional: ['SARPRAS', 'TU_KEPALA'] }
}
