// One table for each group of settings, with a row for each school year.
import type { ComponentProps, ReactNode } from 'react'

import { getTenantToday } from '@/core/time'
import { AppButton } from '@/ui/controls/AppButton'
import { Table, type TableColumn } from '@/ui/data/Table'
import { Badge } from '@/ui/feedback/Badge'

import { modeName, sharesOf, VISIT_CYCLE_MODES, VISIT_EVIDENCE } from './choices'
import { getYearStatusLabel, type HubinSettings } from './rules'

/**
 * The type is borrowed from `Table`, which takes the whole query and not just its rows; that way
 * the table can also tell loading from empty.
 */
type Props = { years: ComponentProps<typeof Table<HubinSettings>>['data']; onEdit: (year: HubinSettings) => void }

type RecapProps = Props & {
  /**
   * Stands in the button and in its accessible name, such as `Atur Bobot 2026/2027`, which tells
   * the buttons of the rows apart.
   */
  action: string
  /**
   * The badge beside the active year in the table; an empty text leaves it out. Cards have a badge
   * of their own.
   */
  activeText: string
  columns: TableColumn<HubinSettings>[]
  /**
   * What a card shows below the year's name, in place of the columns.
   */
  summary: (year: HubinSettings) => ReactNode
}

/**
 * The frame that the three tables share: the year's name comes first, then the group's own
 * columns, and a button hands the row's year to `onEdit`. A change here shows in all three tabs.
 */
function Recap({ years, onEdit, action, activeText, columns, summary }: RecapProps) {
  // An inactive year or an empty mark makes the condition false or an empty string, and React
  // draws nothing for either.
  const name = (year: HubinSettings, mark: string) => (
    <p className="font-medium">
      TP {year.tahun_ajaran} {year.is_active && mark && <Badge variant="success">{mark}</Badge>}
    </p>
  )
  return (
    <Table
      name="Pengaturan"
      data={years}
      emptyMessage="Belum ada tahun pelajaran"
      rowKey={({ tahun_pelajaran_id }) => tahun_pelajaran_id}
      rowClassName={({ is_active }) => is_active && 'bg-work-soft'}
      columns={[
        { key: 'tahun_ajaran', label: 'Tahun Pelajaran', render: (_, year) => name(year, activeText) },
        ...columns,
      ]}
      card={(year) => (
        <div className="grid justify-items-start gap-1 text-sm">
          {name(year, '★ Aktif')}
          {summary(year)}
        </div>
      )}
      actions={(year) => (
        <AppButton
          variant="outline"
          size="sm"
          aria-label={`Atur ${action} ${year.tahun_ajaran}`}
          onClick={() => onEdit(year)}
        >
          <span>
            Atur <span className="max-md:hidden">{action}</span>
          </span>
        </AppButton>
      )}
    />
  )
}

/**
 * The calendar year is the first four characters of the school's date, so 2026-01-05 gives 2026.
 * An inactive 2027/2028 is then still to come.
 */
const statusOf = ({ tahun_ajaran, is_active }: HubinSettings) =>
  getYearStatusLabel(tahun_ajaran, is_active, Number(getTenantToday().slice(0, 4)))

/**
 * The status column already names the active year, so `activeText` is empty and the name gets no
 * second badge. `summary` takes the letter's number as the sign that the documents were filled in:
 * without it, the place and hours are not shown either.
 */
export const HubinSettingsRekapTable = (props: Props) => (
  <Recap
    {...props}
    action="Dokumen"
    activeText=""
    columns={[
      { key: '_status', label: 'Status', render: (_, year) => statusOf(year) },
      { key: 'nomorSurat', label: 'Nomor Surat', render: (number) => number || '-' },
      { key: 'tempatTerbit', label: 'Tempat Terbit', render: (place) => place || '-' },
      { key: 'durasiJp', label: 'Durasi', render: (hours) => (hours ? `${hours} JP` : '-') },
    ]}
    summary={(year) =>
      year.nomorSurat ? `${year.nomorSurat} • ${year.tempatTerbit} • ${year.durasiJp} JP` : 'Belum diatur'
    }
  />
)

/**
 * Used in the column and on the card alike. The lookup relies on `withDefaults`, which turns a
 * missing or unknown mode into `THREE_CYCLE`.
 */
function Cycle({ visitCycleMode }: HubinSettings) {
  const { label, description, colour } = VISIT_CYCLE_MODES[visitCycleMode]
  return (
    <div className="py-1">
      <Badge variant={colour}>{label}</Badge>
      <p className="text-xs whitespace-normal text-muted">{description}</p>
    </div>
  )
}

export const HubinSiklusRekapTable = (props: Props) => (
  <Recap
    {...props}
    action="Siklus"
    activeText="★ Aktif Berjalan"
    columns={[
      { key: 'visitCycleMode', label: 'Pola', render: (_, year) => <Cycle {...year} /> },
      {
        key: 'visitCycleTarget',
        label: 'Target',
        className: 'whitespace-nowrap',
        render: (target) => `${target}x Kunjungan`,
      },
      {
        key: '_bukti',
        label: 'Bukti Wajib',
        // A setting that is off adds nothing. With the photo switched off and the others on, the
        // cell holds `TTD Industri` and `Cek Jurnal`; with all three off it stays empty.
        render: (_, year) => (
          <div className="flex gap-1">
            {VISIT_EVIDENCE.map(({ field, label }) => year[field] && <Badge key={field}>{label}</Badge>)}
          </div>
        ),
      },
    ]}
    summary={(year) => (
      <>
        <Cycle {...year} />
        Target: {year.visitCycleTarget}x Kunjungan
      </>
    )}
  />
)

/**
 * These are the keys of what `sharesOf` returns, and `as const` lets them index it. Their order is
 * that of the columns and of the card's text.
 */
const parts = ['DUDI', 'Laporan', 'Sidang'] as const

/**
 * Besides the mode there is one column for each of `parts`. A card puts them in one line, for
 * example `DUDI 60% • Laporan — • Sidang 40%`.
 */
export const HubinSkemaRekapTable = (props: Props) => (
  <Recap
    {...props}
    action="Bobot"
    activeText="Aktif Berjalan ★"
    columns={[
      { key: 'assessmentMode', label: 'Mode', render: (_, year) => <Badge>{modeName(year)}</Badge> },
      ...parts.map((part): TableColumn<HubinSettings> => ({
        key: `_${part}`,
        label: part,
        align: 'center',
        // The column's key is no field of the year, so the first argument is of no use and the
        // share is worked out from the whole row.
        render: (_: unknown, year: HubinSettings) => sharesOf(year)[part],
      })),
    ]}
    summary={(year) => (
      <>
        <Badge>{modeName(year)}</Badge>
        {parts.map((part) => `${part} ${sharesOf(year)[part]}`).join(' • ')}
      </>
    )}
  />
)
