/*
 * Settles which sheet is open and whether it may be written to, then leaves the rest to
 * GradeSheet. The choice of class and subject comes from the props, the remembered context or the
 * pickers. It opens a sheet only if it is found among the teacher's tasks or the subjects of an
 * overseen class. Unsaved entries are reported back up, and changes of the choice go through the
 * period's guard, so one guard covers both period and sheet.
 */
import { useQuery } from '@tanstack/react-query'
import { NotebookPen } from 'lucide-react'
import { useCallback, useState } from 'react'

import { useKelasOptions } from '@/academic/classes/queries'
import { useIsReader, useRoleFlags } from '@/core/rights'
import { raporQueries } from '@/grades/queries'
import { managesReports } from '@/grades/readers'
import { AcademicFilterBar } from '@/pickers/period/AcademicFilterBar'
import { PeriodReading, useGuardedPeriod } from '@/pickers/period/useGuardedPeriod'
import { Notice, Reading } from '@/ui/feedback/Feedback'
import { AcademicPageLayout } from '@/ui/frame/AcademicPageLayout'
import { Card, Toolbar } from '@/ui/frame/Page'
import { SearchableSelect } from '@/ui/select/SearchableSelect'

import { GradeSheet } from './GradeSheet'
import { readRaporNilaiContext, saveRaporNilaiContext, type NilaiContext } from './state'
import { TeacherProgressCard } from './TeacherProgressCard'

type Props = {
  /** The sheet to open with, in place of the remembered one. */
  kelasId?: string
  mapelId?: string
  /** Whose tasks are offered, for those who oversee teachers. */
  guruId?: string
  /** The period of the screen around it, in place of its own choice. */
  tahunPelajaranId?: string
  /**
   * When given, the period filter is not shown at all.
   */
  semesterId?: string
  /**
   * Leaves out the page frame, for use inside another screen.
   */
  hideLayout?: boolean
  /** For a dialog around it, which must not close over what is typed. */
  onUnsavedChange?: (isUnsaved: boolean) => void
}

