/*
 * Shows who is connected now, either as a card with counts by role or as a button that opens a
 * searchable list. Both forms draw on the same hook for their numbers. The menu calls it once and
 * passes the whole result to the list, so the button and the open list agree. The list filters the
 * users first and then draws only part of the matches, and each row works out whether it is the
 * signed-in user's own.
 */
import clsx from 'clsx'
import { GraduationCap, Presentation, ShieldUser, User, Users, X } from 'lucide-react'
import { useRef, useState } from 'react'

import { formatJam } from '@/core/dates'
import { mentions } from '@/core/search'
import { useAuthStore } from '@/core/session'
import { AppButton, IconButton } from '@/ui/controls/AppButton'
import { Floating } from '@/ui/controls/Floating'
import { useGrowing } from '@/ui/data/rows'
import { AppAlert } from '@/ui/feedback/AppAlert'
import { Badge } from '@/ui/feedback/Badge'
import { mergeClassNames } from '@/ui/theme/classNames'

import type { ActiveUser } from './presence'
import { useActiveUsers } from './useActiveUsers'

type Props = { className?: string; variant?: 'navbar' | 'card' }

/** Who of the school is connected now: behind a button, or as a card. */
export default function TopbarUserMenu({ className, variant = 'navbar' }: Props) {
  // The forms are separate components with their own hooks, so another variant mounts afresh and
  // loses state such as an open list.
  const Form = variant === 'card' ? PresenceCard : PresenceMenu
  return <Form className={className} />
}

/**
 * Hidden from screen readers, since the number beside it says the same in words.
 */
const Live = () => <span className="size-2 shrink-0 animate-pulse rounded-full bg-green-solid" aria-hidden />

function PresenceCard({ className }: { className?: string }) {
  // The summary may not be there yet. The role list then has no children, and its empty:hidden
  // class removes it together with its margin.
  const { summary, activeCount } = useActiveUsers()
  return (
    <section className={mergeClassNames('card p-4', className)}>
      <h3 className="flex items-center gap-2 font-semibold">
        <Live />
        Live Active Users
        <Badge variant="success" className="ml-auto">
          {activeCount} Online
        </Badge>
      </h3>
      <dl className="mt-3 grid grid-cols-[repeat(auto-fit,minmax(7rem,1fr))] gap-2 empty:hidden">
        {Object.entries(summary?.roles ?? {}).map(([role, count]) => (
          <div key={role} className="rounded-md bg-sunken px-3 py-2">
            <dt className="truncate text-xs text-muted">{role}</dt>
            <dd className="text-lg font-semibold">{count}</dd>
          </div>
        ))}
      </dl>
    </section>
  )
}

function PresenceMenu({ className }: { className?: string }) {
  const presence = useActiveUsers()
  const [isOpen, setOpen] = useState(false)
  // The floating panel is anchored to this button, so the ref has to stay on it.
  const button = useRef<HTMLButtonElement>(null)
  function toggle() {
    // Only opening asks for fresh data. The request is not awaited, so the list appears at once
    // with what is already known and changes when the answer comes.
    if (!isOpen) void presence.refresh()
    setOpen(!isOpen)
  }
  return (
    <>
      <AppButton
        ref={button}
        variant="ghost"
        title="Klik untuk melihat user yang sedang login aktif"
        aria-expanded={isOpen}
        className={className}
        onClick={toggle}
      >
        <Live />
        <Users aria-hidden />
        <span>
          {presence.activeCount} <span className="max-sm:sr-only">Aktif</span>
        </span>
      </AppButton>
      {isOpen && (
        <Floating
          anchor={button}
          role="dialog"
          aria-label="User Aktif Realtime"
          className="flex w-96 flex-col overflow-hidden"
          onClose={() => setOpen(false)}
        >
          <ActiveUserList {...presence} onClose={() => setOpen(false)} />
        </Floating>
      )}
    </>
  )
}

/**
 * Derived from the hook's return type, because the menu spreads the hook's result into the list; a
 * change in the hook is thus type-checked here too.
 */
type ListProps = ReturnType<typeof useActiveUsers> & { onClose: () => void }

