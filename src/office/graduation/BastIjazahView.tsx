/*
 * Lists the diploma register of one school year or of all years, with totals above and dialogs for
 * clearance, handover and printing. The entries are loaded together; numbering, ordering, search
 * and paging then run here on the loaded list, in that order. A single `dialog` state decides
 * which window is open and for which student. The table and the cards for small screens draw on
 * the same buttons and the same recipient block, so a change to either shows in both.
 */
import { ClipboardCheck, FileBadge, Printer } from 'lucide-react'
import { lazy, useState } from 'react'

import { useIsMobile } from '@/core/breakpoints'
import { useLiveQuery } from '@/core/live'
import { pageOf } from '@/core/records'
import { mentions } from '@/core/search'
import { AcademicFilterBar } from '@/pickers/period/AcademicFilterBar'
import { useAcademicFilter } from '@/pickers/period/useAcademicFilter'
import { AnalyticsCard, AnalyticsRow } from '@/ui/cards/AnalyticsCard'
import { AppButton, IconButton } from '@/ui/controls/AppButton'
import { DebouncedSearchInput } from '@/ui/controls/DebouncedSearchInput'
import { Filters } from '@/ui/data/Filters'
import { NoRows } from '@/ui/data/NoRows'
import { Table, type TableColumn } from '@/ui/data/Table'
import { useListFilter } from '@/ui/data/useListFilter'
import { Badge } from '@/ui/feedback/Badge'
import { OnDemand } from '@/ui/form/OnDemand'
import { Card } from '@/ui/frame/Page'

import { clearanceQueries } from './queries'
import { hasDiploma, isCollected, shortDate, studentNumbers, type BukuEkspedisiEntry } from './rules'

/**
 * The dialogs are imported lazily, so the code of each is fetched when it is first rendered.
 */
const BastIjazahModal = lazy(() => import('./BastIjazahModal'))
const BukuEkspedisiPrintModal = lazy(() => import('./BukuEkspedisiPrintModal'))
const ClearanceChecklistModal = lazy(() => import('./ClearanceChecklistModal'))

/**
 * `number` is the entry's place in the register, counted from 1.
 */
type Line = BukuEkspedisiEntry & { number: number }

/**
 * `as const` keeps the first items as literal keys; as plain strings they could not index `rekap`
 * in a typed way.
 */
const figures = [
  ['total_lulusan', 'Total Ijazah'],
  ['total_sudah_diambil', 'Sudah Diserahkan'],
  ['total_di_brankas', 'Di Brankas'],
] as const

