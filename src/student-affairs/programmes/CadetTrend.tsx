/*
 * Shows attendance per meeting as a line chart with a table below it. The chart draws the whole
 * trend, while the table goes through `shownMeetings` and is shortened until the user asks for
 * all. Cadets and their instructors are two series over the same meetings, on a scale up to 100
 * with a line at 85.
 */
import { useState } from 'react'

import { formatTanggal } from '@/core/dates'
import { percentText } from '@/core/percent'
import { LineChart } from '@/ui/charts/LineChart'
import { AppButton } from '@/ui/controls/AppButton'

import type { KegiatanStats } from './rules'
import { RECENT_MEETINGS, shownMeetings } from './rules'
import { TrendTable } from './TrendTable'

/** Attendance from meeting to meeting, against the school's benchmark. */
export function CadetTrend({ trend }: Pick<KegiatanStats, 'trend'>) {
  // Affects the table and the button's text, not the chart. The button is drawn when there are
  // more than `RECENT_MEETINGS` meetings, since with fewer there is nothing to unfold.
  const [isAll, showAll] = useState(false)
  return (
    <>
      <div className="px-4 pb-4">
        <LineChart
          title="Tren kehadiran per pertemuan"
          labels={trend.map(({ tanggal }) => formatTanggal(tanggal, { year: undefined }))}
          series={[
            { name: 'Taruna', values: trend.map((meeting) => meeting.persen_hadir_siswa) },
            { name: 'Pembina', values: trend.map((meeting) => meeting.persen_hadir_guru) },
          ]}
          max={100}
          format={percentText}
          limit={{ value: 85, label: 'Standar 85%' }}
          tooltip={(index) => <Meeting meeting={trend[index]!} />}
        />
      </div>
      <TrendTable programme="cadet" meetings={shownMeetings(trend, isAll)} />
      {trend.length > RECENT_MEETINGS && (
        <div className="border-t p-2 text-center">
          <AppButton variant="ghost" size="sm" onClick={() => showAll(!isAll)}>
            {isAll ? `Tampilkan ${RECENT_MEETINGS} terakhir` : `Tampilkan semua ${trend.length} pertemuan`}
          </AppButton>
        </div>
      )}
    </>
  )
}

/**
 * The tooltip of one point. Labels and both series are mapped from `trend` without filtering, so
 * the chart's index is also the index of the meeting; leaving meetings out of one of them would
 * show the wrong one here.
 */
const Meeting = ({ meeting }: { meeting: KegiatanStats['trend'][number] }) => (
  <div className="text-sm whitespace-nowrap">
    <p className="font-semibold">
      Pertemuan #{meeting.sesi_ke} ({formatTanggal(meeting.tanggal)})
    </p>
    <p>
      Hadir Taruna: {percentText(meeting.persen_hadir_siswa)} ({meeting.hadir_siswa}/{meeting.total_siswa})
    </p>
    <p>Pembina: {percentText(meeting.persen_hadir_guru)} Hadir</p>
  </div>
)
