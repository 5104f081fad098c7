/*
 * Shows the supervision visits as a filtered, paged table, with analytics on a second tab. Role
 * flags and the user's teacher id decide which visits pass the filter and which actions each row
 * offers. The query for the whole list is narrowed in its select, where access, semester, teacher,
 * status and search are tested together. One dialog state says what is open, and the OnDemand
 * block at the end renders it. Deleting takes its own path through useRowAction.
 */
import { useQuery } from '@tanstack/react-query'
import { ClipboardCheck, Eye, Pencil, Printer, Trash2, UserCheck } from 'lucide-react'
import { lazy, useState } from 'react'

import { useIsInSemester } from '@/academic/periods/queries'
import { formatTanggal } from '@/core/dates'
import { pageOf } from '@/core/records'
import { useRoleFlags } from '@/core/rights'
import { mentions } from '@/core/search'
import { AppButton } from '@/ui/controls/AppButton'
import { DebouncedSearchInput } from '@/ui/controls/DebouncedSearchInput'
import { Select } from '@/ui/controls/Select'
import { TabSwitcher } from '@/ui/controls/Tabs'
import { AddButton } from '@/ui/data/AddButton'
import { Filters } from '@/ui/data/Filters'
import { NoRows } from '@/ui/data/NoRows'
import { RowActions } from '@/ui/data/RowActions'
import { RowCard } from '@/ui/data/RowCard'
import { Table, type TableColumn } from '@/ui/data/Table'
import { useListFilter } from '@/ui/data/useListFilter'
import { useRowAction } from '@/ui/dialog/useRowAction'
import { Badge } from '@/ui/feedback/Badge'
import { OnDemand } from '@/ui/form/OnDemand'
import { Card } from '@/ui/frame/Page'

import { supervisiQueries } from './queries'
import { isAhead, isScored, type SupervisiRecord } from './rules'
import { SupervisiAnalytics } from './SupervisiAnalytics'
import { useDeleteSupervisi } from './writes'

/**
 * Kept apart from the map because it serves two cases: a new visit, where it gets no record, and
 * the edit entry below.
 */
const SupervisiFormModal = lazy(() => import('./SupervisiFormModal'))
/**
 * The keys are the names that opener accepts, and each dialog is rendered with the same visit and
 * onClose props. lazy puts off loading a dialog's code until it is first rendered, and needs a
 * default export in each module.
 */
const dialogs = {
  detail: lazy(() => import('./SupervisiDetail')),
  self: lazy(() => import('./SupervisiSelfAssessmentModal')),
  score: lazy(() => import('./SupervisiPenilaianModal')),
  minutes: lazy(() => import('./SupervisiBeritaAcaraDocument')),
  edit: SupervisiFormModal,
}

const SUPERVISI_TABS = [
  { id: 'LIST', label: 'Daftar & Penjadwalan' },
  { id: 'ANALYTICS', label: 'Analitik Kompetensi' },
] as const

const statuses = [
  { value: '', label: 'Semua status' },
  { value: 'SCHEDULED', label: 'Terjadwal' },
  { value: 'COMPLETED', label: 'Selesai' },
]

type Props = {
  /** The teacher for whom it is opened, where that is not the user. */
  guruId?: string
  /**
   * Limits the list to visits whose tanggal lies in this semester, as useIsInSemester judges it.
   */
  semesterId?: string
}

