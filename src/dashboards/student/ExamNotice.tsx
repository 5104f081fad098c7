/*
 * Draws one row that leads to the exams, with the number of sessions running and coming. An active
 * event is enough to show it, even when both counts are 0.
 */
import { useQuery } from '@tanstack/react-query'
import { MonitorCheck } from 'lucide-react'

import { useServerNow } from '@/core/useNow'
import { cbtQueries, useCbtOperationMode } from '@/exams/queries'
import { HubCard, HubListRow } from '@/ui/cards/Hub'

import { examsAt, isExamScheduled, isExamWorkable } from './exams'

/** Leads to the exams while an event runs, or a session waits. */
export default function ExamNotice({ onOpen }: { onOpen: () => void }) {
  const { activeEvent } = useCbtOperationMode()
  const { data: exams } = useQuery({ ...cbtQueries.myExams(), select: examsAt(useServerNow(30_000)) })
  // Until the exams arrive both filters give undefined, and the defaults turn that into 0 so that
  // the test below works. The subtitle checks exams itself, and so does not report '0 sesi' while
  // loading.
  const [running = 0, coming = 0] = [isExamWorkable, isExamScheduled].map((test) => exams?.filter(test).length)
  if (!activeEvent && !running && !coming) return null
  return (
    <HubCard noPadding>
      <HubListRow
        icon={MonitorCheck}
        iconColorClass="bg-violet-soft text-violet-ink"
        title={activeEvent?.nama_event || 'Ujian CBT'}
        subtitle={exams && `${running} sesi berlangsung • ${coming} terjadwal`}
        onClick={onOpen}
      />
    </HubCard>
  )
}
