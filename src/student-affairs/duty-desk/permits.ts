export type PermitType = 'IZIN_KELUAR' | 'IZIN_JURUSAN' | 'PULANG_AWAL'

const waitingCodes = ['PENDING', 'MENUNGGU', 'MENUNGGU_VERIFIKASI', 'RUJUKAN_JURUSAN'] as const
export type PermitStatus = (typeof waitingCodes)[number] | 'DISETUJUI' | 'KEMBALI'

export type PermitStudent = {
  id?: string
  nama_siswa: string
  nis?: string | null
  no_rfid?: string | null
  no_hp?: string | null
  no_hp_ortu?: string | null
  no_hp_ayah?: string | null
  no_hp_ibu?: string | null
  no_hp_wali?: string | null
}

/** Lets a student leave the grounds during the school day. */
export type ExitPermit = {
  /** The slip's QR code carries it. */
  id: string
  siswa_akademik_id: string
  tipe_izin: PermitType
  alasan: string
  status: PermitStatus
  /** When it was issued. */
  jam_keluar: string
  jam_kembali?: string | null
  /** The department whose duty post raised it. */
  nama_jurusan?: string | null
  SiswaAkademik: { siswa: PermitStudent; kelas: { nama_kelas: string } }
  GuruPiket?: { nama_guru: string } | null
}

type Kelas = { nama_kelas: string } | null

export type PickedStudent = {
  id: string
  siswa_akademik_id?: string
  nama_siswa?: string
  full_name?: string
  nis?: string | null
  nisn?: string | null
  Kelas?: Kelas
  kelas?: Kelas
  nama_kelas?: string | null
}

/** A picked student, as his permits name him. */
export const enrolledAs = (student: PickedStudent): ExitPermit['SiswaAkademik'] => ({
  siswa: {
    id: student.id,
    nama_siswa: student.nama_siswa || student.full_name || 'Siswa',
    nis: student.nis || student.nisn,
  },
  kelas: { nama_kelas: student.Kelas?.nama_kelas || student.kelas?.nama_kelas || student.nama_kelas || '' },
})

type Progress = Pick<ExitPermit, 'id' | 'tipe_izin' | 'status' | 'jam_kembali'>

export const isPermitReturned = ({ status, jam_kembali }: Pick<Progress, 'status' | 'jam_kembali'>) =>
  status === 'KEMBALI' || !!jam_kembali

/** A department has raised it, and the main desk has not taken it over yet. */
export const isPermitWaiting = (permit: Omit<Progress, 'id'>) =>
  !isPermitReturned(permit) &&
  (waitingCodes.some((code) => code === permit.status) ||
    (permit.tipe_izin === 'IZIN_JURUSAN' && permit.status !== 'DISETUJUI'))

/** `color` is also a variant of `Badge`. */
const colour = <Name extends string>(color: Name, badgeClass: string, variantClass: string) => ({
  color,
  badgeClass,
  variantClass,
})
const indigo = colour('indigo', 'bg-indigo-soft text-indigo-ink', 'bg-indigo-solid text-white')
const emerald = colour('emerald', 'bg-emerald-soft text-emerald-ink', 'bg-emerald-solid text-white')
const purple = colour('purple', 'bg-purple-soft text-purple-ink', 'bg-purple-solid text-white')
const rose = colour('rose', 'bg-rose-soft text-rose-ink', 'bg-rose-solid text-white')
const amber = colour('amber', 'bg-amber-soft text-amber-ink', 'bg-amber-solid text-white')

const typeBadges = {
  IZIN_KELUAR: { label: 'Izin Keluar', icon: '🌐', ...indigo },
  IZIN_JURUSAN: { label: 'Izin Jurusan', icon: '🔧', ...emerald },
  PULANG_AWAL: { label: 'Pulang Awal', icon: '🏠', ...purple },
} satisfies Record<PermitType, object>

export const getPermitTypeBadge = (code?: string | null) =>
  typeBadges[code === 'IZIN_JURUSAN' || code === 'PULANG_AWAL' ? code : 'IZIN_KELUAR']

const states = {
  WAITING: { label: 'Menuju Meja Piket', stepIndex: 1, ...amber },
  OUTSIDE: { label: 'Di Luar Sekolah', stepIndex: 3, ...rose },
  RETURNED: { label: 'Sudah Kembali', stepIndex: 4, ...emerald },
  EARLY_DISMISSAL: { label: 'Pulang Awal', stepIndex: 4, ...purple },
}

export type PermitState = keyof typeof states

/**
 * Where a permit stands, for every desk alike. Nobody tells the school who has passed the gate, so a student counts as
 * outside from the moment when the slip is issued until somebody closes it.
 */
