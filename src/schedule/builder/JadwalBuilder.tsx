/*
 * Reads a period's lessons, assignments and bells, derives the grid's cells and the lesson-hour
 * audit from them, and lays out the toolbar, the grid or matrix and the dialogs. The class belongs
 * to the parent and the rest of the view is local state; they are joined for reading and split
 * again when changed. `useBuilderActions` gets the joined view with the cells and returns the
 * grid's handlers along with the props of an open editor or clash dialog. Leftover cards and audit
 * rows lead back into the grid by loading the brush with their class, teacher and subject.
 */
import { useQuery } from '@tanstack/react-query'
import { CalendarDays } from 'lucide-react'
import { useMemo, useState } from 'react'

import { useUnifiedScheduleData } from '@/schedule/habituation/queries'
import { guruMapelQueries } from '@/teachers/assignments/queries'
import { Notice, Reading } from '@/ui/feedback/Feedback'

import { AuditJpPanel } from './AuditJpPanel'
import { BuilderToolbar, type BuilderView } from './BuilderToolbar'
import { JadwalBentrokModal } from './JadwalBentrokModal'
import { JadwalBuilderGrid } from './JadwalBuilderGrid'
import { JadwalGuruMatrix } from './JadwalGuruMatrix'
import { JadwalSlotEditor } from './JadwalSlotEditor'
import { KartuBelumPlotPanel } from './KartuBelumPlotPanel'
import { useSchoolWeek } from './queries'
import {
  auditJpAllocation,
  builderCells,
  EMPTY_JP_AUDIT,
  othersTeaching,
  slotsFor,
  type JpAuditItem,
  type Period,
} from './rules'
import { useBuilderActions } from './useBuilderActions'
import { useLessonChoices } from './useLessonChoices'

type Props = {
  period: Period
  /** The class is the page's, so that its other views and prints follow. */
  kelasId: string
  onKelasChange: (kelasId: string) => void
  onChange?: () => void
}

/**
 * Leaves out `kelasId`, because a copy kept in state could drift from the page's class.
 */
const firstView: Omit<BuilderView, 'kelasId'> = {
  viewMode: 'KELAS',
  toolMode: 'EDIT',
  guruId: '',
  mapelId: '',
  colorByMode: 'MAPEL',
  gridOrientation: 'VERTICAL_HARI',
  masterGridHari: 'SENIN',
}

