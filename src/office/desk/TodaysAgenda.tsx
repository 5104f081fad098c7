/*
 * Lists today's meetings followed by the kinds of letter that wait for action. Meetings are read
 * here, while the counts of letters come from the figures that the parent has loaded. A click
 * hands the parent a section and, for letters, the status to filter by.
 */
import type { UseQueryResult } from '@tanstack/react-query'

import { formatPukul } from '@/core/dates'
import { useLiveQuery } from '@/core/live'
import { getTenantToday, getTimezoneLabel } from '@/core/time'
import { rapatQueries } from '@/office/meetings/queries'
import { unsignedLetters } from '@/office/rules'
import { HubCard, HubListRow } from '@/ui/cards/Hub'
import { Badge } from '@/ui/feedback/Badge'
import { FailedRead } from '@/ui/feedback/FailedRead'

import type { TuStats } from './rules'

type Props = {
  stats: UseQueryResult<TuStats>
  /**
   * Covers the meetings too: without it they are not requested and no letters are counted.
   */
  showsLetters: boolean
  onSelectTab: (section: string, status?: string) => void
}

/** Today's meetings, and the letters that wait for somebody. */
export function TodaysAgenda({ stats, showsLetters, onSelectTab }: Props) {
  const meetings = useLiveQuery({ ...rapatQueries.list({ tanggal_rapat: getTenantToday() }), enabled: showsLetters })
  // Cancelled meetings are left out; until the answer arrives the list is empty.
  const held = meetings.data?.rows.filter(({ status }) => status !== 'DIBATALKAN') ?? []
  // Without the right, or before the figures arrive, this falls back to an empty object, and both
  // counts below are then missing.
  const { suratMasuk, suratKeluar } = (showsLetters && stats.data) || {}
  // The filter drops a count of zero as well as a missing one. With 3 new incoming letters and
  // none unsigned, just the first row remains, reading '3 surat'.
  const waiting = [
    { section: 'surat-masuk', status: 'BARU', count: suratMasuk?.baru, title: 'Surat masuk menunggu disposisi' },
    {
      section: 'surat-keluar',
      ...unsignedLetters(suratKeluar),
      title: 'Surat keluar menunggu tanda tangan',
    },
  ].filter(({ count }) => count)
  // An empty list means a free day only once both reads have succeeded. Otherwise the message
  // would show while loading or after a failure. Whoever may not see letters waits for neither, so
  // the message appears at once.
  const isKnown = !showsLetters || (meetings.isSuccess && stats.isSuccess)
  return (
    <HubCard
      title="Agenda & Layanan Hari Ini"
      headerAction={<span aria-hidden className="size-2 animate-pulse rounded-full bg-success" />}
      noPadding
    >
      <FailedRead query={meetings} name="Rapat hari ini" />
      <div className="divide-y">
        {held.map(({ id, judul_rapat, jam_mulai, tempat, status }) => (
          <HubListRow
            key={id}
            title={judul_rapat}
            subtitle={`${formatPukul(jam_mulai)} ${getTimezoneLabel()} · ${tempat}`}
            rightBadge={<Badge variant={status === 'BERLANGSUNG' ? 'success' : 'neutral'}>{status}</Badge>}
            onClick={() => onSelectTab('rapat')}
          />
        ))}
        {waiting.map(({ section, status, count, title }) => (
          <HubListRow
            key={section}
            title={title}
            subtitle="Hari ini"
            rightBadge={<Badge variant="warning">{count} surat</Badge>}
            onClick={() => onSelectTab(section, status)}
          />
        ))}
        {isKnown && !held.length && !waiting.length && (
          <p className="p-6 text-center text-muted">Tidak ada agenda hari ini.</p>
        )}
      </div>
    </HubCard>
  )
}
