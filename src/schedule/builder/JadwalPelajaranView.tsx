/*
 * Lets the user pick a period and a class or teacher, and shows their timetable in one of three
 * tabs: the builder, the week to read, or the printing of documents. Timetable holds the tab, the
 * choices and the open dialog, and passes the ids down. The rights decide which tabs and tools
 * appear, and a student gets no choice of class but the one found by useOwnClass. The chosen class
 * is shared by builder and week, so it survives a change of tab. Emptying a timetable goes through
 * a confirmation first.
 */
import { CalendarDays, Eraser, FileText, FileUp, Printer, Trash2 } from 'lucide-react'
import { Activity, lazy, Suspense, useMemo, useState } from 'react'
import { useNavigate } from 'react-router'

import { useKelasOptions } from '@/academic/classes/queries'
import { useRights, useRoleFlags } from '@/core/rights'
import { CetakBerkasKurikulumPage } from '@/documents/embeds'
import { AcademicFilterBar } from '@/pickers/period/AcademicFilterBar'
import { NoPeriod } from '@/pickers/period/NoPeriod'
import { useAcademicFilter } from '@/pickers/period/useAcademicFilter'
import { GuruSelect, KelasSelect } from '@/pickers/selects'
import { useMySiswaProfile } from '@/students/identity/queries'
import { useOwnCourse } from '@/students/queries'
import { classIdOf } from '@/students/rules'
import { TabSwitcher } from '@/ui/controls/Tabs'
import { ListTools } from '@/ui/data/ListTools'
import { useConfirm } from '@/ui/dialog/Confirm'
import { Notice, Reading, Spinner } from '@/ui/feedback/Feedback'
import { OnDemand } from '@/ui/form/OnDemand'
import { AcademicPageLayout } from '@/ui/frame/AcademicPageLayout'
import { Card, Toolbar } from '@/ui/frame/Page'

import { useClearJadwal } from './writes'

/**
 * Each dialog is rendered just while it is open, so its code is fetched at the first opening.
 */
const AscImportWizardModal = lazy(() => import('@/schedule/exchange/AscImportWizardModal'))
const RosterKbmPrintModal = lazy(() => import('@/schedule/exchange/RosterKbmPrintModal'))

/**
 * Whoever may manage gets the builder rendered from the start, visible or hidden; the week is
 * fetched when its tab is first shown.
 */
const JadwalBuilder = lazy(() => import('./JadwalBuilder'))
const WeeklyView = lazy(() => import('./WeeklyView'))

/**
 * The literal ids give the tab state its type, so a new tab is added here first.
 */
const tabs = [
  { id: 'builder', label: 'Susun Jadwal' },
  { id: 'grid', label: 'Mingguan' },
  { id: 'cetak', label: 'Cetak Berkas' },
] as const

const instruction = {
  title: 'Panduan Jadwal Pelajaran',
  description: 'Susun jadwal mingguan per kelas atau per guru, atau impor dari aSc TimeTables.',
  items: [
    { text: 'Tetapkan guru pengampu tiap mata pelajaran, agar sisa JP dapat dihitung.' },
    { text: 'Klik sel untuk mengisinya, atau pilih kartu pelajaran dan isi jam kosong dengan kuas.' },
    { text: 'Periksa Audit JP dan Master Guru, lalu cetak roster.' },
  ],
}

export default function JadwalPelajaranView({ hideLayout }: { hideLayout?: boolean }) {
  // A surrounding page may bring its own frame; isOnDesk then changes just the width of the tabs.
  if (hideLayout) return <Timetable isOnDesk />
  return (
    <AcademicPageLayout title="Jadwal Pelajaran" instruction={instruction} hardeningModuleKey="jadwal_pelajaran_page">
      <Timetable />
    </AcademicPageLayout>
  )
}

/**
 * Holds the state shared by the tabs, the tools and the dialogs.
 */
