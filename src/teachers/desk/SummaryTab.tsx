/*
 * Presents the staff statistics as two dashboard tabs: a summary with urgent matters, attendance
 * and employment status, and a view of certification. Nothing is fetched here; the figures come in
 * through props, and clicks on the urgent matters are handed back as tab ids. Both tabs draw their
 * divisions with the same bar and legend, which need only counts, not percentages.
 */
import { CalendarClock, FileClock, Hourglass } from 'lucide-react'

import { useJenjang } from '@/academic/state'
import type { StaffDashboardStats } from '@/dashboards/rules'
import { HubCard, HubListRow } from '@/ui/cards/Hub'
import { Counter } from '@/ui/feedback/Badge'

type Stats = StaffDashboardStats

/** Where the office is needed today, who is at school, and how the staff are employed. */
export function SummaryTab({ stats, onOpen }: { stats: Stats; onOpen: (tab: string) => void }) {
  // The short names cover three separate parts of the statistics. The number of waiting leave
  // requests comes from the alerts, while the names beneath it come from the recent requests, so
  // the two need not match in length.
  const { summary, presensiHariIni: today, urgentAlerts: alerts, recentIzinRequests: requests } = stats
  // The ids given to onOpen, 'dapodik' and 'karir', have to be ones the caller knows as tabs. The
  // row for leave requests opens nothing and is therefore a plain div. Blank names are dropped
  // before joining; if none remain, the paragraph is empty and the empty:hidden class removes it.
  return (
    <div className="grid items-start gap-2 lg:grid-cols-2 lg:gap-4">
      <HubCard title="Perlu Perhatian" noPadding bodyClassName="divide-y" className="lg:col-span-2">
        <HubListRow
          title="Guru dengan beban di bawah 24 JP"
          icon={Hourglass}
          rightBadge={<Count of={alerts.kurangJamCount} />}
          onClick={() => onOpen('dapodik')}
        />
        <HubListRow
          title="Mendekati batas usia pensiun"
          icon={CalendarClock}
          rightBadge={<Count of={alerts.mendekatiPensiunCount} />}
          onClick={() => onOpen('karir')}
        />
        <div className="flex min-h-row items-center gap-3 px-3 py-2">
          <span className="grid size-9 place-items-center rounded-md bg-slate-soft text-slate-ink">
            <FileClock size={17} aria-hidden />
          </span>
          <div className="min-w-0 grow">
            <p className="font-medium">Pengajuan izin menunggu</p>
            <p className="truncate text-sm text-muted empty:hidden">
              {requests
                .map(({ nama }) => nama)
                .filter(Boolean)
                .join(', ')}
            </p>
          </div>
          <Count of={alerts.pendingIzinCount} />
        </div>
      </HubCard>
      <Shares
        title="Presensi Hari Ini"
        shares={[
          ['Hadir', today.hadir, 'bg-green-solid'],
          ['Dinas Luar', today.dinasLuar, 'bg-cyan-solid'],
          ['Izin', today.izin, 'bg-blue-solid'],
          ['Sakit', today.sakit, 'bg-amber-solid'],
          ['Cuti', today.cuti, 'bg-purple-solid'],
          ['Belum Presensi', today.belumPresensi, 'bg-line-strong'],
        ]}
      />
      <Shares
        title="Status Kepegawaian"
        shares={[
          ['PNS', summary.pnsCount, 'bg-chart-1'],
          ['PPPK', summary.pppkCount, 'bg-chart-2'],
          ['GTY / Yayasan', summary.gtyCount, 'bg-chart-3'],
          ['Honorer / Kontrak', summary.honorerCount, 'bg-chart-4'],
        ]}
      />
    </div>
  )
}

/**
 * Zero is written faintly without a counter, so that only matters with something to do stand out.
 */
const Count = ({ of }: { of: number }) => (of > 0 ? <Counter>{of}</Counter> : <span className="text-faint">0</span>)

/**
 * The name doubles as the React key, so it must be unique within one chart. The colour has to be a
 * complete class name, because Tailwind generates only classes it finds written out in the source.
 */
type Share = [name: string, count: number, colour: string]

/** How a whole is divided. */
function Shares({ title, shares }: { title: string; shares: Share[] }) {
  // Each count is used directly as a flex factor, so no total is needed: counts of 30 and 10 take
  // about three quarters and one quarter of the bar. Zero counts are left out of the bar, where an
  // empty segment would still add a gap, but stay in the legend. If all are zero, only the grey
  // track is seen. The bar is hidden from screen readers because the legend gives the same figures
  // as text.
  return (
    <HubCard title={title} bodyClassName="p-4 sm:p-4">
      <div className="flex h-2.5 gap-0.5 overflow-hidden rounded-full bg-neutral-soft" aria-hidden>
        {shares.map(
          ([name, count, colour]) => count > 0 && <div key={name} className={colour} style={{ flex: count }} />,
        )}
      </div>
      <dl className="mt-3 grid gap-1.5">
        {shares.map(([name, count, colour]) => (
          <div key={name} className="flex items-center gap-2">
            <span className={`size-2.5 rounded-sm ${colour}`} aria-hidden />
            <dt className="grow">{name}</dt>
            <dd className="font-semibold">{count}</dd>
          </div>
        ))}
      </dl>
    </HubCard>
  )
}

/** Who is certified, and who may certify others. */
export function VocationalTab({ stats: { summary, ptkList } }: { stats: Stats }) {
  const { isJenjangSmk } = useJenjang()
  // The names come from the staff list, whereas the number in the card's subtitle is
  // summary.asesorCount. The empty message depends on this list, not on that number.
  const assessors = ptkList.filter(({ isAsesor }) => isAsesor)
  // The uncertified are found by subtraction: 40 teachers with 25 certified leave 15. Should the
  // certified outnumber the teachers, say 12 against 15, Math.max gives 0 instead of -3, which the
  // legend would otherwise print. The assessors' card appears only when isJenjangSmk is true.
  return (
    <div className="grid items-start gap-2 lg:grid-cols-2 lg:gap-4">
      <Shares
        title="Sertifikasi Guru Pendidik"
        shares={[
          ['Bersertifikat', summary.sertifikasiCount, 'bg-chart-1'],
          ['Belum bersertifikat', Math.max(0, summary.guruPendidikCount - summary.sertifikasiCount), 'bg-line-strong'],
        ]}
      />
      {isJenjangSmk && (
        <HubCard title="Asesor LSP" subtitle={`${summary.asesorCount} orang`} noPadding>
          <ul className="divide-y">
            {assessors.map(({ id, nama, jabatan }) => (
              <li key={id} className="px-4 py-2.5">
                <p className="font-medium">{nama}</p>
                <p className="text-sm text-muted">{jabatan}</p>
              </li>
            ))}
          </ul>
          {assessors.length === 0 && (
            <p className="px-4 py-8 text-center text-muted">Belum ada asesor LSP yang tercatat.</p>
          )}
        </HubCard>
      )}
    </div>
  )
}
