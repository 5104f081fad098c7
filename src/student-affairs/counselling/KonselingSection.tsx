/*
 * Lists counselling sessions and opens what can follow from one: a follow-up session, a letter to
 * the parents, a case or an edit. The filter feeds the sorted query and that the table, while a
 * row's actions put a mode and the session into one dialog state. OpenDialog turns this state into
 * the right form, so a new mode needs both an action and a branch there. Finishing a session is
 * the exception: it calls its mutation at once, without a dialog.
 */
import { CircleCheck, FolderPlus, HeartHandshake, Mail, MessageSquarePlus, Pencil } from 'lucide-react'
import { lazy, useState } from 'react'

import { formatTanggal } from '@/core/dates'
import type { StudentBrief } from '@/student-affairs/rules'
import { classColumn, note, studentColumn, StudentLine } from '@/student-affairs/studentColumns'
import { Select } from '@/ui/controls/Select'
import { AddButton } from '@/ui/data/AddButton'
import { ListTools } from '@/ui/data/ListTools'
import { NoRows } from '@/ui/data/NoRows'
import { RowActions } from '@/ui/data/RowActions'
import { Table, type TableColumn } from '@/ui/data/Table'
import { UnfoldingCard } from '@/ui/data/UnfoldingCard'
import { useColumns } from '@/ui/data/useColumns'
import { useListFilter } from '@/ui/data/useListFilter'
import { useSortedPages } from '@/ui/data/useSortedPages'
import { Badge } from '@/ui/feedback/Badge'
import { OnDemand } from '@/ui/form/OnDemand'
import { Card } from '@/ui/frame/Page'

import { bpbkQueries } from './queries'
import { KONSELING_TYPE_LABELS, type Konseling, choicesOf } from './rules'
import { Code, ListFilters, nameOf, noNarrowing, useRecordActions } from './SectionParts'
import { useFinishSession } from './writes'

/**
 * These forms load when first rendered, so the list can show without waiting for their code.
 */
const PemanggilanForm = lazy(() => import('@/student-affairs/summons/PemanggilanForm'))
const CaseFormModal = lazy(() => import('./CaseFormModal'))
const KonselingForm = lazy(() => import('./KonselingForm'))

const types = [{ value: '', label: 'Semua Tipe' }, ...choicesOf(KONSELING_TYPE_LABELS)]
/**
 * The empty key is the choice without a status filter, like the empty value in types.
 */
const states = choicesOf({ '': 'Semua Status', PROSES: 'Berjalan', SELESAI: 'Selesai' })

/**
 * Just the form can lack a record, and then it writes a new session. The other modes grow out of
 * an existing one and make the type checker ask for it.
 */
type Dialog = { mode: 'form'; record?: Konseling } | { mode: 'next' | 'summons' | 'case'; record: Konseling }

