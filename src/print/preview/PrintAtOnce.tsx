import { useEffect, useEffectEvent, useId, useRef, type ReactNode } from 'react'
import { createPortal } from 'react-dom'

import { toastWarning } from '@/core/toasts'

import { printDesk } from './printing'
import { DeskId, useReadiness } from './readiness'

import './print.css'

type Props = {
  /** For paper other than a document sheet: `105mm 148mm`, or `58mm auto` for a roll. */
  pageSize?: string
  /** The print dialog has closed: the caller takes this away. */
  onDone: () => void
  children: ReactNode
}

const MM_PER_PIXEL = 25.4 / 96

/** Prints its content without a preview, as soon as letterhead and signers have arrived: for slips and receipts. */
export function PrintAtOnce({ pageSize, onDone, children }: Props) {
  const id = useId()
  const canvas = useRef<HTMLDivElement>(null)
  const page = useRef<HTMLStyleElement>(null)
  const isBegun = useRef(false)
  const { isWaiting, failures } = useReadiness(id, canvas)

  const print = useEffectEvent(async () => {
    isBegun.current = true
    if (failures[0]) toastWarning(`${failures[0].name} gagal dimuat dan tidak ikut tercetak.`)
    // Browsers drop a size with `auto` in it: a roll is cut where its content ends.
    const length = `${Math.ceil(canvas.current!.offsetHeight * MM_PER_PIXEL) + 4}mm`
    if (pageSize) page.current!.textContent = `@page { size: ${pageSize.replace('auto', length)}; margin: 0 }`
    // On phones `print` returns at once, and the page is read afterwards.
    const closed = new Promise((resolve) => addEventListener('afterprint', resolve, { once: true }))
    await printDesk(canvas.current)
    await Promise.race([closed, new Promise((resolve) => setTimeout(resolve, 2000))])
    onDone()
  })
  useEffect(() => {
    if (isWaiting || isBegun.current) return
    const timer = setTimeout(() => void print(), 300)
    return () => clearTimeout(timer)
  }, [isWaiting])

  return createPortal(
    <div ref={canvas} aria-hidden className="pointer-events-none fixed top-0 right-full w-max">
      <style ref={page} />
      <DeskId value={id}>{children}</DeskId>
    </div>,
    document.body,
  )
}
