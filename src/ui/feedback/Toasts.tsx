import { CircleAlert, CircleCheck, Info } from 'lucide-react'
import { useEffect, useLayoutEffect, useRef, useState, type ReactNode } from 'react'
import { resolveValue, ToastBar, Toaster, useToaster, type DefaultToastOptions } from 'react-hot-toast'

import { NEWS } from '@/core/toasts'

const toastOptions = {
  className: 'pointer-events-none! rounded-lg! bg-raised! text-base! text-ink! shadow-pop!',
  blank: { icon: <Info className="size-5 shrink-0 text-info-ink" aria-hidden /> },
  success: {
    icon: <CircleCheck className="size-5 shrink-0 text-success-ink" aria-hidden />,
    duration: 4000, // a slow phone may spend half of it on reading its lists again
  },
  error: {
    icon: <CircleAlert className="size-5 shrink-0 text-danger-ink" aria-hidden />,
    ariaProps: { role: 'alert', 'aria-live': 'assertive' },
  },
} satisfies DefaultToastOptions

/** Over the page's title, which nobody presses. The mouse does not feel them, so they neither stay nor block. */
const inBar = 'pointer-events-none! relative -top-[calc(3.625rem-env(safe-area-inset-top))] max-lg:ml-9 lg:right-1/4'

/**
 * Where toasts appear. The library stops their clocks when a mouse enters one with buttons, and waits for it to leave.
 * A tap only ever enters, and so does a mouse under which the toast is closed.
 */
export function Toasts() {
  const { toasts, handlers } = useToaster(toastOptions)
  const [isPointedAt, point] = useState(false)
  if (isPointedAt && !toasts.some(({ visible }) => visible)) point(false)
  const { endPause } = handlers
  useEffect(() => {
    if (!isPointedAt) endPause()
  }, [isPointedAt, endPause])
  const news = useToaster({}, NEWS).toasts.filter(({ visible }) => visible)
  return (
    <div
      role="presentation"
      onPointerEnter={({ pointerType }) => point(pointerType === 'mouse')}
      onPointerLeave={() => point(false)}
      onClick={() => point(false)}
    >
      <Toaster toastOptions={toastOptions} containerStyle={{ top: 64 }}>
        {(toast) => (
          <div className={toast.position ? 'pointer-events-none!' : inBar}>
            <ToastBar toast={toast} />
          </div>
        )}
      </Toaster>
      {news.length > 0 && (
        <News>
          {news.map((toast) => (
            <div key={toast.id} className="max-lg:w-full">
              {resolveValue(toast.message, toast)}
            </div>
          ))}
        </News>
      )}
    </div>
  )
}

/** What waits for an answer: the page makes room for it, and nothing lies under it. */
function News({ children }: { children: ReactNode }) {
  const strip = useRef<HTMLDivElement>(null)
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
