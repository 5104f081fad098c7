/*
 * Draws the controls over a lesson history: view switch, export button, month select, and filters
 * for class and teacher. It keeps no state; the inputs show values out of `filter`, and a change
 * is reported as a partial object that the owner must merge into the filter it passes back. The
 * month stands outside `Filters`, so clearing empties class and teacher but leaves month and view
 * alone.
 */
import { Download } from 'lucide-react'

import { formatTanggal } from '@/core/dates'
import { addMonths } from '@/core/days'
import { getCurrentMonth } from '@/core/time'
import { GuruSelect, KelasSelect } from '@/pickers/selects'
import { AppButton } from '@/ui/controls/AppButton'
import { Select } from '@/ui/controls/Select'
import { TabSwitcher } from '@/ui/controls/Tabs'
import { Filters } from '@/ui/data/Filters'
import { Toolbar } from '@/ui/frame/Page'

/**
 * `bulan` is `YYYY-MM`, the form in which the month options carry their values. An empty `kelasId`
 * or `guruId` means no narrowing.
 */
export type HistoryFilter = { bulan: string; kelasId: string; guruId: string; view: 'book' | 'cards' }

type Props = {
  filter: HistoryFilter
  /**
   * When false, the teacher select is left out and a set `guruId` is not counted: with class and
   * teacher both set, the badge count is 1 instead of 2.
   */
  hasTeacherChoice: boolean
  onChange: (changes: Partial<HistoryFilter>) => void
  canExport: boolean
  onExport: () => void
}

const views = [
  { id: 'book', label: 'Buku Jurnal' },
  { id: 'cards', label: 'Kartu' },
] as const

/** Three school years back. */
const months = () =>
  Array.from({ length: 36 }, (_, back) => {
    // Stepping from the first of the month avoids days that a shorter month lacks. From 2025-03,
    // `back` = 3 gives 2024-12-01, hence the value `2024-12`.
    const day = addMonths(`${getCurrentMonth()}-01`, -back)
    return { value: day.slice(0, 7), label: formatTanggal(day, { day: undefined, month: 'long' }) }
  })

export const RiwayatAjarToolbar = ({ filter, hasTeacherChoice, onChange, canExport, onExport }: Props) => (
  <Toolbar
    action={
      <>
        <TabSwitcher
          aria-label="Tampilan"
          options={views}
          activeTab={filter.view}
          onChange={(view) => onChange({ view })}
        />
        <AppButton variant="outline" aria-label="Ekspor CSV" disabled={!canExport} onClick={onExport}>
          <Download aria-hidden /> <span className="max-sm:hidden">Ekspor CSV</span>
        </AppButton>
      </>
    }
  >
    <Select
      aria-label="Bulan"
      className="w-40 max-sm:grow"
      options={months()}
      value={filter.bulan}
      onChange={(bulan) => onChange({ bulan })}
    />
    <Filters
      count={Number(!!filter.kelasId) + Number(hasTeacherChoice && !!filter.guruId)}
      onClear={() => onChange({ kelasId: '', guruId: '' })}
    >
      <KelasSelect
        aria-label="Kelas"
        className="w-44"
        placeholder="Semua Kelas"
        onlyActive={false}
        clearable
        value={filter.kelasId}
        onChange={(kelasId) => onChange({ kelasId })}
      />
      {hasTeacherChoice && (
        <GuruSelect
          aria-label="Guru"
          className="w-52"
          placeholder="Semua Guru"
          // Who has left since has taught then.
          onlyActive={false}
          clearable
          value={filter.guruId}
          onChange={(guruId) => onChange({ guruId })}
        />
      )}
    </Filters>
  </Toolbar>
)
