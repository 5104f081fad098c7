import { CircleAlert, CircleCheck, Info } from 'lucide-react'
import { useEffect, useState } from 'react'
import { ToastBar, Toaster, useToaster, type DefaultToastOptions } from 'react-hot-toast'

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
    </div>
  )
}