/** The counselling sessions that the school lets this user see. */
export default function KonselingSection() {
  const { may, remove, restore, history, historyDialog } = useRecordActions('Konseling', 'Catatan')
  // Those who manage sessions begin with the running ones, others without a status filter.
  const narrowing = useListFilter({ ...noNarrowing, tipe: '', status: may.manage ? 'PROSES' : '' })
  const { filter, narrow, isNarrowed, clear, paging } = narrowing
  const { list, sorting } = useSortedPages(bpbkQueries.konseling, filter)
  // Most of what is in the recycle bin is finished.
  const narrowOrOpenBin = (change: Partial<typeof filter>) =>
    narrow(change.show_deleted ? { ...change, status: '' } : change)
  // One mutation serves the whole table, so while it is pending, the finish action shows as
  // loading on all running rows and not just on the one clicked.
  const finish = useFinishSession()
  const [dialog, open] = useState<Dialog>()
  // This is false without the right to manage, which takes away both the toolbar button and the
  // offer in the empty list.
  const onAdd = may.manage && (() => open({ mode: 'form' }))

  // A deleted session can just be restored. Otherwise the list keeps its order, with a falsy value
  // in place of an action that doesn't apply, so a finished session starts with four gaps before
  // its history.
  function actions(record: Konseling) {
    if (record.isDeleted) return [restore(record)]
    // Holds the right and the status together. A finished session thus loses its four follow-on
    // actions even for a manager, who can still edit it.
    const isRunning = may.manage && record.status !== 'SELESAI'
    return [
      isRunning && {
        label: 'Tandai Sesi Selesai',
        icon: CircleCheck,
        isLoading: finish.isPending,
        onClick: () => finish.mutate(record.id),
      },
      isRunning && {
        label: 'Catat Sesi Lanjutan',
        icon: MessageSquarePlus,
        onClick: () => open({ mode: 'next', record }),
      },
      isRunning && {
        label: 'Buat Surat Panggilan Orang Tua',
        icon: Mail,
        onClick: () => open({ mode: 'summons', record }),
      },
      isRunning &&
        !record.kasus_bk_id && {
          label: 'Eskalasi ke Kasus BK',
          icon: FolderPlus,
          // Offered while no case is linked, since the new case is then linked to this session and
          // would otherwise compete with the one it has.
          onClick: () => open({ mode: 'case', record }),
        },
      history(record),
      may.manage && { label: 'Edit Catatan', icon: Pencil, onClick: () => open({ mode: 'form', record }) },
      remove(record),
    ]
  }
  // Built inside the component because its cell needs history from the hook above. It borrows just
  // the class of the shared student column, so the widths agree.
  const student: TableColumn<Konseling> = {
    key: 'Siswa',
    label: 'Profil Siswa',
    className: studentColumn.className,
    // history can give a falsy value in place of an action. onOpen is then undefined, and the
    // student is shown as plain text and not as a button.
    render: (_, record) => <StudentButton student={record.Siswa} onOpen={(history(record) || undefined)?.onClick} />,
  }
  // The function lets the hook supply hasAll, while the date, student and class columns are the
  // same in both layouts.
  const { layout, columnsTool } = useColumns<Konseling>((hasAll) => [
    date,
    student,
    classColumn,
    ...sessionColumns(hasAll),
  ])
  return (
    <Card>
      <Table
        name="Sesi konseling"
        data={list}
        {...layout}
        card={(session) => <SessionCard {...session} />}
        actions={(record) => <RowActions name={nameOf(record)} buttons={1} actions={actions(record)} />}
        toolbarLeft={
          <ListFilters list={{ ...narrowing, narrow: narrowOrOpenBin }}>
            <Select
              aria-label="Tipe sesi"
              className="lg:w-36"
              options={types}
              value={filter.tipe}
              onChange={(tipe) => narrow({ tipe })}
            />
            <Select
              aria-label="Status sesi"
              className="lg:w-36"
              options={states}
              value={filter.status}
              onChange={(status) => narrow({ status })}
            />
          </ListFilters>
        }
        toolbarRight={
          <>
            <ListTools tools={[columnsTool]} />
            {onAdd && <AddButton name="Sesi" onClick={onAdd} />}
          </>
        }
        emptyMessage={
          <NoRows name="sesi konseling" icon={HeartHandshake} onClear={isNarrowed && clear} onAdd={onAdd} />
        }
        {...paging}
        {...sorting}
      />
      <OnDemand>
        {dialog && <OpenDialog dialog={dialog} onClose={() => open(undefined)} />}
        {historyDialog}
      </OnDemand>
    </Card>
  )
}

/**
 * The form is dealt with first because it alone may come without a record; below that branch the
 * type guarantees one. What remains after next and case is summons.
 */
