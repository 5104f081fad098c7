/*
 * Shows the exit permits of a chosen period and prints them as a report. The period, together with
 * an applied range, goes through recapPeriodOf, which yields the dates for the query, a label and
 * a signing date; the permits that come back are turned into rows by recapRowOf. Pressing the
 * print button stores the current rows and labels in state, which mounts the print sheet, and the
 * sheet's onDone clears that state again. Rows that are still open carry a Returned button, so a
 * return can be recorded here too.
 */
import { Printer } from 'lucide-react'
import { useState } from 'react'
import toast from 'react-hot-toast'

import { formatTanggal } from '@/core/dates'
import { getTenantToday } from '@/core/time'
import { AppButton } from '@/ui/controls/AppButton'
import { DatePicker } from '@/ui/controls/DatePicker'
import { TabSwitcher } from '@/ui/controls/Tabs'
import { SteadyRows } from '@/ui/data/SteadyRows'
import { Table, type TableColumn } from '@/ui/data/Table'
import { UnfoldingCard } from '@/ui/data/UnfoldingCard'
import { Badge } from '@/ui/feedback/Badge'
import { Reading, Spinner } from '@/ui/feedback/Feedback'
import { Card } from '@/ui/frame/Page'

import { PanelHead, StaleWarning } from './PermitParts'
import { PiketRecapPrintSheet, type Recap } from './PiketRecapPrintSheet'
import { usePiketIzinKeluarOptions } from './queries'
import { Returned } from './Returned'
import { RECAP_PERIODS, recapPeriodOf, recapRowOf, type DateRange, type RecapPeriod, type RecapRow } from './rules'

/** The permits of a period, and the report that is printed at the end of a duty. */
export function PiketRecapPanel() {
  const [period, setPeriod] = useState<RecapPeriod>('today')
  // Undefined until a range has been applied. It survives a switch to another period, so
  // RangeFields starts from it when it is shown again.
  const [fixed, fix] = useState<DateRange>()
  // Holds the report as it stood when the button was pressed, so a refetch during printing does
  // not change the sheet. While it is set, the button shows as loading.
  const [printed, print] = useState<Recap>()
  const { dates, label, signedOn } = recapPeriodOf(period, getTenantToday(), fixed)
  const permits = usePiketIzinKeluarOptions(dates)
  // Undefined means that nothing has arrived yet and leads to the spinner or the error; an empty
  // list leads to the table's empty message. Both disable printing.
  const rows = permits.data?.map(recapRowOf)
  const isOneDay = 'date' in dates
  // A range counts for the month in which it ends: 2024-01-29 to 2024-02-02 gives '2024-02'. The
  // print sheet finds the school year by it.
  const month = ('date' in dates ? dates.date : dates.endDate).slice(0, 7)
  return (
    <>
      <StaleWarning permits={permits} />
      <Card>
        <PanelHead
          title="Rekapitulasi Laporan Piket"
          text="Filter dan cetak rekapitulasi data izin keluar siswa secara berkala. Format cetak otomatis menyesuaikan ukuran kertas A4 resmi."
        >
          <AppButton
            className="max-sm:w-full"
            disabled={!rows?.length}
            isLoading={!!printed}
            onClick={() => rows && print({ rows, label, signedOn, month, isOneDay })}
          >
            {!printed && <Printer aria-hidden />} Cetak Rekap Laporan ({rows?.length ?? '-'} Data)
          </AppButton>
        </PanelHead>
        <div className="flex flex-wrap items-center gap-2 border-b px-gutter py-2 lg:px-3">
          <TabSwitcher aria-label="Periode" options={RECAP_PERIODS} activeTab={period} onChange={setPeriod} />
          {period === 'range' && <RangeFields fixed={fixed} onApply={fix} />}
        </div>
        <PanelHead title="Pratinjau Dokumen Laporan">
          <span className="text-sm text-muted">{permits.isLoading ? 'Memuat Data...' : `Active: ${label}`}</span>
        </PanelHead>
        {rows ? (
          <SteadyRows ids={rows.map(({ id }) => id)} filter={label}>
            <Table
              data={rows}
              columns={columnsOf(isOneDay)}
              card={(row) => <RecapCard row={row} />}
              emptyMessage={`Tidak ada data izin yang ditemukan untuk periode "${label}".`}
            />
          </SteadyRows>
        ) : permits.isError ? (
          <Reading query={permits} name="Rekap izin" />
        ) : (
          <Spinner text="Sedang memuat data dari server..." />
        )}
      </Card>
      {printed && <PiketRecapPrintSheet {...printed} onDone={() => print(undefined)} />}
    </>
  )
}

