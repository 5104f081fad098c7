/*
 * Keeps the chat lines, the current reaction, the raised hand and the saved mark of one meeting,
 * and offers the actions that change them. With a socket, chat lines travel to the server and
 * enter the list through the listeners; without one they are appended on the spot. The minutes are
 * put together on each render from the chat and from the `course` that the caller passes in.
 */
import { useEffect, useState } from 'react'
import toast from 'react-hot-toast'

import { listen } from '@/communication/media/api'
import { lengthProblem, type RoleLabel } from '@/communication/media/rules'
import { saveFile } from '@/core/files'
import { SocketService } from '@/core/socket'

import {
  greeting,
  minutesFile,
  minutesRecord,
  ownName,
  spoken,
  timeNow,
  withHistory,
  type Minutes,
  type StoredLine,
} from './chat'
import { LOCAL } from './rules'
import type { MeetingSetup } from './useMeetingRoom'

type Said = { senderId?: string; senderName?: string; senderRole?: RoleLabel; text: string; time?: string }

export type MeetingChat = ReturnType<typeof useMeetingChat>

/** What a meeting says without sound: chat, reactions, the raised hand, and its minutes. */
export function useMeetingChat(setup: MeetingSetup, course: Pick<Minutes, 'seconds' | 'participants'>) {
  const { roomId, roomTitle, user, socket } = setup
  const [chat, setChat] = useState(() => [greeting(roomTitle)])
  const [chatInput, setChatInput] = useState('')
  const [isHandRaised, setHandRaised] = useState(false)
  const [reaction, setReaction] = useState<string>()
  const [isSaved, setSaved] = useState(false)
  // Held in state so that its identity never changes. The listener effect depends on it, and a new
  // function on each render would unsubscribe and subscribe again every time.
  const [react] = useState(() => (emoji: string) => {
    setReaction(emoji)
    setTimeout(() => setReaction(undefined), 2500)
  })

  useEffect(() => {
    // A meeting without a socket hears nothing, so its chat holds just the greeting and the own
    // lines. `listen` hands back the cleanup for the effect.
    if (!socket) return
    return listen(SocketService, {
      'meeting:chat': ({ senderId, senderName, senderRole, text, time }: Said) =>
        setChat((now) => [
          ...now,
          { senderId, sender: senderName || 'Peserta', role: senderRole, text, time: time || timeNow() },
        ]),
      'meeting:chat_history': (history: StoredLine[]) =>
        Array.isArray(history) && history.length > 0 && setChat((now) => withHistory(now, history)),
      'meeting:reaction': ({ emoji }: { emoji: string }) => react(emoji),
      'meeting:notulen_saved': (answer?: { success?: boolean }) => answer?.success === true && setSaved(true),
    })
  }, [socket, react])

  // The room id goes first, so a `roomId` inside `content` would override it.
  const tell = (event: string, content?: object) => SocketService.emit(event, { roomId, ...content })
  const minutes = { roomId, roomTitle, user, chat, ...course }
  const chatCount = spoken(chat).length
  const saveMinutes = () => chatCount > 0 && tell('meeting:save_notulen', minutesRecord(minutes))

  return {
    meetingChat: chat,
    chatCount,
    chatInput,
    setChatInput,
    isHandRaised,
    reaction,
    saveMinutes,

    /** The own message shows when the server has sent it back. */
    handleSendMeetingChat() {
      const text = chatInput.trim()
      // A length problem is reported before a lost connection, and the connection matters only
      // when there is a socket. Either one stops the sending and leaves the typed text in place.
      const problem =
        lengthProblem(text) ?? (socket && !SocketService.isConnected() && 'Koneksi terputus. Coba lagi sebentar.')
      if (problem) toast.error(problem)
      if (!text || problem) return
      const [sender, role, time] = [ownName(user), user?.role?.name || user?.roleName || 'Peserta', timeNow()]
      // The line is not added here when a socket exists, because the echo from the server would
      // then show it twice. The callback receives a reason and shows it as an error.
      if (socket) {
        const message = { roomId, text, senderName: sender, senderRole: role, time }
        SocketService.emit('meeting:chat', message, (reason) => toast.error(reason))
      } else setChat([...chat, { senderId: LOCAL, sender, role, text, time }])
      setChatInput('')
    },

    handleDownloadNotulen() {
      // `isSaved` still has its value from before this download: the request below goes out
      // afterwards, and the flag turns true when the server answers with success.
      const { name, text } = minutesFile(minutes, isSaved)
      void saveFile(new Blob([text], { type: 'text/plain;charset=utf-8' }), name)
      if (!isSaved) saveMinutes()
    },

    sendReaction(emoji: string) {
      react(emoji)
      tell('meeting:reaction', { emoji })
    },

    handleToggleHand() {
      // Both calls use the value of this render, so the shown hand and the one told to the room
      // agree.
      setHandRaised(!isHandRaised)
      tell('meeting:raise_hand', { isRaised: !isHandRaised })
    },
  }
}
