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

import { AppButton, IconButton } from '@/ui/controls/AppButton'
import { DatePicker } from '@/ui/controls/DatePicker'
import { DebouncedSearchInput } from '@/ui/controls/DebouncedSearchInput'
import { Select } from '@/ui/controls/Select'

import { categoryFilters, type CategoryFilter, type MonitoringFilter } from './rules'

export type ToolbarState = MonitoringFilter & { targetDate: string; viewMode: 'LIST' | 'GRID' | 'TABLE' }

type Options = { value: string; label: string }[]

/** A button whose handler is absent is not shown. */
type Props = Partial<
  Record<'onOpenPrint' | 'onOpenPjjSwitch' | 'onOpenWaBroadcast' | 'onOpenChatLog' | 'onOpenLocator', () => void>
> & {
  filter: ToolbarState
  onChange: (changes: Partial<ToolbarState>) => void
  jurusanOptions: Options
  kelasOptions: Options
  isLoading: boolean
  refetchSessions: () => void
  handleExport: () => void
}

const views = [
  ['LIST', 'List', List],
  ['GRID', 'Grid', LayoutGrid],
  ['TABLE', 'Table', Table2],
] as const

const categories = Object.entries(categoryFilters).map(([value, { label }]) => ({
  value: value as CategoryFilter,
  label,
}))

export function KbmFilters({ filter, onChange, ...props }: Props) {
  const tool = (run: (() => void) | undefined, label: string, Icon: LucideIcon, title?: string) =>
    run && (
      <AppButton variant="outline" size="sm" title={title} onClick={run}>
        <Icon aria-hidden /> {label}
      </AppButton>
    )
  return (
    <div className="grid grid-cols-1 gap-2 border-b px-gutter py-2.5 lg:px-2.5">
      <div className="grid grid-cols-2 gap-2 md:grid-cols-5">
        <DatePicker
          aria-label="Tanggal"
          value={filter.targetDate}
          onChange={(targetDate) => targetDate && onChange({ targetDate })}
        />
        <DebouncedSearchInput
          className="w-full! min-w-0!"
          placeholder="Cari..."
          aria-label="Cari kelas, mapel atau guru"
          value={filter.searchTerm}
          onChange={(searchTerm) => onChange({ searchTerm })}
        />
        <Select
          aria-label="Jurusan"
          options={[{ value: 'ALL', label: 'Jurusan' }, ...props.jurusanOptions]}
          value={filter.selectedJurusanId}
          onChange={(selectedJurusanId) => onChange({ selectedJurusanId, selectedKelasId: 'ALL' })}
        />
        <Select
          aria-label="Kelas"
          options={[{ value: 'ALL', label: 'Kelas' }, ...props.kelasOptions]}
          value={filter.selectedKelasId}
          onChange={(selectedKelasId) => onChange({ selectedKelasId })}
        />
        <Select
          aria-label="Kategori sesi"
          title="Filter Kategori Sesi / Kegiatan"
          className="max-md:col-span-2"
          options={categories}
          value={filter.sessionCategoryFilter}
          onChange={(sessionCategoryFilter) => onChange({ sessionCategoryFilter })}
        />
      </div>
      <div className="flex items-center gap-2 *:shrink-0 max-md:overflow-x-auto md:flex-wrap">
        <span role="group" aria-label="Tampilan" className="mr-auto flex">
          {views.map(([viewMode, label, Icon]) => {
            const isChosen = viewMode === filter.viewMode
            return (
              <AppButton
                key={viewMode}
                variant="ghost"
                size="sm"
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
        <IconButton
          small
          label="Muat ulang"
          icon={RefreshCw}
          className={clsx(props.isLoading && '*:animate-spin')}
          onClick={props.refetchSessions}
        />
        {tool(props.handleExport, 'Export', Download)}
        {tool(
          props.onOpenPrint,
          'Cetak Rekap',
          Printer,
          'Cetak Berita Acara & Rekap Sesi KBM (Standard Universal Printing)',
        )}
        {tool(
          props.onOpenPjjSwitch,
          'Saklar Mode PJJ',
          Video,
          'Saklar Komando PJJ / KBM Daring Mendadak & Kejadian Khusus',
        )}
        {tool(
          props.onOpenWaBroadcast,
          'Pengumuman WA Guru',
          Megaphone,
          'Kirim pengumuman dadakan via WA Gateway ke guru yang mengajar pada jam KBM ke-n',
        )}
        {props.onOpenChatLog && (
          <IconButton small label="Log Percakapan Chatbot" icon={MessagesSquare} onClick={props.onOpenChatLog} />
        )}
        {props.onOpenLocator && (
          <IconButton small label="Cari Posisi Guru" icon={MapPin} onClick={props.onOpenLocator} />
        )}
      </div>
    </div>
  )
}
