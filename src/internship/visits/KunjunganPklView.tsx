/*
 * Shows supervision visits grouped by partner, with totals, filters, and the dialogs for
 * recording, reading and printing them. Placements are read for a scope that can be limited to one
 * teacher, then derived once into groups, partner options and totals. The partner, visit and
 * search filters work on those groups in the browser, so the totals keep describing the whole
 * scope. One state holds the open dialog and another the placement being printed. Dialogs look
 * their data up in the current list by id, so a refreshed list reaches an open dialog.
 */
import { lazy, useMemo, useState } from 'react'

import { pklQueries, usePlacements } from '@/internship/placements/queries'
import { type Penempatan, matchesSearch } from '@/internship/placements/rules'
import { usePklViewer, usePlacementScope, type HostScope } from '@/internship/scope'
import { LatestRead } from '@/print/preview/readiness'
import { DebouncedSearchInput } from '@/ui/controls/DebouncedSearchInput'
import { LabelledSelect } from '@/ui/controls/LabelledSelect'
import { MoreFilters } from '@/ui/data/MoreFilters'
import { useStatusLink } from '@/ui/data/useStatusLink'
import { Reading } from '@/ui/feedback/Feedback'
import { OnDemand } from '@/ui/form/OnDemand'

import { KunjunganStatsCards, KunjunganTargetList } from './KunjunganTargetList'
import { deriveKunjunganTargets, targetOf, visitRowsOf, type KunjunganTarget } from './rules'
import { useVisitDeletion } from './useVisitDeletion'

/**
 * React.lazy loads each dialog's code when it is first rendered, so opening the list does not
 * fetch them. Each of these modules must keep a default export, because lazy reads that one.
 */
const HubinPklKunjunganModal = lazy(() => import('./HubinPklKunjunganModal'))
const HubinPklKunjunganKolektifModal = lazy(() => import('./HubinPklKunjunganKolektifModal'))
const KunjunganSiswaHistoryModal = lazy(() => import('./KunjunganSiswaHistoryModal'))
const KunjunganPrintModal = lazy(() => import('./KunjunganPrintModal'))
const KunjunganMitraPrintModal = lazy(() => import('./KunjunganMitraPrintModal'))

/** `id` is a placement's or a partner's: what a dialog shows follows the list. */
type Dialog = { name: 'editor' | 'history' | 'joint' | 'minutes'; id: string; visitId?: string }

/**
 * One shared array for the time before data arrives. A fresh [] on each render would be a new
 * dependency for useMemo and make the derivation run again every time.
 */
const none: Penempatan[] = []

/**
 * The empty key stands for no filter, and the filter below tests only whether a key is set. A
 * further state added here would therefore act just like UNVISITED until that test is changed.
 */
const visitStates = { '': 'Semua', UNVISITED: 'Ada yang belum dikunjungi' }

/**
 * Recomputes when the array itself changes, not on typing or opening a dialog, so stats also keeps
 * its identity between such renders.
 */
const useKunjunganTargets = (placements: Penempatan[]) =>
  useMemo(() => deriveKunjunganTargets(placements), [placements])

