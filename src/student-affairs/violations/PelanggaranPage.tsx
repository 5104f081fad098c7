/*
 * Shows violations in three views that share one filter, one toolbar and one dialog state. The
 * scope, the student filter and the chosen period are combined into query filters, and only the
 * query of the current view is enabled. Today's view ignores the period, the log asks for one page
 * at a time, and the summary reads the whole period and adds it up here. Opening a student's sum
 * leads to the log narrowed to that student. Row actions and the add button set the dialog state,
 * which decides between the violation form and the counselling form.
 */
import { HeartHandshake, List, Pencil, ShieldCheck, Trash2, X } from 'lucide-react'
import { lazy, use, useState } from 'react'
import { useSearchParams } from 'react-router'

import { useKelasOptions } from '@/academic/classes/queries'
import { useLiveQuery } from '@/core/live'
import { pageOf } from '@/core/records'
import { useRoleFlags } from '@/core/rights'
import { useToday } from '@/core/useToday'
import { DeskPeriod } from '@/pickers/period/deskPeriod'
import { useAcademicContext } from '@/pickers/period/useAcademicContext'
import { SemesterSelect, TahunPelajaranSelect } from '@/pickers/selects'
import { useCounsellorRights } from '@/student-affairs/counselling/queries'
import { kesiswaanQueries, useRecordRights } from '@/student-affairs/queries'
import type { ViolationFilter, ViolationRecord } from '@/student-affairs/rules'
import { ownStudent } from '@/students/identity/state'
import { AppButton } from '@/ui/controls/AppButton'
import { DebouncedSearchInput } from '@/ui/controls/DebouncedSearchInput'
import { TabSwitcher } from '@/ui/controls/Tabs'
import { AddButton } from '@/ui/data/AddButton'
import { Filters } from '@/ui/data/Filters'
import { NoRows } from '@/ui/data/NoRows'
import { RowActions } from '@/ui/data/RowActions'
import { Table } from '@/ui/data/Table'
import { useListFilter } from '@/ui/data/useListFilter'
import { useRowAction } from '@/ui/dialog/useRowAction'
import { OnDemand } from '@/ui/form/OnDemand'
import { AcademicPageLayout } from '@/ui/frame/AcademicPageLayout'
import { Card } from '@/ui/frame/Page'

import { sumsByStudent, type StudentSum } from './rules'
import { recordColumns, RecordCard, SumCard, sumColumns } from './ViolationRows'
import { useDeleteViolation } from './writes'

const KonselingForm = lazy(() => import('@/student-affairs/counselling/KonselingForm'))
const ViolationForm = lazy(() => import('./ViolationForm'))

const views = [
  { id: 'today', label: 'Hari Ini' },
  { id: 'aggregated', label: 'Rekap Per Siswa' },
  { id: 'records', label: 'Log Kejadian' },
] as const
/**
 * Derived from the list of tabs, so a view added there is accepted here as well.
 */
type ViolationView = (typeof views)[number]['id']

type Props = {
  hideLayout?: boolean
  startView?: ViolationView
  /** Begins with what is recorded of one student. */
  siswaId?: string
}

/** Every recorded violation that the user may see: today's, or a semester's summed by student or one by one. */
export default function PelanggaranPage({ hideLayout, ...start }: Props) {
  const [query] = useSearchParams()
  // When embedded, the student comes from the prop and not from the address. `Register` still
  // reads `view` and `context` from the address in both cases.
  if (hideLayout) return <Register {...start} />
  return (
    <AcademicPageLayout title="Pelanggaran Siswa" hardeningModuleKey="kesiswaan_pelanggaran">
      <Register siswaId={query.get('siswa') ?? undefined} />
    </AcademicPageLayout>
  )
}

