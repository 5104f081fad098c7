/*
 * Shows events as rows and lets those who manage the calendar edit, delete or tick them. The ticks
 * are kept in EventList and handed to the rows; as soon as a shown event is ticked, a bar appears
 * that deletes all the ticked ones on view. One event is deleted through a row action, several
 * through the bar's own confirmation.
 */
import clsx from 'clsx'
import { CalendarDays, Pencil, Plus, Trash2 } from 'lucide-react'
import { useState } from 'react'

import { formatTanggal } from '@/core/dates'
import { AppButton, IconButton } from '@/ui/controls/AppButton'
import { Checkbox } from '@/ui/controls/Checkbox'
import { useConfirm } from '@/ui/dialog/Confirm'
import { useRowAction } from '@/ui/dialog/useRowAction'
import { Badge } from '@/ui/feedback/Badge'
import { Notice } from '@/ui/feedback/Feedback'

import { kindOf, type CalendarEvent } from './rules'
import { useDeleteEvent, useDeleteEvents } from './writes'

type Props = {
  /** What the list shows: `Juli 2026`. */
  title: string
  /**
   * Rows appear in the order given here; the list does not sort them.
   */
  events: CalendarEvent[]
  canManage: boolean
  onEdit: (event: CalendarEvent) => void
  onAdd: () => void
}

/** Events by date. Those who keep the calendar change them here, or delete many at once. */
export function EventList({ title, events, canManage, onEdit, onAdd }: Props) {
  // Holds ids and outlasts a change of the events shown: after a look at another month, the ticks
  // are still there on return. This is why `chosen` below is narrowed to what is on view.
  const [selected, select] = useState<ReadonlySet<string>>(new Set())
  const remove = useRowAction(useDeleteEvent(), ({ judul }) => ({
    title: 'Hapus Event',
    description: `Event "${judul}" akan dihapus dari kalender. Tindakan ini tidak dapat dibatalkan.`,
    confirmText: 'Hapus Event',
    progressLabel: 'Menghapus event...',
  }))
  // Builds a new set each time, because React would take the same set, changed in place, for no
  // change. Starting from the old state lets quick clicks in a row all count.
  const toggle = (id: string) =>
    select((old) => new Set(old.has(id) ? [...old].filter((one) => one !== id) : [...old, id]))
  // What is no longer shown is not deleted unseen.
  const chosen = events.filter(({ id }) => selected.has(id)).map(({ id }) => id)

  // Returns only after all hooks have run. The ticks stay in state even though neither rows nor
  // bar are drawn.
  if (!events.length) {
    return (
      <Notice icon={CalendarDays} title={`Belum ada event pada ${title}`}>
        {canManage && (
          <AppButton variant="outline" onClick={onAdd}>
            <Plus aria-hidden /> Tambah Event
          </AppButton>
        )}
      </Notice>
    )
  }
  // Clearing empties the whole set, including ticks on events that are not on view at the moment.
  return (
    <>
      {chosen.length > 0 && <Selection ids={chosen} onClear={() => select(new Set())} />}
      <ul className="divide-y">
        {events.map((event) => (
          <EventRow
            key={event.id}
            event={event}
            canManage={canManage}
            isSelected={selected.has(event.id)}
            onToggle={toggle}
            onEdit={onEdit}
            onDelete={remove.run}
          />
        ))}
      </ul>
    </>
  )
}

type RowProps = {
  event: CalendarEvent
  canManage: boolean
  isSelected: boolean
  onToggle: (id: string) => void
  onEdit: (event: CalendarEvent) => void
  onDelete: (event: CalendarEvent) => void
}

function EventRow({ event, canManage, isSelected, onToggle, onEdit, onDelete }: RowProps) {
  const { id, judul, jenis, tanggal_mulai, tanggal_selesai, keterangan } = event
  const kind = kindOf(jenis)
  // The start is written without its year, because the end beside it carries one. For an event
  // that crosses New Year, the year shown is that of the end.
  return (
    <li className={clsx('flex items-start gap-3 px-gutter py-2.5 lg:px-4', isSelected && 'bg-pick-soft')}>
      {canManage && (
        <Checkbox
          className="mt-0.5"
          aria-label={`Pilih event ${judul}`}
          checked={isSelected}
          onCheckedChange={() => onToggle(id)}
        />
      )}
      <span className={clsx('mt-1.5 size-2 shrink-0 rounded-full', kind.dot)} aria-hidden />
      <div className="min-w-0 grow">
        <div className="flex flex-wrap items-center gap-x-2 gap-y-0.5 text-base">
          <span className="font-semibold wrap-anywhere">{judul}</span>
          <Badge className={kind.badge}>{kind.label}</Badge>
        </div>
        <div className="flex items-center gap-1.5 text-sm text-muted">
          <CalendarDays className="size-3.5" aria-hidden />
          {formatTanggal(tanggal_mulai, { year: undefined })} — {formatTanggal(tanggal_selesai)}
        </div>
        {keterangan && <p className="line-clamp-2 text-sm text-muted italic">{keterangan}</p>}
      </div>
      {canManage && (
        <div className="flex shrink-0 gap-0.5 touch:gap-2">
          <IconButton small label={`Ubah ${judul}`} title="Edit event" icon={Pencil} onClick={() => onEdit(event)} />
          <IconButton
            small
            variant="remove"
            label={`Hapus ${judul}`}
            title="Hapus event"
            icon={Trash2}
            onClick={() => onDelete(event)}
          />
        </div>
      )}
    </li>
  )
}

function Selection({ ids, onClear }: { ids: string[]; onClear: () => void }) {
  const confirm = useConfirm()
  const remove = useDeleteEvents()
  // `ids` are those of the render in which the button was pressed. The dialog's count and the
  // deletion therefore agree, even if the list changes while the question is open.
  async function run() {
    const isAgreed = await confirm({
      title: `Hapus ${ids.length} Event`,
      description: `${ids.length} event yang dipilih akan dihapus dari kalender. Tindakan ini tidak dapat dibatalkan.`,
      confirmText: 'Hapus Event',
      withProgress: true,
      progressLabel: 'Menghapus event...',
    })
    if (!isAgreed) return
    // Waits for the deletion through mutateAsync, as plain `mutate` returns no promise. The empty
    // handler swallows a failure so that the line below still runs and ends the loading state. In
    // that case the ticks are kept, and the deletion can be tried again.
    await remove.mutateAsync(ids).then(onClear, () => {}) // a toast has told why
    confirm.setLoading(false)
  }
  // The status role lets screen readers announce the count as it changes.
  return (
    <div
      role="status"
      className="flex min-h-11 flex-wrap items-center gap-x-3 border-b border-pick-line bg-pick-soft px-gutter py-1 text-base font-semibold text-pick-ink lg:px-4"
    >
      {ids.length} event dipilih
      <AppButton variant="remove" size="sm" onClick={() => void run()}>
        <Trash2 aria-hidden /> Hapus
      </AppButton>
      <AppButton variant="ghost" size="sm" className="ml-auto text-pick-ink" onClick={onClear}>
        Batalkan pilihan
      </AppButton>
    </div>
  )
}
