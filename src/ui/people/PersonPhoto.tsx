import { UserRound } from 'lucide-react'

import { formatInitials } from '@/core/format'
import { mergeClassNames } from '@/ui/theme/classNames'

import { StoredPhoto } from './StoredPhoto'

const frames = {
  circle: {
    xs: 'size-6 text-2xs',
    sm: 'size-8 text-xs',
    md: 'size-11 text-base',
    lg: 'size-14 text-lg',
  },
  portrait: {
    xs: 'h-10 w-8 text-xs',
    sm: 'h-20 w-16 text-lg',
    md: 'h-24 w-20 text-xl sm:h-28 sm:w-24',
    lg: 'h-28 w-24 text-2xl sm:h-32 sm:w-28',
  },
}

type Props = {
  name: string
  /** As the record names it. */
  foto?: string | null
  variant?: keyof typeof frames
  size?: 'xs' | 'sm' | 'md' | 'lg'
  /** A strip across the foot of a portrait. */
  badgeLabel?: string
  /** Writes the name beside the frame, and this below it. */
  showName?: boolean
  subtitle?: string
  /** Of the frame, or of the whole row when the name is shown. */
  className?: string
  imgClassName?: string
}

/** A person's photo; the initials, or a figure, where there is none. */
export function PersonPhoto(props: Props) {
  const { name, foto, variant = 'circle', size = 'md', badgeLabel, showName, subtitle, className, imgClassName } = props
  const displayName = name?.trim() || '-'
  const isPortrait = variant === 'portrait'
  const frame = (
    <span
      className={mergeClassNames(
        'relative grid shrink-0 place-items-center overflow-hidden bg-work-soft font-bold text-work-ink',
        isPortrait ? 'rounded-lg border border-line bg-sunken' : 'rounded-full',
        frames[variant][size],
        !showName && className,
      )}
    >
      <StoredPhoto
        foto={foto}
        alt={displayName}
        loading="lazy"
        className={mergeClassNames('size-full object-cover object-top', imgClassName)}
        fallback={formatInitials(name) || <UserRound size={isPortrait ? 22 : 14} aria-hidden />}
      />
      {isPortrait && badgeLabel && (
        <span className="absolute inset-x-0 bottom-0 truncate bg-black/70 px-1 py-0.5 text-center text-2xs text-white uppercase">
          {badgeLabel}
        </span>
      )}
    </span>
  )
  if (!showName) return frame
  return (
    <span className={mergeClassNames('flex min-w-0 items-center gap-3', className)}>
      {frame}
      <span className="grid min-w-0">
        <span className="truncate font-medium" title={displayName}>
          {displayName}
        </span>
        {subtitle && (
          <span className="truncate text-sm text-muted" title={subtitle}>
            {subtitle}
          </span>
        )}
      </span>
    </span>
  )
}
