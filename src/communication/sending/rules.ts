import type { RefObject } from 'react'

import { isGroupTarget, type RecipientType, type WhatsappDocumentRecipient } from '@/communication/whatsapp/rules'
import { formatDecimal } from '@/core/format'
import { toWaLinkDigits } from '@/core/links'

export type RecipientBadge = RecipientType | 'GROUP' | 'MANUAL'

/** `target` is what the gateway sends to: a number, or a group's id. */
export type Recipient = { key: string; label: string; target: string; badge: RecipientBadge }

/** What a screen says about the document that it offers to send. */
export type DocumentToSend = {
  /** Holds the document's sheets. It wins over `targetSelector`. */
  deskRef?: RefObject<HTMLElement | null>
  targetSelector?: string
  orientation?: 'portrait' | 'landscape'
  /** For a screen that builds its PDF itself. */
  onGenerateWaPdf?: () => Promise<Blob | { blob: Blob; fileName?: string }>
  defaultFileName?: string
  defaultCaption?: string
  /** Is chosen from the start: a number or a group's id, alone or with a name. */
  defaultRecipient?: string | { phone?: string | null; name?: string | null; type?: RecipientType } | null
}

const digitsOf = (number: string) => number.replace(/\D/g, '')

export const personAsRecipient = (person: WhatsappDocumentRecipient): Recipient => ({
  key: person.id,
  label: `${person.name} (${person.phone})`,
  target: person.normalizedPhone,
  badge: person.recipientType,
})

export const typedRecipient = (number: string): Recipient => ({
  key: `manual:${digitsOf(number)}`,
  label: number,
  target: number,
  badge: 'MANUAL',
})

export function proposedRecipients(proposal: DocumentToSend['defaultRecipient']): Recipient[] {
  const { phone, name, type } = typeof proposal === 'string' ? { phone: proposal } : (proposal ?? {})
  const target = phone?.trim()
  if (!target) return []
  if (isGroupTarget(target)) return [{ key: target, label: name || target, target, badge: 'GROUP' }]
  // In the gateway's form, so that the person's row in the list shows as chosen.
  const digits = toWaLinkDigits(target)
  return digits
    ? [{ key: digits, label: name ? `${name} (${target})` : target, target: digits, badge: type ?? 'MANUAL' }]
    : []
}

/** Brothers and sisters share their parents' number, which gets a document once. */
export const isSameRecipient = (one: Recipient, other: Recipient) =>
  one.key === other.key || digitsOf(one.target) === digitsOf(other.target)

/** Those who were chosen, and the typed number unless it is among them. */
export function collectRecipients(chosen: Recipient[], typed: string): { recipients: Recipient[]; problem?: string } {
  const [number, digits] = [typed.trim(), digitsOf(typed)]
  if (number && digits.length < 9) return { recipients: chosen, problem: 'Nomor WhatsApp manual minimal 9 digit.' }
  const isNew = !!number && !chosen.some(({ target }) => digitsOf(target) === digits)
  const recipients = isNew ? [...chosen, typedRecipient(number)] : chosen
  if (recipients.length) return { recipients }
  return { recipients, problem: 'Pilih minimal 1 penerima (Guru, Siswa, Orang Tua, Grup WA, atau Nomor Manual).' }
}

const MEGABYTE = 1024 * 1024

export function formatPdfSize(bytes?: number | null) {
  if (!bytes || bytes <= 0) return '0 KB'
  return bytes < MEGABYTE ? `${Math.max(1, Math.round(bytes / 1024))} KB` : `${formatDecimal(bytes / MEGABYTE, 2)} MB`
}

/** What stands in the chat beside a document that is attached by hand. */
export const attachmentNote = (caption: string, fileName: string) =>
  caption.trim()
    ? `${caption.trim()}\n\n(Lampiran dokumen: ${fileName})`
    : `Berikut terlampir dokumen resmi: ${fileName}`

/** Opens WhatsApp with a text ready. No link leads into a group: there, and without a number, the user picks the chat. */
export function textChatLink(target: string | undefined, message: string) {
  const number =
    target && !isGroupTarget(target) ? (toWaLinkDigits(target) ?? digitsOf(target).replace(/^0/, '62')) : ''
  return `https://wa.me/${number.replace('+', '')}?text=${encodeURIComponent(message)}`
}
