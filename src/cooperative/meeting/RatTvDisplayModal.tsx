/*
 * Fills the screen with a live view of the meeting for the hall, switching between quorum, voting
 * and resolutions. The modal reads the detail and quorum queries and passes the results down; the
 * stages hold no queries of their own. useStage derives the current stage, the recent arrivals and
 * the welcomed member from the meeting and the time of its last read. The tabs let an operator
 * choose a stage by hand.
 */
import { useQuery } from '@tanstack/react-query'
import { Moon, Sun, Vote, X } from 'lucide-react'

import { useNow } from '@/core/useNow'
import { formatJamZona } from '@/core/zoned'
import { IconButton } from '@/ui/controls/AppButton'
import { TabSwitcher } from '@/ui/controls/Tabs'
import { ActionMenu } from '@/ui/data/ActionMenu'
import { DialogShell } from '@/ui/dialog/DialogShell'
import { Badge } from '@/ui/feedback/Badge'
import { Notice } from '@/ui/feedback/Feedback'
import { Progress } from '@/ui/feedback/Progress'
import { useTheme } from '@/ui/theme/ThemeProvider'

import { ratQueries } from './queries'
import { RatTvResolutionStage } from './RatTvResolutionStage'
import { agendaName, type RatMeetingDetail, type RatVotingSession } from './rules'
import { useStage, type Arrival } from './useStage'
import { VoteResults, VoteStatus } from './VoteResults'

/**
 * The const assertion keeps the ids as literal types, so the tabs and the stage comparisons below
 * work with the same three values.
 */
const stages = [
  { id: 'quorum', label: 'Kuorum' },
  { id: 'voting', label: 'Voting' },
  { id: 'tap', label: 'Ketetapan' },
] as const

/** The hall's screen. A failed read changes nothing on it. */
export default function RatTvDisplayModal({
  meeting: given,
  onClose,
}: {
  meeting: RatMeetingDetail
  onClose: () => void
}) {
  // The meeting passed in fills the screen until the first read succeeds. After that React Query
  // keeps the last good data when a refetch fails.
  const { data: meeting = given, dataUpdatedAt } = useQuery(ratQueries.detail(given.id))
  // Falls back from the dedicated quorum read to the stats in the detail, then to the meeting's
  // own figures, so the quorum stage has numbers from the first render.
  const quorum = useQuery(ratQueries.quorum(given.id)).data ?? meeting.quorumStats ?? meeting
  // dataUpdatedAt goes along with the meeting so the hook can tell when a read took place.
  const { stage, show, arrivals, spotlight } = useStage(meeting, dataUpdatedAt)
  // Ticks every 1000 ms for the header clock, which also re-renders this component each second.
  // Costly work added here would run at that pace.
  const now = useNow(1000)
  // Takes the first item in progress. With none, the header shows only the meeting title.
  const running = meeting.agendas.find(({ status }) => status === 'IN_PROGRESS')
  return (
    <DialogShell label="Layar sidang" placement="right" className="w-screen max-w-none bg-canvas" onClose={onClose}>
      <header className="flex flex-wrap items-center gap-3 border-b bg-surface px-4 py-3 lg:px-8">
        <div className="min-w-0 grow basis-64">
          <h2 className="text-lg font-semibold lg:text-2xl">{meeting.title}</h2>
          {running && <p className="text-muted lg:text-xl">{agendaName(running)}</p>}
        </div>
        <p className="text-xl font-semibold tabular-nums lg:text-2xl">{formatJamZona(now)}</p>
        <TabSwitcher aria-label="Panggung" options={stages} value={stage} onChange={show} />
        <RatThemeMenu />
        <IconButton label="Tutup layar" icon={X} onClick={onClose} />
      </header>
      <div className="min-h-0 grow overflow-y-auto p-4 lg:p-8">
        {stage === 'quorum' && <RatTvQuorumStage {...{ quorum, arrivals, spotlight }} />}
        {stage === 'voting' && <RatTvVotingStage sessions={meeting.votingSessions} present={quorum.actualAttendance} />}
        {stage === 'tap' && (
          <RatTvResolutionStage
            resolutions={meeting.resolutions}
            meetingKind={meeting.kind}
            meetingLocation={meeting.location}
            meetingDate={meeting.meetingDate}
          />
        )}
      </div>
    </DialogShell>
  )
}