export function getPermitState(permit: Omit<Progress, 'id'>): PermitState {
  if (isPermitReturned(permit)) return permit.tipe_izin === 'PULANG_AWAL' ? 'EARLY_DISMISSAL' : 'RETURNED'
  return isPermitWaiting(permit) ? 'WAITING' : 'OUTSIDE'
}

/** The one text and colour of a permit's state, and the station that it has reached: department, main desk, gate, back. */
export const getPermitStateBadge = (permit: Omit<Progress, 'id'>) => states[getPermitState(permit)]

export function computePermitStats(permits: readonly Omit<Progress, 'id'>[] = []) {
  const counts = { OUTSIDE: 0, EARLY_DISMISSAL: 0, RETURNED: 0, WAITING: 0 }
  for (const permit of permits) counts[getPermitState(permit)] += 1
  return {
    totalPermitsToday: permits.length,
    countSedangDiLuar: counts.OUTSIDE,
    countPulangAwal: counts.EARLY_DISMISSAL,
    countSudahKembali: counts.RETURNED,
    countMenungguPiket: counts.WAITING,
  }
}

export type PermitStats = ReturnType<typeof computePermitStats>

export const TYPED_REASON = 'Lainnya (Ketik Manual)'

export const EXIT_PERMIT_REASONS = [
  'Keperluan Mengambil Barang / Buku / Peralatan Tertinggal',
  'Ke Urusan Administrasi / Bank / Fotokopi Berkas',
  'Mewakili Sekolah / Lomba / Kegiatan Lintas Sekolah',
  'Keperluan Praktek Luar / Pembelian Alat Tulis / Bahan Praktik',
  'Keperluan Dinas / Tugas Luar Kesiswaan',
  TYPED_REASON,
]

export const EARLY_DISMISSAL_REASONS = [
  'Sakit / Kondisi Fisik Kurang Fit',
  'Dipanggil / Dijemput Orang Tua / Wali Siswa',
  'Musibah / Keperluan Urgen Keluarga',
  'Izin Berobat / Kontrol Dokter / Rumah Sakit',
  TYPED_REASON,
]

export const JURUSAN_PERMIT_REASONS = [
  'Keperluan Pembelian Bahan Praktik / Komponen Luar Bengkel',
  'Tugas Lapangan / Survey Lokasi Project Jurusan',
  'Peminjaman Alat Praktik / Peralatan Lab Lintas Program',
  'Izin Berobat / Kondisi Fisik Kurang Fit dari Area Lab/Bengkel',
  'Keperluan Administrasi / Prakerin Jurusan',
  TYPED_REASON,
]

export type PersonaMode = 'UTAMA' | 'JURUSAN'

/** The desk works as the school's main desk, or as the duty post of one department. */
export function getPiketPersonaConfig(mode?: string, namaJurusan?: string) {
  const area = namaJurusan ? `Jurusan ${namaJurusan}` : 'Program Keahlian'
  return mode === 'JURUSAN'
    ? {
        mode: 'JURUSAN' as PersonaMode,
        badgeLabel: `🔧 Piket ${area}`,
        badgeClass: emerald.badgeClass,
        title: `Meja Piket & Layanan Praktik ${area}`,
        subtitle: `Pantauan operasional perizinan siswa, alat lab, dan izin praktik di area ${area}.`,
        accentColor: emerald.color,
        reasons: JURUSAN_PERMIT_REASONS,
      }
    : {
        mode: 'UTAMA' as PersonaMode,
        badgeLabel: '🌐 Piket Utama Sekolah',
        badgeClass: indigo.badgeClass,
        title: 'Meja Piket Utama & Kedisiplinan Kesiswaan',
        subtitle: 'Layanan terpadu penerbitan izin keluar sementara & izin pulang awal siswa.',
        accentColor: indigo.color,
        reasons: EXIT_PERMIT_REASONS,
      }
}

export const MAX_MINUTES_OUT = 45

/** How long a student has been away. The last five minutes before the limit are a warning. */
export function getPermitDuration(jamKeluar: string, now: number, maxMinutes = MAX_MINUTES_OUT) {
  const minutes = Math.max(0, Math.floor((now - Date.parse(jamKeluar)) / 60_000) || 0)
  const text = minutes >= 60 ? `${Math.floor(minutes / 60)}j ${minutes % 60}m` : minutes ? `${minutes}m` : 'Baru saja'
  const level = minutes > maxMinutes ? 'OVERSTAY' : minutes >= maxMinutes - 5 ? 'WARNING' : 'NORMAL'
  return { minutes, text, level } as const
}
