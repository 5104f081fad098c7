/*
 * Draws one group of subjects as a list that can be rearranged by dragging, by the group selector
 * or by the arrow buttons. It keeps no order of its own: moves and toggles go up through
 * callbacks, and the new order comes back in `subjects`. The id of the dragged subject is held by
 * the parent, because a drag may start in one card and end in another. The card itself remembers
 * just the spot under the pointer.
 */
import clsx from 'clsx'
import { ArrowDown, ArrowUp, Eye, EyeOff, GripVertical } from 'lucide-react'
import { useState, type DragEvent } from 'react'

import { RAPOR_GROUPS, type SubjectGroup } from '@/grades/rules'
import { IconButton } from '@/ui/controls/AppButton'
import { Select } from '@/ui/controls/Select'
import { Badge } from '@/ui/feedback/Badge'

import { GROUP_HEADS, groupLabel, type PlacedSubject } from './rules'

type Props = {
  group: SubjectGroup
  subjects: PlacedSubject[]
  /**
   * Stops rows from being dragged and disables the fieldset, which takes the selector and buttons
   * in it along.
   */
  isLocked: boolean
  /** The subject that is being dragged, from whichever group. */
  dragged?: string
  /**
   * Called with an id when a drag starts, and with nothing when it ends or drops.
   */
  onDrag: (id?: string) => void
  /**
   * Without a place the subject goes to the end of the group. `moveSubject` counts the place after
   * taking the subject out, so moving the first of three down passes 1 and makes it the second.
   */
  onMove: (id: string, group: SubjectGroup, place?: number) => void
  onToggle: (id: string) => void
}

/**
 * Keyed by letter and not by group, so groups that share a letter, such as the two with A, share a
 * colour.
 */
const colours = { A: 'blue', B: 'green', C: 'amber', D: 'purple' } as const
const moves = RAPOR_GROUPS.map((value) => ({ value, label: `Pindah ke Kelompok ${GROUP_HEADS[value].letter}` }))

