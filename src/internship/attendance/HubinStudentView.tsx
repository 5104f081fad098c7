/*
 * Two components split the work. The outer one loads the intern's placements, settles on one and
 * then loads that placement's days. The inner one mounts only when both are there, so it never
 * handles missing data. It finds today's record by the server's date and feeds it to the presence
 * card and the journal timeline, while the whole list of days goes to the history and the
 * printout. One journal editor and one delete mutation serve the screen.
 */
import { useQuery } from '@tanstack/react-query'
import { Briefcase, CalendarOff, Printer } from 'lucide-react'
import { lazy, useState } from 'react'

import { formatTanggal } from '@/core/dates'
import { dayOf } from '@/core/records'
import { useRoleFlags } from '@/core/rights'
import { getTenantToday } from '@/core/time'
import { useServerNow } from '@/core/useNow'
import { useToday } from '@/core/useToday'
import { pklQueries } from '@/internship/placements/queries'
import { currentOf, type Penempatan, classNameOf, studentNameOf, type AbsensiPkl } from '@/internship/placements/rules'
import { AppButton } from '@/ui/controls/AppButton'
import { Select } from '@/ui/controls/Select'
import { useConfirm } from '@/ui/dialog/Confirm'
import { Notice, Reading } from '@/ui/feedback/Feedback'
import { OnDemand } from '@/ui/form/OnDemand'

import { FinalJournalCard } from './FinalJournalCard'
import { byTime, journalEntries } from './journal'
import { useJournalEditor } from './journalEditor'
import { PklAttendanceHistoryList } from './PklAttendanceHistoryList'
import { PklJournalTimelineCard } from './PklJournalTimelineCard'
import { Presence } from './Presence'
import { useJournalChange } from './writes'

/**
 * Both dialogs are fetched when first rendered, so they need a default export and have to stay
 * inside a suspending wrapper.
 */
const HubinIzinSakitModal = lazy(() => import('./HubinIzinSakitModal'))
const JournalPrint = lazy(() => import('./HubinPrintJurnalPkl'))

/** An intern's own screen: checking in and out, the journal, past days and leave. */
export default function HubinStudentView() {
  const placements = useQuery(pklQueries.mine())
  const today = useToday()
  // Holds an explicit choice only. It stays undefined until the select is used, so the default
  // below can follow the data and the date.
  const [chosenId, choose] = useState<string>()
  const all = placements.data ?? []
  // Order matters: the intern's choice, then the placement current today, then the first in the
  // list. A chosen id that has left the list falls through to the next rule, and an empty list
  // gives undefined, which leads to the notice below.
  const placement = all.find(({ id }) => id === chosenId) ?? currentOf(all, today) ?? all[0]
  // Hooks must run on every render, so this one stands above the early returns and has to accept
  // an undefined id.
  const days = useQuery(pklQueries.days(placement?.id))
  // Tests the data rather than the query's status, so a failed refetch keeps showing the
  // placements already loaded.
  if (!placements.data) return <Reading query={placements} name="Penempatan PKL" />
  if (!placement) {
    return (
      <div className="card">
        <Notice
          icon={Briefcase}
          title="Belum Ditempatkan"
          text="Presensi dan jurnal terbuka setelah Hubin menempatkan Anda di mitra industri."
        />
      </div>
    )
  }
  // The select appears only when there is more than one placement to choose from. The key on
  // Internship remounts it on a switch, so an open dialog or editor cannot carry over to another
  // placement.
  return (
    <>
      {all.length > 1 && (
        <Select
          aria-label="Tempat PKL"
          className="mb-3 max-lg:mx-gutter max-lg:mt-2 max-lg:w-auto lg:max-w-md"
          options={all.map(({ id, Mitra, tanggal_mulai }) => ({
            value: id,
            label: `${Mitra?.nama} (sejak ${formatTanggal(tanggal_mulai)})`,
          }))}
          value={placement.id}
          onChange={choose}
        />
      )}
      {days.data ? (
        <Internship key={placement.id} placement={placement} days={days.data} />
      ) : (
        <Reading query={days} name="Presensi PKL" />
      )}
    </>
  )
}

function Internship({ placement, days }: { placement: Penempatan; days: AbsensiPkl[] }) {
  const { user } = useRoleFlags()
  // One state for both dialogs, so leave and print cannot be open together.
  const [dialog, open] = useState<'leave' | 'print'>()
  const close = () => open(undefined)
  const editor = useJournalEditor()
  const change = useJournalChange()
  const confirm = useConfirm()
  // The page is left open overnight, and some phones have a wrong date.
  const date = getTenantToday(new Date(useServerNow(60_000)))
  // Undefined until the date has a record. When the date rolls over at midnight, yesterday's
  // record stops matching and the journal closes until a new one exists.
  const today = days.find(({ tanggal }) => dayOf(tanggal) === date)
  // Swapping the arguments reverses the order of byTime. The timeline reports deletions by index
  // into this sorted array, so it must be given exactly this one.
  const entries = journalEntries(today?.kegiatan).toSorted((a, b) => byTime(b, a))

  async function remove(place: number) {
    // Taken before the dialog opens. If the days are refetched and the entries move while the user
    // decides, the entry shown in the dialog is still the one sent.
    const from = entries[place]
    if (!today || !from) return
    const isAgreed = await confirm({
      title: 'Hapus catatan jurnal?',
      description: from.text,
      confirmText: 'Hapus',
      style: 'danger',
    })
    // Sends the entry itself, since its place on screen is not its place in the stored journal.
    if (isAgreed) change.mutate({ placementId: placement.id, dayId: today.id, from })
  }

  // Passing no add handler tells the timeline that today has no record yet. Leave can be requested
  // only while the placement is AKTIF, whereas printing has no such condition. The printout gets a
  // copy of the days sorted oldest first, which leaves the cached list in its own order.
  return (
    <div className="grid grid-cols-1 items-start gap-3 lg:grid-cols-2">
      <div className="grid grid-cols-1 gap-3">
        <Presence placement={placement} today={today} date={date} />
        <PklJournalTimelineCard
          parsedTimeline={entries}
          todayAbsensi={today}
          onOpenAddModal={today && (() => editor.open(placement, today))}
          onEdit={(entry) => today && editor.open(placement, today, entry)}
          handleDeleteActivity={(place) => void remove(place)}
        />
        <div className="grid grid-cols-2 gap-2 max-lg:px-gutter">
          <AppButton variant="outline" disabled={placement.status !== 'AKTIF'} onClick={() => open('leave')}>
            <CalendarOff aria-hidden /> Izin / Sakit
          </AppButton>
          <AppButton variant="outline" isLoading={dialog === 'print'} onClick={() => open('print')}>
            {dialog !== 'print' && <Printer aria-hidden />} Cetak Jurnal
          </AppButton>
        </div>
      </div>
      <div className="grid grid-cols-1 gap-3">
        <PklAttendanceHistoryList days={days} onEdit={(day, entry) => editor.open(placement, day, entry)} />
        <FinalJournalCard placement={placement} />
      </div>
      {editor.dialog}
      <OnDemand>
        {dialog === 'leave' && (
          <HubinIzinSakitModal
            siswaPklId={placement.id}
            studentName={studentNameOf(placement)}
            studentClassName={classNameOf(placement)}
            onClose={close}
          />
        )}
        {dialog === 'print' && (
          <JournalPrint
            user={user}
            studentPkl={placement}
            rawAbsensiHistory={days.toSorted((a, b) => dayOf(a.tanggal).localeCompare(dayOf(b.tanggal)))}
            onClose={close}
          />
        )}
      </OnDemand>
    </div>
  )
}
