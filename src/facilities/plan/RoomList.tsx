/*
 * Lists a plan's boxes with a search field, and offers a button for each grade that selects all
 * its boxes. Boxes and selection are read from the editor's store, and clicks go back to the
 * editor. The search narrows the list alone; the grade buttons keep counting all boxes. A click in
 * the list first reaches the entry's own button and then bubbles up to `onPicked`, which the grade
 * buttons do not call.
 */
import clsx from 'clsx'
import { memo, useDeferredValue, useState } from 'react'
import { useStore } from 'zustand'

import { mentions } from '@/core/search'
import { AppInput } from '@/ui/controls/AppInput'

import type { Editor } from './editor'
import { GradeBadge } from './GradeBadge'
import { gradeName, tingkatOf, type DenahNode } from './rules'

type Props = { editor: Editor; onPicked: () => void }

/** The boxes by name, and by grade. */
export function RoomList({ editor, onPicked }: Props) {
  // A drag does not wait for the list.
  const nodes = useDeferredValue(useStore(editor.store, (state) => state.nodes))
  // Not deferred like the boxes, so the marks follow a selection at once.
  const selected = new Set(useStore(editor.store, (state) => state.selection))
  const [search, setSearch] = useState('')
  // A missing label or note joins as an empty text, not as "undefined".
  const found = nodes.filter(({ label_utama, label_sub, catatan }) =>
    mentions(search, [label_utama, label_sub, catatan].join(' ')),
  )
  // Boxes without a grade are dropped before sorting. The comparison is needed because the default
  // order goes by text: 7, 10, 12 would become 10, 12, 7.
  const grades = [...new Set(nodes.map(tingkatOf))].filter((grade) => grade !== null).sort((a, b) => a - b)
  return (
    <>
      <AppInput
        type="search"
        aria-label="Cari ruangan"
        placeholder="Cari ruangan atau kelas..."
        className="shrink-0"
        value={search}
        onChange={({ target }) => setSearch(target.value)}
      />
      <div className="flex flex-wrap gap-2 empty:hidden">
        {grades.map((grade) => {
          const ids = nodes.filter((node) => tingkatOf(node) === grade).map(({ id }) => id)
          // Ids are unique, so equal counts and full membership mean equal sets. With three rooms
          // in the grade and a fourth box also selected, the button is not pressed.
          const isChosen = ids.length === selected.size && ids.every((id) => selected.has(id))
          return (
            <button
              key={grade}
              type="button"
              className="target"
              aria-pressed={isChosen}
              title={`Klik untuk memilih seluruh ${ids.length} ruangan Tingkat ${gradeName(grade)}`}
              onClick={() => editor.select(ids)}
            >
              <GradeBadge
                tingkat={isChosen ? grade : null}
                className="py-1"
              >{`Tk. ${gradeName(grade)} (${ids.length})`}</GradeBadge>
            </button>
          )
        })}
      </div>
      {!found.length && (
        <p className="text-muted">
          {nodes.length ? 'Tidak ada ruangan yang cocok.' : 'Denah ini belum berisi ruangan.'}
        </p>
      )}
      {/* oxlint-disable-next-line jsx-a11y/click-events-have-key-events, jsx-a11y/no-noninteractive-element-interactions -- the clicks are its buttons' */}
      <ul onClick={onPicked}>
        {found.map((node) => (
          <Entry key={node.id} node={node} isSelected={selected.has(node.id)} editor={editor} />
        ))}
      </ul>
    </>
  )
}

/**
 * Skips entries whose props are unchanged, so an edit has to replace a node rather than alter it
 * in place. The flag is passed instead of the set, which is new at each render.
 */
const Entry = memo(function Entry({
  node,
  isSelected,
  editor,
}: {
  node: DenahNode
  isSelected: boolean
  editor: Editor
}) {
  return (
    <li>
      <button
        type="button"
        aria-pressed={isSelected}
        className={clsx('w-full rounded-md px-2 py-1.5 text-left', isSelected ? 'bg-pick-soft' : 'hover:bg-hover')}
        onClick={() => editor.pointOut(node, 0.85)}
      >
        <span className="flex items-center justify-between gap-2 font-semibold">
          {node.label_utama || 'R.XX'} <GradeBadge tingkat={tingkatOf(node)} />
        </span>
        <span className="block truncate text-sm text-muted">{node.label_sub || node.catatan || 'Ruang Akademik'}</span>
      </button>
    </li>
  )
})
