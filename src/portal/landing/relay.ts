/*
 * Holds the map of which module offers which menus at each stage of a pupil's time at school, and
 * works out the order in which the modules take their turn. The stage ids tie the stages to the
 * menus, and the lens keys tie the points of view to the roles named on a menu. relayOf joins the
 * two: it takes the modules, one stage and one lens, and returns display-ready copies without
 * changing the tables.
 */
import {
  Boxes,
  Briefcase,
  ClipboardCheck,
  FileText,
  GraduationCap,
  HeartHandshake,
  ScanLine,
  Users,
  type LucideIcon,
} from 'lucide-react'

const stage = (id: string, label: string, sub: string, avatarIcon: string, studentStatus: string) => ({
  id,
  label,
  sub,
  avatarIcon,
  studentStatus,
})

/**
 * The ids are the keys of menusPerStage below. Both are plain strings to the type checker, so a
 * changed id must be changed there too, or the modules silently have no menus for that stage.
 */
export const ECOSYSTEM_STAGES = [
  stage('onboarding', 'ONBOARDING', 'PPDB & Biometrik', '🎒', 'Calon / Siswa Baru'),
  stage('kbm-presensi', 'KBM & PRESENSI', 'Gerbang & Kelas', '🏫', 'Siswa Aktif Belajar'),
  stage('disiplin-bk', 'DISIPLIN & BK', 'Restorasi Karakter', '🤝', 'Siswa Dibina & Didampingi'),
  stage('evaluasi-rapor', 'EVALUASI & RAPOR', 'CBT & Ledger Rapor', '📝', 'Peserta Ujian & Rapor'),
  stage('vokasi-pkl', 'VOKASI & PKL', 'Praktik Industri DUDI', '🛠️', 'Siswa Magang Industri'),
  stage('kelulusan-karir', 'UKK & KELULUSAN', 'Alumni & Karir BKK', '🎓', 'Calon Lulusan / Alumni'),
]

/**
 * Apart from 'all', which relayOf treats as no filter, a key must be spelt like the role words
 * given to menu().
 */
export const POV_LENSES = {
  all: 'Semua Role',
  kepsek: 'POV Kepala Sekolah',
  kaprog: 'POV Kaprog',
  walas: 'POV Wali Kelas',
  tu: 'POV Tata Usaha',
  hubin: 'POV Hubin',
  siswa: 'POV Siswa',
}

/**
 * The step counts through a whole stage across modules, not within one: in 'onboarding' the
 * pupils' module has steps 1 and 2 and attendance goes on with 3 and 4. Roles are written as one
 * string parted by single spaces, so 'tu walas' becomes two entries.
 */
type RelayMenu = { label: string; path: string; roles: string[]; estafetStep?: number }
type EcosystemModule = {
  name: string
  short: string
  icon: LucideIcon
  colour: string
  /**
   * Stages in which the module has no part are left out, so a lookup can give undefined in spite
   * of the type.
   */
  menusPerStage: Record<string, RelayMenu[]>
}

/** Without roles, none that has a lens opens the page. */
export const menu = (estafetStep: number | undefined, label: string, path: string, roles?: string): RelayMenu => ({
  estafetStep,
  label,
  path,
  roles: roles?.split(' ') ?? [],
})

