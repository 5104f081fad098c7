/*
 * Renders the toolbar above the lesson monitor: view switch, tools, date, search and filters. It
 * holds no filter state; the current values come in through filter, and each control reports only
 * what changed through onChange. Phones get no view switch, and their date picker moves to the
 * lead slot of the toolbar. Whether the school has majors decides if the major filter and one of
 * the categories are offered.
 */
import clsx from 'clsx'
import {
  Download,
  LayoutGrid,
  List,
  MapPin,
  Megaphone,
  MessagesSquare,
  Printer,
  RefreshCw,
  Table2,
  Video,
  type LucideIcon,
} from 'lucide-react'

import { useJenjang } from '@/academic/state'
import { useIsPhoneFrame } from '@/core/breakpoints'
import { AppButton, IconButton } from '@/ui/controls/AppButton'
import { DatePicker } from '@/ui/controls/DatePicker'
import { DebouncedSearchInput } from '@/ui/controls/DebouncedSearchInput'
import { Select } from '@/ui/controls/Select'
import { Filters } from '@/ui/data/Filters'
import { ListTools } from '@/ui/data/ListTools'
import { Toolbar } from '@/ui/frame/Page'

import { categoryFilters, type CategoryFilter, type MonitoringFilter } from './rules'

/**
 * The day and the view are kept beside the filters but are not part of them: clearing the filters
 * leaves both as they were.
 */
export type ToolbarState = MonitoringFilter & { targetDate: string; viewMode: 'LIST' | 'GRID' | 'TABLE' }

type Options = { value: string; label: string }[]

/** A button whose handler is absent is not shown. */
type Props = Partial<
  Record<'onOpenPrint' | 'onOpenPjjSwitch' | 'onOpenWaBroadcast' | 'onOpenChatLog' | 'onOpenLocator', () => void>
> & {
  filter: ToolbarState
  /**
   * Receives only the changed fields, so the caller has to merge them into the present state
   * instead of replacing it.
   */
  onChange: (changes: Partial<ToolbarState>) => void
  /**
   * Neither option list should contain an ALL entry, since one is put in front of each below.
   */
  jurusanOptions: Options
  kelasOptions: Options
  isLoading: boolean
  refetchSessions: () => void
  /**
   * Required, unlike the handlers above, so the export tool is present for every caller.
   */
  handleExport: () => void
}

/**
 * The constant assertion keeps the ids as literal types, which lets them pass as viewMode without
 * a cast.
 */
const views = [
  ['LIST', 'List', List],
  ['GRID', 'Grid', LayoutGrid],
  ['TABLE', 'Table', Table2],
] as const

/**
 * Object.entries widens the keys to plain strings, hence the cast back. A category added to
 * categoryFilters shows up in the select by itself.
 */
const categories = Object.entries(categoryFilters).map(([value, { label }]) => ({
  value: value as CategoryFilter,
  label,
}))

