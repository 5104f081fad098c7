import { useMemo } from 'react'

import { useKelasOptions } from '@/academic/classes/queries'
import { useLiveQuery } from '@/core/live'
import { jadwalQueries, useJadwalKegiatan } from '@/schedule/queries'
import type { JadwalKbm } from '@/schedule/rules'

import { expandPembiasaanToJadwal, type HabituationItem } from './rules'

type Scope = { tahunPelajaranId?: string; semesterId?: string; kelasId?: string; guruId?: string; enabled?: boolean }

const none: JadwalKbm[] = []
const oneOnly = (id?: string) => (id && id !== 'all' ? id : undefined)

/** A period's lessons, followed by the activities as locked items. Items can repeat an id: it is no list key. */
export function useUnifiedScheduleData({ tahunPelajaranId, semesterId, kelasId, guruId, enabled = true }: Scope) {
  const lessons = useLiveQuery({
    ...jadwalQueries.list({
      tahun_pelajaran_id: tahunPelajaranId,
      semester_id: semesterId,
      kelas_id: oneOnly(kelasId),
      guru_id: oneOnly(guruId),
    }),
    enabled: enabled && !!tahunPelajaranId && !!semesterId,
    staleTime: 0,
  })
  const activities = useJadwalKegiatan({ aktif: true })
  const classes = useKelasOptions().rawList
  // Without a period the key is that of the active semester's read, which another screen may have filled.
  const kbmList = (tahunPelajaranId && semesterId && lessons.data) || none
  const pembiasaanJadwalItems = useMemo(
    () => expandPembiasaanToJadwal(activities.pembiasaanList, classes, tahunPelajaranId, semesterId, kelasId, guruId),
    [activities.pembiasaanList, classes, tahunPelajaranId, semesterId, kelasId, guruId],
  )
  const allJadwal = useMemo<(JadwalKbm | HabituationItem)[]>(
    () => [...kbmList, ...pembiasaanJadwalItems],
    [kbmList, pembiasaanJadwalItems],
  )
  return {
    allJadwal,
    kbmList,
    pembiasaanJadwalItems,
    isLoading: lessons.isLoading || activities.isLoading,
    fetchSchedules: lessons.refetch,
    /** The read of the lessons, for a screen's failure and retry. */
    query: lessons,
  }
}