/** The grade book: a teacher's own sheets, and for those who oversee classes any of theirs. */
export default function InputNilaiView({
  kelasId,
  mapelId = '',
  guruId,
  hideLayout,
  onUnsavedChange,
  ...given
}: Props) {
  const { isKepsek, walikelasKelasIds, activeGuruId } = useRoleFlags()
  const mayWriteAll = useIsReader(managesReports)
  const period = useGuardedPeriod(given)
  const { setUnsaved } = period
  // Kept stable because GradeSheet reports from an effect that runs again for each new function.
  const tellUnsaved = useCallback(
    (isUnsaved: boolean) => {
      setUnsaved(isUnsaved)
      onUnsavedChange?.(isUnsaved)
    },
    [setUnsaved, onUnsavedChange],
  )
  // Read once, on the first render; props that change later do not move the choice. A given class
  // wins over the remembered one, and without a subject it opens no sheet until one is picked.
  const [choice, setChoice] = useState<Partial<NilaiContext>>(() =>
    kelasId ? { selectedKelas: kelasId, selectedMapel: mapelId } : (readRaporNilaiContext() ?? {}),
  )
  const choose = (selectedKelas: string, selectedMapel: string) => {
    // Picking what is already open neither asks about unsaved entries nor stores anything.
    if (selectedKelas === choice.selectedKelas && selectedMapel === choice.selectedMapel) return
    // State and remembered choice change together inside the callback. If the user decides to
    // stay, neither has moved.
    period.leave(() => {
      setChoice({ selectedKelas, selectedMapel })
      saveRaporNilaiContext({ selectedKelas, selectedMapel })
    })
  }

  // guru_id is added only where a teacher is given; otherwise the request names the period alone.
  const tasks = useQuery(raporQueries.teacherProgress({ ...period.ids, ...(guruId && { guru_id: guruId }) }))
  const seesAll = mayWriteAll || isKepsek
  // Not requested for a plain teacher, who oversees no class and picks from the task cards.
  const classes = useKelasOptions({ onlyActive: period.isRunning, enabled: seesAll || walikelasKelasIds.length > 0 })
  // Homeroom teachers are offered their own classes only. An empty list hides both pickers further
  // down.
  const overseen = classes.options.filter(({ value }) => seesAll || walikelasKelasIds.includes(value))
  // What is remembered may be the choice of whoever was signed in before.
  const kelas_id = overseen.find(({ value }) => value === choice.selectedKelas)?.value
  const subjects = useQuery(raporQueries.classProgress({ ...period.ids, kelas_id }))
  // Whoever teaches nothing may be refused tasks, and can open any class without them.
  const needsTasks = !!guruId || !(mayWriteAll || (isKepsek && !activeGuruId))
  // Class and subject must both match. After a new class is picked the subject is '', so nothing
  // matches until one is chosen.
  const isChosen = (task: { kelas_id: string; mapel_id: string }) =>
    task.kelas_id === choice.selectedKelas && task.mapel_id === choice.selectedMapel
  // Kept apart from `task`, because a place in the task list is also what gives a teacher the
  // right to write.
  const listed = tasks.data?.find(isChosen)
  // Falls back on the subjects of the class, which is how an overseer opens a sheet that is not in
  // the task list.
  const task = listed ?? subjects.data?.find(isChosen)
  // Without the right to manage reports, the sheet must be among the listed tasks, and these must
  // be the user's own. A homeroom teacher who opens a colleague's subject finds it through
  // `subjects` alone, so `listed` is undefined and the sheet is read-only.
  const mayWrite = mayWriteAll || (!!listed && (!guruId || guruId === activeGuruId))

  // The states are tried in order: period, tasks, sheet, then the two notices. Those who can do
  // without tasks still wait while these load, but a failure does not stop them. The key on
  // GradeSheet starts a fresh sheet for another class, subject or semester, so no entry is carried
  // over.
  const content = (
    <Card>
      {overseen.length > 0 && !guruId && (
        <Toolbar>
          <SearchableSelect
            aria-label="Kelas"
            placeholder="Pilih kelas"
            searchPlaceholder="Cari kelas..."
            emptyMessage="Tidak ditemukan."
            className="sm:w-64"
            options={overseen}
            value={kelas_id}
            onValueChange={(id) => choose(id, '')}
          />
          <SearchableSelect
            aria-label="Mata pelajaran"
            placeholder="Pilih mata pelajaran"
            searchPlaceholder="Cari mata pelajaran..."
            emptyMessage="Tidak ditemukan."
            className="sm:w-96"
            disabled={!kelas_id}
            options={subjects.data?.map(({ mapel_id, nama_mapel }) => ({ value: mapel_id, label: nama_mapel }))}
            isLoading={subjects.isLoading}
            isError={subjects.isError}
            refetch={subjects.refetch}
            value={kelas_id && task?.mapel_id}
            onValueChange={(id) => choose(kelas_id ?? '', id)}
          />
        </Toolbar>
      )}
      {tasks.data && (
        <TeacherProgressCard
          tasks={tasks.data}
          selectedKelas={task?.kelas_id ?? ''}
          selectedMapel={task?.mapel_id ?? ''}
          onSelectTask={(next) => choose(next.kelas_id, next.mapel_id)}
        />
      )}
      {!period.chosen ? (
        <PeriodReading period={period} />
      ) : !tasks.data && (needsTasks || !tasks.isError) ? (
        <Reading query={tasks} name="Daftar tugas mengajar" />
      ) : task ? (
        <GradeSheet
          key={`${task.kelas_id} ${task.mapel_id} ${period.chosen.semester_id}`}
          kkm={task.kkm}
          sheetKey={{ kelas_id: task.kelas_id, mapel_id: task.mapel_id, ...period.chosen }}
          names={{ nama_kelas: task.nama_kelas, nama_mapel: task.nama_mapel, ...period.names }}
          isRunning={period.isRunning}
          readOnlyReason={mayWrite ? undefined : onlyItsTeacher(task.nama_guru)}
          onUnsavedChange={tellUnsaved}
        />
      ) : tasks.data?.length || overseen.length ? (
        <Notice
          icon={NotebookPen}
          title="Belum ada lembar yang dibuka"
          text="Silakan pilih Kelas Rombel dan Mata Pelajaran terlebih dahulu."
        />
      ) : (
        <Notice
          icon={NotebookPen}
          title="Belum ada tugas mengajar"
          text="Hubungi bagian kurikulum untuk penugasan pada periode ini."
        />
      )}
    </Card>
  )
  const filter = !given.semesterId && (
    <AcademicFilterBar variant={hideLayout ? 'plain' : 'compact'} {...period.toolbarProps} />
  )
  if (hideLayout) {
    return (
      <div className="grid gap-2">
        {filter}
        {content}
      </div>
    )
  }
  return (
    <AcademicPageLayout
      title="Buku Nilai Guru"
      instruction={guide}
      hardeningModuleKey="inputnilaipage"
      toolbar={filter}
    >
      {content}
    </AcademicPageLayout>
  )
}

/**
 * The name may be empty, and the brackets then go with it. GradeSheet treats any text given here
 * as the sign to lock the sheet, so it must not be passed to those who may write.
 */
const onlyItsTeacher = (name: string) =>
  `Mode Hanya Baca: hanya guru pengampu${name && ` (${name})`} yang berhak menyimpan nilai.`

const guide = {
  title: 'Panduan Lembar Input Nilai e-Rapor',
  description: 'Pengisian Nilai Rapor Kurikulum Merdeka & K-13 secara terintegrasi.',
  items: [
    { text: 'Pilih Kelas dan Mata Pelajaran untuk membuka lembar pengisian.' },
    { text: 'Gunakan mode Sumatif atau Kategori sesuai format kurikulum sekolah.' },
    { text: 'Fitur 1-Klik Salin CP memudahkan pengisian capaian kompetensi massal.' },
    { text: 'Simpan nilai secara berkala atau unduh berkas format e-Rapor Kemendikbud.' },
  ],
}
