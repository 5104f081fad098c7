/*
 * Asks somebody who followed an invitation to confirm before the meeting opens. The room id comes
 * from the address, and the meeting is mounted once the button has copied that id into state.
 */
import { Video } from 'lucide-react'
import { useState } from 'react'
import { useSearchParams } from 'react-router'

import { AppButton } from '@/ui/controls/AppButton'
import { Notice } from '@/ui/feedback/Feedback'
import { OnDemand } from '@/ui/form/OnDemand'
import { AcademicPageLayout } from '@/ui/frame/AcademicPageLayout'

import { VirtualMeetingModal } from './embeds'

/** Where an invitation leads. A link alone never switches somebody's camera on. */
export default function InvitationPage() {
  // This is null without the parameter and empty for `?room=`; both lead to the notice about an
  // incomplete link.
  const roomId = useSearchParams()[0].get('room')
  // Holds the room being attended. Closing the meeting sets it back to undefined, which unmounts
  // the meeting and leaves the invitation in place to join again.
  const [joined, join] = useState<string>()
  return (
    <AcademicPageLayout title="Rapat Virtual">
      <div className="card">
        {roomId ? (
          <Notice
            icon={Video}
            title="Anda diundang ke rapat virtual"
            text={`Ruang ${roomId}. Kamera dan mikrofon dipakai setelah Anda bergabung.`}
          >
            <AppButton onClick={() => join(roomId)}>Gabung Rapat</AppButton>
          </Notice>
        ) : (
          <Notice
            icon={Video}
            title="Tautan undangan tidak lengkap"
            text="Mintalah tautan baru kepada penyelenggara rapat."
          />
        )}
      </div>
      {joined && (
        <OnDemand text="Memuat ruang rapat...">
          <VirtualMeetingModal roomId={joined} onClose={() => join(undefined)} />
        </OnDemand>
      )}
    </AcademicPageLayout>
  )
}
