/*
 * Draws the classes as a tree: a root box, rows of grades below it and the classes of each grade
 * as cards. `gradeTree` arranges the data into rows, each grade gets a colour by its place across
 * all rows, and `Grade` hands that colour and the handlers down to each `KelasNode`. The lines are
 * borders whose lengths must fit the spacing around them. The controls depend on `canManage`, so
 * without it the tree can only be read.
 */
import clsx from 'clsx'
import { Pencil, Plus, Trash2, UserRound } from 'lucide-react'

import { romanGrade } from '@/academic/rules'
import { IconButton } from '@/ui/controls/AppButton'
import { Switch } from '@/ui/controls/Switch'

import type { KelasActions } from './KelasCells'
import { gradeTree, type Kelas } from './rules'

/**
 * The actions are partial, so the tree can be used without any handlers, just for reading.
 */
type Props = Partial<KelasActions> & {
  data: Kelas[]
  /** The grades that the school has. */
  tingkatList: number[]
  /**
   * Gets the grade under which the button was pressed, so the new class can start there.
   */
  onAdd?: (tingkat: number) => void
  /** The school active year. */
  activeTahunPelajaran?: string
}

/** The classes below their grades. On narrow screens it is moved sideways. */
export function KelasTreeDiagram({ data, tingkatList, activeTahunPelajaran, ...actions }: Props) {
  const rows = gradeTree(data, tingkatList)
  // Flattened so that colours run on from one row to the next instead of starting again. With rows
  // of 7, 8, 9 and 10, 11, 12, grade 10 has index 3 and takes the fourth colour.
  const grades = rows.flat().map(({ tingkat }) => tingkat)
  // The root's negative bottom margin cancels the grid gap of the same size, so its stem reaches
  // the line above the first row. If a row has a single grade, that grade is both first and last
  // and its joining line shrinks to nothing. The colour lookup may assert a value: every grade
  // drawn is also in `grades`, so the index is at least 0, and the remainder keeps it inside the
  // list.
  return (
    <div className="overflow-x-auto">
      <div className="grid min-w-200 gap-8 p-4 lg:p-6">
        <div className="-mb-8 grid justify-items-center text-center">
          <div className="rounded-lg border-2 border-neutral-line px-6 py-2.5">
            <p className="text-sm text-muted">Master Data</p>
            <h2 className="text-lg font-bold">ROMBONGAN BELAJAR</h2>
            {activeTahunPelajaran && <p className="text-sm text-muted">Tahun Pelajaran: {activeTahunPelajaran}</p>}
          </div>
          <span className="h-5 border-l-2 border-neutral-line" />
        </div>
        {rows.map((row) => (
          <div key={row[0]?.tingkat} className="flex items-start">
            {row.map(({ tingkat, classes }) => (
              <section
                key={tingkat}
                aria-label={`Tingkat ${tingkat}`}
                // The line that joins the grades of a row runs from the middle of the first to that of the last.
                className="group/grade relative grid flex-1 justify-items-center px-2 pt-5 before:absolute before:inset-x-0 before:top-0 before:border-t-2 before:border-neutral-line first:before:left-1/2 last:before:right-1/2"
              >
                <Grade
                  tingkat={tingkat}
                  classes={classes}
                  colour={colours[grades.indexOf(tingkat) % colours.length]!}
                  {...actions}
                />
              </section>
            ))}
          </div>
        ))}
      </div>
    </div>
  )
}

/**
 * What `Props` offers, minus the full data, plus the one grade to draw.
 */
type GradeProps = Omit<Props, 'data' | 'tingkatList'> & { tingkat: number; classes: Kelas[]; colour: Colour }

/**
 * The stem is as tall as the top padding of the surrounding section, so it ends where the heading
 * begins; change both together. The heading counts active classes only, while the list shows all
 * of them: five classes with one inactive read "(4 ROMBEL)" above five cards. The add button needs
 * both the right and a handler.
 */
