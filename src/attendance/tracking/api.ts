/*
 * Reads a student's attendance for a month or a single day and fills the gaps in the month's
 * response, so that views get a complete shape. The day details are merged into the matrix
 * records, and the student register is asked when the response names no student.
 */
import { schoolYearOfMonth } from '@/academic/periods/rules'
import { getStudentDailyRecap } from '@/attendance/api'
import { getRecord } from '@/core/records'
import { orNone } from '@/core/request'
import { getCurrentMonth } from '@/core/time'
import { siswaApi } from '@/students/api'

import { withChannels, type TrackingMonth } from './rules'

/** As the register has the student. Its class is of the running year. */
async function studentIn(bulan: string, siswaId: string): Promise<TrackingMonth['siswa']> {
  const found = await siswaApi.detail(siswaId).then((siswa) => [siswa], orNone)
  const isRunning = schoolYearOfMonth(bulan) === schoolYearOfMonth(getCurrentMonth())
  // The student travels as a list of one, so an empty list simply ends as undefined.
  const [siswa] = found.map(({ nama_siswa: nama, nis, Kelas }) => ({
    nama,
    nis,
    ...(isRunning && { kelas: Kelas?.nama_kelas, jurusan: Kelas?.Jurusan?.nama }),
  }))
  return siswa
}

export async function readTrackingMonth(siswaId: string, bulan: string): Promise<TrackingMonth> {
  const path = `/attendance/rekap/siswa/${encodeURIComponent(siswaId)}/tracking`
  const data = await getRecord<Partial<TrackingMonth>>(path, { params: { bulan } })
  const { details = [] } = data
  const records = withChannels(data.matrix?.records ?? [], details)
  // The order matters: what the server sends overrides the empty defaults, and the merged records
  // override the server's own.
  const matrix = { mapel_list: [], summary_per_mapel: {}, ...data.matrix, records }
  const siswa = data.siswa ?? (await studentIn(bulan, siswaId))
  return { ...data, siswa, matrix, channel_summary: data.channel_summary ?? {}, details }
}

/**
 * Entries without a time compare as '' and come first.
 */
export const readTrackingDay = async (siswaId: string, tanggal: string) =>
  (await getStudentDailyRecap(siswaId, tanggal)).rincian.toSorted((a, b) =>
    (a.waktu ?? '').localeCompare(b.waktu ?? ''),
  )
