import { TriangleAlert } from 'lucide-react'
import toast, { type ToastOptions } from 'react-hot-toast'

/** Neither done nor failed: a part of it failed, or something is still to be done first. */
export const toastWarning = (text: string, options?: ToastOptions) =>
  toast(text, { icon: <TriangleAlert className="size-5 shrink-0 text-warning-ink" aria-hidden />, ...options })
