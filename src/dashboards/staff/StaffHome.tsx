/*
 * Stacks the home page of staff from independent cards in one column. The lesson query is handed
 * in by the caller and feeds both the badges and the lesson list, so the two agree. One journal
 * dialog, held through useJournal, is opened from the task list and drawn last.
 */
import type { UseQueryResult } from '@tanstack/react-query'
import { useNavigate } from 'react-router'

import type { KbmSessionView } from '@/attendance/lesson/rules'
import { HubCard } from '@/ui/cards/Hub'

import { roleBadgesOf } from './badges'
import { DirectKbmFeed, useJournal } from './DirectKbmFeed'
import type { StaffFacts } from './facts'
import { MyTasks } from './MyTasks'
import { OwnDesks } from './OwnDesks'
import { StaffQuickLinkGrid } from './StaffQuickLinkGrid'
import { Who } from './TeacherSidebarNav'

type Props = { staff: StaffFacts; timeline: UseQueryResult<KbmSessionView[]> }

/** The day of staff who do not teach. Lessons stand here only for whoever holds one in another's place. */
export function StaffHome({ staff, timeline }: Props) {
  const journal = useJournal()
  const navigate = useNavigate()
  // False for an empty day and also while the query has no data yet, so the badges are worked out
  // again once lessons arrive.
  const hasLessons = !!timeline.data?.length
  return (
    <div className="grid items-start gap-2 lg:gap-4">
      <HubCard>
        <Who guruNama={staff.user?.full_name} badges={roleBadgesOf(staff, hasLessons)} />
      </HubCard>
      <OwnDesks />
      <DirectKbmFeed timeline={timeline} guruId={staff.activeGuruId} hidesEmptyDay />
      <MyTasks onOpenJournal={({ id }) => journal.openJournal({ sesiId: id as string })} />
      <StaffQuickLinkGrid staff={staff} onJournal={() => void navigate('/dashboard?tab=kbm')} />
      {journal.dialog}
    </div>
  )
}
