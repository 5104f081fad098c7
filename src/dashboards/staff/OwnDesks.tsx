/*
 * Lists the desks that the dashboard switcher offers this user, each row leading to the desk's own
 * path. Whoever has the counselling desk among them also sees its figures above the rows, and a
 * click there opens the matching section of that desk. The figures load on their own, so the rows
 * don't wait for them.
 */
import clsx from 'clsx'
import { Suspense } from 'react'
import { useNavigate } from 'react-router'

import { useDashboardSwitcherOptions } from '@/navigation/dashboards/queries'
import { CounsellingFigures } from '@/student-affairs/counselling/embeds'
import { HubCard, HubListRow } from '@/ui/cards/Hub'
import { Skeleton } from '@/ui/feedback/Skeleton'

/** The desks of whatever somebody does at the school besides teaching: their work begins there. */
export function OwnDesks() {
  const { userDashboards } = useDashboardSwitcherOptions()
  const navigate = useNavigate()
  // No card at all rather than an empty one under a heading. From two desks on, wider screens set
  // them in two columns.
  if (!userDashboards.length) return null
  return (
    <HubCard title="Meja Kerja Saya" noPadding>
      {userDashboards.some(({ code }) => code === 'BPBK') && (
        <Suspense fallback={<Skeleton className="m-4 h-24 lg:h-9" />}>
          <CounsellingFigures
            isElsewhere
            onOpen={(section) => void navigate(`/dashboard?tab=bpbk&subtab=${section}`)}
          />
        </Suspense>
      )}
      <div className={clsx('grid grid-cols-1', userDashboards.length > 1 && 'sm:grid-cols-2')}>
        {userDashboards.map(({ id, label, description, icon, targetPath }) => (
          <HubListRow
            key={id}
            title={label}
            subtitle={description}
            icon={icon}
            onClick={() => void navigate(targetPath)}
          />
        ))}
      </div>
    </HubCard>
  )
}
