import { useState } from 'react'

import { gradeColour } from '@/exams/desk/rules'
import { useCbtOperationMode } from '@/exams/queries'
import { loadRoomMappings } from '@/exams/state'
import { useExamViewer } from '@/exams/viewer'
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
          <EventPlan roomCode={roomCode} label={label} onClose={() => setOpen(false)} />
        </OnDemand>
      )}
    </>
  )
}

/** The committee places the event's rooms on the plan: those that its desk keeps on this device, else the saved ones. */
function EventPlan({ roomCode, label, onClose }: Pick<Props, 'roomCode' | 'label'> & { onClose: () => void }) {
  const { isManager, tenantId } = useExamViewer()
  const { activeEvent } = useCbtOperationMode()
  const [kept] = useState(() => loadRoomMappings(tenantId, activeEvent?.id))
  return (
    <CbtDenahModal
      isReadOnly={!isManager}
      roomMappings={kept?.length ? kept : activeEvent?.room_mappings}
      highlightRoomCode={roomCode}
      highlightLabel={`${label}: ${roomCode}`}
      onClose={onClose}
    />
  )
}
