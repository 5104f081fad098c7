/*
 * Hosts the floating chat window, which shows one of three things: a support ticket, a
 * conversation or the list of threads. What is shown belongs to the parent, so every move goes
 * through onShow, and the window keeps no copy of it. While a ticket is open, its id is also
 * published on a global for code outside React's tree.
 */
import { ArrowLeft, Maximize2, SquarePen, X } from 'lucide-react'
import { Suspense, useEffect } from 'react'
import { useNavigate } from 'react-router'

import { SupportConversation } from '@/platform/embeds'
import { IconButton } from '@/ui/controls/AppButton'
import { useLayer } from '@/ui/dialog/layers'
import { Spinner } from '@/ui/feedback/Feedback'
import { InfraErrorBoundary } from '@/ui/frame/InfraErrorBoundary'

import { Conversation } from './Conversation'
import type { Shown } from './rules'
import { ThreadList } from './ThreadList'
import { useMembers } from './useMembers'

type Props = { shown: Shown; onShow: (shown: Shown | undefined) => void }

/** Beside the page where there is room for both; else a sheet over it, which on a phone fills the screen. */
export default function MessengerWindow({ shown: { threadId, ticketId }, onShow }: Props) {
  const navigate = useNavigate()
  // Called without an id, this leads back to the list and drops any ticket; only onShow(undefined)
  // closes the window.
  const select = (id?: string) => onShow({ threadId: id })
  const members = useMembers(select)
  const close = () => onShow(undefined)
  // The number matches the z-45 classes of the backdrop and the panel below, so they should change
  // together.
  useLayer(true, { zIndex: 45, onEscape: close })

  // The support's answers raise no toast while they can be read here.
  useEffect(() => {
    // When the ticket changes, React runs the old cleanup before this effect, so the new id is
    // what remains. Closing the window clears it.
    Object.assign(globalThis, { __ACTIVE_FLOATING_TICKET_ID__: ticketId ?? '' })
    return () => void Object.assign(globalThis, { __ACTIVE_FLOATING_TICKET_ID__: '' })
  }, [ticketId])

  // Only a thread is carried over to the full page; without one the address has no query. The id
  // is encoded as it may hold characters with a meaning in a query.
  function enlarge() {
    close()
    void navigate(`/communication${threadId ? `?thread=${encodeURIComponent(threadId)}` : ''}`)
  }

  // A ticket wins over a thread if both are set. The key remounts the conversation for another
  // thread, so no local state leaks from one to the next. The member dialogs sit outside the error
  // boundary and remain usable when its content fails.
  return (
    <section aria-label="Jendela obrolan" data-beside className="print:hidden">
      <div role="presentation" className="fixed inset-0 z-45 bg-backdrop xl:hidden" onClick={close} />
      <div className="fixed right-0 bottom-0 z-45 flex w-full flex-col overflow-hidden bg-surface shadow-dialog max-xl:top-0 max-xl:pb-[env(safe-area-inset-bottom)] sm:w-96 xl:right-3 xl:bottom-3 xl:h-140 xl:max-h-[calc(100dvh-5rem)] xl:rounded-xl">
        <header className="flex shrink-0 items-center border-b bg-sunken p-1 max-xl:pt-[max(0.25rem,env(safe-area-inset-top))]">
          {ticketId && <IconButton label="Kembali ke daftar percakapan" icon={ArrowLeft} onClick={() => select()} />}
          <h2 className="grow pl-2 font-semibold">{ticketId ? 'Bantuan' : 'Obrolan'}</h2>
          <IconButton label="Percakapan Baru" icon={SquarePen} onClick={members.startThread} />
          <IconButton label="Buka halaman pesan" icon={Maximize2} onClick={enlarge} />
          <IconButton label="Tutup obrolan" icon={X} onClick={close} />
        </header>
        <InfraErrorBoundary fallbackTitle="Gagal memuat obrolan">
          {ticketId ? (
            <Suspense fallback={<Spinner />}>
              <SupportConversation ticketId={ticketId} />
            </Suspense>
          ) : threadId ? (
            <Conversation key={threadId} threadId={threadId} members={members} isCompact onBack={() => select()} />
          ) : (
            <ThreadList onSelect={select} />
          )}
        </InfraErrorBoundary>
      </div>
      {members.dialogs}
    </section>
  )
}
