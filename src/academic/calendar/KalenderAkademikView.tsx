/*
 * Shows one school year's calendar with its figures and tools, and opens the form and the print
 * desk over it. The year is settled first, its events are read next, and what still runs on from
 * the year before is put in front of them for the calendar and the print. The figures are taken
 * from the year's own events alone. A single dialog state says what is open, and the right to
 * manage decides whether events can be added or changed.
 */
import clsx from 'clsx'
import { CalendarDays } from 'lucide-react'
import { lazy, useState } from 'react'
import { Link } from 'react-router'

import { tahunPelajaranQueries, useYearOfMonth } from '@/academic/periods/queries'
import { schoolYearOfMonth, type TahunPelajaran } from '@/academic/periods/rules'
import { useJenjang } from '@/academic/state'
import { SCHOOL_DAY_CODES } from '@/core/dates'
import { useLiveQuery } from '@/core/live'
import { useRights } from '@/core/rights'
import { useToday } from '@/core/useToday'
import { TahunPelajaranSelect } from '@/pickers/selects'
import { useDocumentRead } from '@/print/preview/readiness'
import { AddButton } from '@/ui/data/AddButton'
import { Notice, Reading } from '@/ui/feedback/Feedback'
import { OnDemand } from '@/ui/form/OnDemand'
import { AcademicPageLayout } from '@/ui/frame/AcademicPageLayout'
import { Card } from '@/ui/frame/Page'

import { CalendarTools } from './CalendarTools'
import { CalendarYear } from './CalendarYear'
import { kalenderQueries } from './queries'
import { calendarFigures, type CalendarEvent } from './rules'

/**
 * Both dialogs are fetched when they are first rendered, so whoever just reads the calendar does
 * not load them.
 */
const CalendarPrintDesk = lazy(() => import('./CalendarPrintDesk'))
const EventForm = lazy(() => import('./EventForm'))

/**
 * An empty object opens the form for a new event, a date or an event fills it, and undefined
 * closes whatever is open. Closing with null would not do, since typeof null is also 'object' and
 * the form would stay.
 */
type Dialog = 'print' | { event?: CalendarEvent; date?: string }

type Props = {
  /** Of the desk around the calendar, which has the choice of the year. */
  tahunPelajaranId?: string
}

