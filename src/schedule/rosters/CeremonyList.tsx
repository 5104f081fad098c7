/*
 * Lists the ceremonies of a roster as a table, with a card for each entry where cards are shown,
 * and deletes them singly or in bulk. The roster passed in supplies the query and the mutations;
 * editing is left to the parent through `onEdit`. That one prop also decides whether rows can be
 * ticked and whether their controls appear. Each entry gets a `name` that labels its controls, and
 * table and card share the small components below for coach and status.
 */
import { Pencil, Trash2 } from 'lucide-react'
import { useState, type ReactNode } from 'react'

import { formatTanggal, formatTenantDateTime } from '@/core/dates'
import { AppButton } from '@/ui/controls/AppButton'
import { RowActions } from '@/ui/data/RowActions'
import { Table, type TableColumn } from '@/ui/data/Table'
import { UnfoldingCard } from '@/ui/data/UnfoldingCard'
import { useConfirm } from '@/ui/dialog/Confirm'
import { useRowAction } from '@/ui/dialog/useRowAction'
import { Badge } from '@/ui/feedback/Badge'

import { ceremonyStatusOf, type PembinaUpacara } from './ceremonies'
import type { CeremonyRoster } from './writes'

type Props = {
  roster: CeremonyRoster
  /** Who may not edit may not delete either. */
  onEdit: false | ((entry: PembinaUpacara) => void)
  /**
   * This and the two toolbar slots are not used here: they go to the table unchanged as `frame`.
   */
  emptyMessage: ReactNode
  toolbarLeft: ReactNode
  toolbarRight: ReactNode
}

/** `name` is what a row's controls call it. */
type Row = PembinaUpacara & { name: string }

const dateOf = ({ tanggal }: PembinaUpacara) => formatTanggal(tanggal, { day: 'numeric' })
/**
 * The date parts are set to `undefined` so that the weekday alone is asked for.
 */
const weekdayOf = ({ tanggal }: PembinaUpacara) =>
  formatTenantDateTime(tanggal, { weekday: 'long', day: undefined, month: undefined, year: undefined })

export function CeremonyList({ roster, onEdit, ...frame }: Props) {
  const { query, deleteMutation, bulkDeleteMutation } = roster
  // Stays `undefined` until data has arrived, so the table can tell loading from an empty roster.
  const rows = query.data?.map((entry): Row => ({ ...entry, name: `jadwal ${dateOf(entry)}` }))
  // Holds the raw ticks, which may include ids that are no longer listed. Use `selected` for
  // whatever is shown or deleted.
  const [ticked, tick] = useState<string[]>([])
  // What another period or date range has taken out of sight is not deleted with the rest.
  const selected = ticked.filter((id) => rows?.some((row) => row.id === id))
  const confirm = useConfirm()
  // The text is built from the entry at the time of the click, with "Guru" in place of a coach
  // whose name is not known.
  const remove = useRowAction(deleteMutation, (entry: PembinaUpacara) => ({
    title: 'Hapus Jadwal Upacara?',
    description: `Jadwal upacara ${dateOf(entry)} dengan pembina ${entry.GuruUtama?.nama_guru || 'Guru'} akan dihapus.`,
    confirmText: 'Ya, Hapus',
    style: 'danger',
  }))

  // `selected` is the one from the render in which the button was pressed, so the count in the
  // question and the ids deleted afterwards agree, even if the list changes while the dialog is
  // open.
  async function removeSelected() {
    const isAgreed = await confirm({
      title: `Hapus ${selected.length} Jadwal Upacara?`,
      description: 'Jadwal yang dipilih akan dihapus. Tindakan ini tidak dapat dibatalkan.',
      confirmText: 'Ya, Hapus',
      style: 'danger',
    })
    // The ticks need no reset: once the deleted ids are gone from the rows, the filter above drops
    // them from `selected`.
    if (isAgreed) bulkDeleteMutation.mutate(selected)
  }

  // Without `onEdit` the selection handler is `undefined`, `actions` is `false` and the card has
  // no buttons, which leaves a list for reading.
  return (
    <Table
      {...frame}
      name="Jadwal"
      data={{ ...query, data: rows }}
      columns={columns}
      card={(entry) => (
        <EntryCard entry={entry}>
          {onEdit && (
            <div className="flex gap-2">
              <AppButton variant="outline" size="sm" aria-label={`Edit ${entry.name}`} onClick={() => onEdit(entry)}>
                Edit
              </AppButton>
              <AppButton
                variant="remove"
                size="sm"
                aria-label={`Hapus ${entry.name}`}
                onClick={() => remove.run(entry)}
              >
                Hapus
              </AppButton>
            </div>
          )}
        </EntryCard>
      )}
      selectedRowKeys={selected}
      onSelectedRowKeysChange={onEdit ? tick : undefined}
      bulkActions={
        <AppButton
          variant="remove"
          size="sm"
          isLoading={bulkDeleteMutation.isPending}
          onClick={() => void removeSelected()}
        >
          <Trash2 aria-hidden /> Hapus Terpilih
        </AppButton>
      }
      actions={
        onEdit &&
        ((entry) => (
          <RowActions
            name={entry.name}
            actions={[
              { label: 'Edit', icon: Pencil, isOnCard: true, onClick: () => onEdit(entry) },
              { label: 'Hapus', icon: Trash2, isDanger: true, isOnCard: true, onClick: () => remove.run(entry) },
            ]}
          />
        ))
      }
    />
  )
}

