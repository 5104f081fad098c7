/*
 * Draws a page as a white box of fixed width whose height is only a minimum. What the caller
 * leaves out is taken from the desk around it: the orientation comes through useDeskChoices, with
 * portrait as the last resort, and sheetSizes turns it into width and height. Styles of the caller
 * are spread last, so they win over those measures.
 */
import type { CSSProperties, ReactNode } from 'react'

import { mergeClassNames } from '@/ui/theme/classNames'

import { useDeskChoices } from './choices'
import { sheetSizes, type Orientation } from './zoom'

import './print.css'

type Props = {
  orientation?: Orientation
  footerText?: ReactNode
  /**
   * Without a page number or footer text the sheet has no footer, even when pageLabel is given.
   */
  pageNumber?: number
  totalPages?: number
  /** Stands in place of the page number. */
  pageLabel?: ReactNode
  id?: string
  className?: string
  style?: CSSProperties
  children: ReactNode
}

/** One page of a document, as it will be on paper. It grows when its content does not fit. */
export function PrintDocumentSheet({ footerText, pageNumber, totalPages, pageLabel, children, ...props }: Props) {
  const choices = useDeskChoices()
  const { orientation = choices.orientation ?? 'portrait', id, className, style } = props
  const { width, height } = sheetSizes[orientation]
  return (
    <div
      id={id}
      data-orientation={orientation}
      className={mergeClassNames(
        'print-sheet flex flex-col bg-white p-12 font-print leading-relaxed text-black shadow-dialog outline outline-neutral-line select-text',
        className,
      )}
      style={{ width, minWidth: width, maxWidth: width, minHeight: height, fontSize: 12, ...style }}
    >
      <div className="grow">{children}</div>
      {!!(footerText || pageNumber) && (
        <footer
          className="mt-4 flex shrink-0 justify-between gap-4 border-t pt-1.5 font-sans text-faint"
          style={{ fontSize: 10, lineHeight: 1.4 }}
        >
          <span>{footerText}</span>
          <span className="shrink-0">{pageLabel ?? pageText(pageNumber, totalPages)}</span>
        </footer>
      )}
    </div>
  )
}

/**
 * Page 0 or none gives false, which React draws as nothing.
 */
const pageText = (page?: number, total?: number) => !!page && `Halaman ${page}${total ? ` dari ${total}` : ''}`
