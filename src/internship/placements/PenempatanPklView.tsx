/*
 * Lists internship placements with status figures, search, filters, row and bulk actions, either
 * for the whole school or for one supervisor. Host props and the viewer's rights decide the scope,
 * the scope decides what is read, and tab, search and status then narrow the result in the
 * browser. The history of one student can take the place of the normal list; it changes both the
 * read and the narrowing. Rows, figures and bulk actions all derive from the same narrowed list,
 * while dialogs are given the full one.
 */
import { useQuery } from '@tanstack/react-query'
import { Briefcase, Users } from 'lucide-react'
import { lazy, useState } from 'react'

import { assignedWith } from '@/internship/batches/rules'
import { mitraQueries } from '@/internship/partners/queries'
import { usePagedRows, usePklViewer, usePlacementScope, type HostScope } from '@/internship/scope'
import { awaitsPickUp } from '@/internship/visits/rules'
import { HubBentoGrid, HubCard } from '@/ui/cards/Hub'
import { AppButton } from '@/ui/controls/AppButton'
import { DebouncedSearchInput } from '@/ui/controls/DebouncedSearchInput'
import { TabSwitcher } from '@/ui/controls/Tabs'
import { AddButton } from '@/ui/data/AddButton'
import { importTool, ListTools } from '@/ui/data/ListTools'
import { MoreFilters } from '@/ui/data/MoreFilters'
import { NoRows } from '@/ui/data/NoRows'
import { Table } from '@/ui/data/Table'
import { useColumns } from '@/ui/data/useColumns'
import { useStatusLink } from '@/ui/data/useStatusLink'
import { closing } from '@/ui/dialog/closing'
import { useRowAction } from '@/ui/dialog/useRowAction'
import { AppAlert } from '@/ui/feedback/AppAlert'
import { OnDemand } from '@/ui/form/OnDemand'
import { Card } from '@/ui/frame/Page'

import type { PlacementDialog } from './PenempatanModals'
import { buildPenempatanColumns, PenempatanMobileCard, PenempatanRowActions, type RowOptions } from './placementRows'
import { usePlacements } from './queries'
import { matchesSearch, shownStatusOf, type Penempatan, studentNameOf } from './rules'
import { useDeletePlacements, useFinishPlacements, type Chosen } from './writes'

const PenempatanModals = lazy(() => import('./PenempatanModals'))

type Props = HostScope & {
  /** On a supervisor's desk: opens an intern's days. */
  onOpenSiswaDetail?: (placement: Penempatan) => void
}

const tabs = [
  { id: 'ALL', label: 'Semua Penempatan' },
  { id: 'MY_GUIDANCE', label: 'Bimbingan Saya' },
] as const

/**
 * The empty key stands for no status filter. It is also the initial `status`, so the total is the
 * active cell at first.
 */
const figures = {
  '': 'Total Penempatan',
  AKTIF: 'Aktif Praktik',
  PERIODE_BERAKHIR: 'Periode Berakhir',
  SELESAI: 'Selesai Praktik',
}

/** What a desk's reminders open: shown while a link has chosen it. */
const reminders = { MENUNGGU_REVIEW: 'Jurnal Akhir Menunggu', SIAP_DIJEMPUT: 'Siap Dijemput' }
/**
 * Both the figure cells and the codes a link may choose come from here. The cells leave out a
 * reminder unless it is the chosen status.
 */
const choices: Record<string, string> = { ...figures, ...reminders }

/**
 * One row can carry several codes, so the figures may overlap and need not add up to the total. A
 * row shown as AKTIF whose journal is MENUNGGU_REVIEW counts under both. The undefined or false
 * entries match no code.
 */
const codesOf = (row: Penempatan) => [shownStatusOf(row), row.jurnal_json?.status, awaitsPickUp(row) && 'SIAP_DIJEMPUT']

/**
 * Needs at least one row, as it reads the first without a check. Three rows are named "3 siswa" in
 * the confirmation, a single one by the student's name.
 */
const chosenOf = (rows: Penempatan[]): Chosen => ({
  id: rows[0]!.id,
  ids: rows.map(({ id }) => id),
  name: rows.length > 1 ? `${rows.length} siswa` : studentNameOf(rows[0]!),
})

