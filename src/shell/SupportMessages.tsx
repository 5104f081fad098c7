import { useEffect, useEffectEvent, useState } from 'react'
import toast from 'react-hot-toast'

import { playPrepareTone } from '@/core/alerts'
import { newId } from '@/core/ids'
import { logger } from '@/core/logger'
import { useAuthStore } from '@/core/session'
import { SocketService } from '@/core/socket'
import { toastNews } from '@/core/toasts'

/** One line of the talk between a school and the platform's support. */
export type SupportMessage = {
  id?: string
  ticket_id: string
  sender_type: 'CUSTOMER' | 'SUPPORT'
  message: string
  Sender?: { full_name?: string }
}

/** As many as the server may send once more after a reconnection. */
const REMEMBERED = 100

/** Tells support staff what schools write, and everybody else what support answers. */
export function useSupportMessages() {
  const role = useAuthStore(({ user }) => user?.role.name ?? '')
  const [seen] = useState(() => new Set<string>())

  const receive = useEffectEvent((news: SupportMessage) => {
    const { id, ticket_id, sender_type } = news
    if (!id) return
    if (seen.has(id)) return logger.info('[SocketContext] Duplicate message toast suppressed:', id)
    seen.add(id)
    if (seen.size > REMEMBERED) seen.delete([...seen][0]!)

    const isForStaff = ['SUPERADMIN', 'PLATFORM_SUPPORT'].includes(role)
    if (sender_type !== (isForStaff ? 'CUSTOMER' : 'SUPPORT')) return
    const { __ACTIVE_FLOATING_TICKET_ID__: shown } = globalThis as { __ACTIVE_FLOATING_TICKET_ID__?: string }
    if (shown && shown === ticket_id) {
      return logger.info('[SocketContext] Suppressing toast, user is actively chatting in FloatingMessenger')
    }
    if (location.pathname.includes('/support')) return
    playPrepareTone()
    const options = { id: newId(), duration: 8000 }
    // Its time runs from when it can be read, not while its code is being loaded.
    import('./SupportToast').then(
      ({ default: SupportToast }) =>
        toastNews(<SupportToast {...news} isForStaff={isForStaff} onOpen={() => toast.dismiss(options.id)} />, options),
      () => toast(`"${news.message}"`, options),
    )
  })
  useEffect(() => {
    const hear = (news: SupportMessage) => receive(news)
    SocketService.subscribe('support:message', hear)
    return () => SocketService.unsubscribe('support:message', hear)
  }, [])
}
