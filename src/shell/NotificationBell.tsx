/*
 * Puts a bell with a counter in the top bar and opens the list of notifications beneath it. One
 * call of the notifications hook feeds both the counter and the list, so they show the same state.
 * The list is mounted only while open.
 */
import { Bell } from 'lucide-react'
import { useRef, useState } from 'react'

import { useNotifications } from '@/core/notifications'
import { IconButton } from '@/ui/controls/AppButton'
import { Floating } from '@/ui/controls/Floating'
import { Counter } from '@/ui/feedback/Badge'
import { NotificationFeed } from '@/ui/feedback/NotificationFeed'

/** In the top bar: how much is new, and the news themselves. */
export default function NotificationBell({ className }: { className?: string }) {
  const feed = useNotifications()
  const [isOpen, setOpen] = useState(false)
  // Wraps the button and the counter together and serves as the anchor for the floating list.
  const bell = useRef<HTMLSpanElement>(null)
  // Spoken as part of the button's label, which is why the counter itself is hidden from screen
  // readers. At zero both leave it out.
  const { unreadCount } = feed
  return (
    <span ref={bell} className="relative inline-flex">
      <IconButton
        label={unreadCount ? `Notifikasi, ${unreadCount} belum dibaca` : 'Notifikasi'}
        icon={Bell}
        aria-expanded={isOpen}
        className={className}
        onClick={() => setOpen(!isOpen)}
      />
      {unreadCount > 0 && (
        <Counter className="pointer-events-none absolute top-0 right-0" aria-hidden>
          {unreadCount}
        </Counter>
      )}
      {isOpen && (
        <Floating
          anchor={bell}
          className="w-96 max-w-full"
          role="dialog"
          aria-label="Notifikasi"
          onClose={() => setOpen(false)}
        >
          <NotificationFeed feed={feed} onLeave={() => setOpen(false)} />
        </Floating>
      )}
    </span>
  )
}
