/*
 * Chooses what a visitor sees of the members' meetings: the board's room or a member's portal, and
 * a banner for those who are not members. The page component works out the rights, `Meetings`
 * settles on one meeting, and `Meeting` loads it, listens for its events and picks the view.
 * Rights are computed at the top and passed down as `Role`. Until membership is known no banner
 * shows, while the board's view does not wait for it.
 */
import { useQuery } from '@tanstack/react-query'
import { Plus, Vote } from 'lucide-react'
import { lazy, Suspense, useState } from 'react'

import NonMemberBanner from '@/cooperative/members/NonMemberBanner'
import { memberQueries } from '@/cooperative/members/queries'
import { isActiveMember } from '@/cooperative/members/rules'
import { useRoleFlags } from '@/core/rights'
import { formatTanggalJamZona } from '@/core/zoned'
import { AppButton } from '@/ui/controls/AppButton'
import { Select } from '@/ui/controls/Select'
import { FailedRead } from '@/ui/feedback/FailedRead'
import { Notice, Reading, Spinner } from '@/ui/feedback/Feedback'
import { OnDemand } from '@/ui/form/OnDemand'
import { AcademicPageLayout } from '@/ui/frame/AcademicPageLayout'
import { Card } from '@/ui/frame/Page'

import { ratQueries, useMeetingEvents } from './queries'
import { isCheckInOpen, meetingStatusLabel } from './rules'

/**
 * These three load on first render, so a viewer need not fetch the view meant for the other role.
 */
const CreateMeetingModal = lazy(() => import('./CreateMeetingModal'))
const MeetingRoom = lazy(() => import('./MeetingRoom'))
const RatMemberPortal = lazy(() => import('./RatMemberPortal'))

/**
 * `own` forces the member's view even for an administrator, and drops the page frame unless
 * `hideLayout` says otherwise.
 */
export default function RatMeetingPage({ own = false, hideLayout = own }: { own?: boolean; hideLayout?: boolean }) {
  const { can, isAdmin, isExternalMember } = useRoleFlags()
  const me = useQuery(memberQueries.me())
  const canManage = !own && (isAdmin || can('cooperative.rat.manage'))
  // Members from outside hold the right to view, too.
  const isBoard = canManage || (!own && !isExternalMember && can('cooperative.rat.view'))
  // False while membership is still loading, so the banner also waits for `me.data` to leave
  // undefined; a null answer counts as not a member.
  const isMember = !!me.data && isActiveMember(me.data)
  const page = (
    <div className="grid grid-cols-1 gap-3">
      {isBoard ? (
        <FailedRead query={me} name="Keanggotaan Anda" />
      ) : (
        me.data === undefined && <Reading query={me} name="Keanggotaan" />
      )}
      {(isBoard || isMember) && <Meetings {...{ isBoard, canManage, isMember }} />}
      <Suspense>{me.data !== undefined && !isMember && <NonMemberBanner />}</Suspense>
    </div>
  )
  if (hideLayout) return page
  return (
    <AcademicPageLayout title="Sidang RAT & Voting" hardeningModuleKey="coop_rat">
      {page}
    </AcademicPageLayout>
  )
}

type Role = { isBoard: boolean; canManage: boolean; isMember: boolean }

function Meetings(role: Role) {
  // Nothing announces a first meeting to a page that shows none yet.
  const list = useQuery({ ...ratQueries.list(), staleTime: 0 })
  // Undefined until the first list arrives; then the render itself stores the shown id. The
  // comparison before that call is what keeps it from rendering forever.
  const [chosenId, choose] = useState<string>()
  const [isCreating, setCreating] = useState(false)
  if (!list.data) return <Reading query={list} name="Daftar rapat" />
  // The pick goes by the stored id, then the first meeting open for check-in, then the first in
  // the list. With A closed, B open and nothing stored, B is shown.
  const meetings = list.data
  const shown =
    meetings.find(({ id }) => id === chosenId) ?? meetings.find(({ status }) => isCheckInOpen(status)) ?? meetings[0]
  // Once shown it stays, also when it is closed and another one runs.
  if (shown && shown.id !== chosenId) choose(shown.id)
  // Held in a constant because it goes either into the header or into the empty notice; for those
  // who may not manage it is false and draws nothing.
  const create = role.canManage && (
    <AppButton variant={shown ? 'outline' : 'primary'} onClick={() => setCreating(true)}>
      <Plus aria-hidden /> Rapat Baru
    </AppButton>
  )
  return (
    <>
      {shown ? (
        <>
          <header className="flex flex-wrap items-center gap-2 max-lg:px-gutter max-lg:pt-3">
            <div className="min-w-0 grow basis-64">
              <h2 className="text-lg font-semibold wrap-break-word">{shown.title}</h2>
              <p className="text-sm text-muted">
                {formatTanggalJamZona(shown.meetingDate)} • {shown.location}
              </p>
            </div>
            {meetings.length > 1 && (
              <div className="w-full sm:w-72">
                <Select
                  aria-label="Pilih rapat"
                  value={shown.id}
                  onChange={choose}
                  options={meetings.map(({ id, title, status }) => ({
                    value: id,
                    label: `${title} (${meetingStatusLabel(status)})`,
                  }))}
                />
              </div>
            )}
            {create}
          </header>
          <Meeting key={shown.id} id={shown.id} {...role} />
        </>
      ) : (
        <Card>
          <Notice
            icon={Vote}
            title="Belum ada rapat anggota"
            text="Rapat yang dijadwalkan pengurus akan tampil di sini."
          >
            {create}
          </Notice>
        </Card>
      )}
      <OnDemand>{isCreating && <CreateMeetingModal onClose={() => setCreating(false)} onCreated={choose} />}</OnDemand>
    </>
  )
}

/**
 * Mounted with the meeting's id as key, so switching meetings starts it and the views below it
 * afresh.
 */
function Meeting({ id, isBoard, canManage, isMember }: Role & { id: string }) {
  const detail = useQuery(ratQueries.detail(id))
  const quorum = useQuery(ratQueries.quorum(id))
  // Hundreds of phones hear every ballot.
  useMeetingEvents(id, { shortestPause: isBoard ? 500 : 2000 })
  if (!detail.data) return <Reading query={detail} name="Rapat" />
  // The separate quorum query wins once it has answered; until then the figures that came with the
  // detail fill in.
  const meeting = { ...detail.data, quorumStats: quorum.data ?? detail.data.quorumStats }
  return (
    <Suspense fallback={<Spinner />}>
      <FailedRead query={detail.isError ? detail : quorum} name="Perkembangan sidang" />
      {isBoard ? <MeetingRoom {...{ meeting, canManage, isMember }} /> : <RatMemberPortal meeting={meeting} />}
    </Suspense>
  )
}
