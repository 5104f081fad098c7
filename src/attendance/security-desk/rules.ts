/*
 * Decides which log rows a filter lets through and turns server answers into what the post
 * displays. A tap or a bypass becomes a SatpamTapEntry, filled from the answer first, then from
 * the picked candidate, then from fixed words or the scanned code. The dashboard's figures get a 0
 * where the server sent none. Visits have their rules in the visits module, which is exported
 * again from here, so callers need one import.
 */
import type { BypassResult, GateDirection, GateTapResult, ManualInputCandidate } from '@/attendance/gate/rules'
import { mentions } from '@/core/search'
import { getTenantToday } from '@/core/time'

import { gateLogKindLabel, momentOf, type GateAccessLog } from './visits'

export * from './visits'

type GateLogFilter = Record<'searchTerm' | 'selectedTipe' | 'selectedArah' | 'book' | 'startDate' | 'endDate', string>

/** The server narrows the log only by its first day. Parents count as visitors; a card's passage is in neither book. */
export function isListed(row: GateAccessLog, filter: GateLogFilter) {
  // SEMUA lets everything through, rows without a value too.
  const fits = (wanted: string, value?: string | null) => wanted === 'SEMUA' || wanted === value
  const at = new Date(momentOf(row))
  // A row with no readable moment takes the first day of the period, so it is listed rather than
  // lost. The days are then compared as texts, which needs year-month-day order.
  const day = Number.isNaN(at.getTime()) ? filter.startDate : getTenantToday(at)
  return (
    day >= filter.startDate &&
    day <= filter.endDate &&
    fits(filter.selectedTipe, gateLogKindLabel(row).replace('ORANG TUA', 'TAMU')) &&
    fits(filter.selectedArah, row.arah) &&
    fits(filter.book, row.kategori_buku ?? (row.nama_tamu && 'UMUM')) &&
    mentions(
      filter.searchTerm,
      row.nama_tamu,
      row.nama_snapshot,
      row.instansi_tamu,
      row.kelas_snapshot,
      row.keperluan_tamu,
    )
  )
}

/** One of the post's recent taps. */
export type SatpamTapEntry = Record<'id' | 'nama' | 'nisn' | 'kelas' | 'jam' | 'gate', string> & {
  status: 'HADIR' | 'TERLAMBAT' | 'PULANG'
  foto?: string | null
}

type Scan = Pick<SatpamTapEntry, 'jam' | 'gate'> & { code: string; picked?: ManualInputCandidate }

export function tapEntryOf({ data }: GateTapResult, arah: GateDirection, scan: Scan): SatpamTapEntry {
  // where keeps jam and gate alone, so code and picked do not leak into the entry.
  const { code, picked, ...where } = scan
  const { siswa_info: siswa, guru_info: guru } = data
  const person = siswa ?? guru
  // Either sign is enough, and lateness goes before the direction in the status below.
  const isLate = data.status === 'TERLAMBAT' || data.is_terlambat === true
  // Fallbacks for name and class, with a student before a teacher. If the answer has neither, code
  // 123456789 gives "Siswa (6789)".
  const [unnamed, unplaced] = siswa ? ['Siswa', '-'] : guru ? ['Guru', ''] : [`Siswa (${code.slice(-4)})`, 'Siswa']
  return {
    ...where,
    id: data.id ?? `tap-${Date.now()}`,
    nama: person?.nama || picked?.displayName || unnamed,
    kelas: guru && !siswa ? guru.jenis_ptk || 'Guru / Pegawai' : siswa?.nama_kelas || picked?.subLabel || unplaced,
    nisn: siswa?.nis || guru?.nip || picked?.displayId || code,
    foto: person && (person.foto_url || person.foto || picked?.foto),
    status: isLate ? 'TERLAMBAT' : arah === 'GERBANG_PULANG' ? 'PULANG' : 'HADIR',
  }
}

/**
 * A kelas of "-" counts as absent, so the picked candidate's subLabel can replace it; "-" returns
 * only when that is empty too. The status is HADIR whatever the time.
 */
export const bypassEntryOf = (data: BypassResult, { code, picked, ...where }: Scan): SatpamTapEntry => ({
  ...where,
  id: data.id ?? `tap-bypass-${Date.now()}`,
  nama: data.nama_siswa || picked?.displayName || 'Siswa',
  kelas: (data.kelas !== '-' && data.kelas) || picked?.subLabel || '-',
  nisn: data.nisn || picked?.displayId || code,
  foto: data.foto || picked?.foto,
  status: 'HADIR',
})

type Figure = 'hadir_hari_ini' | 'total_masuk' | 'tepat_waktu' | 'terlambat' | 'belum_hadir' | 'persentase'

export type GerbangDashboardStats = Partial<Record<Figure | 'tamu_di_sekolah' | 'izin_keluar_aktif', number | null>> & {
  recent_activities?: SatpamTapEntry[] | null
}

/**
 * Only null and undefined are replaced, so a true 0 stays. hadir_hari_ini goes before total_masuk:
 * 0 and 12 give 0, while null and 12 give 12.
 */
export const satpamStatsOf = (data: GerbangDashboardStats) => ({
  totalMasuk: data.hadir_hari_ini ?? data.total_masuk ?? 0,
  tepatWaktu: data.tepat_waktu ?? 0,
  terlambat: data.terlambat ?? 0,
  belumHadir: data.belum_hadir ?? 0,
  tamuDiSekolah: data.tamu_di_sekolah ?? 0,
  izinKeluarAktif: data.izin_keluar_aktif ?? 0,
  persentaseKehadiran: data.persentase ?? 0,
})

export type SatpamStats = ReturnType<typeof satpamStatsOf>

/** A card reader or camera that records attendance by itself. */
export type AttendanceDevice = {
  id: string
  /** The hardware's own identifier. */
  device_id: string
  name: string
  kelas_id?: string | null
  Kelas?: { nama_kelas: string } | null
  location?: string | null
  lastPing?: string | null
  status?: string | null
}

/**
 * All three are plain texts, unlike a device's kelas_id, which may be null: no class has to be
 * turned into a text before it fits here.
 */
export type DeviceForm = Record<'device_id' | 'name' | 'kelas_id', string>

export type FaceTemplate = {
  id: string
  source?: string | null
  created_at?: string | null
  Siswa?: { nama_siswa?: string; nis?: string | null; Kelas?: { nama_kelas?: string } | null } | null
}