/** Which diplomas of a year have left the safe, and the way out for those that have not. */
export default function BastIjazahView() {
  const { filter, narrow, isNarrowed, clear, paging } = useListFilter({ search: '' })
  // Who comes for a diploma has mostly left in an earlier year.
  const { values, toolbarProps } = useAcademicFilter({
    enableTp: true,
    startsWithAll: true,
    onFilterChange: () => narrow({}),
  })
  const { tahunPelajaranId } = values
  // Held back while the school years are loading, so that the register is not requested before the
  // year filter has settled.
  const register = useLiveQuery({ ...clearanceQueries.register(tahunPelajaranId), enabled: !toolbarProps.isLoadingTp })
  // Undefined means that no dialog is open. `siswaId` is absent when a dialog is opened from the
  // toolbar, where no row has been chosen.
  const [dialog, open] = useState<{ name: 'print' | 'clearance' | 'handover'; siswaId?: string }>()
  const isMobile = useIsMobile()

  // The fields are joined into one text, so a search can hit any of them. `join` turns a null or
  // undefined field into an empty string, so a missing serial number does not add the word "null".
  const matches = (line: Line) =>
    mentions(filter.search, [line.nama_siswa, line.nis, line.nisn, line.kelas, line.nomor_seri_ijazah].join(' '))
  // Numbers are given before anything is reordered or filtered, so a graduate keeps the same one
  // throughout: the third entry shows 3 even when a search leaves only that row. Until the
  // register is there, this and `lines` stay undefined, which the table receives as missing data
  // and not as an empty list.
  const numbered = register.data?.entries.map((entry, place) => ({ ...entry, number: place + 1 }))
  // Among all years, what lies in the safe stands first.
  const lines = tahunPelajaranId
    ? numbered
    : numbered && [...numbered.filter(isWaiting), ...numbered.filter((line) => !isWaiting(line))]
  // Spread into each of the dialogs, so they all close by clearing the same state.
  const closing = { onClose: () => open(undefined) }

  // Serves the action column on wide screens and the cards on small ones, which is why `actions`
  // is false on mobile. Clearance is offered for each line, handover only where there is a
  // diploma. After collection the same handover dialog opens, but the button speaks of a reprint.
  const buttons = (line: Line) => (
    <>
      <IconButton
        small
        icon={ClipboardCheck}
        label={`Bebas Administrasi ${line.nama_siswa}`}
        onClick={() => open({ name: 'clearance', siswaId: line.siswa_id })}
      />
      {hasDiploma(line) && (
        <AppButton size="sm" variant="outline" onClick={() => open({ name: 'handover', siswaId: line.siswa_id })}>
          {isCollected(line) ? 'Cetak Ulang BAST' : 'Serahkan Ijazah'}
        </AppButton>
      )}
    </>
  )

  // The totals come from the register's own `rekap`, so search and paging leave them alone. The
  // general clearance button stays hidden until the register is loaded; `every` is true for an
  // empty list, so it also shows when there are no entries. The print dialog gets the year's text
  // by looking its id up among the options, and gets undefined when all years are shown.
  return (
    <div className="grid grid-cols-1 gap-2 lg:gap-3">
      <AnalyticsRow>
        {figures.map(([figure, title]) => (
          <AnalyticsCard
            key={figure}
            title={title}
            value={register.data?.rekap[figure] ?? '-'}
            isLoading={register.isPending}
            mobileCompact
          />
        ))}
      </AnalyticsRow>
      <Card>
        <Table
          data={{ ...register, data: lines && pageOf(filter, matches)(lines) }}
          name="Buku ekspedisi"
          rowKey={(line) => line.siswa_id}
          columns={columns}
          card={(line) => (
            // The button tells where the diploma is.
            <div className="flex items-center gap-1">
              <div className="min-w-0 grow">
                <p className="font-semibold">{line.nama_siswa}</p>
                <p className="text-sm text-muted">
                  {[line.kelas, line.nis, line.nomor_seri_ijazah].filter(Boolean).join(' · ')}
                </p>
                {isCollected(line) && <Collector {...line} />}
              </div>
              {buttons(line)}
            </div>
          )}
          actions={!isMobile && buttons}
          emptyMessage={<NoRows name="lulusan" icon={FileBadge} onClear={isNarrowed && clear} />}
          toolbarLeft={
            <>
              <DebouncedSearchInput
                placeholder="Cari nama, NIS, kelas..."
                value={filter.search}
                onChange={(search) => narrow({ search })}
              />
              <Filters count={Number(!!tahunPelajaranId)} onClear={() => toolbarProps.setTahunPelajaranId('')}>
                <AcademicFilterBar {...toolbarProps} variant="sidebar" />
              </Filters>
            </>
          }
          toolbarRight={
            <>
              {/* Clearances begin before the diplomas come, and the register need only hold these. */}
              {register.data?.entries.every(hasDiploma) && (
                <AppButton variant="outline" onClick={() => open({ name: 'clearance' })}>
                  <ClipboardCheck aria-hidden /> Bebas Administrasi
                </AppButton>
              )}
              <AppButton variant="outline" onClick={() => open({ name: 'print' })}>
                <Printer aria-hidden /> Cetak Buku Ekspedisi
              </AppButton>
            </>
          }
          {...paging}
        />
      </Card>
      <OnDemand>
        {dialog?.name === 'clearance' && <ClearanceChecklistModal {...closing} siswaId={dialog.siswaId} />}
        {dialog?.name === 'handover' && (
          <BastIjazahModal {...closing} siswaId={dialog.siswaId} tahunPelajaranId={tahunPelajaranId} />
        )}
        {dialog?.name === 'print' && (
          <BukuEkspedisiPrintModal
            {...closing}
            tahunPelajaranId={tahunPelajaranId}
            tahunPelajaran={toolbarProps.tpOptions.find(({ value }) => value === tahunPelajaranId)?.raw.tahun}
          />
        )}
      </OnDemand>
    </div>
  )
}

/**
 * Decides the order when all years are shown: waiting diplomas first, with each of the two groups
 * keeping the register's order. If entry 1 is collected, 2 and 4 wait and 3 has no diploma, the
 * rows read 2, 4, 1, 3, so the column of numbers is then not ascending.
 */
const isWaiting = (line: Line) => hasDiploma(line) && !isCollected(line)

/**
 * The diploma is checked first, so a student without one gets neither badge, only the plain text.
 */
const Whereabouts = (line: Line) =>
  hasDiploma(line) ? (
    <Badge variant={isCollected(line) ? 'green' : 'amber'}>{isCollected(line) ? 'SUDAH DIAMBIL' : 'DI BRANKAS'}</Badge>
  ) : (
    <span className="text-sm text-muted">Belum lulus</span>
  )

/**
 * The card renders this only for collected lines, so the text for the other case appears in the
 * table alone.
 */
const Collector = (line: Line) =>
  isCollected(line) ? (
    <div className="text-sm">
      <p>{line.penerima_nama}</p>
      <p className="text-muted">{shortDate(line.tanggal_ambil)}</p>
    </div>
  ) : (
    <i className="text-sm text-muted">Belum diserahkan</i>
  )

/**
 * May stand below the view that uses it, because the view reads it while rendering, when the
 * module has been evaluated to its end.
 */
const columns: TableColumn<Line>[] = [
  { key: 'number', label: 'No' },
  { key: 'nama_siswa', label: 'Nama', className: 'font-semibold' },
  {
    key: 'nis',
    label: 'NIS / NISN',
    render: (_, line) => <span className="font-mono text-xs">{studentNumbers(line)}</span>,
  },
  { key: 'kelas', label: 'Kelas', className: 'whitespace-nowrap' },
  {
    key: 'nomor_seri_ijazah',
    label: 'No. Seri',
    // An empty serial number is shown as a dash, just like a missing one.
    render: (serial) => <b className="font-mono text-xs">{serial || '-'}</b>,
  },
  { key: 'status_ambil', label: 'Status', render: (_, line) => <Whereabouts {...line} /> },
  { key: 'penerima_nama', label: 'Penerima', render: (_, line) => <Collector {...line} /> },
]
