/*
 * Compares Dapodik's students with the school's own and lets staff act on the differences. The
 * preset and the source mode choose the comparison query; its rows are then narrowed by the list
 * filter for the table, and by the ticked ids for the bulk actions. A single dialog value decides
 * which of the lazy dialogs stands open, and these get their rows, cut-off date and school number
 * from here. After a successful status change the dialog closes and the ticks are cleared.
 */
import { useQuery } from '@tanstack/react-query'
import { Cake, CloudDownload, FileCheck, GitCompare, Plug, ScrollText, Trash2 } from 'lucide-react'
import { lazy, useMemo, useState } from 'react'

import { useRights } from '@/core/rights'
import { myTenantQuery } from '@/core/tenant'
import { useChosenDay } from '@/core/useToday'
import { formatTanggalJamZona } from '@/core/zoned'
import { AppButton } from '@/ui/controls/AppButton'
import { TabSwitcher } from '@/ui/controls/Tabs'
import { ListTools } from '@/ui/data/ListTools'
import { useListFilter } from '@/ui/data/useListFilter'
import { OnDemand } from '@/ui/form/OnDemand'
import { PageFigures } from '@/ui/frame/PageParts'

import { usePull, usePurge, useSync } from './actions'
import { ComparisonTable } from './ComparisonTable'
import { DapodikStudentProfileModal } from './DapodikStudentProfileModal'
import { dapodikQueries } from './queries'
import { filterLabel, firstFilter, passes } from './rowFilter'
import {
  formatCount,
  isOnlyInDapodik,
  sourceLabels,
  STANDARD_PRESET,
  type ComparePreset,
  type SourceMode,
} from './rules'

/**
 * The code of these dialogs is fetched when one is first rendered, so opening the page does not
 * load it. React suspends until it arrives, so they have to be rendered under a Suspense boundary.
 */
const CompareDialog = lazy(() => import('./CompareDialog'))
const ConnectionDialog = lazy(() => import('./ConnectionDialog'))
const SyncFieldPickerModal = lazy(() => import('./SyncFieldPickerModal'))
const DapodikSyncModal = lazy(() => import('./DapodikSyncModal'))
const StatusDialog = lazy(() => import('./StatusDialog'))
const DapodikAgeRecapModal = lazy(() => import('./DapodikAgeRecapModal'))
const BeritaAcaraPrintModal = lazy(() => import('./BeritaAcaraPrintModal'))
const VerifikasiSheetModal = lazy(() => import('./VerifikasiSheetModal'))

/**
 * The dialog that is open, with undefined for none. Being a single value, it rules out two at
 * once, and opening one replaces another.
 */
type Dialog = 'compare' | 'connection' | 'fields' | 'import' | 'status' | 'ages' | 'minutes' | 'sheet'

/**
 * Title, filter category and summary field of a figure. A click sets the middle value as the
 * list's category, so it must be one the row filter knows. The const assertion keeps the field
 * names literal, which lets summary[count] type-check.
 */
const figures = [
  ['Selaras', 'MATCH', 'matchCount'],
  ['Selisih Data', 'MISMATCH', 'mismatchCount'],
  ['Hanya di Dapodik', 'DAPODIK_ONLY', 'dapodikOnlyCount'],
  ['Hanya di Kelvora', 'KELVORA_ONLY', 'kelvoraOnlyCount'],
] as const