/** One group of the report card. Whatever dragging does, its selector and buttons do too. */
export function SubjectGroupCard({ group, subjects, isLocked, dragged, onDrag, onMove, onToggle }: Props) {
  const { letter, subtitle } = GROUP_HEADS[group]
  // A number is the row under the pointer, 'area' is the rest of the card, and undefined means
  // that nothing is hovered.
  const [over, setOver] = useState<number | 'area'>()
  // Handlers for a drop spot, spread on the card as well as on its rows. A row passes its index,
  // the card passes 'area'.
  const target = (place: number | 'area') => ({
    onDragOver(event: DragEvent) {
      // Returning before `preventDefault` leaves drags from elsewhere, such as a file, without a
      // mark here.
      if (!dragged) return
      // Browsers allow a drop on an element only if its dragover is cancelled.
      event.preventDefault()
      // Rows lie inside the card, so without this the card's handler would run next and replace
      // the row's mark with 'area'.
      event.stopPropagation()
      setOver(place)
    },
    // This also fires when the pointer passes between child elements. Dragover repeats while the
    // pointer stays, so the mark comes back.
    onDragLeave: () => setOver(undefined),
    onDrop(event: DragEvent) {
      event.preventDefault()
      // If the event went on to the card, the subject would be moved a second time, to the end of
      // the group.
      event.stopPropagation()
      if (dragged) onMove(dragged, group, place === 'area' ? undefined : place)
      setOver(undefined)
      // The move may take the dragged row out of its list, and a removed element cannot be relied
      // on to report its dragend.
      onDrag(undefined)
    },
  })
  return (
    <div
      role="group"
      aria-label={groupLabel(group)}
      {...target('area')}
      className={clsx('border-b', over === 'area' && 'bg-pick-soft outline-2 -outline-offset-2 outline-pick')}
    >
      <header className="flex items-center gap-3 bg-sunken px-gutter py-2 lg:px-3">
        <Badge variant={colours[letter]} className="size-7 shrink-0 justify-center text-base font-bold">
          {letter}
        </Badge>
        <div className="min-w-0 grow">
          <h3 className="text-sm font-bold">{groupLabel(group)}</h3>
          <p className="text-sm text-muted max-sm:hidden">{subtitle}</p>
        </div>
        <span className="shrink-0 text-sm text-muted">{subjects.length} Mata Pelajaran</span>
      </header>
      {!subjects.length && (
        <p className="m-3 rounded-md border border-dashed p-4 text-center text-sm text-muted">
          Belum ada mapel di {groupLabel(group)}. Tarik (drag) mapel ke area ini.
        </p>
      )}
      <ul className="divide-y">
        {subjects.map(({ row, urutan, isShown }, place) => {
          const name = row.Mapel?.nama_mapel ?? '-'
          // Hours that are missing or 0 are shown as 2. The code has '-' to fall back on, while a
          // missing major is filtered out before the facts are joined.
          const facts = [
            row.Mapel?.kode_mapel || '-',
            `${row.jp_per_minggu || 2} JP/minggu`,
            row.Jurusan?.nama || row.Jurusan?.nama_jurusan,
          ]
          // The label adds the subject's name, as in 'Geser ke atas: Matematika', so that the same
          // button in different rows can be told apart by a screen reader.
          const button = (title: string) => ({ small: true, title, label: `${title}: ${name}` })
          return (
            // oxlint-disable-next-line jsx-a11y/no-noninteractive-element-interactions -- its buttons do the same by keyboard
            <li
              key={row.id}
              draggable={!isLocked}
              onDragStart={(event) => {
                // Some browsers start no drag without data. The drop does not read this text; it
                // goes by `dragged`.
                event.dataTransfer.setData('text/plain', name)
                onDrag(row.id)
              }}
              onDragEnd={() => onDrag(undefined)}
              {...target(place)}
              className={clsx(
                'flex flex-wrap items-center gap-x-3 gap-y-1 px-gutter py-1.5 lg:px-3',
                dragged === row.id && 'opacity-40 outline-1 -outline-offset-1 outline-dashed',
                over === place && 'shadow-[inset_0_2px_var(--color-pick)]',
              )}
            >
              {!isLocked && <GripVertical className="size-4 cursor-grab text-faint max-lg:hidden" aria-hidden />}
              <Badge className="w-7 justify-center">{urutan ?? place + 1}</Badge>
              <div className={clsx('min-w-0 flex-[1_1_14rem]', !isShown && 'opacity-50')}>
                <div className="text-base font-medium">{name}</div>
                <div className="text-sm text-muted">{facts.filter(Boolean).join(' · ')}</div>
              </div>
              <fieldset disabled={isLocked} className="ml-auto flex items-center gap-1 touch:gap-2">
                <Select
                  aria-label={`Kelompok ${name}`}
                  className="w-52 max-sm:*:first:pr-7 max-sm:*:first:pl-2 max-sm:*:first:text-sm"
                  options={moves}
                  value={group}
                  onChange={(to) => onMove(row.id, to)}
                />
                <IconButton
                  {...button(
                    isShown
                      ? 'Tampil di Rapor (Klik untuk sembunyikan)'
                      : 'Disembunyikan dari Rapor (Klik untuk aktifkan)',
                  )}
                  icon={isShown ? Eye : EyeOff}
                  onClick={() => onToggle(row.id)}
                />
                <IconButton
                  {...button('Geser ke atas')}
                  icon={ArrowUp}
                  disabled={place === 0}
                  onClick={() => onMove(row.id, group, place - 1)}
                />
                <IconButton
                  {...button('Geser ke bawah')}
                  icon={ArrowDown}
                  disabled={place === subjects.length - 1}
                  onClick={() => onMove(row.id, group, place + 1)}
                />
              </fieldset>
            </li>
          )
        })}
      </ul>
    </div>
  )
}
