/*
 * Shows the campus plan modal read-only and loaded through OnDemand, with the highlighted room
 * taken from the session's own labels and the session's name standing in as the event name.
 */
import type { JadwalUjian } from '@/exams/rules'
import { CbtDenahModal } from '@/facilities/embeds'
import { OnDemand } from '@/ui/form/OnDemand'

import { getSessionRoomLabels } from './rules'

/** The campus, with a session's room marked. */
export function FloorPlan({ jadwal, onClose }: { jadwal: JadwalUjian; onClose: () => void }) {
  const { roomCode } = getSessionRoomLabels(jadwal)
  return (
    <OnDemand>
      <CbtDenahModal
        isReadOnly
        highlightRoomCode={roomCode}
        highlightLabel={`Ruang ${roomCode}`}
        eventName={jadwal.nama_sesi}
        onClose={onClose}
      />
    </OnDemand>
  )
}
