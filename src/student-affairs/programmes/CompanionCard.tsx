/*
 * Draws an accompanying teacher as a list item with status, reason, time of tapping and, where
 * allowed, buttons to mark him. The status alone decides what stands on the right: HADIR shows a
 * tick, BELUM_TAP shows the buttons, and any other status shows neither. Pressing a button sends
 * the teacher's id and the new status through the `mark` mutation that the parent supplies.
 * `CompanionCards` is the list that the items need around them.
 */
import clsx from 'clsx'
import { Check } from 'lucide-react'
import type { ReactNode } from 'react'

import { getTimezoneLabel } from '@/core/time'
import { AppButton } from '@/ui/controls/AppButton'

import { PendampingStatusBadge } from './Badges'
import type { KegiatanPendamping } from './rules'
import type { useMarkCompanion } from './writes'

/**
 * The part that is the same for all cards of a list, so a parent can create the mutation once and
 * spread it.
 */
export type Marking = { mark: ReturnType<typeof useMarkCompanion>; isReady: boolean }

type Props = Marking & {
  teacher: KegiatanPendamping
  /**
   * Wording for programmes that call the marking something else; when left out, the defaults below
   * apply.
   */
  markText?: string
  markedText?: string
  /** Why the teacher accompanies the meeting. */
  children: ReactNode
}

/** One accompanying teacher, who can be marked by hand until he has tapped. */
export function CompanionCard({ teacher, mark, isReady, children, ...texts }: Props) {
  const { markText = 'Tap Hadir', markedText = 'Hadir Tercatat' } = texts
  // The time is cut out of the timestamp by position, characters 11 to 15, so "06:45" comes from a
  // text with "T06:45:00" after its ten-character day. It is not converted, the label of the zone
  // is merely added. A teacher on IZIN without a tap still reads 'Belum presensi'.
  const { guru_id, nama_guru, status, waktu_tap, catatan } = teacher
  // Both buttons are locked while a mark is being saved, which prevents sending IZIN and HADIR
  // together. When `isReady` is false they stay visible but disabled, and the second one reads
  // 'Siaga'.
  return (
    <li
      aria-label={nama_guru}
      className={clsx(
        'flex flex-wrap items-center justify-end gap-x-4 gap-y-1 px-gutter py-2 text-sm lg:px-4',
        status === 'HADIR' && 'bg-success-soft',
      )}
    >
      <div className="min-w-0 grow basis-72">
        <p className="flex flex-wrap items-center gap-x-2">
          <span className="text-base font-medium">{nama_guru}</span>
          <PendampingStatusBadge status={status} />
        </p>
        <div className="flex flex-wrap gap-x-2 text-muted">
          {children}
          {catatan && <p className="italic">{catatan}</p>}
        </div>
      </div>
      <div className="flex max-w-full flex-wrap items-center justify-end gap-x-2">
        <span className="text-muted">
          {waktu_tap ? `Tap: ${waktu_tap.slice(11, 16)} ${getTimezoneLabel()}` : 'Belum presensi'}
        </span>
        {status === 'HADIR' && (
          <span className="flex items-center gap-1 font-medium text-success-ink">
            <Check aria-hidden className="size-4" /> {markedText}
          </span>
        )}
        {status === 'BELUM_TAP' && (
          <span className="flex gap-2">
            <AppButton
              variant="ghost"
              size="sm"
              disabled={!isReady || mark.isPending}
              onClick={() => mark.mutate({ guru_id, status: 'IZIN' })}
            >
              Izin
            </AppButton>
            <AppButton
              variant="outline"
              size="sm"
              disabled={!isReady}
              isLoading={mark.isPending}
              onClick={() => mark.mutate({ guru_id, status: 'HADIR' })}
            >
              {!mark.isPending && <Check aria-hidden />} {isReady ? markText : 'Siaga'}
            </AppButton>
          </span>
        )}
      </div>
    </li>
  )
}

export const CompanionCards = ({ children }: { children: ReactNode }) => (
  <ul className="divide-y border-t">{children}</ul>
)
