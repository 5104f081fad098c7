/*
 * Draws the entries of the chat list, for single contacts and for groups, on one shared button
 * layout with a round avatar. The caller owns the selection: a row receives whether it is active
 * and reports a click, and keeps no state itself.
 */
import clsx from 'clsx'
import { Check } from 'lucide-react'
import type { ReactNode } from 'react'

import { Badge } from '@/ui/feedback/Badge'

import { getChatRoleBadge, initialOf, listTimeLabel } from './chat'
import type { ChatContact, WhatsappGroup } from './rules'

/**
 * The place in this list is worked out from the number, so adding, removing or moving an entry
 * recolours existing contacts. The class names are written out in full because Tailwind finds them
 * by reading the source.
 */
const gradients = [
  'from-emerald-solid to-teal-solid',
  'from-blue-solid to-indigo-solid',
  'from-violet-solid to-purple-solid',
  'from-rose-solid to-red-solid',
  'from-orange-solid to-rose-solid',
  'from-cyan-solid to-blue-solid',
]

const sizes = { sm: 'size-8 text-sm', md: 'size-10 text-base', lg: 'size-16 text-2xl' }

type AvatarProps = { phone: string; nama?: string | null; size?: keyof typeof sizes }

/** A number always gets the same colour. */
export function ChatAvatar({ phone, nama, size = 'md' }: AvatarProps) {
  // For '12' the codes are 49 and 50: 49, then 49 * 31 + 50 = 1569, and 1569 % 6 = 3 picks the
  // fourth gradient. The remainder taken at each step keeps the sum small, however long the id is.
  const hash = Array.from(phone).reduce((sum, letter) => (sum * 31 + letter.charCodeAt(0)) % 65_521, 0)
  return (
    <span
      aria-hidden
      className={clsx(
        'grid shrink-0 place-items-center rounded-full bg-linear-to-br font-semibold text-white',
        gradients[hash % gradients.length],
        sizes[size],
      )}
    >
      {initialOf(nama) ?? phone.slice(-1).toUpperCase()}
    </span>
  )
}

type Choice = { isActive: boolean; onClick: () => void }

/**
 * The children fill a grid of two columns in order: name and time, then message and badge. A
 * changed order or number of children shifts the cells after it.
 */
const Row = ({ isActive, onClick, avatar, children }: Choice & { avatar: ReactNode; children: ReactNode }) => (
  <button
    type="button"
    aria-current={isActive}
    className="flex w-full items-center gap-3 border-b px-3 py-2 text-left hover:bg-hover aria-[current=true]:bg-pick-soft"
    onClick={onClick}
  >
    {avatar}
    <span className="grid min-w-0 grow grid-cols-[minmax(0,1fr)_auto] items-center gap-x-2 text-sm text-muted">
      {children}
    </span>
  </button>
)

export function ChatContactRow({ contact, ...choice }: Choice & { contact: ChatContact }) {
  const { phone, nama, role, last_at, last_message, last_direction } = contact
  const { label, variant } = getChatRoleBadge(role)
  return (
    <Row {...choice} avatar={<ChatAvatar phone={phone} nama={nama} />}>
      <span className="truncate text-base font-semibold text-ink">{nama || phone}</span>
      <span className="text-right text-xs">{listTimeLabel(last_at)}</span>
      <span className="truncate">
        {last_direction === 'OUT' && <Check className="mr-1 inline size-3.5" aria-label="Terkirim" />}
        {last_message}
      </span>
      <Badge variant={variant} className="justify-self-end">
        {label}
      </Badge>
    </Row>
  )
}

/**
 * Without a subject the avatar is given 'G', as it would otherwise show the last character of the
 * group id.
 */
export const ChatGroupRow = ({ group, ...choice }: Choice & { group: WhatsappGroup }) => (
  <Row {...choice} avatar={<ChatAvatar phone={group.id} nama={group.subject || 'G'} />}>
    <span className="col-span-2 truncate text-base font-semibold text-ink">{group.subject}</span>
    <span>{group.participantsCount} Anggota</span>
    {group.announce && <Badge variant="warning">Announcement</Badge>}
  </Row>
)
