/*
 * Shows one thread with its heading, its messages and, where replies are allowed, the composer.
 * The thread itself is looked up in the list query, while the messages come from a query of their
 * own that grows by pages. While mounted, it announces its thread in `useShownThread`, which the
 * arrival notices consult, and it marks the thread read when the user can actually see it. The
 * same component serves the page and the compact floating window.
 */
import { focusManager, useQuery } from '@tanstack/react-query'
import clsx from 'clsx'
import { ArrowLeft, Phone, Presentation, Video } from 'lucide-react'
import { Fragment, useEffect, useState, useSyncExternalStore } from 'react'

import { formatHariTanggal } from '@/core/dates'
import { AppButton, IconButton } from '@/ui/controls/AppButton'
import { scrollable } from '@/ui/controls/scrollable'
import { FailedRead } from '@/ui/feedback/FailedRead'
import { Reading } from '@/ui/feedback/Feedback'

import { ThreadPicture } from './ChatAvatar'
import { Composer } from './Composer'
import { MessageBubble } from './MessageBubble'
import { messengerQueries } from './queries'
import { CATEGORIES, lastActivity, PRIORITIES, summaryOf, threadChip, threadKind, type MessengerThread } from './rules'
import { useShownThread } from './state'
import type { Members } from './useMembers'
import { useMarkRead } from './writes'

/**
 * The first request asks for this many messages, and each press of the button for as many more.
 * The button shows while the answer fills the limit: 50 of 50 may have older ones behind them, 37
 * of 50 can't. With exactly 50 in the thread, one press raises the limit to 100, 50 come back and
 * the button disappears.
 */
const PAGE = 50

type Props = {
  threadId: string
  members: Members
  /** In the floating window: text only. */
  isCompact?: boolean
  onBack: () => void
  /**
   * Without it, the heading has no meeting button.
   */
  onMeet?: (thread: MessengerThread) => void
}

export function Conversation(props: Props) {
  const { threadId, members, isCompact } = props
  const [limit, setLimit] = useState(PAGE)
  // Undefined until the list has loaded, or when the list doesn't contain the id. The messages and
  // the composer can show even then, but the heading keeps just its back button.
  const thread = useQuery(messengerQueries.threads()).data?.find(({ id }) => id === threadId)
  const messages = useQuery(messengerQueries.messages(threadId, limit))
  const { mutate: markRead } = useMarkRead()

  // Follows the focus as TanStack Query sees it, so that returning to the window renders again and
  // can mark the thread read.
  const isInSight = useSyncExternalStore(
    (tell) => focusManager.subscribe(tell),
    () => focusManager.isFocused(),
  )
  // False while the window is out of sight, the thread is read or the messages haven't loaded.
  // Otherwise it carries the time of the last activity, not a plain true, so a newer message in a
  // thread still unread changes the value and the effect below runs again. Without such a time,
  // true stands in.
  const unreadAt = isInSight && thread?.isUnread && messages.isSuccess && (lastActivity(thread) ?? true)
  useEffect(() => {
    if (unreadAt) markRead(threadId)
  }, [unreadAt, threadId, markRead])
  useEffect(() => {
    // The state is a bare id, so `true` replaces it as a whole. The cleanup empties it; otherwise
    // arrivals in a closed thread would still count as seen.
    useShownThread.setState(threadId, true)
    return () => useShownThread.setState(undefined, true)
  }, [threadId])

  return (
    <div className="flex min-h-0 min-w-0 grow flex-col">
      <Heading {...props} thread={thread} />
      {messages.data && <FailedRead query={messages} name="Pesan terbaru" />}
      {/* A reversed column stays at its end while messages arrive. */}
      <div {...scrollable('Isi percakapan')} className="flex min-h-0 grow flex-col-reverse overflow-y-auto bg-sunken">
        <div role="log" className="flex flex-col gap-2 p-3">
          {!messages.data && <Reading query={messages} name="Pesan" />}
          {messages.data?.length === 0 && <p className="py-8 text-center text-muted">Belum ada pesan.</p>}
          {messages.data?.length === limit && (
            <AppButton variant="ghost" size="sm" onClick={() => setLimit(limit + PAGE)}>
              Muat pesan sebelumnya
            </AppButton>
          )}
          {messages.data?.map((message, place, all) => (
            <Fragment key={message.id}>
              {dayOf(message) !== dayOf(all[place - 1]) && (
                <p className="text-center text-xs font-medium text-muted">{dayOf(message)}</p>
              )}
              <MessageBubble message={message} isCompact={isCompact} onSenderClick={members.showCard} />
            </Fragment>
          ))}
        </div>
      </div>
      {thread?.can_reply === false ? (
        <p className="border-t p-3 text-center text-sm text-muted">
          {threadKind(thread) === 'broadcast' ? 'Siaran ini tidak dapat dibalas.' : 'Percakapan ini sudah ditutup.'}
        </p>
      ) : (
        messages.data && <Composer threadId={threadId} isCompact={isCompact || thread?.otherUser?.user_id === ''} />
      )}
    </div>
  )
}

