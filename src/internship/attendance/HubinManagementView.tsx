/*
 * Lists interns with their latest attendance day and lets those in charge verify it. The viewer's
 * rights and the host fix which placements are queried; the filter state then narrows them in the
 * browser. From the loaded placements come a default list and special lists for some attendance
 * states, and the same function filters them for both the table and the counts on the tiles. Table
 * columns and phone cards share their buttons and parts. Verifying, journal editing and the
 * history dialog each work on the row they were opened from.
 */
import { CheckCheck, History } from 'lucide-react'
import { lazy, useState, type ReactNode } from 'react'

import { useIsMobile } from '@/core/breakpoints'
import { formatHariTanggal } from '@/core/dates'
import { useRoleFlags } from '@/core/rights'
import { getTenantToday } from '@/core/time'
import { PklStatusBadge } from '@/internship/PklStatusBadge'
import { usePlacements } from '@/internship/placements/queries'
import {
  type AbsensiPkl,
  type Penempatan,
  classNameOf,
  internOf,
  currentPerStudent,
  shownStatusOf,
  studentNameOf,
} from '@/internship/placements/rules'
import { usePagedRows, usePklViewer, usePlacementScope, type HostScope } from '@/internship/scope'
import { DayInFull } from '@/internship/timelines'
import { HubBentoGrid, HubCard } from '@/ui/cards/Hub'
import { AppButton } from '@/ui/controls/AppButton'
import { DebouncedSearchInput } from '@/ui/controls/DebouncedSearchInput'
import { LabelledSelect } from '@/ui/controls/LabelledSelect'
import { TabSwitcher } from '@/ui/controls/Tabs'
import { MoreFilters } from '@/ui/data/MoreFilters'
import { Table, type TableColumn } from '@/ui/data/Table'
import { UnfoldingCard } from '@/ui/data/UnfoldingCard'
import { useStatusLink } from '@/ui/data/useStatusLink'
import { OnDemand } from '@/ui/form/OnDemand'
import { Card } from '@/ui/frame/Page'
import { StudentIdentityChip } from '@/ui/people/StudentIdentityChip'

import { JournalButtons, useJournalEditor } from './journalEditor'
import { choicesOf, daySummary, latestDay, matchesManagementFilters, type ManagementFilter } from './rules'
import { useVerifyDay } from './writes'

/**
 * Loaded when a history is first opened, so the list does not carry its code.
 */
const SiswaBimbinganDetailModal = lazy(() => import('@/internship/supervisor/SiswaBimbinganDetailModal'))

const scopes = [
  { id: 'ALL', label: 'Semua Siswa' },
  { id: 'MY_GUIDANCE', label: 'Bimbingan Saya' },
] as const

/**
 * The keys serve as tile ids, as values of filter.attendance and as the states known to
 * useStatusLink, so renaming one has to be done everywhere at once.
 */
const states = {
  ALL: 'Siswa PKL',
  ATTENDED_TODAY: 'Presensi Hari Ini',
  NOT_ATTENDED_TODAY: 'Belum Presensi',
  NEEDS_VERIFICATION: 'Perlu Verifikasi',
}

/**
 * The filters at rest. It holds neither scope nor search, so spreading it over a filter leaves
 * those two as they are.
 */
const open = { attendance: 'ALL', mitra: 'ALL', pembimbing: 'ALL', kelas: 'ALL' }

