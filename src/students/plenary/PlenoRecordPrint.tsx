/*
 * Fetches one meeting's attendance, minutes and class verdicts, gathers them with the meeting
 * itself into one record, and shows the printed sheet of that record in a document dialog. Each of
 * the three reads is also passed to useDocumentRead under its own label.
 */
import { useQuery } from '@tanstack/react-query'

import { getTimezoneLabel } from '@/core/time'
import { useDocumentRead } from '@/print/preview/readiness'
import { UniversalDocumentModal } from '@/print/preview/UniversalDocument'

import { PlenoRecordSheet } from './PlenoRecordSheet'
import { plenoQueries } from './queries'
import { verdictsOf, type PlenoRombel, type PlenoSession } from './rules'

type Props = { session: PlenoSession; rombels: PlenoRombel[]; onClose: () => void }

export default function PlenoRecordPrint({ session, rombels, onClose }: Props) {
  const attendance = useQuery(plenoQueries.attendance(session.id))
  const minutes = useQuery(plenoQueries.minutes(session.id))
  // The verdicts query is used rather than the classes query because it adds reasons from the
  // dossiers.
  const classes = useQuery(plenoQueries.verdicts(session.id, rombels))
  useDocumentRead('Kehadiran', attendance)
  useDocumentRead('Putusan', classes)
  useDocumentRead('Risalah', minutes)
  // Until a read has data, its list is empty and putusan is undefined, so the sheet can already
  // render without the decision parts.
  const record = {
    session,
    waktu: `${session.start_time} ${getTimezoneLabel()}`,
    rombels,
    attendance: attendance.data ?? [],
    minutes: minutes.data ?? [],
    putusan: classes.data && verdictsOf(classes.data),
    public_token: session.public_token,
    penandatangan: session.penandatangan,
  }
  return (
    <UniversalDocumentModal title="Berita Acara Pleno" allowLogoToggles onClose={onClose}>
      <PlenoRecordSheet data={record} />
    </UniversalDocumentModal>
  )
}
