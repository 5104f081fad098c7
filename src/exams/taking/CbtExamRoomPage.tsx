import { useEffect } from 'react'
import { useSearchParams } from 'react-router'
import { useStore } from 'zustand'

import { useAuthStore } from '@/core/session'

import { studentKeyOf, useExamRoom } from './browser'
import { Confirmation, Restoring, TokenGate } from './Entrance'
import { ExamEnded } from './ExamEnded'
import { ExamScreen } from './ExamScreen'

const stages = {
  RESTORING: Restoring,
  TOKEN_GATE: TokenGate,
  CONFIRMATION: Confirmation,
  EXAM_ROOM: ExamScreen,
  COMPLETED: ExamEnded,
}

/** Whoever signs in next at this device gets a room of their own. */
export default function CbtExamRoomPage() {
  return <Room key={useAuthStore(({ user }) => studentKeyOf(user))} />
}

function Room() {
  const room = useExamRoom(useSearchParams()[0])
  const shown = useStore(room.state, ({ stage, restoring }) => (restoring ? 'RESTORING' : stage))
  const Stage = stages[shown]
  useEffect(() => {
    const { documentElement: page } = document
    document.title = 'Ruang Ujian'
    // A browser that translates English by itself would spoil the English exam, and stop its clock with words of its own.
    page.translate = false
    // Nor does a swipe down load the page again, which a weak network takes long for.
    page.style.overscrollBehavior = 'contain'
    return () => {
      page.translate = true
      page.style.overscrollBehavior = ''
    }
  }, [])
  return (
    <div className="min-h-dvh bg-canvas text-base text-ink">
      <Stage room={room} />
    </div>
  )
}
