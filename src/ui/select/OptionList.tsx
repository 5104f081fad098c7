import clsx from 'clsx'
import { Check } from 'lucide-react'
import { useLayoutEffect, useMemo, useRef, useState } from 'react'

import { Badge } from '@/ui/feedback/Badge'

import { labelText, type SelectOption } from './options'

/** Entries drawn before and from the first one in view. Eight fit into the panel. */
const BEFORE = 12
const FROM = 28

type Props = {
  id: string
  options: SelectOption[]
  value: unknown
  chosen: SelectOption | undefined
  /** Position of the entry that the arrow keys have reached. */
  active: number
  onPick: (option: SelectOption) => void
}

/** The entries, of which only those near the view are drawn: a school has a thousand students. */
export function OptionList({ id, options, value, chosen, active, onPick }: Props) {
  const list = useRef<HTMLDivElement>(null)
  const ruler = useRef<HTMLDivElement>(null)
  const [scrolledTo, setFirst] = useState(0)
  // The list may have become shorter than it was scrolled.
  const first = Math.min(scrolledTo, options.length - 1)
  const [rowHeight, setRowHeight] = useState(36)
  const start = Math.max(0, first - BEFORE)
  const end = Math.min(options.length, first + FROM)
  // The heading of the first drawn entry stays in view, too.
  const heading = start > 0 ? options.slice(0, start).findLast((option) => option.isGroupHeader) : undefined
  const longest = useMemo(
    () => options.map(widthText).reduce((long, next) => (next.length > long.length ? next : long)),
    [options],
  )

  const opensAt = chosen ? options.indexOf(chosen) : -1
  const target = active >= 0 ? active : opensAt
  useLayoutEffect(() => {
    const height = ruler.current!.offsetHeight || 36
    setRowHeight(height)
    if (target < 0) return
    const panel = list.current!
    const top = target * height
    // One row stays free above: a heading may lie there.
    if (top < panel.scrollTop + height) panel.scrollTop = top - height
    else if (top + height > panel.scrollTop + panel.clientHeight) panel.scrollTop = top + height - panel.clientHeight
  }, [target])

  const row = (option: SelectOption, position: number) => (
    <Row
      key={`${option.value}-${position}`}
      id={`${id}-${position}`}
      option={option}
      place={`${position + 1}/${options.length}`}
      isMarked={option.value === value}
      isChosen={option === chosen}
      isActive={position === active}
      onPick={onPick}
    />
  )
  return (
    <div
      ref={list}
      id={id}
      role="listbox"
      className="max-h-75 min-h-0 grow overflow-y-auto overscroll-contain p-1"
      onScroll={(event) => setFirst(Math.floor(event.currentTarget.scrollTop / rowHeight))}
    >
      {/* Gives the panel the width of its longest entry, drawn or not. */}
      <div
        ref={ruler}
        data-text={longest}
        className="invisible -mb-(--spacing-control) h-control pr-6 pl-8 whitespace-nowrap before:content-[attr(data-text)]"
      />
      <div style={{ height: (heading ? start - 1 : start) * rowHeight }} />
      {heading && row(heading, options.indexOf(heading))}
      {options.slice(start, end).map((option, i) => row(option, start + i))}
      <div style={{ height: (options.length - end) * rowHeight }} />
    </div>
  )
}

const widthText = (option: SelectOption) => `${labelText(option)} ${option.rightBadge ?? ''}`

type RowProps = {
  id: string
  option: SelectOption
  place: string
  isMarked: boolean
  isChosen: boolean
  isActive: boolean
  onPick: (option: SelectOption) => void
}

function Row({ id, option, place, isMarked, isChosen, isActive, onPick }: RowProps) {
  if (option.isGroupHeader) {
    return (
      <div
        role="presentation"
        className="sticky -top-1 z-10 flex h-control items-center bg-raised px-2 text-xs font-bold tracking-wide text-muted uppercase"
      >
        <span className="truncate">{labelText(option)}</span>
      </div>
    )
  }
  const [position, size] = place.split('/').map(Number)
  return (
    // The field keeps the focus and hears the keys.
    // oxlint-disable-next-line jsx-a11y/click-events-have-key-events, jsx-a11y/interactive-supports-focus
    <div
      id={id}
      role="option"
      aria-selected={isChosen}
      aria-disabled={option.disabled}
      aria-posinset={position}
      aria-setsize={size}
      className={clsx(
        'flex h-control items-center gap-2 rounded-md px-2 text-base',
        option.disabled ? 'cursor-not-allowed opacity-50' : 'cursor-pointer hover:bg-hover',
        isChosen && 'bg-pick-soft font-medium',
        isActive && 'outline-2 -outline-offset-2 outline-focus',
      )}
      onClick={() => option.disabled || onPick(option)}
    >
      <Content option={option} isMarked={isMarked} />
    </div>
  )
}

const Content = ({ option, isMarked }: { option: SelectOption; isMarked?: boolean }) => (
  <>
    <Check className={clsx('size-4 shrink-0 text-pick-ink', !isMarked && 'invisible')} aria-hidden />
    {option.statusDotClass && (
      <span className={clsx('size-2 shrink-0 rounded-full', option.statusDotClass)} aria-hidden />
    )}
    {/* On a phone the number and class behind a name take a second line. */}
    <span className="min-w-0 grow leading-[1.2] max-lg:line-clamp-2 lg:truncate" title={labelText(option)}>
      {labelText(option)}
    </span>
    {option.rightBadge && <Badge className={option.rightBadgeClass}>{option.rightBadge}</Badge>}
  </>
)
