/*
 * Shows the meeting's chat in a side panel, with a field to write in and a button to download the
 * conversation. Messages, draft and sending belong to the `chat` object, so the panel itself holds
 * no state and a draft does not depend on it staying mounted. Each message goes through `Line`,
 * which draws it as a notice, as the user's own or as somebody else's.
 */
import clsx from 'clsx'
import { SendHorizontal } from 'lucide-react'

import { roleText } from '@/communication/media/rules'
import { AppButton, IconButton } from '@/ui/controls/AppButton'
import { AppInput } from '@/ui/controls/AppInput'
import { scrollable } from '@/ui/controls/scrollable'
import { Badge } from '@/ui/feedback/Badge'

import { isOwn, looksLikeNotice, ownName, senderName, type MeetingChatMessage } from './chat'
import { SidePanel } from './MeetingPanels'
import type { MeetingParticipant, MeetingUser } from './rules'
import type { MeetingChat } from './useMeetingChat'

type People = { participants: MeetingParticipant[]; currentUser: MeetingUser }

/**
 * The download button appears once `chatCount` is above zero. Messages are keyed by their place in
 * the list, which suits a list that grows at its end; inserting or removing one earlier would hand
 * its element to another message.
 */
export const MeetingChatPanel = ({ chat, onClose, ...people }: People & { chat: MeetingChat; onClose: () => void }) => (
  <SidePanel
    title={`💬 Chat Rapat (${chat.chatCount})`}
    subtitle="Online • WebRTC Terenkripsi"
    onClose={onClose}
    actions={
      chat.chatCount > 0 && (
        <AppButton
          variant="outline"
          size="xs"
          title="Unduh Notulen & Riwayat Chat Rapat"
          onClick={() => chat.handleDownloadNotulen()}
        >
          📥 Notulen
        </AppButton>
      )
    }
  >
    {/* A reversed column stays at its end while messages arrive. */}
    <div {...scrollable('Isi percakapan')} className="flex min-h-0 grow flex-col-reverse overflow-y-auto">
      <div role="log" className="flex grow flex-col gap-2 p-3">
        <p className="text-center text-xs text-muted">Tersimpan di database sekolah.</p>
        {chat.meetingChat.map((message, place) => (
          <Line key={place} message={message} {...people} />
        ))}
      </div>
    </div>
    <form
      className="flex gap-2 border-t p-3"
      onSubmit={(event) => {
        // Without this the browser would submit the form itself and load the page anew, which
        // would end the meeting.
        event.preventDefault()
        // Takes no text, since the draft already lives in `chat`. A draft of blanks disables the
        // submit button, and that also stops Enter from submitting.
        chat.handleSendMeetingChat()
      }}
    >
      <AppInput
        aria-label="Pesan rapat"
        placeholder="Ketik pesan..."
        autoComplete="off"
        value={chat.chatInput}
        onChange={({ target }) => chat.setChatInput(target.value)}
      />
      <IconButton
        type="submit"
        variant="primary"
        label="Kirim Pesan"
        icon={SendHorizontal}
        disabled={!chat.chatInput.trim()}
      />
    </form>
  </SidePanel>
)

/**
 * Participants and the current user are needed here because the displayed name is looked up
 * through them and not simply taken from the message.
 */
function Line({ message, participants, currentUser }: People & { message: MeetingChatMessage }) {
  const { sender, role, text, time } = message
  // This comes before the question of ownership, so a message that looks like a notice is centred
  // without time or ticks, even if the user sent it.
  if (looksLikeNotice(message)) {
    return (
      <p className="rounded-md bg-sunken p-2 text-center text-xs text-muted">
        <b>ℹ️ {sender}:</b> {text}
      </p>
    )
  }
  const isMine = isOwn(message, currentUser)
  return (
    <div
      className={clsx('max-w-[85%] rounded-lg px-2.5 py-1.5', isMine ? 'self-end bg-pick-soft' : 'self-start bg-hover')}
    >
      <p className="flex flex-wrap items-center gap-x-1.5 text-xs font-semibold">
        {isMine ? ownName(currentUser) : senderName(message, participants)}
        {role && <Badge>{roleText(role)}</Badge>}
        {isMine && <span className="font-normal text-muted">(Anda)</span>}
      </p>
      <p className="wrap-anywhere whitespace-pre-wrap">{text}</p>
      <p className="text-right text-2xs text-muted">
        {time} {isMine && <span title="Terkirim & Tersimpan di Database">✓✓</span>}
      </p>
    </div>
  )
}
