/*
 * Draws the curriculum desk's hours chart and its two progress cards from rows that the parent
 * passes in; nothing is fetched here. Both cards take the same path: a placeholder while loading,
 * then the rows counted by state into a ring, the first few rows as a list, and a note if there
 * are none. The state tables between the components supply the names, colours and badges, so a
 * ring and the rows under it are labelled from the same source.
 */
import clsx from 'clsx'
import { Inbox, Lock } from 'lucide-react'
import { memo } from 'react'

import { formatTanggal } from '@/core/dates'
import { percentOf } from '@/core/percent'
import type { PerangkatAjar } from '@/curriculum/rules'
import { supervisiState, type SupervisiRecord } from '@/curriculum/supervision/rules'
import { HubListRow } from '@/ui/cards/Hub'
import { BarList } from '@/ui/charts/BarList'
import { ColumnChart } from '@/ui/charts/ColumnChart'
import { RingChart } from '@/ui/charts/RingChart'
import { Badge, type BadgeVariant } from '@/ui/feedback/Badge'
import { Notice } from '@/ui/feedback/Feedback'
import { Skeleton } from '@/ui/feedback/Skeleton'

/**
 * How many rows stand under each ring. They are the first of the array as given, so the parent's
 * order decides which ones count as recent.
 */
const RECENT = 3
/**
 * Capped because the part may outgrow the whole: teachers with approved documents and
 * `teachersCount` reach the card separately, and 12 of 10 should read 100%.
 */
const percent = (part: number, whole: number) => `${Math.min(100, percentOf(part, whole))}%`

/**
 * Taken in turn by position and started over when they run out: the ninth bar has index 8, and 8 %
 * 8 gives the first colour again.
 */
const barColours = [
  'text-indigo-solid',
  'text-emerald-solid',
  'text-amber-solid',
  'text-rose-solid',
  'text-cyan-solid',
  'text-purple-solid',
  'text-blue-solid',
  'text-orange-solid',
]

type ChartProps = { data: { name: string; jp: number }[]; loading?: boolean }

/**
 * `memo` compares props by reference, here and in the cards below. A changed list must come as a
 * new array; one changed in place would not be redrawn.
 */
export const JpDistributionChart = memo(function JpDistributionChart({ data, loading }: ChartProps) {
  if (loading) {
    return (
      <div className="flex h-52 items-end justify-around">
        {[30, 44, 58, 72, 86].map((height) => (
          <Skeleton key={height} className="w-11" style={{ height: `${height}%` }} />
        ))}
      </div>
    )
  }
  // Asked only after `loading`, so that data still on its way is not reported as absent.
  if (!data.length) return <EmptyNote text="Belum ada data struktur kurikulum" />
  const bars = data.map(({ name, jp }, i) => ({ name, value: jp, color: barColours[i % barColours.length] }))
  // The figures above many columns would run into each other.
  if (bars.length > 6) return <BarList title="Total JP (JP/minggu)" bars={bars} format={(jp) => `${jp} JP`} />
  // Reached with one to six bars. The axis shows bare numbers, while the figures of the bars carry
  // the unit.
  return <ColumnChart title="Total JP (JP/minggu)" bars={bars} format={(jp) => `${jp} JP`} axisFormat={String} />
})

/**
 * Has the same keys as `visitStates`. A further state needs an entry in both and a place in the
 * list that builds the slices.
 */
const SUPERVISI_STATUS_COLORS = {
  SELESAI: 'text-emerald-solid',
  TERJADWAL: 'text-amber-solid',
  BELUM: 'text-line-strong',
}

/**
 * `name` labels the ring and `chip` the row, and they differ for a planned visit: 'Terjadwal'
 * against 'Antrean'. `as const` keeps each tone a literal that the badge accepts as its variant.
 */
const visitStates = {
  SELESAI: { name: 'Selesai', chip: 'Selesai', tone: 'success' },
  TERJADWAL: { name: 'Terjadwal', chip: 'Antrean', tone: 'warning' },
  BELUM: { name: 'Belum', chip: 'Belum', tone: 'neutral' },
} as const

/**
 * Text that is no date is shown as it came instead of being formatted. The year is passed as
 * undefined to leave it out.
 */
const shortDate = (day: string) =>
  Number.isNaN(Date.parse(day)) ? day : formatTanggal(day, { day: 'numeric', month: 'short', year: undefined })

type VisitsProps = { visits?: SupervisiRecord[]; loading?: boolean; hasPermission?: boolean }

