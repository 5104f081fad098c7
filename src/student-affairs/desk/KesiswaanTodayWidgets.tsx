/*
 * Shows three cards about today: teachers on duty, students with leave to go out, and the coming
 * agenda. Each card runs its own query and turns the rows into lines, then hands both to a shared
 * card that decides what is visible. Loading, failure and emptiness are therefore handled in one
 * place, and one card's failure leaves the others standing. The cards share no state.
 */
import { useQuery } from '@tanstack/react-query'
import type { ComponentProps, ReactNode } from 'react'

import { formatTanggal } from '@/core/dates'
import { usePiketIzinKeluarOptions } from '@/student-affairs/duty-desk/queries'
import { computePermitStats, getPermitStateBadge } from '@/student-affairs/duty-desk/rules'
import { usePiketGuruOptions } from '@/student-affairs/duty-roster/queries'
import { HubCard } from '@/ui/cards/Hub'
import { scrollable } from '@/ui/controls/scrollable'
import { Badge } from '@/ui/feedback/Badge'
import { Reading } from '@/ui/feedback/Feedback'

import { Foot, Heading, Line, Quiet } from './Line'
import { agendaQuery } from './queries'

export const KesiswaanTodayWidgets = () => (
  <div className="col-span-full grid grid-cols-1 gap-2 md:grid-cols-2 lg:gap-3 xl:grid-cols-3">
    <DutyTeachers />
    <Permits />
    <Agenda />
  </div>
)

/**
 * The hook's result serves twice: as the query whose state the card follows, and through `list` as
 * the source of the rows and both counts.
 */
function DutyTeachers() {
  const duty = usePiketGuruOptions()
  return (
    <TodayCard
      title="Guru Piket Hari Ini"
      subtitle="Petugas ketertiban & gerbang"
      query={duty}
      loading="Memuat data guru piket..."
      none="Belum ada jadwal piket guru yang ditentukan hari ini."
      badge={<Badge>{duty.list.length} Siaga</Badge>}
      rows={duty.list.map(({ id, Guru, pos_piket }) => (
        <Line key={id} title={Guru?.nama_guru ?? 'Guru Piket'} text={pos_piket} />
      ))}
    >
      <span className="flex items-center gap-1.5">
        <span className="size-2 animate-pulse rounded-full bg-success" /> Pos Keamanan & Gerbang
      </span>
      <span>{duty.list.length} Petugas</span>
    </TodayCard>
  )
}

function Permits() {
  // Asks again every 3000 ms, so departures and returns at the gate show up without a reload.
  const permits = usePiketIzinKeluarOptions({ refetchInterval: 3000 })
  // Counted from the same `rawList` that gives the rows, so badge, foot and list agree after each
  // poll. The badge counts students who are outside, and falls back to the day's total when there
  // are none.
  const { countSedangDiLuar, countPulangAwal, totalPermitsToday } = computePermitStats(permits.rawList)
  return (
    <TodayCard
      title="Siswa Izin Keluar"
      subtitle="Monitoring Meja Piket & Gerbang"
      query={permits}
      loading="Memuat data izin siswa..."
      none="Tidak ada siswa yang diterbitkan izin keluar hari ini."
      badge={
        countSedangDiLuar ? (
          <Badge variant="danger" className="animate-pulse">
            {countSedangDiLuar} Di Luar
          </Badge>
        ) : (
          <Badge>{totalPermitsToday} Izin</Badge>
        )
      }
      rows={permits.rawList.map((permit) => {
        // Every permit must carry its `SiswaAkademik` with student and class, as these are read
        // without a fallback; only an empty class name or reason is replaced.
        const { siswa, kelas } = permit.SiswaAkademik
        const { label, color } = getPermitStateBadge(permit)
        return (
          <Line
            key={permit.id}
            title={siswa.nama_siswa}
            text={`${kelas.nama_kelas || '-'} • ${permit.alasan || 'Izin keluar'}`}
          >
            <Badge variant={color}>{label}</Badge>
          </Line>
        )
      })}
    >
      <span>
        {countSedangDiLuar} Di Luar • {countPulangAwal} Pulang Awal • <b>{totalPermitsToday} Total Izin</b>
      </span>
    </TodayCard>
  )
}

function Agenda() {
  const agenda = useQuery(agendaQuery())
  // The empty array only keeps the row and count code working before the data arrives; the card
  // does not show the resulting zero.
  const events = agenda.data ?? []
  return (
    <TodayCard
      title="Agenda Kesiswaan"
      subtitle="Kegiatan & kalender sekolah"
      query={agenda}
      loading="Memuat agenda sekolah..."
      none="Tidak ada agenda kegiatan khusus kesiswaan mendatang."
      badge={<Badge>{events.length} Agenda</Badge>}
      rows={events.map(({ id, judul, keterangan, tanggal_mulai }) => (
        <Line key={id} title={judul || 'Kegiatan Sekolah'} text={keterangan || 'Agenda kesiswaan & akademik sekolah.'}>
          <span className="shrink-0 text-sm text-muted">
            {tanggal_mulai ? formatTanggal(tanggal_mulai, { day: '2-digit' }) : 'Hari ini'}
          </span>
        </Line>
      ))}
    >
      <span>Kalender Akademik</span>
      <span>Kegiatan Aktif</span>
    </TodayCard>
  )
}

/**
 * The four texts are required of every card. `title` also names the scroll area and the error
 * reading.
 */
type CardProps = Record<'title' | 'subtitle' | 'loading' | 'none', string> & {
  /**
   * Whatever `Reading` needs to report a failure, plus `data`, whose presence decides whether the
   * card shows its content.
   */
  query: ComponentProps<typeof Reading>['query'] & { data?: unknown }
  badge: ReactNode
  rows: ReactNode[]
  /** Its foot. */
  children: ReactNode
}

/**
 * Data is checked before the error, so rows already loaded stay visible when a later poll fails;
 * the error shows only if nothing was ever read. An empty array is truthy and so leads to the
 * `none` text, not to `loading`. The badge waits for data too, or it would claim '0 Siaga' during
 * loading. What remains in `head` is the title and subtitle.
 */
const TodayCard = ({ query, loading, none, badge, rows, children, ...head }: CardProps) => (
  <HubCard
    title={<Heading {...head} />}
    headerAction={!!query.data && badge}
    noPadding
    className="flex flex-col"
    bodyClassName="flex grow flex-col"
  >
    {query.data ? (
      <>
        {rows.length ? (
          <div {...scrollable(head.title)} className="max-h-52 overflow-y-auto">
            <ul className="divide-y">{rows}</ul>
          </div>
        ) : (
          <Quiet>{none}</Quiet>
        )}
        <Foot>{children}</Foot>
      </>
    ) : query.isError ? (
      <Reading query={query} name={head.title} />
    ) : (
      <Quiet>{loading}</Quiet>
    )}
  </HubCard>
)
