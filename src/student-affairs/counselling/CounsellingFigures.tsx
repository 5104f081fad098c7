import { BellRing, ClipboardList, HeartHandshake, Siren } from 'lucide-react'

import { useLiveQuery } from '@/core/live'
import { HubBentoGrid } from '@/ui/cards/Hub'
import { Reading } from '@/ui/feedback/Feedback'

import { bpbkQueries } from './queries'

type Props = {
  onOpen: (section: string) => void
  /** Those at risk are listed on the desk's first page, which has no need of a way there. */
  isElsewhere?: boolean
}

/** What waits for the counsellors, each figure the way to its section of their desk. */
export default function CounsellingFigures({ onOpen, isElsewhere }: Props) {
  const query = useLiveQuery(bpbkQueries.stats())
  if (!query.data) return <Reading query={query} name="Ringkasan konseling" />
  const { criticalStudentsCount, activeCasesCount, activeCounselingCount, pendingCallsCount } = query.data
  const leading = (id: string) => ({ id, onClick: () => onOpen(id) })
  return (
    <HubBentoGrid
      columns={4}
      cells={[
        {
          ...(isElsewhere ? leading('ringkasan') : { id: 'ringkasan' }),
          title: 'Risiko Tinggi',
          value: criticalStudentsCount ?? '–',
          icon: Siren,
        },
        { ...leading('cases'), title: 'Kasus Aktif', value: activeCasesCount ?? '–', icon: ClipboardList },
        { ...leading('konseling'), title: 'Didampingi', value: activeCounselingCount ?? '–', icon: HeartHandshake },
        { ...leading('pemanggilan'), title: 'Panggilan', value: pendingCallsCount ?? '–', icon: BellRing },
      ]}
    />
  )
}