/**
 * Edited days stay in here until the button is pressed, so the query does not run for a
 * half-chosen range.
 */
function RangeFields({ fixed, onApply }: { fixed?: DateRange; onApply: (range: DateRange) => void }) {
  const [chosen, setRange] = useState(fixed)
  // Before the first edit both fields show today. Each edit spreads this range, so changing one
  // day stores the other with it.
  const range = chosen ?? { startDate: getTenantToday(), endDate: getTenantToday() }
  const { startDate, endDate } = range
  // The days are compared as text, which gives the right order for YYYY-MM-DD: '2024-03-09' comes
  // before '2024-03-10'. Equal days pass, so a range may be a single day. An empty start or an
  // empty end is refused with the same message.
  const apply = () =>
    startDate && startDate <= endDate
      ? onApply(range)
      : toast.error('Tanggal selesai tidak boleh sebelum tanggal mulai')
  return (
    <div className="flex flex-wrap items-center gap-2 text-sm">
      <span className="flex items-center gap-2">
        Mulai:
        <DatePicker
          aria-label="Tanggal Mulai"
          className="w-48"
          value={startDate}
          onChange={(day) => setRange({ ...range, startDate: day })}
        />
      </span>
      <span className="flex items-center gap-2">
        Sampai:
        <DatePicker
          aria-label="Tanggal Selesai"
          className="w-48"
          value={endDate}
          onChange={(day) => setRange({ ...range, endDate: day })}
        />
      </span>
      <AppButton variant="outline" onClick={apply}>
        Terapkan
      </AppButton>
    </div>
  )
}

const Status = ({ status, colour }: Pick<RecapRow, 'status' | 'colour'>) => <Badge variant={colour}>{status}</Badge>

/**
 * The second line is left out when it is false, undefined or empty, so callers can pass a
 * condition directly.
 */
const twoLines = (first: string, second?: string | false) => (
  <>
    {first}
    {second && <p className="text-sm text-muted">{second}</p>}
  </>
)

const columnsOf = (isOneDay: boolean): TableColumn<RecapRow>[] => [
  { key: 'no', label: 'No', className: 'w-px' },
  { key: 'nama', label: 'Nama Siswa', className: 'min-w-52 font-medium whitespace-normal' },
  { key: 'kelas', label: 'Kelas / NIS', render: (kelas, { nis }) => twoLines(kelas, `NIS: ${nis}`) },
  { key: 'tipe', label: 'Tipe Izin', className: 'text-sm' },
  {
    key: 'alasan',
    label: 'Alasan Keperluan',
    className: 'min-w-56 text-sm whitespace-normal',
    render: (text) => `"${text}"`,
  },
  {
    key: 'keluar',
    label: 'Jam Keluar',
    // Over several days a time alone would be ambiguous, so the date stands below it. For one day
    // twoLines receives false and shows the time only.
    render: (time, { moment }) => twoLines(time, !isOneDay && formatTanggal(moment)),
  },
  {
    key: 'kembali',
    label: 'Jam Kembali',
    className: 'px-2',
    // Whoever was forgotten at the end of a day stands in no other list on the next.
    render: (time, { open }) => (open ? <Returned permit={open} /> : time),
  },
  { key: 'status', label: 'Status', className: 'px-2', render: (_, row) => <Status {...row} /> },
]

/**
 * A '-' in kembali stands for no return time. With keluar 09.10 and kembali 09.40 the line starts
 * '09.10 – 09.40' and has no badge; with '-' it starts '09.10' and the status badge is added.
 */
const RecapCard = ({ row }: { row: RecapRow }) => (
  <UnfoldingCard
    title={`${row.no}. ${row.nama}`}
    badge={row.kembali === '-' && <Status {...row} />}
    line={`${row.keluar}${row.kembali === '-' ? '' : ` – ${row.kembali}`} • ${row.kelas} • ${row.alasan}`}
  >
    <p>
      NIS: {row.nis} • {row.tipe}
    </p>
    <p>
      {formatTanggal(row.moment)} • Keluar {row.keluar} • Kembali {row.kembali} <Status {...row} />
    </p>
    {row.open && <Returned permit={row.open} />}
  </UnfoldingCard>
)
