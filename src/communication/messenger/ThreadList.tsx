/*
 * Lists the user's conversations with a search field above them. The threads are loaded once
 * through the shared query and filtered by title in the browser, so typing causes no request. Each
 * row derives its chip, preview and time from the thread and reports a click with the thread's id.
 */
import { useQuery } from '@tanstack/react-query'
import clsx from 'clsx'
import { MessagesSquare, Search } from 'lucide-react'
import { useState } from 'react'

import { formatJam, formatTanggal } from '@/core/dates'
import { mentions } from '@/core/search'
import { AppInput } from '@/ui/controls/AppInput'
import { Badge } from '@/ui/feedback/Badge'
import { Notice, Reading } from '@/ui/feedback/Feedback'

import { ThreadPicture } from './ChatAvatar'
import { messengerQueries } from './queries'
import { lastActivity, threadChip, threadPreview, type MessengerThread } from './rules'

/**
 * Without a selected id, as in the floating window, no row is marked.
 */
type Props = { selectedId?: string; onSelect: (threadId: string) => void }

export function ThreadList({ selectedId, onSelect }: Props) {
  const threads = useQuery(messengerQueries.threads())
  const [search, setSearch] = useState('')
  // Stays undefined until there is data, which tells loading or failure apart from an empty list.
  // An empty list then reads as "not found" or "none yet", depending on whether something was
  // searched.
  const found = threads.data?.filter(({ title }) => mentions(search, title))
  return (
    <>
      <div className="p-3">
        <AppInput
          type="search"
          aria-label="Cari percakapan"
          placeholder="Cari percakapan..."
          leftIcon={Search}
          value={search}
          onChange={({ target }) => setSearch(target.value)}
        />
      </div>
      <div className="min-h-0 grow overflow-y-auto">
        {!found && <Reading query={threads} name="Percakapan" />}
        {found?.length === 0 && (
          <Notice icon={MessagesSquare} title={search ? 'Percakapan tidak ditemukan' : 'Belum ada percakapan'} />
        )}
        <ul>
          {found?.map((thread) => (
            <li key={thread.id}>
              <ThreadRow thread={thread} isSelected={thread.id === selectedId} onClick={() => onSelect(thread.id)} />
            </li>
          ))}
        </ul>
      </div>
    </>
  )
}

/**
 * Activity of today shows its time, anything else its date without the year. Formatted days are
 * compared, not hours passed: at 00:10, a message from 23:50 already shows a date. Without a time
 * the result is undefined and the place stays blank.
 */
const whenText = (at?: string) =>
  at && (formatTanggal(at) === formatTanggal(new Date()) ? formatJam(at) : formatTanggal(at, { year: undefined }))

function ThreadRow({
  thread,
  isSelected,
  onClick,
}: {
  thread: MessengerThread
  isSelected: boolean
  onClick: () => void
}) {
  const { title, isUnread } = thread
  const chip = threadChip(thread)
  // Shared by the time and the preview, so both stand out together on an unread thread.
  const weight = isUnread ? 'font-semibold' : 'text-muted'
  // Selection takes precedence over unread for the background, but the bold text and the dot still
  // mark an unread row. In threads with another user the chip gives way to the title on narrower
  // screens. The dot has a label of its own because colour alone says nothing to a screen reader.
  return (
    <button
      type="button"
      aria-current={isSelected}
      className={clsx(
        'flex w-full items-center gap-3 px-3 py-2 text-left',
        isSelected ? 'bg-pick-soft' : isUnread ? 'bg-present' : 'hover:bg-hover',
      )}
      onClick={onClick}
    >
      <ThreadPicture thread={thread} size="lg" />
      <span className="min-w-0 grow">
        <span className="flex items-center gap-1.5">
          <span
            title={title}
            className={clsx('max-lg:wrap-anywhere lg:truncate', isUnread ? 'font-bold' : 'font-medium')}
          >
            {title}
          </span>
          {chip && <Badge className={clsx('text-2xs', thread.otherUser && 'max-lg:hidden')}>{chip}</Badge>}
          <span className={clsx('ml-auto shrink-0 text-xs', weight)}>{whenText(lastActivity(thread))}</span>
        </span>
        <span className="flex items-center gap-2">
          <span className={clsx('grow truncate text-sm', weight)}>{threadPreview(thread)}</span>
          {isUnread && (
            <span role="img" aria-label="Belum dibaca" className="size-2.5 shrink-0 rounded-full bg-green-solid" />
          )}
        </span>
      </span>
    </button>
  )
}
