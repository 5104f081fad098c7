/*
 * Shows a bubble beside its children while the pointer is over them or the keyboard focus is in
 * them. The one state is `place`: set, it holds the position and means open; undefined means
 * closed. `show` measures the anchor and fills it, on entering and again on scroll or resize, and
 * `hide` empties it. The bubble is drawn into the body at window coordinates, so no container
 * clips it.
 */
import {
  cloneElement,
  isValidElement,
  useCallback,
  useEffect,
  useId,
  useRef,
  useState,
  type CSSProperties,
  type ReactElement,
  type ReactNode,
} from 'react'
import { createPortal } from 'react-dom'

import { FLOATING } from '@/ui/dialog/layers'
import { mergeClassNames } from '@/ui/theme/classNames'

type Placement = 'top' | 'bottom' | 'left' | 'right'

/** Less than this above or below, and the bubble opens on the other side. */
const ROOM = 140
/**
 * The distance between anchor and bubble, in pixels.
 */
const GAP = 8
/** Half of the widest bubble. */
const HALF = 160

/** Where a bubble stands: a point beside its anchor, and how it is shifted by its own size. */
export function placeTooltip(wanted: Placement, anchor: DOMRect, width = innerWidth, height = innerHeight) {
  // Only the wished side is measured. With too little room on both, the bubble still goes to the
  // opposite one. Left and right never flip.
  const isCramped = { top: anchor.top < ROOM, bottom: height - anchor.bottom < ROOM, left: false, right: false }
  const opposite = { top: 'bottom', bottom: 'top', left: 'left', right: 'right' } as const
  const placement = isCramped[wanted] ? opposite[wanted] : wanted
  const centre = anchor.left + anchor.width / 2
  const middle = anchor.top + anchor.height / 2
  // The shift is in percent of the bubble's own size, so that size need not be measured: `-50%,
  // -100%` centres it and puts its lower edge on the point.
  const points = {
    top: { x: centre, y: anchor.top - GAP, shift: '-50%, -100%' },
    bottom: { x: centre, y: anchor.bottom + GAP, shift: '-50%, 0' },
    left: { x: anchor.left - GAP, y: middle, shift: '-100%, -50%' },
    right: { x: anchor.right + GAP, y: middle, shift: '0, -50%' },
  }
  const { x, y, shift } = points[placement]
  // At a width of 1366 the point stays within 160 and 1206, so a centred bubble of full width does
  // not leave the window. An anchor centred at 20 gets 160.
  return { left: Math.min(Math.max(x, HALF), width - HALF), top: y, transform: `translate(${shift})` }
}

type Props = {
  content: ReactNode
  /**
   * Wins over `side` where both are given; with neither, the bubble opens on top.
   */
  placement?: Placement
  /** Another name for `placement`. */
  side?: Placement
  className?: string
  style?: CSSProperties
  children: ReactNode
}

/** Says more about what the pointer or the focus is on. */
export function Tooltip({ content, side = 'top', placement = side, className, style, children }: Props) {
  const anchor = useRef<HTMLSpanElement>(null)
  const [place, setPlace] = useState<CSSProperties>()
  // Without content nothing opens, even though `place` is set.
  const isShown = !!place && !!content
  const id = useId()

  const show = useCallback(
    () => anchor.current && setPlace(placeTooltip(placement, anchor.current.getBoundingClientRect())),
    [placement],
  )
  const hide = () => setPlace(undefined)

  // Listens only while the bubble is open. Scroll events do not bubble, so capturing is what lets
  // the window hear a scrolled list inside the page. Escape is captured too, and is not stopped,
  // so other listeners still get it.
  useEffect(() => {
    if (!isShown) return
    const hideOnEscape = (event: KeyboardEvent) => event.key === 'Escape' && hide()
    addEventListener('scroll', show, true)
    addEventListener('resize', show)
    addEventListener('keydown', hideOnEscape, true)
    return () => {
      removeEventListener('scroll', show, true)
      removeEventListener('resize', show)
      removeEventListener('keydown', hideOnEscape, true)
    }
  }, [isShown, show])

  // The description is set only while the element with that id exists. Children that are no single
  // element, such as plain text, are drawn as they are and get none.
  return (
    <span
      ref={anchor}
      className={mergeClassNames('inline-flex', className)}
      style={style}
      onPointerEnter={show}
      onPointerLeave={hide}
      // A tap moves the focus, too, and would leave the bubble standing.
      onFocus={(event) => event.target.matches(':focus-visible') && show()}
      onBlur={hide}
    >
      {isShown && isValidElement(children)
        ? cloneElement(children as ReactElement<{ 'aria-describedby'?: string }>, { 'aria-describedby': id })
        : children}
      {isShown &&
        createPortal(
          <div
            id={id}
            role="tooltip"
            className="pointer-events-none fixed w-max max-w-80 rounded-md bg-ink px-2.5 py-1.5 text-sm text-surface transition-[opacity,scale] duration-150 starting:scale-95 starting:opacity-0"
            style={{ ...place, zIndex: FLOATING }}
          >
            {content}
          </div>,
          document.body,
        )}
    </span>
  )
}
