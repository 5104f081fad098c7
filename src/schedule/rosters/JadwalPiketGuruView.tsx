/*
 * Shows the duty teachers of one weekday at a time and lets those with the edit right assign,
 * change or remove them. One query loads the whole semester's roster, and the tabs, their counts,
 * the table and the print dialog are all cut from that list. The active day links the parts: it
 * picks the rows, names the day in the delete question and is the day on which the assignment
 * dialogs start. Dialogs share one state, so opening one replaces another.
 */
import { BellRing, Printer, Users } from 'lucide-react'
import { lazy, Suspense, useState } from 'react'

import { weekdayOf } from '@/academic/calendar/rules'
import { semesterName } from '@/academic/periods/rules'
import { DAY_OPTIONS, getDayLabel, type WeekdayCode } from '@/core/dates'
import { useLiveQuery } from '@/core/live'
import { useRights } from '@/core/rights'
import { useAuthStore } from '@/core/session'
import { getTenantToday } from '@/core/time'
import { AcademicFilterBar } from '@/pickers/period/AcademicFilterBar'
import { useAcademicFilter } from '@/pickers/period/useAcademicFilter'
import { useLessonHours } from '@/schedule/queries'
import { PiketNotifModal } from '@/student-affairs/duty-roster/embeds'
import { piketGuruQueries } from '@/student-affairs/duty-roster/queries'
import type { JadwalPiket } from '@/student-affairs/duty-roster/rules'
import { useGuruOptions } from '@/teachers/queries'
import { isAtWork } from '@/teachers/rules'
import { TabSwitcher } from '@/ui/controls/Tabs'
import { AddButton } from '@/ui/data/AddButton'
import { ListTools } from '@/ui/data/ListTools'
import { useRowAction } from '@/ui/dialog/useRowAction'
import { Reading, Spinner } from '@/ui/feedback/Feedback'
import { OnDemand } from '@/ui/form/OnDemand'
import { AcademicPageLayout } from '@/ui/frame/AcademicPageLayout'
import { Card, Toolbar } from '@/ui/frame/Page'

import { dutySlot } from './duty'
import { PeriodNeeded } from './PeriodNeeded'
import { useDeleteDuty } from './writes'

/**
 * The table is loaded lazily like the dialogs, but has its own Suspense boundary further down, so
 * the toolbar and tabs stay visible while its code arrives.
 */
const BulkAssignModal = lazy(() => import('@/schedule/activities/BulkAssignModal'))
const PiketTableView = lazy(() => import('./PiketTableView'))
const SingleAssignModal = lazy(() => import('./SingleAssignModal'))
const CetakJadwalPiketModal = lazy(() => import('./CetakJadwalPiketModal'))

/**
 * The tab to start on is today's weekday. On a Sunday it is Monday instead, since the Sunday tab
 * is normally hidden.
 */
function firstDay(): WeekdayCode {
  const today = weekdayOf(getTenantToday())
  return today === 'MINGGU' ? 'SENIN' : today
}

