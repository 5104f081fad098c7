/**
 * Holds the rules for student permits: which state a permit is in, how that state looks, how long
 * a student has been away and which reasons a desk offers. A state is not stored but derived on
 * each call from the type, the status, the time of return and the ids that have passed the gate,
 * which the caller supplies. `isPermitReturned` comes first in every derivation, so a finished
 * permit can't show as waiting or outside. The functions are pure, and even the current time is
 * passed in.
 */
export type PermitType = 'IZIN_KELUAR' | 'IZIN_JURUSAN' | 'PULANG_AWAL'

/**
 * Serves as the list checked at run time and as a source of the status type, so a code added here
 * extends both.
 */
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

/**
 * The few fields that decide a permit's progress, so callers can pass lighter objects than a full
 * permit.
 */
type Progress = Pick<ExitPermit, 'id' | 'tipe_izin' | 'status' | 'jam_kembali'>

/**
 * Either sign is enough: the status, or a time of return. A null or empty time does not count.
 */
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
/**
 * Class names are written out in full because Tailwind finds them by scanning the source text;
 * names assembled from a colour would get no styles.
 */
const indigo = colour('indigo', 'bg-indigo-soft text-indigo-ink', 'bg-indigo-solid text-white')
const emerald = colour('emerald', 'bg-emerald-soft text-emerald-ink', 'bg-emerald-solid text-white')
const purple = colour('purple', 'bg-purple-soft text-purple-ink', 'bg-purple-solid text-white')
const rose = colour('rose', 'bg-rose-soft text-rose-ink', 'bg-rose-solid text-white')
const amber = colour('amber', 'bg-amber-soft text-amber-ink', 'bg-amber-solid text-white')

/**
 * `satisfies` demands a badge for each permit type but keeps the exact type of every entry.
 */
const typeBadges = {
  IZIN_KELUAR: { label: 'Izin Keluar', icon: '🌐', ...indigo },
  IZIN_JURUSAN: { label: 'Izin Jurusan', icon: '🔧', ...emerald },
  PULANG_AWAL: { label: 'Pulang Awal', icon: '🏠', ...purple },
} satisfies Record<PermitType, object>

/**
 * Null, undefined and unknown codes all get the badge of `IZIN_KELUAR`, so the lookup can't come
 * back empty.
 */
export const getPermitTypeBadge = (code?: string | null) =>
  typeBadges[code === 'IZIN_JURUSAN' || code === 'PULANG_AWAL' ? code : 'IZIN_KELUAR']

const gateBadges = {
  EARLY_DISMISSAL: { label: 'Pulang Awal', ...purple },
  RETURNED: { label: 'Sudah Kembali', ...emerald },
  OUTSIDE: { label: 'Di Luar Sekolah', ...rose },
  PENDING_GATE: { label: 'Menunggu Gerbang', ...amber },
}

export type PermitGateState = keyof typeof gateBadges

export const getGateStateBadge = (state: PermitGateState) => gateBadges[state]

/**
 * The state as the gate sees it. An early dismissal is never `OUTSIDE` here: it goes from
 * `PENDING_GATE` straight to `EARLY_DISMISSAL` once it counts as returned. `trackingCode` differs,
 * as there a passed gate counts for all types.
 */
export function getPermitGateState(permit: Progress, exitedGateIds: readonly string[] = []): PermitGateState {
  const goesHome = permit.tipe_izin === 'PULANG_AWAL'
  if (isPermitReturned(permit)) return goesHome ? 'EARLY_DISMISSAL' : 'RETURNED'
  return !goesHome && exitedGateIds.includes(permit.id) ? 'OUTSIDE' : 'PENDING_GATE'
}

const step = <Colour>(stepIndex: number, label: string, shortLabel: string, look: Colour, dotColor: string) => ({
  stepIndex,
  label,
  shortLabel,
  ...look,
  dotColor,
})

/**
 * Both endings share step 4, since a permit finishes in one or the other.
 */
