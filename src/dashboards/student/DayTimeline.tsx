/*
 * Shows one day at a time and lets the student page to the days before and after. Two queries feed
 * it, the student's own attendance and the class's sessions; the sessions are sorted, reduced to
 * plain lessons and merged with the attendance into rows. Sessions held online are kept aside in
 * their full form, because the dialog for an online lesson needs the session and not the row.
 * Nothing is listed until the queries that count for that day have answered.
 */
import { useQuery } from '@tanstack/react-query'
import { CalendarOff, ChevronLeft, ChevronRight, MonitorPlay } from 'lucide-react'
import { useState } from 'react'

import { OnlineLesson } from '@/attendance/lesson/embeds'
import { sesiListQuery } from '@/attendance/lesson/queries'
import { isHeldOnline, type KbmSessionView } from '@/attendance/lesson/rules'
import { myAttendanceQuery } from '@/attendance/queries'
import { formatHariTanggal, formatPukul } from '@/core/dates'
import { addDays } from '@/core/days'
import { getTimezoneLabel } from '@/core/time'
import { useToday } from '@/core/useToday'
import { HubCard } from '@/ui/cards/Hub'
import { AppButton, IconButton } from '@/ui/controls/AppButton'
import { Badge, type BadgeVariant } from '@/ui/feedback/Badge'
import { Notice, Reading } from '@/ui/feedback/Feedback'
import { WrongDate } from '@/ui/feedback/WrongDate'
import { OnDemand } from '@/ui/form/OnDemand'

import { isInternOn, type PlacedThen } from './standing'
import { buildSessionAttendanceHistory, lessonsThen, type DayLesson } from './timeline'

/**
 * 'Berlangsung' is the text that lessonOf gives to a live lesson. A status without an entry, such
 * as 'Selesai', yields undefined, which leaves the variant to Badge.
 */
const colours: Record<string, BadgeVariant | undefined> = {
  HADIR: 'green',
  TEPAT_WAKTU: 'green',
  TERLAMBAT: 'purple',
  SAKIT: 'amber',
  IZIN: 'blue',
  DISPEN: 'cyan',
  ALPA: 'red',
  BELUM_ABSEN: 'rose',
  Berlangsung: 'primary',
}

/**
 * The order of the tests decides where flags overlap: a finished session reads 'Selesai' even if
 * it is also marked live or overdue, and a live one is not called 'Belum Dibuka'. A teacher's name
 * of '-' becomes null, so that the dash is not taken for a name.
 */
const lessonOf = (session: KbmSessionView): DayLesson => ({
  id: session.id,
  mapel: session.mapel_nama,
  jam: `${formatPukul(session.jam_mulai, session.jam_selesai)} ${getTimezoneLabel()}`,
  jamLabel: session.jamLabel,
  status: session.isFinished
    ? 'Selesai'
    : session.isLive
      ? 'Berlangsung'
      : session.isOverdue
        ? 'Belum Dibuka'
        : 'Terjadwal',
  guru_nama: session.guru_nama === '-' ? null : session.guru_nama,
  guru_pengganti_nama: session.guru_pengganti_nama,
})

type Props = { kelasId: string; placements?: PlacedThen[] }

/** One day's gate and lessons, with what was recorded of the student. An intern is not awaited in class. */
export function DayTimeline({ placements = [], ...student }: Props) {
  // The day is held as a distance from today and not as a date: -1 is yesterday, 1 is tomorrow.
  // When useToday yields a new date, an offset of 0 therefore still means today.
  const [offset, setOffset] = useState(0)
  const [openedId, open] = useState<string>()
  const today = useToday()
  const tanggal = addDays(today, offset)
  // Judged for the day on display, so paging can lead into a placement and out of it again. On
  // such a day the class from the props is not used, while the attendance query, which takes no
  // class, still runs.
  const isIntern = isInternOn(placements, tanggal, today)
  const kelasId = isIntern ? '' : student.kelasId
  // At its own pace: an event of the gate would make all students' phones ask at once.
  const refetchInterval = offset === 0 && 120_000
  // Both queries share the interval: 120 seconds for today, and false for another day, which
  // switches polling off.
  const day = useQuery({ ...myAttendanceQuery(tanggal), refetchInterval })
  const lessons = useQuery({
    ...sesiListQuery({ tanggal, kelas_id: kelasId, include_scheduled: true }),
    enabled: !!kelasId,
    refetchInterval,
  })
  // toSorted returns a copy; sorting in place would reorder the array that the query cache holds.
  // Times are compared as text, which suits a fixed width such as '07:00' before '10:15'.
  const inOrder = (kelasId && lessons.data?.toSorted((a, b) => a.jam_mulai.localeCompare(b.jam_mulai))) || []
  const listed = inOrder.map(lessonOf)
  // A past day goes through lessonsThen together with the details recorded on it; today and later
  // days take the schedule as it stands.
  const taught = offset < 0 ? lessonsThen(listed, day.data?.rincian ?? []) : listed
  const rows = buildSessionAttendanceHistory(tanggal, day.data, taught)
  const online = inOrder.filter(isHeldOnline)
  // Only the id is kept in state and the session is looked up on each render, so an open dialog
  // gets the data of the latest refetch. If the id is not among the online sessions of the day
  // shown, nothing is found and no dialog is drawn.
  const opened = online.find(({ id }) => id === openedId)
  // Holds the query still to be waited for, attendance first, or a falsy value when the rows can
  // be drawn. Lessons count only where there is a class: without one their query is disabled, and
  // waiting for it would never end.
  const unread = day.data === undefined ? day : kelasId && !lessons.data && lessons
  return (
    <HubCard
      title={offset ? formatHariTanggal(tanggal) : 'Hari Ini'}
      subtitle={!offset && formatHariTanggal(tanggal)}
      noPadding
      headerAction={
        <>
          <IconButton small label="Hari sebelumnya" icon={ChevronLeft} onClick={() => setOffset(offset - 1)} />
          <IconButton small label="Hari berikutnya" icon={ChevronRight} onClick={() => setOffset(offset + 1)} />
        </>
      }
    >
      {!offset && <WrongDate />}
      {unread ? (
        <Reading query={unread} name="Jadwal dan presensi" />
      ) : rows.length ? (
        <ol className="divide-y">
          {rows.map(({ id, sesi_id, sesi, jamLabel, waktu, nama_guru, status_guru, status }) => (
            <li key={id} className="flex items-center gap-3 px-3 py-2">
              <div className="min-w-0 grow">
                <p className="text-base font-medium">{sesi}</p>
                <p className="text-sm text-muted">{[jamLabel, waktu].filter(Boolean).join(' • ')}</p>
                <p className="text-sm text-muted">
                  {nama_guru} {status_guru === 'GURU_PENGGANTI' && <Badge variant="amber">Guru Pengganti</Badge>}
                </p>
                {online.some((one) => one.id === sesi_id) && (
                  <AppButton
                    variant="outline"
                    size="sm"
                    className="mt-1"
                    aria-label={`Belajar Daring ${sesi}`}
                    onClick={() => open(sesi_id!)}
                  >
                    <MonitorPlay aria-hidden /> Belajar Daring
                  </AppButton>
                )}
              </div>
              {status && <Badge variant={colours[status]}>{status.replaceAll('_', ' ')}</Badge>}
            </li>
          ))}
        </ol>
      ) : (
        <Notice icon={CalendarOff} title={isIntern ? 'Hari PKL' : 'Tidak ada pelajaran pada hari ini'} />
      )}
      <OnDemand>{opened && <OnlineLesson item={opened} onClose={() => open(undefined)} />}</OnDemand>
    </HubCard>
  )
}