const Grade = ({ tingkat, classes, colour, canManage, onAdd, ...actions }: GradeProps) => (
  <>
    <span className={clsx('absolute top-0 h-5 border-l-2', colour.line)} />
    <h3 className={clsx('rounded-lg border-2 px-5 py-1.5 text-center font-bold', colour.line, colour.soft)}>
      TINGKAT {romanGrade(tingkat)}
      <span className="block text-sm font-medium">({classes.filter(({ is_active }) => is_active).length} ROMBEL)</span>
    </h3>
    <ul className="mt-3 grid w-full grid-cols-[repeat(auto-fill,minmax(9rem,1fr))] gap-2">
      {classes.map((kelas) => (
        <KelasNode key={kelas.id} kelas={kelas} colour={colour} canManage={canManage} {...actions} />
      ))}
    </ul>
    {canManage && onAdd && (
      <button
        type="button"
        className="mt-2 flex h-control w-full items-center justify-center gap-1.5 rounded-lg border border-dashed border-neutral-line text-sm font-medium text-muted hover:bg-hover hover:text-ink"
        onClick={() => onAdd(tingkat)}
      >
        <Plus className="size-4" aria-hidden /> Tambah Kelas
      </button>
    )}
  </>
)

/**
 * The handlers stay optional here too, so the node checks for each before it uses it.
 */
type NodeProps = Partial<KelasActions> & { kelas: Kelas; colour: Colour }

/**
 * An inactive class loses its grade's colour on the name and gets a sunken background. The student
 * count comes from `_count.Siswa`, not from `jumlah_siswa` as in the list, so the data must carry
 * that field; zero pulses in the danger colour. The switch is disabled while this class is being
 * toggled, which keeps a second click from sending the change again. Edit and delete appear on
 * hover or keyboard focus, and stay visible on touch screens, where there is no hover.
 */
const KelasNode = ({ kelas, colour, canManage, togglingId, onToggleActive, onEdit, onDelete }: NodeProps) => (
  <li className={clsx('group grid gap-1.5 rounded-lg border p-2', colour.card, !kelas.is_active && 'bg-sunken')}>
    <div className="flex items-start justify-between gap-2">
      <span
        className={clsx(
          'min-w-0 rounded-sm px-1.5 py-0.5 text-sm font-semibold wrap-anywhere',
          kelas.is_active ? colour.soft : 'bg-neutral-soft text-muted',
        )}
      >
        {kelas.nama_kelas}
      </span>
      <span
        title="Jumlah siswa"
        className={clsx(
          'flex items-center gap-1 py-0.5 text-sm',
          kelas._count.Siswa ? 'text-muted' : 'animate-pulse font-semibold text-danger-ink',
        )}
      >
        {kelas._count.Siswa} <UserRound className="size-3.5" aria-label="siswa" />
      </span>
    </div>
    {canManage && (
      <div className="flex h-7 items-center gap-1 touch:h-control touch:gap-2">
        <Switch
          aria-label={`Toggle status ${kelas.nama_kelas}`}
          checked={kelas.is_active}
          disabled={togglingId === kelas.id}
          onCheckedChange={() => onToggleActive?.(kelas)}
        />
        <span className="ml-auto flex gap-1 opacity-0 group-focus-within:opacity-100 group-hover:opacity-100 touch:gap-2 touch:opacity-100">
          {onEdit && <IconButton small label="Edit Kelas" icon={Pencil} onClick={() => onEdit(kelas)} />}
          {onDelete && (
            <IconButton small variant="remove" label="Hapus Kelas" icon={Trash2} onClick={() => onDelete(kelas)} />
          )}
        </span>
      </div>
    )}
  </li>
)

/** One for each grade, in turn. */
const colours = [
  { line: 'border-blue-solid', soft: 'bg-blue-soft text-blue-ink', card: 'hover:border-blue-solid' },
  { line: 'border-emerald-solid', soft: 'bg-emerald-soft text-emerald-ink', card: 'hover:border-emerald-solid' },
  { line: 'border-amber-solid', soft: 'bg-amber-soft text-amber-ink', card: 'hover:border-amber-solid' },
  { line: 'border-violet-solid', soft: 'bg-violet-soft text-violet-ink', card: 'hover:border-violet-solid' },
  { line: 'border-rose-solid', soft: 'bg-rose-soft text-rose-ink', card: 'hover:border-rose-solid' },
  { line: 'border-cyan-solid', soft: 'bg-cyan-soft text-cyan-ink', card: 'hover:border-cyan-solid' },
]

/**
 * Derived from the list, so a field added to its entries is known here at once. The list has six
 * entries, and a seventh grade (index 6) starts again with the first, as 6 % 6 is 0.
 */
type Colour = (typeof colours)[number]
