import { TriangleAlert } from 'lucide-react'
import type { ReactElement } from 'react'
import toast, { type ToastOptions } from 'react-hot-toast'

/** Neither done nor failed: a part of it failed, or something is still to be done first. */
export const toastWarning = (text: string, options?: ToastOptions) =>
  toast(text, { icon: <TriangleAlert className="size-5 shrink-0 text-warning-ink" aria-hidden />, ...options })

/** Several at once stay long enough to be read. */
export function toastWarnings(texts: string[]) {
  for (const text of texts) toastWarning(text, { duration: 9000 })
}

/** Papers and files are made of what has been read. */
export const tellUnsavedLeftOut = () => toastWarning('Nilai yang belum disimpan tidak ikut dalam berkas.')

export const NEWS = 'news'

/** What waits for an answer, such as a lesson that begins. It stands above the page, which makes room for it. */
export const toastNews = (content: ReactElement, options: ToastOptions) =>
  toast.custom(content, { ...options, toasterId: NEWS })
