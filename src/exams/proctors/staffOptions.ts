/*
 * Turns lists of staff into the rows of a select box: an empty choice first, then people who have
 * left, then headed groups. Given candidates, the groups are candidates and everybody else;
 * without them, teaching and office staff.
 */
import type { SelectOption } from '@/ui/select/options'

import { isOfficeStaff, type Staff } from './drafts'

/**
 * An empty list gives no rows, so no heading stands alone. The heading also serves as its row's
 * value, so it must differ from the staff ids. Three people under "X" give a row "X (3)", then
 * their three.
 */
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

/** `former` are those who have left since they were given a room: it is not empty, and needs somebody else. */
export const staffOptions = (staff: Staff[], candidates: Staff[], former: Staff[] = []): SelectOption<string>[] => [
  { value: '', label: '— Belum Diploting —' },
  ...former.map(({ id, nama_guru }) => ({ value: id, label: `${nama_guru} (tidak aktif lagi)` })),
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