/**
 * Gives the full name as a tooltip, since the cell cuts off a long one. The NIP is added if there
 * is one; without a coach there is no tooltip.
 */
const coachTitle = (coach: PembinaUpacara['GuruUtama']) =>
  coach ? `${coach.nama_guru}${coach.nip ? ` • NIP: ${coach.nip}` : ''}` : undefined

/**
 * Kept outside the component so that the array is the same in each render. The cells may use `Day`
 * and `Status` although these are defined further down, because the render functions run after the
 * module has loaded.
 */
const columns: TableColumn<Row>[] = [
  { key: 'name', label: 'Tanggal', className: 'w-px', render: (_, entry) => <Day entry={entry} /> },
  {
    key: 'GuruUtama',
    label: 'Pembina Upacara',
    // The substitute's name stands outside the truncated part and does not shrink, so a long coach
    // name cannot push it out of view.
    render: (coach, entry) => (
      <div className="flex max-w-80 items-baseline gap-2" title={coachTitle(coach)}>
        <span className="truncate">
          <Coach entry={entry} />
        </span>
        {entry.guru_pengganti_id && (
          <span className="shrink-0 text-sm text-warning-ink">Digantikan: {entry.GuruPengganti?.nama_guru || '-'}</span>
        )}
      </div>
    ),
  },
  { key: 'KelasPetugas', label: 'Rombel Petugas', render: (kelas) => kelas?.nama_kelas || '-' },
  {
    key: 'tema_amanat',
    label: 'Tema Amanat',
    className: 'w-full max-w-0 min-w-32 truncate',
    render: (theme) => theme || '-',
  },
  {
    key: 'status',
    label: 'Status',
    // Planned and finished ceremonies show plain muted text, so that a badge marks the exceptions.
    render: (status) =>
      isUsual(status) ? (
        <span className="text-sm text-muted">{ceremonyStatusOf(status).label}</span>
      ) : (
        <Status status={status} />
      ),
  },
]

const Day = ({ entry }: { entry: PembinaUpacara }) => (
  <>
    {dateOf(entry)} <span className="text-sm font-normal text-muted">{weekdayOf(entry)}</span>
  </>
)

/**
 * A coach is struck through as soon as the entry has a substitute's id, whatever its status says.
 */
function Coach({ entry }: { entry: PembinaUpacara }) {
  const name = entry.GuruUtama?.nama_guru || '-'
  return entry.guru_pengganti_id ? <s className="text-muted">{name}</s> : <span className="font-medium">{name}</span>
}

function Status({ status }: { status: string }) {
  const { label, colour } = ceremonyStatusOf(status)
  return <Badge variant={colour}>{label}</Badge>
}

/** What takes place as planned needs no badge. */
const isUsual = (status: string) => ['TERJADWAL', 'SELESAI'].includes(ceremonyStatusOf(status).value)

/**
 * The folded line names who actually leads: the substitute if there is one, else the coach.
 * Missing parts are filtered out before joining, so an entry with a class but no known teacher
 * reads "X AKL 1" without a stray dot.
 */
const EntryCard = ({ entry, children }: { entry: PembinaUpacara; children: ReactNode }) => (
  <UnfoldingCard
    title={dateOf(entry)}
    badge={!isUsual(entry.status) && <Status status={entry.status} />}
    line={[(entry.guru_pengganti_id ? entry.GuruPengganti : entry.GuruUtama)?.nama_guru, entry.KelasPetugas?.nama_kelas]
      .filter(Boolean)
      .join(' · ')}
  >
    <p>
      <span className="text-muted">Pembina:</span> <Coach entry={entry} />
      {entry.guru_pengganti_id && ` (Ganti: ${entry.GuruPengganti?.nama_guru || '-'})`}
    </p>
    <p>
      <span className="text-muted">Petugas Rombel:</span> {entry.KelasPetugas?.nama_kelas || '-'}
    </p>
    {entry.tema_amanat && <p className="text-muted italic">"{entry.tema_amanat}"</p>}
    {children}
  </UnfoldingCard>
)
