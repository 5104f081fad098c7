/*
 * Shows the principal the state of student discipline: headline figures, a spotlight section fed
 * by violation records and a leaderboard, and the list of urgent escalations. Four reads feed it,
 * and all four are handed to the metric grid so that a failure can be reported above the figures.
 * The records of the semester serve twice, as the count in the second tile and as the source of
 * the care list. The two reads that take a semester wait until one is selected; the other two
 * start at once.
 */
import { useQuery } from '@tanstack/react-query'
import { ClipboardList, ShieldAlert, Siren } from 'lucide-react'
import { useState } from 'react'
import { useNavigate } from 'react-router'

import { told } from '@/dashboards/rules'
import { useAcademicContext } from '@/pickers/period/useAcademicContext'
import { CareSpotlightSection } from '@/student-affairs/desk/embeds'
import { careList } from '@/student-affairs/desk/rules'
import { kesiswaanQueries } from '@/student-affairs/queries'
import { violationsAddress } from '@/student-affairs/rules'
import { HubCard } from '@/ui/cards/Hub'
import { Badge } from '@/ui/feedback/Badge'
import { Reading } from '@/ui/feedback/Feedback'

import { KepsekMetricGrid } from './KepsekMetricGrid'
import { principalQueries } from './queries'

export default function KepsekKesiswaanTab() {
  const navigate = useNavigate()
  const { selectedSemester: semester_id } = useAcademicContext()
  const today = useQuery(principalQueries.violations())
  const escalations = useQuery(principalQueries.escalations())
  // Without a semester the query stays disabled, so nothing is fetched for an undefined period.
  // `enabled` has to follow the spread, or an `enabled` inside the spread options would win.
  const records = useQuery({ ...kesiswaanQueries.pelanggaran.whole({ semester_id }), enabled: !!semester_id })
  const leaders = useQuery({ ...kesiswaanQueries.leaderboard({ semester_id }), enabled: !!semester_id })
  // Kept here and passed down as value and setter, so the chosen side outlives the spotlight
  // section, which leaves the page while no semester is selected.
  const [view, setView] = useState<'violations' | 'achievements'>('violations')
  // Builds the handler instead of navigating at once: `toRecords('today')` returns a function that
  // opens `/kesiswaan/pelanggaran?view=today` when the tile is clicked. `void` drops what
  // `navigate` returns, since a click handler has no use for it.
  const toRecords = (shown: string) => () => void navigate(`/kesiswaan/pelanggaran?view=${shown}`)
  return (
    <>
      <KepsekMetricGrid
        reads={[today, records, escalations, leaders]}
        items={[
          {
            label: 'Pelanggaran Hari Ini',
            value: told(today.data?.total_today, ' Kasus'),
            subtitle: `Akumulasi: ${told(today.data?.points_today)} Poin`,
            icon: ShieldAlert,
            color: 'rose',
            onClick: toRecords('today'),
          },
          {
            label: 'Catatan Tata Tertib',
            value: told(records.data?.length, ' Kasus'),
            subtitle: 'Rekapitulasi aktif',
            icon: ClipboardList,
            color: 'amber',
            onClick: toRecords('records'),
          },
          {
            label: 'Eskalasi Prioritas',
            value: told(escalations.data?.length, ' Kasus'),
            subtitle: 'Butuh tindakan lanjut',
            icon: Siren,
            color: 'purple',
          },
        ]}
      />
      <div className="grid grid-cols-1 items-start gap-2 lg:grid-cols-2 lg:gap-4">
        {semester_id && (
          <CareSpotlightSection
            spotlightTab={view}
            setSpotlightTab={setView}
            careStudents={careList(records.data ?? [])}
            leaderboardData={leaders.data ?? []}
            isLoading={!records.data}
            isLoadingLeaderboard={!leaders.data}
            onNavigateToPelanggaran={(siswaId) => void navigate(violationsAddress(siswaId))}
          />
        )}
        <HubCard title="Daftar Eskalasi Kasus Kesiswaan Mendesak" noPadding>
          {!escalations.data ? (
            <Reading query={escalations} name="Eskalasi" />
          ) : escalations.data.length ? (
            <ul className="divide-y">
              {escalations.data.map(({ id, title, source, date, priority }) => (
                <li key={id} className="flex items-center justify-between gap-3 px-3 py-2">
                  <p className="min-w-0">
                    {title}
                    <span className="block text-sm text-muted">
                      {source} • {date || 'Hari ini'}
                    </span>
                  </p>
                  <Badge variant={priority === 'High' ? 'danger' : 'warning'}>{priority?.toUpperCase()}</Badge>
                </li>
              ))}
            </ul>
          ) : (
            <p className="p-6 text-center text-muted">
              Tidak ada eskalasi kasus kesiswaan mendesak hari ini. Seluruh tata tertib terkendali.
            </p>
          )}
        </HubCard>
      </div>
    </>
  )
}
