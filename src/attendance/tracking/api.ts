import { getStudentDailyRecap } from '@/attendance/api'
import { getRecord } from '@/core/records'

import type { TrackingMonth } from './rules'

export async function readTrackingMonth(siswaId: string, bulan: string): Promise<TrackingMonth> {
  const path = `/attendance/rekap/siswa/${encodeURIComponent(siswaId)}/tracking`
  const data = await getRecord<Partial<TrackingMonth>>(path, { params: { bulan } })
  const matrix = { records: [], mapel_list: [], summary_per_mapel: {}, ...data.matrix }
  return { ...data, matrix, channel_summary: data.channel_summary ?? {}, details: data.details ?? [] }
}

export const readTrackingDay = async (siswaId: string, tanggal: string) =>
  (await getStudentDailyRecap(siswaId, tanggal)).rincian.toSorted((a, b) =>
    (a.waktu ?? '').localeCompare(b.waktu ?? ''),
  )
