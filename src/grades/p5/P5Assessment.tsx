/*
 * Lets a user rate the students of one class in one project and saves the class as a whole. The
 * outer component settles which project and class are open and whether the user may write there;
 * the inner one, mounted anew for each pair, reads the students and the stored ratings. Edits are
 * kept in a sheet beside the stored ratings, and a row on screen is the stored one with its edits
 * laid on top. Saving asks about unrated students, reads the ratings again, lays the edits over
 * the fresh ones and settles the edits once the request has succeeded.
 */
import { useQuery } from '@tanstack/react-query'
import { Sprout } from 'lucide-react'
import { useEffect, useState, useSyncExternalStore, type ComponentProps } from 'react'
import toast from 'react-hot-toast'

import { useKelasOptions } from '@/academic/classes/queries'
import { cache } from '@/core/cache'
import { useIsReader, useRoleFlags } from '@/core/rights'
import { raporQueries } from '@/grades/queries'
import { managesReports } from '@/grades/readers'
import { AcademicFilterBar } from '@/pickers/period/AcademicFilterBar'
import { PeriodReading, useGuardedPeriod } from '@/pickers/period/useGuardedPeriod'
import { siswaQueries } from '@/students/queries'
import { AppButton } from '@/ui/controls/AppButton'
import { Select } from '@/ui/controls/Select'
import { useReplacing, useSheet } from '@/ui/data/sheet'
import { useConfirm } from '@/ui/dialog/Confirm'
import { useUnsaved } from '@/ui/dialog/Unsaved'
import { Notice, Reading } from '@/ui/feedback/Feedback'
import { Card, Toolbar } from '@/ui/frame/Page'

import { P5Ratings } from './P5Ratings'
import { p5CellOf, p5Columns, p5RowOf, parseP5Deskripsi, toP5Grades, withP5Cells, type P5Row } from './rules'
import { useSaveP5Nilai } from './writes'

