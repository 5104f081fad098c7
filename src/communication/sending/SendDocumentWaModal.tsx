/*
 * Holds what the user enters for sending one document: file name, caption, sender, chosen people
 * and a typed number. On each render `collectRecipients` joins the chosen and the typed into one
 * list, which is both shown and sent, so the two cannot differ. `useDocumentSending` does the
 * sending and reports its progress; while there is progress, the form is disabled and the dialog
 * cannot be closed. Submitting takes one of two ways: by link, which leaves the dialog open, or by
 * server, which closes it on success.
 */
import { useQuery } from '@tanstack/react-query'
import { Send, Share2 } from 'lucide-react'
import { useState } from 'react'
import toast from 'react-hot-toast'

import { whatsappQueries } from '@/communication/whatsapp/queries'
import { sanitizePdfFileName } from '@/print/preview/fileName'
import { AppButton } from '@/ui/controls/AppButton'
import { AppInput, Textarea } from '@/ui/controls/AppInput'
import { Modal, ModalFooter } from '@/ui/dialog/Modal'

import { ChosenRecipients } from './ChosenRecipients'
import { RecipientPicker } from './RecipientPicker'
import {
  attachmentNote,
  collectRecipients,
  isSameRecipient,
  proposedRecipients,
  type DocumentToSend,
  type Recipient,
} from './rules'
import { SenderChoice, type Sender } from './SenderChoice'
import { useDocumentSending } from './useDocumentSending'

type Props = DocumentToSend & { onClose: () => void }

/** Sends a document as a PDF: from the school's number, from the user's own, or by a link for attaching it by hand. */
export default function SendDocumentWaModal({ onClose, ...source }: Props) {
  const [fileName, setFileName] = useState(sanitizePdfFileName(source.defaultFileName))
  const [caption, setCaption] = useState(source.defaultCaption ?? '')
  const [sender, setSender] = useState<Sender>('GATEWAY')
  // The proposal is read once, at mount. After that the user's choice stands, even if the caller
  // passes another recipient.
  const [chosen, setChosen] = useState(() => proposedRecipients(source.defaultRecipient))
  const [typed, setTyped] = useState('')
  const [isPairing, setPairing] = useState(false)
  // Asked just while "WA Saya" is selected, because the other senders do not need the state of the
  // user's own number.
  const own = useQuery({ ...whatsappQueries.link('USER'), enabled: sender === 'USER' })
  const sending = useDocumentSending(source, fileName, caption)
  const { recipients, problem } = collectRecipients(chosen, typed)
  const isBusy = !!sending.progress
  const isByLink = sender === 'WA_LINK'

  // Removes by sameness, not by identity: if a number was chosen through one child, pressing the
  // sibling's row with that number takes it out again. A shorter list means that something was
  // removed; an equal length means that the recipient is new and is added.
  function toggle(recipient: Recipient) {
    const others = chosen.filter((one) => !isSameRecipient(one, recipient))
    setChosen(others.length < chosen.length ? others : [...chosen, recipient])
  }

  async function submit() {
    if (problem) return void toast.error(problem)
    // Nothing is awaited before this call, so a tab opened in it still counts as opened by the
    // user's click. An `await` above it could get the tab blocked.
    if (isByLink) return sending.sendByLink(recipients)
    // A status that has not been read yet is refused like an unlinked number. The refusal also
    // highlights the linking step.
    if (sender === 'USER' && own.data?.status !== 'connected') {
      toast.error('Silakan klik "Scan QR WA Saya" terlebih dahulu atau pilih metode Link WA.')
      return setPairing(true)
    }
    const name = sender === 'USER' ? `WA Saya (${own.data?.phoneNumber ?? '-'})` : 'WA Sekolah'
    // The dialog stays open after a failure, even a partial one, so that the user can try again
    // with the same entries.
    if (await sending.sendByServer(recipients, sender, name)) onClose()
  }

  return (
    <Modal title="Kirim Dokumen via WhatsApp" size="4xl" disableClose={isBusy} onClose={onClose}>
      <fieldset disabled={isBusy} className="grid min-w-0 grid-cols-1 gap-4 md:grid-cols-2">
        <SenderChoice
          value={sender}
          onChange={setSender}
          own={own}
          isPairing={isPairing}
          onPair={() => setPairing(true)}
        />
        <div className="grid grid-cols-1 content-start gap-3">
          <RecipientPicker chosen={chosen} onToggle={toggle} disabled={isBusy} />
          <AppInput
            label="Nomor manual"
            type="tel"
            placeholder="08xxxxxxxxxx"
            value={typed}
            onChange={({ target }) => setTyped(target.value)}
          />
        </div>
        <div className="grid grid-cols-1 content-start gap-3">
          <ChosenRecipients
            recipients={recipients}
            onRemove={(recipient) => (chosen.includes(recipient) ? toggle(recipient) : setTyped(''))}
            links={
              isByLink && {
                text: attachmentNote(caption, sending.savedAs ?? sanitizePdfFileName(fileName)),
                opened: sending.opened,
                onOpen: sending.markOpened,
              }
            }
          />
          <AppInput label="Nama file" value={fileName} onChange={({ target }) => setFileName(target.value)} />
          <Textarea label="Pesan pengantar" value={caption} onChange={({ target }) => setCaption(target.value)} />
        </div>
      </fieldset>
      <ModalFooter className="items-center">
        <p role="status" className="min-w-0 grow basis-full! text-sm text-muted empty:hidden sm:basis-0!">
          {sending.progress}
        </p>
        <AppButton variant="outline" disabled={isBusy} onClick={() => void sending.share()}>
          <Share2 aria-hidden /> Bagikan
        </AppButton>
        <AppButton isLoading={isBusy} onClick={() => void submit()}>
          {!isBusy && <Send aria-hidden />} {isByLink ? 'Unduh & Buka WA' : 'Kirim Dokumen'}
        </AppButton>
      </ModalFooter>
    </Modal>
  )
}
