/*
 * Splits the participants into printed sheets and lays out one login card for each of them in two
 * columns. The grid option decides how many cards share a sheet.
 */
import type { LoginCardParticipant } from '@/exams/rules'
import { PrintDocumentSheet } from '@/print/preview/PrintDocumentSheet'

import { CbtKartuLoginCard, type CardContext, type CardOptions } from './CbtKartuLoginCard'

/**
 * Order is kept and the last sheet may be short: 13 participants at 6 per page give 6, 6 and 1. An
 * empty list gives no sheets, so a sheet has a first participant to take its key from.
 */
export function inSheets(participants: LoginCardParticipant[], { gridMode }: CardOptions) {
  const size = gridMode === '6_per_page' ? 6 : 4
  return Array.from({ length: Math.ceil(participants.length / size) }, (_, n) =>
    participants.slice(n * size, (n + 1) * size),
  )
}

export const CardSheets = ({ participants, ...context }: CardContext & { participants: LoginCardParticipant[] }) =>
  inSheets(participants, context.options).map((sheet) => (
    <PrintDocumentSheet key={sheet[0]!.id} className="p-7">
      <div className="grid grid-cols-2 gap-2">
        {sheet.map((participant) => (
          <CbtKartuLoginCard key={participant.id} participant={participant} {...context} />
        ))}
      </div>
    </PrintDocumentSheet>
  ))
