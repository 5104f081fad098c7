/*
 * Lists teachers with their progress in filling in grades, as a table on wide screens and as cards
 * on mobile. The search filter and the rows go through `pageOf`, and each teacher on the resulting
 * page is drawn by whichever row component suits the screen. Both row kinds take the same props,
 * so the list alone holds which teachers are unfolded and decides what a tap does. A tapped
 * subject or class travels up through `onTask` and reaches the caller through `onOpen`, as a
 * teacher and task pair.
 */
import clsx from 'clsx'
import { ChevronDown, ChevronUp, Users } from 'lucide-react'
import { useState } from 'react'

import { useIsMobile } from '@/core/breakpoints'
import { pageOf } from '@/core/records'
import { mentions } from '@/core/search'
import { getShortMapelName } from '@/grades/entry/rules'
import type { GradeFillTask, GradeMonitoring } from '@/grades/rules'
import { AppButton, IconButton } from '@/ui/controls/AppButton'
import { DebouncedSearchInput } from '@/ui/controls/DebouncedSearchInput'
import { NoRows } from '@/ui/data/NoRows'
import { Pagination } from '@/ui/data/Pagination'
import { openOnTap } from '@/ui/data/tap'
import { UnfoldingCard } from '@/ui/data/UnfoldingCard'
import { useListFilter } from '@/ui/data/useListFilter'
import { Badge } from '@/ui/feedback/Badge'
import { Progress } from '@/ui/feedback/Progress'
import { Card, Toolbar } from '@/ui/frame/Page'

type Teacher = GradeMonitoring['teachers'][number]
export type OpenSheet = { teacher: Teacher; task: GradeFillTask }

/**
 * One entry for each state: the wording, the badge tone, and the classes that colour a class tile.
 * `as const` keeps the tones as literal types, so that they fit the badge's variants.
 */
const looks = {
  completed: { label: 'Tuntas', tone: 'success', card: 'bg-success-soft text-success-ink' },
  partial: { label: 'Proses', tone: 'warning', card: 'bg-warning-soft text-warning-ink' },
  empty: { label: 'Belum', tone: 'danger', card: 'bg-danger-soft text-danger-ink' },
} as const

/**
 * A status other than `completed` or `partial`, even an unknown one, takes the `empty` look, so
 * the lookup can't come back undefined.
 */
const lookOf = (status: string) => looks[status === 'completed' || status === 'partial' ? status : 'empty']

export function TeacherGradeProgressList({
  teachers,
  onOpen,
}: {
  teachers: Teacher[]
  onOpen: (sheet: OpenSheet) => void
}) {
  const isMobile = useIsMobile()
  const { filter, narrow, clear, paging } = useListFilter({ search: '' })
  // Ids of the unfolded teachers; several may be open at once. Because it lives here and not in
  // the row, a teacher stays unfolded after paging away and back, or when the screen width swaps
  // the row component.
  const [expanded, setExpanded] = useState<string[]>([])
  // Only the teacher's name is searched, not the NIP or the subjects.
  const page = pageOf<Teacher>(filter, ({ nama_guru }) => mentions(filter.search, nama_guru))(teachers)
  const Row = isMobile ? TeacherCard : TeacherLine
  // Toggling builds a new array, since React redraws only for a new value. The `&&` chain in
  // `onTask` stops at a missing class or subject id, so such a task opens nothing: a sheet needs
  // both.
  const rows = page.rows.map((teacher) => {
    const id = teacher.guru_id
    const isOpen = expanded.includes(id)
    return (
      <Row
        key={id}
        teacher={teacher}
        isOpen={isOpen}
        onToggle={() => setExpanded(isOpen ? expanded.filter((other) => other !== id) : [...expanded, id])}
        onTask={(task) => task.kelas_id && task.mapel_id && onOpen({ teacher, task })}
      />
    )
  })
  return (
    <Card>
      <Toolbar>
        <DebouncedSearchInput
          placeholder="Cari guru..."
          value={filter.search}
          onChange={(search) => narrow({ search })}
        />
      </Toolbar>
      {isMobile ? (
        rows
      ) : (
        <table className="w-full text-left text-base [&_:is(td,th)]:px-3 [&_:is(td,th)]:py-2">
          <thead className="bg-sunken text-sm text-muted [&_th]:font-medium">
            <tr>
              {['Guru', 'Mata Pelajaran', 'Rombel', 'Kemajuan', 'Status', 'Rincian'].map((title) => (
                <th key={title}>{title}</th>
              ))}
            </tr>
          </thead>
          <tbody>{rows}</tbody>
        </table>
      )}
      {page.total ? (
        <Pagination {...paging} currentPage={page.page} totalPages={page.pages} total={page.total} />
      ) : (
        <NoRows name="guru" icon={Users} onClear={clear} />
      )}
    </Card>
  )
}