/** Keeps the school's register in line with Dapodik, which only the school's server talks to. */
export default function DapodikIntegrationView() {
  // The update right allows ticking rows and editing in the profile; the manage right shows the
  // connection and the removal of the snapshot.
  const may = useRights(
    { update: 'academic.students.update', manage: 'academic.students.manage' },
    'isKurikulum',
    'isTUKepala',
  )
  // The options go to the comparison query and to a fresh pull; the name is shown above the table.
  const [compared, compare] = useState<ComparePreset>(STANDARD_PRESET)
  const [mode, setMode] = useState<SourceMode>('STAGING')
  // Held here and not in a dialog, so the cut-off chosen in the age recap still holds when the
  // minutes are opened from it.
  const [referenceDate, setReferenceDate] = useChosenDay()
  const [dialog, open] = useState<Dialog>()
  const [profileId, showProfile] = useState<string>()
  // Ids and not rows, so the ticks outlive a refetch; the rows are looked up again below.
  const [ticked, tick] = useState<string[]>([])
  const list = useListFilter(firstFilter)
  const comparison = useQuery(dapodikQueries.comparison(compared.options, mode))
  const school = useQuery(myTenantQuery()).data
  // The connection's number comes first, then the school's own. With || an empty string falls
  // through as well as undefined, and while neither is loaded the result is an empty string.
  const npsn = useQuery(dapodikQueries.config()).data?.npsn || school?.npsn || ''
  const staging = useQuery(dapodikQueries.staging()).data

  const { rows, summary } = comparison.data ?? {}
  // Taken apart so that the memo below depends on the four values and not on the identity of the
  // filter object.
  const { category, rombel, tingkat, search } = list.filter
  // Until the comparison has loaded this is an empty list, while rows stays undefined; the tools
  // and dialogs test rows to tell the two cases apart.
  const filtered = useMemo(
    () => rows?.filter(passes({ category, rombel, tingkat, search })) ?? [],
    [rows, category, rombel, tingkat, search],
  )
  // Looked up in rows and not in filtered, so a ticked student whom the filter now hides still
  // takes part in the bulk actions. An id missing from the current rows drops out: ticks a, b and
  // c against rows a and c give two students.
  const selected = useMemo(() => {
    const ids = new Set(ticked)
    return rows?.filter(({ id }) => ids.has(id)) ?? []
  }, [rows, ticked])
  // The import dialog gets just these, even when the selection also holds students the school
  // already has: with five ticked rows and two newcomers, the button offers two.
  const newcomers = selected.filter(isOnlyInDapodik)

  const close = () => open(undefined)
  // For an action that is done: the ticks go too, so the next action does not hit the same
  // students unasked. A plain close keeps them for another try.
  const finish = () => {
    close()
    tick([])
  }
  // The callback turns the view to the LIVE source, which changes the comparison query as well.
  const { pullFreshFromDapodik, isPulling } = usePull(() => setMode('LIVE'))
  const { confirmPurgeStaging, isPurging } = usePurge()
  const sync = useSync(finish)

  return (
    <div className="grid grid-cols-1 gap-3">
      <div className="flex flex-wrap items-center gap-2 max-lg:px-gutter max-lg:pt-1">
        <TabSwitcher<SourceMode>
          aria-label="Sumber data"
          options={[
            { id: 'STAGING', label: sourceLabels.STAGING },
            { id: 'LIVE', label: sourceLabels.LIVE },
          ]}
          activeTab={mode}
          onChange={setMode}
        />
        <p className="text-sm text-muted lg:order-last lg:w-full">
          {summary &&
            `${formatCount(summary.totalDapodik)} siswa di Dapodik, ${formatCount(summary.totalKelvora)} di Kelvora. `}
          {staging &&
            (staging.pulled_at ? `Ditarik ${formatTanggalJamZona(staging.pulled_at)}.` : 'Belum ada snapshot staging.')}
          <span className="max-lg:hidden"> Yang dibandingkan: {compared.name}.</span>
        </p>
        <AppButton
          className="ml-auto"
          aria-label="Tarik Data Dapodik"
          isLoading={isPulling}
          onClick={() => pullFreshFromDapodik(compared.options)}
        >
          {!isPulling && <CloudDownload aria-hidden />}
          <span>
            Tarik <span className="max-sm:hidden">Data Dapodik</span>
          </span>
        </AppButton>
      </div>
      <PageFigures
        isLoading={comparison.isLoading}
        stats={figures.map(([title, status, count]) => ({
          title,
          value: summary ? formatCount(summary[count]) : '-',
          // Narrows the table to the figure's category. The figures themselves come from summary,
          // so they do not shrink with the filter.
          onClick: () => list.narrow({ category: status }),
        }))}
      />
      <ComparisonTable
        query={comparison}
        filtered={filtered}
        list={list}
        onOpen={showProfile}
        selection={may.update ? { selectedRowKeys: ticked, onSelectedRowKeysChange: tick } : {}}
        tools={
          <ListTools
            tools={[
              rows && {
                label: 'Lembar Verifikasi',
                caption: 'Verifikasi',
                icon: FileCheck,
                // The sheet prints the filtered rows that the table gets, whereas the age recap
                // and the minutes below take the whole comparison.
                onClick: () => open('sheet'),
              },
              rows && { label: 'Rekap Usia', icon: Cake, onClick: () => open('ages') },
              rows && { label: 'Berita Acara', icon: ScrollText, onClick: () => open('minutes') },
              { label: 'Yang Dibandingkan', icon: GitCompare, onClick: () => open('compare') },
              may.manage && { label: 'Koneksi Dapodik', icon: Plug, onClick: () => open('connection') },
              may.manage && {
                label: 'Hancurkan Snapshot',
                icon: Trash2,
                isLoading: isPurging,
                isDanger: true,
                onClick: () => void confirmPurgeStaging(),
              },
            ]}
          />
        }
        bulkActions={
          <>
            <AppButton size="sm" variant="outline" disabled={sync.isPending} onClick={() => open('fields')}>
              Perbarui dari Dapodik
            </AppButton>
            {newcomers.length > 0 && (
              <AppButton size="sm" variant="outline" onClick={() => open('import')}>
                Impor {newcomers.length} Siswa
              </AppButton>
            )}
            <AppButton size="sm" variant="outline" onClick={() => open('status')}>
              Mutasi / Keluar
            </AppButton>
          </>
        }
      />
      <DapodikStudentProfileModal siswaId={profileId} canEdit={may.update} onClose={() => showProfile(undefined)} />
      <OnDemand>
        {dialog === 'compare' && <CompareDialog compared={compared} onChange={compare} onClose={close} />}
        {dialog === 'connection' && <ConnectionDialog onClose={close} />}
        {dialog === 'fields' && (
          <SyncFieldPickerModal
            onClose={close}
            onConfirm={(fields) => {
              // A falsy return leaves the picker open with its ticks, so the user can change the
              // choice and confirm again.
              if (sync.updateSelectedFromDapodik(selected, fields)) close()
            }}
          />
        )}
        {dialog === 'import' && (
          <DapodikSyncModal
            students={newcomers}
            isBusy={sync.isPending}
            onClose={close}
            onConfirm={(students, period) => sync.mutate({ action: 'IMPORT_SELECTED', students, ...period })}
          />
        )}
        {dialog === 'status' && <StatusDialog rows={selected} onClose={close} onDone={finish} />}
        {dialog === 'ages' && rows && (
          <DapodikAgeRecapModal
            students={rows}
            sourceMode={mode}
            referenceDate={referenceDate}
            onChangeReferenceDate={setReferenceDate}
            onOpenPrintModal={() => open('minutes')}
            onClose={close}
          />
        )}
        {dialog === 'minutes' && rows && (
          <BeritaAcaraPrintModal
            students={rows}
            summary={summary}
            sourceLabel={sourceLabels[mode]}
            referenceDate={referenceDate}
            npsn={npsn}
            onClose={close}
          />
        )}
        {dialog === 'sheet' && (
          <VerifikasiSheetModal
            students={filtered}
            activeFilterLabel={filterLabel(category)}
            activeRombel={rombel}
            activeTingkat={tingkat.replace('Kelas ', '')}
            npsn={npsn}
            onClose={close}
          />
        )}
      </OnDemand>
    </div>
  )
}
