/*
 * Draws the coloured bar and the card around pages that work without a session. Logo and name come
 * from the props first, then from the remembered system configuration, then from built-in
 * defaults. `useClock` renders the frame again every ten seconds, which keeps the time and the
 * date in the bar current.
 */
import { GraduationCap } from 'lucide-react'
import { useEffect, useState, type ReactNode } from 'react'

import { resolveMediaUrl } from '@/core/request'
import { rememberedSystemConfig } from '@/core/systemConfig'
import { clockText, dayText, inSchoolZone } from '@/core/time'
import { mergeClassNames } from '@/ui/theme/classNames'

type Props = {
  /** Of the browser's tab. */
  title: string
  /** Whose page this is; the platform's own otherwise. */
  name?: string
  /**
   * Used as given, while the remembered logo goes through `resolveMediaUrl`.
   */
  logo?: string
  /** How wide the card is on a desktop. */
  className?: string
  children: ReactNode
}

/** The frame of every page that needs no session: a bar that says where one is, and a card below. */
export function AuthFrame({ title, name, logo, className = 'max-w-md', children }: Props) {
  // May be missing, hence the optional access and the defaults further down.
  const config = rememberedSystemConfig()
  const clock = useClock()
  const shortDay = inSchoolZone({ weekday: 'long', day: 'numeric', month: 'long' })
  const picture = logo || resolveMediaUrl(config?.logo_url)
  // Bar and card share this width, so their edges line up; a caller who widens one widens both.
  const width = mergeClassNames('mx-auto', className)
  return (
    <div className="flex min-h-dvh flex-col max-sm:bg-surface sm:pb-8">
      <title>{`${title} · Kelvora`}</title>
      <header className="bg-bar px-5 pt-10 pb-6 on-bar sm:h-72 sm:pt-16">
        <div className={mergeClassNames('flex items-center gap-4', width)}>
          <span className="grid size-13 shrink-0 place-items-center overflow-hidden rounded-lg bg-white text-bar">
            {picture ? (
              <img src={picture} alt="" className="size-11 object-contain" />
            ) : (
              <GraduationCap className="size-8" aria-hidden />
            )}
          </span>
          <div className="min-w-0 grow">
            <p className="text-xl font-semibold text-balance">{name || config?.app_name || 'Kelvora'}</p>
            <p className="text-base sm:hidden">
              {shortDay.format()} · {clock}
            </p>
          </div>
          <div className="text-right max-sm:hidden">
            <p className="text-2xl font-semibold">{clock}</p>
            <p className="text-base">{dayText()}</p>
          </div>
        </div>
      </header>
      <main
        className={mergeClassNames(
          'flex w-full flex-col bg-surface max-sm:grow sm:-mt-32 sm:overflow-clip sm:rounded-xl sm:border sm:shadow-card',
          width,
        )}
      >
        {children}
      </main>
    </div>
  )
}

function useClock() {
  // The value is never read. Setting it only makes React render again, and a new timestamp differs
  // from the last, so the update is not skipped.
  const [, tick] = useState(0)
  useEffect(() => {
    const ticking = setInterval(() => tick(Date.now()), 10_000)
    // Without this the timer would go on after the page is left.
    return () => clearInterval(ticking)
  }, [])
  // Read afresh on each render, so the text can lag by about ten seconds at most.
  return clockText()
}