/** Rates the students of one class in one project: for its facilitators, the homeroom teacher and the curriculum office. */
export default function P5Assessment() {
  const { isKepsek, walikelasKelasIds, activeGuruId } = useRoleFlags()
  const mayWriteAll = useIsReader(managesReports)
  const period = useGuardedPeriod()
  const [choice, setChoice] = useState({ projek: '', kelas: '' })
  // Merges one changed picker into the pair. The state moves when `period.leave` runs the
  // callback, so a switch passes the same guard that hears of unsaved edits through `setUnsaved`.
  const choose = (change: Partial<typeof choice>) => period.leave(() => setChoice({ ...choice, ...change }))

  const projects = useQuery(raporQueries.p5Projek(period.ids))
  // Returns the active teacher's own entry in a project's team, which serves both as a yes or no
  // and as the source of the classes guided there.
  const guided = (id?: string) =>
    projects.data?.find((one) => one.id === id)?.tim.find(({ guru_id }) => guru_id === activeGuruId)
  // The chosen project wins, then the first one whose team has the active teacher, then the first
  // of the list. A choice that is missing from the list, as after a change of period, falls
  // through to the next rule.
  const projek =
    projects.data?.find(({ id }) => id === choice.projek) ??
    projects.data?.find(({ id }) => guided(id)) ??
    projects.data?.[0]
  const { tema, fase, dimensiList } = parseP5Deskripsi(projek?.deskripsi)

  // The last of the three rights depends on the open project, so the same class can be writable in
  // one project and not in another.
  const mayWrite = (id: string) =>
    mayWriteAll || walikelasKelasIds.includes(id) || !!guided(projek?.id)?.kelas.some((one) => one.id === id)
  const allClasses = useKelasOptions({ onlyActive: period.isRunning })
  // With `isKepsek` all classes are listed, also those `mayWrite` refuses; these open as read
  // only.
  const classes = allClasses.options.filter(({ value }) => isKepsek || mayWrite(value))
  // The resolved pair is written back to the state during render, just below. React then renders
  // again at once, and since both ids match by then, the condition is false and the loop ends.
  // Waiting for the fetch keeps an outdated project list from fixing the choice.
  const kelasId = (classes.find(({ value }) => value === choice.kelas) ?? classes[0])?.value
  // What is being rated stays open, whatever project or class others add.
  if (projek && kelasId && !projects.isFetching && (projek.id !== choice.projek || kelasId !== choice.kelas))
    setChoice({ projek: projek.id, kelas: kelasId })
  // False as well while the class list is empty, since nothing is found in it.
  const isClosed = allClasses.rawList.some(({ id, is_active }) => id === kelasId && !is_active)

  // Goes through what the ratings depend on, in that order: period, projects, classes, and last
  // the user's own assignment.
  function nothingOpen() {
    if (!period.chosen) return <PeriodReading period={period} />
    if (!projects.data) return <Reading query={projects} name="Projek P5" />
    if (!projek)
      return (
        <Notice
          icon={Sprout}
          title="Belum ada projek P5"
          text="Projek dibuat bagian kurikulum pada Pengaturan Rapor."
        />
      )
    // An empty list counts as not read yet. Without this step, a user whose classes are still
    // loading would be told that none is assigned.
    if (!allClasses.rawList.length)
      return <Reading query={{ ...allClasses, error: null, isFetching: false }} name="Daftar kelas" />
    return (
      <Notice
        icon={Sprout}
        title="Belum ada rombel binaan"
        text="Anda belum ditugaskan sebagai fasilitator pada projek ini."
      />
    )
  }
  // The key joins project and class, so another pair starts with fresh state and no edit crosses
  // from one class to the next. Another school year is read only even for those who may write to
  // the class.
  return (
    <Card>
      <Toolbar>
        <AcademicFilterBar {...period.toolbarProps} />
        <Select
          aria-label="Projek"
          placeholder="Pilih projek"
          className="sm:w-80"
          options={projects.data?.map(({ id, judul }) => ({ value: id, label: judul })) ?? []}
          value={projek?.id}
          onChange={(id) => choose({ projek: id })}
        />
        <Select
          aria-label="Kelas"
          placeholder="Pilih kelas"
          className="sm:w-56"
          options={classes}
          value={kelasId}
          onChange={(id) => choose({ kelas: id })}
        />
        {projek && <span className="text-sm text-muted">{`Tema ${tema} · ${fase}`}</span>}
      </Toolbar>
      {!period.chosen || !projek || !kelasId ? (
        <>
          {nothingOpen()}
          <Footer onSave={() => toast.error('Pastikan Projek dan Kelas telah dipilih')} />
        </>
      ) : (
        <ClassRatings
          key={`${projek.id} ${kelasId}`}
          projekId={projek.id}
          kelasId={kelasId}
          semesterId={period.chosen.semester_id}
          dimensions={dimensiList}
          hasPupilsNow={period.isThisYear && !isClosed}
          isReadOnly={!mayWrite(kelasId) || !period.isThisYear}
          onUnsaved={period.setUnsaved}
        />
      )}
    </Card>
  )
}

type ClassProps = {
  projekId: string
  kelasId: string
  semesterId: string
  /**
   * These names are the keys of `ratings` and decide the columns of the sheet.
   */
  dimensions: string[]
  /**
   * Decides where the list of students comes from: the active ones of the class, or those with a
   * stored rating.
   */
  hasPupilsNow: boolean
  isReadOnly: boolean
  onUnsaved: (isUnsaved: boolean) => void
}

