/*
 * Sets two short lists of classes side by side: the disciplined ones as the analytics deliver
 * them, and those of concern, summed from the violation records. The halves have separate sources,
 * so nothing here keeps a class from appearing in both.
 */
import { Check } from 'lucide-react'

import type { ViolationAnalytics, ViolationRecord } from '@/student-affairs/rules'
import { HubCard } from '@/ui/cards/Hub'
import { Badge } from '@/ui/feedback/Badge'

import { Line, Quiet } from './Line'
import { classesOfConcern } from './rules'

const heading = 'flex items-center justify-between px-3 pt-2 text-sm font-semibold'

export function RombelDisiplinCard({
  violations,
  analytics,
}: {
  violations: ViolationRecord[]
  analytics: ViolationAnalytics
}) {
  // Takes the first four in the order received, without sorting. The fallbacks below use `||`, so
  // an empty name or status also gives way to the next choice; an entry with neither status nor
  // points reads "0 Poin Pelanggaran".
  const best = analytics.rombel_disiplin.slice(0, 4)
  // At most four classes, all with more than zero points. The name is the row's key, so it has to
  // be unique in this list.
  const worst = classesOfConcern(violations)
  return (
    <HubCard
      title="Rombel Disiplin & Perlu Pembinaan"
      subtitle="Evaluasi kedisiplinan per rombongan belajar"
      noPadding
      className="col-span-full"
      bodyClassName="grid sm:grid-cols-2 sm:divide-x"
    >
      <section>
        <h4 className={heading}>
          Terdisiplin <Badge variant="success">Top</Badge>
        </h4>
        <ul className="divide-y">
          {best.map(({ nama_kelas, name, status, points = 0 }, place) => (
            <Line
              key={place}
              title={nama_kelas || name || 'Kelas Terdisiplin'}
              text={status || `${points} Poin Pelanggaran`}
            >
              <Check size={16} className="text-success-ink" aria-hidden />
            </Line>
          ))}
        </ul>
        {!best.length && <Quiet>🎉 Seluruh rombel menjaga kedisiplinan dengan sangat baik!</Quiet>}
      </section>
      <section>
        <h4 className={heading}>
          Perlu Perhatian <Badge variant="warning">Perhatian</Badge>
        </h4>
        <ul className="divide-y">
          {worst.map(({ name, points }) => (
            <Line key={name} title={name} text="Akumulasi Kasus">
              <Badge variant="danger">+{points} Poin</Badge>
            </Line>
          ))}
        </ul>
        {!worst.length && <Quiet>Tidak ada kelas dengan akumulasi poin pelanggaran tinggi.</Quiet>}
      </section>
    </HubCard>
  )
}