function Register({ startView = 'aggregated', siswaId }: Props) {
  // Only the first homeroom class is used. It is undefined for a user who has none, and then the
  // scope switch is not rendered.
  const {
    walikelasKelasIds: [ownClass],
    isSiswa,
    user,
  } = useRoleFlags()
  const may = useRecordRights()
  const [query] = useSearchParams()
  // Whoever may not view the whole school starts in the class scope whatever the address says.
  // Others start there only with `context=walikelas`.
  const [scope, setScope] = useState(query.get('context') === 'walikelas' || !may.view ? 'walikelas' : 'kesiswaan')
  // An unknown `view` in the address finds nothing, so the start view applies.
  const asked = views.find(({ id }) => id === query.get('view'))?.id
  // A student, or a page opened for one student, starts in the log even if the address asks for
  // another view, because a summary by student would hold a single row.
  const [view, setView] = useState<ViolationView>(isSiswa || siswaId ? 'records' : (asked ?? startView))
  const { filter, narrow, isNarrowed, clear, paging } = useListFilter({ search: '', siswa_id: '' }, undefined, {
    siswa_id: siswaId ?? '',
  })
  // Drops the student filter. It runs when the period or the scope changes, since the chosen
  // student may have no records there.
  const restart = () => narrow({ siswa_id: '' })
  // Null or undefined unless a surrounding desk provides a period. If it does, the page hides its
  // own year and semester selects and follows the desk.
  const given = use(DeskPeriod)
  const period = useAcademicContext({ given, onTpChange: restart, onSemesterChange: restart })
  // The desk's next period may have fewer pages.
  const [counted, count] = useState(given?.semesterId)
  // Setting state while rendering makes React render again before the stale page is shown.
  // `counted` has to be updated in the same step, or the condition would stay true and the renders
  // would never end.
  if (counted !== given?.semesterId) {
    count(given?.semesterId)
    narrow({})
  }
  // Undefined means closed, an empty object a new record, a `record` alone an edit, and a `record`
  // with `guides` the counselling form started from that violation.
  const [dialog, open] = useState<{ record?: ViolationRecord; guides?: true }>()

  // Paging is split off so that the queries which read everything keep the same filter when the
  // user turns a page.
  const { page, limit, ...narrowing } = filter
  const isToday = view === 'today'
  // The order of the spreads matters: a student's own id comes after the filter and replaces
  // whatever `siswa_id` it holds.
  const whose: ViolationFilter = {
    ...narrowing,
    ...(isSiswa && { siswa_id: ownStudent(user).id ?? undefined }),
    kelas_id: scope === 'walikelas' ? ownClass : undefined,
  }
  // The period is added only here. Today's query takes `whose`, so a past semester in the selects
  // cannot empty today's list.
  const wanted: ViolationFilter = {
    ...whose,
    tahun_pelajaran_id: period.selectedTahunPelajaran,
    semester_id: period.selectedSemester,
  }
  // Until year and semester are loaded, the period queries wait, as they would otherwise ask
  // without the right period.
  const isReady = !period.isLoadingTp && !period.isLoadingSem
  const records = useLiveQuery({
    ...kesiswaanQueries.pelanggaran.list({ ...wanted, page, limit }),
    enabled: isReady && view === 'records',
  })
  // Reads all of the day's records and cuts the current page out of them in `select`, unlike the
  // log, which passes `page` and `limit` to the query.
  const today = useLiveQuery({
    ...kesiswaanQueries.violationsOf(useToday(), whose),
    select: pageOf<ViolationRecord>(filter),
    enabled: isToday,
  })
  // Sums need every record. If a student's 10 and 15 points fell on different pages, each page
  // would show a wrong total instead of 25. The records are therefore summed first, and `pageOf`
  // then cuts the page from the sums.
  const all = useLiveQuery({ ...kesiswaanQueries.pelanggaran.whole(wanted), enabled: isReady && view === 'aggregated' })
  const actions = useRecordActions(open)

  // A click on a tab passes no id and so clears the student filter. Opening a sum passes the
  // student's id, and the log then lists exactly what was added up.
  function show(next: typeof view, siswa_id = '') {
    setView(next)
    narrow({ siswa_id })
  }
  // Props common to both tables. The button for the chosen student takes its name from the first
  // log row, but not while the rows are placeholder data, which may still belong to the previous
  // filter.
  const shared = {
    name: 'Pelanggaran',
    toolbarLeft: (
      <>
        <DebouncedSearchInput
          placeholder="Cari Siswa / Kategori..."
          aria-label="Cari Siswa atau Kategori"
          value={filter.search}
          onChange={(search) => narrow({ search, siswa_id: '' })}
        />
        {filter.siswa_id && !isSiswa && (
          <AppButton
            variant="outline"
            className="min-w-0"
            title="Tampilkan semua siswa"
            onClick={() => narrow({ siswa_id: '' })}
          >
            <span className="truncate">
              {(!records.isPlaceholderData && records.data?.rows[0]?.Siswa?.nama_siswa) || 'Satu siswa'}
            </span>
            <X aria-hidden />
          </AppButton>
        )}
        {!isToday && !given && (
          <Filters count={0} onClear={clear}>
            <TahunPelajaranSelect
              aria-label="Tahun Pelajaran"
              className="lg:w-48"
              value={period.selectedTahunPelajaran}
              onValueChange={period.handleTpChange}
            />
            <SemesterSelect
              aria-label="Semester"
              className="lg:w-48"
              tahunPelajaranId={period.selectedTahunPelajaran}
              value={period.selectedSemester}
              onValueChange={period.handleSemesterChange}
            />
          </Filters>
        )}
      </>
    ),
    toolbarRight: !isSiswa && <AddButton name="Catatan" onClick={() => open({})} />,
    emptyMessage: <NoRows name="catatan pelanggaran" icon={ShieldCheck} onClear={isNarrowed && clear} />,
    ...paging,
  }
  const { record, guides } = dialog ?? {}
  return (
    <div className="grid grid-cols-1 gap-2 lg:gap-3">
      <div className="flex flex-wrap gap-2 max-lg:mx-gutter max-lg:mt-2">
        {ownClass && may.view && (
          <ScopeSwitch
            kelasId={ownClass}
            scope={scope}
            onChange={(next) => {
              // The student filter goes with the old scope. A student picked from the whole school
              // may not be in the homeroom class, and the list would look empty.
              setScope(next)
              restart()
            }}
          />
        )}
        <TabSwitcher
          aria-label="Tampilan"
          options={isSiswa ? views.slice(1) : views}
          activeTab={view}
          onChange={(next) => show(next)}
        />
      </div>
      <Card>
        {view !== 'aggregated' ? (
          <Table
            {...shared}
            data={isToday ? today : records}
            columns={recordColumns.filter(({ key }) => !isToday || key !== 'tanggal')}
            card={(record) => <RecordCard record={record} isOwn={isSiswa || !!filter.siswa_id} />}
            actions={actions}
          />
        ) : (
          <Table
            {...shared}
            data={{ ...all, data: all.data && pageOf<StudentSum>(filter)(sumsByStudent(all.data)) }}
            columns={sumColumns}
            card={(sum) => <SumCard of={sum} onOpen={() => show('records', sum.id)} />}
            actions={({ id, Siswa }) => (
              <RowActions
                name={Siswa?.nama_siswa ?? 'Siswa'}
                actions={[{ label: 'Lihat Kejadian', icon: List, isOnCard: true, onClick: () => show('records', id) }]}
              />
            )}
          />
        )}
      </Card>
      <OnDemand>
        {dialog && !guides && <ViolationForm record={record} onClose={() => open(undefined)} />}
        {guides && record && (
          <KonselingForm
            start={{
              siswa_id: record.siswa_id,
              Siswa: record.Siswa,
              masalah: `Pembinaan atas pelanggaran: ${record.jenis_pelanggaran}`,
            }}
            onClose={() => open(undefined)}
          />
        )}
      </OnDemand>
    </div>
  )
}