/** Supervision visits, by partner and intern. */
export default function KunjunganPklView({ readOnly, ...host }: HostScope & { readOnly?: boolean }) {
  const viewer = usePklViewer()
  // A guruId from the host wins. Without one, a viewer who sees others gets no teacher limit, and
  // anyone else is held to their own guruId.
  const sent = usePlacementScope({ ...host, guruId: host.guruId ?? (viewer.seesOthers ? undefined : viewer.guruId) }, [
    'kelas_id',
  ])
  // Built from the same name and scope as the read below, so the print dialogs wait on the list
  // that this view shows.
  const list = pklQueries.placements('visits', sent.scope)
  const query = usePlacements('visits', sent.scope, sent.isKnown)
  const placements = query.data ?? none
  const { targetGroups, mitraFilterOptions, stats } = useKunjunganTargets(placements)
  const [search, setSearch] = useState('')
  const [mitraId, setMitra] = useState('')
  const [visited, setVisited] = useState('')
  useStatusLink(visitStates, [visited, setVisited])
  const [dialog, open] = useState<Dialog>()
  // Kept apart from dialog so that a sheet can be printed from the editor or the history without
  // closing it; closing the sheet leaves that dialog open.
  const [printed, print] = useState<Penempatan>()
  const deletion = useVisitDeletion()

  const close = () => open(undefined)
  // readOnly overrules supervision. The same test narrows the joint dialog to the interns this
  // viewer may record, even though the list shows the whole group.
  const mayRecord = ({ rawPkl }: KunjunganTarget) => !readOnly && viewer.supervises(rawPkl)
  // Without a visitId the editor gets only the placement; editing from the history passes one as
  // well. Either way the editor takes the place of the open dialog, since there is a single dialog
  // state.
  const record = ({ penempatan_id: id }: KunjunganTarget) => open({ name: 'editor', id })
  // Undefined when the placement has left the list, in which case its dialog is not rendered. The
  // id may also be a partner's, so the JSX checks the dialog name as well.
  const placement = placements.find(({ id }) => id === dialog?.id)
  const group = targetGroups.find(({ mitra_id }) => mitra_id === dialog?.id)
  // Filters choose whole groups and never trim a group's interns: if a search matches one of five
  // interns, the card still lists all five. A group with no interns is dropped, because some() is
  // false on an empty list.
  const shown = targetGroups.filter(
    ({ mitra_id, siswaList, hasUnvisited }) =>
      (!mitraId || mitra_id === mitraId) &&
      (!visited || hasUnvisited) &&
      siswaList.some(({ rawPkl }) => matchesSearch(rawPkl, search)),
  )

  return (
    <div className="grid grid-cols-1 gap-3">
      {query.data && <KunjunganStatsCards stats={stats} />}
      <div className="flex gap-2 max-lg:px-gutter">
        <DebouncedSearchInput placeholder="Cari siswa atau mitra..." value={search} onChange={setSearch} />
        <MoreFilters
          count={sent.count + Number(!!mitraId) + Number(!!visited)}
          onClear={() => {
            // Clears what the filter count adds up: the scope fields, the partner and the visit
            // state. The search text is not part of that count and stays.
            sent.clear()
            setMitra('')
            setVisited('')
          }}
        >
          {sent.fields}
          <LabelledSelect
            label="Mitra"
            options={[
              { value: '', label: 'Semua mitra' },
              ...mitraFilterOptions.map(({ id, nama }) => ({ value: id, label: nama })),
            ]}
            value={mitraId}
            onChange={setMitra}
          />
          <LabelledSelect
            label="Kunjungan"
            options={Object.entries(visitStates).map(([value, label]) => ({ value, label }))}
            value={visited}
            onChange={setVisited}
          />
        </MoreFilters>
      </div>
      {query.data ? (
        <KunjunganTargetList
          groups={shown}
          mayRecord={mayRecord}
          onRecordVisit={record}
          onViewHistory={({ penempatan_id: id }) => open({ name: 'history', id })}
          onPrint={({ rawPkl }) => print(rawPkl)}
          onBulkRecordVisit={({ mitra_id: id }) => open({ name: 'joint', id })}
          onPrintMitraGroup={({ mitra_id: id }) => open({ name: 'minutes', id })}
        />
      ) : (
        <Reading query={query} name="Kunjungan PKL" />
      )}
      <OnDemand>
        {dialog?.name === 'editor' && placement && (
          <HubinPklKunjunganModal
            selectedPkl={placement}
            visitId={dialog.visitId}
            onPrintMonitoring={print}
            onClose={close}
          />
        )}
        {dialog?.name === 'history' && placement && (
          <KunjunganSiswaHistoryModal
            target={targetOf(placement)}
            visits={visitRowsOf(placement)}
            readOnly={!mayRecord(targetOf(placement))}
            onRecordVisit={record}
            onEditVisit={({ rawKunjunganId }) => open({ name: 'editor', id: placement.id, visitId: rawKunjunganId })}
            onDeleteVisit={({ rawKunjunganId }) => deletion.run({ placementId: placement.id, id: rawKunjunganId })}
            onPrint={({ rawPkl }) => print(rawPkl)}
            onClose={close}
          />
        )}
        {dialog?.name === 'joint' && group && (
          <HubinPklKunjunganKolektifModal
            group={{ ...group, siswaList: group.siswaList.filter(mayRecord) }}
            onClose={close}
          />
        )}
        {dialog?.name === 'minutes' && group && (
          <LatestRead name="Daftar siswa" query={list}>
            <KunjunganMitraPrintModal group={group} onClose={close} />
          </LatestRead>
        )}
      </OnDemand>
      <OnDemand>
        {printed && (
          <LatestRead name="Daftar siswa" query={list}>
            <KunjunganPrintModal
              selectedPkl={placements.find(({ id }) => id === printed.id) ?? printed}
              onClose={() => print(undefined)}
            />
          </LatestRead>
        )}
      </OnDemand>
    </div>
  )
}
