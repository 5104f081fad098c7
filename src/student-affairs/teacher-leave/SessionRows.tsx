/*
 * Draws the waiting lessons as cards, as compact lines or as a table, all from the same prepared
 * rows. The layouts differ in arrangement but share Excuse for the absence and Buttons for the two
 * actions, so a reminder works alike in each. Sending a reminder is done here, while a change of
 * status is handed to the row's own callback.
 */
import type { KbmSessionView } from '@/attendance/lesson/rules'
import { AppButton } from '@/ui/controls/AppButton'
import { Table, type TableColumn } from '@/ui/data/Table'
import { Badge } from '@/ui/feedback/Badge'

import { isExcuse, type monitorRowOf, type recentReminderOf } from './rules'
import { useRemindTeacher } from './writes'

/**
 * The type follows what the helpers in rules return, so a field added there is available here
 * without a second declaration. A row whose last reminder is not recent has no reminder value, and
 * the button lock rests on that.
 */
type Row = ReturnType<typeof monitorRowOf> & {
  id: string
  view: KbmSessionView
  reminder: ReturnType<typeof recentReminderOf>
  onChangeStatus: () => void
}

type Props = { rows: Row[] }

/**
 * Ready outranks overdue: a lesson that is both shows the ready badge alone. The missing-phone
 * line is a warning and does not disable the reminder button.
 */
export const SessionCards = ({ rows }: Props) => (
  <ul className="-mr-px -mb-px grid sm:grid-cols-2 xl:grid-cols-3">
    {rows.map((row) => (
      <li key={row.id} className="flex flex-col gap-0.5 border-r border-b px-gutter py-3 text-sm lg:px-3">
        <p className="flex items-center justify-between gap-2 text-base font-semibold">
          {row.kelas}
          {row.view.isReadyToOpen ? <Ready /> : row.view.isOverdue && <Badge variant="danger">TERLEWAT</Badge>}
        </p>
        <p className="text-muted">
          {row.time} • {row.mapel}
        </p>
        <p className="font-medium">{row.guru}</p>
        {!row.hasPhone && <p className="text-muted">⚠️ No. HP Belum Terdaftar</p>}
        <Notes row={row} />
        <div className="mt-auto pt-1.5">
          <Buttons row={row} hint="Kirim pesan peringatan WA ke guru via Gateway" />
        </div>
      </li>
    ))}
  </ul>
)

/**
 * The compact form passes no hint to its buttons, so they carry no tooltip.
 */
export const SessionLines = ({ rows }: Props) => (
  <ul className="divide-y">
    {rows.map((row) => (
      <li key={row.id} className="flex flex-wrap items-center gap-2 px-gutter py-2 text-sm lg:px-3">
        <div className="min-w-0 grow basis-64">
          <p>
            <span className="text-base font-semibold">{row.kelas}</span> {row.time} • {row.mapel}
          </p>
          <p className="text-muted">
            👨‍🏫 {row.guru}
            {row.hasPhone ? ' • 📱 WA' : ' • ⚠️ Belum ada No HP'}
          </p>
          <Notes row={row} />
        </div>
        <Buttons row={row} />
      </li>
    ))}
  </ul>
)

export const SessionTable = ({ rows }: Props) => (
  <Table
    data={rows}
    columns={columns}
    actions={(row) => <Buttons row={row} hint="Kirim pesan peringatan WA via Gateway" />}
  />
)

/**
 * Declared after SessionTable but read when that renders, by which time the module has finished
 * loading. A render function gets the cell's value first and the whole row second.
 */
const columns: TableColumn<Row>[] = [
  {
    key: 'time',
    label: 'Jam',
    className: 'py-1.5',
    render: (time) => (
      <>
        <p>{time}</p>
        <Ready />
      </>
    ),
  },
  { key: 'kelas', label: 'Kelas' },
  { key: 'mapel', label: 'Mata Pelajaran', className: 'whitespace-normal' },
  {
    key: 'guru',
    label: 'Guru',
    className: 'py-1.5 whitespace-normal',
    // The phone state and the absence stand under the name, since they have no columns of their
    // own.
    render: (guru, { hasPhone, view }) => (
      <>
        {guru}
        <p className="text-sm text-muted">{hasPhone ? '📱 WA Tersedia' : '⚠️ No. HP Belum Ada'}</p>
        <Excuse view={view} />
      </>
    ),
  },
  {
    key: 'reminder',
    label: 'Pengingat',
    className: 'text-sm text-muted',
    // A reminder by Piket four minutes ago reads "Piket (4m lalu)". Once it is no longer recent
    // the cell returns to "Belum diingatkan", even though one was sent earlier.
    render: (reminder) => (reminder ? `${reminder.by} (${reminder.minutes}m lalu)` : 'Belum diingatkan'),
  },
]

const Ready = () => <Badge variant="warning">● SIAP DIMULAI</Badge>

/** Why the teacher is away, and who comes instead: also where he has handed his lesson over. */
function Excuse({ view }: { view: KbmSessionView }) {
  const { guru_status, guru_pengganti_nama: standIn } = view
  // Either fact is enough to draw the line. An excuse without a substitute says that none is found
  // yet; a substitute without an excuse is named with no badge; with neither, nothing is drawn.
  if (!isExcuse(guru_status) && !standIn) return null
  return (
    <p className="text-sm">
      {isExcuse(guru_status) && <Badge variant="info">{guru_status}</Badge>}{' '}
      {standIn ? `Pengganti: ${standIn}` : 'Belum ada pengganti'}
    </p>
  )
}

/**
 * Used by the cards and lines. The table places the same two facts in its teacher and reminder
 * columns instead.
 */
const Notes = ({ row: { view, reminder } }: { row: Row }) => (
  <>
    <Excuse view={view} />
    {reminder && (
      <p className="text-success-ink">
        Diingatkan ({reminder.by} • {reminder.minutes}m lalu)
      </p>
    )}
  </>
)

/** Without a `hint`, neither button has one. */
function Buttons({ row: { id, reminder, onChangeStatus }, hint }: { row: Row; hint?: string }) {
  // Each row holds its own mutation, so the spinner appears on the pressed button and leaves the
  // other rows usable. The lasting lock comes from the reminder in the row's data, so it also
  // holds for reminders sent by a colleague.
  const remind = useRemindTeacher()
  return (
    <div className="flex gap-2">
      <AppButton
        size="sm"
        variant="outline"
        title={hint && (reminder ? `Sudah diingatkan oleh ${reminder.by}` : hint)}
        disabled={!!reminder}
        isLoading={remind.isPending}
        onClick={() => remind.mutate({ id, method: 'GATEWAY' })}
      >
        {reminder ? 'Terkirim ✓' : 'Kirim WA'}
      </AppButton>
      <AppButton
        size="sm"
        variant="outline"
        title={hint && 'Tentukan status izin/sakit/penugasan dan guru inval'}
        onClick={onChangeStatus}
      >
        Ubah Status
      </AppButton>
    </div>
  )
}
