import { useQuery } from '@tanstack/react-query'
import { useState } from 'react'

import { ALL_DAY_CODES } from '@/core/dates'
import { weekdayIndex } from '@/core/days'
import { getTenantToday } from '@/core/time'
import { daysOf, isCadetCore } from '@/schedule/activities/rules'
import { jadwalQueries } from '@/schedule/queries'
import { isJadwalKegiatanActive } from '@/schedule/rules'
import { Select } from '@/ui/controls/Select'

import type { MeetingIds, Programme } from './rules'

/** Of which activity a day's report is: the cadets may have a ceremony in the morning and a roll call after school. */
export function useAgenda<Ids extends MeetingIds>(programme: Programme, day: string, todays: Ids) {
  // The meeting that is known is today's: of another day the school is asked by its date.
  const ids = day === getTenantToday() ? todays : { ...todays, sesiId: undefined }
  const schedules = useQuery({ ...jadwalQueries.kegiatan(), enabled: programme === 'cadet' }).data ?? []
  const [chosen, choose] = useState('')
  const weekday = ALL_DAY_CODES[weekdayIndex(day)]!
  const ofDay = schedules.filter(
    (one) =>
      (one.termasuk_siklus_ketarunaan || isCadetCore(one)) &&
      isJadwalKegiatanActive(one) &&
      daysOf(one).includes(weekday),
  )
  const find = (wanted?: string | null) => ofDay.find(({ id }) => id === wanted)
  const agenda = find(chosen) ?? find(ids.jadwalKegiatanId) ?? ofDay[0]
  if (!agenda || ofDay.length < 2) return { ids }
  const isCurrent = agenda.id === ids.jadwalKegiatanId
  return {
    ids: { ...ids, jadwalKegiatanId: agenda.id, sesiId: isCurrent ? ids.sesiId : undefined },
    agenda: {
      name: agenda.nama ?? '',
      picker: (
        <Select
          aria-label="Agenda"
          className="w-54"
          options={ofDay.map(({ id, nama }) => ({ value: id, label: nama ?? '' }))}
          value={agenda.id}
          onChange={choose}
        />
      ),
    },
  }
}
