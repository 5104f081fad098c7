import type { StrukturUnit } from '@/academic/organisation/rules'
import { formatJam, formatTanggal, formatTenantDateTime } from '@/core/dates'
import { addDays } from '@/core/days'
import { mentions } from '@/core/search'
import { formatJamZona } from '@/core/zoned'

import { getPermitState, getPermitStateBadge, isPermitReturned, type ExitPermit } from './permits'

const preset = (id: string, name: string, width: string, pageSize: string, padding: string, fontSize: string) => ({
  id,
  name,
  width,
  pageSize,
  padding,
  fontSize,
})

/** The papers that a slip is printed on. A roll is `auto` long. */
export const PRINT_PRESETS = [
  preset('58mm', 'Thermal Mini (58mm)', '58mm', '58mm auto', '6px', '9px'),
  preset('80mm', 'Thermal Standard (80mm)', '80mm', '80mm auto', '12px', '11px'),
  preset('a6', 'Compact Slip (A6)', '105mm', '105mm 148mm', '16px', '12px'),
  preset('a5', 'Administrative Slip (A5)', '148mm', '148mm 210mm', '20px', '13px'),
  preset('a4', 'Official Letter (A4)', '210mm', 'A4 portrait', '15mm', '14px'),
]

export type PrintPreset = (typeof PRINT_PRESETS)[number]

export const nameOf = ({ SiswaAkademik }: ExitPermit) => SiswaAkademik.siswa.nama_siswa
export const nisOf = ({ SiswaAkademik }: ExitPermit) => SiswaAkademik.siswa.nis || '-'
export const classOf = ({ SiswaAkademik }: ExitPermit, unknown = '-') => SiswaAkademik.kelas.nama_kelas || unknown

/** What the gate finds by a part of a name, a number, a card or a slip. */
export const searchPermits = (permits: ExitPermit[], text: string) =>
  text.trim().length < 2
    ? []
    : permits.filter(({ id, SiswaAkademik: { siswa } }) =>
        mentions(text, siswa.nama_siswa, siswa.nis, siswa.no_rfid, id),
      )

export const searchHistory = (permits: ExitPermit[], text: string) =>
  permits.filter((permit) => mentions(text, nameOf(permit), classOf(permit, ''), nisOf(permit), permit.alasan))

/** A student who was out this morning may hold another permit now: one that is still open comes first. */
export function permitByCode(permits: ExitPermit[], code: string, { isExact = false } = {}) {
  const plain = (value?: string | null) => (isExact ? value : value?.trim().toLowerCase())
  const named = permits.filter(({ id, SiswaAkademik: { siswa } }) =>
    [id, siswa.nis, siswa.no_rfid, siswa.id].some((value) => !!value && plain(value) === plain(code)),
  )
  return named.find((permit) => !isPermitReturned(permit)) ?? named[0]
}

export type GateVerificationResult = { status: 'IDLE' | 'VALID' | 'INVALID'; permit?: ExitPermit; message?: string }

/** Whom to write to about a student who stays away, and what. */
export function overstayNotices(permit: ExitPermit) {
  const { no_hp, no_hp_ortu, no_hp_ayah, no_hp_ibu, no_hp_wali } = permit.SiswaAkademik.siswa
  const [nama, jam] = [nameOf(permit), formatJam(permit.jam_keluar)]
  return {
    student: {
      phone: no_hp,
      missing: 'Nomor WhatsApp Siswa tidak tersedia',
      text: `Halo ${nama}, kamu terdeteksi melebihi batas waktu izin keluar sementara dari Piket (sejak jam ${jam}). Harap segera kembali ke Ruang Piket / Kelas sekarang!`,
    },
    parents: {
      phone: no_hp_ortu || no_hp_ayah || no_hp_ibu || no_hp_wali,
      missing: 'Nomor WhatsApp Orang Tua/Wali tidak tersedia',
      text: `Yth. Bapak/Ibu Wali dari ${nama} (${classOf(permit)}), menginformasikan bahwa putra/putri Bapak/Ibu terdeteksi belum kembali ke sekolah setelah izin keluar sementara dari Piket sejak jam ${jam}. Mohon dibantu pengecekannya.`,
    },
  }
}

export const RECAP_PERIODS = [
  { id: 'today', label: 'Hari Ini' },
  { id: 'yesterday', label: 'Kemarin' },
  { id: 'month', label: '1 Bulan Terakhir' },
  { id: 'range', label: 'Rentang Tanggal' },
] as const

export type RecapPeriod = (typeof RECAP_PERIODS)[number]['id']
export type DateRange = { startDate: string; endDate: string }

// At eight in UTC it is the same day in all of Indonesia.
const longDate = (day: string, options?: Intl.DateTimeFormatOptions) => formatTenantDateTime(`${day}T08:00Z`, options)

/** What the recap asks for, how it names that period, and the day on which it is signed. */
export function recapPeriodOf(period: RecapPeriod, today: string, fixed?: DateRange) {
  const range = { month: { startDate: addDays(today, -30), endDate: today }, range: fixed }[period as string]
  if (range) {
    const signedOn = longDate(range.endDate)
    return { dates: range, label: `${longDate(range.startDate)} - ${signedOn}`, signedOn }
  }
  const date = period === 'yesterday' ? addDays(today, -1) : today
  return { dates: { date }, label: longDate(date, { weekday: 'long' }), signedOn: longDate(date) }
}

/** Whoever was sent home does not come back. Of a permit that is closed on a later day, nobody knows the hour. */
function returnTimeOf({ tipe_izin, jam_keluar, jam_kembali }: ExitPermit) {
  const isKnown = tipe_izin !== 'PULANG_AWAL' && formatTanggal(jam_keluar) === formatTanggal(jam_kembali)
  return isKnown ? formatJamZona(jam_kembali) : '-'
}

export const recapRowOf = (permit: ExitPermit, index: number) => ({
  id: permit.id,
  no: index + 1,
  nama: nameOf(permit),
  nis: nisOf(permit),
  kelas: classOf(permit),
  tipe: permit.tipe_izin === 'PULANG_AWAL' ? 'PULANG CEPAT' : 'IZIN SEMENTARA',
  alasan: permit.alasan,
  moment: permit.jam_keluar,
  keluar: formatJamZona(permit.jam_keluar),
  kembali: returnTimeOf(permit),
  status: getPermitStateBadge(permit).label,
  colour: getPermitStateBadge(permit).color,
  open: getPermitState(permit) === 'OUTSIDE' ? permit : undefined,
})

export type RecapRow = ReturnType<typeof recapRowOf>

type Person = { guruId?: string; userId?: string }

/** Whether somebody holds a duty post in the organisation structure. */
export const holdsDutyPost = (units: StrukturUnit[], { guruId, userId }: Person) =>
  units.some(
    ({ kode, nama, organizationalAssigns }) =>
      `${kode} ${nama}`.toUpperCase().includes('PIKET') &&
      organizationalAssigns.some(
        (holder) =>
          (!!guruId && (holder.User?.Guru?.id ?? holder.guru_id) === guruId) || (!!userId && holder.user_id === userId),
      ),
  )

export * from './permits'
