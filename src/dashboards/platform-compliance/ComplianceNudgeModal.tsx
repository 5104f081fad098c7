/*
 * Lets staff remind one person over WhatsApp about what their record lacks. The chosen topic and
 * the name give one message, which is previewed and can then be copied, sent through the school's
 * gateway or opened in the user's own WhatsApp. Both ways of sending pass through `checked` first
 * and close the dialog when they are done. A failed gateway leaves it open, so the other way is
 * still at hand.
 */
import { useMutation } from '@tanstack/react-query'
import { useState } from 'react'
import toast from 'react-hot-toast'

import { whatsappApi } from '@/communication/whatsapp/api'
import { copyText } from '@/core/clipboard'
import { buildWaChatLink, toWaNumber } from '@/core/links'
import { declinedText } from '@/core/request'
import { AppButton } from '@/ui/controls/AppButton'
import { Modal, ModalFooter } from '@/ui/dialog/Modal'

import { buildNudgeMessage, nudgeTopics } from './rules'

type ComplianceNudgeTarget = { nama: string; noWa?: string | null; role?: string; issues?: string[] }

export default function ComplianceNudgeModal({
  target,
  tenantId,
  onClose,
}: {
  target: ComplianceNudgeTarget
  /** The school that the platform's staff have chosen. */
  tenantId?: string
  onClose: () => void
}) {
  const { nama, noWa, issues } = target
  // Holds the topic object itself, as the buttons find the pressed one by identity. `nudgeTopics`
  // must have at least one entry.
  const [topic, setTopic] = useState(nudgeTopics[0]!)
  const [isCopied, setCopied] = useState(false)
  // Worked out anew on every render, so the preview, the copy and both ways of sending share the
  // same text.
  const message = buildNudgeMessage(nama, topic.paragraph)
  // Either the first complaint or false. The number is judged by length alone: '12345' is refused,
  // and six characters pass.
  const complaint = !nama
    ? 'Nama tujuan wajib ada'
    : (noWa ?? '').length < 6 && 'Nomor WhatsApp belum terdata atau tidak valid'
  // Wraps a way of sending into a click handler. `send` is called without arguments, so the click
  // event doesn't reach `mutate` as its variables. Copying is not wrapped, so the text can be had
  // even without a number.
  const checked = (send: () => void) => () => (complaint ? toast.error(complaint) : send())

  function finish(text: string) {
    toast.success(text)
    onClose()
  }

  const gateway = useMutation({
    // Whoever is not 'GURU' is addressed as 'ORTU', including a target without a role.
    mutationFn: () =>
      whatsappApi.sendWhatsappGreeting({
        userType: target.role === 'GURU' ? 'GURU' : 'ORTU',
        nama,
        no_hp: toWaNumber(noWa),
        detailInfo: 'Pusat Kepatuhan Platform',
        customMessage: message,
        tenant_id: tenantId,
      }),
    onSuccess: () => finish(`Pesan berhasil dikirim via WhatsApp Gateway ke ${nama}`),
    onError: (error) =>
      toast.error(
        declinedText(
          error,
          'Gagal mengirim via Gateway. Silakan gunakan tombol WhatsApp Langsung.',
          'Gateway WhatsApp tidak aktif. Beralih ke WhatsApp langsung.',
        ),
      ),
  })

  function openChat() {
    // The `!` rests on `checked`, which has refused a missing number by now. Don't call this
    // function without it.
    window.open(buildWaChatLink(noWa!, message), '_blank', 'noopener')
    // Speaks of opening and not of sending, since the user still has to send the message in
    // WhatsApp.
    finish(`Membuka WhatsApp untuk mengirim pesan ke ${nama}`)
  }

  async function copy() {
    try {
      await copyText(message)
    } catch {
      // Leaves before the success text and the changed label below.
      return void toast.error('Gagal menyalin pesan')
    }
    toast.success('Pesan WhatsApp disalin ke clipboard!')
    setCopied(true)
    // Puts the button's label back after two seconds.
    setTimeout(() => setCopied(false), 2000)
  }

  return (
    <Modal
      title="📲 Kirim Pengingat WhatsApp Resmi"
      description={`Kepada: ${nama} (${noWa || 'Tanpa No WA'})`}
      size="xl"
      onClose={onClose}
    >
      <div className="grid grid-cols-1 gap-3">
        {!!issues?.length && (
          <div className="rounded-md bg-warning-soft p-3 text-sm text-warning-ink">
            <b>Isu Kelengkapan Terdeteksi:</b>
            <ul className="list-disc pl-5">
              {issues.map((issue) => (
                <li key={issue}>{issue}</li>
              ))}
            </ul>
          </div>
        )}
        <fieldset className="grid gap-2 sm:grid-cols-2">
          <legend className="mb-1 font-medium">Pilih Topik Pengingat:</legend>
          {nudgeTopics.map((one) => (
            <AppButton
              key={one.code}
              variant="outline"
              aria-pressed={one === topic}
              className="aria-pressed:border-pick aria-pressed:bg-pick-soft"
              onClick={() => setTopic(one)}
            >
              {one.label}
            </AppButton>
          ))}
        </fieldset>
        <div className="flex items-center justify-between font-medium">
          Preview Pesan WhatsApp:
          <AppButton variant="ghost" size="sm" onClick={() => void copy()}>
            {isCopied ? 'Tersalin' : 'Salin Teks'}
          </AppButton>
        </div>
        <p className="rounded-md bg-sunken p-3 text-sm whitespace-pre-wrap">{message}</p>
      </div>
      <ModalFooter>
        <AppButton variant="ghost" onClick={onClose}>
          Batal
        </AppButton>
        <AppButton variant="outline" disabled={gateway.isPending} onClick={checked(gateway.mutate)}>
          {gateway.isPending ? 'Mengirim...' : 'Via Server Bot'}
        </AppButton>
        <AppButton onClick={checked(openChat)}>Buka di WhatsApp Saya</AppButton>
      </ModalFooter>
    </Modal>
  )
}
