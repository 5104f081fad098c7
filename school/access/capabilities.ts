// What each module lets people do. A right is written `family.module.action`.

const actions: Record<string, string> = {
  'view.list': 'melihat daftar',
  view: 'melihat',
  create: 'menambah',
  update: 'mengubah',
  delete: 'menghapus',
  manage: 'mengelola',
  'set.active': 'mengaktifkan',
  approve: 'menyetujui',
}

const modules: Record<string, [title: string, actions: string]> = {
  'core.users': ['Pengguna', 'view.list create update delete'],
  'core.users.roles': ['Peran pengguna', 'update'],
  'core.system.config': ['Pengaturan sistem', 'view update'],
  'core.sekolah': ['Profil sekolah', 'view.profile update.profile'],
  'core.auth': ['Akun sendiri', 'logout'],
  'academic.years': ['Tahun pelajaran', 'view.list create update delete'],
  'academic.semesters': ['Semester', 'view.list create update delete set.active'],
  'academic.structures': ['Jurusan dan struktur organisasi', 'view.list view.tree create update delete'],
  'academic.classes': ['Kelas', 'view.list create update delete'],
  'academic.subjects': ['Mata pelajaran', 'view.list create update delete manage'],
  'academic.teachers': ['Guru dan staf', 'view.list create update delete manage'],
  'academic.students': ['Siswa', 'view.list create update delete manage'],
  'academic.teaching': ['Penugasan mengajar', 'view manage'],
  'academic.schedules': ['Jadwal pelajaran', 'view.list manage'],
  'academic.homeroom': ['Kelas binaan', 'manage'],
  'academic.transitions': ['Kenaikan dan kelulusan', 'manage'],
  'academic.manage': ['Data akademik', 'academic'],
  'academic.dapodik': ['Dapodik', 'view'],
  'academic.activities': ['Nilai', 'grades.view grades.update'],
  'academic.pleno': ['Rapat pleno', 'view manage'],
  'rapor.settings': ['Rapor', 'view manage'],
  'attendance.gate': ['Gerbang', 'scan tap.entry'],
  'attendance.reports': ['Rekap presensi', 'view'],
  'attendance.schedules': ['Jadwal presensi', 'view.list'],
  'attendance.sessions': ['Sesi mengajar', 'view.list create update.attendance'],
  'attendance.scan': ['Pindai presensi', ''],
  'curriculum.view': ['Kurikulum: melihat', ''],
  'curriculum.manage': ['Kurikulum: mengelola', ''],
  'cbt.exam': ['Ujian', 'take manage'],
  'affairs.violations': ['Pelanggaran', 'view.list report'],
  'kesiswaan.view': ['Kesiswaan: melihat', ''],
  'kesiswaan.manage': ['Kesiswaan: mengelola', ''],
  'bk.cases': ['Kasus konseling', 'view.list manage'],
  'bk.recyclebin': ['Kasus yang dihapus', 'restore'],
  'bpbk.view': ['BP/BK: melihat', ''],
  'bpbk.manage': ['BP/BK: mengelola', ''],
  view_bpbk: ['BP/BK: melihat', ''],
  'hubin.view': ['Hubungan industri: melihat', ''],
  'hubin.manage': ['Hubungan industri: mengelola', ''],
  'hubin.partners': ['Mitra industri', 'manage'],
  'hubin.mou': ['Kerja sama industri', 'view.list manage'],
  'hubin.pkl': ['PKL', 'view.list manage'],
  'hubin.guidance': ['Bimbingan PKL', 'manage'],
  'hubin.logbook': ['Jurnal PKL', 'manage'],
  'hubin.absensi': ['Presensi PKL', 'view.history'],
  'hubin.tefa': ['Teaching factory', 'manage'],
  'hubin.tracer': ['Penelusuran alumni', 'view manage'],
  'hubin.lamaran': ['Lamaran kerja', 'manage'],
  'hubin.bkk': ['Bursa kerja', 'manage'],
  'hubin.self': ['PKL sendiri', 'pkl logbook bkk tracer'],
  'bkk.view': ['BKK: melihat', ''],
  'bkk.manage': ['BKK: mengelola', ''],
  'correspondence.inbox': ['Surat masuk', 'view manage'],
  'correspondence.outbox': ['Surat keluar', 'view manage sign'],
  'sarpras.view': ['Sarpras: melihat', ''],
  'sarpras.manage': ['Sarpras: mengelola', ''],
  'sarpras.inventory': ['Inventaris', 'view.list manage'],
  'sarpras.loans': ['Peminjaman barang', 'view.list manage'],
  'sarpras.repairs': ['Perbaikan', 'manage'],
  'coop.pos': ['Kasir koperasi', 'access'],
  'coop.manage': ['Koperasi: mengelola', ''],
  'cooperative.dashboard': ['Dasbor koperasi', 'view'],
  'cooperative.members': ['Anggota koperasi', 'view view.list create update activate manage'],
  'cooperative.savings': ['Simpanan', 'view.list deposit withdraw'],
  'cooperative.loans': ['Pinjaman', 'view.list approve repay'],
  'cooperative.pos': ['Kasir', 'access'],
  'cooperative.store': ['Toko koperasi', 'products.view.list products.update orders.manage inventory.manage'],
  'cooperative.shu': ['SHU', 'view.report calculate approve manage'],
  'cooperative.rat': ['RAT', 'view vote manage'],
  'cooperative.reports': ['Laporan koperasi', 'view.daily view.monthly view.financial'],
  'cooperative.assets': ['Aset koperasi', 'view.list create manage'],
  'cooperative.tickets': ['Keluhan anggota', 'view.list reply manage'],
  'whatsapp.manage': ['WhatsApp', 'config'],
  'notify.send': ['Pemberitahuan', 'test.whatsapp'],
  'dashboard.view': ['Dasbor', 'guru walikelas kurikulum kesiswaan hubin bkk kepsek gerbang petugas'],
}

