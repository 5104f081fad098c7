/*
 * Lists the classes and subjects a teacher grades in the chosen period, with progress and a button
 * that opens the entry page for one of them. The query brings the full list; searching and paging
 * happen in its select step, so the table receives just the current page. Opening a task stores
 * its class and subject first and then navigates, and that stored choice is how the selection
 * leaves this component.
 */
import { useQuery } from '@tanstack/react-query'
import { NotebookPen } from 'lucide-react'
import { useNavigate } from 'react-router'

import { pageOf } from '@/core/records'
import { raporQueries } from '@/grades/queries'
import { fillPercentage, type GradeFillTask } from '@/grades/rules'
import { PeriodReading, useGuardedPeriod } from '@/pickers/period/useGuardedPeriod'
import { AppButton } from '@/ui/controls/AppButton'
import { DebouncedSearchInput } from '@/ui/controls/DebouncedSearchInput'
import { NoRows } from '@/ui/data/NoRows'
import { Table, type TableColumn } from '@/ui/data/Table'
import { useListFilter } from '@/ui/data/useListFilter'
import { Badge } from '@/ui/feedback/Badge'

import { FillChip, FillProgress } from './FillState'
import { matchesTask, taskKey } from './rules'
import { saveRaporNilaiContext } from './state'

/** A teacher's classes and subjects in the running semester, and how far each is graded. */
export default function TeacherBukuNilaiSubTab() {
  const period = useGuardedPeriod()
  // The search text and the paging share one filter object, which the query's select step and the
  // row numbering both read.
  const { filter, narrow, isNarrowed, clear, paging } = useListFilter({ search: '' })
  // The select step changes only what this component sees, while the cache keeps the complete
  // list. A new search or page is therefore worked out from data already fetched.
  const tasks = useQuery({
    ...raporQueries.teacherProgress(period.ids),
    select: pageOf(filter, matchesTask(filter.search)),
  })
  const navigate = useNavigate()
  // This return comes after all hooks, so their order stays the same whether or not a period is
  // chosen.
  if (!period.chosen) return <PeriodReading period={period} />

  // Until data arrives there is an empty first page, so the code below needs no case for loading.
  const { page = 1, rows = [] } = tasks.data ?? {}
  // Numbers run on across pages: with a limit of 10, the first row of page 2 is (2 - 1) * 10 + 0 +
  // 1 = 11. The lookup is by identity, so the task must be an object out of rows, not a copy.
  const numberOf = (task: GradeFillTask) => (page - 1) * filter.limit + rows.indexOf(task) + 1
  const button = (task: GradeFillTask) => (
    <AppButton
      variant="outline"
      size="sm"
      aria-label={`Input Nilai ${task.nama_mapel} ${task.nama_kelas}`}
      onClick={() => {
        // Must come before navigating, so the choice is already stored when the entry page opens.
        saveRaporNilaiContext({ selectedKelas: task.kelas_id, selectedMapel: task.mapel_id })
        void navigate('/rapor/input-nilai')
      }}
    >
      Input Nilai
    </AppButton>
  )
  const columns: TableColumn<GradeFillTask>[] = [
    { key: '_no', label: 'No', className: 'w-10 text-muted', render: (_, task) => numberOf(task) },
    { key: 'nama_kelas', label: 'Kelas', render: (name) => <Badge>{name}</Badge> },
    {
      key: 'nama_mapel',
      label: 'Mata Pelajaran',
      className: 'w-2/5 whitespace-normal py-1',
      // The second line is fixed text, the same for every task, and not read from the data.
      render: (name) => (
        <>
          <div className="font-medium">{name}</div>
          <div className="text-sm text-muted">Kurikulum Merdeka</div>
        </>
      ),
    },
    { key: 'total_siswa', label: 'Siswa', render: (total) => `${total} Siswa` },
    { key: 'siswa_terisi', label: 'Progres', render: (_, task) => <FillProgress task={task} /> },
    { key: 'status', label: 'Status', render: (status) => <FillChip status={status} /> },
    { key: '_open', label: 'Aksi', align: 'right', render: (_, task) => button(task) },
  ]
  // The narrow form leaves out the chip for a completed task, since the count and percentage below
  // already say so. The others keep it in short wording.
  const card = (task: GradeFillTask) => (
    <div className="flex min-h-11 items-center gap-2">
      <div className="min-w-0 grow">
        <p className="flex flex-wrap items-center gap-x-2">
          <span className="font-semibold">
            {task.nama_kelas} · {task.nama_mapel}
          </span>
          {task.status !== 'completed' && <FillChip status={task.status} wording="short" />}
        </p>
        <p className="text-sm text-muted">
          {task.siswa_terisi}/{task.total_siswa} siswa ({fillPercentage(task)}%)
        </p>
      </div>
      {button(task)}
    </div>
  )
  // The reset action is offered only when a filter is active; otherwise onClear is false, because
  // an empty list is then not the result of a search.
  return (
    <Table
      data={tasks}
      name="Buku nilai"
      columns={columns}
      card={card}
      rowKey={taskKey}
      {...paging}
      emptyMessage={<NoRows name="tugas mengajar" icon={NotebookPen} onClear={isNarrowed && clear} />}
      toolbarLeft={
        <>
          <h2 className="mr-auto text-lg font-semibold">Buku Nilai</h2>
          <DebouncedSearchInput
            placeholder="Cari Rombel atau Mapel..."
            value={filter.search}
            onImmediateChange={(search) => narrow({ search })}
          />
        </>
      }
    />
  )
}
