import { z } from 'zod'

import type { ReferenceOption } from '@/academic/reference/rules'
import { ownNip } from '@/core/format'
import { groupsOf } from '@/core/groups'
import type { Guru } from '@/teachers/rules'

export const JENIS_PTK_OPTIONS: ReferenceOption[] = [
  { value: 'PENDIDIK', label: 'Pendidik (Guru)' },
  { value: 'TENAGA_KEPENDIDIKAN', label: 'Tenaga Kependidikan (TU/Staff)' },
]

export const STATUS_KEPEGAWAIAN_OPTIONS: ReferenceOption[] = [
  { value: 'PNS', label: 'PNS' },
  { value: 'HONORER', label: 'Honorer' },
  { value: 'KONTRAK', label: 'Kontrak' },
]

export const STATUS_AKUN_OPTIONS: ReferenceOption[] = [
  { value: 'ACTIVE', label: 'Aktif' },
  { value: 'INACTIVE', label: 'Tidak Aktif' },
]

/** Could be an e-mail address. */
export const isEmail = (text: string) => /^[^\s@]+@[^\s@]+\.[^\s@]+$/.test(text)

/** Whoever signs in with an address keeps one: an emptied field says so. */
export const EMAIL_EMPTIED = 'Email akun tidak dapat dikosongkan, hanya diganti.'

/** The field for an address to sign in with. `stored` is the one that somebody has. */
export const accountEmail = (stored?: string | null) =>
  z
    .string()
    .trim()
    .refine((email) => !email || isEmail(email), 'Format email tidak valid')
    .refine((email) => !!email || !stored, EMAIL_EMPTIED)

/** Official numbers are copied with blanks between their groups. Words such as "Non PNS" keep theirs. */
export const withoutBlanks = (number: string) => (/^[\d\s]+$/.test(number) ? number.replace(/\s/g, '') : number.trim())

/** Schools write a dash, or a made-up number, for people who have none. */
const hasUsableNip = ({ nip }: Pick<Guru, 'nip'>) => !/^-?$/.test(ownNip(nip))

/** What tells people with the same name apart. */
export const describeGuru = ({ nip, status_kepegawaian }: Pick<Guru, 'nip' | 'status_kepegawaian'>) =>
  nip ? `NIP: ${nip}` : status_kepegawaian || 'Guru'

/** Whoever has no account yet counts as active. */
export const isAccountActive = ({ User }: Pick<Guru, 'User'>) => (User?.status || 'ACTIVE') === 'ACTIVE'

export type NipQualityReport = {
  totalChecked: number
  missingNip: Guru[]
  duplicateNip: { nip: string; gurus: Guru[] }[]
}

/** Who has no number of their own, and who shares one. */
export function checkNips(all: Guru[]): NipQualityReport {
  const holders = groupsOf(all.filter(hasUsableNip), (guru) => guru.nip.trim())
  return {
    totalChecked: all.length,
    missingNip: all.filter((guru) => !hasUsableNip(guru)),
    duplicateNip: holders.filter(([, gurus]) => gurus.length > 1).map(([nip, gurus]) => ({ nip, gurus })),
  }
}

/** Asks somebody by WhatsApp to install the phone app. */
export const installReminder = (nama: string, link: string) => `Yth. Bapak/Ibu *${nama}*,

Mengingatkan untuk mengunduh dan memasang Aplikasi Mobile Kelvora pada perangkat Android Bapak/Ibu:
📱 *Link Unduh APK*: ${link}

Fitur pada aplikasi mobile:
• Presensi kehadiran harian & tap gerbang
• Notifikasi real-time jadwal & aktivitas akademik
• Penilaian bimbingan PKL & sidang (khusus pembimbing & penguji)
• Pengisian jurnal & pantauan kelas binaan

Terima kasih atas kerja samanya.
— _Admin Kelvora_`
