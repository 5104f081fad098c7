import { useQuery } from '@tanstack/react-query'
import { useState } from 'react'

import { useSemesterOfMonth } from '@/academic/periods/queries'
import { ALL_DAY_CODES } from '@/core/dates'
import { weekdayIndex } from '@/core/days'
import { dayOf } from '@/core/records'
import { getTenantToday } from '@/core/time'
import { daysOf, isCadetCore, isDhuha, isExtracurricular, plain, timesOf, timeText } from '@/schedule/activities/rules'
import { jadwalQueries } from '@/schedule/queries'
import { hasEnded, isJadwalKegiatanActive, type JadwalKegiatan } from '@/schedule/rules'
import { Select } from '@/ui/controls/Select'

import type { MeetingIds, PeriodIds, Programme } from './rules'

const belongsTo = {
  cadet: (one: JadwalKegiatan) => one.termasuk_siklus_ketarunaan || isCadetCore(one),
  // A club for it has its own desk.
  dhuha: (one: JadwalKegiatan) => isDhuha(one) && !isExtracurricular(one),
}

/**
 * Of which activity a day's report is: the cadets may have a ceremony in the morning and a roll call after school, and
 * each grade may pray on another day.
 */
export function useAgenda(programme: Programme, day: string, { sesiId, ...desk }: MeetingIds & PeriodIds) {
  const today = getTenantToday()
  const isToday = day === today
  // Of December a school may know nothing in the semester that begins in January, where the desk stands.
  const semester = useSemesterOfMonth(day.slice(0, 7))
  const period = desk.semesterId &&
    semester && { tahunPelajaranId: semester.tahun_pelajaran_id, semesterId: semester.id }
  // The meeting that is known is today's: of another day the school is asked by its date.
  const ids = { ...desk, ...period, sesiId: isToday ? sesiId : undefined }
  const schedules = (useQuery(jadwalQueries.kegiatan({})).data ?? []).filter(belongsTo[programme])
  const [chosen, choose] = useState('')
  const weekday = ALL_DAY_CODES[weekdayIndex(day)]!
  // A weekday that was given up keeps its schedule, which has ended.
  const inForce = schedules.filter((one) => !hasEnded(one, day))
  const isOfDay = (one: JadwalKegiatan) => dayOf(one.berlaku_mulai) <= day && daysOf(one).includes(weekday)
  const ofDay = inForce.filter((one) => isJadwalKegiatanActive(one) && isOfDay(one))
  const current = schedules.find(({ id }) => id === ids.jadwalKegiatanId)
  // Which one is on today, the school knows best.
  if (isToday && ofDay.length < 2) return { ids, schedule: current }

  // Until it was moved to another weekday or switched off, another may have been held.
  const others = inForce.filter((one) => day < today && !ofDay.some(({ nama }) => plain(nama) === plain(one.nama)))
  const offered = [...ofDay, ...others]
  const usual = ofDay.find(({ id }) => id === current?.id) ?? ofDay[0] ?? others.find(isOfDay) ?? others[0]
  const agenda = offered.find(({ id }) => id === chosen) ?? usual
  if (!agenda) return { ids, schedule: current }
  // Where the mosque is small, each grade has its hour. It comes first, as the field cuts long names.
  const nameOf = (one: JadwalKegiatan) =>
    offered.some((other) => other !== one && plain(other.nama) === plain(one.nama))
      ? `${timeText(timesOf(one))} ${one.nama}`
      : (one.nama ?? '')
  return {
    ids: { ...ids, jadwalKegiatanId: agenda.id, sesiId: agenda === current ? ids.sesiId : undefined },
    schedule: agenda,
    agenda:
      offered.length > 1
        ? {
            name: nameOf(agenda),
            picker: (
              <Select
                aria-label="Agenda"
                className="w-54"
                options={offered.map((one) => ({ value: one.id, label: nameOf(one) }))}
                value={agenda.id}
                onChange={choose}
              />
            ),
          }
        : undefined,
  }
}
