import { useQuery } from '@tanstack/react-query'
import { useState } from 'react'

import { ALL_DAY_CODES } from '@/core/dates'
import { weekdayIndex } from '@/core/days'
import { dayOf } from '@/core/records'
import { getTenantToday } from '@/core/time'
import { daysOf, isCadetCore, isDhuha, isExtracurricular } from '@/schedule/activities/rules'
import { jadwalQueries } from '@/schedule/queries'
import { isJadwalKegiatanActive, type JadwalKegiatan } from '@/schedule/rules'
import { Select } from '@/ui/controls/Select'

import type { MeetingIds, Programme } from './rules'

const belongsTo = {
  cadet: (one: JadwalKegiatan) => one.termasuk_siklus_ketarunaan || isCadetCore(one),
  // A club for it has its own desk.
  dhuha: (one: JadwalKegiatan) => isDhuha(one) && !isExtracurricular(one),
}

/**
 * Of which activity a day's report is: the cadets may have a ceremony in the morning and a roll call after school, and
 * each grade may pray on another day.
 */
export function useAgenda<Ids extends MeetingIds>(programme: Programme, day: string, todays: Ids) {
  // The meeting that is known is today's: of another day the school is asked by its date.
  const isToday = day === getTenantToday()
  const ids = isToday ? todays : { ...todays, sesiId: undefined }
  const schedules = useQuery(jadwalQueries.kegiatan()).data ?? []
  const [chosen, choose] = useState('')
  const weekday = ALL_DAY_CODES[weekdayIndex(day)]!
  // A weekday that was given up keeps its schedule, which has ended.
  const isInForce = ({ berlaku_mulai: from, berlaku_sampai: until }: JadwalKegiatan) =>
    dayOf(from) <= day && day <= (dayOf(until) || day)
  const ofDay = schedules.filter(
    (one) =>
      belongsTo[programme](one) && isJadwalKegiatanActive(one) && isInForce(one) && daysOf(one).includes(weekday),
  )
  const find = (wanted?: string | null) => ofDay.find(({ id }) => id === wanted)
  const agenda = find(chosen) ?? find(ids.jadwalKegiatanId) ?? ofDay[0]
  // Which one is on today, the school knows best.
  if (!agenda || (isToday && ofDay.length < 2)) return { ids }
  const isCurrent = agenda.id === ids.jadwalKegiatanId
  return {
    ids: { ...ids, jadwalKegiatanId: agenda.id, sesiId: isCurrent ? ids.sesiId : undefined },
    agenda:
      ofDay.length > 1
        ? {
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
          }
        : undefined,
  }
}
