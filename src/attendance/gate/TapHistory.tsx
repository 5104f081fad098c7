/*
 * Lists the results of recent taps from the log it is given, and offers a button that clears them.
 * It holds no state: the entries and clear both belong to the caller's TapLog.
 */
import clsx from 'clsx'

import { getTimezoneLabel } from '@/core/time'
import { AppButton } from '@/ui/controls/AppButton'

import type { TapLog } from './useTapLog'

/** The last results, the newest large enough to be read by whoever has just tapped. */
export function TapHistory({ log: { entries, clear }, className }: { log: TapLog; className?: string }) {
  // With no entries the heading and the clear button go too, so pressing the button makes the
  // whole section vanish until the next tap.
  if (!entries.length) return null
  // Place 0 is taken to be the newest entry, and it alone gets the coloured ground, the larger
  // type and the word Terbaru. The log must therefore keep its newest entry first. Older ones show
  // their outcome by the coloured sign.
  return (
    <section className={className}>
      <header className="flex items-center justify-between gap-2 px-gutter py-1.5">
        <h2 className="font-semibold">Riwayat Tap Terakhir (Terbaru di Atas)</h2>
        <AppButton variant="ghost" size="sm" onClick={clear}>
          Bersihkan
        </AppButton>
      </header>
      <ol>
        {entries.map(({ id, type, message, time }, place) => (
          <li
            key={id}
            className={clsx(
              'flex gap-3 border-t px-gutter py-2.5 sm:items-center',
              place === 0 && (type === 'success' ? 'bg-success-soft' : 'bg-danger-soft'),
            )}
          >
            <span className={clsx('w-4 text-lg', type === 'success' ? 'text-success-ink' : 'text-danger-ink')}>
              {type === 'success' ? '✓' : '✕'}
            </span>
            <div className="min-w-0 grow items-center gap-4 sm:flex">
              <p
                className={clsx('grow wrap-anywhere', place === 0 ? 'text-lg font-semibold lg:text-xl' : 'lg:text-lg')}
              >
                {message}
              </p>
              <p className="flex shrink-0 gap-3 text-sm text-muted">
                {place === 0 && <b className="font-semibold text-ink">Terbaru</b>}
                <span>
                  Waktu Tap: {time} {getTimezoneLabel()}
                </span>
              </p>
            </div>
          </li>
        ))}
      </ol>
    </section>
  )
}
