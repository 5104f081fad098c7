/*
 * Shows the line, bar, ring and column charts side by side in cards, with fixed sample data. The
 * samples exercise particular cases: a limit, a gap in a line, a slice of zero and values shown on
 * hover. Each card is `fullWidth` because it holds a single chart.
 */
import { SectionCard } from '@/ui/cards/SectionCard'

import { BarList } from './BarList'
import { ColumnChart } from './ColumnChart'
import { LineChart } from './LineChart'
import { RingChart } from './RingChart'

/**
 * Used as labels only: points are spaced evenly by index, so the jump from 7 to 10 is no wider
 * than that from 6 to 7.
 */
const days = [3, 4, 5, 6, 7, 10, 11, 12, 13, 14, 18, 19, 20, 21, 24, 25, 26, 27]
/**
 * Matched to `days` by index, so both lists need the same length, here 18.
 */
const present = [
  95.1, 94.2, 93.8, 94.9, 92.4, 95.6, 95.2, 94.1, 93.3, 90.8, 88.1, 91.9, 93.7, 92.6, 94.6, 95, 94.4, 94.2,
]
/**
 * Drawn in the order written here. With the limit of 85 the first two, 78.2 and 81.4, turn red.
 */
const classes = { 'XI TKRO 3': 78.2, 'X TBSM 2': 81.4, 'XI TKRO 1': 86.5, 'XII TKRO 2': 88.9 }
/**
 * The value lists below are read by the index of the month, so each needs six entries. The `null`
 * in fourth place breaks the line at `Okt`.
 */
const months = ['Jul', 'Agu', 'Sep', 'Okt', 'Nov', 'Des']
/**
 * Indonesian notation has a decimal comma: 95.1 becomes `95,1%`.
 */
const percent = (value: number) => `${value.toLocaleString('id-ID')}%`

/**
 * The ring totals 1173 + 31 + 24 + 0 = 1228; `Alpa` has no arc but stays in the legend. In the
 * sales chart 3.4 million reads `Rp 3.400.000` above its bar, while the axis shortens 2000000 to
 * `2 Jt`.
 */
export default function ChartsDemo() {
  return (
    <div className="grid gap-3 lg:grid-cols-2">
      <SectionCard title="Kehadiran harian" fullWidth>
        <LineChart
          title="Kehadiran harian"
          labels={days.map(String)}
          series={[{ name: 'Siswa', values: present }]}
          format={percent}
          limit={{ value: 85, label: 'batas 85' }}
        />
      </SectionCard>
      <SectionCard title="Guru dan siswa" fullWidth>
        <LineChart
          title="Guru dan siswa"
          labels={months}
          min={0}
          max={100}
          format={percent}
          series={[
            { name: 'Siswa', values: [91, 94, 92, null, 95, 93], color: 'text-blue-solid' },
            { name: 'Guru', values: [97, 98, 96, 97, 99, 98], color: 'text-green-solid' },
          ]}
        />
      </SectionCard>
      <SectionCard title="Kelas dengan kehadiran terendah" fullWidth>
        <BarList
          title="Kelas dengan kehadiran terendah"
          bars={Object.entries(classes).map(([name, value]) => ({ name, value }))}
          max={100}
          limit={85}
          format={percent}
        />
      </SectionCard>
      <SectionCard title="Hari ini" fullWidth>
        <RingChart
          title="Hari ini"
          caption="siswa"
          slices={[
            { name: 'Hadir', value: 1173, color: 'text-green-solid' },
            { name: 'Sakit', value: 31, color: 'text-amber-solid' },
            { name: 'Izin', value: 24, color: 'text-blue-solid' },
            { name: 'Alpa', value: 0, color: 'text-red-solid' },
          ]}
        />
      </SectionCard>
      <SectionCard title="Laporan per bulan" fullWidth>
        <ColumnChart
          title="Laporan per bulan"
          bars={months.map((name, i) => ({ name, value: [12, 9, 0, 14, 7, 3][i]! }))}
        />
      </SectionCard>
      <SectionCard title="Penjualan" fullWidth>
        <ColumnChart
          title="Penjualan"
          hideValues
          format={(value) => `Rp ${value.toLocaleString('id-ID')}`}
          axisFormat={(value) => (value ? `${value / 1e6} Jt` : 'Rp 0')}
          bars={months.map((name, i) => ({ name, value: [2.1, 3.4, 2.9, 4.2, 5.1, 1.2][i]! * 1e6 }))}
        />
      </SectionCard>
    </div>
  )
}
