/*
 * Shows a recap row in two forms, as table columns and as an unfolding card. Both take the same
 * day numbers and the same callback for opening an intern's details. Both look up a day's letter
 * in the row's dailyMap and find the totals through RECAP_COUNTS, so a letter and its count field
 * are paired in one place.
 */
import clsx from 'clsx'
import { ArrowUpRight, Building2 } from 'lucide-react'

import { LetterBox, letterLook, statusInk } from '@/pickers/AttendanceMarks'
import { AppButton } from '@/ui/controls/AppButton'
import type { TableColumn } from '@/ui/data/Table'
import { UnfoldingCard } from '@/ui/data/UnfoldingCard'
import { Badge } from '@/ui/feedback/Badge'

import { LETTER_NAMES, percentText, RECAP_COUNTS, type PklRecapRow } from './rules'

type OnDetail = (row: PklRecapRow) => void

/**
 * The day columns are spread between the NIS and the totals. An empty dayNumbers leaves just the
 * totals, the points and the buttons.
 */
export const buildPklRecapColumns = (dayNumbers: number[], onDetail: OnDetail): TableColumn<PklRecapRow>[] => [
  {
    key: 'nama_siswa',
    label: 'Nama Siswa',
    className: 'min-w-40',
    render: (name, row) => (
      <button
        type="button"
        title="Klik untuk Melihat Detail Siswa PKL"
        className="flex items-center gap-1 text-sm font-medium whitespace-nowrap text-work-ink hover:underline"
        onClick={() => onDetail(row)}
      >
        {name} <ArrowUpRight aria-hidden className="size-3.5" />
      </button>
    ),
  },
  { key: 'nis', label: 'NIS', render: (nis) => <span className="font-mono text-sm">{nis || '—'}</span> },
  ...dayNumbers.map((day) => ({
    key: `_day_${day}` as const,
    label: day,
    align: 'center' as const,
    className: 'min-w-6 px-0.5!',
    // The cell value is ignored, since a key such as _day_5 is no field of the row; the letter
    // comes from dailyMap.
    render: (_: unknown, { dailyMap }: PklRecapRow) => {
      // The number becomes a text key, so day 5 finds "5" but not "05". A day without an entry
      // gives undefined and is drawn as a dash.
      const letter = dailyMap[day]
      return letter ? (
        <LetterBox letter={letter} title={`Tanggal ${day}: ${letter === 'D' ? 'Dinas Luar' : letter}`} />
      ) : (
        <span className="text-faint">—</span>
      )
    },
  })),
  ...Object.entries(RECAP_COUNTS).map(([label, key]) => ({
    key,
    label,
    align: 'center' as const,
    className: 'px-1.5!',
    // The count's field name also picks its ink: the column H reads HADIR and takes the colour of
    // HADIR.
    render: (count: number) => <b className={statusInk[key]}>{count}</b>,
  })),
  { key: 'total_poin', label: 'POIN', align: 'right', render: (points) => <span className="font-mono">{points}</span> },
  {
    key: '_aksi',
    label: 'Lacak',
    render: (_, row) => (
      <AppButton variant="outline" size="xs" title="Buka Detail Aktivitas Siswa" onClick={() => onDetail(row)}>
        Lacak
      </AppButton>
    ),
  },
]

type CardProps = { row: PklRecapRow; dayNumbers: number[]; onNavigateDetail: OnDetail }

/**
 * Null has to be tested first, because it fails both comparisons and would come out as rose. The
 * bounds are inclusive: 85 is emerald, 84 and 75 are amber, 74 is rose.
 */
const toneOf = ({ persentase }: PklRecapRow) =>
  persentase === null ? 'secondary' : persentase >= 85 ? 'emerald' : persentase >= 75 ? 'amber' : 'rose'

/**
 * The closed card has the percentage, class and partner. Unfolded, it adds the totals in an order
 * of its own, with T after H, and a strip of days that is left out when there are no day numbers.
 */
export const RekapPresensiMobileCard = ({ row, dayNumbers, onNavigateDetail }: CardProps) => (
  <UnfoldingCard
    title={row.nama_siswa}
    line={
      <>
        <Badge variant={toneOf(row)}>{percentText(row)}</Badge> {row.nama_kelas || 'Kelas —'} •{' '}
        {row.nama_mitra || 'Mitra DU/DI'}
      </>
    }
  >
    <div className="flex items-center justify-between gap-2 text-muted">
      {row.nis || 'NIS —'}
      <AppButton
        variant="outline"
        size="sm"
        aria-label={`Lihat detail ${row.nama_siswa}`}
        onClick={() => onNavigateDetail(row)}
      >
        Detail
      </AppButton>
    </div>
    <p className="flex items-center gap-1.5 text-muted">
      <Building2 aria-hidden className="size-3.5 shrink-0" /> {row.nama_mitra || 'Mitra DU/DI'}
    </p>
    <p className="flex gap-1.5">
      {(['H', 'T', 'S', 'I', 'A'] as const).map((letter) => (
        <Badge key={letter} className={letterLook(letter)}>
          {letter}: {row[RECAP_COUNTS[letter]]}
        </Badge>
      ))}
    </p>
    {dayNumbers.length > 0 && (
      <>
        <p className="flex justify-between text-xs text-muted">
          Riwayat Tanggal Harian <span>{dayNumbers.length} Hari</span>
        </p>
        <div className="scrollbar-none flex gap-1 overflow-x-auto">
          {dayNumbers.map((day) => {
            // An S on day 3 gets the title "Tanggal 3: Sakit", a missing day "Tanggal 3: Kosong".
            // A letter that LETTER_NAMES lacks is shown as it is.
            const letter = row.dailyMap[day]
            return (
              <span
                key={day}
                title={`Tanggal ${day}: ${letter ? (LETTER_NAMES[letter] ?? letter) : 'Kosong'}`}
                className={clsx(
                  'grid w-7 shrink-0 rounded-sm py-0.5 text-center text-2xs',
                  letter ? letterLook(letter) : 'bg-sunken text-faint',
                )}
              >
                {day} <b>{letter ?? '—'}</b>
              </span>
            )
          })}
        </div>
      </>
    )}
  </UnfoldingCard>
)
