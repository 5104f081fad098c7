/*
 * Renders the location header and the check-in or check-out card of the attendance screen from
 * props alone. Neither component holds state or talks to the server: a distance already measured
 * and flags already decided come in, and clicks go back through callbacks. The header only informs
 * about the position. Whether a card can be pressed is settled by the caller's `isDisabled`, so
 * being out of range blocks nothing here.
 */
import clsx from 'clsx'
import { LoaderCircle, MapPin } from 'lucide-react'

import { getTimezoneLabel } from '@/core/time'
import { formatTimeHHmm, formatTimeWithSeconds } from '@/internship/rules'
import { AppButton } from '@/ui/controls/AppButton'
import { Badge } from '@/ui/feedback/Badge'

import type { DistanceInfo } from './distance'
import { formatDistanceLabel } from './rules'
import type { PresenceAction } from './submitAttendance'

/**
 * Keyed by the outcome that the header derives from the distance. `hint` serves twice, as the
 * button's tooltip and as the line below it.
 */
const standings = {
  selfie: { look: 'bg-indigo-soft text-indigo-ink', hint: 'Presensi foto selfie aktif' },
  inside: { look: 'bg-success-soft text-success-ink', hint: 'Posisi dalam radius mitra' },
  outside: {
    look: 'bg-warning-soft text-warning-ink',
    hint: 'Posisi di luar radius (dapat presensi dengan foto selfie)',
  },
}

type HeaderProps = {
  mitraName?: string | null
  distanceInfo: DistanceInfo
  isSearching: boolean
  onRefresh: () => void
}

/**
 * While a search runs, the label gives way to the search text and the hint line is hidden, but
 * colour and tooltip still come from the `distanceInfo` last passed in.
 */
export function PklLocationHeader({
  mitraName,
  distanceInfo: { distance, inRange },
  isSearching,
  onRefresh,
}: HeaderProps) {
  // `inRange` is asked first, and a null distance means nothing could be measured. With a radius
  // of 100, a distance of 40 gives `inside`, 250 gives `outside`, and null gives `selfie`.
  const { look, hint } = standings[inRange ? 'inside' : distance === null ? 'selfie' : 'outside']
  const label = inRange ? 'OK (Dalam Radius)' : formatDistanceLabel(distance)
  return (
    <header className="grid gap-1">
      <p className="flex items-center gap-1 text-sm text-muted">
        <MapPin aria-hidden className="size-3.5" /> Lokasi Presensi
      </p>
      <h2 className="text-lg font-bold uppercase">{mitraName || 'Belum Ditempatkan'}</h2>
      <div className="flex flex-wrap items-center gap-x-3 gap-y-1 text-sm">
        <button
          type="button"
          title={hint}
          className={clsx('target flex items-center gap-1.5 rounded-full px-2.5 py-1 font-medium', look)}
          onClick={onRefresh}
        >
          Jarak: {isSearching ? 'Mencari GPS...' : label}
          {isSearching ? (
            <LoaderCircle aria-hidden className="size-3.5 animate-spin" />
          ) : (
            <span className="size-2 rounded-full bg-current" />
          )}
        </button>
        <p className="text-muted">
          Skema: <span className="font-semibold text-ink">PKL INDUSTRI</span>
        </p>
      </div>
      {!isSearching && !inRange && <p className="text-sm text-muted">{hint}</p>}
    </header>
  )
}

/**
 * `statusHint` shows only while the card is unchecked, and `isHighlighted` has an effect only on a
 * disabled button, as a stronger border. `onAction` gets no argument, so the caller must bind
 * which action it means.
 */
type CardProps = {
  type: PresenceAction
  label: string
  scheduleTime: string
  actualTime?: string | null
  isChecked: boolean
  onAction: () => void
  isDisabled: boolean
  isLoading: boolean
  statusHint?: string
  isHighlighted?: boolean
}

/**
 * Once `isChecked` is set, the time badge takes the button's place, so this card cannot send the
 * same action twice.
 */
export function PklAttendanceActionCard({ type, isDisabled, ...card }: CardProps) {
  // Being disabled outranks the type in the button's look: a disabled card is `secondary` either
  // way, an enabled `IN` is `success`, and any other enabled type is `primary` with the indigo
  // classes laid over it.
  const isIn = type === 'IN'
  return (
    <div className="grid content-start justify-items-center gap-1 rounded-md bg-sunken p-2 text-center">
      <p className="font-semibold">{card.label}</p>
      <p className="text-xs text-muted">
        Jadwal: {formatTimeHHmm(card.scheduleTime)} {getTimezoneLabel()}
      </p>
      {card.isChecked ? (
        <>
          <Badge variant={isIn ? 'success' : 'indigo'} className="px-3 text-lg font-semibold tabular-nums">
            {formatTimeWithSeconds(card.actualTime)}
          </Badge>
          <p className="text-xs font-semibold text-muted">BERHASIL</p>
        </>
      ) : (
        <>
          <AppButton
            variant={isDisabled ? 'secondary' : isIn ? 'success' : 'primary'}
            className={clsx(
              'h-12 w-full px-1',
              !isDisabled && !isIn && 'bg-indigo-solid text-white hover:bg-indigo-solid',
              isDisabled && card.isHighlighted && 'border border-line-strong',
            )}
            disabled={isDisabled}
            isLoading={card.isLoading}
            onClick={card.onAction}
          >
            {isIn ? 'Check-In Masuk' : 'Check-Out Pulang'}
          </AppButton>
          {card.statusHint && <p className="text-xs text-muted">{card.statusHint}</p>}
        </>
      )}
    </div>
  )
}
