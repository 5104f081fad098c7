/*
 * Shows the parents' login link and the ready message out of one ParentAccessInfo, and lets the
 * user copy or open them. Delivery turns the outcome of the automatic sending into a banner, while
 * the link and the message each hold their own useCopy, so that the tick of one button does not
 * light the other. Whatever is opened, the portal or a WhatsApp chat, goes through openTab. The
 * component itself fetches nothing and changes no record.
 */
import { Check, Copy, ExternalLink, MessageCircle } from 'lucide-react'
import { useEffect, useState } from 'react'
import toast from 'react-hot-toast'

import { copyText } from '@/core/clipboard'
import { buildWaChatLink, isWebAddress } from '@/core/links'
import type { ParentAccessInfo } from '@/students/rules'
import { AppButton, IconButton } from '@/ui/controls/AppButton'
import { FieldFrame } from '@/ui/controls/FieldFrame'
import { Modal, ModalFooter } from '@/ui/dialog/Modal'
import { AppAlert } from '@/ui/feedback/AppAlert'

/**
 * With noopener the new page gets no handle on this window, and noreferrer keeps this page's
 * address from being sent along.
 */
const openTab = (link: string) => window.open(link, '_blank', 'noopener,noreferrer')

const box = 'min-w-0 grow rounded-md bg-sunken px-3 py-2 text-sm wrap-anywhere'

/** The parents' link and the message that carries it, to be passed on by hand. */
export default function ParentAccessLinkModal({ info, onClose }: { info: ParentAccessInfo; onClose: () => void }) {
  const { siswaName, parentName, parentPhone, loginLink = '', rawMessage = '' } = info
  const link = useCopy('Link', loginLink)
  const message = useCopy('Pesan WA', rawMessage)
  // Opening asks more than copying. Any text in loginLink can be copied, but both ways to open it,
  // the icon beside the link and the button in the footer, wait for isWebAddress to accept it.
  const canOpen = isWebAddress(loginLink)
  return (
    <Modal
      title="Link Akses Aplikasi Orang Tua"
      description={`${siswaName} • ${parentName || '-'}`}
      size="xl"
      onClose={onClose}
    >
      <div className="grid gap-3.5">
        <Delivery {...info} />
        <FieldFrame label="Link Login Orang Tua (Tanpa Password)">
          <div className="flex items-center gap-1">
            <p className={`${box} select-all`}>{loginLink || '—'}</p>
            <IconButton
              label="Salin Link"
              icon={link.isCopied ? Check : Copy}
              disabled={!loginLink}
              onClick={link.copy}
            />
            <IconButton
              label="Buka Link di Tab Baru"
              icon={ExternalLink}
              disabled={!canOpen}
              onClick={() => openTab(loginLink)}
            />
          </div>
        </FieldFrame>
        {rawMessage && (
          <FieldFrame label="Pesan WhatsApp Siap Kirim">
            <p className={`${box} max-h-44 overflow-y-auto whitespace-pre-line`}>{rawMessage}</p>
            <div className="mt-1 flex flex-wrap gap-2 max-sm:*:grow">
              <AppButton variant="outline" onClick={message.copy}>
                {message.isCopied ? <Check aria-hidden /> : <Copy aria-hidden />}
                {message.isCopied ? 'Tersalin!' : 'Salin Pesan WA'}
              </AppButton>
              {parentPhone && parentPhone !== '-' && (
                <AppButton onClick={() => openTab(buildWaChatLink(parentPhone, rawMessage))}>
                  <MessageCircle aria-hidden /> Kirim via WA Web
                </AppButton>
              )}
            </div>
          </FieldFrame>
        )}
      </div>
      <ModalFooter>
        {canOpen && (
          <AppButton variant="outline" onClick={() => openTab(loginLink)}>
            Buka / Impersonasi Portal Orang Tua
          </AppButton>
        )}
        <AppButton variant="outline" onClick={onClose}>
          Tutup
        </AppButton>
      </ModalFooter>
    </Modal>
  )
}

function Delivery({ waSent, waError, parentPhone }: ParentAccessInfo) {
  // The order of the tests decides: waSent wins even if waError is filled as well, and a message
  // that was neither sent nor refused gets the neutral banner below.
  if (waSent) return <AppAlert variant="success">Terkirim otomatis via WA Gateway ke {parentPhone}</AppAlert>
  if (!waError) {
    return (
      <AppAlert variant="info">Token & Link siap digunakan. Tidak dikirim otomatis ke WhatsApp orang tua.</AppAlert>
    )
  }
  // What is left is a failed sending. Its waError is shown word for word beneath the advice to
  // send by hand.
  return (
    <AppAlert variant="warning">
      WA Gateway Offline — Salin & kirim manual via WA
      <p className="text-sm">{waError}</p>
    </AppAlert>
  )
}

/**
 * Each call keeps its own tick and its own timer; the word in what goes into both toasts.
 */
function useCopy(what: string, text: string) {
  const [isCopied, setCopied] = useState(false)
  useEffect(() => {
    if (!isCopied) return
    // The third argument is handed on to setCopied, so the tick goes out after 2.5 seconds.
    // Copying again while it is lit changes no state, so the first timer runs on.
    const timer = setTimeout(setCopied, 2500, false)
    return () => clearTimeout(timer)
  }, [isCopied])

  async function copy() {
    try {
      // The tick and the toast wait for the clipboard: a rejected copyText jumps to the catch and
      // leaves isCopied as it was.
      await copyText(text)
      setCopied(true)
      toast.success(`${what} berhasil disalin!`)
    } catch {
      toast.error(`Gagal menyalin ${what}`)
    }
  }
  return { isCopied, copy: () => void copy() }
}
