/*
 * Supplies the building blocks of a screen where subjects and teachers are picked and matched.
 * Choices holds the search text and draws the items that match it through a render function, for
 * which Choice can serve as the row. Choice keeps no state: it reports a pick or a wish to look
 * closer, and the caller decides what follows. PeekDialog then lists the assignments behind a
 * row's count.
 */
import clsx from 'clsx'
import { Square, SquareCheck } from 'lucide-react'
import { useState, type ReactNode } from 'react'

import { mentions } from '@/core/search'
import { AppButton } from '@/ui/controls/AppButton'
import { AppInput } from '@/ui/controls/AppInput'
import { Modal } from '@/ui/dialog/Modal'

import { scopeName, type GuruMapel } from './rules'

type ChoicesProps<Item> = {
  /** What is chosen from. */
  name: string
  items: Item[]
  /**
   * Gives the text that the search is matched against, which may hold more than the row shows.
   */
  textOf: (item: Item) => string
  /**
   * Called for each match directly inside the ul, so it should return an li with its own key.
   */
  children: (item: Item) => ReactNode
  className?: string
}

/** A list that is searched by typing. */
export function Choices<Item>({ name, items, textOf, children, className }: ChoicesProps<Item>) {
  const [search, setSearch] = useState('')
  // Filtered again at each render, so new items from the parent are searched with the text already
  // typed.
  const found = items.filter((item) => mentions(search, textOf(item)))
  return (
    <div className={clsx('grid min-w-0 content-start gap-2', className)}>
      <AppInput
        type="search"
        aria-label={`Cari ${name}`}
        placeholder={`Cari ${name}...`}
        value={search}
        onChange={({ target }) => setSearch(target.value)}
      />
      <ul className="divide-y overflow-y-auto border-y lg:h-[50vh]">
        {found.map(children)}
        {found.length === 0 && <li className="py-6 text-center text-muted">Tidak ada {name} yang cocok</li>}
      </ul>
    </div>
  )
}

type ChoiceProps = {
  title: string
  text?: string
  /** How many of the other side it is assigned to. */
  count: number
  unit: 'Guru' | 'Mapel'
  /**
   * Decided by the caller; clicking does not change it here.
   */
  isChosen: boolean
  /** Several can be chosen. */
  isTick?: boolean
  /**
   * Blocks only the choosing; the button that opens the assignments still works.
   */
  isDisabled?: boolean
  onChoose: () => void
  onPeek: () => void
}

/** A subject or a teacher, and whether somebody or something is assigned to it. */
export function Choice({ title, text, count, unit, isChosen, isTick, isDisabled, onChoose, onPeek }: ChoiceProps) {
  // Drawn only for isTick. Otherwise the row's background and aria-pressed carry the state.
  const Box = isChosen ? SquareCheck : Square
  // The two buttons are siblings because HTML does not allow a button inside another. With a count
  // of 3 and the unit Guru the row reads "Dipetakan ke 3 Guru" and offers the second button; with
  // 0 it reads "Belum dipetakan ke Guru" and there is nothing to look at.
  return (
    <li
      className={clsx(
        'flex items-center gap-x-2 pr-2',
        isTick && 'max-sm:flex-wrap',
        isChosen ? 'bg-pick-soft' : 'hover:bg-hover',
      )}
    >
      <button
        type="button"
        {...(isTick ? { role: 'checkbox', 'aria-checked': isChosen } : { 'aria-pressed': isChosen })}
        disabled={isDisabled}
        className={clsx(
          'flex min-h-row min-w-0 grow items-center gap-3 px-3 py-2 text-left',
          isTick && 'max-sm:basis-full',
        )}
        onClick={onChoose}
      >
        {isTick && <Box className={clsx('size-5 shrink-0', isChosen ? 'text-pick' : 'text-muted')} aria-hidden />}
        <span className="min-w-0">
          <span className="block font-medium wrap-anywhere">{title}</span>
          <span className="block text-sm text-muted">
            {text}
            <span className={count ? 'text-success-ink' : 'text-warning-ink'}>
              {count ? `Dipetakan ke ${count} ${unit}` : `Belum dipetakan ke ${unit}`}
            </span>
          </span>
        </span>
      </button>
      {count > 0 && (
        <AppButton
          variant="ghost"
          size="sm"
          // Beside a number that cannot be broken there is no room for it on a phone.
          className={clsx(isTick && 'max-sm:mb-1 max-sm:ml-8.5')}
          aria-label={`Lihat ${unit} ${title}`}
          onClick={onPeek}
        >
          Lihat {unit}
        </AppButton>
      )}
    </li>
  )
}

/**
 * nameOf picks the side to show, as the same rows serve a subject and a teacher; undefined is
 * shown as a dash.
 */
export type Peek = { title: string; rows: GuruMapel[]; nameOf: (row: GuruMapel) => string | undefined }

/** The teachers of a subject, or the subjects of a teacher. */
export const PeekDialog = ({ title, rows, nameOf, onClose }: Peek & { onClose: () => void }) => (
  <Modal title={title} size="md" onClose={onClose}>
    <ul className="divide-y">
      {rows.map((row) => (
        <li key={row.id} className="flex justify-between gap-4 py-2">
          <span>{nameOf(row) ?? '-'}</span>
          <span className="shrink-0 text-muted">{scopeName(row)}</span>
        </li>
      ))}
    </ul>
  </Modal>
)
