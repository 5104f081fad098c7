/*
 * Shows a meeting's attendance counts and a list of its taps. The counts come from the live query
 * whichever tab is open, while the list switches between the query's feed and the entries that the
 * parent passes in. Both are drawn by the same markup, so feed rows are first given the field
 * names of the entries.
 */
import { useState } from 'react'

import { useLiveQuery } from '@/core/live'
import { TabSwitcher } from '@/ui/controls/Tabs'
import { Badge } from '@/ui/feedback/Badge'
import { FailedRead } from '@/ui/feedback/FailedRead'

import { terminalFeedQuery, type TerminalMeeting } from './queries'
import type { TapEntry } from './rules'

const lists = [
  { id: 'all', label: 'Semua Terminal' },
  { id: 'here', label: 'Terminal Ini' },
] as const

/** The meeting's counts and latest taps, as the school has them and as they were taken here. */
export function TerminalFeed({ meeting, entries }: { meeting: TerminalMeeting; entries: TapEntry[] }) {
  const query = useLiveQuery(terminalFeedQuery(meeting))
  const [list, show] = useState<'all' | 'here'>('all')
  // Until data arrives both are undefined: the counts show '-', and the first tab shows neither
  // rows nor the text for an empty list. The second tab does not depend on the query, so its
  // entries stay visible even when the read fails.
  const { summary, feed } = query.data ?? {}
  const rows =
    list === 'here'
      ? entries
      : feed?.map(({ id, nama, status, tipe, nama_kelas, waktu_tap }) => {
          // The time is cut out of the text without any zone conversion: '2026-01-05T07:12:30'
          // gives '07:12'. A missing waktu_tap leaves it blank.
          return { id, nama, status, subLabel: tipe === 'GURU' ? 'Guru' : nama_kelas, jam: waktu_tap?.slice(11, 16) }
        })
  // The order of the keys is the order of the columns, and the grid below is laid out for four. A
  // count of 0 is shown as 0, since only a missing one becomes '-'.
  const counts = {
    'Siswa Hadir': summary?.siswa_hadir,
    Terlambat: summary?.siswa_terlambat,
    'Guru Hadir': summary?.guru_hadir,
    Total: summary?.total_hadir,
  }
  return (
    <div className="grid min-w-0 grid-cols-1 content-start gap-3">
      <dl className="grid grid-cols-4 divide-x rounded-lg bg-sunken py-2 text-center">
        {Object.entries(counts).map(([name, count]) => (
          <div key={name}>
            <dt className="text-xs text-muted">{name}</dt>
            <dd className="text-xl font-semibold">{count ?? '-'}</dd>
          </div>
        ))}
      </dl>
      <FailedRead query={query} name="Daftar presensi" />
      <TabSwitcher aria-label="Tap terakhir" options={lists} value={list} onChange={show} />
      {rows?.length === 0 && <p className="py-6 text-center text-sm text-muted">Belum ada presensi tercatat.</p>}
      <ul className="max-h-72 divide-y overflow-y-auto">
        {rows?.map(({ id, nama, subLabel, status, jam }) => (
          <li key={id} className="flex items-center gap-2 py-1.5">
            <div className="min-w-0 grow">
              <p className="truncate font-medium">{nama}</p>
              <p className="text-xs text-muted">{subLabel}</p>
            </div>
            {status === 'TERLAMBAT' && <Badge variant="warning">Terlambat</Badge>}
            <span className="text-sm text-muted tabular-nums">{jam}</span>
          </li>
        ))}
      </ul>
    </div>
  )
}