/** Of two modules that begin at the same step, the earlier here goes first. */
export const ECOSYSTEM_MODULES: Record<string, EcosystemModule> = {
  students: {
    name: 'Data Siswa',
    short: 'SISWA',
    icon: Users,
    colour: '#60a5fa',
    menusPerStage: {
      onboarding: [
        menu(1, 'Pemetaan PPDB', '/academic/ppdb-mapping', 'tu'),
        menu(2, 'Data Siswa', '/academic/siswa', 'tu walas'),
      ],
      'evaluasi-rapor': [menu(5, 'Rapat Pleno', '/academic/pleno')],
      'kelulusan-karir': [
        menu(2, 'Kelulusan', '/academic/transition'),
        menu(4, 'Buku Induk', '/academic/buku-induk', 'tu'),
      ],
    },
  },
  curriculum: {
    name: 'Kurikulum & Jadwal',
    short: 'KURIKULUM',
    icon: GraduationCap,
    colour: '#a78bfa',
    menusPerStage: {
      'kbm-presensi': [
        menu(1, 'Jadwal Pelajaran', '/kurikulum/jadwal', 'kaprog walas'),
        menu(6, 'Supervisi', '/kurikulum/supervisi', 'kepsek'),
      ],
      'evaluasi-rapor': [
        menu(3, 'Nilai P5', '/rapor/p5', 'walas'),
        menu(4, 'Cetak Rapor', '/rapor/cetak', 'walas kepsek'),
      ],
    },
  },
  attendance: {
    name: 'Presensi Gerbang & Kelas',
    short: 'PRESENSI',
    icon: ScanLine,
    colour: '#34d399',
    menusPerStage: {
      onboarding: [
        menu(3, 'Kartu Siswa', '/academic/siswa-cards', 'tu'),
        menu(4, 'Data Wajah', '/attendance/face-templates'),
      ],
      'kbm-presensi': [
        menu(2, 'Presensi Saya', '/my-attendance', 'siswa'),
        menu(5, 'Rekap Kehadiran', '/attendance/rekap', 'walas kepsek'),
      ],
      'disiplin-bk': [menu(1, 'Tracking Siswa', '/attendance/tracking-siswa', 'walas')],
    },
  },
  affairs: {
    name: 'Kesiswaan & Konseling',
    short: 'KESISWAAN',
    icon: HeartHandshake,
    colour: '#fb7185',
    menusPerStage: {
      'kbm-presensi': [menu(3, 'Jadwal Kegiatan', '/kesiswaan/jadwal-kegiatan')],
      'disiplin-bk': [
        menu(2, 'Pelanggaran', '/kesiswaan/pelanggaran', 'walas kepsek'),
        menu(3, 'Pemanggilan', '/bpbk/pemanggilan'),
      ],
    },
  },
  exams: {
    name: 'Ujian Berbasis Komputer',
    short: 'CBT',
    icon: ClipboardCheck,
    colour: '#fbbf24',
    menusPerStage: {
      'evaluasi-rapor': [
        menu(1, 'Bank Soal', '/cbt/bank-soal', 'kaprog walas'),
        menu(2, 'Ruang Ujian', '/cbt/ruang-ujian', 'siswa'),
      ],
    },
  },
  industry: {
    name: 'Hubungan Industri',
    short: 'HUBIN',
    icon: Briefcase,
    colour: '#22d3ee',
    menusPerStage: {
      'vokasi-pkl': [
        menu(1, 'Penempatan PKL', '/hubin/penempatan', 'hubin kaprog'),
        menu(3, 'Absensi PKL', '/hubin/absensi', 'siswa hubin'),
        menu(4, 'Nilai PKL', '/hubin/nilai-pkl', 'hubin kaprog'),
      ],
      'kelulusan-karir': [menu(5, 'Mitra Industri', '/hubin/mitra', 'hubin')],
    },
  },
  office: {
    name: 'Persuratan & Dokumen',
    short: 'TU',
    icon: FileText,
    colour: '#fb923c',
    menusPerStage: {
      'disiplin-bk': [menu(4, 'Surat Panggilan', '/correspondence', 'tu kepsek')],
      'vokasi-pkl': [menu(2, 'Dokumen MoU', '/documents', 'tu hubin')],
      'kelulusan-karir': [menu(3, 'Surat Kelulusan', '/correspondence', 'tu kepsek')],
    },
  },
  facilities: {
    name: 'Sarana & Prasarana',
    short: 'SARPRAS',
    icon: Boxes,
    colour: '#a3e635',
    menusPerStage: {
      'kbm-presensi': [menu(4, 'Peminjaman Alat', '/sarpras/loans', 'kaprog')],
      'kelulusan-karir': [menu(1, 'Alat Uji', '/sarpras/inventory', 'kaprog')],
    },
  },
}

/** All modules in the order in which they take part in a stage. Those with nothing to do in it come last. */
export function relayOf(modules: Record<string, EcosystemModule>, stageId: string, lens: string) {
  // For 'evaluasi-rapor' and the lens 'all', exams has steps 1 and 2, curriculum 3 and 4, students
  // 5, so they get relayOrder 1, 2 and 3. The other modules follow from 4 on in the order of the
  // table, because the sort is stable and they tie at 999.
  return Object.entries(modules)
    .map(([id, module]) => {
      // A menu without roles passes under 'all' alone. Under 'walas', 'Rapat Pleno' drops out of
      // 'evaluasi-rapor' and leaves the students' module with no menus there.
      const sproutedMenus = (module.menusPerStage[stageId] ?? []).filter(
        ({ roles }) => lens === 'all' || roles.includes(lens),
      )
      // A menu without a step counts as 99, which puts its module behind the usual numbers but
      // ahead of modules with none. Steps of zero or less don't count towards the order, though
      // their menus stay in the list.
      const steps = sproutedMenus.map(({ estafetStep = 99 }) => estafetStep).filter((step) => step > 0)
      // With no steps the first value is 999 and the last is -Infinity, which is why the label
      // below is built only when there are steps.
      const [earliestStep, last] = [Math.min(999, ...steps), Math.max(...steps)]
      // Names the first and last step, not those between: steps 1 and 6 give 'Langkah #1-#6', and
      // a lone step 5 gives 'Langkah #5'.
      const stepRangeLabel = steps.length ? `Langkah #${earliestStep}${last > earliestStep ? `-#${last}` : ''}` : ''
      return { ...module, id, sproutedMenus, earliestStep, stepRangeLabel }
    })
    .sort((a, b) => a.earliestStep - b.earliestStep)
    .map((module, n) => ({ ...module, relayOrder: n + 1 }))
}