export default function SupervisiAkademikView({ guruId, semesterId }: Props) {
  const { user, can, isAdmin, isKepsek, isKurikulum } = useRoleFlags()
  // The id in the profile comes first. It is undefined for a user with neither, so the checks
  // below that grant something by supervisor or teacher test for it before comparing.
  const ownId = user?.guru_profile?.id ?? user?.guru_id
  // Opens adding, editing and deleting, and lets the user score visits that someone else
  // supervises.
  const mayManage = isAdmin || isKepsek || isKurikulum || can('curriculum.manage')
  // Others read their own visits, and those that they make.
  const readsAll = mayManage || can('curriculum.view') || can('dashboard.view.kepsek')
  // A teacher may read a visit from either side, as the one observed or as the supervisor. Without
  // the test of ownId, a user with no teacher id could match a visit whose id is undefined too.
  const isReader = (visit: SupervisiRecord) =>
    readsAll || (!!ownId && [visit.guru_id, visit.supervisor_id].includes(ownId))
  const [tab, setTab] = useState<(typeof SUPERVISI_TABS)[number]['id']>('LIST')
  const isInSemester = useIsInSemester(semesterId)
  // Undefined means that nothing is open. "new" stands alone because it has no visit, while the
  // other dialogs keep name and visit in one object, so neither can be set without the other.
  const [dialog, setDialog] = useState<'new' | { name: keyof typeof dialogs; visit: SupervisiRecord }>()
  const { filter, narrow, isNarrowed, clear, paging } = useListFilter({ search: '', status: '' })
  // Reading rights are tested here with the filters, so a visit that the user may not read is left
  // out of the table. The search runs over teacher, subject and class joined into one text, so a
  // term may be found in any of them.
  const matches = (visit: SupervisiRecord) =>
    isReader(visit) &&
    isInSemester(visit.tanggal) &&
    (!guruId || visit.guru_id === guruId) &&
    (!filter.status || visit.status === filter.status) &&
    mentions(filter.search, `${teacherOf(visit)} ${visit.mapel} ${visit.kelas}`)
  // The filter is no part of the query's arguments, so a change of search or status selects again
  // from the same cached list instead of asking for another.
  const visits = useQuery({ ...supervisiQueries.whole(), select: pageOf(filter, matches) })
  const remove = useRowAction<SupervisiRecord>(useDeleteSupervisi(), (visit) => ({
    title: 'Hapus Jadwal Supervisi',
    description: `Supervisi ${teacherOf(visit)} pada ${formatTanggal(visit.tanggal)} akan dihapus beserta nilainya.`,
    confirmText: 'Hapus',
  }))

  // Returns a handler instead of acting at once. It is called while rendering, where setting the
  // state directly would cause another render each time.
  const opener = (name: keyof typeof dialogs, visit: SupervisiRecord) => () => setDialog({ name, visit })
  // For users who may not manage, this is false instead of a function, which also drops the add
  // button from the toolbar.
  const add = mayManage && (() => setDialog('new'))
  const close = () => setDialog(undefined)
  // Offered on the observed teacher's visits while they are still SCHEDULED. When the view is
  // opened for another teacher, guruId replaces the user's own id, so the button follows that
  // teacher's visits.
  const selfAssessment = (visit: SupervisiRecord) =>
    visit.guru_id === (guruId ?? ownId) &&
    visit.status === 'SCHEDULED' && (
      <AppButton variant="outline" size="sm" onClick={opener('self', visit)}>
        <UserCheck aria-hidden /> Evaluasi Diri
      </AppButton>
    )
  // Nobody scores their own lesson, not even a manager: with ownId g1, a visit whose guru_id is g1
  // is refused before the rights are looked at. A visit that still lies ahead is refused to
  // everyone, and otherwise a manager or the visit's supervisor may score.
  const mayScore = (visit: SupervisiRecord) =>
    !isAhead(visit) && visit.guru_id !== ownId && (mayManage || (!!ownId && visit.supervisor_id === ownId))

  // render receives the value under the column's key first and the whole visit second. The score
  // column uses ??, so a score of 0 is shown as 0 and only a missing one becomes a dash.
  const columns: TableColumn<SupervisiRecord>[] = [
    { key: 'Guru', label: 'Guru', render: (_, visit) => twoLines(teacherOf(visit), `${visit.mapel} · ${visit.kelas}`) },
    {
      key: 'tanggal',
      label: 'Waktu',
      className: 'whitespace-nowrap',
      render: (day, visit) => twoLines(formatTanggal(day), `Jam ke-${visit.jam_ke}`),
    },
    { key: 'Supervisor', label: 'Supervisor', render: (person) => person?.nama_guru ?? '-' },
    {
      key: 'status',
      label: 'Status',
      render: (_, visit) => (
        <span className="flex items-center gap-2">
          <Status visit={visit} />
          {selfAssessment(visit)}
        </span>
      ),
    },
    { key: 'nilai', label: 'Nilai', align: 'right', render: (score) => score ?? '-' },
  ]
  // Both a closed state and "new" give false here, so "new" needs its own branch below. The
  // capital letter makes JSX treat the value as a component, not as an HTML tag.
  const Dialog = typeof dialog === 'object' && dialogs[dialog.name]

  // On cards, the user's own visits are titled by subject and others by teacher, with the subject
  // moved to the line below. Parts that do not apply are false and are filtered out before the
  // join, so no stray separators remain. Row actions are likewise false when not allowed: printing
  // needs a scored visit, and editing and deleting need mayManage.
  return (
    <div className="grid grid-cols-1 gap-3">
      <TabSwitcher
        aria-label="Tampilan supervisi"
        className="max-lg:mx-gutter max-lg:mt-2 lg:justify-self-start"
        options={SUPERVISI_TABS}
        activeTab={tab}
        onChange={setTab}
      />
      {tab === 'ANALYTICS' ? (
        <SupervisiAnalytics />
      ) : (
        <Card>
          <Table
            data={visits}
            name="Supervisi"
            columns={columns}
            card={(visit) => (
              <RowCard
                title={visit.guru_id === ownId ? visit.mapel : teacherOf(visit)}
                foot={selfAssessment(visit)}
                onOpen={opener('detail', visit)}
              >
                <p className="truncate">
                  {[
                    formatTanggal(visit.tanggal),
                    // What lies ahead is planned, as its date says.
                    !(visit.status === 'SCHEDULED' && isAhead(visit)) && stateOf(visit),
                    visit.kelas,
                    visit.guru_id !== ownId && visit.mapel,
                  ]
                    .filter(Boolean)
                    .join(' · ')}
                </p>
              </RowCard>
            )}
            actions={(visit) => (
              <RowActions
                name={teacherOf(visit)}
                actions={[
                  {
                    label: 'Detail',
                    hint: 'Lihat Detail Observasi',
                    icon: Eye,
                    onClick: opener('detail', visit),
                    isOnCard: true,
                  },
                  mayScore(visit) && {
                    label: visit.status === 'COMPLETED' ? 'Edit Nilai' : 'Nilai',
                    hint: 'Isi Penilaian & Catatan Observasi',
                    icon: ClipboardCheck,
                    onClick: opener('score', visit),
                  },
                  isScored(visit) && {
                    label: 'Cetak',
                    hint: 'Cetak Berita Acara Supervisi',
                    icon: Printer,
                    onClick: opener('minutes', visit),
                  },
                  mayManage && { label: 'Edit', icon: Pencil, onClick: opener('edit', visit) },
                  mayManage && { label: 'Hapus', icon: Trash2, onClick: () => remove.run(visit), isDanger: true },
                ]}
              />
            )}
            toolbarLeft={
              <>
                <DebouncedSearchInput
                  placeholder="Cari guru, mapel, kelas..."
                  value={filter.search}
                  onChange={(search) => narrow({ search })}
                />
                <Filters count={Number(!!filter.status)} onClear={() => narrow({ status: '' })}>
                  <Select
                    aria-label="Status"
                    className="w-40"
                    options={statuses}
                    value={filter.status}
                    onChange={(status) => narrow({ status })}
                  />
                </Filters>
              </>
            }
            toolbarRight={add && <AddButton name="Jadwal" onClick={add} />}
            emptyMessage={<NoRows name="jadwal supervisi" icon={Eye} onClear={isNarrowed && clear} onAdd={add} />}
            {...paging}
          />
        </Card>
      )}
      <OnDemand>
        {dialog === 'new' && <SupervisiFormModal onClose={close} />}
        {Dialog && <Dialog visit={dialog.visit} onClose={close} />}
      </OnDemand>
    </div>
  )
}

/**
 * This and the helpers below are constants used by the component above them, which works because
 * it renders only after the whole module has run. The fallback word also enters the search text
 * and the delete prompt.
 */
const teacherOf = ({ Guru }: SupervisiRecord) => Guru?.nama_guru ?? 'Guru'

const twoLines = (first: string, second: string) => (
  <>
    {first}
    <span className="block text-sm font-normal text-muted">{second}</span>
  </>
)

/**
 * Any status other than COMPLETED reads as Terjadwal, both on the card and in the Status badge.
 */
const stateOf = ({ status }: SupervisiRecord) => (status === 'COMPLETED' ? 'Selesai' : 'Terjadwal')

const Status = ({ visit }: { visit: SupervisiRecord }) =>
  visit.status === 'COMPLETED' ? (
    <span className="text-muted">{stateOf(visit)}</span>
  ) : (
    <Badge variant="warning">{stateOf(visit)}</Badge>
  )
