/*
 * Draws the compliance figures as charts: a bar list of how far cards, numbers and logins have
 * spread, and two rings that split teachers and students into three bands. Nothing is computed
 * here beyond picking fields, so all numbers come ready from `stats`.
 */
import { HubCard } from '@/ui/cards/Hub'
import { BarList } from '@/ui/charts/BarList'
import { RingChart } from '@/ui/charts/RingChart'

import type { ComplianceStats } from './scores'

export default function ComplianceTrendsView({ stats }: { stats: ComplianceStats }) {
  // The keys are the labels of the bars, and their order is the order drawn. The values are
  // percentages already, which is why the scale ends at 100.
  const adoption = {
    'RFID Guru': stats.teacherRfidPct,
    'WA Guru': stats.teacherWaPct,
    'Login Guru': stats.teacherLoginPct,
    'RFID Siswa': stats.studentRfidPct,
    'WA Wali Siswa': stats.studentWaPct,
    'Login Siswa': stats.studentLoginPct,
  }
  return (
    <div className="grid grid-cols-1 gap-2 lg:grid-cols-2 lg:gap-4">
      <HubCard
        className="col-span-full"
        title="Tingkat Adopsi & Kesiapan Digital Sekolah"
        subtitle="Persentase kepemilikan RFID, nomor WhatsApp valid, dan keaktifan login portal mandiri."
      >
        <BarList
          title="Tingkat Kesiapan"
          max={100}
          format={(value) => `${value}%`}
          bars={Object.entries(adoption).map(([name, value]) => ({ name, value, color: 'text-indigo-solid' }))}
        />
      </HubCard>
      {(['Guru', 'Siswa'] as const).map((whose) => {
        // `stats` spells its fields in two ways, as in `totalGuru` and `guruActiveCount`, so both
        // the capitalised and the lower-case word are needed. Both stay literal types, which lets
        // the compiler check the field names built from them.
        const key = whose === 'Guru' ? 'guru' : 'siswa'
        const title = `Distribusi Kelengkapan ${whose} (${stats[`total${whose}`]} Orang)`
        return (
          <HubCard key={whose} title={title}>
            <RingChart
              title={title}
              center={stats[`total${whose}`]}
              caption="Jumlah"
              format={(value) => `${value} ${whose}`}
              slices={[
                { name: '🟢 Lengkap (≥80%)', value: stats[`${key}ActiveCount`], color: 'text-emerald-solid' },
                { name: '🟡 Sebagian (50-79%)', value: stats[`${key}PassiveCount`], color: 'text-amber-solid' },
                { name: '🔴 Belum Lengkap (<50%)', value: stats[`${key}DormantCount`], color: 'text-red-solid' },
              ]}
            />
          </HubCard>
        )
      })}
    </div>
  )
}
