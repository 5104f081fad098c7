/*
 * Shows a month of attendance as four figures and a paged table, with dialogs to print it or look
 * at one intern, and an export to Excel. Month and scope go to the server with the query, while
 * the search is applied here by `found`. Figures, table and print share those filtered rows; the
 * export fetches again and filters in the same way. View mode decides through `dayNumbers` whether
 * the days get columns.
 */
import { useQuery } from '@tanstack/react-query'
import { Download, Printer } from 'lucide-react'
import { lazy, useState } from 'react'
import toast from 'react-hot-toast'

import { useMonthOfDesk } from '@/academic/periods/queries'
import { formatTanggal } from '@/core/dates'
import { daysOfMonth } from '@/core/days'
import { errorText } from '@/core/request'
import { mentionsAsTyped } from '@/core/search'
import { useChosen } from '@/core/useToday'
import { pklQueries } from '@/internship/placements/queries'
import { underscored } from '@/internship/rules'
import { usePagedRows, usePklViewer, usePlacementScope, type HostScope } from '@/internship/scope'
import { HubBentoGrid, HubCard } from '@/ui/cards/Hub'
import { DebouncedSearchInput } from '@/ui/controls/DebouncedSearchInput'
import { LabelledSelect } from '@/ui/controls/LabelledSelect'
import { MonthInput } from '@/ui/controls/MonthInput'
import { ListTools } from '@/ui/data/ListTools'
import { MoreFilters } from '@/ui/data/MoreFilters'
import { Table } from '@/ui/data/Table'
import { OnDemand } from '@/ui/form/OnDemand'
import { Card } from '@/ui/frame/Page'

import { buildPklRecapColumns, RekapPresensiMobileCard } from './recapRows'
import { meanPercent, RECAP_COUNTS, type PklRecapRow, type RecapViewMode } from './rules'

/**
 * Both dialogs are fetched when first opened, so the page does not carry their code.
 */
const SiswaBimbinganDetailModal = lazy(() => import('@/internship/supervisor/SiswaBimbinganDetailModal'))
const RekapPresensiPklPrintModal = lazy(() => import('./RekapPresensiPklPrintModal'))

/**
 * `as const` keeps the values as literals, so the select can hand them to `setMode` as a
 * `RecapViewMode`.
 */
const modes = [
  { value: 'MATRIX', label: 'Matriks harian' },
  { value: 'SUMMARY', label: 'Ringkasan' },
] as const

/** Reads anew: the page may have been open since the morning. */
async function exportRecap(read: () => Promise<PklRecapRow[]>, dayNumbers: number[], period: string) {
  // Ties each accessor to a recap row, so a misspelt field fails on compiling, and lets the width
  // be left out.
  const column = (header: string, accessor: (row: PklRecapRow) => string | number | undefined, width?: number) => ({
    header,
    accessor,
    width,
  })
  // Without `dayNumbers` the sheet goes from the supervisor straight to the counts. A day with no
  // letter gives undefined, and a missing percentage becomes a dash, so that it does not read as
  // 0.
  const columns = [
    column('Nama Siswa', (row) => row.nama_siswa),
    column('NIS', (row) => row.nis),
    column('Kelas', (row) => row.nama_kelas),
    column('Mitra DU/DI', (row) => row.nama_mitra),
    column('Pembimbing', (row) => row.nama_pembimbing),
    ...dayNumbers.map((day) => column(String(day), (row) => row.dailyMap[day], 4)),
    ...Object.entries(RECAP_COUNTS).map(([letter, field]) => column(letter, (row) => row[field], 5)),
    column('Poin', (row) => row.total_poin, 7),
    column('%', (row) => row.persentase ?? '–', 6),
  ]
  // The caller does not await this function, so errors have to end here. The `try` covers the
  // read, the loading of the export code and the writing of the file.
  try {
    // The rows and the Excel code are fetched side by side, and the code only once somebody
    // exports.
    const [rows, { exportToExcel }] = await Promise.all([read(), import('@/print/xlsx/export.utils')])
    await exportToExcel(rows, columns, `Rekap_Presensi_PKL_${underscored(period)}`, `Rekap Presensi PKL ${period}`)
  } catch (error) {
    toast.error(errorText(error, 'Gagal mengekspor data'))
  }
}