/**
 * Builds the row menu for the log and today's view. The caller passes its dialog setter, so edit
 * and counselling open in the page's single dialog slot.
 */
function useRecordActions(open: (dialog: { record: ViolationRecord; guides?: true }) => void) {
  const mayKeep = useRecordRights().manage
  const mayGuide = useCounsellorRights().manage
  const remove = useRowAction(useDeleteViolation(), ({ jenis_pelanggaran, Siswa }: ViolationRecord) => ({
    title: 'Hapus Catatan Pelanggaran',
    description: `"${jenis_pelanggaran}" dan poinnya dihapus dari catatan ${Siswa?.nama_siswa ?? 'siswa'}.`,
    confirmText: 'Hapus Catatan',
  })).run
  // Without the right to manage, this is a falsy value and not a function, so the table gets no
  // row actions. The counselling entry depends on a separate right in the same way.
  return (
    mayKeep &&
    ((record: ViolationRecord) => (
      <RowActions
        name={record.Siswa?.nama_siswa ?? 'Siswa'}
        actions={[
          mayGuide && { label: 'Bimbing', icon: HeartHandshake, onClick: () => open({ record, guides: true }) },
          { label: 'Edit', icon: Pencil, onClick: () => open({ record }) },
          { label: 'Hapus', icon: Trash2, isDanger: true, onClick: () => remove(record) },
        ]}
      />
    ))
  )
}

function ScopeSwitch({
  kelasId,
  scope,
  onChange,
}: {
  kelasId: string
  scope: string
  onChange: (scope: string) => void
}) {
  // The fallback stands in while the class list is loading or does not contain the class.
  const name = useKelasOptions().rawList.find(({ id }) => id === kelasId)?.nama_kelas ?? 'Binaan'
  // `Register` compares these ids as plain strings when it builds its filter, so they must change
  // together.
  const scopes = [
    { id: 'walikelas', label: `🟢 Rombel ${name}` },
    { id: 'kesiswaan', label: '🔵 Seluruh Sekolah' },
  ]
  return <TabSwitcher aria-label="Cakupan" options={scopes} activeTab={scope} onChange={onChange} />
}