function ClassRatings({ projekId: projek_id, kelasId: kelas_id, dimensions, isReadOnly, ...props }: ClassProps) {
  const { hasPupilsNow, semesterId: semester_id, onUnsaved } = props
  const pupils = siswaQueries.whole({ kelas_id, status: 'AKTIF' })
  // While the query is loading, `undefined === 0` is false, so the class counts as having students
  // until an empty answer arrives.
  const hasGraduated = useQuery({ ...pupils, enabled: hasPupilsNow }).data?.length === 0
  // In another year the class had other students, and one that is closed or has graduated has none: the stored ratings
  // tell who.
  const isToday = hasPupilsNow && !hasGraduated
  // Today's case uses the very options of the query above, so both share one cache entry. The
  // other case loads the whole semester, which the filter below narrows down.
  const students = useQuery(isToday ? pupils : siswaQueries.whole({ semester_id }))
  const stored = useQuery(raporQueries.p5Nilai({ projek_id, kelas_id }))
  const listed = students.data
    ?.filter(({ id }) => isToday || stored.data?.some(({ siswa_id }) => siswa_id === id))
    .toSorted((a, b) => a.nama_siswa.localeCompare(b.nama_siswa, 'id'))

  const cells = useSheet({
    rows: listed?.map(({ id }) => id) ?? [],
    columns: p5Columns(dimensions),
    // Builds the student's row from the stored ratings of the class and picks one column, which
    // gives the value an edit is measured against.
    saved: (id, column) => p5CellOf(p5RowOf(id, stored.data ?? []), column),
    idPrefix: 'p5',
  })
  // The edits live outside React's state. The returned version is not used; the subscription is
  // there to render again on each edit, so that `changes()` and `rowOf` are read afresh.
  useSyncExternalStore(cells.edits.subscribe, cells.edits.version)
  const isUnsaved = cells.changes().length > 0
  useUnsaved(isUnsaved)
  useEffect(() => onUnsaved(isUnsaved), [isUnsaved, onUnsaved])
  // `ratings` can be passed in because saving needs the rows built on newer data than this render
  // holds.
  const rowOf = (id: string, ratings = stored.data ?? []) =>
    withP5Cells(p5RowOf(id, ratings), dimensions, (name) => cells.edits.get(id, name))

  const save = useSaveP5Nilai()
  const confirm = useConfirm()
  // `refetch` normally resolves even when the request failed. Throwing stops the save from going
  // on with old ratings.
  const changesToSave = useReplacing(cells, () => stored.refetch({ throwOnError: true }))
  // Covers the time of the second read, when `save.isPending` is still false.
  const [isChecking, check] = useState(false)

  async function handleSave() {
    if (isReadOnly) return void toast.error('Anda berada dalam Mode Hanya Baca.')
    if (!listed?.length) return void toast.error('Tidak ada data siswa untuk disimpan')
    // One missing dimension is enough: with 30 students of whom 4 lack a single rating, the dialog
    // counts 4. Edits not yet saved count as ratings.
    const isUnrated = ({ ratings }: P5Row) => dimensions.some((name) => !ratings[name])
    const unrated = listed.filter(({ id }) => isUnrated(rowOf(id))).length
    const description = `${unrated} siswa belum dinilai pada semua dimensi dan akan disimpan dengan predikat BSH.`
    if (unrated && !(await confirm({ title: 'Simpan nilai P5?', description, confirmText: 'Simpan', style: 'info' })))
      return
    check(true)
    const changes = await changesToSave().finally(() => check(false))
    if (!changes) return
    // `stored.data` in this closure is from the render before the refetch, so the new ratings have
    // to be taken from the cache.
    const latest = cache.getQueryData(raporQueries.p5Nilai({ projek_id, kelas_id }).queryKey) ?? []
    // All listed students are sent, not just the edited ones, which is why the rows must rest on
    // the ratings read a moment ago.
    const sent = listed.map(({ id }) => rowOf(id, latest))
    save.mutate({ projek_id, grades: toP5Grades(sent, dimensions) }, { onSuccess: () => cells.edits.settle(changes) })
  }

  // Both answers are needed: without the stored ratings, rated students would appear as unrated.
  if (!listed || !stored.data) return <Reading query={students.isError ? students : stored} name="Nilai P5" />
  return (
    <>
      <P5Ratings
        rows={listed.map(({ id, nama_siswa, nis }) => ({ ...rowOf(id), nama_siswa, nis }))}
        dimensions={dimensions}
        isReadOnly={isReadOnly}
        onChange={(row, column, value) => cells.edits.set([{ row, column, value }], cells.saved)}
        cellId={(row, column) => `p5-${cells.places.rows.get(row)}-${cells.places.columns.get(column)}`}
      />
      <Footer
        state={isReadOnly ? 'Mode Hanya Baca' : isUnsaved && 'Ada perubahan belum disimpan'}
        variant={isReadOnly ? 'outline' : 'primary'}
        isLoading={isChecking || save.isPending}
        onSave={() => void handleSave()}
      />
    </>
  )
}

/**
 * `state` may be false because the caller writes `isUnsaved && text`; React renders nothing for
 * it.
 */
type FooterProps = Pick<ComponentProps<typeof AppButton>, 'variant' | 'isLoading'> & {
  state?: string | false
  onSave: () => void
}

const Footer = ({ state, onSave, ...button }: FooterProps) => (
  <footer className="foot-bar flex items-center justify-between gap-3 border-t bg-surface px-3 py-2">
    <span role="status" className="text-sm font-semibold">
      {state}
    </span>
    <AppButton {...button} onClick={onSave}>
      Simpan Nilai P5
    </AppButton>
  </footer>
)
