/*
 * Two dialogs that send the bot's greeting: one to a single person, with a text that can be edited
 * first, and one to everybody who matches the current filter. Both close from the success callback
 * of the write, so after a failure they stay open and can be sent again.
 */
import { useState } from 'react'

import { AppButton } from '@/ui/controls/AppButton'
import { Textarea } from '@/ui/controls/AppInput'
import { Modal, ModalFooter } from '@/ui/dialog/Modal'
import { useDiscardGuard } from '@/ui/dialog/useDiscardGuard'
import { Badge } from '@/ui/feedback/Badge'

import { buildBotGreeting } from './greeting'
import type { WhatsappOnboardingUser } from './rules'
import { useSendBulkGreeting, useSendGreeting } from './writes'

type PreviewProps = { person: WhatsappOnboardingUser; onShowChat: () => void; onClose: () => void }

/** Stays open with the edited text until the server has taken it. */
export function GreetingPreviewDialog({ person, onShowChat, onClose }: PreviewProps) {
  const { userType, nama, no_hp, detailInfo } = person
  // Built once, when the dialog opens, and kept as the measure of whether the text was edited.
  // Another person therefore needs a newly mounted dialog; a changed prop alone would leave the
  // old text in place.
  const [greeting] = useState(() => buildBotGreeting(person))
  const [customMessage, setMessage] = useState(greeting)
  const send = useSendGreeting(nama)
  // Text that was typed back to the original counts as unedited, and there is then nothing to
  // discard.
  const guard = useDiscardGuard(customMessage !== greeting, send.isPending)
  return (
    <Modal title="Preview Pesan Sapaan WA Bot" size="2xl" closeLabel="Tutup" onClose={() => guard(onClose)}>
      <div className="mb-4 rounded-md bg-sunken px-3 py-2 text-base">
        <p>
          Penerima: <b>{nama}</b> ({no_hp})
        </p>
        <p className="text-sm text-muted">{detailInfo}</p>
      </div>
      <Textarea
        label="Daftar Menu & Teks Pesan (Dapat Disesuaikan):"
        rows={10}
        value={customMessage}
        onChange={({ target }) => setMessage(target.value)}
      />
      <ModalFooter>
        <AppButton variant="ghost" className="sm:mr-auto" onClick={onShowChat}>
          Lihat Percakapan
        </AppButton>
        <AppButton variant="outline" onClick={onClose}>
          Batal
        </AppButton>
        <AppButton
          isLoading={send.isPending}
          onClick={() => send.mutate({ userType, nama, no_hp, detailInfo, customMessage }, { onSuccess: onClose })}
        >
          Kirim Pesan Sapaan WA
        </AppButton>
      </ModalFooter>
    </Modal>
  )
}

type BulkProps = { role: string; search: string; totalBelum: number; onClose: () => void }

/**
 * What is sent is the filter, role and search, and not a list of people. The count is for display
 * only, so who gets the greeting is settled by the server and may differ from the number shown.
 */
export function BulkGreetingConfirmDialog({ role, search, totalBelum, onClose }: BulkProps) {
  // While this is pending, both the modal and the cancel button are locked, so the dialog stays
  // until the answer is there.
  const send = useSendBulkGreeting()
  return (
    <Modal title="Konfirmasi Sapa Masal WA Bot" disableClose={send.isPending} onClose={onClose}>
      <div className="grid justify-items-start gap-3 text-base">
        <Badge variant="info">Filter Aktif: {role}</Badge>
        <p>
          Sistem akan memasukkan jadwal pengiriman pesan sapaan WA untuk <b>{totalBelum} pengguna</b> yang berstatus{' '}
          <b>Belum Komunikasi</b>.
        </p>
        <p className="text-sm text-muted">
          *Pesan akan dikirim secara berkala (antrean background queue) dengan pembatasan durasi agar aman dari spam
          filter.
        </p>
      </div>
      <ModalFooter>
        <AppButton variant="outline" disabled={send.isPending} onClick={onClose}>
          Batal
        </AppButton>
        <AppButton isLoading={send.isPending} onClick={() => send.mutate({ role, search }, { onSuccess: onClose })}>
          Proses Sapa Masal ({totalBelum})
        </AppButton>
      </ModalFooter>
    </Modal>
  )
}
