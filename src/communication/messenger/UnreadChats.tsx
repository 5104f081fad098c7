/*
 * Shows the number of unread chats, and nothing at zero or before it is known.
 */
import { Counter } from '@/ui/feedback/Badge'

import { useUnreadChats } from './queries'

export default function UnreadChats({ className }: { className?: string }) {
  const unread = useUnreadChats()
  return !!unread && <Counter className={className}>{unread}</Counter>
}
