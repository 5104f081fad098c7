/*
 * Switches between two kinds of meetings and, for the socialisation meeting, shows the current
 * session with its figures, participants and dialogs. The session comes from one query, which
 * feeds header, figures, list and dialogs alike, so they agree with each other after each refresh.
 * Header and buttons only name the dialog they want; this component keeps that name and renders
 * the dialog.
 */
import { Megaphone } from 'lucide-react'
import { lazy, Suspense, useState } from 'react'

import { useLiveQuery } from '@/core/live'
import { RapatManagementView } from '@/office/embeds'
import { AppButton } from '@/ui/controls/AppButton'
import { TabSwitcher } from '@/ui/controls/Tabs'
import { Notice, Reading, Spinner } from '@/ui/feedback/Feedback'
import { OnDemand } from '@/ui/form/OnDemand'
import { Card } from '@/ui/frame/Page'

import { AttendeeList } from './AttendeeList'
import { sosialisasiQueries } from './queries'
import { SessionFigures, SessionHeader, type SessionDialog } from './SessionHeader'

/**
 * The dialogs are loaded lazily, so their code is fetched only when one of them is first rendered.
 */
const CommitteeScanner = lazy(() => import('./CommitteeScanner'))
const NewSessionForm = lazy(() => import('./NewSessionForm'))
const SessionForm = lazy(() => import('./SessionForm'))
const SosialisasiBeritaAcaraModal = lazy(() => import('./SosialisasiBeritaAcaraModal'))
const SosialisasiQrSheetModal = lazy(() => import('./SosialisasiQrSheetModal'))

/**
 * The constant assertion keeps the ids as literal types, from which the type of the view state
 * below is derived.
 */
const views = [
  { id: 'sosialisasi', label: 'Rapat Sosialisasi' },
  { id: 'rapat', label: 'Rapat Sekolah' },
] as const

/** The committee's desk: the current socialisation meeting, and beside it the school's other meetings. */
export default function RapatSosialisasiPanel() {
  // Only the chosen view is mounted. Changing the tab thus also drops an open dialog of the
  // current meeting.
  const [view, setView] = useState<(typeof views)[number]['id']>('sosialisasi')
  return (
    <div className="grid grid-cols-1 gap-2 lg:gap-4">
      <TabSwitcher
        aria-label="Jenis rapat"
        className="max-lg:mx-gutter max-lg:mt-2"
        options={views}
        activeTab={view}
        onChange={setView}
      />
      <Suspense fallback={<Spinner />}>{view === 'rapat' ? <RapatManagementView /> : <CurrentMeeting />}</Suspense>
    </div>
  )
}

function CurrentMeeting() {
  // The interval is worked out from the data last read: 10 seconds while the status is AKTIF,
  // otherwise false, which stops the polling. Without it, people confirming on their own phones
  // would not show up here by themselves.
  const query = useLiveQuery({
    ...sosialisasiQueries.active(),
    // Those who confirm on the public page are not announced.
    refetchInterval: ({ state }) => state.data?.status === 'AKTIF' && 10_000,
  })
  // A single value for all dialogs, so that two can never be open at once; undefined means none.
  const [dialog, open] = useState<SessionDialog>()
  const session = query.data
  const closing = { onClose: () => open(undefined) }
  // Undefined means that nothing has been read yet. Null is an answer too, namely that there is no
  // session, and leads to the offer to create one.
  if (session === undefined) return <Reading query={query} name="Sesi rapat" />
  return (
    <>
      {session ? (
        <>
          <SessionHeader
            session={session}
            isReading={query.isFetching}
            onRead={() => void query.refetch()}
            onOpen={open}
          />
          <SessionFigures session={session} />
          <AttendeeList session={session} />
        </>
      ) : (
        <Card>
          <Notice icon={Megaphone} title="Belum ada sesi rapat sosialisasi">
            <AppButton onClick={() => open('new')}>Buat Sesi Baru</AppButton>
          </Notice>
        </Card>
      )}
      <OnDemand>
        {dialog === 'new' && <NewSessionForm replaces={!!session} onClose={closing.onClose} />}
        {dialog === 'edit' && session && <SessionForm session={session} onClose={closing.onClose} />}
        {dialog === 'scanner' && session && <CommitteeScanner session={session} onClose={closing.onClose} />}
        {dialog === 'qr' && <SosialisasiQrSheetModal session={session} {...closing} />}
        {dialog === 'minutes' && <SosialisasiBeritaAcaraModal session={session} {...closing} />}
      </OnDemand>
    </>
  )
}
