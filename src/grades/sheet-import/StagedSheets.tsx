/*
 * Shows the staged class sheets with a search, a grade filter, and buttons to preview, sync and
 * delete. Table receives the query result together with desktop columns and a mobile-style card,
 * and both are built from the same small button builders, so a change there shows in each. Filter
 * and ticks are local state, while syncing and previewing are left to the caller through
 * callbacks. Deleting is done here, one sheet through a confirmed row action or several through
 * BulkDelete. Whoever gets no onSync sees neither sync nor delete.
 */
import type { UseQueryResult } from '@tanstack/react-query'
import { ExternalLink, FileSpreadsheet, RefreshCw, Trash2 } from 'lucide-react'
import { useState, type ReactNode } from 'react'

import { useJenjang } from '@/academic/state'
import { useIsMobile } from '@/core/breakpoints'
import { dataChanged } from '@/core/cache'
import { isWebAddress } from '@/core/links'
import { formatTanggalJamZona } from '@/core/zoned'
import { AppButton, IconButton } from '@/ui/controls/AppButton'
import { DebouncedSearchInput } from '@/ui/controls/DebouncedSearchInput'
import { Select } from '@/ui/controls/Select'
import { BulkDelete } from '@/ui/data/BulkDelete'
import { Filters } from '@/ui/data/Filters'
import { NoRows } from '@/ui/data/NoRows'
import { Table, type TableColumn } from '@/ui/data/Table'
import { UnfoldingCard } from '@/ui/data/UnfoldingCard'
import { useListFilter } from '@/ui/data/useListFilter'
import { useRowAction } from '@/ui/dialog/useRowAction'
import { Badge } from '@/ui/feedback/Badge'

import { stagingApi } from './api'
import { gradeBandOfClassName, gradeBands, type RaporStagingSheet } from './records'
import { useDeleteSheet } from './writes'

type Props = {
  /**
   * The whole query result rather than its rows, because Table is handed it as it is. Its data is
   * undefined until the first load, which the code below allows for.
   */
  sheets: UseQueryResult<RaporStagingSheet[]>
  /**
   * Id of the sheet whose sync is running. It turns only that sheet's button into a loading one.
   */
  syncingId?: string
  onPreview: (id: string) => void
  /** Not for those who only read. */
  onSync: false | ((id: string) => void)
  tools: ReactNode
}

/**
 * Used by the table, the card and the search alike, so the period a user reads is also the text
 * that a search finds.
 */
const periodOf = (sheet: RaporStagingSheet) => `${sheet.tahun_pelajaran_nama} • Semester ${sheet.semester}`

