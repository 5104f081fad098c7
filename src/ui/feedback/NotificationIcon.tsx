/*
 * Chooses an icon and colour for a notification from its type and status, and draws it hidden from
 * screen readers. The first rule that fits wins, so their order decides.
 */
import { CircleCheck, ClipboardCheck, Info, TriangleAlert, Wallet } from 'lucide-react'

/** By what a notification is about; one that could not be delivered shows that first. */
export function pickNotificationIcon(type = '', status?: string) {
  // Only the type is compared without regard to case; the status must be exactly FAILED.
  const about = type.toLowerCase()
  if (status === 'FAILED') return { icon: TriangleAlert, colour: 'text-red-ink' }
  if (about.includes('attendance')) return { icon: ClipboardCheck, colour: 'text-blue-ink' }
  if (about.includes('payment')) return { icon: Wallet, colour: 'text-orange-ink' }
  // Needs the whole word, unlike the two above: "payment_success" has already become a wallet, and
  // "sync_success" falls through to the plain info icon.
  if (about === 'success') return { icon: CircleCheck, colour: 'text-green-ink' }
  return { icon: Info, colour: 'text-slate-ink' }
}

export function NotificationIcon({ type, status }: { type?: string; status?: string }) {
  const { icon: Icon, colour } = pickNotificationIcon(type, status)
  return <Icon className={`size-5 shrink-0 ${colour}`} aria-hidden />
}