function ActiveUserList({ summary, activeCount, isLoading, error, onClose }: ListProps) {
  // Closing unmounts the list, so every opening starts with an empty search.
  const [search, setSearch] = useState('')
  // Name and role are both searched. The header keeps counting everybody, because activeCount and
  // the role counts do not pass through this filter.
  const users = (summary?.users ?? []).filter(({ name, role }) => mentions(search, name, role))
  // Takes the filtered users, so the growing follows the search. The count says how many rows to
  // draw, and the end ref sits on a thin strip below them that exists only while more remain.
  const { count, isComplete, end } = useGrowing(users, 40)
  return (
    <>
      <header className="flex items-center gap-2 border-b py-2 pr-2 pl-4">
        <div className="grow">
          <h2 className="font-semibold">User Aktif Realtime</h2>
          <p className="text-sm text-muted">
            {activeCount} user terhubung ({summary?.connections ?? activeCount} koneksi)
          </p>
        </div>
        <IconButton label="Tutup daftar user aktif" icon={X} onClick={onClose} />
      </header>
      <div className="grid gap-2 border-b px-4 py-3">
        <div className="flex flex-wrap gap-1.5 empty:hidden">
          {Object.entries(summary?.roles ?? {}).map(([role, count]) => (
            <Badge key={role}>
              <RoleIcon role={role} />
              {role}: {count}
            </Badge>
          ))}
        </div>
        <input
          type="search"
          aria-label="Cari user aktif"
          placeholder="Cari nama atau role..."
          className="control"
          value={search}
          onChange={({ target }) => setSearch(target.value)}
        />
      </div>
      {error && (
        <AppAlert variant="destructive" size="sm" className="mx-4 mt-3">
          {error}
        </AppAlert>
      )}
      {users.length > 0 ? (
        <div className="min-h-0 grow overflow-y-auto">
          <ul className="divide-y">
            {users.slice(0, count).map((user) => (
              <UserRow key={user.userId} {...user} />
            ))}
          </ul>
          {!isComplete && <div ref={end} className="h-px" />}
        </div>
      ) : (
        <p className="px-4 py-6 text-center text-muted">{emptyText()}</p>
      )}
      <footer className="border-t px-4 py-2 text-center text-xs text-muted">
        Realtime via WebSocket Engine • Auto-refresh
      </footer>
    </>
  )

  function emptyText() {
    // The loading text needs both a missing summary and a running request. A refresh with an empty
    // but known summary therefore keeps saying that nobody is connected, without flickering.
    if (!summary && isLoading) return 'Memuat data sesi aktif...'
    // An empty result with a search means no match; without one it means no users.
    return search ? 'Tidak ada user yang cocok' : 'Belum ada user yang terhubung'
  }
}

function UserRow({ userId, name, role, tabsCount, connectedAt }: ActiveUser) {
  const me = useAuthStore(({ user }) => user)
  // With nobody signed in the id is undefined and matches no listed user, so no row is marked.
  const isMe = userId === me?.id
  // On one's own row the generic name 'Pengguna' counts as no name, and the session's full name
  // replaces it. A real name from the list is kept.
  const ownName = isMe && (!name || name === 'Pengguna') && me.full_name
  // For example, one's own row named 'Pengguna' shows 'Rina' if that is the session's full name,
  // and stays 'Pengguna' if there is none. 'Anda' appears only when the listed name is empty as
  // well.
  const shown = ownName || name || (isMe ? 'Anda' : 'Pengguna')
  return (
    <li className={clsx('flex items-center gap-3 px-4 py-2', isMe && 'bg-pick-soft')}>
      <span
        className="grid size-8 shrink-0 place-items-center rounded-full bg-work-soft text-xs font-semibold text-work-ink"
        aria-hidden
      >
        {shown.slice(0, 2).toUpperCase()}
      </span>
      <div className="min-w-0 grow">
        <div className="flex items-center gap-2">
          <span className="min-w-0 font-medium wrap-break-word">{shown}</span>
          {isMe && <Badge variant="info">Anda</Badge>}
        </div>
        <div className="flex items-center gap-1 text-sm text-muted">
          <RoleIcon role={role} />
          {role}
          {tabsCount > 1 && ` • ${tabsCount} tab`}
        </div>
      </div>
      <time className="text-sm text-muted">{formatJam(connectedAt)}</time>
    </li>
  )
}

/**
 * The first word contained in the role wins, so the order matters for a role that contains two of
 * them.
 */
const icons = [
  ['ADMIN', ShieldUser],
  ['GURU', Presentation],
  ['SISWA', GraduationCap],
] as const

function RoleIcon({ role }: { role: string }) {
  // This looks for a part of the code, so 'SUPERADMIN' gets the icon of 'ADMIN'. The comparison is
  // case-sensitive and expects upper-case codes; whatever matches nothing gets the plain user
  // icon.
  const Icon = icons.find(([word]) => role.includes(word))?.[1] ?? User
  return <Icon className="size-3.5" aria-hidden />
}
