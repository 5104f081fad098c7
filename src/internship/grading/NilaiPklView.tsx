/*
 * Reads one school year's internships, turns them into sorted grade rows and shows them in tabs
 * for grading and for following the grading. The period and the status decide what is read;
 * rights, scope and class then narrow the rows in memory. One grade sheet serves both grading
 * tabs, so its edits outlive a change of tab, while corrections from the progress tab are a second
 * set. Both sets feed the warning before printing and the guard on the period.
 */
import { useQuery } from '@tanstack/react-query'
import clsx from 'clsx'
import { ChevronsDownUp, ChevronsUpDown, Printer, SlidersHorizontal } from 'lucide-react'
import { Activity, lazy, Suspense, useEffect, useMemo, useState } from 'react'

import { useJurusanOptions } from '@/academic/majors/queries'
import { useSemesterOptions } from '@/academic/periods/queries'
import { lastMonthOf } from '@/academic/periods/rules'
import { useLiveQuery } from '@/core/live'
import { naturalCompare } from '@/core/order'
import { getTenantToday } from '@/core/time'
import type { RekapPkl } from '@/internship/placements/rules'
import { hubinQueries } from '@/internship/queries'
import { useMyPengujiSidang } from '@/navigation/dashboards/queries'
import { PeriodReading, useGuardedPeriod } from '@/pickers/period/useGuardedPeriod'
import { AppButton, IconButton } from '@/ui/controls/AppButton'
import { TabSwitcher } from '@/ui/controls/Tabs'
import { Modal } from '@/ui/dialog/Modal'
import { useUnsaved } from '@/ui/dialog/Unsaved'
import { AppAlert } from '@/ui/feedback/AppAlert'
import { Badge } from '@/ui/feedback/Badge'
import { FailedRead } from '@/ui/feedback/FailedRead'
import { Reading, Spinner } from '@/ui/feedback/Feedback'
import { OnDemand } from '@/ui/form/OnDemand'

import { GradeFigures } from './GradeFigures'
import { GradeFilters, type GradeFilter } from './GradeFilters'
import { effectiveScheme, toGradeRow, weightsText, type NilaiPkl } from './rules'
import { tellUnprinted, useEditCount, useEdits, type Edits } from './state'
import { useGradeRights } from './useGradeRights'
import { useGradeSheet } from './useGradeSheet'

/**
 * Each of these is fetched when it is first drawn, so somebody who just grades does not load the
 * printing, settings or monitoring code.
 */
const CetakBerkasHubinPage = lazy(() => import('@/internship/papers/CetakBerkasHubinPage'))
const PklSkemaSettingsModal = lazy(() => import('@/internship/settings/PklSkemaSettingsModal'))
const PklDeskripsiTab = lazy(() => import('@/internship/objectives/PklDeskripsiTab'))
const PklMonitoringSidangTab = lazy(() => import('@/internship/monitoring/PklMonitoringSidangTab'))
const PklMonitoringDudiTab = lazy(() => import('@/internship/monitoring/PklMonitoringDudiTab'))
const PklNilaiIndustriTab = lazy(() => import('./PklNilaiIndustriTab'))
const PklNilaiSidangTab = lazy(() => import('./PklNilaiSidangTab'))

/**
 * The order here is the order of an overseer's tabs, since Object.keys gives them as written.
 */
const labels = {
  dudi: 'Nilai Industri',
  sidang: 'Nilai Sidang',
  progres_pkl: 'Progres Pembimbing',
  monitoring_sidang: 'Monitoring Sidang',
  deskripsi: 'Deskripsi TP',
}

type Tab = keyof typeof labels

type Props = {
  /** Shows only this supervisor's interns. */
  guruId?: string
  /** Shows only the examinations that the user holds. */
  asExaminer?: boolean
  tahunPelajaranId?: string
  /**
   * Where it is given, the period picker is left out of the filter bar.
   */
  semesterId?: string
  /** The tab to open on, where the user has it. */
  initialTab?: string | null
  hideScopeBanner?: boolean
  hideHeaderStats?: boolean
  hideCetakRapor?: boolean
  hideLocalFilters?: boolean
}