export const SupervisiProgressCard = memo(function SupervisiProgressCard({
  visits = [],
  loading,
  hasPermission = true,
}: VisitsProps) {
  // Comes before the loading check, so a user without access sees the notice at once and no
  // placeholder.
  if (!hasPermission) {
    return (
      <Notice
        icon={Lock}
        title="Akses Dibatasi"
        text="Data supervisi akademik hanya dapat diakses oleh Kepala Sekolah dan Wakasek Kurikulum."
      />
    )
  }
  if (loading) return <RingPlaceholder />
  // The order matters: the first slice is the finished visits, and the ring's centre reads its
  // value. With 4 of 10 visits finished the centre shows 40%.
  const slices = (['SELESAI', 'TERJADWAL', 'BELUM'] as const).map((state) => ({
    name: visitStates[state].name,
    value: visits.filter(({ status }) => supervisiState(status) === state).length,
    color: SUPERVISI_STATUS_COLORS[state],
  }))
  return (
    <>
      <RingChart
        title="Kemajuan supervisi"
        slices={slices}
        center={percent(slices[0]!.value, visits.length)}
        caption="Selesai"
      />
      <p className="mb-2 text-right text-sm text-muted">Total: {visits.length} supervisi</p>
      {visits.slice(0, RECENT).map(({ id, Guru, mapel, tanggal, status }) => {
        // Goes through `supervisiState` like the count above, so a row's chip agrees with the
        // slice it was counted in.
        const { chip, tone } = visitStates[supervisiState(status)]
        return (
          <HubListRow
            key={id}
            title={Guru?.nama_guru || '—'}
            subtitle={`${mapel} · ${shortDate(tanggal)}`}
            rightBadge={<Badge variant={tone}>{chip}</Badge>}
          />
        )
      })}
      {!visits.length && <EmptyNote small text="Belum ada data supervisi" />}
    </>
  )
})

const documentStates: { status: string; name: string; color: string; tone: BadgeVariant }[] = [
  { status: 'APPROVED', name: 'Disetujui', color: 'text-emerald-solid', tone: 'success' },
  { status: 'PENDING', name: 'Review', color: 'text-amber-solid', tone: 'warning' },
  { status: 'REJECTED', name: 'Ditolak', color: 'text-red-solid', tone: 'danger' },
]

/**
 * A status that is missing or not in the table reads 'Proses' in the badge's default look. Case
 * does not matter, so 'approved' finds 'APPROVED'.
 */
export function DocumentChip({ status }: Pick<PerangkatAjar, 'status'>) {
  const state = documentStates.find((one) => one.status === status?.toUpperCase())
  return <Badge variant={state?.tone}>{state?.name ?? 'Proses'}</Badge>
}

type DocumentsProps = { documents?: PerangkatAjar[]; loading?: boolean; teachersCount: number }

export const PerangkatAjarStatusCard = memo(function PerangkatAjarStatusCard({
  documents = [],
  loading,
  teachersCount,
}: DocumentsProps) {
  if (loading) return <RingPlaceholder />
  const inState = (wanted: string) => documents.filter(({ status }) => status?.toUpperCase() === wanted)
  // Documents in other states fall into no slice, though they may still appear in the list below
  // with the chip 'Proses'.
  const slices = documentStates.map(({ status, name, color }) => ({ name, color, value: inState(status).length }))
  // Counts teachers, not documents, and one approved document is enough. Three approved ones from
  // one teacher and one from another make 2, which is 25% of 8 teachers.
  const complete = new Set(inState('APPROVED').map(({ guru_id }) => guru_id)).size
  return (
    <>
      <RingChart
        title="Status perangkat ajar"
        slices={slices}
        center={percent(complete, teachersCount)}
        caption="Guru Lengkap"
      />
      <p className="mb-2 text-right text-sm text-muted">
        Kepatuhan: {complete}/{teachersCount} Guru
      </p>
      {documents.slice(0, RECENT).map(({ id, judul, Guru, jenis, status }) => (
        <HubListRow
          key={id}
          title={judul}
          subtitle={[Guru?.nama_guru || '—', jenis].filter(Boolean).join(' · ')}
          rightBadge={<DocumentChip status={status} />}
        />
      ))}
      {!documents.length && <EmptyNote small text="Belum ada perangkat ajar" />}
    </>
  )
})

/**
 * Declared below the cards that use it, which works because the name is looked up only when a card
 * renders, after the whole module has run.
 */
const RingPlaceholder = () => (
  <div className="grid gap-2">
    <Skeleton className="mx-auto size-32 rounded-full" />
    {[1, 2, 3].map((row) => (
      <Skeleton key={row} className="h-11" />
    ))}
  </div>
)

/**
 * `small` is for the place under a ring; without it the note keeps a minimum height, as it stands
 * in for a whole chart.
 */
const EmptyNote = ({ text, small }: { text: string; small?: boolean }) => (
  <p
    className={clsx(
      'grid content-center justify-items-center gap-1 text-sm text-muted italic',
      small ? 'py-3' : 'min-h-40',
    )}
  >
    <Inbox aria-hidden className="size-8 rounded-full bg-neutral-soft p-2" />
    {text}
  </p>
)
