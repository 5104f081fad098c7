import { StoredPhoto } from '@/ui/people/StoredPhoto'
import { mergeClassNames } from '@/ui/theme/classNames'

import { jurusanColor, type Jurusan } from './rules'

type Props = Pick<Jurusan, 'logo_url' | 'warna'> & { singkatan?: string; className?: string }

/** A major's logo, or the beginning of its short name on its colour. */
export const JurusanMark = ({ logo_url, warna, singkatan = '', className }: Props) => (
  <span
    aria-hidden
    className={mergeClassNames(
      'relative grid size-8 shrink-0 place-items-center overflow-clip rounded-md border text-xs font-semibold text-ink',
      className,
    )}
    // Pale enough to be written on in either theme.
    style={{ backgroundColor: `${jurusanColor(warna)}33` }}
  >
    <StoredPhoto
      foto={logo_url}
      alt=""
      loading="lazy"
      className="size-full bg-white object-contain"
      fallback={singkatan.slice(0, 2)}
    />
  </span>
)

/** `● BLUE` */
export const JurusanColour = ({ warna }: Pick<Jurusan, 'warna'>) => (
  <span className="inline-flex items-center gap-2">
    <span className="size-3 rounded-full" style={{ backgroundColor: jurusanColor(warna) }} aria-hidden />
    {warna?.toUpperCase() || 'Default'}
  </span>
)
