/*
 * Shows which fiscal year the cooperative screens are working in, with its state as icon and
 * badges. The year is resolved from the list of periods and the caller's selection, and that one
 * period then drives the label, the dropdown value and the button. Depending on its props, the
 * card also lets the user switch years or make the shown one active.
 */
import { useQuery } from '@tanstack/react-query'
import { CalendarRange, Lock } from 'lucide-react'

import { useRoleFlags } from '@/core/rights'
import { AppButton } from '@/ui/controls/AppButton'
import { Select } from '@/ui/controls/Select'
import { Badge } from '@/ui/feedback/Badge'
import { mergeClassNames } from '@/ui/theme/classNames'

import { shuQueries } from './queries'
import { isClosed, shownPeriod } from './rules'
import { useSetActivePeriod } from './writes'

type Props = {
  selectedYearId?: string | null
  /**
   * Passing this handler is also what makes the dropdown appear; without it the card is read-only.
   */
  onSelectYearId?: (id: string) => void
  /**
   * Not enough alone: the button also needs a period that is not active yet and a user who is
   * cooperative head or admin.
   */
  showSetDefaultButton?: boolean
  className?: string
}

export default function CoopFiscalYearSelector(props: Props) {
  const { selectedYearId, onSelectYearId, showSetDefaultButton, className } = props
  const { data: periods = [] } = useQuery(shuQueries.periods())
  const { isKoperasiHead, isAdmin } = useRoleFlags()
  const setActive = useSetActivePeriod()
  const shown = shownPeriod(periods, selectedYearId)
  // With no period to show, for example while the list is still loading, the card renders nothing.
  // This return must stay below the hooks, which React needs in the same order on each render.
  if (!shown) return null
  const isLocked = isClosed(shown)

  return (
    <div className={mergeClassNames('card flex flex-wrap items-center gap-x-3 gap-y-2 px-3 py-2', className)}>
      {isLocked ? <Lock className="text-muted" aria-hidden /> : <CalendarRange className="text-work-ink" aria-hidden />}
      <div className="min-w-0 grow basis-48">
        <p className="text-xs text-muted">Konteks Tahun Buku Koperasi</p>
        <p className="flex flex-wrap items-center gap-x-2 gap-y-1">
          <b className="font-semibold">Tahun Buku {shown.year}</b>
          {shown.isActive && !isLocked && <Badge variant="success">AKTIF BERJALAN</Badge>}
          <Badge variant={isLocked ? 'neutral' : 'blue'}>{isLocked ? 'TUTUP BUKU (LOCKED)' : shown.status}</Badge>
        </p>
      </div>
      {onSelectYearId && (
        <Select
          aria-label="Pilih Tahun Buku"
          className="sm:w-60"
          value={shown.id}
          onChange={onSelectYearId}
          options={periods.map(({ id, year, isActive, status }) => ({
            value: id,
            label: `Tahun ${year} (${isActive ? 'Aktif' : status})`,
          }))}
        />
      )}
      {showSetDefaultButton && !shown.isActive && (isKoperasiHead || isAdmin) && (
        <AppButton variant="outline" isLoading={setActive.isPending} onClick={() => setActive.mutate(shown)}>
          Jadikan Tahun Aktif
        </AppButton>
      )}
    </div>
  )
}
