import {
  useEffect,
  useEffectEvent,
  useLayoutEffect,
  useRef,
  useState,
  type ComponentProps,
  type CSSProperties,
  type RefObject,
} from 'react'
import { createPortal, flushSync } from 'react-dom'

import { currentEcosystem, FLOATING, focusable, focusQuietly, useLayer } from '@/ui/dialog/layers'
import { mergeClassNames } from '@/ui/theme/classNames'

const GAP = 4
const MARGIN = 8
/** A long list needs no more to be used; what fits above as a whole goes there. */
const ENOUGH = 240

/** Where a panel stands, seen from its anchor. It must have a constant identity, or change only when the place may. */
export type Place = (anchor: DOMRect, panel: HTMLElement) => CSSProperties

/** Right below its anchor and as wide, or above it where the window ends. */
const beside: Place = (box, panel) => {
  const below = innerHeight - box.bottom - GAP - MARGIN
  const above = box.top - GAP - MARGIN
  const height = panel.scrollHeight
  const isAbove = below < height && above > below && (below < ENOUGH || above >= height)
  const width = Math.max(box.width, panel.offsetWidth)
  return {
    left: Math.max(MARGIN, Math.min(box.left, innerWidth - width - MARGIN)),
    minWidth: box.width,
    maxWidth: innerWidth - 2 * MARGIN,
    maxHeight: isAbove ? above : below,
    ...(isAbove ? { bottom: innerHeight - box.top + GAP } : { top: box.bottom + GAP }),
  }
}

/** Keeps a panel at its place when anything scrolls or a phone's keyboard opens. */
function useFloating(anchor: RefObject<HTMLElement | null>, isOpen: boolean, place = beside) {
  const [style, setStyle] = useState<CSSProperties>({ position: 'fixed', opacity: 0 })
  const panel = useRef<HTMLDivElement>(null)
  useLayoutEffect(() => {
    if (!isOpen) return
    const follow = () => {
      if (!anchor.current || !panel.current) return
      const spot = place(anchor.current.getBoundingClientRect(), panel.current)
      setStyle({ position: 'fixed', zIndex: FLOATING, ...spot })
    }
    follow()
    const growth = new ResizeObserver(follow)
    growth.observe(panel.current!)
    addEventListener('scroll', follow, true)
    addEventListener('resize', follow)
    window.visualViewport?.addEventListener('resize', follow)
    return () => {
      growth.disconnect()
      removeEventListener('scroll', follow, true)
      removeEventListener('resize', follow)
      window.visualViewport?.removeEventListener('resize', follow)
    }
  }, [anchor, isOpen, place])
  return { panel, style }
}

type Props = ComponentProps<'div'> & {
  /** The control that opened the panel. */
  anchor: RefObject<HTMLElement | null>
  onClose: () => void
  place?: Place
}

/**
 * A list or calendar that hangs on its control, above everything else, while it is mounted. Escape, a press
 * elsewhere and a Tab out of it close it.
 */
export function Floating({ anchor, onClose, place, className, style: ownStyle, children, ...rest }: Props) {
  const { panel, style } = useFloating(anchor, true, place)
  useLayer(true, {
    zIndex: FLOATING,
    onEscape: onClose,
    onPress: (target) => {
      if (!panel.current?.contains(target) && !anchor.current?.contains(target)) onClose()
    },
  })
  const isMenu = rest.role === 'menu'
  useTabOrder(anchor, panel, isMenu, onClose)
  const isDialog = rest.role === 'dialog'
  useLayoutEffect(() => {
    const [list, control, opener] = [panel.current, anchor.current, document.activeElement]
    // Filters and small forms are drawn far from their button: without a mouse nobody would get there.
    if (isDialog && !list?.contains(opener)) list?.focus({ preventScroll: true })
    if (isMenu && !list?.contains(opener)) focusable(list)[0]?.focus({ preventScroll: true })
    // The panel goes together with the element that had the focus.
    return () => {
      if (!list?.contains(document.activeElement) || !control) return
      const first = control.tabIndex >= 0 ? control : control.querySelector<HTMLElement>('input, button')
      focusQuietly(control.contains(opener) ? (opener as HTMLElement) : (first ?? control))
    }
  }, [anchor, panel, isDialog, isMenu])
  return createPortal(
    <div
      tabIndex={isDialog ? -1 : undefined}
      {...rest}
      ref={panel}
      data-ecosystem={currentEcosystem()}
      style={{ ...style, ...ownStyle }}
      className={mergeClassNames(
        'overflow-y-auto overscroll-contain rounded-lg bg-raised text-ink shadow-pop outline-none transition-opacity duration-pop',
        className,
      )}
    >
      {children}
    </div>,
    // Inside a dialog, so that Tab and screen readers, which stay in there, reach it.
    anchor.current?.closest('[aria-modal]') ?? document.body,
  )
}

/** A panel is drawn at the end of the page, but Tab finds it right behind its control. A menu is a single stop. */
function useTabOrder(anchor: Props['anchor'], panel: Props['anchor'], isMenu: boolean, onClose: () => void) {
  const follow = useEffectEvent((event: KeyboardEvent) => {
    if (event.key !== 'Tab' || event.defaultPrevented) return
    const from = event.target as HTMLElement
    const stops = focusable(panel.current)
    if (anchor.current?.contains(from)) {
      // A field's own list is worked from within the field.
      if (event.shiftKey || !stops[0] || from.matches('input')) return onClose()
      event.preventDefault()
      return stops[0].focus()
    }
    if (!panel.current?.contains(from)) return
    const direction = event.shiftKey ? Node.DOCUMENT_POSITION_PRECEDING : Node.DOCUMENT_POSITION_FOLLOWING
    if (!isMenu && stops.some((stop) => from.compareDocumentPosition(stop) & direction)) return
    // The focus returns to the control as the panel goes, and the browser moves on from there.
    flushSync(onClose)
    if (event.shiftKey) event.preventDefault()
  })
  useEffect(() => {
    const listener = (event: KeyboardEvent) => follow(event)
    document.addEventListener('keydown', listener)
    return () => document.removeEventListener('keydown', listener)
  }, [])
}