/** Which teachers are on duty on each weekday of a semester. */
export default function JadwalPiketGuruView() {
  const may = useRights({ edit: 'curriculum.manage' }, 'isKurikulum', 'isKesiswaan')
  // Undefined when nobody is signed in or the user has no teacher profile; the table then has no
  // row to mark as the user's own.
  const currentGuruId = useAuthStore(({ user }) => user?.guru_profile?.id)
  const filter = useAcademicFilter({ enableTp: true, enableSemester: true })
  const { tahunPelajaranId, semesterId } = filter.values
  // Held back until a semester is chosen. Until then roster.data is undefined, which the page
  // treats differently from an empty roster.
  const roster = useLiveQuery({
    ...piketGuruQueries.list({ tahun_pelajaran_id: tahunPelajaranId, semester_id: semesterId }),
    enabled: !!semesterId,
  })
  const { data: hours } = useLessonHours()
  // Asks for inactive teachers too, because the next step has to find those who left. Only editors
  // trigger this request. The bulk dialog filters the same list down to people still at work.
  const teachers = useGuruOptions({ enabled: may.edit, onlyActive: false }).rawList
  // A turn stays with whoever has left until somebody else is given it.
  const left = filter.activeSemester?.is_active ? teachers.filter((guru) => !isAtWork(guru)) : []
  // Stays undefined until a tab is clicked or the single dialog reports a day on success.
  // Meanwhile the active day follows firstDay on every render instead of being frozen at the first
  // one.
  const [chosenHari, setActiveHari] = useState<WeekdayCode>()
  const activeHari = chosenHari ?? firstDay()
  // An object opens the single form, blank for {} and filled for { entry }; a string opens the
  // dialog of that name.
  const [dialog, open] = useState<'bulk' | 'reminders' | 'print' | { entry?: JadwalPiket }>()
  const close = () => open(undefined)

  // Falls back to an empty list so that filtering works while loading. Where the difference
  // matters, roster.data itself is tested: the counts show '-' rather than 0, and printing isn't
  // offered yet.
  const entries = roster.data ?? []
  // The stored day is upper-cased before comparing, as the tab ids are in capitals: 'Senin'
  // matches 'SENIN'.
  const onDay = (day: string) => entries.filter(({ hari }) => hari.toUpperCase() === day)
  // Sunday gets a tab only if it has entries or is the active day. The second condition matters
  // after deleting the last Sunday entry: without it the selected tab would vanish while its day
  // was still shown.
  const days = DAY_OPTIONS.filter(({ id }) => id !== 'MINGGU' || id === activeHari || onDay(id).length).map(
    ({ id, label }) => ({
      id,
      label,
      badge: <span className="ml-1.5 text-xs font-normal">{roster.data ? onDay(id).length : '-'}</span>,
    }),
  )
  // Only the id is passed in, and the name is looked up in the loaded entries, with a neutral
  // wording if it isn't found. Naming the active day is right because the table offers only that
  // day's rows for deletion.
  const remove = useRowAction(useDeleteDuty(), ({ id }: { id: string }) => ({
    title: 'Hapus Penugasan Piket?',
    description: `${entries.find((entry) => entry.id === id)?.Guru?.nama_guru || 'Guru ini'} tidak lagi bertugas piket pada hari ${getDayLabel(activeHari)}.`,
    confirmText: 'Ya, Hapus',
    style: 'danger',
  }))
  // Props common to the single and the bulk dialog, so both work on the same period, day and
  // lesson hours.
  const assigning = {
    activeHari,
    selectedTpId: tahunPelajaranId,
    selectedSemId: semesterId,
    // A dialog may ask about another day than the open tab. Without a day the active one is used,
    // and hours may still be undefined while loading.
    getSlotStartTime: (slot: number, day: string = activeHari) => dutySlot(hours, day, slot).start,
    getSlotEndTime: (slot: number, day: string = activeHari) => dutySlot(hours, day, slot).end,
    onClose: close,
  }

  return (
    <AcademicPageLayout title="Jadwal Piket Guru">
      <AcademicFilterBar variant="plain" {...filter.toolbarProps} />
      <Card>
        <PeriodNeeded filter={filter}>
          <Toolbar
            action={
              <>
                <ListTools
                  tools={[
                    may.edit && { label: 'Penugasan Massal', icon: Users, onClick: () => open('bulk') },
                    roster.data && {
                      label: 'Cetak Jadwal',
                      caption: 'Cetak',
                      icon: Printer,
                      // Prints the whole week, not just the day on screen: the dialog receives all
                      // entries.
                      onClick: () => open('print'),
                    },
                    may.edit && { label: 'Pengingat WA', icon: BellRing, onClick: () => open('reminders') },
                  ]}
                />
                {may.edit && <AddButton name="Guru Piket" onClick={() => open({})} />}
              </>
            }
          >
            <TabSwitcher aria-label="Hari" options={days} activeTab={activeHari} onChange={setActiveHari} />
          </Toolbar>
          {roster.data ? (
            <Suspense fallback={<Spinner />}>
              <PiketTableView
                schedules={onDay(activeHari)}
                currentGuruId={currentGuruId}
                leftIds={left.map(({ id }) => id)}
                isKurikulumAdmin={may.edit}
                onEdit={(entry) => open({ entry })}
                onDelete={(id) => remove.run({ id })}
              />
            </Suspense>
          ) : (
            <Reading query={roster} name="Jadwal piket" />
          )}
        </PeriodNeeded>
      </Card>
      <OnDemand>
        {typeof dialog === 'object' && (
          <SingleAssignModal {...assigning} editingItem={dialog.entry} onSuccess={setActiveHari} />
        )}
        {dialog === 'bulk' && <BulkAssignModal {...assigning} guruList={teachers.filter(isAtWork)} />}
        {dialog === 'reminders' && <PiketNotifModal onClose={close} />}
        {dialog === 'print' && (
          <CetakJadwalPiketModal
            schedules={entries}
            tahunPelajaranNama={filter.selectedTahunPelajaranNama}
            semesterNama={filter.activeSemester && semesterName(filter.activeSemester)}
            onClose={close}
          />
        )}
      </OnDemand>
    </AcademicPageLayout>
  )
}
