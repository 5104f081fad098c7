/*
 * Lets the user choose recipients from four lists: teachers, students, parents and WhatsApp
 * groups. The picker keeps just the open tab and the search text, while the choice itself belongs
 * to the caller, who passes `chosen` in and gets each press back through `onToggle`. People and
 * groups come from different queries but end up as the same `Recipient` shape in the same row, so
 * a caller need not know which list one came from.
 */
import { useQuery } from '@tanstack/react-query'
import { RefreshCw } from 'lucide-react'
import { useState, type ReactNode } from 'react'

import { whatsappQueries } from '@/communication/whatsapp/queries'
import type { RecipientType } from '@/communication/whatsapp/rules'
import { useReloadTargets } from '@/communication/whatsapp/writes'
import { mentions } from '@/core/search'
import { IconButton } from '@/ui/controls/AppButton'
import { DebouncedSearchInput } from '@/ui/controls/DebouncedSearchInput'
import { TabSwitcher } from '@/ui/controls/Tabs'
import { Badge, type BadgeVariant } from '@/ui/feedback/Badge'
import { Reading } from '@/ui/feedback/Feedback'

import { isSameRecipient, personAsRecipient, type Recipient, type RecipientBadge } from './rules'

type RecipientList = RecipientType | 'GROUP'

/**
 * Handed through the lists to the rows as it is, so a new option here reaches them without further
 * wiring.
 */
type Choosing = {
  chosen: Recipient[]
  onToggle: (recipient: Recipient) => void
  /** `radio` where only one can be chosen. */
  control?: 'checkbox' | 'radio'
  disabled?: boolean
}

const lists = [
  { id: 'GURU', label: 'Guru' },
  { id: 'SISWA', label: 'Siswa' },
  { id: 'ORTU', label: 'Ortu' },
  { id: 'GROUP', label: 'Grup WA' },
] as const

/** Of a school's 1,300 students, the others are found by searching. */
const SHOWN = 50

/** The school's people who have a number, and the gateway's groups. */
export function RecipientPicker({ first = 'GURU', ...choosing }: Choosing & { first?: RecipientList }) {
  // `first` sets the list at mount and is not followed after that. The search text is shared by
  // the lists and stays when the tab changes.
  const [list, setList] = useState(first)
  const [search, setSearch] = useState('')
  const reload = useReloadTargets()
  return (
    <div className="grid min-w-0 grid-cols-1 gap-2">
      <TabSwitcher
        aria-label="Jenis penerima"
        className="w-auto *:grow"
        options={lists}
        activeTab={list}
        onChange={setList}
      />
      <div className="flex gap-2">
        <DebouncedSearchInput
          aria-label="Cari penerima"
          placeholder={list === 'GROUP' ? 'Cari nama grup...' : 'Cari nama, kelas, atau nomor...'}
          className="lg:w-full"
          delay={300}
          value={search}
          onChange={setSearch}
        />
        {list === 'GROUP' && (
          <IconButton
            label="Muat ulang grup"
            icon={RefreshCw}
            disabled={reload.isPending}
            onClick={() => reload.mutate()}
          />
        )}
      </div>
      <div className="h-56 overflow-y-auto rounded-md border">
        {list === 'GROUP' ? (
          <Groups search={search.trim()} {...choosing} />
        ) : (
          <People type={list} search={search.trim()} {...choosing} />
        )}
      </div>
    </div>
  )
}

/**
 * Type and search go into the query, so people are not filtered here as groups are. A full answer
 * of 50 rows is taken as a sign that there may be more, so the hint to search also appears when
 * exactly 50 match.
 */
function People({ type, search, ...choosing }: Choosing & { type: RecipientType; search: string }) {
  const people = useQuery(whatsappQueries.recipients({ type, search, limit: SHOWN }))
  if (!people.data) return <Reading query={people} name="Daftar penerima" />
  return (
    <>
      {people.data.slice(0, SHOWN).map((person) => (
        <Row key={person.id} recipient={personAsRecipient(person)} name={person.name} {...choosing}>
          {[person.subtitle, person.phone].filter(Boolean).join(' • ')}
        </Row>
      ))}
      {!people.data.length && <Note>Tidak ada penerima dengan nomor WhatsApp yang cocok.</Note>}
      {people.data.length >= SHOWN && <Note>Ketik di kolom pencarian untuk menemukan penerima lainnya.</Note>}
    </>
  )
}

/**
 * The groups come in one answer and are filtered here by their subject. An empty result has two
 * explanations, so the note tells a gateway that is not connected from a search without a match.
 */
function Groups({ search, ...choosing }: Choosing & { search: string }) {
  const targets = useQuery(whatsappQueries.targets())
  if (!targets.data) return <Reading query={targets} name="Daftar grup" />
  const groups = targets.data.groups.filter(({ subject }) => mentions(search, subject))
  if (!groups.length) {
    return <Note>{targets.data.connected ? 'Tidak ada grup yang cocok.' : 'WA Sekolah belum terhubung.'}</Note>
  }
  // The group's id is both key and target, as in `proposedRecipients`, so a group that the caller
  // proposed shows as chosen in this list.
  return groups.map(({ id, subject, participantsCount }) => (
    <Row key={id} recipient={{ key: id, label: subject, target: id, badge: 'GROUP' }} name={subject} {...choosing}>
      {participantsCount} Anggota
    </Row>
  ))
}

type RowProps = Choosing & { recipient: Recipient; name: string; children: ReactNode }

/**
 * The tick is worked out from `chosen` and not kept in the row. It compares by key or by the
 * target's digits, so the rows of two parents with one shared number are ticked and cleared
 * together.
 */
const Row = ({ recipient, name, chosen, onToggle, control = 'checkbox', disabled, children }: RowProps) => (
  <label className="grid cursor-pointer grid-cols-[auto_minmax(0,1fr)] items-center gap-x-3 border-b px-3 py-1.5 text-base last:border-0 hover:bg-hover has-checked:bg-pick-soft has-disabled:opacity-60">
    <input
      type={control}
      className="row-span-2 size-4 accent-pick"
      checked={chosen.some((one) => isSameRecipient(one, recipient))}
      disabled={disabled}
      onChange={() => onToggle(recipient)}
    />
    <span className="truncate font-medium">{name}</span>
    <span className="truncate text-sm text-muted">{children}</span>
  </label>
)

const Note = ({ children }: { children: ReactNode }) => <p className="p-4 text-center text-sm text-muted">{children}</p>

const chips = {
  GURU: ['Guru', 'blue'],
  SISWA: ['Siswa', 'emerald'],
  ORTU: ['Ortu', 'amber'],
  GROUP: ['Grup', 'violet'],
  MANUAL: ['Manual', 'slate'],
} satisfies Record<RecipientBadge, [string, BadgeVariant]>

/**
 * A badge that the table lacks at run time is shown as "Manual" instead of breaking the
 * destructuring.
 */
export function RecipientChip({ badge }: { badge: RecipientBadge }) {
  const [label, variant] = chips[badge] ?? chips.MANUAL
  return <Badge variant={variant}>{label}</Badge>
}
