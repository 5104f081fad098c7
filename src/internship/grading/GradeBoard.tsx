/*
 * Shows one page of grades for typing and the bar that saves them. A caller pages the sheet's rows
 * with usePages and passes the result on with the sheet, whose edits, saving and clearing are all
 * done elsewhere. GradeBoard builds the clear button and the save bar once, then places them in a
 * grid or, on phones, in Cards. Totals and empty checks use all rows of the sheet, while what is
 * drawn comes from the current page.
 */
import { ChevronDown, Eraser, Save } from 'lucide-react'
import { useState, type ComponentProps, type ReactNode } from 'react'

import { useIsMobile } from '@/core/breakpoints'
import { AppButton } from '@/ui/controls/AppButton'
import { toggled } from '@/ui/controls/Chip'
import { Pagination } from '@/ui/data/Pagination'
import { SpreadsheetGridTable, type SpreadsheetColumn } from '@/ui/data/SpreadsheetGridTable'
import { Badge } from '@/ui/feedback/Badge'
import { Spinner } from '@/ui/feedback/Feedback'

import { Edited, StudentName } from './cells'
import { scoreText, type GradeKind, type NilaiPkl } from './rules'
import { useEditCount } from './state'
import type { GradeSheet } from './useGradeSheet'

/**
 * Cuts the list into pages that count from 1. With 60 rows and 25 a page there are 3 pages, and
 * the third starts after 50 rows and holds 10. The result is spread into Pagination as it is, so
 * its field names have to match that component's props.
 */
export function usePages(all: NilaiPkl[]) {
  const [{ page, size }, setPaging] = useState({ page: 1, size: 25 })
  // An empty list still has one page, which keeps the current page at 1 and the offset at 0.
  const totalPages = Math.max(1, Math.ceil(all.length / size))
  // The stored page is limited here and not reset. When a filter shortens the list from page 3 to
  // a single page, page 1 is shown, and page 3 returns once the list is long enough again.
  const currentPage = Math.min(page, totalPages)
  const before = (currentPage - 1) * size
  return {
    rows: all.slice(before, before + size),
    /** How many rows the earlier pages have. */
    before,
    currentPage,
    totalPages,
    itemsPerPage: size,
    onPageChange: (next: number) => setPaging({ page: next, size }),
    // Another size puts other rows on each page, so this starts over at the first.
    onLimitChange: (next: number) => setPaging({ page: 1, size: next }),
  }
}

/**
 * Keyed by the kind of grade, so a new kind needs its own set of texts here.
 */
const texts = {
  dudi: {
    title: 'Daftar Penilaian',
    clear: 'Kosongkan nilai seluruh siswa yang difilter',
    save: 'Simpan Perubahan Nilai PKL',
    saving: 'Menyimpan...',
    loading: 'Memuat kartu penilaian siswa...',
    empty: 'Tidak ada data siswa pada filter ini.',
  },
  sidang: {
    title: 'Daftar Sidang',
    clear: 'Kosongkan nilai sidang seluruh siswa yang difilter',
    save: 'Simpan Perubahan Nilai Sidang',
    saving: 'Simpan...',
    loading: 'Memuat data sidang siswa...',
    empty: 'Belum ada data sidang siswa pada kelas atau filter ini.',
  },
}

type Props = {
  kind: GradeKind
  sheet: GradeSheet
  pages: ReturnType<typeof usePages>
  /** Nothing can be saved or cleared. */
  isLocked: boolean
  tools: ReactNode
  /**
   * Columns and their groups serve the grid alone, `card` the phone's view alone; a field added to
   * one must be added to the other to show on both.
   */
  columns: SpreadsheetColumn<NilaiPkl>[]
  columnGroups: ComponentProps<typeof SpreadsheetGridTable>['columnGroups']
  /** The fields of an open card on a phone. */
  card: (row: NilaiPkl, index: number) => ReactNode
}

/** A page of grades to type into: a grid on wide screens, cards on phones. */
export function GradeBoard(props: Props) {
  const { kind, sheet, pages, isLocked, tools, columns, columnGroups } = props
  const isMobile = useIsMobile()
  // Clearing needs rows to act on. Saving has its own condition in SaveBar, because edits can
  // outlast the rows of the current filter.
  const isOff = sheet.isBlocked || !sheet.rows.length
  // When locked the button is gone altogether, while a blocked or empty sheet only disables it.
  const clear = !isLocked && (
    <AppButton variant="remove" size="sm" title={texts[kind].clear} disabled={isOff} onClick={() => sheet.clear(kind)}>
      <Eraser aria-hidden /> Kosongkan
    </AppButton>
  )
  const bar = <SaveBar sheet={sheet} kind={kind} disabled={sheet.isBlocked || isLocked} />
  // The tools given below must follow the spread props, or the clear button would be lost on
  // phones.
  if (isMobile)
    return (
      <Cards
        {...props}
        tools={
          <>
            {tools}
            {clear}
          </>
        }
        bar={bar}
      />
    )
  return (
    <div>
      <SpreadsheetGridTable
        headerTitle={texts[kind].title}
        headerActions={
          <>
            {tools}
            {clear}
          </>
        }
        data={pages.rows}
        columns={columns}
        columnGroups={columnGroups}
        rowKey={({ siswa_pkl_id }) => siswa_pkl_id}
        isLoading={sheet.isLoading}
        emptyMessage={texts[kind].empty}
        footerActions={bar}
      />
      {sheet.rows.length > 0 && <Pagination {...pages} total={sheet.rows.length} className="border-t-0" />}
    </div>
  )
}

