/*
 * Takes one recipient and one text, and sends them either through the school's gateway or by
 * opening a WhatsApp chat with the text filled in. The recipient is a picked one, at first the
 * caller's proposal, or else the typed number. Both ways end in `finish`, which reports to the
 * caller and closes the dialog. A failed gateway call skips it, so the text stays for another try.
 */
import { ExternalLink, Send, X } from 'lucide-react'
import { useState } from 'react'
import toast from 'react-hot-toast'

import { whatsappApi } from '@/communication/whatsapp/api'
import { isGroupTarget } from '@/communication/whatsapp/rules'
import { useWrite } from '@/core/cache'
import { copyText } from '@/core/clipboard'
import { declinedText } from '@/core/request'
import { AppButton, IconButton } from '@/ui/controls/AppButton'
import { AppInput, Textarea } from '@/ui/controls/AppInput'
import { useIsOpen } from '@/ui/dialog/closing'
import { Modal, ModalFooter } from '@/ui/dialog/Modal'
import { useDiscardGuard } from '@/ui/dialog/useDiscardGuard'

import { RecipientChip, RecipientPicker } from './RecipientPicker'
import { textChatLink, typedRecipient, type Recipient } from './rules'

/**
 * Translates the callers' recipient types into the picker's badges; `GURU` and `TEACHER` mean the
 * same list.
 */
const kinds = {
  GURU: 'GURU',
  TEACHER: 'GURU',
  STUDENT: 'SISWA',
  GROUP: 'GROUP',
  MANUAL: 'MANUAL',
} as const

type Props = {
  onClose: () => void
  title: string
  subtitle?: string
  defaultMessage?: string
  defaultRecipientType?: keyof typeof kinds
  /** A number as it is stored, or a group's id. */
  defaultRecipientTarget?: string
  defaultRecipientLabel?: string
  /** Is told of every message that has left, by either way. */
  onSent?: (sent: { target: string; targetLabel: string; message: string }) => void
}

/**
 * A blank target gives no proposal, so the dialog opens with the number field and the picker.
 * Using the target as key also marks the recipient as a proposal: people from the picker have
 * their id as key and the number in their label already. That is how the dialog knows to show the
 * number beside "Budi".
 */
function proposalOf({ defaultRecipientType = 'GURU', ...props }: Props): Recipient | undefined {
  const target = props.defaultRecipientTarget?.trim()
  if (!target) return undefined
  // What the target is outweighs what the caller says: a group's id gets the group badge even with
  // the default type `GURU`.
  const badge = isGroupTarget(target) ? 'GROUP' : kinds[defaultRecipientType]
  return { key: target, target, label: props.defaultRecipientLabel || target, badge }
}

/** Sends a prepared text to one number or group. Each opening starts from what the caller proposes then. */
export default function UniversalSendWaModal(props: Props) {
  const { title, subtitle, defaultMessage = '', defaultRecipientType = 'GURU', onSent, onClose } = props
  const [message, setMessage] = useState(defaultMessage)
  const [picked, pick] = useState(() => proposalOf(props))
  const [typed, setTyped] = useState('')
  const send = useWrite(whatsappApi.sendWhatsappMessage, ['wa-chat-logs'], { failed: false })
  // Only an edited message counts as unsaved work; a changed recipient does not.
  const guard = useDiscardGuard(message !== defaultMessage, send.isPending)
  const isOpen = useIsOpen()
  // A picked recipient wins over a typed number. The typed text is kept meanwhile and counts again
  // once the pick is cleared.
  const recipient = picked ?? (typed.trim() ? typedRecipient(typed.trim()) : undefined)
  // Needed for the picker's starting tab. `MANUAL` has no list of its own, so it starts with the
  // teachers.
  const kind = kinds[defaultRecipientType]

  // Without a recipient, which only the WhatsApp link allows, there is nobody to report, so
  // `onSent` is left out. The check of `isOpen` matters after the gateway's answer, when the
  // dialog may have been closed already.
  function finish(text: string) {
    if (recipient) onSent?.({ target: recipient.target, targetLabel: recipient.label, message: text })
    if (isOpen()) onClose()
  }

  async function sendByGateway() {
    const text = message.trim()
    if (!recipient) return void toast.error('Pilih grup atau nomor penerima terlebih dahulu')
    // Tested after trimming, so spaces alone are refused. The trimmed text is what gets sent and
    // reported, whereas the link carries the message as typed.
    if (!text) return void toast.error('Pesan tidak boleh kosong')
    try {
      const answer = await send.mutateAsync({ to: recipient.target, message: text, senderMode: 'GATEWAY' })
      toast.success(answer.message || `Pesan berhasil dikirim ke ${recipient.label}!`)
      finish(text)
    } catch (error) {
      toast.error(declinedText(error, 'Gagal mengirim pesan via WA Gateway', 'Terjadi kesalahan pengiriman WA Gateway'))
    }
  }

  function openWhatsapp() {
    if (!message.trim()) return void toast.error('Pesan tidak boleh kosong')
    // Not awaited, so that the window still opens within the user's click, and a refused clipboard
    // does not stop it.
    copyText(message).catch(() => {}) // the link carries the text, too
    // The recipient may be missing here: the link then has no number and the user picks the chat
    // in WhatsApp.
    window.open(textChatLink(recipient?.target, message), '_blank', 'noopener,noreferrer')
    toast.success('Membuka WhatsApp Web / App (pesan telah disalin)')
    finish(message)
  }

  return (
    <Modal title={title} description={subtitle} size="xl" onClose={() => guard(onClose)}>
      <div className="grid grid-cols-1 gap-4">
        {picked ? (
          <div className="flex items-center gap-2 rounded-md border bg-sunken py-1 pr-1 pl-3">
            <RecipientChip badge={picked.badge} />
            <p className="min-w-0 grow text-base font-medium wrap-anywhere">
              {picked.label}{' '}
              {picked.key === picked.target && picked.badge !== 'GROUP' && picked.label !== picked.target && (
                <span className="font-normal text-muted">{picked.target}</span>
              )}
            </p>
            <IconButton label="Ganti penerima" icon={X} disabled={send.isPending} onClick={() => pick(undefined)} />
          </div>
        ) : (
          <>
            <AppInput
              label="Nomor WhatsApp tujuan"
              type="tel"
              placeholder="08xxxxxxxxxx, atau pilih di bawah"
              value={typed}
              onChange={({ target }) => setTyped(target.value)}
            />
            <RecipientPicker first={kind === 'MANUAL' ? 'GURU' : kind} control="radio" chosen={[]} onToggle={pick} />
          </>
        )}
        <Textarea label="Isi pesan" rows={8} value={message} onChange={({ target }) => setMessage(target.value)} />
      </div>
      <ModalFooter>
        <AppButton variant="outline" disabled={send.isPending} onClick={openWhatsapp}>
          <ExternalLink aria-hidden /> Buka WhatsApp
        </AppButton>
        <AppButton isLoading={send.isPending} onClick={() => void sendByGateway()}>
          {!send.isPending && <Send aria-hidden />} Kirim via WA Sekolah
        </AppButton>
      </ModalFooter>
    </Modal>
  )
}
