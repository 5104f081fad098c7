/*
 * Sets a month grid beside a list of events and keeps the two in step. The list shows the chosen
 * day if there is one, and otherwise the month or the whole year, depending on the scope. Adding
 * and changing events is handed to the parent through `onOpen`.
 */
import { useState } from 'react'

import type { TahunPelajaran } from '@/academic/periods/rules'
import { formatTenantDateTime } from '@/core/dates'
import { getTenantToday } from '@/core/time'
import { TabSwitcher } from '@/ui/controls/Tabs'
import { Card } from '@/ui/frame/Page'

import { CalendarMonthGrid } from './CalendarMonthGrid'
import { EventList } from './EventList'
import {
  eventsIn,
  eventsOn,
  monthAfter,
  monthOfDay,
  monthsOfYear,
  monthTitle,
  type CalendarEvent,
  type Month,
} from './rules'

type Props = {
  year: TahunPelajaran
  events: CalendarEvent[]
  hariSekolah?: string[]
  canManage: boolean
  onOpen: (form: { event?: CalendarEvent; date?: string }) => void
}

/** A school year by months, beside the events of the chosen day, month or year. */
export function CalendarYear({ year, events, hariSekolah, canManage, onOpen }: Props) {
  const months = monthsOfYear(year.tahun)
  const today = monthOfDay(getTenantToday())
  // Compared by title, because equal months may be separate objects. If the year yields no months,
  // every month counts as shown.
  const isShown = (month: Month) => !months.length || months.some((one) => monthTitle(one) === monthTitle(month))
  // In July, until the next year is entered, the end of this one tells how long the holidays last.
  const isOver = year.is_active && today.year >= (months.at(-1)?.year ?? Infinity)
  const [chosen, setMonth] = useState<Month>()
  // A month the user went to comes first, then today's, then an end of the year. `at` is reached
  // only when today is not shown, which implies a list that is not empty.
  const month = chosen ?? (isShown(today) ? today : months.at(isOver ? -1 : 0)!)
  const [date, setDate] = useState<string | null>(null)
  const [scope, setScope] = useState<'month' | 'year'>('month')

  const go = (to: Month) => {
    // The today button passes this very object. Storing undefined instead of it lets the view
    // follow the current month again.
    setMonth(to === today ? undefined : to)
    setDate(null)
  }
  // At either end of the year there is no handler, so the grid gets undefined rather than a step
  // out of the year.
  const step = (months: number) => {
    const next = monthAfter(month, months)
    return isShown(next) ? () => go(next) : undefined
  }
  const list = date
    ? { title: formatTenantDateTime(date), events: eventsOn(events, date) }
    : scope === 'month'
      ? { title: monthTitle(month), events: eventsIn(events, month) }
      : { title: `tahun ${year.tahun}`, events }
  // A date for a new event is built and read in UTC. Local midnight would slip to the day before
  // in zones east of Greenwich. Months count from 0: 2026, 6 and 5 give 2026-07-05.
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
