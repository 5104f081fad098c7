import { dayOf } from '@/core/records'
import { recall, remember } from '@/core/storage'
import { isStudent } from '@/students/register/rules'
import { leavesOn, type Siswa } from '@/students/rules'

import type { IssuedLetter } from './rules'

/** Neither the register of transfers nor every server tells again what else a letter says, so this device does. */
const LETTERS = 'kelvora_surat_pindah'
const letters = () => (recall(LETTERS) ?? {}) as Record<string, IssuedLetter | undefined>
export const rememberLetter = (siswaId: string, letter: IssuedLetter) =>
  remember(LETTERS, { ...letters(), [siswaId]: letter })

/** Of somebody who has left, or is about to. Where the register was told first, the letter changes neither day nor reason. */
export const leavingOf = (siswa: Siswa) =>
  isStudent(siswa) && !leavesOn(siswa)
    ? undefined
    : { date: dayOf(siswa.tanggal_keluar), reason: siswa.alasan_keluar, letter: letters()[siswa.id] }
