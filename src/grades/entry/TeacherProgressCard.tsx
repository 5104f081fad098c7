/*
 * Lets a teacher switch between the classes and subjects they grade. It has two forms: one line
 * for the open task, or a searchable grid of all of them. The parent owns the selection and passes
 * it in as two ids; only whether the grid is open and what is searched for are kept here. Choosing
 * a task reports it upward and closes the grid, and the line appears once the new ids come back as
 * props.
 */
import clsx from 'clsx'
import { ChevronDown, Search, X } from 'lucide-react'
import { memo, useState } from 'react'

import type { GradeFillTask } from '@/grades/rules'
import { AppButton, IconButton } from '@/ui/controls/AppButton'
import { AppInput } from '@/ui/controls/AppInput'
import { Badge } from '@/ui/feedback/Badge'

import { FillChip, FillDot } from './FillState'
import { FILL_STATUS, getShortMapelName, matchesTask, taskKey } from './rules'

type Props = {
  /**
   * The card is memoized, so this array and onSelectTask need to keep their identity between
   * renders for a redraw to be skipped.
   */
  tasks: GradeFillTask[]
  selectedKelas: string
  selectedMapel: string
  onSelectTask: (task: GradeFillTask) => void
}

/** A teacher's classes and subjects: the open one in a line, or all of them to choose from. */
export const TeacherProgressCard = memo(function TaskPicker({
  tasks,
  selectedKelas,
  selectedMapel,
  onSelectTask,
}: Props) {
  const [isExpanded, expand] = useState(false)
  // Kept while the grid is closed, so opening it again shows the same search.
  const [search, setSearch] = useState('')
  // Both ids must fit, as a class has several subjects and a subject several classes. The result
  // is undefined when nothing is selected or the selected pair is not among the tasks.
  const current = tasks.find(({ kelas_id, mapel_id }) => kelas_id === selectedKelas && mapel_id === selectedMapel)
  // Placed after the hooks, which must run even when there is nothing to show.
  if (!tasks.length) return null

  const change = (
    <AppButton variant="ghost" size="sm" onClick={() => expand(true)}>
      Ganti Rombel ({tasks.length}) <ChevronDown aria-hidden />
    </AppButton>
  )
  // The line needs both ids. With a class but no subject the grid shows even though isExpanded is
  // false, so the teacher always has something to choose from.
  if (selectedKelas && selectedMapel && !isExpanded) {
    // If the selected pair is not among the tasks, only the button to change remains, and it still
    // leads to the grid.
    return (
      <div className="flex flex-wrap items-center gap-x-3 gap-y-1 border-b px-gutter py-2 lg:px-3">
        {current && (
          <>
            <Badge>{current.nama_kelas}</Badge>
            <h2 className="text-lg font-semibold">{current.nama_mapel}</h2>
            <span className="text-base text-muted">• {current.total_siswa} Siswa</span>
            <FillChip status={current.status} />
          </>
        )}
        {change}
      </div>
    )
  }

  const filtered = tasks.filter(matchesTask(search))
  // Closing without a choice is offered only when there is an open task to go back to. The count
  // compares the matches with all tasks.
  return (
    <div className="grid gap-2 border-b px-gutter py-2.5 lg:px-3">
      <div className="flex flex-wrap items-center gap-2">
        <h2 className="text-lg font-semibold">Pilih Rombel Mengajar</h2>
        <span className="text-sm text-muted">
          ({filtered.length} dari {tasks.length})
        </span>
        {current && (
          <AppButton variant="ghost" size="sm" onClick={() => expand(false)}>
            (Tutup)
          </AppButton>
        )}
        <div className="relative ml-auto w-full sm:w-72">
          <AppInput
            aria-label="Cari rombel atau mapel"
            placeholder="Cari Rombel atau Mapel..."
            leftIcon={Search}
            className="pr-10"
            value={search}
            onChange={(event) => setSearch(event.target.value)}
          />
          {search && (
            <IconButton
              label="Bersihkan pencarian"
              icon={X}
              className="absolute top-0 right-0"
              onClick={() => setSearch('')}
            />
          )}
        </div>
      </div>
      {!filtered.length && <p className="py-4 text-center text-base text-muted">Tidak ada tugas yang cocok.</p>}
      <div className="grid grid-cols-2 gap-2 sm:grid-cols-3 lg:grid-cols-4 xl:grid-cols-5">
        {filtered.map((task) => (
          <button
            key={taskKey(task)}
            type="button"
            title={`${task.nama_kelas} — ${task.nama_mapel}`}
            aria-current={task === current}
            className={clsx(
              'flex min-h-control items-center gap-2 rounded-md border px-2 text-left text-base',
              task === current ? 'border-pick bg-pick-soft' : 'hover:bg-hover',
            )}
            onClick={() => {
              // The parent hears of the choice first and then the grid closes. Choosing the task
              // that is already open also just closes it.
              onSelectTask(task)
              expand(false)
            }}
          >
            <span className="min-w-0 grow gap-2 max-sm:py-1 sm:flex sm:items-center">
              <Badge>{task.nama_kelas}</Badge>
              <span title={task.nama_mapel} className="block truncate">
                {getShortMapelName(task.nama_mapel)}
              </span>
            </span>
            <FillDot status={task.status} />
            <span className="sr-only">{FILL_STATUS[task.status].long}</span>
          </button>
        ))}
      </div>
    </div>
  )
})
