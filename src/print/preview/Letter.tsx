// What the school's letters on a sheet have in common.
import clsx from 'clsx'
import type { ComponentProps, ReactNode } from 'react'

import { PrintHeader } from '@/print/letterhead/PrintHeader'
import type { LetterheadRecord } from '@/print/letterhead/rules'

import { PrintDocumentSheet } from './PrintDocumentSheet'

/**
 * The browser takes the first family it has, down to its own serif.
 */
const serif = "'Book Antiqua', 'Bookman Old Style', 'Times New Roman', Caladea, serif"

/**
 * What is not named here goes on to PrintDocumentSheet. An orientation from the caller overrides
 * the portrait default because it is spread after it, and the letterhead follows the same value.
 */
type SheetProps = ComponentProps<typeof PrintDocumentSheet> & { tenantInfo?: LetterheadRecord; points?: number }

/** A page under the letterhead, set as letters are. */
export const LetterSheet = ({ tenantInfo, points = 10.5, children, ...sheet }: SheetProps) => (
  <PrintDocumentSheet orientation="portrait" {...sheet}>
    <PrintHeader variant={sheet.orientation ?? 'portrait'} tenantInfo={tenantInfo} />
    <div
      className="space-y-3 pt-3 wrap-break-word"
      style={{ fontFamily: serif, fontSize: `${points}pt`, lineHeight: 1.5 }}
    >
      {children}
    </div>
  </PrintDocumentSheet>
)

/**
 * Its sizes are fixed, so the sheet's `points` does not change them. A missing or empty number
 * leaves out the whole line.
 */
export const LetterTitle = ({ number, children }: { number?: string; children: ReactNode }) => (
  <div className="text-center font-bold">
    <h1 className="uppercase underline" style={{ fontSize: '13pt', letterSpacing: 0.5 }}>
      {children}
    </h1>
    {number && (
      <p className="font-mono" style={{ fontSize: '10.5pt' }}>
        Nomor : {number}
      </p>
    )}
  </div>
)

/**
 * Line breaks in the text are kept, while runs of spaces collapse. The indent applies to the first
 * line only: text after a break starts at the margin.
 */
export const Paragraph = ({ isFlush, children }: { isFlush?: boolean; children: ReactNode }) => (
  <p className={clsx('text-justify whitespace-pre-line', !isFlush && 'indent-8')}>{children}</p>
)

/**
 * The label is the row's key too, so labels must differ within one list. The class goes to the
 * value's cell.
 */
type LetterFact = [label: string, value: ReactNode, className?: string]

/** Whom a letter is about: label, colon and value, indented. An empty value stays empty. */
export const LetterFacts = ({ rows }: { rows: LetterFact[] }) => (
  <div className="pl-8">
    <table className="w-full">
      <tbody>
        {rows.map(([label, value, className]) => (
          <tr key={label} className="align-top">
            <td className="w-[32%]">{label}</td>
            <td className="w-[3%]">:</td>
            <td className={className}>{value}</td>
          </tr>
        ))}
      </tbody>
    </table>
  </div>
)
