/*
 * Shows the WhatsApp log under three tabs: conversations, groups and a broadcast panel. Just the
 * chosen tab is mounted, so its search, list length and open item are gone once another is picked.
 * Conversations and Groups each read a list by query, keep what is open in their own state and
 * hand both to Panes, which lays the list beside the opened item. What a link asks for passes from
 * the props into the first state of Conversations.
 */
import { useQuery } from '@tanstack/react-query'
import clsx from 'clsx'
import { ArrowLeft, MessagesSquare, RefreshCw, Users } from 'lucide-react'
import { lazy, Suspense, useState, type ReactNode } from 'react'

import { toWaNumber } from '@/core/links'
import { Facts } from '@/ui/cards/Facts'
import { AppButton, IconButton } from '@/ui/controls/AppButton'
import { DebouncedSearchInput } from '@/ui/controls/DebouncedSearchInput'
import { TabSwitcher } from '@/ui/controls/Tabs'
import { Notice, Reading, Spinner } from '@/ui/feedback/Feedback'

import { ChatConversation, ChatEmptyState } from './ChatConversation'
import { ChatAvatar, ChatContactRow, ChatGroupRow } from './ChatRows'
import { whatsappQueries } from './queries'
import type { ChatContact } from './rules'
import { useReloadGroups } from './writes'

/**
 * The panel's code is fetched when the broadcast tab is first opened, and the Suspense around it
 * shows a spinner meanwhile.
 */
const KbmSlotBroadcastPanel = lazy(() => import('./KbmSlotBroadcastPanel'))

/** The conversation that a link has asked for. */
type Opening = { search?: string; phone?: string }

/**
 * The literal ids from as const give the view state its type, so a new tab needs an entry here and
 * a branch in the view below.
 */
const views = [
  { id: 'chats', label: 'Percakapan' },
  { id: 'groups', label: 'Grup' },
  { id: 'broadcast', label: 'Siaran KBM' },
] as const

export default function WhatsAppChatLogView(opening: Opening) {
  const [view, setView] = useState<(typeof views)[number]['id']>('chats')
  return (
    <div className="grid grid-cols-1 gap-2 lg:gap-3">
      <TabSwitcher
        aria-label="Log WhatsApp"
        className="max-lg:mx-gutter max-lg:mt-2"
        options={views}
        activeTab={view}
        onChange={setView}
      />
      {view === 'chats' && <Conversations {...opening} />}
      {view === 'groups' && <Groups />}
      <Suspense fallback={<Spinner />}>{view === 'broadcast' && <KbmSlotBroadcastPanel />}</Suspense>
    </div>
  )
}

/**
 * How many rows are asked for at first and added by each press of the button under the list: 50,
 * then 100, then 150.
 */
const STEP = 50

/**
 * The props are read only on mounting. A later change of them has no effect here, which is why the
 * page keys the view by the query; coming back to this tab applies the link again.
 */
function Conversations(opening: Opening) {
  const [search, setSearch] = useState(opening.search ?? '')
  const [limit, setLimit] = useState(STEP)
  // A phone in the link opens its conversation before the list has arrived, with the link's search
  // as its name for the time being. A search without a phone just fills the search field.
  const [open, setOpen] = useState<Pick<ChatContact, 'phone' | 'nama'> | undefined>(
    opening.phone ? { phone: opening.phone, nama: opening.search } : undefined,
  )
  // The rows drawn are those of this one read and nothing is joined to them, so asking for more
  // raises the limit instead of naming a next page. A new search keeps the limit reached. Trimming
  // makes "ani " and "ani" the same request.
  const list = useQuery(whatsappQueries.conversations(search.trim(), limit))
  // A link names the number as the register keeps it, the log as WhatsApp does.
  const isOpen = ({ phone }: ChatContact) => !!open && toWaNumber(phone) === toWaNumber(open.phone)
  // The listed row comes first, since it has the name as last read. If the search or the limit
  // leaves it out, what was opened stands in, so a conversation does not close while someone
  // types.
  const shown = list.data?.rows.find(isOpen) ?? open
  return (
    <Panes
      tools={
        <DebouncedSearchInput
          placeholder="Cari nama atau nomor..."
          className="lg:w-full"
          value={search}
          onChange={setSearch}
        />
      }
      open={
        shown && {
          id: shown.phone,
          name: shown.nama,
          line: shown.phone,
          content: <ChatConversation key={shown.phone} phone={shown.phone} />,
        }
      }
      onBack={() => setOpen(undefined)}
    >
      {!list.data && <Reading query={list} name="Percakapan" />}
      {list.data?.rows.length === 0 && <Notice icon={MessagesSquare} title="Tidak ada percakapan" />}
      {list.data?.rows.map((contact) => (
        <ChatContactRow
          key={contact.phone}
          contact={contact}
          isActive={isOpen(contact)}
          onClick={() => setOpen(contact)}
        />
      ))}
      {list.data && list.data.pages > 1 && (
        <AppButton
          variant="ghost"
          className="w-full"
          isLoading={list.isPlaceholderData}
          onClick={() => setLimit(limit + STEP)}
        >
          Muat lebih banyak
        </AppButton>
      )}
    </Panes>
  )
}

