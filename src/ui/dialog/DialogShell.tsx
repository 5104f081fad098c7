import {
  memo,
  useEffect,
  useEffectEvent,
  useLayoutEffect,
  useRef,
  useState,
  type ReactNode,
  type RefObject,
} from 'react'
import { createPortal } from 'react-dom'

import { leaveAttempts } from '@/core/attempts'
import { isSecondPress } from '@/ui/controls/secondPress'
import { mergeClassNames } from '@/ui/theme/classNames'

import { above, currentEcosystem, focusable, focusQuietly, useLayer } from './layers'
import { TabGuard } from './TabGuard'

const places = {
  center: 'items-center',
  top: 'items-start',
  bottom: 'items-end',
  /** Drawers fill the height of their edge. */
  left: 'items-stretch justify-start p-0 sm:p-0',
  right: 'items-stretch justify-end p-0 sm:p-0',
}

const down = 'group-data-closing/dialog:translate-y-5 starting:translate-y-5'
const drawer = 'max-h-none rounded-none sm:max-h-none group-data-closing/dialog:scale-100 starting:scale-100'
const movements: Record<keyof typeof places, string> = {
  center: down,
  top: 'group-data-closing/dialog:-translate-y-5 starting:-translate-y-5',
  bottom: down,
  left: `${drawer} group-data-closing/dialog:-translate-x-full starting:-translate-x-full`,
  right: `${drawer} group-data-closing/dialog:translate-x-full starting:translate-x-full`,
}

export type ShellProps = {
  isOpen?: boolean
  onClose: () => void
  zIndex?: number
  placement?: keyof typeof places
  /** Neither Escape nor the backdrop closes it. */
  disableClose?: boolean
  /** Stands where it is written, does not answer to Escape and lets the page scroll. */
  isPlain?: boolean
  role?: 'dialog' | 'alertdialog'
  /** Ids of the elements that name and describe it. */
  labelledBy?: string
  describedBy?: string
  label?: string
  /** Width and whatever else is special about the panel. */
  className?: string
  children: ReactNode
}

/** What every dialog stands on: backdrop, panel, focus, and the rules for closing. */
export function DialogShell({ isOpen = true, ...shell }: ShellProps) {
  const [isShown, show] = useState(isOpen)
  if (isOpen && !isShown) show(true)
  return isShown ? <Shown {...shell} isClosing={!isOpen} onClosed={() => show(false)} /> : null
}

type ShownProps = Omit<ShellProps, 'isOpen'> & { isClosing: boolean; onClosed: () => void }

function Shown(props: ShownProps) {
  const { zIndex = 50, placement = 'center', disableClose, isPlain, role = 'dialog', onClose, isClosing } = props
  const layer = useRef<HTMLDivElement>(null)
  const panel = useRef<HTMLDivElement>(null)
  const pressedBackdrop = useRef(false)
  const [level] = useState(() => above(zIndex))
  const wasTopmost = useLayer(!isClosing, {
    zIndex: level,
    onEscape: () => disableClose || isPlain || onClose(),
  })
  useFocus(panel, !isClosing)
  useScrollLock(!isClosing && !isPlain)

  useEffect(() => (role === 'dialog' && !isClosing ? leaveAttempts : undefined), [role, isClosing])

  const remove = useEffectEvent(props.onClosed)
  useLayoutEffect(() => {
    if (!isClosing) return
    let isCurrent = true
    const movements = [layer, panel].flatMap(({ current }) => current?.getAnimations?.() ?? [])
    if (movements.length === 0) return remove()
    void Promise.allSettled(movements.map(({ finished }) => finished)).then(() => isCurrent && remove())
    return () => void (isCurrent = false)
  }, [isClosing])

  const dialog = (
    // Events rise through React's tree, too: a click in here is none on the card that opened the dialog, a form in
    // here does not submit the one around it.
    <div
      ref={layer}
      role="presentation"
      data-ecosystem={currentEcosystem()}
      data-closing={isClosing || undefined}
      style={{ zIndex: level }}
      className={mergeClassNames(
        'group/dialog fixed inset-0 flex justify-center overflow-y-auto overscroll-contain bg-backdrop p-2 transition-opacity duration-dialog data-closing:pointer-events-none data-closing:opacity-0 sm:p-4 starting:opacity-0',
        'print:static print:block print:overflow-visible print:bg-transparent print:p-0',
        places[placement],
      )}
      onPointerDown={(event) => {
        event.stopPropagation()
        pressedBackdrop.current = event.target === event.currentTarget && wasTopmost()
      }}
      onClick={(event) => {
        event.stopPropagation()
        // A press that began in the panel, as when text is selected, ends here as a click, too. So does the second half
        // of a double click whose first has opened the dialog, or made it smaller.
        const isMeant = pressedBackdrop.current && event.target === event.currentTarget && !isSecondPress(event)
        if (isMeant && !disableClose) onClose()
        pressedBackdrop.current = false
      }}
      onSubmit={(event) => event.stopPropagation()}
    >
      <TabGuard panel={panel} />
      <div
        ref={panel}
        role={role}
        aria-modal
        aria-label={props.label}
        aria-labelledby={props.labelledBy}
        aria-describedby={props.describedBy}
        tabIndex={-1}
        className={mergeClassNames(
          'relative flex max-h-[96dvh] w-full flex-col overflow-hidden rounded-xl bg-raised text-ink [--ground:var(--color-raised)] shadow-dialog outline-none sm:max-h-[92dvh]',
          'transition duration-dialog group-data-closing/dialog:scale-95 starting:scale-95',
          movements[placement],
          'print:max-h-none print:max-w-none print:overflow-visible print:rounded-none print:shadow-none',
          props.className,
        )}
      >
        <Still isFrozen={isClosing}>{props.children}</Still>
      </div>
      <TabGuard panel={panel} isEnd />
    </div>
  )
  return isPlain ? dialog : createPortal(dialog, document.body)
}

