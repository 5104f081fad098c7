/*
 * Watches the exams that are open by the server's clock and raises a dialog for those not yet
 * answered. Each open exam becomes a short text, and the texts already answered are held in state
 * and stored per user. Closing the dialog or being on the exam tab answers all the current ones
 * together.
 */
import { useQuery } from '@tanstack/react-query'
import { useEffect, useState } from 'react'

import { useAuthStore } from '@/core/session'
import { useServerNow } from '@/core/useNow'
import { cbtQueries, useCbtOperationMode, useCbtRealtimeInvalidation } from '@/exams/queries'
import { isCbtExamOpen } from '@/exams/rules'
import { SiswaExamDispatchModal } from '@/exams/taking/embeds'
import { answerCalls, answeredCalls } from '@/exams/taking/state'
import { useFreeMoment } from '@/ui/dialog/useFreeMoment'

import { examsAt, plannedRoomOf } from './exams'

type Props = { studentName: string; kelasId: string; kelasNama: string; isOnExamTab: boolean; onGoToCbtTab: () => void }

/** Keeps the student's exams current, and calls once when a session's time comes and once when it is opened. */
export default function ExamCall({ studentName, kelasId, kelasNama, isOnExamTab, onGoToCbtTab }: Props) {
  useCbtRealtimeInvalidation()
  const { activeEvent } = useCbtOperationMode()
  const userId = useAuthStore(({ user }) => user?.id ?? '')
  const now = useServerNow(30_000)
  // The selection is made with the current time, so a tick of the clock sorts the exams anew
  // without another request.
  const { data: exams = [] } = useQuery({ ...cbtQueries.myExams(), select: examsAt(now) })
  const [answered, answer] = useState(() => answeredCalls(userId))
  useEffect(() => answerCalls(userId, answered), [userId, answered])
  const open = exams.filter((exam) => isCbtExamOpen(exam, now))
  // The state is part of the text: exam 7 gives '7 due' while it is DRAFT and '7 opened'
  // afterwards. The second text is not among the answered ones, so the same exam calls again.
  const calls = open.map(({ id, status_jadwal }) => `${id} ${status_jadwal === 'DRAFT' ? 'due' : 'opened'}`)
  // This also ends the state change made during render just below: once calls is stored, each of
  // them is answered, isFresh turns false and React does not render in a loop.
  const isFresh = calls.some((call) => !answered.includes(call))
  // Whoever looks at the exams has seen them.
  if (isOnExamTab && isFresh) answer(calls)
  const isCalled = !isOnExamTab && isFresh
  if (!useFreeMoment(isCalled)) return null
  return (
    <SiswaExamDispatchModal
      activeExams={open.map((exam) => ({
        ...exam,
        ruang_ujian_nama: exam.ruang_ujian_nama || plannedRoomOf(exam, activeEvent, kelasId)?.nama_ruang,
      }))}
      studentName={studentName}
      classNameTitle={kelasNama}
      eventName={activeEvent?.nama_event}
      onGoToCbtTab={onGoToCbtTab}
      onClose={() => answer(calls)}
    />
  )
}
