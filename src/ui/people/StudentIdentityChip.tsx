import { UserRound } from 'lucide-react'
import { Fragment } from 'react'

import { avatarAddress } from '@/core/installation'
import { Badge } from '@/ui/feedback/Badge'
import { mergeClassNames } from '@/ui/theme/classNames'

import { StoredPhoto } from './StoredPhoto'

/**
 * `pixels` repeats the width that `box` sets through its class (24 for `size-6` at the usual root
 * size), because image attributes and the icon need a number. Change both together.
 */
const sizes = {
  xs: { pixels: 24, box: 'size-6 text-2xs', name: 'text-sm' },
  sm: { pixels: 32, box: 'size-8 text-sm', name: 'text-base' },
  md: { pixels: 44, box: 'size-11 text-lg', name: 'text-lg' },
}

type Props = {
  foto?: string | null
  nama?: string | null
  nis?: string | number | null
  kelas?: string | null
  jurusan?: string | null
  tahunPelajaran?: string | null
  size?: keyof typeof sizes
  showMeta?: boolean
  className?: string
  nameClassName?: string
}

/** Names a student in lists of cases, placements and achievements. */
export function StudentIdentityChip({
  foto,
  nama,
  size = 'sm',
  showMeta = true,
  className,
  nameClassName,
  ...facts
}: Props) {
  const { pixels, box, name } = sizes[size]
  const displayName = nama || '—'
  // A name of spaces only trims to an empty string and so gets the figure, at half the box: 22
  // pixels for `md`.
  const letter = nama?.trim().charAt(0).toUpperCase() || <UserRound size={pixels / 2} aria-hidden />
  // `URLSearchParams` escapes the name, so spaces or "&" in it cannot break the address.
  const drawn = `${avatarAddress}?${new URLSearchParams({ name: displayName, background: '6366f1', color: 'fff', size: '128' })}`
  const picture = { alt: displayName, width: pixels, height: pixels, className: 'size-full object-cover' }
  const { nis, kelas, jurusan, tahunPelajaran } = facts
  // Empty facts are dropped before the dots are set between them, so no dot is left dangling. A
  // numeric `nis` of 0 is dropped too, while the text "0" stays.
  const meta = [
    nis && `NIS: ${nis}`,
    kelas && <span className="font-medium whitespace-nowrap text-ink">{kelas}</span>,
    jurusan,
    tahunPelajaran && <Badge>TP {tahunPelajaran}</Badge>,
  ].filter(Boolean)
  return (
    <span className={mergeClassNames('flex min-w-0 items-center gap-2.5', className)}>
      <span
        className={mergeClassNames(
          'grid shrink-0 place-items-center overflow-hidden rounded-full bg-indigo-soft font-semibold text-indigo-ink',
          box,
        )}
      >
        <StoredPhoto
          {...picture}
          foto={foto}
          loading="lazy"
          fallback={letter}
          broken={avatarAddress ? <img {...picture} alt={displayName} src={drawn} /> : letter}
        />
      </span>
      <span className="grid min-w-0">
        <span className={mergeClassNames('truncate font-semibold', name, nameClassName)} title={displayName}>
          {displayName}
        </span>
        {showMeta && meta.length > 0 && (
          <span className="text-sm text-muted">
            {meta.map((item, i) => (
              <Fragment key={i}>
                {i > 0 && ' • '}
                {item}
              </Fragment>
            ))}
          </span>
        )}
      </span>
    </span>
  )
}

/**
 * The class comes as a nested record that may be null or absent; the chip then leaves that fact
 * out.
 */
type Student = { nama_siswa?: Props['nama']; Kelas?: { nama_kelas?: Props['kelas'] } | null } & Pick<
  Props,
  'foto' | 'nis'
>

/** The chip of a student as the server embeds one in other records. */
export const StudentChip = ({ student }: { student?: Student | null }) => (
  <StudentIdentityChip
    foto={student?.foto}
    nama={student?.nama_siswa}
    nis={student?.nis}
    kelas={student?.Kelas?.nama_kelas}
  />
)
