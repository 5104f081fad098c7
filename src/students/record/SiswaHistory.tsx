/*
 * Lists a student's semesters newest first and lets the list be narrowed to one grade. The same
 * sorted read feeds two things: the switch, which has an entry for each grade of the school and
 * the latest class held in it, and the timeline below. Choosing a grade filters what has already
 * been read; it starts no new request.
 */
import { useQuery } from '@tanstack/react-query'
import { CircleCheck, History, TrendingUp } from 'lucide-react'
import { useState } from 'react'

import { romanGrade } from '@/academic/rules'
import { useJenjang } from '@/academic/state'
import { formatTanggal } from '@/core/dates'
import { siswaQueries } from '@/students/queries'
import { Badge } from '@/ui/feedback/Badge'
import { Notice, Spinner } from '@/ui/feedback/Feedback'
import { Timeline, TimelineItem } from '@/ui/feedback/Timeline'
import { ClassHistorySwitch } from '@/ui/people/ClassHistorySwitch'

import { FailedRead } from './FailedRead'
import { newestFirst } from './rules'

const marks = {
  AKTIF: { status: 'success', icon: CircleCheck },
  NAIK: { status: 'info', icon: TrendingUp },
} as const
/**
 * Carries no icon, unlike the marks above.
 */
const otherMark = { status: 'warning' } as const

/** In which class a student sat in each semester: in all grades, or in the one that is chosen. */
export default function SiswaHistory({ siswaId }: { siswaId: string }) {
  // Sorting in select leaves the cached answer as it was. The search for the latest class below
  // depends on this order.
  const history = useQuery({ ...siswaQueries.history(siswaId), select: newestFirst })
  const { tingkatList } = useJenjang()
  const [grade, setGrade] = useState<number>()
  // The order matters: an unfinished or failed read has no data either and would otherwise pass
  // for an empty history.
  if (history.isLoading) return <Spinner text="Menelusuri Arsip..." />
  if (history.isError) return <FailedRead query={history} text="Gagal memuat riwayat" />
  if (!history.data?.length) return <Notice icon={History} title="Belum ada riwayat akademik" />
  // Built from the school's grades, not from the history, so a grade without a record still gets
  // its entry, marked as not available.
  const classes = tingkatList.map((tingkat) => {
    // The first match is the latest one, as the list runs from new to old: of two semesters in
    // grade 8, the later gives the class and the year.
    const latest = history.data.find(({ kelas }) => kelas?.tingkat === tingkat)
    return {
      tingkat,
      label: `Kelas ${romanGrade(tingkat)}`,
      nama_kelas: latest?.kelas?.nama_kelas,
      tahun: latest?.tahunPelajaran?.tahun,
      is_available: !!latest,
      is_current: tingkat === grade,
    }
  })
  // An entry without a class is listed as long as no grade is chosen, and drops out once one is.
  const shown = history.data.filter(({ kelas }) => !grade || kelas?.tingkat === grade)
  // Choosing the current grade again clears the choice: with 8 chosen, a click on 8 brings back
  // all grades, a click on 9 moves to 9.
  return (
    <>
      <div className="mb-4">
        <ClassHistorySwitch
          entries={classes}
          context={{}}
          onSwitch={({ tingkat }) => setGrade(tingkat === grade ? undefined : tingkat)}
        />
      </div>
      <Timeline>
        {shown.map(({ id, status, updatedAt, tahunPelajaran, semester, kelas }, i, all) => {
          // A status that marks does not know falls to otherMark; the badge shows its text
          // unchanged.
          const mark = marks[status as keyof typeof marks] ?? otherMark
          return (
            <TimelineItem
              key={id}
              {...mark}
              title={
                <>
                  {tahunPelajaran?.tahun || 'N/A'} • {semester?.nama_semester || 'N/A'} • Kelas{' '}
                  {kelas?.nama_kelas || '-'} <Badge variant={mark.status}>{status}</Badge>
                </>
              }
              time={updatedAt && formatTanggal(updatedAt, { day: 'numeric' })}
              isLast={i === all.length - 1}
            />
          )
        })}
      </Timeline>
    </>
  )
}
