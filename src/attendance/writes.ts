import { getServerToday } from '@/core/time'
import { LATE_ARRIVAL, type ViolationRecord } from '@/student-affairs/rules'

type LateViolation = Pick<ViolationRecord, 'jenis_pelanggaran' | 'poin' | 'keterangan' | 'status'>

/** Tells the student office of somebody who came late, to school or to a lesson. */
export async function noteLateArrival(siswa_id: string, violation: LateViolation = LATE_ARRIVAL) {
  const { kesiswaanApi } = await import('@/student-affairs/api')
  await kesiswaanApi.createPelanggaran({ ...violation, siswa_id, tanggal: getServerToday() })
}
