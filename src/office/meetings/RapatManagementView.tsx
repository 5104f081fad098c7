/*
 * Lists meetings by search text and status, with a banner above for the one now running. A card or
 * button does not open its dialog directly: it puts a tool and a meeting into one shared state,
 * and the block at the end renders the dialog that matches. The right to manage is worked out once
 * here and handed down to the cards and the attendance dialog. While a meeting runs, the banner
 * and the list are both fetched again every ten seconds.
 */
import { useQuery } from '@tanstack/react-query'
import { Notebook, Radio } from 'lucide-react'
import { lazy, useState } from 'react'

import { useIsMobile } from '@/core/breakpoints'
import { useLiveQuery } from '@/core/live'
import { useRoleFlags } from '@/core/rights'
import { AppButton } from '@/ui/controls/AppButton'
import { DebouncedSearchInput } from '@/ui/controls/DebouncedSearchInput'
import { Select } from '@/ui/controls/Select'
import { AddButton } from '@/ui/data/AddButton'
import { Filters } from '@/ui/data/Filters'
import { NoRows } from '@/ui/data/NoRows'
import { Pagination } from '@/ui/data/Pagination'
import { ListState, readList } from '@/ui/data/rows'
import { useListFilter } from '@/ui/data/useListFilter'
import { useRowAction } from '@/ui/dialog/useRowAction'
import { AppAlert } from '@/ui/feedback/AppAlert'
import { Spinner } from '@/ui/feedback/Feedback'
import { OnDemand } from '@/ui/form/OnDemand'
import { Card, Toolbar } from '@/ui/frame/Page'

import { rapatQueries } from './queries'
import { RapatCard, type RapatTool } from './RapatCard'
import { RAPAT_STATUSES, type Rapat } from './rules'
import { useDeleteRapat } from './writes'

/**
 * The dialogs load when first rendered, which keeps their form, print and QR code out of the
 * list's first load. They suspend while loading, so they belong under a Suspense boundary.
 */
const RapatBeritaAcaraModal = lazy(() => import('./RapatBeritaAcaraModal'))
const RapatFormModal = lazy(() => import('./RapatFormModal'))
const RapatPesertaModal = lazy(() => import('./RapatPesertaModal'))
const RapatQrSheetModal = lazy(() => import('./RapatQrSheetModal'))

/**
 * ALL is no status of a meeting but the filter's resting value. It must match the initial value
 * given to useListFilter and the test in the Filters count, where ALL counts 0 and SELESAI counts
 * 1.
 */
const statuses = [{ value: 'ALL', label: 'Semua status' }, ...RAPAT_STATUSES.map((value) => ({ value, label: value }))]

/** Schedules the school's meetings, runs them and prints their papers. */
export default function RapatManagementView() {
  const isMobile = useIsMobile()
  const { isAdmin, isKurikulum, canAny } = useRoleFlags()
  // Either role is enough by itself; for everybody else canAny decides on the three rights.
  const canManage =
    isAdmin ||
    isKurikulum ||
    canAny(['correspondence.outbox.manage', 'correspondence.outbox.sign', 'curriculum.manage'])
  // The whole filter object becomes part of the list's query key, so each combination of search
  // and status is cached by itself.
  const { filter, narrow, isNarrowed, clear, paging } = useListFilter({ search: '', status: 'ALL' })
  // Those who confirm on the public page are not announced.
  const running = useQuery({ ...rapatQueries.active(), refetchInterval: ({ state }) => !!state.data && 10_000 }).data
  // The list follows the banner's query: its timer runs only while that one holds a meeting. When
  // the active meeting comes back as null, the interval turns false and both timers stop.
  const meetings = useLiveQuery({ ...rapatQueries.list(filter), refetchInterval: !!running && 10_000 })
  // The page can be missing, so the total in the toolbar and the pagination each test for it
  // first.
  const list = readList(meetings)
  // Undefined means that nothing is open, and opening one dialog replaces another. The form is the
  // one tool that makes sense without a meeting: with a rapat it edits that one, without it starts
  // a new one.
  const [dialog, open] = useState<{ tool: RapatTool; rapat?: Rapat }>()
  // The question is built from the row handed to remove.run, so it names the very meeting that is
  // about to be deleted.
  const remove = useRowAction<Rapat>(useDeleteRapat(), ({ judul_rapat }) => ({
    title: 'Hapus Rapat',
    description: `Hapus "${judul_rapat}" beserta daftar hadir dan notulennya? Tindakan ini tidak dapat dibatalkan.`,
    confirmText: 'Hapus',
  }))
  // False for whoever may not manage, otherwise the function that opens an empty form. The toolbar
  // and the empty list share this value, so they offer adding under the same condition.
  const add = canManage && (() => open({ tool: 'form' }))
  // The empty object stands in while no dialog is open, since undefined cannot be destructured.
  const { tool, rapat } = dialog ?? {}
  const onClose = () => open(undefined)
  return (
    <div className="grid grid-cols-1 gap-2 lg:gap-3">
      {running && (
        <AppAlert variant="success" icon={<Radio size={18} />} className="items-center max-lg:mx-gutter max-lg:mt-2">
          <div className="flex items-center justify-between gap-2">
            <p className="min-w-0 max-lg:truncate">
              <span className="max-sm:hidden">Sedang berlangsung: </span>
              <b>{running.judul_rapat}</b>
            </p>
            <AppButton
              size="sm"
              variant="outline"
              aria-label="Pantau Kehadiran"
              onClick={() => open({ tool: 'people', rapat: running })}
            >
              Pantau <span className="max-sm:hidden">Kehadiran</span>
            </AppButton>
          </div>
        </AppAlert>
      )}
      <Card>
        <Toolbar
          lead={isMobile && list.page && `${list.page.total} data`}
          action={add && <AddButton name="Rapat" onClick={add} />}
        >
          <DebouncedSearchInput
            placeholder="Cari rapat..."
            value={filter.search}
            onChange={(search) => narrow({ search })}
          />
          <Filters count={Number(filter.status !== 'ALL')} onClear={clear}>
            <Select
              aria-label="Saring status rapat"
              className="lg:w-44"
              options={statuses}
              value={filter.status}
              onChange={(status) => narrow({ status })}
            />
          </Filters>
        </Toolbar>
        <ListState
          list={list}
          name="Rapat"
          loading={<Spinner />}
          emptyMessage={<NoRows name="rapat" icon={Notebook} onClear={isNarrowed && clear} onAdd={add} />}
        >
          <div className="divide-y">
            {list.rows.map((one) => (
              <RapatCard
                key={one.id}
                rapat={one}
                canManage={canManage}
                onOpen={(chosen) => open({ tool: chosen, rapat: one })}
                onDelete={() => remove.run(one)}
              />
            ))}
          </div>
          {list.page && (
            <Pagination
              {...paging}
              isStale={list.isStale}
              currentPage={list.page.page}
              totalPages={list.page.pages}
              total={list.page.total}
            />
          )}
        </ListState>
      </Card>
      <OnDemand>
        {tool === 'form' && <RapatFormModal id={rapat?.id} onClose={onClose} />}
        {tool === 'qr' && <RapatQrSheetModal rapat={rapat} onClose={onClose} />}
        {tool === 'minutes' && rapat && <RapatBeritaAcaraModal id={rapat.id} onClose={onClose} />}
        {tool === 'people' && rapat && <RapatPesertaModal id={rapat.id} canManage={canManage} onClose={onClose} />}
      </OnDemand>
    </div>
  )
}
