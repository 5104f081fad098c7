/*
 * Lays out the rules of order as a printed sheet under the cooperative's letterhead. The text
 * comes from the same component as on the card, so a change there shows on paper too.
 */
import { CoopDocumentKop } from '@/cooperative/papers/CoopDocumentKop'
import { PrintAtOnce } from '@/print/preview/PrintAtOnce'
import { PrintDocumentSheet } from '@/print/preview/PrintDocumentSheet'

import { RatRulesTabContent } from './RatRulesTabContent'
import { meetingHeading, type RatMeeting } from './rules'

/**
 * Must stay the default export, because RulesCard loads this module through lazy.
 */
export default function RulesPrint({ meeting, onDone }: { meeting: RatMeeting; onDone: () => void }) {
  return (
    <PrintAtOnce onDone={onDone}>
      <PrintDocumentSheet>
        <CoopDocumentKop subtitle={meetingHeading(meeting.kind)} />
        <h1 className="mb-4 text-center font-bold uppercase">Tata Tertib {meeting.title}</h1>
        <RatRulesTabContent meetingDescription={meeting.description} />
      </PrintDocumentSheet>
    </PrintAtOnce>
  )
}
