/*
 * Shows a parent's chats with the class teachers: first the list of channels, then the
 * conversation that was picked. Which of the two is shown depends on one state in ParentChatView,
 * and leaving a conversation unmounts it. Messages and channels come from queries, while unsent
 * text lies in the useDrafts store under the session's id, so it outlives the conversation's
 * component and is there again on return.
 */
import clsx from 'clsx'
import { ArrowLeft, MessageCircle, Send } from 'lucide-react'
import { Fragment, useEffect, useRef, useState } from 'react'
import toast from 'react-hot-toast'

import { errorText } from '@/core/request'
import { IconButton } from '@/ui/controls/AppButton'
import { Textarea } from '@/ui/controls/AppInput'
import { scrollable } from '@/ui/controls/scrollable'
import { Notice } from '@/ui/feedback/Feedback'

import { dateAt, timeAt } from './clock'
import { Loaded, Nothing, ParentPage } from './ParentPage'
import { useChatMessages, useChatSessions } from './queries'
import type { ParentChatMessage, ParentChatSession } from './rules'
import { useChosenChild, useDrafts, useParentAuthStore } from './state'
import { useIsSending, useSendMessage } from './writes'

/**
 * An empty name falls back as well as a missing one, hence || and not ??.
 */
const teacherOf = ({ Guru }: ParentChatSession) => Guru?.nama_guru || 'Wali Kelas'

export function ParentChatView({ embedded = false }: { embedded?: boolean }) {
  // Holds the channel as it was in the list when it was clicked; undefined means that the list is
  // shown. The messages are fetched apart, by the channel's id.
  const [channel, open] = useState<ParentChatSession>()
  if (channel) {
    return (
      <div className={clsx('flex flex-col', embedded ? 'h-[540px] card' : 'h-dvh bg-surface')}>
        <Conversation channel={channel} onClose={() => open(undefined)} />
      </div>
    )
  }
  if (embedded) return <Channels onOpen={open} />
  return (
    <ParentPage title="Pesan Wali Kelas" backText="← KEMBALI">
      <Channels onOpen={open} />
    </ParentPage>
  )
}

/**
 * The child's name is added to a channel only if the parent has at least two children, which the
 * test of children[1] finds out. With one child the line reads just 'Wali Kelas'.
 */
function Channels({ onOpen }: { onOpen: (channel: ParentChatSession) => void }) {
  const child = useChosenChild()
  const children = useParentAuthStore((session) => session.data?.siswa)
  // One teacher may lead the classes of two of them.
  const nameOf = ({ siswa_id }: ParentChatSession) =>
    children?.[1] && children.find((one) => one.siswa_id === siswa_id)?.nama_siswa
  const sessions = useChatSessions()
  return (
    <div className="card divide-y">
      <Loaded query={sessions} loading="Memuat daftar obrolan..." failed="Gagal memuat daftar obrolan.">
        {(channels) =>
          channels.length ? (
            channels.map((channel) => {
              // Takes the first of the channel's messages for the latest, so the preview depends
              // on the newest standing first. A channel without messages shows neither a time nor
              // a preview.
              const latest = channel.Messages?.[0]
              return (
                <button
                  key={channel.id}
                  type="button"
                  className="block w-full p-4 text-left hover:bg-hover"
                  onClick={() => onOpen(channel)}
                >
                  <span className="flex justify-between gap-2">
                    <span className="font-semibold">{teacherOf(channel)}</span>
                    <span className="shrink-0 text-xs text-muted">{latest && timeAt(child, latest.created_at)}</span>
                  </span>
                  <span className="block text-xs text-work-ink">Wali Kelas {nameOf(channel)}</span>
                  <span className="block truncate text-sm text-muted">
                    {latest?.sender_type === 'PARENT' && 'Anda: '}
                    {latest?.message}
                  </span>
                </button>
              )
            })
          ) : (
            <Notice
              icon={MessageCircle}
              title="Belum Ada Obrolan"
              text="Hubungi pihak sekolah untuk membuka saluran obrolan dengan Wali Kelas anak Anda."
            />
          )
        }
      </Loaded>
    </div>
  )
}

/**
 * Names and times go by the child to whom the channel belongs; the selected child stands in only
 * if that one is not found in the session.
 */
