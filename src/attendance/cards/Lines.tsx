/*
 * Sets a column of texts into a box on the card, with font sizes worked out by fitLines for the
 * texts and the box together.
 */
import type { CSSProperties } from 'react'

import { fitLines, LEADING, type Line } from '@/print/preview/typesetting'

import type { Box } from './layout'

type CardLine = Omit<Line, 'text'> & { text: string | null | undefined; isBold?: boolean; colour?: string }

type Props = { box: Box; lines: CardLine[]; className?: string; style?: CSSProperties }

/** Texts below each other, as small as their place on the card needs them. */
export function Lines({ box, lines, className = '', style }: Props) {
  // Blank texts go before the sizes are computed, because sizes are matched by index: if the
  // second of three is blank, sizes[1] belongs to the third.
  const written = lines.flatMap((line) => (line.text?.trim() ? [{ ...line, text: line.text.trim() }] : []))
  const sizes = fitLines(written, box)
  // The box is spread straight into the style, so its fields must be CSS properties. The caller's
  // style comes last and wins.
  return (
    <div className={`absolute flex flex-col gap-px ${className}`} style={{ ...box, lineHeight: LEADING, ...style }}>
      {written.map(({ text, isBold, colour }, line) => (
        <div
          key={line}
          className={isBold ? 'font-bold' : undefined}
          style={{ fontSize: sizes[line], color: colour, overflowWrap: 'anywhere', textWrap: 'balance' }}
        >
          {text}
        </div>
      ))}
    </div>
  )
}
