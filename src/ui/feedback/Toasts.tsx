import { CircleAlert, CircleCheck, Info } from 'lucide-react'
import { useEffect, useState } from 'react'
import { Toaster, useToaster, type DefaultToastOptions } from 'react-hot-toast'

const toastOptions = {
  className: 'rounded-lg! bg-raised! text-base! text-ink! shadow-pop!',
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

/**
 * Where toasts appear. The library stops their clocks when a mouse enters one, and waits for it to leave. A tap only
 * ever enters, and so does a mouse under which the toast is closed.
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
      <Toaster toastOptions={toastOptions} containerStyle={{ top: 64 }} />
    </div>
  )
}