export function KbmFilters({ filter, onChange, ...props }: Props) {
  const isPhone = useIsPhoneFrame()
  const { hasMajors } = useJenjang()
  const { selectedJurusanId, selectedKelasId, sessionCategoryFilter, targetDate } = filter
  // The resting value of the category is KBM, not ALL, and the clear handler below must restore
  // the same three values. With one class picked, all majors and category KBM, the count is 1.
  const chosen = [selectedJurusanId !== 'ALL', selectedKelasId !== 'ALL', sessionCategoryFilter !== 'KBM']
  // Yields undefined when there is no handler, so the list of tools may have gaps and ListTools
  // has to skip them.
  const tool = (onClick: (() => void) | undefined, label: string, icon: LucideIcon, hint?: string) =>
    onClick && { label, icon, onClick, hint }
  // Both date pickers ignore an empty choice, so targetDate cannot be cleared from here. Picking a
  // major also sets the class back to ALL, because the class chosen before may not belong to the
  // new major, and that pair would leave the list empty. Both changes go out in one call, so the
  // caller never sees the new major with the old class. The KETARUNAAN category is left out for
  // schools without majors.
  return (
    <Toolbar
      action={
        <>
          {!isPhone && (
            <span role="group" aria-label="Tampilan" className="flex">
              {views.map(([viewMode, label, Icon]) => {
                // Only the chosen view spells out its label; the others show an icon alone and
                // depend on aria-label for their name.
                const isChosen = viewMode === filter.viewMode
                return (
                  <AppButton
                    key={viewMode}
                    variant="ghost"
                    aria-label={label}
                    aria-pressed={isChosen}
                    className={clsx(isChosen && 'bg-pick-soft text-pick-ink')}
                    onClick={() => onChange({ viewMode })}
                  >
                    <Icon aria-hidden /> {isChosen && label}
                  </AppButton>
                )
              })}
            </span>
          )}
          <IconButton
            label="Muat ulang"
            icon={RefreshCw}
            className={clsx('max-sm:hidden', props.isLoading && '*:animate-spin')}
            onClick={props.refetchSessions}
          />
          <ListTools
            tools={[
              tool(props.onOpenLocator, 'Cari Posisi Guru', MapPin),
              tool(
                props.onOpenWaBroadcast,
                'Pengumuman WA Guru',
                Megaphone,
                'Kirim pengumuman dadakan via WA Gateway ke guru yang mengajar pada jam KBM ke-n',
              ),
              tool(
                props.onOpenPrint,
                'Cetak Rekap',
                Printer,
                'Cetak Berita Acara & Rekap Sesi KBM (Standard Universal Printing)',
              ),
              tool(props.handleExport, 'Export', Download),
              tool(
                props.onOpenPjjSwitch,
                'Saklar Mode PJJ',
                Video,
                'Saklar Komando PJJ / KBM Daring Mendadak & Kejadian Khusus',
              ),
              tool(props.onOpenChatLog, 'Log Percakapan Chatbot', MessagesSquare),
            ]}
          />
        </>
      }
      lead={
        isPhone && (
          <DatePicker
            aria-label="Tanggal"
            className="w-52 gap-1.5 text-sm"
            value={targetDate}
            onChange={(day) => day && onChange({ targetDate: day })}
          />
        )
      }
    >
      {!isPhone && (
        <DatePicker
          aria-label="Tanggal"
          className="w-56"
          value={targetDate}
          onChange={(day) => day && onChange({ targetDate: day })}
        />
      )}
      <DebouncedSearchInput
        placeholder="Cari kelas, mapel, guru..."
        aria-label="Cari kelas, mapel atau guru"
        value={filter.searchTerm}
        onChange={(searchTerm) => onChange({ searchTerm })}
      />
      <Filters
        count={chosen.filter(Boolean).length}
        onClear={() => onChange({ selectedJurusanId: 'ALL', selectedKelasId: 'ALL', sessionCategoryFilter: 'KBM' })}
      >
        {hasMajors && (
          <Select
            aria-label="Jurusan"
            className="lg:w-40"
            options={[{ value: 'ALL', label: 'Jurusan' }, ...props.jurusanOptions]}
            value={selectedJurusanId}
            onChange={(id) => onChange({ selectedJurusanId: id, selectedKelasId: 'ALL' })}
          />
        )}
        <Select
          aria-label="Kelas"
          className="lg:w-36"
          options={[{ value: 'ALL', label: 'Kelas' }, ...props.kelasOptions]}
          value={selectedKelasId}
          onChange={(id) => onChange({ selectedKelasId: id })}
        />
        <Select
          aria-label="Kategori sesi"
          title="Filter Kategori Sesi / Kegiatan"
          className="lg:w-44"
          options={categories.filter(({ value }) => hasMajors || value !== 'KETARUNAAN')}
          value={sessionCategoryFilter}
          onChange={(category) => onChange({ sessionCategoryFilter: category })}
        />
      </Filters>
    </Toolbar>
  )
}