function Timetable({ isOnDesk }: { isOnDesk?: boolean }) {
  const navigate = useNavigate()
  const confirm = useConfirm()
  const { activeGuruId = '', isSiswa } = useRoleFlags()
  const may = useRights({ manage: 'academic.schedules.manage', seeContracts: 'academic.teaching.view' }, 'isKurikulum')
  const filter = useAcademicFilter({ enableTp: true, enableSemester: true })
  const classes = useKelasOptions()
  const clear = useClearJadwal()
  // Read once, at the first render. Those who may not manage stay on 'grid', as they get no tabs
  // to switch with.
  const [tab, setTab] = useState<(typeof tabs)[number]['id']>(may.manage ? 'builder' : 'grid')
  // Empty means that nothing was chosen yet; kelasId below then falls back to the first class.
  const [chosenKelas, setKelasId] = useState('')
  // Teachers who do not manage begin with their own timetable, managers with that of a class.
  const [guruId, setGuruId] = useState(may.manage ? '' : activeGuruId)
  // A single value, so the two dialogs cannot be open together.
  const [dialog, open] = useState<'import' | 'roster'>()

  const { tahunPelajaranId, semesterId } = filter.values
  const { isLoadingTp, isLoadingSem, isError } = filter.toolbarProps
  // Waits until both lists are read and none has failed, or the request to choose a period would
  // flash up during loading and hide an error.
  const hasNoPeriod = !semesterId && !isLoadingTp && !isLoadingSem && !isError
  // Keeps one object for as long as the two ids stay the same, so that what receives it sees a
  // change just when the period changes.
  const period = useMemo(
    () => ({ tahun_pelajaran_id: tahunPelajaranId, semester_id: semesterId }),
    [tahunPelajaranId, semesterId],
  )
  // An earlier timetable is that of its own teachers and classes.
  const isRunning = filter.activeSemester?.is_active !== false
  // While no semester is known isRunning is true, since nothing but an is_active of false turns it
  // off.
  const own = useOwnClass(filter, isRunning)
  // For a student a choice is never looked at, and an empty id means that no class was found.
  // Others get the chosen class, then the first of the list, or '' while the list is empty.
  const kelasId = isSiswa ? own.kelasId : chosenKelas || (classes.rawList[0]?.id ?? '')
  // Undefined for a class that is not in the list; the tool to empty a single class is then not
  // offered.
  const kelas = classes.rawList.find(({ id }) => id === kelasId)
  const tahun = filter.activeTpYear?.tahun ?? ''
  const semester = filter.activeSemester?.nama_semester ?? ''
  // The teacher counts in the week tab alone. Elsewhere an earlier choice would hide the tool that
  // empties the class and would be preset in the roster dialog.
  const shownGuru = tab === 'grid' ? guruId : ''

  // Here `whose` is just wording for the dialog, and kelas_id sets the reach. It is left out to
  // empty all classes, so a caller who means one class must have its id at hand.
  async function clearLessons(whose: string, kelas_id?: string) {
    const isAgreed = await confirm({
      title: `Kosongkan jadwal ${whose}?`,
      description: `Semua jam pelajaran ${whose} pada semester ${semester} ${tahun} dihapus, baik hasil impor maupun manual. Tindakan ini tidak dapat dibatalkan.`,
      confirmText: 'Kosongkan',
    })
    // Period and wording both come from the render in which the tool was clicked, so what is
    // deleted is the period that the dialog named, even if the filter has moved on meanwhile.
    if (isAgreed) clear.mutate({ ...period, kelas_id })
  }

  const mayClear = may.manage && !!semesterId
  // Both tools use one mutation, so both show as busy while either is at work.
  const clearing = { isDanger: true, isLoading: clear.isPending }
  // The builder is hidden through Activity and not unmounted, so its state outlasts a visit to
  // another tab; its effects are stopped while it is hidden. The week and the printing tab start
  // anew each time.
  return (
    <div className="grid grid-cols-1 gap-2 lg:gap-3">
      <div className="flex flex-wrap items-center gap-2 max-lg:px-gutter">
        {may.manage && (
          <TabSwitcher
            aria-label="Jadwal"
            // On a desk, which has the period itself, the tools fit beside them.
            className={isOnDesk ? 'min-w-0 max-lg:flex-1' : 'max-lg:w-full'}
            options={tabs}
            value={tab}
            onChange={setTab}
          />
        )}
        <AcademicFilterBar {...filter.toolbarProps} className="grow basis-0 lg:*:w-60" />
        {tab !== 'cetak' && (
          <ListTools
            tools={[
              may.manage && { label: 'Impor XML', icon: FileUp, onClick: () => open('import') },
              !!semesterId && !isSiswa && { label: 'Cetak Roster', icon: Printer, onClick: () => open('roster') },
              may.seeContracts && {
                label: 'Kontrak KBM',
                icon: FileText,
                onClick: () => void navigate('/kurikulum/jadwal-kontrak'),
              },
              mayClear &&
                !shownGuru &&
                kelas && {
                  ...clearing,
                  label: `Kosongkan ${kelas.nama_kelas}`,
                  icon: Eraser,
                  onClick: () => void clearLessons(`kelas ${kelas.nama_kelas}`, kelas.id),
                },
              mayClear && {
                ...clearing,
                label: 'Kosongkan Semua',
                icon: Trash2,
                onClick: () => void clearLessons('seluruh kelas'),
              },
            ]}
          />
        )}
      </div>

      {tab !== 'cetak' && hasNoPeriod && (
        <Card>
          <NoPeriod title="Pilih Tahun Pelajaran dan Semester terlebih dahulu" />
        </Card>
      )}
      <Suspense fallback={<Spinner />}>
        {may.manage && (
          <Activity mode={tab === 'builder' && !hasNoPeriod ? 'visible' : 'hidden'}>
            <JadwalBuilder period={period} kelasId={kelasId} onKelasChange={setKelasId} />
          </Activity>
        )}
        {tab === 'grid' && !hasNoPeriod && (
          <Card>
            {!isSiswa && (
              <Toolbar>
                <KelasSelect
                  placeholder="Jadwal kelas"
                  onlyActive={isRunning}
                  className="lg:w-64"
                  value={guruId ? '' : kelasId}
                  onValueChange={(id) => {
                    setKelasId(id)
                    // Without this the class would be chosen but not shown: the class picker stays
                    // empty as long as a teacher is set. The reverse needs no such step, because
                    // the class is kept and returns when the teacher is cleared.
                    setGuruId('')
                  }}
                />
                <GuruSelect
                  placeholder="Jadwal guru"
                  onlyActive={isRunning}
                  className="lg:w-80"
                  clearable
                  value={guruId}
                  onValueChange={setGuruId}
                />
              </Toolbar>
            )}
            {semesterId && (kelasId || guruId) ? (
              <WeeklyView {...{ period, isRunning, kelasId, guruId }} readOnly={!may.manage} />
            ) : own.isUnread ? (
              <Reading query={own.read} name="Kelas Anda" />
            ) : (
              <Notice
                icon={CalendarDays}
                title={isSiswa ? 'Kelas Anda belum ditetapkan' : 'Pilih periode dan kelas untuk melihat jadwalnya'}
              />
            )}
          </Card>
        )}
        {tab === 'cetak' && <CetakBerkasKurikulumPage hideHeader {...{ tahunPelajaranId, semesterId }} />}
      </Suspense>

      <OnDemand>
        {dialog === 'import' && (
          <AscImportWizardModal {...{ tahunPelajaranId, semesterId }} onClose={() => open(undefined)} />
        )}
        {dialog === 'roster' && (
          <RosterKbmPrintModal
            {...{ tahunPelajaranId, semesterId, isRunning }}
            tahunPelajaranNama={tahun}
            semesterNama={semester}
            defaultKelasId={kelasId}
            defaultGuruId={shownGuru}
            onClose={() => open(undefined)}
          />
        )}
      </OnDemand>
    </div>
  )
}

/** The class in which the signed-in student sits in the chosen semester. */
function useOwnClass(filter: ReturnType<typeof useAcademicFilter>, isRunning: boolean) {
  const { isSiswa } = useRoleFlags()
  const { siswaProfile } = useMySiswaProfile({ enabled: isSiswa })
  // The record by semester is asked for just when the semester is not the running one; in that one
  // the class in the profile will do.
  const { read, classIn } = useOwnCourse({ enabled: !isRunning })
  // A failed read counts as unread too, so that the page shows the failure and does not claim that
  // the student has no class.
  const isUnread = read.isLoading || read.isLoadingError
  // Nobody is registered yet in a semester that is still to come: within the year everybody stays in his class.
  const isPresentClass = isRunning || (filter.activeTpYear?.is_active && !isUnread)
  // The class recorded for the semester goes first. The present class stands in for a running
  // semester, or for another one of the active year once the record has been read. For a semester
  // of a past year without a record the result is '', so today's class is not passed off as that
  // of the time.
  const kelasId =
    classIn(filter.values.semesterId, false) || (isPresentClass && siswaProfile && classIdOf(siswaProfile)) || ''
  // The query goes along so that the page can show its progress or its error in place of the week.
  return { kelasId, read, isUnread }
}
