import { useQuery } from '@tanstack/react-query'
import { CalendarDays } from 'lucide-react'
import { useState } from 'react'
import { Link } from 'react-router'

import { tahunPelajaranQueries } from '@/academic/periods/queries'
import type { TahunPelajaran } from '@/academic/periods/rules'
import { useLiveData } from '@/academic/queries'
import { useJenjang } from '@/academic/state'
import { formatTenantDateTime, SCHOOL_DAY_CODES } from '@/core/dates'
import { getTenantToday } from '@/core/time'
import { useRights } from '@/navigation/roles/state'
import { TabSwitcher } from '@/ui/controls/Tabs'
import { AddButton } from '@/ui/data/AddButton'
import { Notice, Reading } from '@/ui/feedback/Feedback'
import { OnDemand } from '@/ui/form/OnDemand'
import { AcademicPageLayout } from '@/ui/frame/AcademicPageLayout'
import { Card } from '@/ui/frame/Page'
import { TahunPelajaranSelect } from '@/ui/select/pickers'

import { CalendarMonthGrid } from './CalendarMonthGrid'
import { CalendarTools } from './CalendarTools'
import { CalendarPrintDesk, EventForm } from './embeds'
import { EventList } from './EventList'
import { kalenderQueries } from './queries'
import {
  calendarFigures,
  eventsIn,
  eventsOn,
  monthAfter,
  monthOfDay,
  monthsOfYear,
  monthTitle,
  type CalendarEvent,
  type Month,
} from './rules'

type Dialog = { form: { event?: CalendarEvent; date?: string } } | 'print'

/** The school's calendar, one school year at a time. */
export default function KalenderAkademikView() {
  const { manage: canManage } = useRights({ manage: 'curriculum.manage' }, 'isKurikulum')
  const years = useQuery(tahunPelajaranQueries.whole())
  const [yearId, setYear] = useState('')
  const year =
    years.data?.find(({ id }) => id === yearId) ?? years.data?.find(({ is_active }) => is_active) ?? years.data?.[0]
  const events = useQuery({ ...kalenderQueries.events(year?.id), enabled: !!year })
  const [dialog, open] = useState<Dialog>()
  useLiveData('tahun-pelajaran')
  useLiveData('kalender')

  const schoolDays = useSchoolDays()
  const figures = calendarFigures(events.data ?? [], schoolDays ?? SCHOOL_DAY_CODES)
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
          <TahunPelajaranSelect
            className="w-44 max-sm:w-full"
            aria-label="Tahun pelajaran"
            value={year?.id}
            onValueChange={setYear}
          />
          {year && <CalendarTools year={year} canManage={canManage} onPrint={() => open('print')} />}
          {canManage && year && <AddButton name="Event" onClick={() => open({ form: {} })} />}
        </>
      }
    >
      {year && events.data ? (
        <Year
          key={year.id}
          year={year}
          events={events.data}
          hariSekolah={schoolDays}
          canManage={canManage}
          onOpen={(form) => open({ form })}
        />
      ) : (
        <Card>{years.data && !year ? <NoYear /> : <Reading query={year ? events : years} name="Kalender" />}</Card>
      )}
      <OnDemand>
        {dialog === 'print' && year && events.data && (
          <CalendarPrintDesk year={year} events={events.data} onClose={() => open(undefined)} />
        )}
        {typeof dialog === 'object' && (
          <EventForm {...dialog.form} tahunPelajaranId={year?.id} onClose={() => open(undefined)} />
        )}
      </OnDemand>
    </AcademicPageLayout>
  )
}

const NoYear = () => (
  <Notice icon={CalendarDays} title="Belum ada tahun pelajaran" text="Kalender disusun per tahun pelajaran.">
    <Link to="/academic/tahun-pelajaran" className="font-semibold text-work-ink underline">
      Buka Tahun Pelajaran
    </Link>
  </Notice>
)

/** Unknown in schools that have not set them. */
function useSchoolDays() {
  const hari_sekolah = useJenjang().sekolah?.hari_sekolah
  return Array.isArray(hari_sekolah) && hari_sekolah.length ? hari_sekolah.map(String) : undefined
}

type YearProps = {
  year: TahunPelajaran
  events: CalendarEvent[]
  hariSekolah?: string[]
  canManage: boolean
  onOpen: (form: { event?: CalendarEvent; date?: string }) => void
}

function Year({ year, events, hariSekolah, canManage, onOpen }: YearProps) {
  const months = monthsOfYear(year.tahun)
  const today = monthOfDay(getTenantToday())
  const isShown = (month: Month) => !months.length || months.some((one) => monthTitle(one) === monthTitle(month))
  const [month, setMonth] = useState(() => (isShown(today) ? today : months[0]!))
  const [date, setDate] = useState<string | null>(null)
  const [scope, setScope] = useState<'month' | 'year'>('month')

  const go = (to: Month) => {
    setMonth(to)
    setDate(null)
  }
  const step = (months: number) => {
    const next = monthAfter(month, months)
    return isShown(next) ? () => go(next) : undefined
  }
  const list = date
    ? { title: formatTenantDateTime(date), events: eventsOn(events, date) }
    : scope === 'month'
      ? { title: monthTitle(month), events: eventsIn(events, month) }
      : { title: `tahun ${year.tahun}`, events }
  return (
    <div className="grid items-start gap-2 lg:grid-cols-[minmax(0,25rem)_minmax(0,1fr)] lg:gap-3">
      <CalendarMonthGrid
        calYear={month.year}
        calMonth={month.month}
        onPrevMonth={step(-1)}
        onNextMonth={step(1)}
        onGoToToday={isShown(today) ? () => go(today) : undefined}
        selectedDate={date}
        onSelectDate={setDate}
        events={events}
        hariSekolah={hariSekolah}
        canManage={canManage}
        onAddEventOnDate={(day) =>
          onOpen({ date: new Date(Date.UTC(month.year, month.month, day)).toISOString().slice(0, 10) })
        }
      />
      <Card>
        <header className="flex min-h-12 flex-wrap items-center justify-between gap-2 border-b px-gutter py-1 lg:px-4">
          <h2 className="text-lg font-semibold first-letter:uppercase">{list.title}</h2>
          {!date && <TabSwitcher aria-label="Rentang" options={scopes} activeTab={scope} onChange={setScope} />}
        </header>
        <EventList
          {...list}
          canManage={canManage}
          onEdit={(event) => onOpen({ event })}
          onAdd={() => onOpen({ date: date ?? undefined })}
        />
      </Card>
    </div>
  )
}

const scopes = [
  { id: 'month', label: 'Bulan' },
  { id: 'year', label: 'Setahun' },
] as const