/**
 * Lets the operator adapt the screen to the hall without leaving it. The opener shows a sun for
 * the light theme and a moon for any other.
 */
function RatThemeMenu() {
  const { theme, setTheme } = useTheme()
  const actions = [
    { label: 'Light', icon: Sun, onClick: () => setTheme('light') },
    { label: 'Dark Default', icon: Moon, onClick: () => setTheme('dark-default') },
  ]
  return (
    <ActionMenu label="Tema" actions={actions}>
      {(opener) => <IconButton {...opener} label="Choose theme" icon={theme === 'light' ? Sun : Moon} />}
    </ActionMenu>
  )
}

/**
 * Picks just three figures so that the quorum read, the embedded stats and the meeting itself all
 * fit.
 */
type QuorumProps = {
  quorum: Pick<RatMeetingDetail, 'actualAttendance' | 'quorumTarget' | 'totalEligibleMembers'>
  arrivals: Arrival[]
  spotlight?: Arrival
}

/**
 * Shows the attendance count large enough to read from a distance, beside the first eight
 * arrivals. The order of arrivals is taken as given, so the source must put the newest first. The
 * greeting line keeps its minimum height when empty, so the layout does not jump as names come and
 * go.
 */
function RatTvQuorumStage({
  quorum: { actualAttendance, quorumTarget, totalEligibleMembers },
  arrivals,
  spotlight,
}: QuorumProps) {
  // Zero or less means the target is met: 51 - 48 gives 3 and "Kurang 3 anggota", while 51 - 53
  // gives -2 and "Kuorum Sah".
  const missing = quorumTarget - actualAttendance
  return (
    <div className="grid min-h-full grid-cols-1 gap-6 lg:grid-cols-3">
      <section className="grid card content-center justify-items-center gap-4 p-6 text-center lg:col-span-2">
        <p className="text-[clamp(4rem,12vw,11rem)] leading-none font-bold tabular-nums">{actualAttendance}</p>
        <p className="text-2xl text-muted">
          hadir dari {totalEligibleMembers} anggota • kuorum {quorumTarget}
        </p>
        <Progress aria-label="Menuju kuorum" className="h-6" value={(actualAttendance * 100) / quorumTarget} />
        <Badge variant={missing > 0 ? 'warning' : 'success'} className="px-4 py-2 text-2xl">
          {missing > 0 ? `Kurang ${missing} anggota` : 'Kuorum Sah'}
        </Badge>
        <p role="status" className="min-h-20 text-3xl font-semibold text-work-ink">
          {spotlight && `Selamat datang, ${spotlight.name}`}
        </p>
      </section>
      <section className="card p-4">
        <h3 className="text-xl font-semibold">Baru Hadir</h3>
        <ul className="divide-y">
          {arrivals.slice(0, 8).map(({ id, name, memberNo, time }) => (
            <li key={id} className="py-2">
              <p className="truncate text-xl">{name}</p>
              <p className="text-muted">
                {memberNo} • {time}
              </p>
            </li>
          ))}
        </ul>
        {!arrivals.length && <p className="mt-2 text-muted">Menunggu anggota berikutnya...</p>}
      </section>
    </div>
  )
}

/**
 * An active session wins over closed ones wherever it stands in the list. Without one, the closed
 * session nearest the end is shown: with A and B both closed, in that order, B appears. Sessions
 * in neither status are not displayed.
 */
function RatTvVotingStage({ sessions, present }: { sessions: RatVotingSession[]; present: number }) {
  // A result stays to be read after its vote has closed.
  const session =
    sessions.find(({ status }) => status === 'ACTIVE') ?? sessions.findLast(({ status }) => status === 'CLOSED')
  if (!session) return <Notice icon={Vote} title="Belum ada pemungutan suara yang dibuka." />
  // The turnout line sets the votes cast against members present, taken from the quorum figures,
  // not against all eligible members.
  return (
    <section className="mx-auto grid max-w-6xl card grid-cols-1 gap-8 p-4 lg:p-8">
      <div className="text-center">
        <VoteStatus status={session.status} />
        <h3 className="text-3xl font-bold">{session.title}</h3>
        <p className="mt-1 text-xl text-muted">
          {session.totalVotes} suara masuk dari {present} anggota hadir
        </p>
      </div>
      <VoteResults session={session} isLarge />
    </section>
  )
}
