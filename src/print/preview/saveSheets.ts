import { printDesk } from './printing'
import type { Orientation } from './zoom'

type Offer = {
  fileName: string
  orientation: Orientation
  quality?: number
  loading: string
  done: string
  failed: string
}

/** Saves the sheets of the desk that this one lies on. Where that fails, the browser's print dialog is the way out. */
export async function saveSheets(sheet: HTMLElement | null, { failed, ...offer }: Offer) {
  const canvas = sheet?.closest<HTMLElement>('#print-desk-canvas-area')
  if (!canvas) return window.print()
  const { offerPdf } = await import('@/print/capture/offerPdf')
  await offerPdf(canvas, {
    ...offer,
    failed: () => {
      setTimeout(() => void printDesk(canvas)) // after the toast: the dialog stops the page
      return failed
    },
  })
}