/** As in a class's register, so that a pasted column meets its students. */
const inOrder = (a: NilaiPkl, b: NilaiPkl) =>
  naturalCompare(a.nama_kelas, b.nama_kelas) || naturalCompare(a.nama_siswa, b.nama_siswa)

/** The one screen on which internships are graded and their grading is followed. */
export default function NilaiPklView({ guruId, asExaminer, initialTab, ...props }: Props) {
  const rights = useGradeRights()
  const chosenPeriod = useGuardedPeriod(props)
  const { tahun_pelajaran_id, semester_id } = chosenPeriod.ids
  // Turns an empty id into undefined, so that a period not yet chosen reads as missing and not as
  // an id.
  const period = { tahun_pelajaran_id: tahun_pelajaran_id || undefined, semester_id: semester_id || undefined }
  const [filter, setFilter] = useState<GradeFilter>({ scope: 'ALL', kelas: '', status: 'ELIGIBLE' })
  // Folding hides the filter bar alone; the filter lives here and goes on applying.
  const [isFolded, fold] = useState(false)
  const [dialog, open] = useState<'scheme' | 'print'>()

  // A view for one supervisor has the two grading tabs only, even when an overseer opens it.
  const oversees = rights.isOverseer && !guruId
  const tabs: Tab[] = asExaminer ? ['sidang'] : oversees ? (Object.keys(labels) as Tab[]) : ['dudi', 'sidang']
  // The tabs visited so far, the current one last; those in it stay mounted. From [null] on
  // "dudi", choosing "sidang" gives [null, "dudi", "sidang"]: the tab being left is added too, as
  // it may have been a mere fallback. Repeats do no harm, since drawing goes through the list of
  // tabs.
  const [opened, setOpened] = useState([initialTab])
  // An absent tab, or one that this user does not have, falls back to the first: "deskripsi" gives
  // "dudi" to a plain supervisor.
  const tab = tabs.find((id) => id === opened.at(-1)) ?? tabs[0]!
  const isGrading = tab === 'dudi' || tab === 'sidang'

  // The monitors have no status filter of their own.
  const status = isGrading ? filter.status : 'ELIGIBLE'
  // Holds both queries back until the year is known and the semesters are loaded.
  const enabled = !!tahun_pelajaran_id && !chosenPeriod.toolbarProps.isLoadingSem
  // Asks by year and status and not by semester; who is too early for the semester is sorted out
  // below by the starting date.
  const grades = hubinQueries.rekap({ tahun_pelajaran_id: period.tahun_pelajaran_id, status })
  const rekap = useLiveQuery({ ...grades, enabled })
  const settings = useQuery({ ...hubinQueries.settings(tahun_pelajaran_id), enabled })
  const scheme = useMemo(() => effectiveScheme(settings.data), [settings.data])
  const majors = useJurusanOptions().rawList
  const semester = useSemesterOptions().allRawList.find(({ id }) => id === semester_id)
  // Dates are compared as text, and "9" sorts after years such as 2026, so without a known
  // semester nobody is left out as being ahead.
  const lastMonth = (semester && lastMonthOf(semester)) || '9'
  const isRunning = semester?.is_active
  const read = useMemo(() => {
    // The next semester's are nobody's to grade in this one, unless they have begun before it is closed.
    const isAhead = ({ tanggal_mulai: start }: RekapPkl) =>
      !!start && start.slice(0, 7) > lastMonth && (!isRunning || start.slice(0, 10) > getTenantToday())
    // With a last month of 2026-12, a start on 2027-01-11 is left out of a semester that is no
    // longer active. While that semester is still active, the row comes in on 2027-01-11 itself. A
    // row without a starting date stays.
    return (rekap.data ?? [])
      .filter((one) => !isAhead(one))
      .map((one) => toGradeRow(one, majors))
      .toSorted(inOrder)
  }, [rekap.data, lastMonth, isRunning, majors])

  // The narrower views come first: an examiner's, then one supervisor's. Otherwise a grading tab
  // follows what the user may see, the examination tab adds those the user examines, and the
  // monitors take the overseen rows.
  function isInScope(row: NilaiPkl) {
    if (asExaminer) return rights.examines(row)
    if (guruId) return row.pembimbing_id === guruId
    return isGrading ? rights.sees(row) || (tab === 'sidang' && rights.examines(row)) : rights.oversees(row)
  }
  const all = read.filter(isInScope)
  // Starts from everything read and not from the rows in scope, so a head of a major also finds
  // interns from other majors here.
  const inScope = filter.scope === 'MY_GUIDANCE' ? read.filter(rights.supervises) : all
  // The rows to draw are narrowed by scope and class, but the full set goes along, so a student
  // filtered out of sight is still known to the sheet. The sheet counts as read only once the
  // scheme is there too, while loading looks at the grades alone.
  const sheet = useGradeSheet({
    rows: inScope.filter(({ kelas_id }) => !filter.kelas || kelas_id === filter.kelas),
    all,
    status,
    grades,
    period,
    scheme,
    rights,
    isRead: !!rekap.data && !!settings.data,
    isLoading: !rekap.data,
  })

  // Apart from the sheet's own edits, so whatever guards unsaved work has to be given both.
  const corrections = useEdits(period)

  const warnBeforePrint = () => tellUnprinted(sheet.edits, corrections)
  // The monitors get all overseen rows, whatever scope or class is chosen for grading.
  const overseen = {
    rows: read.filter(rights.oversees),
    grades,
    period,
    names: chosenPeriod.names,
    major: rights.major,
    onPrint: warnBeforePrint,
  }
  // Creating these elements mounts nothing. A tab's code is loaded and its state begins only when
  // it is placed in the tree below.
  const content = {
    dudi: <PklNilaiIndustriTab sheet={sheet} />,
    sidang: <PklNilaiSidangTab sheet={sheet} tahunPelajaran={chosenPeriod.names.tahun_pelajaran} />,
    progres_pkl: <PklMonitoringDudiTab {...overseen} edits={corrections} />,
    monitoring_sidang: <PklMonitoringSidangTab {...overseen} showsPlotting={rights.managesAll} />,
    deskripsi: <PklDeskripsiTab {...overseen} />,
  }
  // The description tab shares the bar for its period; it gets no rows there, which leaves out
  // classes and statuses.
  const hasFilters = !props.hideLocalFilters && (isGrading || tab === 'deskripsi')
  // A grading tab whose first read is under way gives false and stays visible, showing its own
  // loading state. A failed first read, or another tab without data, shows the notice and hides
  // the tabs. Once there is data, a failed refresh hides nothing.
  const waiting = !enabled ? (
    <PeriodReading period={chosenPeriod} />
  ) : (
    !rekap.data && (rekap.isError || !isGrading) && <Reading query={rekap} name="Nilai PKL" />
  )

  return (
    <div className="grid grid-cols-1 gap-3">
      <GuardTyping sheets={[sheet.edits, corrections]} onUnsaved={chosenPeriod.setUnsaved} />
      {!props.hideHeaderStats && isGrading && rekap.data && <GradeFigures rows={sheet.rows} kind={tab} />}
      <div className="flex flex-wrap items-center gap-2 max-lg:px-gutter">
        {tabs.length > 1 && (
          <TabSwitcher
            aria-label="Penilaian PKL"
            className={tabs.length > 2 ? 'max-lg:basis-full' : 'max-lg:w-0 max-lg:grow'}
            options={tabs.map((id) => ({ id, label: labels[id] }))}
            activeTab={tab}
            onChange={(id) => setOpened([...opened.filter((other) => other !== id), tab, id])}
          />
        )}
        <div className="ml-auto flex flex-wrap items-center justify-end gap-2">
          {!props.hideCetakRapor && oversees && !asExaminer && (
            <AppButton
              variant="outline"
              size="sm"
              onClick={() => {
                // The dialog opens whatever the warning finds; it informs and does not ask.
                warnBeforePrint()
                open('print')
              }}
            >
              <Printer aria-hidden /> Cetak Rapor PKL
            </AppButton>
          )}
          {settings.data && (
            <AppButton variant="outline" size="sm" onClick={() => open('scheme')}>
              <SlidersHorizontal aria-hidden />
              {/* Beside the tabs and the folding button a phone has no room for it. */}
              <span className={clsx(tabs.length === 2 && hasFilters && 'max-sm:sr-only')}>
                {rights.managesAll ? 'Bobot' : 'Info'}
              </span>{' '}
              <Badge className="max-sm:hidden">{weightsText(scheme)}</Badge>
            </AppButton>
          )}
          {hasFilters && isGrading && (
            <IconButton
              small
              icon={isFolded ? ChevronsUpDown : ChevronsDownUp}
              label={isFolded ? 'Buka Filter' : 'Lipat Filter'}
              title={isFolded ? 'Buka Filter Penilaian' : 'Lipat Filter (Maksimalkan Lembar Kerja)'}
              onClick={() => fold(!isFolded)}
            />
          )}
        </div>
      </div>
      {hasFilters && !(isFolded && isGrading) && (
        <GradeFilters
          filter={filter}
          onChange={(change) => setFilter({ ...filter, ...change })}
          period={props.semesterId ? undefined : chosenPeriod.toolbarProps}
          counts={{
            mine: rights.seesOthers && !asExaminer ? read.filter(rights.supervises).length : 0,
            all: all.length,
          }}
          isKaprog={rights.isHead}
          rows={isGrading ? inScope : undefined}
          isLoading={sheet.isLoading}
        />
      )}
      {!props.hideScopeBanner && !rights.seesAll && (
        <p className="text-sm text-muted max-lg:px-gutter">
          {asExaminer
            ? 'Menampilkan siswa yang Anda uji pada periode ini.'
            : `Menampilkan siswa ${rights.major?.nama ? `jurusan ${rights.major.nama} dan siswa ` : ''}yang Anda bimbing atau uji.`}
        </p>
      )}
      {asExaminer && rekap.data && !all.length && status === 'ELIGIBLE' && <OtherPeriodAlert />}
      <FailedRead query={settings} name="Skema penilaian" />
      {rekap.data && <FailedRead query={rekap} name="Nilai terbaru" />}
      {waiting}
      {tabs
        .filter((id) => id === tab || opened.includes(id))
        .map((id) => (
          <Activity key={id} mode={id === tab && !waiting ? 'visible' : 'hidden'}>
            <Suspense fallback={<Spinner />}>{content[id]}</Suspense>
          </Activity>
        ))}
      <OnDemand>
        {dialog === 'scheme' && settings.data && (
          <PklSkemaSettingsModal
            year={{ ...settings.data, tahun_pelajaran_id, tahun_ajaran: chosenPeriod.names.tahun_pelajaran }}
            readOnly={!rights.managesAll}
            onClose={() => open(undefined)}
          />
        )}
        {dialog === 'print' && (
          <Modal title="Cetak Rapor PKL" size="6xl" onClose={() => open(undefined)}>
            <CetakBerkasHubinPage hideLayout defaultPrintType="pkl_rapor" yearId={tahun_pelajaran_id} />
          </Modal>
        )}
      </OnDemand>
    </div>
  )
}

/** The menu counts all who await their examination, and some have it only after the summer. */
function OtherPeriodAlert() {
  const { pengujiSidangUnexaminedCount: waiting } = useMyPengujiSidang()
  // Covers both a count not yet known and a count of zero.
  if (!waiting) return null
  return (
    <AppAlert size="sm">{waiting} siswa menunggu ujian Anda pada periode lain. Pilih periode itu di atas.</AppAlert>
  )
}

/** Stands apart, so that the first key does not draw the whole screen again. */
function GuardTyping({ sheets, onUnsaved }: { sheets: [Edits, Edits]; onUnsaved: (isUnsaved: boolean) => void }) {
  // The pair has a fixed order, typed grades first and corrections second, and the flags below
  // depend on it.
  const [typed, corrected] = [useEditCount(sheets[0]) > 0, useEditCount(sheets[1]) > 0]
  // Only the typed grades are registered here; corrections count for the guard on the period
  // alone.
  useUnsaved(typed)
  // Runs when a flag turns and not at each key: going from one edit to two reports nothing new.
  useEffect(() => onUnsaved(typed || corrected), [typed, corrected, onUnsaved])
  return null
}
