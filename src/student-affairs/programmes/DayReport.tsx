import type { UseQueryResult } from '@tanstack/react-query'
import { CalendarX, Printer } from 'lucide-react'
import type { ReactNode } from 'react'

import { formatTanggal } from '@/core/dates'
import { AppButton } from '@/ui/controls/AppButton'
import { DatePicker } from '@/ui/controls/DatePicker'
import { FailedRead } from '@/ui/feedback/FailedRead'
import { Notice, Reading } from '@/ui/feedback/Feedback'
import { Skeleton } from '@/ui/feedback/Skeleton'

type Props = {
  title: string
  subtitle: string
  day: string
  onDay: (day: string) => void
  query: UseQueryResult
  isEmpty: boolean
  /** How many rows stand in for the report while it is read. */
  placeholders: number
  /** Of several activities on one day, the one that is shown. The paper names it. */
  agenda?: { name: string; picker: ReactNode }
  tools?: ReactNode
  children: ReactNode
}

/** A report of one day, which is printed as it stands on the screen. What was not read cannot be printed. */
export function DayReport(props: Props) {
  const { title, subtitle, day, onDay, query, isEmpty, placeholders, agenda, tools, children } = props
  /** Its page stands open while the students tap. */
  async function print() {
    const { isSuccess } = await query.refetch()
    if (isSuccess) setTimeout(() => window.print()) // once the answer is drawn
  }
  return (
    <section className="card print:border-0 print:shadow-none">
      <header className="flex flex-wrap items-center gap-2 border-b px-4 py-3">
        <div className="min-w-0 grow basis-64">
          <h2 className="text-base font-semibold">{title}</h2>
          <p className="text-sm text-muted">{subtitle}</p>
        </div>
        <p className="hidden font-medium print:block">
          {agenda && `${agenda.name} • `}
          {formatTanggal(day, { month: 'long' })}
        </p>
        <div className="flex flex-wrap gap-2 print:hidden">
          <DatePicker
            aria-label="Tanggal laporan"
            className="w-54"
            value={day}
            onChange={(next) => onDay(next || day)}
          />
          {agenda?.picker}
          <AppButton
            variant="outline"
            disabled={!query.isSuccess}
            isLoading={query.isSuccess && query.isFetching}
            onClick={() => void print()}
          >
            <Printer aria-hidden /> Cetak
          </AppButton>
          {tools}
        </div>
      </header>
      {query.isRefetchError && <FailedRead query={query} name="Laporan terbaru" />}
      {query.isLoadingError ? (
        <Reading query={query} name="Laporan" />
      ) : query.isPending ? (
        <div className="grid gap-2 p-4" aria-busy>
          {Array.from({ length: placeholders }, (_, n) => (
            <Skeleton key={n} className="h-10" />
          ))}
        </div>
      ) : isEmpty ? (
        <Notice icon={CalendarX} title="Tidak ada data untuk tanggal ini" />
      ) : (
        children
      )}
    </section>
  )
}