const steps = {
  PENDING_UTAMA: step(1, 'Menuju Meja Piket Utama', '🚶 Menuju Meja Utama', amber, 'bg-amber-solid animate-ping'),
  PRINTED: step(2, 'Slip Tercetak (Di Area Sekolah)', '📄 Slip Tercetak', indigo, 'bg-indigo-solid'),
  OUTSIDE: step(3, 'Lewat Gerbang (Di Luar)', '🏃 Di Luar Gerbang', rose, 'bg-rose-solid animate-pulse'),
  RETURNED: step(4, 'Sudah Kembali ke Sekolah', '✅ Sudah Kembali', emerald, 'bg-emerald-solid'),
  EARLY_DISMISSAL: step(4, 'Pulang Awal (Selesai)', '🏠 Pulang Awal', purple, 'bg-purple-solid'),
}

/**
 * The order of the checks is the rule: a return outranks the gate, and the gate outranks waiting.
 * A department's permit still `PENDING` whose id is among the exited ones is therefore `OUTSIDE`,
 * not `PENDING_UTAMA`. What remains, such as `DISETUJUI` without an exit, is `PRINTED`.
 */
function trackingCode(permit: Progress, exitedGateIds: readonly string[]): keyof typeof steps {
  if (isPermitReturned(permit)) return permit.tipe_izin === 'PULANG_AWAL' ? 'EARLY_DISMISSAL' : 'RETURNED'
  if (exitedGateIds.includes(permit.id)) return 'OUTSIDE'
  return isPermitWaiting(permit) ? 'PENDING_UTAMA' : 'PRINTED'
}

/** Where a permit stands on its way: department post, main desk, gate, back. */
export function getPermitTrackingStatus(permit: Progress, exitedGateIds: readonly string[] = []) {
  const code = trackingCode(permit, exitedGateIds)
  return { code, ...steps[code] }
}

export type PermitTrackingStatus = ReturnType<typeof getPermitTrackingStatus>

/**
 * Each permit falls into exactly one gate state, so the four counts add up to the total. A new
 * gate state needs its own zero here, or adding to it would give NaN.
 */
export function computePermitStats(permits: readonly Progress[] = [], exitedGateIds: readonly string[] = []) {
  const counts = { OUTSIDE: 0, EARLY_DISMISSAL: 0, RETURNED: 0, PENDING_GATE: 0 }
  for (const permit of permits) counts[getPermitGateState(permit, exitedGateIds)] += 1
  return {
    totalPermitsToday: permits.length,
    countSedangDiLuar: counts.OUTSIDE,
    countPulangAwal: counts.EARLY_DISMISSAL,
    countSudahKembali: counts.RETURNED,
    countMenungguGerbang: counts.PENDING_GATE,
  }
}

export type PermitStats = ReturnType<typeof computePermitStats>

/**
 * Closes all three lists of reasons below. Compare with this constant rather than a copy of the
 * text, so that the lists and the check can't drift apart.
 */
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
  // Only the exact word `JURUSAN` selects the department's post; a missing or unknown mode gives
  // the main desk, where the department's name is not used.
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

export type PiketPersonaConfig = ReturnType<typeof getPiketPersonaConfig>

/**
 * In minutes, and the default limit of `getPermitDuration`.
 */
export const MAX_MINUTES_OUT = 45

/** How long a student has been away. The last five minutes before the limit are a warning. */
export function getPermitDuration(jamKeluar: string, now: number, maxMinutes = MAX_MINUTES_OUT) {
  // A start in the future is raised to 0. An unreadable date gives NaN, which `|| 0` also turns
  // into 0, so such a permit reads as just issued.
  const minutes = Math.max(0, Math.floor((now - Date.parse(jamKeluar)) / 60_000) || 0)
  // 0 gives "Baru saja", 59 gives "59m", 60 gives "1j 0m" and 125 gives "2j 5m".
  const text = minutes >= 60 ? `${Math.floor(minutes / 60)}j ${minutes % 60}m` : minutes ? `${minutes}m` : 'Baru saja'
  // With the limit of 45, up to 39 minutes is `NORMAL`, 40 to 45 is `WARNING` and 46 is the first
  // `OVERSTAY`. The limit itself is not yet exceeded.
  const level = minutes > maxMinutes ? 'OVERSTAY' : minutes >= maxMinutes - 5 ? 'WARNING' : 'NORMAL'
  return { minutes, text, level } as const
}
