/*
 * Draws a room's code as a button in its grade's colour and, once pressed, the floor plan with
 * that room highlighted. The plan is mounted only while open, so a page with many such buttons
 * carries no hidden plans, and each opening starts afresh.
 */
import { useState } from 'react'

import { gradeColour } from '@/exams/committee/desk/rules'
import { CbtDenahModal } from '@/facilities/embeds'
import { OnDemand } from '@/ui/form/OnDemand'

type Props = { roomCode: string; tingkat: number; hint: string; label: string }

/** A room's code, which opens the floor plan at that room. */
export function RoomButton({ roomCode, tingkat, hint, label }: Props) {
  const [isOpen, setOpen] = useState(false)
  return (
    <>
      <button
        type="button"
        title={hint}
        className={`rounded-md px-2 py-1 font-semibold whitespace-nowrap ${gradeColour(tingkat)}`}
        onClick={() => setOpen(true)}
      >
        {roomCode}
      </button>
      {isOpen && (
        <OnDemand>
          <CbtDenahModal
            isOpen
            highlightRoomCode={roomCode}
            highlightLabel={`${label}: ${roomCode}`}
            onClose={() => setOpen(false)}
          />
        </OnDemand>
      )}
    </>
  )
}