/** The curriculum office's editor of a semester's week. */
export default function JadwalBuilder({ period, kelasId, onKelasChange, onChange }: Props) {
  const { tahun_pelajaran_id: tahunPelajaranId, semester_id: semesterId } = period
  const { allJadwal, kbmList: rows, query } = useUnifiedScheduleData({ tahunPelajaranId, semesterId })
  // Not read until the semester is known.
  const assignments = useQuery({ ...guruMapelQueries.taught(period), enabled: !!semesterId })
  const week = useSchoolWeek()
  const { opensDay } = week
  const choices = useLessonChoices()
  const [ownView, setView] = useState(firstView)
  const [isAuditOpen, setAuditOpen] = useState(false)

  // The page's class is laid over the local state on each render, so a change made elsewhere on
  // the page shows here at once.
  const view = { ...ownView, kelasId }
  const { viewMode, guruId, colorByMode } = ownView
  // Sends a class to the page and keeps the other fields here. An empty class id is dropped, so
  // the page's class can be replaced from here but not cleared.
  function changeView({ kelasId: nextKelas, ...next }: Partial<BuilderView>) {
    if (nextKelas) onKelasChange(nextKelas)
    // Merges into the latest state rather than the rendered one, so two calls within one handler
    // both take effect.
    setView((now) => ({ ...now, ...next }))
  }

  const isTeacher = viewMode === 'GURU'
  // The test is for the presence of the `is_pembiasaan` key, not its value: rows that carry it are
  // kept only if `opensDay` accepts them, and rows without it are kept as they are. The cells then
  // follow one teacher in a teacher's week and one class otherwise.
  const cells = useMemo(
    () =>
      builderCells(
        allJadwal.filter((row) => !('is_pembiasaan' in row) || opensDay(row)),
        isTeacher ? { guruId } : { kelasId },
      ),
    [allJadwal, opensDay, isTeacher, guruId, kelasId],
  )
  const slots = useMemo(() => slotsFor(rows, week.lastBell), [rows, week.lastBell])
  const listed = choices.guru.rawList
  const others = useMemo(() => othersTeaching(rows, listed), [rows, listed])
  // The matrix needs both lists as one, while the toolbar gets them apart and decides by view
  // whether to offer the second.
  const teachers = useMemo(() => [...listed, ...others], [listed, others])
  const subjects = choices.mapel.rawList
  // Stays undefined until both the assignments and the lessons have been read. Counted against
  // lessons not yet read, hours that are already placed would look as if they were still to be
  // placed. `targets` maps a subject's id to its weekly hours.
  const audit = useMemo(() => {
    const targets = Object.fromEntries(subjects.map(({ id, jp_per_minggu }) => [id, jp_per_minggu]))
    return assignments.data && query.data ? auditJpAllocation(assignments.data, rows, targets) : undefined
  }, [assignments.data, query.data, rows, subjects])
  const actions = useBuilderActions({ period, view, changeView, rows, cells, week, choices, onChange })

  // Leaves `viewMode` alone, so clicking a card keeps the week that is open; the audit panel
  // changes it separately.
  const takeBrush = (item: JpAuditItem) =>
    changeView({ toolMode: 'PAINT', kelasId: item.kelasId, guruId: item.guruId, mapelId: item.mapelId })
  // The audit covers the whole period; only the items of the teacher or class on screen feed the
  // cards below.
  const own = (audit ?? EMPTY_JP_AUDIT).items.filter((item) =>
    isTeacher ? item.guruId === guruId : item.kelasId === kelasId,
  )
  const names = choices.namesOf(kelasId, '', guruId)

  // Without the lessons or the bells, a click would write over what is there, or with wrong times.
  const failed = (query.isError && !query.data && query) || (!week.isKnown && week.query.isError && week.query)
  // Without known bells the grid is still loading, even if the lessons are already there.
  const isLoading = query.isLoading || !week.isKnown

  function content() {
    // A failed read of the lessons counts only when no data is held, so a refresh that fails
    // leaves the grid on screen.
    if (failed) return <Reading query={failed} name="Jadwal" />
    if (viewMode === 'MASTER') {
      if (choices.guru.isError)
        return <Reading query={{ ...choices.guru, error: null, isFetching: false }} name="Guru" />
      // The matrix also waits for the teachers, since its lines come from their list.
      if (isLoading || choices.guru.isLoading) return <Reading query={query} name="Jadwal" />
      const { masterGridHari } = view
      return <JadwalGuruMatrix guruList={teachers} allJadwal={rows} {...{ masterGridHari, slots, colorByMode }} />
    }
    // While the classes are still loading no notice is shown; the code goes on to the grid, which
    // then shows its spinner. A teacher's week has no such grace and asks for a teacher straight
    // away.
    if (!(isTeacher ? guruId : kelasId || choices.kelas.isLoading)) {
      return <Notice icon={CalendarDays} title={`Pilih ${isTeacher ? 'guru' : 'kelas'} untuk menyusun jadwalnya`} />
    }
    return (
      <>
        <JadwalBuilderGrid
          {...actions.grid}
          {...{ viewMode, colorByMode, cells, slots }}
          toolMode={view.toolMode}
          gridOrientation={view.gridOrientation}
          selectedKelasId={kelasId}
          hariSekolah={week.days}
          resolveSlotTime={week.resolveSlotTime}
          loadingData={isLoading || choices.kelas.isLoading}
        />
        {assignments.isError && <Reading query={assignments} name="Penugasan guru" />}
        {audit && !own.length && (
          <p className="p-3 text-sm text-muted">Belum ada penugasan guru mapel per kelas untuk dihitung sisa JP-nya.</p>
        )}
        {own.length > 0 && (
          <KartuBelumPlotPanel
            {...(isTeacher ? { selectedGuruId: guruId } : { selectedKelasId: kelasId })}
            targetName={isTeacher ? names.Guru?.nama_guru : names.Kelas?.nama_kelas}
            unallocatedList={own.filter((item) => item.remainingJp > 0).map(cardOf)}
            onCardClick={(card) => takeBrush(own.find(({ id }) => id === card.id)!)}
          />
        )}
      </>
    )
  }

  return (
    <section className="card">
      <BuilderToolbar
        {...{ view, choices, others, rows, audit }}
        onChange={changeView}
        onAudit={() => setAuditOpen(true)}
      />
      {content()}
      {actions.editor && <JadwalSlotEditor {...actions.editor} {...{ period, rows, week }} writes={actions.writes} />}
      {actions.clash && <JadwalBentrokModal {...actions.clash} />}
      {isAuditOpen && audit && (
        <AuditJpPanel
          audit={audit}
          onPlot={(item) => {
            // Loads the brush first and then switches to the class's week, where the item's class
            // is the one shown. Both calls merge into the latest state, so the second does not
            // undo the first.
            takeBrush(item)
            changeView({ viewMode: 'KELAS' })
          }}
          onClose={() => setAuditOpen(false)}
        />
      )}
    </section>
  )
}

/**
 * `durasi_jp` is what is left to place, not the whole: an item with a target of 4 and 1 remaining
 * gives 1 here and 4 in `total_jp`. The id is kept because a click on the card finds its audit
 * item by it.
 */
const cardOf = (item: JpAuditItem) => ({
  id: item.id,
  nama_mapel: item.mapelNama,
  nama_guru: item.guruNama,
  nama_kelas: item.kelasNama,
  durasi_jp: item.remainingJp,
  total_jp: item.targetJp,
})