/**
 * The first message is compared with undefined, so its day is printed above it; later ones print a
 * day only where it differs from the message before.
 */
const dayOf = (message?: { created_at?: string }) => message?.created_at && formatHariTanggal(message.created_at)

/**
 * An unknown code is shown as it is, and a missing one gives an empty string, which `subtitleOf`
 * filters out.
 */
const wordFor = (words: Record<string, string>, code = '') => words[code] ?? code

function subtitleOf(thread: MessengerThread) {
  // Only a `DISPOSISI` thread between members gets the long line. With no category or priority but
  // marked confidential it reads "Disposisi • 🔒 Rahasia"; every other thread shows its chip.
  if (thread.type !== 'DISPOSISI' || threadKind(thread) !== 'members') return threadChip(thread)
  const marks = [
    wordFor(CATEGORIES, thread.category),
    wordFor(PRIORITIES, thread.priority),
    thread.is_confidential && '🔒 Rahasia',
  ]
  return ['Disposisi', ...marks].filter(Boolean).join(' • ')
}

function Heading({ thread, members, isCompact, onBack, onMeet }: Props & { thread?: MessengerThread }) {
  // An `otherUser` with an empty `user_id` leaves the name visible but disables the card button
  // and hides both calls. The meeting button needs `other` to be absent altogether.
  const other = thread?.otherUser && summaryOf(thread.otherUser)
  return (
    <div className="flex shrink-0 items-center gap-1 border-b px-1.5 py-1.5">
      <IconButton
        label="Kembali ke daftar percakapan"
        icon={ArrowLeft}
        className={clsx(!isCompact && 'md:hidden')}
        onClick={onBack}
      />
      {thread && (
        <button
          type="button"
          disabled={!other?.user_id}
          className="flex min-w-0 grow items-center gap-2.5 text-left md:pl-1.5"
          onClick={() => other && members.showCard(other)}
        >
          <ThreadPicture thread={thread} size="md" />
          <span className="min-w-0">
            <span className="block font-semibold max-lg:leading-tight max-lg:wrap-anywhere lg:truncate">
              {thread.title}
            </span>
            <span className="block truncate text-xs text-muted">{subtitleOf(thread)}</span>
          </span>
        </button>
      )}
      {thread && other?.user_id && (
        <>
          <IconButton
            label={`Telepon ${other.name}`}
            icon={Phone}
            onClick={() => members.call(other, 'AUDIO', thread.id)}
          />
          <IconButton
            label={`Panggilan video ${other.name}`}
            icon={Video}
            onClick={() => members.call(other, 'VIDEO', thread.id)}
          />
        </>
      )}
      {thread && !other && onMeet && threadKind(thread) !== 'broadcast' && (
        <AppButton variant="outline" size="sm" title="Masuk ruang rapat percakapan ini" onClick={() => onMeet(thread)}>
          <Presentation aria-hidden /> Rapat
        </AppButton>
      )}
    </div>
  )
}
