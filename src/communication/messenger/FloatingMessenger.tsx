import { X } from 'lucide-react'
import { lazy, Suspense, useEffect, useState } from 'react'
import { useLocation, useNavigate } from 'react-router'

import { listen } from '@/communication/media/api'
import { playPrepareTone } from '@/core/alerts'
import { readAgain, useLiveRefresh } from '@/core/events'
import { useAuthStore } from '@/core/session'
import { SocketService } from '@/core/socket'
import { IconButton } from '@/ui/controls/AppButton'

import { messengerQueryKeys } from './queries'
import { hasMessenger, noticeOf, threadOfArrival, type Arrival, type ArrivalNotice, type Shown } from './rules'
import { useShownThread } from './state'

const CallHost = lazy(() => import('@/communication/calls/CallHost'))
const MessengerWindow = lazy(() => import('./MessengerWindow'))

export default function FloatingMessenger() {
  const user = useAuthStore((session) => session.user)
  return user && hasMessenger(user) ? <Launcher key={user.id} userId={user.id} /> : null
}

function Launcher({ userId }: { userId: string }) {
  const [shown, show] = useState<Shown>()
  const [notice, setNotice] = useArrivals(userId)
  const isOnPage = useLocation().pathname === '/communication'
  const navigate = useNavigate()

  useEffect(() => {
    const open = (event: Event) => show({ ticketId: (event as CustomEvent<Shown | null>).detail?.ticketId })
    addEventListener('open-floating-messenger', open)
    return () => removeEventListener('open-floating-messenger', open)
  }, [])

  function openNotice({ threadId }: ArrivalNotice) {
    setNotice(undefined)
    if (isOnPage) void navigate({ search: `?thread=${encodeURIComponent(threadId ?? '')}` })
    else show({ threadId })
  }

  return (
    <>
      <Suspense>
        <CallHost />
      </Suspense>
      <Suspense>{shown && <MessengerWindow shown={shown} onShow={show} />}</Suspense>
      {notice && (
        <div
          role="status"
          className="fixed top-16 right-3 z-46 flex w-80 items-start rounded-lg bg-raised shadow-pop print:hidden"
        >
          <button type="button" className="min-w-0 grow py-2.5 pl-3 text-left" onClick={() => openNotice(notice)}>
            <span className="block truncate font-semibold">{notice.title}</span>
            <span className="line-clamp-2 text-sm text-muted">
              {(notice.isBroadcast || notice.senderName !== notice.title) && `${notice.senderName}: `}
              {notice.content}
            </span>
          </button>
          <IconButton label="Tutup pemberitahuan" icon={X} onClick={() => setNotice(undefined)} />
        </div>
      )}
    </>
  )
}

/** Keeps every list of the messenger current, and tells of the latest thing that somebody else has written. */
function useArrivals(userId: string) {
  const [notice, setNotice] = useState<ArrivalNotice>()
  useLiveRefresh(['internal-communication']) // after a time without a connection

  useEffect(() => {
    function refreshLists() {
      void readAgain(messengerQueryKeys.allThreads)
      void readAgain(messengerQueryKeys.unreadCount())
    }
    function hear(arrival: Arrival, isBroadcast: boolean) {
      const threadId = threadOfArrival(arrival)
      if (threadId) void readAgain(messengerQueryKeys.messages(threadId))
      refreshLists()
      const news = noticeOf(arrival, isBroadcast, userId)
      const isInSight = !!threadId && threadId === useShownThread.getState() && !document.hidden
      if (!news || isInSight) return
      playPrepareTone()
      setNotice(news)
    }
    return listen(SocketService, {
      'internal_comm:broadcast': (arrival: Arrival) => hear(arrival, true),
      'internal_comm:new_message': (arrival: Arrival) => hear(arrival, false),
      'internal_comm:new_thread': refreshLists,
    })
  }, [userId])

  useEffect(() => {
    if (!notice) return
    const timer = setTimeout(() => setNotice(undefined), 8000)
    return () => clearTimeout(timer)
  }, [notice])
  return [notice, setNotice] as const
}