function Groups() {
  const groups = useQuery(whatsappQueries.groups())
  const reload = useReloadGroups()
  const [openId, setOpenId] = useState<string>()
  // Only the id is kept and the group is looked up in the latest list. A reload thus renews its
  // name and member count, and a group no longer listed closes by itself.
  const group = groups.data?.find(({ id }) => id === openId)
  return (
    <Panes
      tools={
        <AppButton variant="outline" className="w-full" isLoading={reload.isPending} onClick={() => reload.mutate()}>
          {!reload.isPending && <RefreshCw aria-hidden />} Muat Ulang dari WhatsApp
        </AppButton>
      }
      open={
        group && {
          id: group.id,
          name: group.subject || 'G',
          line: `${group.participantsCount} Anggota`,
          content: (
            <div className="grow bg-surface p-3">
              <Facts
                facts={{ 'ID grup': group.id, 'Yang dapat mengirim': group.announce ? 'Hanya admin' : 'Semua anggota' }}
              />
            </div>
          ),
        }
      }
      onBack={() => setOpenId(undefined)}
    >
      {!groups.data && <Reading query={groups} name="Daftar grup" />}
      {groups.data?.length === 0 && (
        <Notice icon={Users} title="Tidak ada grup" text="Pastikan nomor sekolah terhubung." />
      )}
      {groups.data?.map((one) => (
        <ChatGroupRow key={one.id} group={one} isActive={one.id === openId} onClick={() => setOpenId(one.id)} />
      ))}
    </Panes>
  )
}

type PanesProps = {
  tools: ReactNode
  /** The list. */
  children: ReactNode
  /**
   * Undefined while nothing is open: a wide card then shows the empty state on the right, a narrow
   * one the list alone. The id stands in for an empty name and also goes to the avatar as its
   * phone.
   */
  open?: { id: string; name?: string | null; line: string; content: ReactNode }
  /**
   * Has to clear open, for nothing else brings the list back in a narrow card. Its button is
   * hidden where both panes fit.
   */
  onBack: () => void
}

/** A list beside what is open of it; where there is room for only one, the one or the other. */
const Panes = ({ tools, children, open, onBack }: PanesProps) => (
  <div className="@container card">
    <div className="flex h-[calc(100dvh-12rem-var(--news))] min-h-96">
      <div className={clsx('flex w-full min-w-0 shrink-0 flex-col @2xl:w-80 @2xl:border-r', open && '@max-2xl:hidden')}>
        <div className="border-b p-2">{tools}</div>
        <div className="min-h-0 grow overflow-y-auto">{children}</div>
      </div>
      <div className={clsx('flex min-w-0 grow flex-col bg-sunken', !open && '@max-2xl:hidden')}>
        {open && (
          <header className="flex items-center gap-2 border-b bg-surface px-3 py-2">
            <IconButton label="Kembali ke daftar" icon={ArrowLeft} className="-ml-2 @2xl:hidden" onClick={onBack} />
            <ChatAvatar phone={open.id} nama={open.name} size="sm" />
            <div className="min-w-0">
              <h3 className="truncate text-base font-semibold">{open.name || open.id}</h3>
              <p className="text-xs text-muted">{open.line}</p>
            </div>
          </header>
        )}
        {open?.content ?? <ChatEmptyState />}
      </div>
    </div>
  </div>
)
