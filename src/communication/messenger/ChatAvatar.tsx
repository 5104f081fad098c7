/*
 * Draws the round pictures of the messenger. `ChatAvatar` shows a stored photo and falls back to
 * initials, and `ThreadPicture` picks the right picture for a thread by its kind. Both share the
 * same shape and size classes, so they line up in a list.
 */
import clsx from 'clsx'

import { StoredPhoto } from '@/ui/people/StoredPhoto'

import { chatInitials, threadKind, type MessengerThread } from './rules'

const sizes = {
  xs: 'size-6 text-2xs',
  sm: 'size-8 text-xs',
  md: 'size-10 text-sm',
  lg: 'size-11',
  xl: 'size-16 text-xl',
}
const round = 'grid shrink-0 place-items-center overflow-hidden rounded-full font-semibold'

type Props = {
  src?: string | null
  name?: string
  size?: keyof typeof sizes
  isBroadcast?: boolean
  isGroup?: boolean
  className?: string
}

export function ChatAvatar({ src, name, size = 'md', isBroadcast, isGroup, className }: Props) {
  // A broadcast wins over a group when both are set, here and in the choice of letters below.
  const colour = isBroadcast ? 'bg-amber-soft' : isGroup ? 'bg-teal-soft text-teal-ink' : 'bg-blue-soft text-blue-ink'
  const letters = <span aria-hidden>{isBroadcast ? '📢' : chatInitials(name)}</span>
  return (
    <span className={clsx(round, sizes[size], colour, className)}>
      <StoredPhoto foto={src} alt={name || 'Avatar'} className="size-full object-cover" fallback={letters} />
    </span>
  )
}

/**
 * Broadcasts and threads between members go through `ChatAvatar`; the remaining kinds get an
 * emoji, hidden from screen readers. For members, the thread's own picture comes before that of
 * the other user.
 */
export function ThreadPicture({ thread, size }: { thread: MessengerThread; size: 'md' | 'lg' }) {
  const kind = threadKind(thread)
  if (kind === 'broadcast') return <ChatAvatar isBroadcast size={size} />
  if (kind === 'members')
    return <ChatAvatar src={thread.avatar || thread.otherUser?.avatar} name={thread.title} size={size} />
  return (
    <span aria-hidden className={clsx(round, sizes[size], 'bg-teal-soft')}>
      {kind === 'class' ? '🏫' : '👥'}
    </span>
  )
}