/** The placements of the school or, with `guruId`, of one supervisor. */
export default function PenempatanPklView({ onOpenSiswaDetail, ...host }: Props) {
  const viewer = usePklViewer()
  const { canManage } = viewer
  // The host's supervisor comes first. Otherwise a viewer who may see others gets undefined,
  // meaning the whole school, and the rest are held to their own id.
  const guruId = host.guruId ?? (viewer.seesOthers ? undefined : viewer.guruId)
  const sent = usePlacementScope({ ...host, guruId }, [!!host.guruId && 'kelas_id'])
  // The placement whose student's history is on show, or undefined for the normal list.
  const [chain, showChain] = useState<Penempatan>()
  // A student's placements are all shown, in whichever year and under whichever supervisor.
  const scope = chain ? { search: chain.Siswa?.nis || studentNameOf(chain) } : sent.scope
  // Without a supervisor the 'list' read is used, even for a history. With one it is 'attendance',
  // or 'visits' while a history is open.
  const query = usePlacements(guruId ? (chain ? 'visits' : 'attendance') : 'list', scope, sent.isKnown)
  const partners = useQuery(mitraQueries.whole())
  const [tab, setTab] = useState<(typeof tabs)[number]['id']>('ALL')
  const [status, setStatus] = useState('')
  const [search, setSearch] = useState('')
  // A status chosen by a link also closes an open history, so it applies to the whole list and not
  // to one student's placements.
  useStatusLink(choices, [
    status,
    (next) => {
      setStatus(next)
      showChain(undefined)
    },
  ])
  // Holds ids and may include rows that a filter hides at the moment. `ticked` leaves those out
  // for the actions, and they count again once the filter is lifted.
  const [ticks, tick] = useState<string[]>([])
  const [dialog, open] = useState<PlacementDialog>()

  // `finish` and `remove` both take a `Chosen`, so a single row and a bulk selection go through
  // the same confirmation and write.
  const finish = useRowAction(useFinishPlacements(), ({ name }) => ({
    title: 'Tandai PKL selesai?',
    description: `Penempatan ${name} ditutup, dan presensi tidak dapat diisi lagi.`,
    confirmText: 'Tandai Selesai',
    style: 'warning',
  }))
  const remove = useRowAction(useDeletePlacements(), ({ name }) => ({
    title: 'Hapus penempatan?',
    description: `Penempatan ${name} dihapus bersama presensi, jurnal, kunjungan, dan nilainya.`,
    confirmText: 'Hapus',
    style: 'danger',
  }))

  // Empty until the read has data. The figures therefore look at `query.data` itself and show a
  // dash, not a 0, while nothing is known.
  const all = query.data ?? []
  // In a history neither tab nor search applies. The student's id is still compared, because the
  // read went by NIS or name, and such a search may bring in others: one for 1024 could also find
  // 10245.
  const inView = all.filter((row) =>
    chain
      ? row.siswa_id === chain.siswa_id
      : (tab === 'ALL' || row.pembimbing_id === viewer.guruId) && matchesSearch(row, search),
  )
  // Counts over `inView`, before the status is applied. Each cell thus keeps its own number
  // whichever status is chosen, while tab and search change them all.
  const having = (code: string) => inView.filter((row) => !code || codesOf(row).includes(code))
  const rows = having(status)
  const paging = usePagedRows(query, rows)
  // What a filter hides is not acted on.
  const ticked = rows.filter(({ id }) => ticks.includes(id))
  // What was cancelled or has yet to begin is not finished.
  const running = ticked.filter((row) => row.status === 'AKTIF' && shownStatusOf(row) !== 'TERJADWAL')

  // One object for the columns, the mobile card and the row actions, so the three agree on rights
  // and handlers.
  const options: RowOptions = {
    rawMitra: partners.data ?? [],
    viewer,
    hidePembimbing: !!guruId,
    showsYear: !!chain || !sent.scope.tahun_pelajaran_id,
    // Looks through `all` and not the narrowed rows, so that a search or status filter does not
    // change the answer.
    hasKolektif: (row) => assignedWith(row, all).length > 1,
    open,
    onOpenDetail: onOpenSiswaDetail,
    onSelesai: (row) => finish.run(chosenOf([row])),
    onHapus: (row) => remove.run(chosenOf([row])),
    // The status is cleared because it would still apply within the history and could hide part of
    // it. Tab and search have no effect there and are kept for the return to the list.
    onFilterSiswaHistory: (row) => {
      showChain(row)
      setStatus('')
    },
  }

  const { layout, columnsTool } = useColumns((hasAll) => buildPenempatanColumns(options, hasAll))

  // Resets the scope's filters, the search and the status. The tab and an open history stay as
  // they are.
  function clear() {
    sent.clear()
    setSearch('')
    setStatus('')
  }

  // Bulk finishing works on `running`, not on all ticks: of five ticked rows, with one TERJADWAL
  // and one whose status is not AKTIF, three are finished. Deleting takes all five. The dialogs
  // receive `all`, so an open one keeps its row when a search or status hides it, and
  // `sent.scope`, so a form opened from a history still starts from the desk's own filters. The
  // tab switcher appears only if the viewer supervises a row in the list.
  return (
    <div className="grid grid-cols-1 gap-3">
      <HubCard noPadding>
        <HubBentoGrid
          columns={4}
          cells={Object.entries(choices)
            .filter(([id]) => !(id in reminders) || id === status)
            .map(([id, title]) => ({
              id,
              title,
              value: query.data ? having(id).length : '–',
              isActive: id === status,
              // Unlike a link, a cell leaves an open history in place and filters within it.
              onClick: () => setStatus(id),
            }))}
        />
      </HubCard>
      {!guruId && all.some((row) => !!viewer.guruId && row.pembimbing_id === viewer.guruId) && (
        <TabSwitcher
          aria-label="Lingkup"
          className="max-lg:mx-gutter"
          options={tabs}
          activeTab={tab}
          onChange={setTab}
        />
      )}
      {!canManage && !host.guruId && (
        <AppAlert size="sm">
          {guruId && 'Daftar ini memuat siswa yang menjadi tanggung jawab Anda. '}Penempatan diatur oleh Hubin.
        </AppAlert>
      )}
      {chain && (
        <AppAlert variant="info" size="sm">
          Riwayat penempatan {studentNameOf(chain)}.{' '}
          <button type="button" className="font-semibold underline" onClick={() => showChain(undefined)}>
            Tampilkan semua
          </button>
        </AppAlert>
      )}
      <Card>
        <Table
          {...paging}
          {...(canManage && { selectedRowKeys: ticked.map(({ id }) => id), onSelectedRowKeysChange: tick })}
          name="Penempatan"
          rowName={studentNameOf}
          {...layout}
          card={(row) => <PenempatanMobileCard row={row} {...options} />}
          actions={(row) => <PenempatanRowActions row={row} {...options} />}
          emptyMessage={
            <NoRows
              name="penempatan"
              icon={Briefcase}
              onClear={!!(search || status || sent.count) && clear}
              onAdd={canManage && (() => open({ name: 'form' }))}
            />
          }
          bulkActions={
            <>
              <AppButton
                variant="toolbarOutline"
                disabled={!running.length}
                onClick={() => finish.run(chosenOf(running))}
              >
                Tandai Selesai
              </AppButton>
              <AppButton variant="toolbarDanger" onClick={() => remove.run(chosenOf(ticked))}>
                Hapus
              </AppButton>
            </>
          }
          toolbarLeft={
            <>
              <DebouncedSearchInput placeholder="Cari siswa, NIS, mitra..." value={search} onChange={setSearch} />
              <MoreFilters count={sent.count} onClear={sent.clear}>
                {sent.fields}
              </MoreFilters>
            </>
          }
          toolbarRight={
            (canManage || columnsTool) && (
              <>
                <ListTools
                  tools={[
                    canManage && {
                      label: 'Plotting Massal',
                      caption: 'Plotting',
                      icon: Users,
                      onClick: () => open({ name: 'bulk' }),
                    },
                    canManage && importTool(() => open({ name: 'import' })),
                    columnsTool,
                  ]}
                />
                {canManage && <AddButton name="Penempatan" onClick={() => open({ name: 'form' })} />}
              </>
            )
          }
        />
      </Card>
      {dialog && (
        <OnDemand>
          <PenempatanModals
            dialog={dialog}
            placements={all}
            scope={sent.scope}
            canManage={canManage}
            onClose={closing(open, dialog)}
          />
        </OnDemand>
      )}
    </div>
  )
}
