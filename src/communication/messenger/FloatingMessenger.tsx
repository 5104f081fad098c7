/*
 * Runs the messenger outside its page: it hosts calls, opens the floating window and reports new
 * messages. Arrivals come over the socket, refresh the cached lists and, unless the user wrote
 * them or is looking at that thread, raise a notice with a sound. Opening the notice leads to the
 * thread, in the address on the communication page and in the floating window elsewhere.
 */
import { X } from 'lucide-react'
import { lazy, useEffect, useEffectEvent, useState } from 'react'
import toast from 'react-hot-toast'
import { useLocation, useNavigate } from 'react-router'

import { listen } from '@/communication/media/api'
import { hasMessenger } from '@/communication/readers'
import { playPrepareTone } from '@/core/alerts'
import { readAgain, useLiveRefresh } from '@/core/events'
import { useAuthStore } from '@/core/session'
import { SocketService } from '@/core/socket'
import { toastNews } from '@/core/toasts'
import { IconButton } from '@/ui/controls/AppButton'
import { Apart } from '@/ui/form/OnDemand'

import { messengerQueryKeys } from './queries'
import { noticeOf, threadOfArrival, type Arrival, type ArrivalNotice, type Shown } from './rules'
import { useShownThread } from './state'

/**
 * Both load lazily, so their code isn't part of the first download. The window's code is fetched
 * once there is something to show.
 */
const CallHost = lazy(() => import('@/communication/calls/CallHost'))
const MessengerWindow = lazy(() => import('./MessengerWindow'))

export default function FloatingMessenger() {
  const user = useAuthStore((session) => session.user)
  // The key mounts a new launcher when another user signs in, so an open window and its thread
  // don't carry over.
  return user && hasMessenger({ user }) ? <Launcher key={user.id} userId={user.id} /> : null
}

function Launcher({ userId }: { userId: string }) {
  const [shown, show] = useState<Shown>()
  const isOnPage = useLocation().pathname === '/communication'
  const navigate = useNavigate()

  useEffect(() => {
    // The event may come without a detail or with null. The window then opens with no ticket
    // chosen, since `show` still receives an object.
    const open = (event: Event) => show({ ticketId: (event as CustomEvent<Shown | null>).detail?.ticketId })
    addEventListener('open-floating-messenger', open)
    return () => removeEventListener('open-floating-messenger', open)
  }, [])

  useArrivals(userId, ({ threadId }) => {
    // `CommunicationCenterPage` reads this parameter and treats an empty one as no selection, so
    // an arrival without a thread id leads to the list.
    if (isOnPage) void navigate({ search: `?thread=${encodeURIComponent(threadId ?? '')}` })
    else show({ threadId })
  })

  return (
    <>
      <Apart>
        <CallHost />
      </Apart>
      <Apart onClose={() => show(undefined)}>{shown && <MessengerWindow shown={shown} onShow={show} />}</Apart>
    </>
  )
}

type NoticeProps = { notice: ArrivalNotice; onOpen: () => void; onClose: () => void }

/**
 * The sender is named before the text for broadcasts, and where the title differs from the sender.
 * A notice titled "Ani" from "Ani" shows the text alone; titled "Kelas 7A", it begins with "Ani:
 * ".
 */
const Notice = ({ notice, onOpen, onClose }: NoticeProps) => (
  <div role="status" className="flex items-start rounded-lg bg-raised shadow-card lg:w-96">
    <button type="button" className="min-w-0 grow py-2 pl-3 text-left" onClick={onOpen}>
      <span className="block truncate font-semibold">{notice.title}</span>
      <span className="line-clamp-2 text-sm text-muted">
        {(notice.isBroadcast || notice.senderName !== notice.title) && `${notice.senderName}: `}
        {notice.content}
      </span>
    </button>
    <IconButton label="Tutup pemberitahuan" icon={X} onClick={onClose} />
  </div>
)

/**
 * The fixed id makes a new arrival replace the notice on screen instead of stacking up. Each one
 * stays for 8 seconds.
 */
const ARRIVAL = { id: 'chat-arrival', duration: 8000 }

/** Keeps every list of the messenger current, and tells of the latest thing that somebody else has written. */
function useArrivals(userId: string, onOpen: (notice: ArrivalNotice) => void) {
  // The callback is new on every render. As an effect event it stays current without being a
  // dependency, so the socket listeners aren't set up again each time.
  const open = useEffectEvent(onOpen)
  useLiveRefresh(['internal-communication']) // after a time without a connection

  useEffect(() => {
    function refreshLists() {
      void readAgain(messengerQueryKeys.allThreads)
      void readAgain(messengerQueryKeys.unreadCount())
    }
    // The thread of the latest notice, kept for the subscription below. It belongs to this run of
    // the effect, and an arrival that raises no notice leaves it alone.
    let told: string | undefined
    function hear(arrival: Arrival, isBroadcast: boolean) {
      const threadId = threadOfArrival(arrival)
      if (threadId) void readAgain(messengerQueryKeys.messages(threadId))
      // Runs before the checks below, because own messages and those already in sight change the
      // lists and the unread count as well.
      refreshLists()
      const news = noticeOf(arrival, isBroadcast, userId)
      // A thread that is open in a hidden tab doesn't count as in sight, so its messages still
      // raise a notice.
      const isInSight = !!threadId && threadId === useShownThread.getState() && !document.hidden
      if (!news || isInSight) return
      told = threadId
      playPrepareTone()
      const close = () => toast.dismiss(ARRIVAL.id)
      // Closes the notice first, then opens the thread through the latest `onOpen`.
      const answer = () => {
        close()
        open(news)
      }
      toastNews(<Notice notice={news} onOpen={answer} onClose={close} />, ARRIVAL)
    }
    const stopListening = listen(SocketService, {
      'internal_comm:broadcast': (arrival: Arrival) => hear(arrival, true),
      'internal_comm:new_message': (arrival: Arrival) => hear(arrival, false),
      'internal_comm:new_thread': refreshLists,
    })
    // Reaching the thread by any way, such as the list, takes its notice down. A different thread
    // leaves the notice up, and so does closing one, because `shown` is then undefined.
    const stopFollowing = useShownThread.subscribe((shown) => shown && shown === told && toast.dismiss(ARRIVAL.id))
    return () => {
      stopListening()
      stopFollowing()
      toast.dismiss(ARRIVAL.id) // the next user must not read it
    }
  }, [userId])
}