/** The school's calendar, one school year at a time. */
export default function KalenderAkademikView({ tahunPelajaranId }: Props) {
  const { manage: canManage } = useRights({ manage: 'curriculum.manage' }, 'isKurikulum')
  const years = useLiveQuery(tahunPelajaranQueries.whole())
  // Empty until somebody chooses. A year given from outside goes before it, and the select is then
  // not shown.
  const [chosen, setYear] = useState('')
  const yearId = tahunPelajaranId || chosen
  // In the first days of July the year before is still at work, and everybody looks up when school begins.
  const present = useYearOfMonth(useToday().slice(0, 7))
  // The first that is found wins: the year asked for, the one of the current month, the active
  // one, then the first on record. On 2 July 2027 that is 2027/2028 if it exists, even while
  // 2026/2027 is still the active one. It stays undefined while the years are being read or when
  // there are none.
  const year =
    years.data?.find(({ id }) => id === yearId) ??
    present ??
    years.data?.find(({ is_active }) => is_active) ??
    years.data?.[0]
  // Has to wait for the year, because the same query without an id asks for the events of all
  // years.
  const events = useLiveQuery({ ...kalenderQueries.events(year?.id), enabled: !!year })
  const [dialog, open] = useState<Dialog>()
  const earlier = useEarlierEvents(year, years.data, dialog === 'print')

  const schoolDays = useSchoolDays()
  // Leaves out the earlier events, so a holiday from June into July is not counted again in the
  // second year. Schools without school days of their own are counted by the usual ones, while the
  // calendar below is told that they are unknown.
  const figures = calendarFigures(events.data ?? [], schoolDays ?? SCHOOL_DAY_CODES)
  // The key starts CalendarYear afresh for another year, so nothing it remembers carries over.
  // Until there are events, the card tells of the query that is being waited for, first the years
  // and then the events.
  return (
    <AcademicPageLayout
      title="Kalender Akademik"
      hardeningModuleKey="kalenderakademikpage"
      isLoadingStats={events.isLoading}
      stats={[
        { title: 'Total Event', value: events.data?.length ?? '-' },
        { title: 'Hari Libur', value: events.data ? figures.libur : '-' },
        { title: 'Hari Ujian', value: events.data ? figures.ujian : '-' },
        { title: 'Kegiatan Sekolah', value: events.data ? figures.kegiatan : '-' },
      ]}
      toolbar={
        <>
          {!tahunPelajaranId && (
            <TahunPelajaranSelect
              className={clsx('w-44', canManage ? 'max-sm:w-full' : 'max-sm:grow')}
              aria-label="Tahun pelajaran"
              value={year?.id}
              onValueChange={setYear}
            />
          )}
          {year && <CalendarTools year={year} canManage={canManage} onPrint={() => open('print')} />}
          {canManage && year && <AddButton name="Event" onClick={() => open({})} />}
        </>
      }
    >
      {year && events.data ? (
        <CalendarYear
          key={year.id}
          year={year}
          events={[...earlier, ...events.data]}
          hariSekolah={schoolDays}
          canManage={canManage}
          onOpen={open}
        />
      ) : (
        <Card>{years.data && !year ? <NoYear /> : <Reading query={year ? events : years} name="Kalender" />}</Card>
      )}
      <OnDemand>
        {dialog === 'print' && year && events.data && (
          <CalendarPrintDesk year={year} events={[...earlier, ...events.data]} onClose={() => open(undefined)} />
        )}
        {typeof dialog === 'object' && (
          <EventForm {...dialog} tahunPelajaranId={year?.id} onClose={() => open(undefined)} />
        )}
      </OnDemand>
    </AcademicPageLayout>
  )
}

/**
 * Shown once the years have been read and the list is empty, as any year on record would have been
 * picked above.
 */
const NoYear = () => (
  <Notice icon={CalendarDays} title="Belum ada tahun pelajaran" text="Kalender disusun per tahun pelajaran.">
    <Link to="/academic/tahun-pelajaran" className="font-semibold text-work-ink underline">
      Buka Tahun Pelajaran
    </Link>
  </Notice>
)

/** What began in the year before and runs on into this one, as the long holidays do. */
function useEarlierEvents(year?: TahunPelajaran, years?: TahunPelajaran[], isPrinted = false) {
  const start = year?.tahun.slice(0, 4) ?? ''
  // June still belongs to the school year that began the summer before: for 2026/2027 the month is
  // 2026-06, which leads to 2025/2026.
  const before = years?.find(({ tahun }) => tahun === schoolYearOfMonth(`${start}-06`))
  const events = useLiveQuery({ ...kalenderQueries.events(before?.id), enabled: !!before })
  // The print needs this second read as well, so it is reported while the print desk is open, and
  // not where there is no year before.
  useDocumentRead('Kalender tahun sebelumnya', events, { enabled: isPrinted && !!before })
  // ISO dates compare correctly as text. For 2026/2027, a holiday until 2026-07-12 stays and one
  // that ends on 2026-06-30 drops out. Until the read is done the list is empty, so the calendar
  // does not wait for it.
  return (events.data ?? []).filter(({ tanggal_selesai }) => tanggal_selesai >= `${start}-07-01`)
}

/** Unknown in schools that have not set them. */
function useSchoolDays() {
  // An empty list counts as not set, or no weekday at all would be a school day and the figures
  // for holidays and exams would be 0.
  const hari_sekolah = useJenjang().sekolah?.hari_sekolah
  return Array.isArray(hari_sekolah) && hari_sekolah.length ? hari_sekolah.map(String) : undefined
}
