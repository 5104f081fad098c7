import { useQuery } from '@tanstack/react-query'
import { CircleCheck, History, TrendingUp } from 'lucide-react'

import { formatTanggal } from '@/core/dates'
import { siswaQueries } from '@/students/queries'
import { Badge } from '@/ui/feedback/Badge'
import { Notice, Spinner } from '@/ui/feedback/Feedback'
import { Timeline, TimelineItem } from '@/ui/feedback/Timeline'

import { FailedRead } from './FailedRead'
import { newestFirst } from './rules'

const marks = {
  AKTIF: { status: 'success', icon: CircleCheck },
  NAIK: { status: 'info', icon: TrendingUp },
} as const
const otherMark = { status: 'warning' } as const

/** In which class a student sat in each semester. */
export default function SiswaHistory({ siswaId }: { siswaId: string }) {
  const history = useQuery({ ...siswaQueries.history(siswaId), select: newestFirst })
  if (history.isLoading) return <Spinner text="Menelusuri Arsip..." />
  if (history.isError) return <FailedRead query={history} text="Gagal memuat riwayat" />
  if (!history.data?.length) return <Notice icon={History} title="Belum ada riwayat akademik" />
  return (
    <Timeline>
      {history.data.map(({ id, status, updatedAt, tahunPelajaran, semester, kelas }, i, all) => {
        const mark = marks[status as keyof typeof marks] ?? otherMark
        return (
          <TimelineItem
            key={id}
            {...mark}
            title={
              <>
                {tahunPelajaran?.tahun || 'N/A'} • {semester?.nama_semester || 'N/A'} • Kelas {kelas?.nama_kelas || '-'}{' '}
                <Badge variant={mark.status}>{status}</Badge>
              </>
            }
            time={updatedAt && formatTanggal(updatedAt, { day: 'numeric' })}
            isLast={i === all.length - 1}
          />
        )
      })}
    </Timeline>
  )
}