/** One month of the interns' attendance. */
export default function RekapAbsensiPklView(host: HostScope) {
  const viewer = usePklViewer()
  // A `guruId` from the host comes first. Otherwise a viewer who sees others gets no supervisor
  // filter, and anybody else is held to their own interns.
  const guruId = host.guruId ?? (viewer.seesOthers ? undefined : viewer.guruId)
  const sent = usePlacementScope({ guruId }, ['tahun_pelajaran_id'])
  // The month says which year is meant: in July the recap of June is still to be printed.
  const scope = { ...sent.scope, tahun_pelajaran_id: undefined }
  // `bulan` is a text such as `2027-06`; the query, the day columns and the title all follow from
  // it.
  const [bulan, setBulan] = useChosen(useMonthOfDesk(host.tahunPelajaranId, host.semesterId))
  const [mode, setMode] = useState<RecapViewMode>('MATRIX')
  const [search, setSearch] = useState('')
  // The text `print` opens the print dialog, a row opens that intern's and undefined closes
  // either. One state for both means they cannot be open together.
  const [dialog, open] = useState<'print' | PklRecapRow>()
  // The search is not part of the filter, so typing asks nothing of the server; another month
  // does.
  const query = useQuery(pklQueries.recap({ ...scope, bulan }))

  // The default covers the time before the first answer. Screen and export both pass through here,
  // so a file holds the rows that the search would show.
  const found = (all: PklRecapRow[] = []) =>
    all.filter((row) => mentionsAsTyped(search, row.nama_siswa, row.nis, row.nama_kelas, row.nama_mitra))
  const rows = found(query.data)
  const paging = usePagedRows(query, rows)
  // Only the place of each day counts: a month of thirty days gives 1 to 30. The summary gives an
  // empty list, by which the export and the printed table leave out their day columns.
  const dayNumbers = mode === 'MATRIX' ? daysOfMonth(bulan).map((_, place) => place + 1) : []
  // The first of the month is added only to make a full date, and `day: undefined` keeps it out of
  // the text.
  const period = formatTanggal(`${bulan}-01`, { day: undefined, month: 'long' })
  const sum = (count: (row: PklRecapRow) => number) => rows.reduce((total, row) => total + count(row), 0)
  const mean = meanPercent(rows)
  // Worked out from the filtered rows, so the figures follow the search. An intern with two rows
  // counts once by NIS, or by name where there is none, but the days of both rows are added: 3 and
  // 1 days of leave make 4. A mean of null shows as a dash.
  const figures = {
    // After a transfer a month has a row for each partner.
    'Siswa PKL': new Set(rows.map(({ nis, nama_siswa }) => nis || nama_siswa)).size,
    'Rata-rata Kehadiran': mean === null ? '–' : `${mean}%`,
    'Sakit & Izin': `${sum((row) => row.SAKIT + row.IZIN)} hari`,
    Alpa: `${sum((row) => row.ALPA)} hari`,
  }

  // Before the first answer the sums over no rows would read 0, so the figures show a dash
  // instead. Print and export are absent until then as well. The print dialog gets all the
  // filtered rows, not just the page on screen.
  return (
    <>
      <HubCard noPadding>
        <HubBentoGrid
          columns={4}
          cells={Object.entries(figures).map(([title, value]) => ({
            id: title,
            title,
            value: query.data ? value : '–',
          }))}
        />
      </HubCard>
      <Card>
        <Table
          {...paging}
          compact
          name="Rekap presensi"
          rowKey={(row) => row.siswa_pkl_id}
          columns={buildPklRecapColumns(dayNumbers, open)}
          card={(row) => <RekapPresensiMobileCard row={row} dayNumbers={dayNumbers} onNavigateDetail={open} />}
          emptyMessage={`Tidak ada siswa PKL pada ${period}`}
          toolbarLeft={
            <>
              <DebouncedSearchInput placeholder="Cari siswa atau mitra..." value={search} onChange={setSearch} />
              <MoreFilters count={sent.count} onClear={sent.clear}>
                <LabelledSelect label="Tampilan" options={modes} value={mode} onChange={setMode} />
                {sent.fields}
              </MoreFilters>
            </>
          }
          toolbarRight={
            <>
              <MonthInput
                aria-label="Bulan"
                className="w-44 max-sm:w-40 max-sm:px-2 max-sm:text-sm"
                value={bulan}
                onChange={setBulan}
              />
              {query.data && (
                <ListTools
                  tools={[
                    { label: 'Cetak Rekap', icon: Printer, onClick: () => open('print') },
                    {
                      label: 'Ekspor ke Excel',
                      caption: 'Ekspor',
                      icon: Download,
                      // Without `throwOnError` a failed refetch would resolve with the rows
                      // already held, and the file would pass for fresh. The rejection ends in the
                      // toast of `exportRecap`, which is why the read is handed over as a function
                      // and starts inside its `try`.
                      onClick: () =>
                        void exportRecap(
                          async () => found((await query.refetch({ throwOnError: true })).data),
                          dayNumbers,
                          period,
                        ),
                    },
                  ]}
                />
              )}
            </>
          }
        />
      </Card>
      <OnDemand>
        {dialog === 'print' && (
          <RekapPresensiPklPrintModal
            rows={rows}
            dayNumbers={dayNumbers}
            month={bulan}
            period={period}
            scope={scope}
            onClose={() => open(undefined)}
          />
        )}
        {typeof dialog === 'object' && (
          <SiswaBimbinganDetailModal
            penempatanId={dialog.siswa_pkl_id}
            intern={dialog}
            onClose={() => open(undefined)}
          />
        )}
      </OnDemand>
    </>
  )
}