export function StagedSheets({ sheets, syncingId, onPreview, onSync, tools }: Props) {
  const isMobile = useIsMobile()
  // The empty value stands for no limit, and matches skips the grade test on it. Each other value
  // doubles as its label and must equal what gradeBandOfClassName returns. Grades 10 and 11 give
  // four options: all, the two grades and "Lainnya".
  const bands = [
    { value: '', label: 'Semua tingkat' },
    ...gradeBands(useJenjang().tingkatList).map((value) => ({ value, label: value })),
  ]
  const { filter, narrow, isNarrowed, clear } = useListFilter({ search: '', band: '' })
  const [ticked, tick] = useState<string[]>([])
  // Ticks may outlive their sheets, so ids that are no longer loaded are dropped here. With "a"
  // and "b" ticked and "a" deleted, only "b" goes on to BulkDelete. The test is against all loaded
  // sheets, not the filtered ones, so narrowing the list does not itself untick anything. Before
  // data arrives nothing counts as selected.
  const selected = ticked.filter((id) => sheets.data?.some((sheet) => sheet.id === id))
  // Joins the delete mutation to the words of its confirmation, which are made from the sheet
  // given to remove.run.
  const remove = useRowAction(useDeleteSheet(), ({ nama_kelas }: RaporStagingSheet) => ({
    title: 'Hapus dari Hub',
    description: `Hapus lembar kelas ${nama_kelas} dari wadah? Nilai yang sudah disinkronkan tetap tersimpan.`,
    confirmText: 'Hapus',
    style: 'danger',
  }))
  // Both tests must pass. The fields are joined into one lowercase text, so a search may run
  // across neighbouring fields: " Semester 1 " is trimmed and lowered to "semester 1" and found in
  // the period. An empty search is contained in any text and so lets every sheet through.
  const matches = (sheet: RaporStagingSheet) =>
    (!filter.band || gradeBandOfClassName(sheet.nama_kelas) === filter.band) &&
    [sheet.nama_kelas, sheet.jurusan_nama, sheet.wali_kelas_nama, periodOf(sheet)]
      .join(' ')
      .toLowerCase()
      .includes(filter.search.trim().toLowerCase())

  const previewing = ({ id, nama_kelas }: RaporStagingSheet) => (
    <AppButton
      variant="outline"
      size="sm"
      className="mr-auto"
      aria-label={`Pratinjau data kelas ${nama_kelas}`}
      onClick={() => onPreview(id)}
    >
      {isMobile ? 'Pratinjau Data' : 'Pratinjau'}
    </AppButton>
  )
  // Gives false, which React renders as nothing, when onSync is false. A synced sheet can be
  // synced again, only with a quieter button. The icon is left out while this sheet is loading and
  // on mobile.
  const syncing = ({ id, nama_kelas, status }: RaporStagingSheet) =>
    onSync && (
      <AppButton
        variant={status === 'SYNCED' ? 'secondary' : 'primary'}
        size="sm"
        aria-label={`Sinkronkan data kelas ${nama_kelas} ke e-Rapor`}
        isLoading={syncingId === id}
        onClick={() => onSync(id)}
      >
        {syncingId !== id && !isMobile && <RefreshCw aria-hidden />}{' '}
        {status === 'SYNCED' ? 'Sinkron Ulang' : '1-Click Sync'}
      </AppButton>
    )
  // Deleting hangs on the same onSync as syncing, so whoever only reads gets neither. Only the row
  // being deleted is disabled.
  const removing = (sheet: RaporStagingSheet) =>
    onSync && (
      <IconButton
        small
        variant="remove"
        title="Hapus dari Hub"
        label={`Hapus lembar penampung kelas ${sheet.nama_kelas}`}
        icon={Trash2}
        disabled={remove.pendingId === sheet.id}
        onClick={() => remove.run(sheet)}
      />
    )

  // A render function gets the value under its key, the sheet and the row's index. The first
  // column borrows the key "id" but shows the index plus one, and "_actions" is no field of a
  // sheet.
  const columns: TableColumn<RaporStagingSheet>[] = [
    { key: 'id', label: 'No', className: 'w-10 text-muted', render: (_, __, index) => index + 1 },
    {
      key: 'nama_kelas',
      label: 'Kelas',
      render: (name, sheet) => (
        <>
          <div className="flex items-center gap-2 font-bold">
            {name} <SourceLink sheet={sheet} />
          </div>
          <div className="text-sm text-muted">{periodOf(sheet)}</div>
        </>
      ),
    },
    {
      key: 'wali_kelas_nama',
      label: 'Wali Kelas & Konsentrasi',
      className: 'w-full max-w-0',
      // Full width with a maximum of zero lets this column take the spare room while long names
      // are cut instead of stretching the table. The title attribute keeps the full text within
      // reach.
      render: (name, { jurusan_nama: major }) => (
        <>
          <div className="truncate" title={name}>
            {name || <i className="text-muted">Belum terisi</i>}
          </div>
          <div className="truncate text-sm text-muted" title={major}>
            {major || 'Umum'}
          </div>
        </>
      ),
    },
    {
      key: 'total_siswa',
      label: 'Isi',
      render: (students, { total_mapel }) => (
        <>
          <div>{students} Siswa</div>
          <div className="text-sm text-muted">{total_mapel} Mapel</div>
        </>
      ),
    },
    {
      key: 'status',
      label: 'Status',
      render: (status, { last_synced_at }) => (
        <>
          <Status status={status} />
          {last_synced_at && <div className="text-xs text-muted">{formatTanggalJamZona(last_synced_at)}</div>}
        </>
      ),
    },
    {
      key: '_actions',
      label: 'Aksi',
      className: 'w-px',
      render: (_, sheet) => (
        <div className="flex items-center gap-1.5">
          {previewing(sheet)} {syncing(sheet)} {removing(sheet)}
        </div>
      ),
    },
  ]
  // The badge appears only on sheets that still wait; for a synced one the button's text and the
  // last sync time tell it.
  const card = (sheet: RaporStagingSheet) => (
    <UnfoldingCard
      title={sheet.nama_kelas}
      badge={sheet.status !== 'SYNCED' && <Status status={sheet.status} />}
      line={`${sheet.total_siswa} siswa • ${sheet.total_mapel} mapel`}
      action={syncing(sheet)}
    >
      <p className="text-muted">
        {periodOf(sheet)} • {sheet.jurusan_nama || 'Umum'}
      </p>
      <p className="text-muted">Wali kelas: {sheet.wali_kelas_nama || 'belum terisi'}</p>
      {sheet.last_synced_at && (
        <p className="text-muted">Terakhir disinkronkan: {formatTanggalJamZona(sheet.last_synced_at)}</p>
      )}
      <div className="flex items-center gap-2">
        {previewing(sheet)} <SourceLink sheet={sheet} /> {removing(sheet)}
      </div>
    </UnfoldingCard>
  )
  // Without onSync the table gets no selection handler. Bulk deletion calls the API directly and
  // then reports "rapor-staging", the first part of the query keys in stagingQueries. The filter
  // count covers the grade alone, so it is 0 or 1, and clearing it there leaves the search as it
  // is.
  return (
    <Table
      data={sheets}
      name="Lembar"
      matches={matches}
      columns={columns}
      card={card}
      rowName={({ nama_kelas }) => `rombel ${nama_kelas}`}
      selectedRowKeys={selected}
      onSelectedRowKeysChange={onSync ? tick : undefined}
      bulkActions={
        <BulkDelete
          ids={selected}
          name="lembar"
          remove={stagingApi.deleteStagingSheet}
          onDone={() => dataChanged('rapor-staging')}
        />
      }
      emptyMessage={<NoRows name="lembar nilai" icon={FileSpreadsheet} onClear={isNarrowed && clear} />}
      toolbarLeft={
        <>
          <DebouncedSearchInput
            placeholder="Cari kelas, wali, periode..."
            value={filter.search}
            onImmediateChange={(search) => narrow({ search })}
          />
          <Filters count={Number(!!filter.band)} onClear={() => narrow({ band: '' })}>
            <Select
              aria-label="Tingkat"
              className="w-40"
              options={bands}
              value={filter.band}
              onChange={(band) => narrow({ band })}
            />
          </Filters>
        </>
      }
      toolbarRight={tools}
    />
  )
}

/**
 * Any status other than SYNCED, an empty one included, reads as waiting.
 */
const Status = ({ status }: { status: string }) =>
  status === 'SYNCED' ? <Badge variant="success">Tersinkron</Badge> : <Badge variant="warning">Siap Sinkron</Badge>

/**
 * The address is data from the sheet's record, so it becomes a link only once isWebAddress accepts
 * it. With noreferrer the opened tab gets neither a referrer nor a handle on this window.
 */
const SourceLink = ({ sheet: { source_url, nama_kelas } }: { sheet: RaporStagingSheet }) =>
  isWebAddress(source_url) && (
    <a
      href={source_url}
      target="_blank"
      rel="noreferrer"
      title="Buka Google Sheet asli di tab baru"
      aria-label={`Buka Google Sheet kelas ${nama_kelas}`}
      className="target text-work-ink"
    >
      <ExternalLink className="size-4" aria-hidden />
    </a>
  )