/** The catalogue of rights, as roles and posts are given them. */
export const capabilities = Object.entries(modules).flatMap(([path, [title, words]]) => {
  const [group, module = 'general'] = path.split('.')
  if (!words) return [{ id: path, group, module: 'general', description: title }]
  return words.split(' ').map((action) => {
    return { id: `${path}.${action}`, group, module, description: `${title}: ${actions[action] ?? action}` }
  })
})

/** The rights that these words name; one that ends with `*` stands for all that begin so. */
const rights = (words: string) =>
  words
    .trim()
    .split(/\s+/)
    .flatMap((word) => {
      const start = word.endsWith('*') && word.slice(0, -1)
      return start ? capabilities.map(({ id }) => id).filter((id) => id.startsWith(start)) : word
    })

/** Whoever has one of these counts as the holder of a post; administrators reach the same screens without. */
const ofPosts = /^dashboard\.|^cbt\.exam\.take|^hubin\.(self|partners|mou)|^attendance\.gate|^cooperative\.|^coop\./

/** What a role may do, before anything that its holder's posts add. */
export const rightsOfRole: Record<string, string[]> = {
  ADMIN: capabilities.map(({ id }) => id).filter((id) => !ofPosts.test(id)),
  GURU: rights(`
    academic.teaching.view academic.schedules.view.list academic.activities.grades.update
    attendance.sessions* affairs.violations.report core.sekolah.view.profile core.auth.logout dashboard.view.guru
  `),
  TENDIK: rights('core.sekolah.view.profile core.auth.logout'),
  SISWA: rights('cbt.exam.take core.auth.logout hubin.self*'),
  ORANG_TUA: rights('core.auth.logout'),
  ANGGOTA_KOPERASI_EXTERNAL: rights('core.auth.logout cooperative.rat.view cooperative.rat.vote'),
}

/** What a post in the organisation structure adds. */
export const rightsOfPost: Record<string, string[]> = {
  KEPALA_SEKOLAH: rights('dashboard.view.kepsek attendance.reports.view correspondence.outbox.sign'),
  KURIKULUM: rights(`
    dashboard.view.kurikulum curriculum* attendance.reports.view academic.dapodik.view academic.years*
    academic.semesters* academic.structures* academic.classes* academic.subjects* academic.teachers* academic.students*
    academic.teaching* academic.schedules*
  `),
  KESISWAAN: rights('dashboard.view.kesiswaan kesiswaan* affairs* attendance.reports.view'),
  HUBIN: rights(`
    dashboard.view.hubin hubin.view hubin.manage hubin.partners* hubin.mou* hubin.pkl* hubin.guidance* hubin.logbook*
    hubin.absensi* hubin.tefa* hubin.tracer* hubin.lamaran* hubin.bkk*
  `),
  KAPROG: rights('academic.structures.view.list'),
  SARPRAS: rights('sarpras*'),
  BKK: rights('dashboard.view.bkk bkk* hubin.bkk.manage hubin.tracer.manage'),
  BPBK: rights('bpbk* bk.* view_bpbk'),
  WALIKELAS: rights('dashboard.view.walikelas academic.homeroom.manage attendance.reports.view'),
  TOOLMAN: rights('sarpras.loans*'),
  GERBANG: rights('dashboard.view.gerbang attendance.gate*'),
  PETUGAS_KELAS: rights('dashboard.view.petugas attendance.sessions.view.list attendance.sessions.create'),
  TU_KEPALA: rights(`
    academic.teachers* academic.students* academic.dapodik.view attendance.reports.view
    correspondence.inbox* correspondence.outbox.view correspondence.outbox.manage
  `),
  TU_PERSURATAN: rights('correspondence.inbox* correspondence.outbox.view correspondence.outbox.manage'),
  TU_KEPEGAWAIAN: rights('academic.teachers*'),
  KETUA_KOPERASI: rights('coop*'),
  BENDAHARA_KOPERASI: rights(`
    coop.* cooperative.dashboard* cooperative.members* cooperative.savings* cooperative.loans.view.list
    cooperative.loans.repay cooperative.pos* cooperative.store* cooperative.shu.calculate cooperative.shu.view.report
    cooperative.reports* cooperative.rat* cooperative.assets*
  `),
  MANAJER_TOKO_KOPERASI: rights('coop.pos* cooperative.pos* cooperative.store*'),
}
