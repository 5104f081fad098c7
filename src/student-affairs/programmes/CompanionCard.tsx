import clsx from 'clsx'
import { Check } from 'lucide-react'
import type { ReactNode } from 'react'

import { getTimezoneLabel } from '@/core/time'
import { AppButton } from '@/ui/controls/AppButton'

import { PendampingStatusBadge } from './Badges'
import type { KegiatanPendamping } from './rules'
import type { useMarkCompanion } from './writes'

export type Marking = { mark: ReturnType<typeof useMarkCompanion>; isReady: boolean }

type Props = Marking & {
  teacher: KegiatanPendamping
  markText?: string
  markedText?: string
  /** Why the teacher accompanies the meeting. */
  children: ReactNode
}

/** One accompanying teacher, who can be marked by hand until he has tapped. */
export function CompanionCard({ teacher, mark, isReady, children, ...texts }: Props) {
  const { markText = 'Tap Hadir', markedText = 'Hadir Tercatat' } = texts
  const { guru_id, nama_guru, status, waktu_tap, catatan } = teacher
  return (
    <li
      aria-label={nama_guru}
      className={clsx(
        'flex flex-col gap-1 rounded-lg border p-3 text-sm',
        status === 'HADIR' && 'border-success-line bg-success-soft',
      )}
    >
      <p className="flex items-start justify-between gap-2">
        <span className="text-base font-medium">{nama_guru}</span>
        <PendampingStatusBadge status={status} />
      </p>
      <div className="grow text-muted">
        {children}
        {catatan && <p className="italic">{catatan}</p>}
      </div>
      <div className="mt-1 flex flex-wrap items-center justify-end gap-2">
        <span className="grow text-muted">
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
  <ul className="grid grid-cols-1 gap-2 sm:grid-cols-2 2xl:grid-cols-3">{children}</ul>
)
