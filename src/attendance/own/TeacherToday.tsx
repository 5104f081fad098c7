/*
 * Shows a teacher the state of today's gate record and lessons, and separately a short form of the
 * standings. The two answers for today meet in TeacherToday: lessons are filtered, counted by
 * summarizeTodaySessions and passed with the gate times to buildTodayStatusLabels, whose texts and
 * badge variants are drawn as they come. TeacherStandings shares no state with it.
 */
import { useQuery } from '@tanstack/react-query'
import { useState } from 'react'

import { isHandedOver } from '@/attendance/lesson/rules'
import { myAttendanceQuery } from '@/attendance/queries'
import { getTenantToday } from '@/core/time'
import { AppButton } from '@/ui/controls/AppButton'
import { Badge } from '@/ui/feedback/Badge'
import { Reading } from '@/ui/feedback/Feedback'

import { ownLessonsQuery } from './queries'
import { buildTodayStatusLabels, summarizeTodaySessions } from './rules'
import TeacherAttendanceLeaderboardModal, { Standings } from './TeacherAttendanceLeaderboardModal'

/** A teacher's day so far, at the gate and in class. */
export function TeacherToday({ guruId }: { guruId: string }) {
  // The day is asked for at each render, so the first render after it changes hands the new day to
  // both queries.
  const gate = useQuery(myAttendanceQuery(getTenantToday()))
  const lessons = useQuery(ownLessonsQuery(guruId, getTenantToday()))
  // Both answers are needed before anything is drawn. Reading gets the query that still lacks
  // data, the gate first when both do.
  if (!gate.data || !lessons.data)
    return (
      <section className="card">
        <Reading query={gate.data ? lessons : gate} name="Presensi hari ini" />
      </section>
    )
  const { jam_masuk, jam_pulang, status } = gate.data
  // Lessons handed over and those flagged as selfie cards go before counting, so they change
  // neither the total nor the attended number: of five lessons with one handed over, four remain.
  // The spread supplies the two counts that the labels require.
  const labels = buildTodayStatusLabels({
    jamMasukDisplay: jam_masuk,
    jamPulangDisplay: jam_pulang,
    rawStatusFinal: status,
    ...summarizeTodaySessions(
      lessons.data.filter((lesson) => !isHandedOver(lesson, guruId) && !lesson.is_guru_kegiatan_selfie_card),
    ),
  })
  return (
    <section className="grid card gap-3 p-gutter sm:grid-cols-2">
      <div>
        <h2 className="font-semibold">
          Gerbang Hari Ini <Badge variant={labels.gerbangBadgeClass}>{labels.gerbangStatusLabel}</Badge>
        </h2>
        <p className="text-sm text-muted">{labels.gerbangSubtitle}</p>
      </div>
      <div>
        <h2 className="font-semibold">
          Sesi Mengajar <Badge variant={labels.kbmBadgeClass}>{labels.kbmStatusLabel}</Badge>
        </h2>
        <p className="text-sm text-muted">{labels.kbmSubtitle}</p>
      </div>
    </section>
  )
}

/**
 * The dialog exists only while isOpen holds, and its own Standings has no limit, so it shows the
 * full list over these five rows.
 */
export function TeacherStandings() {
  const [isOpen, open] = useState(false)
  return (
    <section className="card px-5 py-3">
      <div className="flex items-center justify-between gap-2">
        <h2 className="text-lg font-semibold">Klasemen Guru</h2>
        <AppButton variant="toolbarOutline" onClick={() => open(true)}>
          Klasemen Lengkap
        </AppButton>
      </div>
      <Standings limit={5} />
      {isOpen && <TeacherAttendanceLeaderboardModal onClose={() => open(false)} />}
    </section>
  )
}