/** The interns with their latest day, for those who verify it. */
export function HubinManagementView(host: HostScope) {
  const viewer = usePklViewer()
  const isMobile = useIsMobile()
  const { isPembimbingPkl } = useRoleFlags()
  // A choice between everybody and one's own interns makes sense only for a viewer who sees others
  // and where the host has not already fixed a teacher.
  const hasScopes = viewer.seesOthers && !host.guruId
  // All that a homeroom teacher sees is the class: those whom the teacher has to verify may sit elsewhere.
  const beginsWithOwn = !hasScopes || (!!viewer.boundClassId && isPembimbingPkl)
  // With a choice of scopes no teacher is passed on, so that switching scope can work on rows
  // already loaded. Otherwise the host's teacher goes first, then the viewer's own id.
  const sent = usePlacementScope({ ...host, guruId: hasScopes ? undefined : (host.guruId ?? viewer.guruId) }, [
    'kelas_id',
    'pembimbing_id',
  ])
  const query = usePlacements('attendance', sent.scope, sent.isKnown)
  // The starting scope is read on the first render only; later changes of the viewer's rights do
  // not move it.
  const [filter, setFilter] = useState<ManagementFilter>({
    scope: beginsWithOwn ? 'MY_GUIDANCE' : 'ALL',
    search: '',
    ...open,
  })
  const [showsEnded, showEnded] = useState(false)
  const [detail, openDetail] = useState<Penempatan>()
  const editor = useJournalEditor()
  const verify = useVerifyDay()

  // Spreads the filter of the current render, so of two calls in one handler the second would undo
  // the first. Changes that belong together have to go in one call.
  const narrow = (change: Partial<ManagementFilter>) => setFilter({ ...filter, ...change })
  // Ties the attendance filter to the status link, with ALL as the value at rest.
  useStatusLink(states, [filter.attendance, (attendance) => narrow({ attendance })], 'ALL')
  const placements = query.data ?? []
  // By default the rows are reduced by currentPerStudent, then to active placements that have
  // begun. With ended ones included, every loaded placement is listed, so an intern may appear
  // more than once.
  const all = showsEnded
    ? placements
    : currentPerStudent(placements, getTenantToday()).filter(
        // Nobody waits for an intern whose placement is still to come.
        (row) => row.status === 'AKTIF' && shownStatusOf(row) !== 'TERJADWAL',
      )
  // Besides refusing verified days and interns whom the viewer does not supervise, this tells the
  // type checker that the day exists, which lets callers use day.id directly.
  const mayAct = (row: Penempatan, day?: AbsensiPkl): day is AbsensiPkl =>
    !!day && !day.is_verified && viewer.supervises(row)
  // A supervisor's desk counts every day that waits, also of those who are back at school: one comes after the other.
  const awaiting = placements.map((row) => ({
    ...row,
    AbsensiPkl: row.AbsensiPkl.filter(({ is_verified }) => !is_verified),
  }))
  // States that need a list other than the default one. The waiting list exists only on a
  // teacher's desk; elsewhere that state falls back to the default list. As its rows keep only
  // unverified days, latestDay picks a waiting day: of three days with the newest verified, the
  // button acts on one of the other two.
  const rowsFor: Record<string, Penempatan[]> = {
    ...(host.guruId && { NEEDS_VERIFICATION: awaiting }),
    // Nor for one whose period is over, though nobody has closed it yet.
    NOT_ATTENDED_TODAY: all.filter((row) => shownStatusOf(row) === 'AKTIF'),
  }
  // Takes the state as an argument instead of from the filter, so that each tile can count its own
  // rows under the remaining filters. With a class chosen, the four figures are those of that
  // class.
  const having = (attendance: string) =>
    (rowsFor[attendance] ?? all).filter((row) => matchesManagementFilters(row, { ...filter, attendance }, viewer))
  const paging = usePagedRows(query, having(filter.attendance))

  // The day is narrowed by mayAct, so verification is offered only where it can be done. The
  // spinner compares the day sent with the day of this row; otherwise one click would set every
  // button spinning.
  function buttons(row: Penempatan) {
    const day = latestDay(row)
    return (
      <>
        {mayAct(row, day) && (
          <AppButton
            variant="ecosystemSubtle"
            size="sm"
            aria-label={`Verifikasi ${studentNameOf(row)}`}
            isLoading={verify.isPending && verify.variables === day.id}
            onClick={() => verify.mutate(day.id)}
          >
            <CheckCheck aria-hidden /> Verifikasi
          </AppButton>
        )}
        <AppButton
          variant="ghost"
          size="sm"
          aria-label={`Riwayat ${studentNameOf(row)}`}
          onClick={() => openDetail(row)}
        >
          <History aria-hidden /> Riwayat
        </AppButton>
      </>
    )
  }

  /** Supervisors leave notes at their own desk: the intern's words are the intern's. */
  const journalButtons = (row: Penempatan, day?: AbsensiPkl) =>
    viewer.canManage &&
    mayAct(row, day) && <JournalButtons day={day} onEdit={(entry) => editor.open(row, day, entry)} />

  // The underscored keys name no field of the row; each column draws its cell from the whole row
  // through render.
  const columns: TableColumn<Penempatan>[] = [
    { key: '_siswa', label: 'Siswa PKL', className: 'py-1 align-top', render: (_, row) => <Intern row={row} /> },
    {
      key: '_mitra',
      label: 'Mitra & Pembimbing',
      className: 'py-1 align-top text-sm',
      render: (_, row) => <Placement row={row} />,
    },
    {
      key: '_hari',
      label: 'Presensi Terakhir',
      className: 'w-1/2 py-1 align-top whitespace-normal',
      render: (_, row) => <LatestDay row={row}>{(day) => journalButtons(row, day)}</LatestDay>,
    },
    {
      key: '_aksi',
      label: 'Aksi',
      align: 'right',
      className: 'py-1 align-top',
      render: (_, row) => <div className="flex justify-end gap-1">{buttons(row)}</div>,
    },
  ]
  // Choices come from the list before filtering, so picking one partner does not remove the others
  // from the menu. The name is both the key read from the filter and the one written back.
  const select = (
    name: 'mitra' | 'pembimbing' | 'kelas',
    label: string,
    nameOf: (row: Penempatan) => string | null | undefined,
  ) => (
    <LabelledSelect
      label={label}
      options={choicesOf(`Semua ${label.toLowerCase()}`, all.map(nameOf))}
      value={filter[name]}
      onChange={(value) => narrow({ [name]: value })}
    />
  )
  // Figure for the filter button, together with the filters sent along and the switch for ended
  // placements. A partner and a class chosen with ended ones shown add up to 2 + 1 = 3, plus
  // sent.count. The attendance state is left out, as its tile shows it.
  const narrowed = [filter.mitra, filter.pembimbing, filter.kelas].filter((value) => value !== 'ALL').length
  // The switch needs a teacher id, without which there are no interns of one's own. It sits among
  // the filters on a phone and beside them as tabs elsewhere.
  const hasOwnScope = hasScopes && !!viewer.guruId
  // The supervisor menu is shown only under ALL. Resetting it in the same call keeps a supervisor
  // chosen earlier from narrowing the list unseen.
  const chooseScope = (scope: ManagementFilter['scope']) => narrow({ scope, pembimbing: 'ALL' })

  return (
    <>
      <HubCard noPadding>
        <HubBentoGrid
          columns={4}
          cells={Object.entries(states).map(([id, title]) => ({
            id,
            title,
            value: query.data ? having(id).length : '–',
            isActive: filter.attendance === id,
            onClick: () => narrow({ attendance: id }),
          }))}
        />
      </HubCard>
      <Card>
        <Table
          {...paging}
          name="Presensi PKL"
          columns={columns}
          card={(row) => {
            const day = latestDay(row)
            // A day without a status is taken as HADIR, and that ordinary case gets no badge, so
            // only exceptions stand out.
            const status = day?.status || 'HADIR'
            return (
              <UnfoldingCard
                title={studentNameOf(row)}
                badge={status !== 'HADIR' && <PklStatusBadge status={status} />}
                line={[day ? formatHariTanggal(day.tanggal) : 'Belum ada presensi', row.Mitra?.nama]
                  .filter(Boolean)
                  .join(' • ')}
              >
                <Intern row={row} />
                <Placement row={row} />
                {day && <DayInFull day={day} />}
                <div className="flex flex-wrap gap-2">
                  {buttons(row)}
                  {journalButtons(row, day)}
                </div>
              </UnfoldingCard>
            )
          }}
          emptyMessage="Tidak ada siswa PKL yang sesuai"
          toolbarLeft={
            <>
              <DebouncedSearchInput
                placeholder="Cari siswa, mitra, kelas..."
                value={filter.search}
                onChange={(search) => narrow({ search })}
              />
              <MoreFilters
                count={sent.count + narrowed + Number(showsEnded)}
                onClear={() => {
                  // The filters live in three places, and each has to be cleared. This also brings
                  // the attendance state back to ALL, while the search text and the scope stay.
                  sent.clear()
                  narrow(open)
                  showEnded(false)
                }}
              >
                {sent.fields}
                {hasOwnScope && isMobile && (
                  <LabelledSelect
                    label="Lingkup"
                    options={scopes.map(({ id, label }) => ({ value: id, label }))}
                    value={filter.scope}
                    onChange={chooseScope}
                  />
                )}
                {select('mitra', 'Mitra', (row) => row.Mitra?.nama)}
                {filter.scope === 'ALL' && select('pembimbing', 'Pembimbing', (row) => row.Pembimbing?.nama_guru)}
                {filter.scope === 'ALL' && select('kelas', 'Kelas', classNameOf)}
                <LabelledSelect
                  label="Penempatan"
                  options={[
                    { value: false, label: 'Yang masih aktif' },
                    { value: true, label: 'Termasuk yang sudah berakhir' },
                  ]}
                  value={showsEnded}
                  onChange={showEnded}
                />
              </MoreFilters>
            </>
          }
          toolbarRight={
            hasOwnScope &&
            !isMobile && (
              <TabSwitcher aria-label="Lingkup" options={scopes} activeTab={filter.scope} onChange={chooseScope} />
            )
          }
        />
      </Card>
      {editor.dialog}
      {detail && (
        <OnDemand>
          <SiswaBimbinganDetailModal
            penempatanId={detail.id}
            intern={internOf(detail)}
            onClose={() => openDetail(undefined)}
          />
        </OnDemand>
      )}
    </>
  )
}

