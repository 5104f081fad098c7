/*
 * Shows the chat with one phone number as bubbles grouped by day, with a delivery mark on what was
 * sent. The conversation is read up to a limit held in state; raising it reads the same
 * conversation again with more of its past, so there are no pages to join together. Until there is
 * data, the state of the query is shown in place of the messages.
 */
import { useQuery } from '@tanstack/react-query'
import clsx from 'clsx'
import { Check, CheckCheck, Lock, MessagesSquare } from 'lucide-react'
import { useState } from 'react'

import { AppButton } from '@/ui/controls/AppButton'
import { scrollable } from '@/ui/controls/scrollable'
import { Notice, Reading } from '@/ui/feedback/Feedback'

import { clockLabel, messagesByDay } from './chat'
import { whatsappQueries } from './queries'
import type { ChatMessage } from './rules'

/**
 * Both the first limit and what each press adds: 100, 200, 300. With 250 messages the button for
 * earlier ones goes at 300, when everything fits on one page.
 */
const STEP = 100

/** What the bot and one number have said to each other. */
export function ChatConversation({ phone }: { phone: string }) {
  const [limit, setLimit] = useState(STEP)
  const messages = useQuery(whatsappQueries.conversation(phone, limit))
  if (!messages.data) return <Reading query={messages} name="Percakapan" />
  const { rows, pages } = messages.data
  if (!rows.length) return <Notice icon={MessagesSquare} title="Belum ada percakapan dengan nomor ini" />
  return (
    // Reversed, it opens at its end and stays there when messages arrive.
    <div {...scrollable('Isi percakapan')} className="flex min-h-0 grow flex-col-reverse overflow-y-auto">
      <div role="log" className="flex flex-col gap-1.5 p-3">
        {pages > 1 && (
          <AppButton
            variant="outline"
            size="sm"
            className="self-center"
            isLoading={messages.isPlaceholderData}
            onClick={() => setLimit(limit + STEP)}
          >
            Muat pesan sebelumnya
          </AppButton>
        )}
        {messagesByDay(rows).flatMap(([label, ofDay]) => [
          <ChatDaySeparator key={label} label={label} />,
          ...ofDay.map((msg, n) => <ChatMessageBubble key={`${msg.created_at}-${n}`} msg={msg} />),
        ])}
      </div>
    </div>
  )
}

/**
 * An empty label hides the whole pill, which would otherwise stand there as a blank patch.
 */
const ChatDaySeparator = ({ label }: { label: string }) => (
  <p className="my-1 self-center rounded-full bg-neutral-soft px-3 py-0.5 text-xs font-medium text-neutral-ink empty:hidden">
    {label}
  </p>
)

/**
 * OUT stands on the right and any other direction on the left. Line breaks in the text are kept,
 * and a long link is broken rather than widening the bubble.
 */
function ChatMessageBubble({ msg }: { msg: ChatMessage }) {
  const isSent = msg.direction === 'OUT'
  return (
    <div
      className={clsx(
        'max-w-[85%] rounded-lg px-3 py-1.5 shadow-card',
        isSent ? 'self-end bg-green-soft' : 'self-start bg-surface',
      )}
    >
      <p className="text-base wrap-anywhere whitespace-pre-wrap">{msg.message}</p>
      <p className="flex items-center justify-end gap-1 text-xs text-muted">
        {clockLabel(msg.created_at)}
        {isSent && <DeliveryMark status={msg.delivery_status} />}
      </p>
    </div>
  )
}

const marks = [
  { status: 'READ', title: 'Dibaca', icon: <CheckCheck className="size-4 text-blue-ink" /> },
  { status: 'DELIVERED', title: 'Terkirim ke HP penerima', icon: <CheckCheck className="size-4 text-faint" /> },
]
/**
 * The fallback for a status that is not in the list above, null and missing included, so a sent
 * message has a mark in any case.
 */
const accepted = { title: 'Terkirim ke server WA', icon: <Check className="size-4 text-faint" /> }

function DeliveryMark({ status }: { status?: string | null }) {
  const { title, icon } = marks.find((mark) => mark.status === status) ?? accepted
  return (
    <span role="img" title={title} aria-label={title}>
      {icon}
    </span>
  )
}

export const ChatEmptyState = () => (
  <div className="m-auto">
    <Notice
      icon={MessagesSquare}
      title="WhatsApp Chatbot Kelvora"
      text="Pilih salah satu percakapan di panel sebelah kiri untuk melihat riwayat pesan chatbot secara real-time."
    >
      <p className="flex items-center gap-1.5 text-sm text-muted">
        <Lock className="size-3.5" aria-hidden /> Pesan dilindungi oleh enkripsi otomatis WhatsApp
      </p>
    </Notice>
  </div>
)
