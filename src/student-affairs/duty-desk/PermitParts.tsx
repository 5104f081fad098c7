/*
 * Holds the small pieces that the permit panels share, so that a permit's type and state look the
 * same wherever they appear. The badges take their wording and colour from the rules and add
 * nothing of their own. The warning needs both an error and older data, as there is no list to
 * distrust without data. The figures show '-' for what is unknown, while a real 0 stays 0.
 */
import type { ReactNode } from 'react'

import { AppAlert } from '@/ui/feedback/AppAlert'
import { Badge } from '@/ui/feedback/Badge'
import { PageFigures } from '@/ui/frame/PageParts'

import type { usePiketIzinKeluarOptions } from './queries'
import { getPermitStateBadge, getPermitTypeBadge, type ExitPermit, type PermitStats } from './rules'

/**
 * Follows the hook's return type by itself, and the type-only import adds no dependency at run
 * time.
 */
type Permits = ReturnType<typeof usePiketIzinKeluarOptions>

export function PermitTypeBadge({ type }: { type: string }) {
  const { icon, label, color } = getPermitTypeBadge(type)
  return (
    <Badge variant={color}>
      <span aria-hidden>{icon}</span> {label}
    </Badge>
  )
}

/**
 * Hidden from screen readers, as the callers write the full name beside it. An empty name gives an
 * empty circle and no error.
 */
export const Initial = ({ name }: { name: string }) => (
  <span
    aria-hidden
    className="grid size-8 shrink-0 place-items-center rounded-full bg-work-soft font-semibold text-work-ink"
  >
    {name.charAt(0).toUpperCase()}
  </span>
)

/**
 * Without `text` no second line is drawn; `children` are the controls at the end of the row.
 */
type HeadProps = { title: ReactNode; text?: ReactNode; children?: ReactNode }

/** The first line of a panel, with its buttons. */
export const PanelHead = ({ title, text, children }: HeadProps) => (
  <header className="flex flex-wrap items-center gap-2 border-b px-gutter py-2.5 lg:px-3">
    <div className="min-w-0 grow basis-52">
      <h2 className="flex items-center gap-2 font-semibold">{title}</h2>
      {text && <p className="text-sm text-muted">{text}</p>}
    </div>
    {children}
  </header>
)

/** The list stays when a poll fails, but nobody should take it for current. */
export const StaleWarning = ({ permits }: { permits: Permits }) =>
  permits.isError &&
  permits.data && (
    <AppAlert variant="warning" size="sm" className="max-lg:mx-gutter">
      Server sekolah tidak menjawab. Daftar terakhir tetap dipakai sampai tersambung lagi.
    </AppAlert>
  )

/**
 * Takes the whole permit and not just its status, because the rule behind it asks for one.
 */
export function PermitStateBadge({ permit }: { permit: ExitPermit }) {
  const { label, color } = getPermitStateBadge(permit)
  return <Badge variant={color}>{label}</Badge>
}

/** Without `stats` nothing is known yet. */
export const PermitFigures = ({ stats }: { stats?: PermitStats }) => (
  <PageFigures
    isLoading={false}
    stats={[
      { title: 'Izin Hari Ini', value: stats?.totalPermitsToday ?? '-' },
      { title: 'Di Luar Sekolah', value: stats?.countSedangDiLuar ?? '-' },
      { title: 'Sudah Kembali', value: stats?.countSudahKembali ?? '-' },
      { title: 'Pulang Awal', value: stats?.countPulangAwal ?? '-' },
    ]}
  />
)
