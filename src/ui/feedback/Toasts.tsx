/*
 * Draws the toasts of two toasters: the default one as two piles of short messages, and the one
 * named by `NEWS` as a strip along the top edge. The library keeps the lists and their timers;
 * here they are only sorted and drawn. The strip publishes its height as `--news` on the root
 * element, and the upper pile adds that to its own offset, so the two do not overlap.
 */
import { CircleAlert, CircleCheck, Info, LoaderCircle } from 'lucide-react'
import { useLayoutEffect, useRef, type ReactNode } from 'react'
import { resolveValue, useToaster, type DefaultToastOptions, type Toast } from 'react-hot-toast'

import { NEWS } from '@/core/toasts'

/**
 * `removeDelay` has to match the `duration-300` of the pile: shorter cuts the fade off, longer
 * leaves an unseen toast taking up room.
 */
const toastOptions = {
  removeDelay: 300, // until it has faded
  success: { duration: 4000 }, // a slow phone may spend half of it on reading its lists again
} satisfies DefaultToastOptions

/**
 * Used only where a toast brings no icon of its own. A custom toast gets none.
 */
const icons = {
  blank: <Info className="size-5 shrink-0 text-info-ink" aria-hidden />,
  success: <CircleCheck className="size-5 shrink-0 text-success-ink" aria-hidden />,
  error: <CircleAlert className="size-5 shrink-0 text-danger-ink" aria-hidden />,
  loading: <LoaderCircle className="size-4 shrink-0 animate-spin text-muted" aria-hidden />,
  custom: null,
}

/** Where toasts appear. The mouse does not feel them, so they neither stay nor block. */
export function Toasts() {
  const { toasts } = useToaster(toastOptions)
  // A dismissed toast stays in the list, no longer visible, until its removal delay is over. News
  // do not fade, so they are dropped at once, and the strip goes with the last of them.
  const news = useToaster({}, NEWS).toasts.filter(({ visible }) => visible)
  // A toast without a position counts as not below and joins the upper pile.
  const isBelow = ({ position }: Toast) => position === 'bottom-center'
  return (
    <>
      {/* Over the page's title, which nobody presses. */}
      <Pile
        toasts={toasts.filter((toast) => !isBelow(toast))}
        className="top-[calc(0.375rem+env(safe-area-inset-top)+var(--news))] max-lg:ml-9 lg:right-1/2"
      />
      <Pile toasts={toasts.filter(isBelow)} className="bottom-4" />
      {news.length > 0 && (
        <News>
          {news.map((toast) => (
            <div key={toast.id} className="max-lg:w-full">
              {resolveValue(toast.message, toast)}
            </div>
          ))}
        </News>
      )}
    </>
  )
}

/**
 * Dismissed toasts are still drawn here, since they need to be in the page to fade out. Errors
 * interrupt a screen reader, other types wait for their turn.
 */
const Pile = ({ toasts, className }: { toasts: Toast[]; className: string }) => (
  <div
    data-toasts
    className={`pointer-events-none fixed inset-x-4 z-[9999] flex flex-col items-center gap-2 print:hidden ${className}`}
  >
    {toasts.map((toast) => (
      <div
        key={toast.id}
        className={`flex max-w-88 items-center gap-2.5 rounded-lg bg-raised px-3 py-3 text-base leading-snug text-ink shadow-pop transition duration-300 starting:-translate-y-4 starting:opacity-0 ${toast.visible ? '' : 'opacity-0'}`}
      >
        {toast.icon ?? icons[toast.type]}
        <div
          role="status"
          aria-live={toast.type === 'error' ? 'assertive' : 'polite'}
          className="wrap-anywhere whitespace-pre-line"
        >
          {resolveValue(toast.message, toast)}
        </div>
      </div>
    ))}
  </div>
)

/** What waits for an answer: the page makes room for it, and nothing lies under it. */
function News({ children }: { children: ReactNode }) {
  const strip = useRef<HTMLDivElement>(null)
  // A layout effect, so the height is known before the strip is first painted. The observer then
  // follows it as news come, go or wrap into more rows. The strip is mounted only while there are
  // news, so the cleanup takes the property away with the last one.
  useLayoutEffect(() => {
    const { style } = document.documentElement
    const follow = () => style.setProperty('--news', `${strip.current?.offsetHeight ?? 0}px`)
    follow()
    const size = new ResizeObserver(follow)
    size.observe(strip.current!)
    return () => {
      size.disconnect()
      style.removeProperty('--news')
    }
  }, [])
  return (
    <div
      ref={strip}
      className="fixed inset-x-0 top-0 z-40 flex flex-wrap justify-end gap-2 bg-canvas px-2 pt-[max(--spacing(2),env(safe-area-inset-top))] pb-2 lg:px-4 print:hidden"
    >
      {children}
    </div>
  )
}
