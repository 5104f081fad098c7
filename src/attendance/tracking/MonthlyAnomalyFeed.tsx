/*
 * Lists the days of a student's month, either those flagged as anomalies or all of them, with a
 * verdict, a message and a tile per attendance channel. The filter is the component's only state;
 * both lists are worked out anew from the details on each render. The selected day is the
 * caller's, and a day's button reports its date so that the caller can show that day's timeline.
 */
import clsx from 'clsx'
import { CalendarCheck } from 'lucide-react'
import { useState } from 'react'

import { useJenjang } from '@/academic/state'
import { formatPukul } from '@/core/dates'
import { AppButton } from '@/ui/controls/AppButton'
import { TabSwitcher } from '@/ui/controls/Tabs'
import { Badge } from '@/ui/feedback/Badge'
import { Notice } from '@/ui/feedback/Feedback'

import { dayHeading, dayOfDetail, newestFirst, verdictOf, type ChannelDayDetail } from './rules'

type Props = {
  details?: ChannelDayDetail[]
  selectedDate?: string
  onDateSelect?: (date: string) => void
  className?: string
}

/**
 * The keys are also the filter's possible values, since the state's type is taken from them. A new
 * filter needs its texts here.
 */
const empty = {
  ANOMALY_ONLY: {
    title: 'Tidak Ditemukan Anomali Absensi',
    text: 'Siswa hadir tepat waktu dan mematuhi seluruh sesi pembelajaran sepanjang bulan ini.',
  },
  ALL: { title: 'Tidak Ada Data Presensi', text: 'Belum ada catatan aktivitas pada rentang bulan ini.' },
}

/** The days of a month that need attention, the newest first. */
export default function MonthlyAnomalyFeed({ details, selectedDate, onDateSelect, className }: Props) {
  const [filter, setFilter] = useState<keyof typeof empty>('ANOMALY_ONLY')
  // Anything that is not an array counts as an empty month. The anomalies are filtered from the
  // sorted list and so keep its order.
  const all = newestFirst(Array.isArray(details) ? details : [])
  const anomalies = all.filter(({ anomali }) => anomali?.is_anomali)
  const shown = filter === 'ALL' ? all : anomalies
  // The counts cover the whole month whatever filter is on. The constant assertion keeps the ids
  // as exact values, which the filter's setter requires.
  const filters = [
    { id: 'ANOMALY_ONLY', label: `Butuh Perhatian (${anomalies.length})` },
    { id: 'ALL', label: `Semua Hari (${all.length})` },
  ] as const
  // An empty month takes the text for missing data under either filter. Praise for punctuality
  // needs at least one recorded day and no anomaly among them.
  return (
    <div className={className}>
      <div className="flex flex-wrap items-center gap-x-4 gap-y-1 border-b px-gutter py-2 lg:px-3">
        <TabSwitcher aria-label="Hari yang ditampilkan" options={filters} activeTab={filter} onChange={setFilter} />
        <p className="text-sm text-muted">Menampilkan kronologi dan deteksi anomali absensi bulanan siswa.</p>
      </div>
      {!shown.length && <Notice icon={CalendarCheck} {...empty[all.length ? filter : 'ALL']} />}
      <ul className="divide-y">
        {shown.map((detail) => {
          // The same day value decides the highlight and is what the button reports, so it must
          // have the form of the selected date.
          const day = dayOfDetail(detail)
          const { is_anomali, pesan } = detail.anomali ?? {}
          return (
            <li
              key={detail.id}
              className={clsx(
                'grid gap-2 border-l-4 px-3 py-3',
                is_anomali ? 'border-l-danger' : 'border-l-transparent',
                day === selectedDate && 'bg-pick-soft',
              )}
            >
              <div className="flex flex-wrap items-center gap-2">
                <b className="font-semibold">{dayHeading(day, 'short')}</b>
                {day === selectedDate && <Badge variant="info">Aktif</Badge>}
                <Badge variant={is_anomali ? 'danger' : 'success'}>{verdictOf(detail)}</Badge>
              </div>
              {pesan && <p className="rounded-md bg-sunken px-2.5 py-1.5 text-sm">{pesan}</p>}
              <ChannelTiles {...detail.channels} />
              <AppButton variant="outline" size="sm" className="justify-self-start" onClick={() => onDateSelect?.(day)}>
                Periksa Timeline Jam per Jam
              </AppButton>
            </li>
          )
        })}
      </ul>
    </div>
  )
}

/**
 * A status that is not listed gets no colour of its own.
 */
const inks: Record<string, string> = {
  HADIR: 'text-success-ink',
  FULL: 'text-success-ink',
  PARTIAL: 'text-warning-ink',
  ALPA: 'text-danger-ink',
}

/**
 * A day without channels spreads nothing into this component, so each channel may be undefined and
 * has its own wording for that.
 */
function ChannelTiles({ gerbang, pembiasaan, kbm, pkl }: NonNullable<ChannelDayDetail['channels']>) {
  // The tile for work placement appears only in a vocational school; there an empty status and
  // NON_PKL read the same.
  const { isJenjangSmk } = useJenjang()
  // Used only when there is no leaving time, so a recorded one hides the warning.
  const unfinished = gerbang?.is_tap_gantung ? '⚠️ Belum Tap Pulang' : '-'
  // With 8 sessions and 6 attended the lesson tile reads "6/8 JP Hadir". A total of zero or none
  // reads as no session, and the note speaks of absence only when that count is above zero.
  return (
    <dl className="grid grid-cols-2 gap-2 text-sm lg:grid-cols-4">
      <Tile
        name="Gerbang"
        value={gerbang?.waktu_masuk ? `Masuk: ${formatPukul(gerbang.waktu_masuk)}` : 'Tidak Ada Tap'}
        note={gerbang?.waktu_pulang ? `Pulang: ${formatPukul(gerbang.waktu_pulang)}` : unfinished}
      />
      <Tile
        name="Pembiasaan"
        status={pembiasaan?.status}
        value={pembiasaan?.status || 'Tidak Ada Sesi'}
        note={pembiasaan?.nama || 'Dhuha / Apel'}
      />
      <Tile
        name="Sesi KBM"
        status={kbm?.status}
        value={kbm?.total_sesi ? `${kbm.hadir_sesi ?? 0}/${kbm.total_sesi} JP Hadir` : 'Tidak Ada Sesi'}
        note={kbm?.alpa_sesi ? `⚠️ ${kbm.alpa_sesi} JP Alpa` : 'Semua Terpenuhi'}
      />
      {isJenjangSmk && (
        <Tile
          name="DU/DI (PKL)"
          status={pkl?.status}
          value={!pkl?.status || pkl.status === 'NON_PKL' ? 'Non-PKL' : pkl.status}
          note={pkl?.mitra || 'Pembelajaran di Sekolah'}
        />
      )}
    </dl>
  )
}

/**
 * The status only picks the colour; the text comes ready made. The gate passes no status and so
 * stays uncoloured.
 */
const Tile = ({ name, status, value, note }: { name: string; status?: string | null; value: string; note: string }) => (
  <div>
    <dt className="text-xs text-muted">{name}</dt>
    <dd className={clsx('font-medium', inks[status ?? ''])}>{value}</dd>
    <dd className="text-muted">{note}</dd>
  </div>
)