function Conversation({ channel, onClose }: { channel: ParentChatSession; onClose: () => void }) {
  // The list holds every child's channels, whichever child is chosen.
  const child = useParentAuthStore(
    (session) =>
      session.data?.siswa.find(({ siswa_id }) => siswa_id === channel.siswa_id) ?? session.getSelectedStudent(),
  )
  const messages = useChatMessages(channel.id)
  const list = useRef<HTMLDivElement>(null)
  // Scrolls to the end whenever the messages change, after 100 ms in which the new bubbles can be
  // laid out. If the data changes again within that time, the cleanup cancels the first timer and
  // one scroll remains. The list may be gone when the timer fires, hence the optional calls.
  useEffect(() => {
    if (!messages.data) return
    const timer = setTimeout(
      () => list.current?.scrollTo?.({ top: list.current.scrollHeight, behavior: 'smooth' }),
      100,
    )
    return () => clearTimeout(timer)
  }, [messages.data])
  // Used to put a date above a message whose day differs from that of the one before: Monday,
  // Monday, Tuesday gives dates above the first and third. This needs the messages in order of
  // time. The first is compared with all[-1], which is undefined, so the parameter is optional.
  const dayOf = (message?: ParentChatMessage) => dateAt(child, message?.created_at)

  return (
    <>
      <header className="flex items-center gap-1 border-b p-1">
        <IconButton label="Kembali ke daftar obrolan" icon={ArrowLeft} onClick={onClose} />
        <div className="min-w-0">
          <h2 className="truncate font-semibold">{teacherOf(channel)}</h2>
          <p className="truncate text-xs text-muted">Wali Kelas {child?.nama_siswa}</p>
        </div>
      </header>
      <div
        ref={list}
        {...scrollable('Isi percakapan')}
        role="log"
        className="flex grow flex-col gap-2 overflow-y-auto bg-sunken p-3"
      >
        <Loaded query={messages} loading="Memuat riwayat obrolan..." failed="Gagal memuat riwayat obrolan.">
          {(all) =>
            all.length ? (
              all.map((message, n) => (
                <Fragment key={message.id}>
                  {dayOf(message) !== dayOf(all[n - 1]) && (
                    <p className="text-center text-xs text-muted">{dayOf(message)}</p>
                  )}
                  <Bubble message={message} time={timeAt(child, message.created_at)} />
                </Fragment>
              ))
            ) : (
              <Nothing>Belum ada pesan. Mulai obrolan dengan Wali Kelas sekarang!</Nothing>
            )
          }
        </Loaded>
      </div>
      <Composer sessionId={channel.id} />
    </>
  )
}

/**
 * The double tick appears on the parent's own messages once they are read; a teacher's message
 * carries just the time.
 */
function Bubble({ message: { sender_type, message, is_read }, time }: { message: ParentChatMessage; time: string }) {
  const isOwn = sender_type === 'PARENT'
  return (
    <div
      className={clsx(
        'max-w-[85%] rounded-lg px-3 py-2',
        isOwn ? 'self-end bg-work text-on-work' : 'self-start border bg-surface',
      )}
    >
      <p className="wrap-anywhere whitespace-pre-line">{message}</p>
      <p className="text-right text-xs">
        {time} {isOwn && is_read && '✓✓'}
      </p>
    </div>
  )
}

function Composer({ sessionId }: { sessionId: string }) {
  const text = useDrafts((drafts) => drafts[sessionId]) ?? ''
  // Works on the draft as it is in the store at that moment, not as it was at the last render,
  // which matters when send clears it after a delay. The store merges the returned key, so the
  // drafts of other sessions stay.
  const edit = (change: (now: string) => string) =>
    useDrafts.setState(({ [sessionId]: now = '' }) => ({ [sessionId]: change(now) }))
  const { mutateAsync } = useSendMessage(sessionId)
  // Asks by session id whether a message is under way, because the mutation made just above starts
  // afresh each time the component mounts and knows nothing of an earlier one.
  const maySend = !useIsSending(sessionId) && !!text.trim()
  // Sends the trimmed text but compares with the untrimmed draft, so that exactly the part that
  // was sent is cut off. If 'Halo ' was sent and the draft has since become 'Halo Bu', slice(5)
  // leaves 'Bu'. An unchanged draft becomes empty, and one that was altered at its beginning is
  // kept whole. On failure the draft is not touched.
  function send() {
    // Needed besides the disabled button, since the Enter key calls send directly.
    if (!maySend) return
    // A promise also tells those who have gone back to the list.
    mutateAsync(text.trim()).then(
      // What was typed while a slow network carried the message stays.
      () => edit((now) => (now.startsWith(text) ? now.slice(text.length).trimStart() : now)),
      (error: unknown) => toast.error(errorText(error, 'Gagal mengirim pesan')),
    )
  }
  return (
    <div className="grid grid-cols-[1fr_auto] items-end gap-1 border-t p-2">
      <Textarea
        rows={1}
        aria-label="Pesan"
        placeholder="Ketik pesan Anda di sini..."
        className="field-sizing-content max-h-32 resize-none"
        value={text}
        onChange={({ target }) => edit(() => target.value)}
        onKeyDown={(event) => {
          // While an input method is composing, Enter confirms the suggested word and must not
          // send the message.
          if (event.key !== 'Enter' || event.shiftKey || event.nativeEvent.isComposing) return
          // Keeps Enter from adding a line break to the draft, also when there is nothing to send.
          event.preventDefault()
          send()
        }}
      />
      <IconButton label="Kirim pesan" icon={Send} disabled={!maySend} onClick={send} />
      <p className="col-span-2 text-xs text-muted">Tekan Enter untuk mengirim, Shift+Enter untuk baris baru</p>
    </div>
  )
}