function OpenDialog({ dialog, onClose }: { dialog: Dialog; onClose: () => void }) {
  if (dialog.mode === 'form') return <KonselingForm record={dialog.record} onClose={onClose} />
  const { mode, record } = dialog
  // The whole session is passed, but the form takes from it just the student, type, problem,
  // visibility and case. It isn't given as record, so saving adds a session and leaves this one as
  // it was.
  if (mode === 'next') return <KonselingForm title="Catat Sesi Lanjutan" start={record} onClose={onClose} />
  // With a session and no record, the form opens a new case that is linked to the session after
  // saving.
  if (mode === 'case') return <CaseFormModal session={record} onClose={onClose} />
  // What was said in confidence is not offered as the reason: that goes to the parents.
  const { siswa_id, Siswa, kasus_bk_id } = record
  // The case link goes along, so a letter out of a session with a case starts with that case;
  // without one the value is empty.
  return <PemanggilanForm start={{ siswa_id, Siswa, kasus_bk_id }} onClose={onClose} />
}

/**
 * Without a handler there is no button at all, so the keyboard doesn't stop at something that does
 * nothing.
 */
const StudentButton = ({ student, onOpen }: { student?: StudentBrief | null; onOpen?: () => void }) =>
  onOpen ? (
    <button
      type="button"
      className="max-w-full text-left hover:underline"
      title="Klik untuk melihat riwayat BP/BK siswa"
      onClick={onOpen}
    >
      <StudentLine student={student} />
    </button>
  ) : (
    <StudentLine student={student} />
  )

/**
 * An empty name falls back like a missing one, which ?? would let through. Card and column share
 * this, so both show the same text.
 */
const counsellorOf = (petugas: Konseling['Petugas']) => petugas?.full_name || 'Petugas BK'

/**
 * The folded line gives day and problem; unfolding repeats the problem under a label, as the line
 * has little room. Solution and case appear just when there is one, and an unknown type shows its
 * raw code.
 */
const SessionCard = (session: Konseling) => (
  <UnfoldingCard
    title={nameOf(session)}
    badge={session.status === 'SELESAI' && <Badge>Selesai</Badge>}
    line={`${formatTanggal(session.tanggal, { year: undefined })} • ${session.masalah}`}
  >
    <p className="text-muted">
      Kelas: {session.Siswa?.Kelas?.nama_kelas || '-'} • {KONSELING_TYPE_LABELS[session.tipe] ?? session.tipe}
    </p>
    <p>
      <span className="text-muted">Ringkasan Masalah:</span> {session.masalah}
    </p>
    {session.solusi && (
      <p>
        <span className="text-muted">Solusi:</span> {session.solusi}
      </p>
    )}
    <p className="text-muted">
      BK: {counsellorOf(session.Petugas)} {session.KasusBK && `• Kasus: ${session.KasusBK.judul}`}
    </p>
  </UnfoldingCard>
)

const date: TableColumn<Konseling> = {
  key: 'tanggal',
  label: 'Tanggal',
  className: 'w-28 min-w-28!',
  sortable: true,
  // Two digits for the day, as in the list of cases, so the column lines up.
  render: (day) => formatTanggal(day, { day: '2-digit' }),
}

/**
 * hasAll is true in the fuller layout and then marks the type as well, which otherwise stays
 * unmarked whatever its value.
 */
const sessionColumns = (hasAll: boolean): TableColumn<Konseling>[] => [
  { key: 'masalah', label: 'Ringkasan Kasus', className: 'w-full max-w-0 min-w-44 truncate' },
  { key: 'KasusBK', label: 'Kasus', isExtra: true, ...note, render: (kasus) => kasus?.judul ?? '-' },
  { key: 'tipe', label: 'Tipe', render: (tipe) => <Code isMarked={hasAll} code={tipe} /> },
  {
    key: 'status',
    label: 'Status',
    // With hasAll false, a finished session is marked and a running one isn't. The colour doesn't
    // depend on hasAll: success for SELESAI, warning for another status.
    render: (status) => {
      const isDone = status === 'SELESAI'
      return <Code isMarked={hasAll || isDone} variant={isDone ? 'success' : 'warning'} code={status} />
    },
  },
  { key: 'Petugas', label: 'Konselor/BK', isExtra: true, render: counsellorOf },
]
