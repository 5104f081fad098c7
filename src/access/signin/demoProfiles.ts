/*
 * Holds the built-in demo roles and decides which roles are offered. `rolesOffered` takes the
 * server's list when it has at least one entry and the built-in list otherwise, then drops
 * inactive roles and, without a parent token, the parents' ones. `isParent` also steers
 * `enterDemo`, which sends a parent to the portal instead of signing in here.
 */
import { demo } from '@/core/platform'

import type { DemoProfile } from './demoApi'

/**
 * The other ids are the values that `category` takes in the list below. No built-in role carries
 * `ALL`, so comparing it with a role's category finds nothing.
 */
export const DEMO_PROFILE_CATEGORIES = [
  { id: 'ALL', label: 'Semua Peran' },
  { id: 'PIMPINAN', label: 'Pimpinan & Administrator' },
  { id: 'GURU', label: 'Guru' },
  { id: 'STAF', label: 'Tata Usaha & Layanan' },
  { id: 'SISWA', label: 'Siswa & Orang Tua' },
]

/**
 * Derives three fields: login `guru` with hue `blue` gives the id `demo-guru`, the gradient
 * `from-blue-500` and an e-mail that begins with `guru`. `password` stays unset, so `enterDemo`
 * falls back on the shared demo password; an unset `isActive` counts as active.
 */
const slot = (
  login: string,
  category: string,
  roleCode: string,
  title: string,
  simulatedName: string,
  description: string,
  iconName: string,
  hue: string,
): DemoProfile => ({
  id: `demo-${login}`,
  category,
  roleCode,
  title,
  simulatedName,
  description,
  iconName,
  gradient: `from-${hue}-500`,
  email: `${login}@sekolah.test`,
})

/** Where the server names no roles of its own. */
export const DEFAULT_DEMO_PROFILES: DemoProfile[] = [
  slot(
    'admin',
    'PIMPINAN',
    'ADMIN',
    'Administrator',
    'Ratna Wulandari',
    'Mengelola akun dan data sekolah',
    'ShieldCheck',
    'violet',
  ),
  slot(
    'kepsek',
    'PIMPINAN',
    'GURU',
    'Kepala Sekolah',
    'Bambang Sutrisno',
    'Memantau seluruh sekolah',
    'Crown',
    'amber',
  ),
  slot(
    'kurikulum',
    'PIMPINAN',
    'GURU',
    'Waka Kurikulum',
    'Dewi Anggraini',
    'Menyusun jadwal dan rapor',
    'BookOpen',
    'emerald',
  ),
  slot('guru', 'GURU', 'GURU', 'Guru Mapel', 'Budi Santoso', 'Mengajar, presensi, dan nilai', 'Laptop', 'blue'),
  slot('walikelas', 'GURU', 'GURU', 'Wali Kelas', 'Siti Nurhaliza', 'Mendampingi satu kelas', 'Users', 'sky'),
  slot('bpbk', 'GURU', 'GURU', 'Guru BK', 'Konselor Sekolah', 'Bimbingan dan konseling', 'HeartHandshake', 'purple'),
  slot('tu', 'STAF', 'TENDIK', 'Tata Usaha', 'Kepala Tata Usaha', 'Surat dan kepegawaian', 'FileText', 'indigo'),
  slot(
    'koperasi',
    'STAF',
    'TENDIK',
    'Koperasi',
    'Bendahara Koperasi',
    'Simpanan, pinjaman, dan toko',
    'ShoppingCart',
    'green',
  ),
  slot('siswa', 'SISWA', 'SISWA', 'Siswa', 'Muhammad Rizky', 'Jadwal, nilai, dan ujian', 'GraduationCap', 'cyan'),
  slot('ortu', 'SISWA', 'ORANG_TUA', 'Orang Tua', 'Wali dari Rizky', 'Kehadiran anak di ponsel', 'Smartphone', 'rose'),
]

/**
 * The id is the one `slot` builds from the login `ortu`; if that login changes, this must follow.
 */
export const isParent = ({ id, roleCode }: DemoProfile) => roleCode === 'ORANG_TUA' || id === 'demo-ortu'

/** The roles that can be tried here: the parents' portal opens only with a token. */
export const rolesOffered = (profiles: DemoProfile[] = []) =>
  (profiles.length ? profiles : DEFAULT_DEMO_PROFILES).filter(
    (profile) => profile.isActive !== false && (demo.parentToken || !isParent(profile)),
  )
