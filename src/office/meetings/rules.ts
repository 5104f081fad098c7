import { formatJam, formatTenantDateTime } from '@/core/dates'
import { fileWord } from '@/core/fileNames'
import { dayOf, fill, type ListFilter, type Raw } from '@/core/records'
import { getTenantToday } from '@/core/time'

export const RAPAT_STATUSES = ['DIJADWALKAN', 'BERLANGSUNG', 'SELESAI', 'DIBATALKAN'] as const
export const RAPAT_CATEGORIES = ['RAPAT_DINAS', 'KOORDINASI', 'EVALUASI', 'KEPANITIAAN', 'KOMITE', 'LAINNYA'] as const
export const RAPAT_TARGETS = ['SEMUA_PTK', 'GURU', 'TENAGA_KEPENDIDIKAN', 'WALI_KELAS', 'UNDANGAN_KHUSUS'] as const

export type RapatStatus = (typeof RAPAT_STATUSES)[number]

export type RapatPeserta = {
  id: string
  nama: string
  /** NIP or NISN. */
  nomor_identitas?: string | null
  jabatan?: string | null
  /** Nothing while absent. */
  waktu_hadir?: string | null
  metode?: 'QR_MANDIRI' | 'MANUAL' | null
}

export type Rapat = {
  id: string
  tenant_id: string
  judul_rapat: string
  nomor_surat: string
  kategori_rapat: string
  target_peserta: string
  deskripsi: string
  tanggal_rapat: string
  jam_mulai: string
  /** Empty when it is open-ended. */
  jam_selesai: string
  tempat: string
  link_daring: string
  pimpinan_rapat: string
  notulis: string
  agenda: string[]
  notulen_hasil: string
  status: RapatStatus
  qr_token: string
  stats: Partial<Record<'totalPeserta' | 'hadirCount' | 'persentaseHadir', number>>
  /** Lists come without them. */
  peserta: RapatPeserta[]
}

export const cleanRapat = (raw: Raw<Rapat>) =>
  fill<Rapat>(
    { ...raw, tanggal_rapat: dayOf(raw.tanggal_rapat) },
    {
      tenant_id: '',
      judul_rapat: '',
      nomor_surat: '',
      kategori_rapat: '',
      target_peserta: '',
      deskripsi: '',
      tanggal_rapat: '',
      jam_mulai: '',
      jam_selesai: '',
      tempat: 'Aula Utama',
      link_daring: '',
      pimpinan_rapat: '',
      notulis: '',
      agenda: [],
      notulen_hasil: '',
      status: 'DIJADWALKAN',
      qr_token: '',
      stats: {},
      peserta: [],
    },
  )

export type RapatFilter = ListFilter & { status?: string; tanggal_rapat?: string }

/** Somebody of the list, somebody of the school who is not on it yet, or a guest. */
export type AttendanceEntry = { is_hadir: boolean } & (
  | { peserta_id: string }
  | { guru_id: string }
  | { siswa_id: string }
  | { nama: string }
)

export type RapatLink = { tenantId: string; token: string; rapatId: string }
export type SelfAttendance = RapatLink & { pesertaId?: string; nomorIdentitas?: string }

/** What somebody may see who has only the meeting's link. */
export type PublicRapat = Pick<Rapat, 'judul_rapat' | 'tanggal_rapat' | 'jam_mulai' | 'jam_selesai' | 'tempat'> & {
  peserta: Pick<RapatPeserta, 'id' | 'nama'>[]
}

export type RapatFormValues = Omit<Rapat, 'id' | 'tenant_id' | 'qr_token' | 'stats' | 'peserta' | 'agenda'> & {
  /** One item a line. */
  agenda: string
  autoPopulatePeserta: boolean
}

/** The first thing that keeps the form from being saved. */
export function rapatProblem({ judul_rapat, tanggal_rapat, jam_mulai }: RapatFormValues) {
  if (!judul_rapat.trim()) return 'Judul rapat wajib diisi'
  if (!tanggal_rapat) return 'Tanggal rapat wajib ditentukan'
  return jam_mulai ? undefined : 'Jam mulai rapat wajib diisi'
}

/** What is sent of the form. An empty text is left out, unless it takes the place of a stored one. */
export function rapatPayload(values: RapatFormValues, stored?: Rapat) {
  const { kategori_rapat, target_peserta, tanggal_rapat, jam_mulai, status } = values
  const optional = (field: Exclude<keyof RapatFormValues, 'autoPopulatePeserta'>) =>
    values[field].trim() || (stored?.[field] ? null : undefined)
  return {
    judul_rapat: values.judul_rapat.trim(),
    nomor_surat: optional('nomor_surat'),
    kategori_rapat,
    target_peserta,
    deskripsi: optional('deskripsi'),
    tanggal_rapat,
    jam_mulai,
    jam_selesai: optional('jam_selesai'),
    tempat: values.tempat.trim() || 'Aula Utama',
    link_daring: optional('link_daring'),
    pimpinan_rapat: optional('pimpinan_rapat'),
    notulis: optional('notulis'),
    agenda: values.agenda
      .split('\n')
      .map((line) => line.trim())
      .filter(Boolean),
    notulen_hasil: optional('notulen_hasil'),
    status,
    // A meeting that exists has its list already.
    autoPopulatePeserta: !stored && values.autoPopulatePeserta,
  }
}

export type RapatPayload = ReturnType<typeof rapatPayload>

export const codeText = (code: string) => code.replaceAll('_', ' ')
export const leaderOf = ({ pimpinan_rapat }: Rapat) => pimpinan_rapat || 'Kepala Sekolah'

export const rapatTime = ({ jam_mulai, jam_selesai }: Pick<Rapat, 'jam_mulai' | 'jam_selesai'>) =>
  `${jam_mulai} ${jam_selesai ? `- ${jam_selesai}` : 's/d Selesai'}`

/** `Sabtu, 26 Desember 2026` */
export function rapatDay(date: string) {
  if (!date) return 'Hari ini'
  const day = formatTenantDateTime(date, { weekday: 'long' })
  return day === '-' ? date : day
}

export const rapatLink = ({ tenant_id, qr_token, id }: Rapat, origin: string) =>
  `${origin}/portal/sosialisasi-presensi?${new URLSearchParams({ tenantId: tenant_id, token: qr_token, rapatId: id }).toString()}`

export const rapatFileName = (start: string, { judul_rapat }: Pick<Rapat, 'judul_rapat'>) =>
  `${start}${fileWord(judul_rapat || 'RAPAT')}.pdf`

/** `Hadir 07.46 (QR)`. Whoever is entered on a later day, as from a paper list, did not come at that moment. */
export function presenceText({ waktu_hadir, metode }: RapatPeserta, { tanggal_rapat }: Pick<Rapat, 'tanggal_rapat'>) {
  if (!waktu_hadir) return undefined
  const isQr = metode === 'QR_MANDIRI'
  const time = (isQr || getTenantToday(new Date(waktu_hadir)) <= tanggal_rapat) && formatJam(waktu_hadir)
  return ['Hadir', time, isQr ? '(QR)' : '(Manual)'].filter(Boolean).join(' ')
}