const Intern = ({ row }: { row: Penempatan }) => (
  <StudentIdentityChip foto={row.Siswa?.foto} nama={studentNameOf(row)} nis={row.Siswa?.nis} kelas={classNameOf(row)} />
)

/**
 * Used by both the table and the cards, and says so when no supervisor has been appointed.
 */
const Placement = ({ row }: { row: Penempatan }) => (
  <div className="pt-0.5 text-sm">
    <p>{row.Mitra?.nama}</p>
    <p className="text-muted">Pmb: {row.Pembimbing?.nama_guru || 'Belum ditunjuk'}</p>
  </div>
)

/** One line, which unfolds to the whole day. */
function LatestDay({ row, children }: { row: Penempatan; children: (day: AbsensiPkl) => ReactNode }) {
  // The day is handed to children as well, so the journal buttons act on the same day that is
  // shown here.
  const day = latestDay(row)
  if (!day) return <p className="pt-0.5 text-sm text-muted italic">Belum ada presensi</p>
  const status = day.status || 'HADIR'
  return (
    <UnfoldingCard
      title={formatHariTanggal(day.tanggal)}
      label={`Rincian ${studentNameOf(row)}`}
      badge={status !== 'HADIR' && <PklStatusBadge status={status} />}
      line={`${daySummary(day)}${day.is_verified ? ' • Terverifikasi' : ''}`}
    >
      <DayInFull day={day} />
      <div>{children(day)}</div>
    </UnfoldingCard>
  )
}
