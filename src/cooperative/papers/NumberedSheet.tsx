import type { ReactNode } from 'react'

import { PrintDocumentSheet } from '@/print/preview/PrintDocumentSheet'

import { CoopDocumentKop } from './CoopDocumentKop'

type Props = {
  /** The letterhead's own line. */
  subtitle: string
  title: string
  number: string
  /** What the footer calls the document. */
  name: string
  className?: string
  children: ReactNode
}

/** A one-page document of the cooperative, with its number in the heading and in the footer. */
export const NumberedSheet = ({ subtitle, title, number, name, className = 'font-sans', children }: Props) => (
  <PrintDocumentSheet
    className={className}
    pageNumber={1}
    totalPages={1}
    footerText={`Dokumen Sah ${name} • No. ${number}`}
  >
    <CoopDocumentKop subtitle={subtitle} />
    <h1 className="text-center text-[15px] font-bold underline">{title}</h1>
    <p className="mb-4 text-center">No. {number}</p>
    {children}
  </PrintDocumentSheet>
)