/**
 * `onTask` gives back `unknown` because the list passes an `&&` chain, whose value may be an empty
 * id. The rows ignore it.
 */
type RowProps = { teacher: Teacher; isOpen: boolean; onToggle: () => void; onTask: (task: GradeFillTask) => unknown }

/**
 * Gives two table rows, the second only while unfolded; its `colSpan` of 6 must follow the number
 * of column titles in the list. The subjects cell pairs full width with a zero maximum, so it
 * takes the space left over and long names are cut short instead of stretching the table. The note
 * beside the bar is what remains: 9 done of 12 reads "3 Belum".
 */
const TeacherLine = ({ teacher, isOpen, onToggle, onTask }: RowProps) => (
  <>
    <tr {...openOnTap(onToggle)} className="cursor-pointer border-t hover:bg-hover">
      <td>
        <Name {...teacher} />
      </td>
      <td className="w-full max-w-0">
        <Subjects
          tasks={teacher.tasks}
          onTask={onTask}
          hint={(task) => `Buka lembar input nilai: ${task.nama_mapel} (${task.nama_kelas || 'Pilih rombel'})`}
        />
      </td>
      <td className="whitespace-nowrap">
        {teacher.tuntas_tugas} / {teacher.total_tugas}
      </td>
      <td className="w-44 min-w-40">
        <Bar percentage={teacher.percentage} note={`${teacher.total_tugas - teacher.tuntas_tugas} Belum`} />
      </td>
      <td>
        <State status={teacher.status} />
      </td>
      <td>
        <IconButton
          small
          label={`Rincian ${teacher.nama_guru}`}
          aria-expanded={isOpen}
          icon={isOpen ? ChevronUp : ChevronDown}
          onClick={onToggle}
        />
      </td>
    </tr>
    {isOpen && (
      <tr className="bg-sunken">
        <td colSpan={6}>
          <p className="mb-2 text-sm text-muted">
            Rincian Status Rombel Mengajar ({teacher.tasks.length} Kelas) — Klik kartu untuk buka lembar input nilai:
          </p>
          <Tasks
            tasks={teacher.tasks}
            onTask={onTask}
            hint={(task) => `Buka Lembar Input Nilai: ${task.nama_kelas} - ${task.nama_mapel}`}
          />
        </td>
      </tr>
    )}
  </>
)

/**
 * `isOpen` governs only the class tiles here, and is not handed to `UnfoldingCard`. The badge
 * appears only at 0 percent; above that, the percentage in the line has to tell the state.
 */
const TeacherCard = ({ teacher, isOpen, onToggle, onTask }: RowProps) => (
  <article className="border-t px-gutter py-2">
    <UnfoldingCard
      title={teacher.nama_guru}
      badge={!teacher.percentage && <State status={teacher.status} />}
      line={`${teacher.percentage}% · ${teacher.tuntas_tugas} / ${teacher.total_tugas} Rombel Tuntas`}
    >
      <p className="text-muted">NIP: {teacher.nip || '-'}</p>
      <Subjects tasks={teacher.tasks} onTask={onTask} hint={(task) => `Buka input nilai: ${task.nama_mapel}`} />
      <Bar percentage={teacher.percentage} note={`${teacher.tuntas_tugas} / ${teacher.total_tugas} Rombel Tuntas`} />
      <AppButton variant="outline" aria-expanded={isOpen} onClick={onToggle}>
        {isOpen ? 'Tutup Rincian' : `Lihat ${teacher.tasks.length} Rombel`}
      </AppButton>
      {isOpen && (
        <Tasks
          tasks={teacher.tasks}
          onTask={onTask}
          hint={(task) => `Klik untuk input nilai ${task.nama_kelas} - ${task.nama_mapel}`}
        />
      )}
    </UnfoldingCard>
  </article>
)

