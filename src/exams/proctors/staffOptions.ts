import type { SelectOption } from '@/ui/select/options'

import { isOfficeStaff, type Staff } from './drafts'

const group = (heading: string, staff: Staff[], teacherBadge: string, officeBadge: string): SelectOption<string>[] =>
  staff.length
    ? [
        { value: heading, label: `${heading} (${staff.length})`, isGroupHeader: true },
        ...staff.map((one) => ({
          value: one.id,
          label: one.nama_guru + (one.nip ? ` (NIP. ${one.nip})` : ''),
          rightBadge: isOfficeStaff(one) ? officeBadge : teacherBadge,
        })),
      ]
    : []

export const staffOptions = (staff: Staff[], candidates: Staff[]): SelectOption<string>[] => [
  { value: '', label: '— Belum Diploting —' },
  ...(candidates.length
    ? [
        ...group('⭐ KANDIDAT PENGAWAS TERPILIH', candidates, '⭐ KANDIDAT', '⭐ KANDIDAT (TU)'),
        ...group(
          '👥 PEGAWAI LAINNYA / NON-KANDIDAT',
          staff.filter((one) => !candidates.includes(one)),
          'PENDIDIK',
          'TU',
        ),
      ]
    : [
        ...group(
          '🎓 GURU PENDIDIK',
          staff.filter((one) => !isOfficeStaff(one)),
          'PENDIDIK',
          'STAF TU',
        ),
        ...group('🏢 TENAGA KEPENDIDIKAN / TU', staff.filter(isOfficeStaff), 'PENDIDIK', 'STAF TU'),
      ]),
]
