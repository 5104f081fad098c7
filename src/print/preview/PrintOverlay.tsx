import { memo, Suspense, type ReactNode } from 'react'
import { createPortal } from 'react-dom'

import type { SchoolProfile } from '@/academic/rules'
import { PrintableCard } from '@/attendance/cards/embeds'
import type { CardConfig } from '@/attendance/cards/rules'

import { CardBack } from './CardBack'

import './print.css'

type CardPaper = {
  /** `RFID` is paper of the size of one card. */
  paperSize: 'A4' | 'F4' | 'RFID' | 'Custom'
  orientation: 'portrait' | 'landscape'
  /** Between the cards, in millimetres. */
  gapX: number
  gapY: number
}

/** Where the cards stand on a sheet, in millimetres. */
type CardSheet = {
  finalW: number
  finalH: number
  cols: number
  cardW: number
  cardH: number
  effectiveMarginLeft: number
  effectiveMarginTop: number
}

type Props = {
  isPrinting: boolean
  /** The people of each sheet, row by row. */
  pages: { id: string }[][]
  printLayout: CardSheet
  printConfig: CardPaper
  config: Partial<CardConfig>
  sekolah?: SchoolProfile | null
}

/**
 * While cards are printed, it is all that the browser prints: sheets of fronts, each followed by its backs where cards
 * have one. The caller opens the print dialog.
 */
export const PrintOverlay = memo(function PrintOverlay({ isPrinting, ...job }: Props) {
  if (!isPrinting) return null
  const { pages, printLayout, printConfig, config, sekolah } = job
  const hasBacks = !!config.show_back_side
  const grid = { layout: printLayout, gaps: printConfig }
  return createPortal(
    <div id="print-card-overlay-portal">
      <style>{`@page { ${pageSizes(printConfig, printLayout)} margin: 0; }`}</style>
      {pages.map((people, index) => {
        const isLast = index === pages.length - 1
        return (
          <div key={index}>
            <Sheet {...grid} people={people} breaksAfter={hasBacks || !isLast}>
              {(person) => (
                <Suspense fallback={<span aria-busy="true" data-missing-card />}>
                  <PrintableCard student={person} config={config} sekolah={sekolah} />
                </Suspense>
              )}
            </Sheet>
            {hasBacks && (
              <Sheet {...grid} people={people} breaksAfter={!isLast} isMirrored>
                {() => <CardBack config={config} />}
              </Sheet>
            )}
          </div>
        )
      })}
    </div>,
    document.body,
  )
})

/** Browsers know few papers by name and drop a size that they don't understand: the one in millimetres then holds. */
export function pageSizes({ paperSize, orientation }: CardPaper, { finalW, finalH }: CardSheet) {
  const isUpright = orientation === 'portrait'
  const card = isUpright ? '54mm 85.6mm' : '85.6mm 54mm'
  const name = { A4: 'A4', F4: 'F4', RFID: card, Custom: 'auto' }[paperSize]
  return `size: ${name} ${orientation}; size: ${paperSize === 'RFID' ? card : `${finalW}mm ${finalH}mm`};`
}

type SheetProps = {
  layout: CardSheet
  gaps: CardPaper
  people: { id: string }[]
  /** Backs stand behind their fronts when the paper is turned. */
  isMirrored?: boolean
  breaksAfter: boolean
  children: (person: { id: string }) => ReactNode
}

const Sheet = ({ layout, gaps, people, isMirrored, breaksAfter, children }: SheetProps) => (
  <div
    className="relative overflow-hidden"
    style={{ width: `${layout.finalW}mm`, height: `${layout.finalH}mm`, breakAfter: breaksAfter ? 'page' : undefined }}
  >
    {people.map((person, place) => {
      const column = place % layout.cols
      const row = Math.floor(place / layout.cols)
      const inFront = layout.effectiveMarginLeft + column * (layout.cardW + gaps.gapX)
      // Turning the paper also swaps its margins, which differ unless the cards are centred.
      const left = isMirrored ? layout.finalW - inFront - layout.cardW : inFront
      const top = layout.effectiveMarginTop + row * (layout.cardH + gaps.gapY)
      const box = { left, top, width: layout.cardW, height: layout.cardH }
      return (
        <div
          key={person.id}
          className="absolute"
          style={Object.fromEntries(Object.entries(box).map(([side, length]) => [side, `${length}mm`]))}
        >
          {children(person)}
        </div>
      )
    })}
  </div>
)