/**
 * The initial is hidden from screen readers, because the full name follows it. An empty name
 * leaves the circle blank, and an empty or missing NIP shows as a dash.
 */
const Name = ({ nama_guru, nip }: Teacher) => (
  <div className="flex items-center gap-3">
    <span aria-hidden className="grid size-9 shrink-0 place-items-center rounded-full bg-neutral-soft font-semibold">
      {nama_guru.charAt(0).toUpperCase()}
    </span>
    <p className="font-medium whitespace-nowrap">
      {nama_guru}
      <span className="block text-sm font-normal text-muted">NIP: {nip || '-'}</span>
    </p>
  </div>
)

const State = ({ status }: { status: string }) => <Badge variant={lookOf(status).tone}>{lookOf(status).label}</Badge>

/**
 * At 0 percent the indicator has no length to show, so the track itself turns red. From 100 the
 * indicator is green, and below that amber, so 99 is still amber.
 */
const Bar = ({ percentage, note }: { percentage: number; note: string }) => (
  <div>
    <p className="mb-1 flex justify-between text-sm">
      <b className="font-semibold">{percentage}%</b> <span className="text-muted">{note}</span>
    </p>
    <Progress
      aria-label="Kemajuan"
      value={percentage}
      className={clsx(!percentage && 'bg-danger-soft')}
      indicatorClassName={percentage >= 100 ? 'bg-none bg-success' : 'bg-none bg-warning'}
    />
  </div>
)

type TasksProps = Pick<RowProps, 'onTask'> & { tasks: GradeFillTask[]; hint: (task: GradeFillTask) => string }

/**
 * One button for each subject name, standing for the first task that has it. With Matematika in
 * X-1 and then X-2, the single button carries the X-1 task; the other classes are reached through
 * `Tasks`. Dropping the repeats also keeps the names unique as keys.
 */
const Subjects = ({ tasks, hint, onTask }: TasksProps) => (
  <div className="flex flex-wrap gap-1">
    {tasks
      .filter((task, i) => tasks.findIndex(({ nama_mapel }) => nama_mapel === task.nama_mapel) === i)
      .map((task) => (
        <AppButton
          key={task.nama_mapel}
          variant="secondary"
          size="sm"
          className="max-w-full"
          title={hint(task)}
          onClick={() => onTask(task)}
        >
          <span className="truncate">{getShortMapelName(task.nama_mapel)}</span>
        </AppButton>
      ))}
  </div>
)

/**
 * One tile for each class and subject pair, repeats of a subject included. The colour comes from
 * the task's own status, not the teacher's, and the figures are pupils filled in out of all
 * pupils.
 */
const Tasks = ({ tasks, hint, onTask }: TasksProps) => (
  <div className="grid grid-cols-2 gap-2 md:grid-cols-3 xl:grid-cols-4">
    {tasks.map((task) => (
      <button
        key={task.kelas_id + task.mapel_id}
        type="button"
        title={hint(task)}
        className={clsx('rounded-md p-2 text-left text-sm', lookOf(task.status).card)}
        onClick={() => onTask(task)}
      >
        <span className="flex justify-between gap-2 font-semibold">
          {task.nama_kelas}{' '}
          <span>
            {task.siswa_terisi}/{task.total_siswa}
          </span>
        </span>
        {getShortMapelName(task.nama_mapel)}
      </button>
    ))}
  </div>
)
