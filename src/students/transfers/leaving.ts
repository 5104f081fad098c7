import { dayOf } from '@/core/records'
import { isStudent } from '@/students/register/rules'
import { leavesOn, type Siswa } from '@/students/rules'

/** Whom a letter is for. Where the register was told first of the leaving, the letter changes neither day nor reason. */
export function transferOf(siswa: Siswa) {
  const date = (!isStudent(siswa) || leavesOn(siswa)) && dayOf(siswa.tanggal_keluar)
  return { siswaId: siswa.id, leaving: date ? { date, reason: siswa.alasan_keluar } : undefined }
}
