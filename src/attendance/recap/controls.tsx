/*
 * Draws the controls above a recap: the choices of class, year, month and view, the tools for
 * export, print and backfill, and the row of subject chips. Nothing is stored here; each choice
 * comes in as a value and goes back through a callback. The width of the frame decides whether the
 * view is changed by a switch or by an entry among the tools.
 */
import { Download, History, Printer, Table2 } from 'lucide-react'
import { useLayoutEffect, useRef, type ComponentProps, type ReactNode } from 'react'

import { useIsPhoneFrame } from '@/core/breakpoints'
import { FieldFrame } from '@/ui/controls/FieldFrame'
import { MonthInput } from '@/ui/controls/MonthInput'
import { TabSwitcher } from '@/ui/controls/Tabs'
import { ListTools, type ListTool } from '@/ui/data/ListTools'
import { SearchableSelect } from '@/ui/select/SearchableSelect'

import type { RecapViewMode } from './rules'

/** Above a recap: what it is of, and what can be done with it. On a phone the choices speak for themselves. */
export const RecapBar = ({ actions, children }: { actions?: ReactNode; children: ReactNode }) => (
  <div className="grid grid-cols-2 items-end gap-2 border-b px-gutter py-2 lg:flex lg:flex-wrap lg:px-3 lg:py-2.5 max-lg:[&_label]:sr-only">
    {children}
    <div className="flex grow flex-wrap justify-end gap-2 empty:hidden max-lg:col-start-2">{actions}</div>
  </div>
)

/**
 * The ids are the values of `RecapViewMode`; `as const` keeps them literal, so that the switch can
 * hand them straight to `onChange`.
 */
const views = [
  { id: 'SUMMARY', label: 'Akumulasi' },
  { id: 'MATRIX', label: 'Per Hari' },
] as const

export const ViewSwitch = ({ view, onChange }: { view: RecapViewMode; onChange: (view: RecapViewMode) => void }) => (
  <FieldFrame label="Tampilan" className="max-lg:col-span-full">
    <TabSwitcher
      aria-label="Tampilan"
      className="lg:min-h-control lg:p-0.5"
      options={views}
      activeTab={view}
      onChange={onChange}
    />
  </FieldFrame>
)

type Choice = ComponentProps<typeof SearchableSelect<string>>
/**
 * The caller's props are spread last, so a caller can replace both of these texts.
 */
export const Picker = (choice: Choice) => (
  <SearchableSelect searchPlaceholder="Cari..." emptyMessage="Tidak ditemukan." {...choice} />
)

/**
 * The class, the year and the month arrive with their handlers; what the export and the print
 * contain is up to the caller.
 */
type ToolbarProps = {
  /** Absent where the desk around it has the year. */
  year?: Choice
  kelas: Choice
  bulan: string
  view: RecapViewMode
  setBulan: (bulan: string) => void
  setView: (view: RecapViewMode) => void
  exportText?: string
  printText?: string
  onExport: () => void
  onPrint: () => void
  /**
   * Left out for those who may not backfill: without it the tool is not offered.
   */
  onBackfill?: () => void
}

export function RekapBulananKelasToolbar(props: ToolbarProps) {
  // What is not named here stays together in `bar`, with the pickers' props and the callbacks.
  const { exportText = 'Export Excel', printText = 'Cetak PDF', view, setView, ...bar } = props
  const isPhone = useIsPhoneFrame()
  // The view that is not on screen. While the totals are shown this is the matrix, so a phone
  // offers "Tampilkan Per Hari".
  const [other] = views.filter(({ id }) => id !== view)
  // Only a phone gets the view among its tools, as it has no switch below. Entries that do not
  // apply are false or undefined.
  const tools: (ListTool | false | undefined)[] = [
    isPhone && { label: `Tampilkan ${other!.label}`, icon: Table2, onClick: () => setView(other!.id) },
    { label: printText, icon: Printer, onClick: bar.onPrint },
    { label: exportText, icon: Download, onClick: bar.onExport },
    bar.onBackfill && {
      label: 'Backfill Ganjil',
      hint: 'Inisialisasi & Backfill Presensi Semester Ganjil',
      icon: History,
      onClick: bar.onBackfill,
    },
  ]
  return (
    <RecapBar actions={<ListTools tools={tools} />}>
      <FieldFrame label="Pilih Kelas" className="max-sm:col-span-full lg:w-60">
        <Picker {...bar.kelas} aria-label="Pilih Kelas Laporan" placeholder="Pilih Kelas..." />
      </FieldFrame>
      {bar.year && (
        <FieldFrame label="Tahun Pelajaran" className="max-sm:col-span-full lg:w-40">
          <Picker {...bar.year} aria-label="Pilih Tahun Pelajaran" placeholder="Pilih Tahun..." />
        </FieldFrame>
      )}
      <FieldFrame label="Bulan Laporan" className="max-sm:w-48 lg:w-44">
        <MonthInput aria-label="Pilih Bulan Laporan" value={bar.bulan} onChange={bar.setBulan} />
      </FieldFrame>
      {!isPhone && <ViewSwitch view={view} onChange={setView} />}
    </RecapBar>
  )
}

type Chip = { name: string; note?: string; isChosen: boolean; onChoose: () => void }

/** Subjects side by side, of which one is chosen. A phone opens them at that one. */
export function Chips({ label, chips, isTicked }: { label: string; chips: Chip[]; isTicked?: boolean }) {
  // Needed to measure the chips, whose widths depend on their names.
  const row = useRef<HTMLDivElement>(null)
  // This is -1 when no chip is chosen; no button is then found and the row stays where it is.
  const place = chips.findIndex(({ isChosen }) => isChosen)
  // A layout effect runs before the browser paints, so the row is not seen to jump. It runs again
  // when chips are added or taken away, as they often arrive after the first render.
  useLayoutEffect(() => {
    const chip = row.current?.querySelectorAll('button')[place]
    // The chosen chip is brought to the left edge with 16 pixels to spare: with the chip at 300
    // and the row at 20, the row scrolls to 264.
    if (chip) row.current!.scrollLeft = chip.offsetLeft - row.current!.offsetLeft - 16
  }, [place, chips.length])
  // This has to stay below the hooks, which React expects in the same order on every render.
  if (!chips.length) return null
  return (
    <div
      ref={row}
      role="group"
      aria-label={label}
      className="flex items-center gap-1.5 overflow-x-auto border-b px-gutter py-2 lg:flex-wrap lg:px-3"
    >
      <span className="shrink-0 text-sm font-medium">{label}</span>
      {chips.map(({ name, note, isChosen, onChoose }) => (
        <button
          key={name + note}
          type="button"
          aria-pressed={isChosen}
          onClick={onChoose}
          className="shrink-0 rounded-md border px-2.5 py-1 text-left text-xs hover:bg-hover aria-pressed:border-pick aria-pressed:bg-pick-soft aria-pressed:text-pick-ink"
        >
          <span className="block font-semibold uppercase">
            {name} {isTicked && isChosen && '✓'}
          </span>
          {note && <span className="block">({note})</span>}
        </button>
      ))}
    </div>
  )
}
