/*
 * Shows today's unopened lessons in a layout of the user's choosing and keeps them current. Query
 * data and the server clock are merged into rows on each render, and the chosen layout draws them.
 * A row reports back through onChangeStatus, which opens the status dialog for its lesson.
 */
import { CircleCheck, LayoutGrid, List, Table2 } from 'lucide-react'
import { useState } from 'react'

import type { KbmSessionView } from '@/attendance/lesson/rules'
import { useIsMobile } from '@/core/breakpoints'
import { useLiveRefresh } from '@/core/events'
import { useLiveQuery } from '@/core/live'
import { getTenantToday } from '@/core/time'
import { useServerNow } from '@/core/useNow'
import { TabSwitcher } from '@/ui/controls/Tabs'
import { Notice, Reading } from '@/ui/feedback/Feedback'
import { Card, Toolbar } from '@/ui/frame/Page'

import { waitingSessionsQuery } from './queries'
import { monitorRowOf, recentReminderOf } from './rules'
import { SessionCards, SessionLines, SessionTable } from './SessionRows'
import { TeacherStatusDialog } from './TeacherStatusDialog'

/**
 * The table has to stay last, because small screens are offered just the first two.
 */
const layouts = [
  { id: 'cards', label: 'Kartu', icon: LayoutGrid, Rows: SessionCards },
  { id: 'lines', label: 'Ringkas', icon: List, Rows: SessionLines },
  { id: 'table', label: 'Tabel', icon: Table2, Rows: SessionTable },
]

/** Today's lessons that should have begun: their teachers are reminded, or excused and replaced. */
export default function SessionMonitor() {
  // Every lesson that is opened anywhere in the school is announced.
  const sessions = useLiveQuery(waitingSessionsQuery(getTenantToday()), { shortestPause: 3000 })
  // Reminders sent and statuses changed at another desk reach this list through these events.
  useLiveRefresh(['sesi', 'piket'], 'sesi_reminder_updated', 'absen_guru_update', { shortestPause: 3000 })
  const [chosen, choose] = useState('cards')
  // The lesson itself is kept, not its id, so the dialog stays open even if a refresh takes the
  // lesson off the list.
  const [selected, select] = useState<KbmSessionView>()
  // The age of a reminder is counted against this clock. As it moves on, the minutes grow and a
  // locked button is released without new data.
  const now = useServerNow(15_000)
  const offered = useIsMobile() ? layouts.slice(0, 2) : layouts
  // A table chosen on a wide screen is not offered on a narrow one, and the cards step in. The
  // choice itself is kept, so widening the window brings the table back.
  const { id, Rows } = offered.find((layout) => layout.id === chosen) ?? layouts[0]!
  // Rows stay undefined until data arrives, which separates loading or failure from an empty list
  // and keeps the count out of the heading.
  const rows = sessions.data?.map((view) => ({
    id: view.id,
    view,
    ...monitorRowOf(view),
    reminder: recentReminderOf(view, now),
    onChangeStatus: () => select(view),
  }))
  return (
    <Card>
      <Toolbar action={<TabSwitcher aria-label="Tampilan" options={offered} activeTab={id} onChange={choose} />}>
        <h2 className="font-semibold">Sesi KBM Belum Dibuka{rows && ` (${rows.length})`}</h2>
      </Toolbar>
      {!rows ? (
        <Reading query={sessions} name="Sesi KBM" />
      ) : rows.length ? (
        <Rows rows={rows} />
      ) : (
        <Notice icon={CircleCheck} title="Tidak ada sesi yang menunggu dibuka" />
      )}
      {selected && <TeacherStatusDialog session={selected} onClose={() => select(undefined)} />}
    </Card>
  )
}
