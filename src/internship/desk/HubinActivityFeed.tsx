/*
 * Lists the industry office's latest data changes, with buttons that narrow them to one category.
 * The parent hands over the whole query, so the feed can tell loading, failure and an empty list
 * apart. The chosen filter is local state and works on the entries already read, without a new
 * request. The category that `activityCategory` derives from an entry's action decides both
 * whether the entry passes the filter and how its row looks.
 */
import type { UseQueryResult } from '@tanstack/react-query'
import { Activity, Award, Briefcase, BriefcaseBusiness, ClipboardCheck, Handshake } from 'lucide-react'
import { useState } from 'react'

import { formatTanggal } from '@/core/dates'
import { getTenantNow } from '@/core/time'
import { formatJamZona } from '@/core/zoned'
import { HubCard } from '@/ui/cards/Hub'
import { AppButton } from '@/ui/controls/AppButton'
import { Badge } from '@/ui/feedback/Badge'
import { Notice, Reading, Spinner } from '@/ui/feedback/Feedback'

import { ACTIVITY_CATEGORIES, activityCategory, activityChips, activityLabel, type HubinActivity } from './rules'

/**
 * Keyed by what `activityCategory` returns. `Entry` looks its category up without a fallback, so a
 * new category needs a look here too. `other` takes the actions that belong to no named category,
 * and `as const` keeps each colour a literal instead of a plain string.
 */
const looks = {
  pkl: { Icon: Briefcase, colour: 'teal', tile: 'bg-teal-soft text-teal-ink' },
  nilai: { Icon: Award, colour: 'purple', tile: 'bg-purple-soft text-purple-ink' },
  presensi: { Icon: ClipboardCheck, colour: 'emerald', tile: 'bg-emerald-soft text-emerald-ink' },
  mitra: { Icon: Handshake, colour: 'amber', tile: 'bg-amber-soft text-amber-ink' },
  bkk_tefa: { Icon: BriefcaseBusiness, colour: 'sky', tile: 'bg-sky-soft text-sky-ink' },
  other: { Icon: Activity, colour: 'slate', tile: 'bg-slate-soft text-slate-ink' },
} as const

export function HubinActivityFeed({ activities }: { activities: UseQueryResult<HubinActivity[]> }) {
  const [filter, setFilter] = useState('all')
  // An entry passes when the filter is `all` or its own category: a `nilai` action is tested
  // against ['all', 'nilai'], so the filter `mitra` drops it. Without data this stays undefined
  // instead of becoming an empty list, and the markup below relies on that difference.
  const shown = activities.data?.filter(({ action }) => ['all', activityCategory(action)].includes(filter))
  // Explains an empty list. Under `all` no other filter could bring up more, so only a narrower
  // filter gets the advice to pick another one.
  const hint =
    filter === 'all'
      ? 'Seluruh mutasi data Hubin akan otomatis terekam secara realtime'
      : 'Pilih kategori filter lain untuk melihat riwayat aktivitas'
  // Error and spinner appear only while there is no data at all. When a later refresh fails, the
  // entries read before stay on screen.
  return (
    <HubCard
      noPadding
      title="Aktivitas Terakhir Hubin (Audit Trail)"
      subtitle="Rekam jejak mutasi data penempatan, penilaian, presensi, mitra, dan dokumen Hubin"
      headerAction={<Badge variant="success">Live Feed</Badge>}
    >
      <div
        role="group"
        aria-label="Kategori aktivitas"
        className="scrollbar-none flex gap-2 overflow-x-auto border-b px-3 py-2"
      >
        {Object.entries({ all: 'Semua Aktivitas', ...ACTIVITY_CATEGORIES }).map(([id, label]) => (
          <AppButton
            key={id}
            size="sm"
            variant={id === filter ? 'ecosystemSubtle' : 'outline'}
            aria-pressed={id === filter}
            onClick={() => setFilter(id)}
          >
            {label}
          </AppButton>
        ))}
      </div>
      {!shown &&
        (activities.isError ? (
          <Reading query={activities} name="Audit trail" />
        ) : (
          <Spinner text="Memuat audit trail hubin..." />
        ))}
      {shown?.length === 0 && <Notice icon={Activity} title="Tidak ada log aktivitas pada kategori ini" text={hint} />}
      <ol className="divide-y">
        {shown?.map((activity) => (
          <Entry key={activity.id} {...activity} />
        ))}
      </ol>
    </HubCard>
  )
}

function Entry(activity: HubinActivity) {
  const { action, actor, created_at } = activity
  const category = activityCategory(action)
  const { Icon, colour, tile } = looks[category]
  // Compares the written dates, not the hours passed: an entry of 23:50 is no longer "Hari Ini" at
  // 00:10. Both sides must go through the same format, or they would never be equal.
  const isToday = formatTanggal(created_at) === formatTanggal(getTenantNow())
  return (
    <li className="flex items-start gap-3 px-3 py-2">
      <span className={`grid size-8 shrink-0 place-items-center rounded-md ${tile}`}>
        <Icon className="size-4" aria-hidden />
      </span>
      <div className="min-w-0 grow">
        <p className="font-medium">
          {activityLabel(action)}{' '}
          <Badge variant={colour}>{category === 'other' ? 'Lainnya' : ACTIVITY_CATEGORIES[category]}</Badge>
        </p>
        <p className="flex flex-wrap items-center gap-1 text-sm text-muted">
          Oleh {actor}
          {activityChips(activity).map((chip) => (
            <Badge key={chip} variant="outline" className="h-auto whitespace-normal">
              {chip}
            </Badge>
          ))}
        </p>
      </div>
      <time dateTime={created_at} className="shrink-0 text-right text-xs text-muted">
        <b className="block text-ink">{formatJamZona(created_at)}</b>
        {isToday ? 'Hari Ini' : formatTanggal(created_at, { year: undefined })}
      </time>
    </li>
  )
}
