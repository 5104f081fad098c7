/*
 * Draws a button that opens the WhatsApp form for one document. The button keeps label, className,
 * size and disabled for itself, and the other props pass on to the form, with targetRef as its
 * deskRef. Whether the form is open is the only state, and it lives here.
 */
import { MessageCircle } from 'lucide-react'
import { useState } from 'react'

import { SendDocumentWaModal } from '@/communication/sending/embeds'
import type { DocumentToSend } from '@/communication/sending/rules'
import { AppButton, type ButtonProps } from '@/ui/controls/AppButton'
import { OnDemand } from '@/ui/form/OnDemand'

type Props = Omit<DocumentToSend, 'deskRef'> &
  Pick<ButtonProps, 'className' | 'size' | 'disabled'> & { targetRef?: DocumentToSend['deskRef']; label?: string }

/** Offers to send a document that is not on a print desk; the desk has a button of its own. */
export function SendDocumentWaButton({
  targetRef,
  label = 'Kirim WA',
  className,
  size = 'sm',
  disabled,
  ...document
}: Props) {
  // The form is mounted only while this is true, so closing it drops whatever state it held.
  const [isOpen, setOpen] = useState(false)
  return (
    <>
      <AppButton
        variant="outline"
        title="Kirim file PDF dokumen ini via WhatsApp (Atas Nama WA Sekolah atau WA Saya) ke Guru / Siswa / Orang Tua / Grup"
        {...{ className, size, disabled }}
        onClick={() => setOpen(true)}
      >
        <MessageCircle aria-hidden /> {label}
      </AppButton>
      {isOpen && (
        <OnDemand>
          <SendDocumentWaModal deskRef={targetRef} {...document} onClose={() => setOpen(false)} />
        </OnDemand>
      )}
    </>
  )
}
