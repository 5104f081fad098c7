/*
 * Lays out the messenger page: the thread list on one side, the chosen conversation on the other,
 * and a meeting window over both. The selected thread lives in the address, so reloading or
 * sharing the address keeps it, and every selection goes through `select`. On narrow screens one
 * side is shown at a time, depending on whether a thread is selected.
 */
import clsx from 'clsx'
import { MessagesSquare, SquarePen, Video } from 'lucide-react'
import { useState } from 'react'
import { useSearchParams } from 'react-router'

import { VirtualMeetingModal } from '@/communication/meetings/embeds'
import { hasMessenger } from '@/communication/readers'
import { useAuthStore } from '@/core/session'
import { AppButton } from '@/ui/controls/AppButton'
import { Notice } from '@/ui/feedback/Feedback'
import { OnDemand } from '@/ui/form/OnDemand'
import { AcademicPageLayout } from '@/ui/frame/AcademicPageLayout'

import { Conversation } from './Conversation'
import { ThreadList } from './ThreadList'
import { useMembers } from './useMembers'

export default function CommunicationCenterPage() {
  const user = useAuthStore((session) => session.user)
  const [address, setAddress] = useSearchParams()
  // Undefined means no meeting window. An empty object opens one without a given room, while a
  // conversation passes its own, such as `thread-12` for the thread with id 12, so that its
  // members meet in the same place.
  const [meeting, setMeeting] = useState<{ roomId?: string; roomTitle?: string }>()
  // An empty `?thread=` counts as no selection. The id is also the key of `Conversation`, so
  // changing threads mounts a new one and its local state, such as the number of messages loaded,
  // starts over.
  const threadId = address.get('thread') || undefined
  // This replaces the whole query string, so any other parameter in the address is dropped. Called
  // without a thread, it returns to the list.
  const select = (thread?: string) => setAddress(thread ? { thread } : {})
  // One instance serves the new-conversation button and the open conversation. Its dialogs are
  // rendered at page level, so they don't vanish when another thread is chosen.
  const members = useMembers(select)

  return (
    <AcademicPageLayout title="Pesan & Rapat" canView={hasMessenger({ user })}>
      <div className="flex h-[calc(100dvh-13.5rem-var(--news))] min-h-96 card lg:h-[calc(100dvh-10.5rem-var(--news))]">
        <div
          className={clsx(
            'flex min-w-0 flex-col max-md:grow md:w-88 md:shrink-0 md:border-r',
            threadId && 'max-md:hidden',
          )}
        >
          <div className="flex gap-2 px-3 pt-3 *:grow">
            <AppButton onClick={members.startThread}>
              <SquarePen aria-hidden /> Percakapan Baru
            </AppButton>
            <AppButton variant="outline" onClick={() => setMeeting({})}>
              <Video aria-hidden /> Rapat Baru
            </AppButton>
          </div>
          <ThreadList selectedId={threadId} onSelect={select} />
        </div>
        {threadId ? (
          <Conversation
            key={threadId}
            threadId={threadId}
            members={members}
            onBack={() => select()}
            onMeet={({ id, title }) => setMeeting({ roomId: `thread-${id}`, roomTitle: title })}
          />
        ) : (
          <div className="grid grow place-content-center max-md:hidden">
            <Notice
              icon={MessagesSquare}
              title="Pilih percakapan"
              text="Buka salah satu percakapan, atau mulai yang baru."
            />
          </div>
        )}
      </div>
      {members.dialogs}
      {meeting && (
        <OnDemand text="Memuat ruang rapat...">
          <VirtualMeetingModal {...meeting} onClose={() => setMeeting(undefined)} />
        </OnDemand>
      )}
    </AcademicPageLayout>
  )
}
