/*
 * Offers a button into a lesson's online meeting and holds the meeting's window itself. Whether
 * the window is open is state of the button, so the component has to stay mounted for as long as
 * the meeting lasts.
 */
import { Video } from 'lucide-react'
import { useState } from 'react'

import { VirtualMeetingModal } from '@/communication/meetings/embeds'
import { AppButton, IconButton } from '@/ui/controls/AppButton'
import { OnDemand } from '@/ui/form/OnDemand'

import { meetingRoomOf, type KbmSessionView } from './rules'

/** The way into a lesson's meeting room, while it is held online. */
export function MeetingButton({ item, isCompact }: { item: KbmSessionView; isCompact?: boolean }) {
  const [isOpen, setOpen] = useState(false)
  // Either sign is enough: a room already assigned, or a lesson set to be held live. In the second
  // case the room's id is derived from the lesson's when the window opens.
  const hasRoom = item.meeting_room_id || item.mode_pelaksanaan === 'DARING_LIVE'
  const enter = () => setOpen(true)
  // Nobody is thrown out of a meeting because its lesson has ended.
  if (!isOpen && (!hasRoom || item.is_virtual || item.isFinished)) return null
  return (
    <>
      {isCompact ? (
        <IconButton label={`Masuk ruang daring ${item.kegiatan}`} icon={Video} onClick={enter} />
      ) : (
        <AppButton variant="outline" size="xs" className="-my-1" onClick={enter}>
          <Video aria-hidden /> Masuk Ruang Daring
        </AppButton>
      )}
      {isOpen && (
        <OnDemand text="Membuka ruang daring...">
          <VirtualMeetingModal
            roomId={item.meeting_room_id || meetingRoomOf(item.id)}
            roomTitle={`${item.kegiatan} · ${item.kelas_nama}`}
            onClose={() => setOpen(false)}
          />
        </OnDemand>
      )}
    </>
  )
}
