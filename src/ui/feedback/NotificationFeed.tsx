/*
 * Lists recent notifications, or in their place a line for loading, failure or an empty list. All
 * data and the marking as read come from `feed`, which the caller obtains and passes in, so
 * nothing is fetched or stored here. A press marks the entry as read and then follows its path, if
 * it has one: a web address opens in a new tab, a path within the app closes the holder through
 * onLeave and navigates.
 */
import { useNavigate } from 'react-router'

import { formatTanggalJam } from '@/core/dates'
import { isWebAddress } from '@/core/links'
import type { useNotifications } from '@/core/notifications'
import { AppButton } from '@/ui/controls/AppButton'

import { NotificationIcon } from './NotificationIcon'

/** What holds the news closes as one of them opens its page. */
type Props = { feed: ReturnType<typeof useNotifications>; onLeave: () => void }

/** The signed-in user's news, marked as read by a press. */
export function NotificationFeed({ feed, onLeave }: Props) {
  const { recent, loading, error, unreadCount, isUnread, markAsReadLocal, markAllAsReadLocal, reload } = feed
  const navigate = useNavigate()
  // The order of these returns matters: while loading, the list may be empty too, and would
  // otherwise be reported as having no news.
  if (loading) return <p className="px-5 py-4 text-muted">Memuat notifikasi...</p>
  // A failure takes over only when there is nothing to show; entries that are already there stay
  // visible and usable.
  if (error && recent.length === 0)
    return (
      <div role="alert" className="flex items-center justify-between gap-3 px-5 py-2">
        {error}
        <AppButton variant="outline" size="sm" onClick={() => void reload()}>
          Coba lagi
        </AppButton>
      </div>
    )
  if (recent.length === 0) return <p className="px-5 py-4 text-muted">Belum ada notifikasi.</p>
  // An entry without a subject shows its message as the heading, and the message is not repeated
  // below. The button for marking all is there only while something is unread.
  return (
    <div>
      {unreadCount > 0 && (
        <div className="flex justify-end px-3 pt-2">
          <AppButton variant="ghost" size="sm" onClick={markAllAsReadLocal}>
            Tandai semua dibaca
          </AppButton>
        </div>
      )}
      <ul>
        {recent.map(({ id, type, status, subject, message, created_at, path }) => (
          <li key={id}>
            <button
              type="button"
              className="flex w-full gap-3 px-5 py-2.5 text-left hover:bg-hover"
              onClick={() => {
                // Comes before any look at the path, so an entry that leads nowhere is marked as
                // well.
                markAsReadLocal(id)
                // `noopener` keeps the opened page from reaching this window.
                if (isWebAddress(path)) window.open(path, '_blank', 'noopener')
                // Ends here for a missing path and for one without a leading slash, so the holder
                // stays open when the user does not leave the page.
                if (!path?.startsWith('/')) return
                onLeave()
                void navigate(path)
              }}
            >
              <NotificationIcon type={type} status={status} />
              <span className="min-w-0 grow">
                <span className={isUnread(id) ? 'font-semibold' : ''}>{subject || message}</span>
                {subject && message && <span className="block text-sm text-muted">{message}</span>}
                <span className="block text-sm text-muted">{formatTanggalJam(created_at)}</span>
              </span>
              {isUnread(id) && (
                <span role="img" aria-label="Belum dibaca" className="mt-1.5 size-2 shrink-0 rounded-full bg-pick" />
              )}
            </button>
          </li>
        ))}
      </ul>
    </div>
  )
}
