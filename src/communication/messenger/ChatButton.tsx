/*
 * Shows the button that opens the messenger, with the number of unread chats on top. The counter
 * is hidden from screen readers because the button's label already speaks the number.
 */
import { MessageCircle } from 'lucide-react'

import { IconButton } from '@/ui/controls/AppButton'
import { Counter } from '@/ui/feedback/Badge'

import { useUnreadChats } from './queries'
import { openMessenger } from './state'

export default function ChatButton() {
  const unread = useUnreadChats()
  // An undefined count hides the whole button, whereas 0 shows it without a counter.
  if (unread === undefined) return null
  return (
    <span className="relative -mr-3 inline-flex">
      <IconButton
        label={unread ? `Obrolan, ${unread} belum dibaca` : 'Obrolan'}
        icon={MessageCircle}
        onClick={openMessenger}
      />
      {unread > 0 && (
        <Counter className="pointer-events-none absolute top-0 right-0" aria-hidden>
          {unread}
        </Counter>
      )}
    </span>
  )
}
