/*
 * Draws the cadet committee as centred rows of cards joined by thin lines. The top row holds the
 * two posts that useExOfficio supplies, and the rows beneath come from the levels table. For each
 * role in that table, seats looks up who holds it among the members passed in and returns either
 * their cards or one free seat. The chart keeps no state: pressing the button on a free seat only
 * hands the role's code to onAdd, and the caller does the rest.
 */
import clsx from 'clsx'
import type { ReactNode } from 'react'

import { AppButton } from '@/ui/controls/AppButton'
import { FailedRead } from '@/ui/feedback/FailedRead'

import { KEPANITIAAN_ROLES, roleOf, titleOf, type KepanitiaanAssignment, type KepanitiaanRole } from './committee'
import { useExOfficio } from './useExOfficio'

/**
 * Without onAdd the chart is read-only, and free seats are drawn with no button.
 */
type Props = { members: KepanitiaanAssignment[]; onAdd?: (role: KepanitiaanRole) => void }

/**
 * Each inner list is one row of the chart, drawn in this order. A member whose role is in none of
 * the lists doesn't appear, so a new role needs a place here too. No list may be empty, and no two
 * may start with the same role, because the first code serves as the React key of the row.
 */
const levels: KepanitiaanRole[][] = [
  ['KETUA'],
  ['WAKIL_KETUA', 'SEKRETARIS', 'BENDAHARA'],
  ['KORLAP', 'SEKSI_DISIPLIN', 'PENGUJI_FISIK'],
  ['PEMBINA_POS'],
]

/** The committee from top to bottom, with a free seat for each role that nobody holds. */
export function CommitteeChart({ members, onAdd }: Props) {
  const { kepsek, chair, tree } = useExOfficio()
  // Until the tree has been read, a missing name means unknown rather than vacant, so the two top
  // cards show a dash. Afterwards undefined lets the card fall back on its own default text.
  const emptyText = tree.data ? undefined : '-'
  // Gives one element for a free seat or an array for the holders; React renders both inside the
  // mapped row.
  function seats(code: KepanitiaanRole) {
    // The assertion holds only as long as each code in levels is also in KEPANITIAAN_ROLES. A code
    // known to levels alone would throw here while rendering.
    const { label, icon } = KEPANITIAAN_ROLES.find((role) => role.code === code)!
    const holders = members.filter((member) => roleOf(member).code === code)
    // A role gets a free seat only while nobody holds it, so a second holder can't be added from
    // the chart. The guard on onAdd keeps it undefined when absent, which is what hides the
    // button; a bare arrow function would always show it.
    if (!holders.length)
      return <KepanitiaanMemberCard key={code} titleBadge={label} onAdd={onAdd && (() => onAdd(code))} />
    // A role may have several holders, and each gets a card of its own. The member's title is
    // shown beneath the name only when it differs from the role label already in the badge, so the
    // same words don't appear twice.
    return holders.map((member) => (
      <KepanitiaanMemberCard
        key={member.id}
        titleBadge={label}
        icon={icon}
        name={member.nama_guru}
        nip={member.nip}
        subLabel={titleOf(member) === label ? undefined : titleOf(member)}
        isLeader={code === 'KETUA'}
      />
    ))
  }
  return (
    <div className="p-4">
      <FailedRead query={tree} name="Struktur sekolah" />
      <Level>
        <KepanitiaanMemberCard
          isExOfficio
          titleBadge="Penanggung Jawab"
          subLabel="Kepala Sekolah"
          name={kepsek.personName}
          nip={kepsek.nip}
          emptyText={emptyText}
        />
        <KepanitiaanMemberCard
          isExOfficio
          titleBadge="Ketua Pelaksana"
          subLabel="Waka Kesiswaan"
          name={chair.personName}
          nip={chair.nip}
          emptyText={emptyText}
        />
      </Level>
      {levels.map((roles) => (
        <div key={roles[0]}>
          <div className="mx-auto h-4 w-px bg-line-strong" />
          <Level>{roles.map(seats)}</Level>
        </div>
      ))}
    </div>
  )
}

const Level = ({ children }: { children: ReactNode }) => (
  <ul className="flex flex-wrap justify-center gap-2">{children}</ul>
)

/**
 * A card is a taken seat when name is a non-empty string, and a free one otherwise. nip and
 * subLabel show only on a taken seat, emptyText and onAdd only on a free one.
 */
type SeatProps = {
  titleBadge: string
  icon?: string
  name?: string
  nip?: string | null
  subLabel?: string
  isLeader?: boolean
  isExOfficio?: boolean
  emptyText?: string
  onAdd?: () => void
}

/**
 * The border follows the first case that fits: no name gives a dashed one, then the leader's
 * colours, then the ex officio background. A vacant post is therefore dashed even when isExOfficio
 * is set. A nip that is null, empty or '-' is printed as 'Non-PNS / Staf'.
 */
function KepanitiaanMemberCard({ titleBadge, icon, name, nip, subLabel, onAdd, ...look }: SeatProps) {
  // The default replaces undefined only, so a '-' passed by the chart is kept.
  const { isLeader, isExOfficio, emptyText = 'Belum Diploting' } = look
  return (
    <li
      className={clsx(
        'w-full rounded-lg border p-3 sm:w-76',
        !name ? 'border-dashed' : isLeader ? 'border-work-line bg-work-soft' : isExOfficio && 'bg-sunken',
      )}
    >
      <p className="mb-2 text-2xs font-semibold tracking-wide text-muted uppercase">
        {icon} {titleBadge}
      </p>
      {name ? (
        <div className="flex items-center gap-3">
          <span
            aria-hidden
            className="grid size-10 shrink-0 place-items-center rounded-full bg-neutral-soft font-semibold"
          >
            {name[0]}
          </span>
          <div className="min-w-0 text-xs text-muted">
            <p className="text-base font-medium text-ink">{name}</p>
            <p>NIP: {nip && nip !== '-' ? nip : 'Non-PNS / Staf'}</p>
            {subLabel && <p>{subLabel}</p>}
          </div>
        </div>
      ) : (
        <div className="flex items-center justify-between gap-2 text-sm text-muted">
          {emptyText}
          {onAdd && (
            <AppButton variant="outline" size="sm" aria-label={`Ploting ${titleBadge}`} onClick={onAdd}>
              Ploting
            </AppButton>
          )}
        </div>
      )}
    </li>
  )
}
