/*
 * Shows one student's risk score, counts by kind of event, and the recorded events under a filter.
 * A single query brings both the risk snapshots and the events, and everything on the screen is
 * derived from it. The filter is local state, so changing it sends no request.
 */
import { useQuery } from '@tanstack/react-query'
import {
  CircleCheck,
  CircleDot,
  Clock,
  FolderOpen,
  HeartHandshake,
  House,
  Inbox,
  Mail,
  ShieldAlert,
  Trophy,
  type LucideIcon,
} from 'lucide-react'
import { useState } from 'react'

import { formatTenantDateTime } from '@/core/dates'
import { HubBentoGrid } from '@/ui/cards/Hub'
import { TabSwitcher } from '@/ui/controls/Tabs'
import { AppAlert } from '@/ui/feedback/AppAlert'
import { Badge, type BadgeVariant } from '@/ui/feedback/Badge'
import { Notice, Spinner } from '@/ui/feedback/Feedback'

import { bpbkQueries } from './queries'
import { riskTone, type RiskEvent, eventsOf, historyFilters, type HistoryFilter } from './rules'

/**
 * The tabs follow the order of the keys in historyFilters. The cast is needed because Object.keys
 * returns plain strings.
 */
const filters = Object.keys(historyFilters) as HistoryFilter[]

/** All that counselling and discipline have recorded of one student, the newest first. */
export default function BpbkSiswaHistoryView({ siswaId }: { siswaId: string }) {
  // With an empty id no request is sent.
  const { data, isError } = useQuery({ ...bpbkQueries.studentRiskTrend(siswaId), enabled: !!siswaId })
  const [filter, setFilter] = useState<HistoryFilter>('ALL')
  // The error is tested before the missing data, for a first load that fails has no data either
  // and would otherwise show the spinner for good.
  if (isError) return <AppAlert variant="destructive">Gagal memuat riwayat BP/BK siswa. Silakan coba lagi.</AppAlert>
  if (!data) return <Spinner text="Memuat rekam jejak BP/BK siswa..." />

  // The last snapshot counts as the latest, so the list must come with the oldest first. A student
  // without snapshots gets undefined here, and is shown with score 0 and level LOW.
  const latest = data.snapshots.at(-1)
  // Upper case makes 'high' and 'HIGH' the same for riskTone and the badge; a missing or empty
  // level becomes LOW.
  const level = latest?.risk_level?.toUpperCase() || 'LOW'
  // Counts with the same eventsOf that picks the entries, so the number on a tab equals the length
  // of its list. It works on all events, which keeps the figures at the top still when the filter
  // changes.
  const count = (of: HistoryFilter) => eventsOf(data.events, of).length
  const shown = eventsOf(data.events, filter)
  // Entries are keyed by their place in the list. That suffices because Entry holds no state which
  // could stick to the wrong event after a change of filter.
  return (
    <div className="grid grid-cols-1 gap-3">
      <HubBentoGrid
        columns={4}
        className="rounded-md border"
        cells={[
          {
            id: 'risk',
            title: 'Skor Risiko EWS',
            value: (
              <>
                {latest?.risk_score ?? 0} <Badge variant={riskTone(level)}>{level}</Badge>
              </>
            ),
          },
          { id: 'violations', title: 'Pelanggaran', value: count('VIOLATION') },
          { id: 'sessions', title: 'Sesi Konseling', value: count('COUNSELING') },
          { id: 'parents', title: 'Panggilan & Visit', value: count('SUMMONS_VISIT') },
        ]}
      />
      <TabSwitcher
        aria-label="Jenis riwayat"
        options={filters.map((id) => ({ id, label: `${historyFilters[id].label} (${count(id)})` }))}
        activeTab={filter}
        onChange={setFilter}
      />
      <ul className="max-h-105 divide-y overflow-y-auto">
        {shown.map((event, place) => (
          <Entry key={place} {...event} />
        ))}
      </ul>
      {!shown.length && <Notice icon={Inbox} title="Belum ada catatan riwayat pada kategori ini" />}
    </div>
  )
}

/**
 * Label, badge tone and icon by event type. These are finer than the filters: visits and summonses
 * look different here, but are counted together above.
 */
const looks: Record<string, [label: string, tone: BadgeVariant, icon: LucideIcon]> = {
  VIOLATION: ['Pelanggaran', 'red', ShieldAlert],
  ACHIEVEMENT: ['Prestasi', 'green', Trophy],
  COUNSELING: ['Konseling', 'indigo', HeartHandshake],
  HOMEVISIT: ['Home Visit', 'teal', House],
  SUMMONS: ['Panggilan Ortu', 'amber', Mail],
  CASE_OPEN: ['Kasus Dibuka', 'orange', FolderOpen],
  CASE_CLOSE: ['Kasus Selesai', 'green', CircleCheck],
}

function Entry({ type, date, title, description }: RiskEvent) {
  // A type without a look of its own shows its code in a neutral badge, so new kinds of events
  // still appear.
  const [label, tone, Icon] = looks[type] ?? [type, 'neutral', CircleDot]
  return (
    <li className="py-2">
      <div className="flex flex-wrap items-center gap-x-2">
        <Badge variant={tone}>
          <Icon aria-hidden /> {label}
        </Badge>
        <p className="min-w-0 flex-1 truncate font-medium max-sm:order-last max-sm:basis-full" title={title}>
          {title}
        </p>
        <p className="ml-auto flex items-center gap-1 text-sm text-muted">
          <Clock size={13} aria-hidden /> {formatTenantDateTime(date)}
        </p>
      </div>
      {description && <p className="text-sm text-muted">{description}</p>}
    </li>
  )
}