/**
 * Saving is possible with edits, even if the filter shows no rows, and with rows, even if nothing
 * was edited. Discarding appears only with edits and is held back just while saving, so it stays
 * possible when the sheet is locked.
 */
function SaveBar({ sheet, kind, disabled }: { sheet: GradeSheet; kind: GradeKind; disabled: boolean }) {
  // The hook is called here and not in GradeBoard, so a render that it causes starts at this bar
  // and leaves the grid alone.
  const count = useEditCount(sheet.edits)
  return (
    <div className="flex items-center gap-2">
      <span role="status" className={count ? 'grow font-semibold' : 'grow text-muted'}>
        {count ? `${count} siswa belum disimpan` : 'Semua nilai tersimpan'}
      </span>
      {count > 0 && (
        <AppButton variant="ghost" disabled={sheet.isSaving} onClick={sheet.discard}>
          Buang
        </AppButton>
      )}
      <AppButton
        title={texts[kind].save}
        isLoading={sheet.isSaving}
        disabled={disabled || !(count || sheet.rows.length)}
        onClick={sheet.save}
      >
        {!sheet.isSaving && <Save aria-hidden />}
        {sheet.isSaving ? texts[kind].saving : 'Simpan'}
      </AppButton>
    </div>
  )
}

/**
 * Draws the page's rows as cards that fold. The header's button closes all cards if one is open,
 * and otherwise opens those of this page.
 */
function Cards({ kind, sheet, pages, tools, card, bar }: Props & { bar: ReactNode }) {
  const ids = pages.rows.map(({ siswa_pkl_id }) => siswa_pkl_id)
  // Undefined until the first tap, which differs from an empty list: that one means that all were
  // closed on purpose.
  const [chosen, setOpen] = useState<string[]>()
  // Until something is tapped, the first card of whichever page is shown stands open. Later taps
  // start from this list and not from `chosen`, so that the card opened by default is taken into
  // account.
  const open = chosen ?? ids.slice(0, 1)
  return (
    <section className="card">
      <header className="flex flex-wrap items-center gap-2 border-b px-gutter py-2">
        <h2 className="text-lg font-semibold">{texts[kind].title}</h2>
        <Badge className="mr-auto">{sheet.rows.length} Siswa</Badge>
        <AppButton variant="ghost" size="sm" onClick={() => setOpen(open.length ? [] : ids)}>
          {open.length ? 'Tutup' : 'Buka'}
        </AppButton>
        {/* Without their icons a phone has them in one line. */}
        <div className="flex w-full flex-wrap gap-2 max-sm:[&_svg:not(.animate-spin)]:hidden">{tools}</div>
      </header>
      {sheet.isLoading && <Spinner text={texts[kind].loading} />}
      {!sheet.isLoading && !ids.length && <p className="px-gutter py-10 text-center text-muted">{texts[kind].empty}</p>}
      {pages.rows.map((row, index) => {
        // Fields are built only for open cards. The index passed to them counts within the page;
        // `pages.before` has to be added for a number that runs through the whole list.
        const isOpen = open.includes(row.siswa_pkl_id)
        return (
          <article key={row.siswa_pkl_id} className="border-b">
            <button
              type="button"
              aria-expanded={isOpen}
              className="flex min-h-row w-full items-center gap-2 px-gutter py-2 text-left"
              onClick={() => setOpen(toggled(open, row.siswa_pkl_id))}
            >
              <span className="min-w-0 grow">
                <StudentName row={row} />
                <span className="block truncate text-sm text-muted">{row.mitra_nama}</span>
              </span>
              <b>
                <Edited sheet={sheet} row={row} show={({ nilai_akhir_pkl }) => scoreText(nilai_akhir_pkl)} />
              </b>
              <ChevronDown className={isOpen ? 'size-4 shrink-0 rotate-180' : 'size-4 shrink-0'} aria-hidden />
            </button>
            {isOpen && <div className="grid grid-cols-6 gap-2 px-gutter pb-3">{card(row, index)}</div>}
          </article>
        )
      })}
      {ids.length > 0 && <Pagination {...pages} total={sheet.rows.length} className="border-t-0" />}
      <footer className="foot-bar border-t bg-surface px-gutter py-2">{bar}</footer>
    </section>
  )
}

/**
 * Written out for Tailwind, which would not find a name put together from the number. The keys are
 * also the only widths that CardField accepts.
 */
const spans = { 2: 'col-span-2', 3: 'col-span-3', 6: 'col-span-6' }

/** A field of a card, so many sixths wide. Its control names itself. */
export const CardField = ({
  label,
  span = 6,
  children,
}: {
  /**
   * The visible label is hidden from screen readers, so a control without a name of its own would
   * go unannounced.
   */
  label: string
  span?: keyof typeof spans
  children: ReactNode
}) => (
  <div className={`${spans[span]} min-w-0`}>
    <div aria-hidden className="truncate text-xs text-muted">
      {label}
    </div>
    <div className="rounded-md border bg-surface [&_input]:h-control">{children}</div>
  </div>
)
