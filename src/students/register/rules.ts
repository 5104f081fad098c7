import { groupsOf } from '@/core/groups'
import {
  hasRealNis,
  hasRealNisn,
  isAtSchool,
  type AccountRequest,
  type NisGenerationClass,
  type Siswa,
} from '@/students/rules'

export const JENIS_MUTASI_OPTIONS = [
  { value: 'PINDAH', label: 'Pindah Sekolah' },
  { value: 'KELUAR', label: 'Undur Diri (Keluar)' },
  { value: 'DO', label: 'Dikeluarkan (DO)' },
  { value: 'MENINGGAL', label: 'Meninggal Dunia' },
]

export type SiswaDataQualityReport = {
  totalChecked: number
  missingNis: Siswa[]
  missingNisn: Siswa[]
  duplicateNis: { nis: string; students: Siswa[] }[]
  duplicateNisn: { nisn: string; students: Siswa[] }[]
}

function sharers(all: Siswa[], field: 'nis' | 'nisn') {
  const holders = groupsOf(all, (siswa) => siswa[field].trim())
  return holders.filter(([number, students]) => number && number !== '-' && students.length > 1)
}

/** Who has no numbers of their own, and who shares one. */
export const checkNumbers = (all: Siswa[]): SiswaDataQualityReport => ({
  totalChecked: all.length,
  missingNis: all.filter(({ nis }) => !hasRealNis(nis)),
  missingNisn: all.filter(({ nisn }) => !hasRealNisn(nisn)),
  duplicateNis: sharers(all, 'nis').map(([nis, students]) => ({ nis, students })),
  duplicateNisn: sharers(all, 'nisn').map(([nisn, students]) => ({ nisn, students })),
})

/** The first number of each class. The count goes on from class to class. */
export function firstNumbers(prefix: string, classes: NisGenerationClass[]) {
  let next = 1
  return classes.map(({ jumlahSiswa }) => {
    const first = prefix + String(next).padStart(5, '0')
    next += jumlahSiswa
    return first
  })
}

/** Who is away for a while is one, too. */
export const isStudent = (siswa: Siswa) => isAtSchool(siswa) || siswa.status.toUpperCase() === 'TIDAK_AKTIF'

/** Asks a student by WhatsApp to install the phone app. */
export const installReminder = (nama: string, link: string) => `Halo *${nama}*,

Yuk unduh dan pasang Aplikasi Mobile Kelvora di HP Android kamu:
📱 *Link Unduh APK*: ${link}

Dengan aplikasi ini kamu dapat melihat jadwal, presensi, dan kartu ujian kapan saja.

Terima kasih.
— _Admin Kelvora_`

export type AccountChoices = Required<Omit<AccountRequest, 'siswa_ids'>>

/** Only what the chosen mode and scope need: a typed password never travels with another mode. */
export function accountRequest(choices: AccountChoices, siswa_ids: string[]): AccountRequest {
  const { mode, customPassword, targetScope, status, tingkat, jurusan_id, kelas_id } = choices
  const target = {
    ALL: {},
    TINGKAT: { tingkat },
    JURUSAN: { jurusan_id },
    KELAS: { kelas_id },
    SELECTED: { siswa_ids },
  }
  return { mode, ...(mode === 'CUSTOM' && { customPassword }), targetScope, status, ...target[targetScope] }
}

/** Why a request is not to be sent; nothing when it is. */
export function accountProblem(request: AccountRequest, count: number | undefined) {
  const { mode, customPassword = '', targetScope } = request
  if (mode === 'CUSTOM' && customPassword.length < 6) return 'Kata sandi kustom minimal 6 karakter.'
  if (targetScope === 'TINGKAT' && !request.tingkat) return 'Silakan pilih tingkat target terlebih dahulu.'
  if (targetScope === 'JURUSAN' && !request.jurusan_id) return 'Silakan pilih kejuruan target terlebih dahulu.'
  if (targetScope === 'KELAS' && !request.kelas_id) return 'Silakan pilih kelas target terlebih dahulu.'
  if (targetScope === 'SELECTED' && !request.siswa_ids?.length) return 'Tidak ada siswa yang dipilih.'
  return count === 0 ? 'Tidak ada siswa yang sesuai dengan filter target.' : undefined
}
