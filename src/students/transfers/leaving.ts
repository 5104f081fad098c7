import { dayOf } from '@/core/records'
import { isStudent } from '@/students/register/rules'
import { leavesOn, type Siswa } from '@/students/rules'

/** Where the register was told first of somebody's leaving, the letter changes neither day nor reason. */
export function leavingOf(siswa: Siswa) {
  const date = (!isStudent(siswa) || leavesOn(siswa)) && dayOf(siswa.tanggal_keluar)
  return date ? { date, reason: siswa.alasan_keluar } : undefined
}
