/*
 * Draws one message of a conversation. A system event becomes a centred line and returns early;
 * anything else becomes a bubble, on the right for the user's own messages and on the left for
 * others, whose avatar and name open the sender's card. The compact form leaves out attachments
 * and the read mark.
 */
import clsx from 'clsx'
import { CheckCheck, FileText, Info } from 'lucide-react'

import { roleText } from '@/communication/media/rules'
import { formatJam } from '@/core/dates'
import { isSafeLink } from '@/core/links'
import { resolveMediaUrl } from '@/core/request'
import { Badge } from '@/ui/feedback/Badge'

import { ChatAvatar } from './ChatAvatar'
import {
  attachmentSize,
  isVoiceCaption,
  senderOf,
  VOICE_NOTE,
  type Attachment,
  type MemberSummary,
  type MessengerMessage,
} from './rules'
import { VoiceNotePlayer } from './VoiceNotePlayer'

type Props = {
  message: MessengerMessage
  /** Without attachments: a voice note shows its caption. */
  isCompact?: boolean
  /**
   * Left out, the avatar and name are still drawn, but as disabled buttons.
   */
  onSenderClick?: (member: MemberSummary) => void
}

export function MessageBubble({ message, isCompact, onSenderClick }: Props) {
  const { content, created_at, is_me, sender_name } = message
  // A message without a creation time keeps the empty value, so nothing is formatted and no time
  // shows.
  const time = created_at && formatJam(created_at)
  if (message.is_system_event) {
    return (
      <p className="flex items-center gap-1.5 self-center rounded-md bg-neutral-soft px-2.5 py-1 text-xs text-neutral-ink">
        <Info aria-hidden className="size-3.5 shrink-0" /> {content} <span className="shrink-0">{time}</span>
      </p>
    )
  }
  const sender = senderOf(message)
  const role = roleText(message.sender_role)
  // Shared by the avatar and the name, so both are enabled under the same condition: a known
  // sender and a handler.
  const opensCard = {
    type: 'button' as const,
    disabled: !sender || !onSenderClick,
    title: sender && onSenderClick && `Klik untuk opsi ${sender_name || 'anggota'}`,
    // The sender is checked again because the disabled flag does not narrow its type for
    // TypeScript.
    onClick: () => sender && onSenderClick?.(sender),
  }
  // The avatar is out of the tab order since the name button does the same, which leaves keyboard
  // users one stop. A voice note's caption is hidden where its player stands and shown in the
  // compact form, where no player is drawn. Attachments are keyed by their place, which holds as
  // long as a message's attachments keep their order.
  return (
    <div className={clsx('flex max-w-[min(88%,36rem)] items-start gap-1.5', is_me ? 'self-end' : 'self-start')}>
      {!is_me && (
        <button {...opensCard} tabIndex={-1}>
          <ChatAvatar src={message.sender_avatar} name={sender_name} size="xs" />
        </button>
      )}
      <div
        className={clsx(
          'grid min-w-0 gap-1 rounded-lg border px-2.5 py-1.5',
          is_me ? 'border-pick-line bg-pick-soft' : 'bg-surface',
        )}
      >
        {!is_me && (
          <button {...opensCard} className="flex min-w-0 items-center gap-1.5 text-xs font-semibold text-pick-ink">
            <span className="truncate">{sender_name}</span> {role && <Badge className="text-2xs">{role}</Badge>}
          </button>
        )}
        {content && (isCompact || !isVoiceCaption(content)) && (
          <p className="wrap-anywhere whitespace-pre-wrap">{content}</p>
        )}
        {!isCompact &&
          message.attachments.map((attachment, place) =>
            attachment.type === VOICE_NOTE ? (
              <VoiceNotePlayer key={place} note={attachment} />
            ) : (
              <FileLink key={place} file={attachment} />
            ),
          )}
        <p className="flex items-center justify-end gap-1 text-2xs text-muted">
          {time}
          {is_me && !isCompact && (
            <span title="Terkirim & Dibaca">
              <CheckCheck aria-hidden className="size-3.5" />
            </span>
          )}
        </p>
      </div>
    </div>
  )
}

/**
 * A url that isSafeLink turns down gives an anchor without href: name and size still show, but a
 * click leads nowhere.
 */
const FileLink = ({ file: { url, name, size } }: { file: Attachment }) => (
  <a
    href={isSafeLink(url) ? resolveMediaUrl(url) : undefined}
    target="_blank"
    rel="noreferrer"
    className="flex min-w-0 items-center gap-2 rounded-md border bg-sunken p-2 hover:bg-hover"
  >
    <FileText aria-hidden className="size-6 shrink-0 text-muted" />
    <span className="min-w-0">
      <span className="block truncate text-sm font-medium">{name || 'Dokumen Lampiran'}</span>
      <span className="block text-xs text-muted">{attachmentSize(size)}</span>
    </span>
  </a>
)
