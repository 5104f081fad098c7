import { dayOf } from '@/core/records'
import { recall, remember } from '@/core/storage'
import { isStudent } from '@/students/register/rules'
import { leavesOn, type Siswa } from '@/students/rules'

import type { IssuedLetter } from './rules'

/** Neither the register of transfers nor every server tells again what else a letter says, so this device does. */
const LETTERS = 'kelvora_surat_pindah'
type Remembered = IssuedLetter & { tanggal_keluar: string }
const letters = () => (recall(LETTERS) ?? {}) as Record<string, Remembered | undefined>
export const rememberLetter = (siswaId: string, letter: Remembered) =>
  remember(LETTERS, { ...letters(), [siswaId]: letter })

/** Some come back, and leave once more later: that takes another letter. */
function letterOf({ id, tanggal_keluar }: Siswa) {
  const letter = letters()[id]
  return !tanggal_keluar || letter?.tanggal_keluar === dayOf(tanggal_keluar) ? letter : undefined
}

/** Of somebody who has left, or is about to. Where the register was told first, the letter changes neither day nor reason. */
export const leavingOf = (siswa: Siswa) =>
  isStudent(siswa) && !leavesOn(siswa)
    ? undefined
    : { date: dayOf(siswa.tanggal_keluar), reason: siswa.alasan_keluar, letter: letterOf(siswa) }