/** While a dialog fades out, its owner has often cleared the record already: what was there stays. */
const Still = memo(
  ({ children }: { isFrozen: boolean; children: ReactNode }) => children,
  (_, next) => next.isFrozen,
)

/** The control of the page from which dialogs were last opened, and what stands around it. */
let origin: HTMLElement[] = []

const ancestry = (element: Element | null): HTMLElement[] =>
  element instanceof HTMLElement && element.id !== 'root' ? [element, ...ancestry(element.parentElement)] : []

/** Enters the dialog at its first field, which may still have to be loaded, and returns to the opener, or beside it if it is gone. */
function useFocus(panel: RefObject<HTMLElement | null>, isOpen: boolean) {
  const [opener] = useState(() => {
    const { activeElement } = document
    if (activeElement?.matches(':not(body, [aria-modal], [aria-modal] *)')) origin = ancestry(activeElement)
    return activeElement
  })
  const entry = useRef<'open' | 'waiting' | 'done'>('open')

  useLayoutEffect(() => {
    const dialog = panel.current!
    const leave = () => {
      entry.current = 'open'
      const { activeElement } = document
      const isLost = !activeElement || activeElement === document.body || dialog.contains(activeElement)
      if (!isLost) return
      const isThere = opener instanceof HTMLElement && opener !== document.body && opener.isConnected
      const places = isThere ? ancestry(opener) : origin
      for (const place of places.filter((one) => one !== document.body && document.body.contains(one))) {
        // What the dialog has done may have disabled its opener.
        focusQuietly(place)
        if (document.activeElement !== place) focusQuietly(focusable(place)[0] ?? place)
        if (document.activeElement !== document.body && !dialog.contains(document.activeElement)) return
      }
    }
    return isOpen ? leave : leave()
  }, [panel, isOpen, opener])

  useLayoutEffect(() => {
    const dialog = panel.current!
    const { activeElement } = document
    const isWaiting = entry.current === 'waiting' && activeElement === dialog
    if (!isOpen || !(entry.current === 'open' || isWaiting)) return
    entry.current = 'done'
    if (!isWaiting && dialog.contains(activeElement)) return
    const elements = focusable(dialog)
    const chosen = elements.find((element) => 'autofocus' in element.dataset)
    const field = elements.find((element) => element.matches('input, select, textarea, form button'))
    // On a phone the keyboard would cover half of what has just been opened.
    const first = chosen ?? (matchMedia('(pointer: coarse)').matches ? dialog : field)
    if (!first) entry.current = 'waiting'
    focusQuietly(first ?? dialog)
  })
}

let locks = 0

/** The page behind stays where it is, until the last dialog has closed. */
function useScrollLock(isLocked: boolean) {
  useLayoutEffect(() => {
    if (!isLocked) return
    const { body, documentElement } = document
    if (locks++ === 0) {
      // The scroll bar's place stays taken, so that nothing jumps.
      body.style.paddingRight = `${Math.max(0, innerWidth - documentElement.clientWidth)}px`
      body.style.overflow = 'hidden'
    }
    return () => {
      if (--locks === 0) body.style.overflow = body.style.paddingRight = ''
    }
  }, [isLocked])
}
