import { useEffect, type RefObject } from 'react'

import { sheetSizes } from './zoom'

const PRINTING = 'universal-document-printing'

const desks: HTMLElement[] = []

/** Makes the page ready to print one desk's sheets alone, at their true size. Returns what undoes it. */
function prepare(canvas: HTMLElement | undefined) {
  const zoom = canvas?.style.zoom ?? ''
  if (canvas) {
    canvas.style.zoom = '1'
    canvas.style.transform = 'none'
    canvas.dataset.printing = ''
    // This also lays the sheets out anew before they are printed.
    for (const sheet of canvas.querySelectorAll<HTMLElement>('.print-sheet')) {
      const { height } = sheetSizes[sheet.dataset.orientation === 'landscape' ? 'landscape' : 'portrait']
      sheet.toggleAttribute('data-long', sheet.offsetHeight > 1.5 * height)
    }
  }
  document.body.classList.add(PRINTING)
  return () => {
    document.body.classList.remove(PRINTING)
    if (!canvas || !('printing' in canvas.dataset)) return
    delete canvas.dataset.printing
    canvas.style.zoom = zoom
    canvas.style.transform = ''
  }
}

/**
 * Prints the sheets of a desk, through the caller's own action if it has one. The desk looks as before when the print
 * dialog closes, or two seconds later where the browser says nothing about it.
 */
export async function printDesk(canvas: HTMLElement | null, print: () => unknown = () => window.print()) {
  const restore = prepare(canvas ?? undefined)
  addEventListener('afterprint', restore, { once: true })
  try {
    await print()
  } finally {
    setTimeout(() => {
      removeEventListener('afterprint', restore)
      restore()
    }, 2000)
  }
}

/** Printing from the browser's own menu prints the open document, too, and not the screen around it. */
export function usePrintedDesk(canvas: RefObject<HTMLElement | null>) {
  useEffect(() => {
    const desk = canvas.current
    if (!desk) return
    desks.push(desk)
    return () => void desks.splice(desks.indexOf(desk), 1)
  }, [canvas])
}

addEventListener('beforeprint', () => {
  const isUnderWay = document.body.classList.contains(PRINTING) || document.getElementById('print-card-overlay-portal')
  const desk = desks.at(-1)
  if (desk && !isUnderWay) addEventListener('afterprint', prepare(desk), { once: true })
})
