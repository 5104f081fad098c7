/*
 * Builds the columns of the assignment table and draws the cells in them, two of which can be
 * changed in place. guruMapelColumns hands a row's assignment, with its teacher's load looked up
 * by guru_id, to small cells; judging the load and naming the scope are left to ./rules. Without
 * editing, the hour limit and the scope are plain badges. With it, MaxJp and ScopeCell keep the
 * user's input in their own state while a save runs: a refused number stays in its field, a
 * refused scope falls back to the row's.
 */
import { memo, useLayoutEffect, useRef, useState, type KeyboardEvent } from 'react'

import { getMapelColor } from '@/academic/subjects/rules'
import type { Option } from '@/core/records'
import type { BebanGuru } from '@/curriculum/rules'
import type { TableColumn } from '@/ui/data/Table'
import { Badge } from '@/ui/feedback/Badge'
import { Progress } from '@/ui/feedback/Progress'

import {
  activeUnits,
  isMaxJp,
  isShared,
  judgeLoad,
  scopeName,
  scopeOf,
  unitText,
  type GuruMapel,
  type Scope,
} from './rules'

// A long list is drawn piece by piece: cells that stand already are not drawn again.

export type Loads = Map<string, BebanGuru>

/** What can be changed where it stands. */
export type Editing = {
  /**
   * Must reject when the save fails: MaxJp tells a refusal from a success by that alone.
   */
  onMaxJp: (guru_id: string, max_jp: number) => Promise<unknown>
  onScope: (assignment: GuruMapel, scope: Scope) => Promise<unknown>
  majors: Option<unknown>[]
  classes: Option<unknown>[]
}

type Props = { assignment: GuruMapel; load?: BebanGuru }

/** Where a teacher begins is found at a glance, and what is true of all his rows stands there once. */
const isSameTeacher = (rows: GuruMapel[], index: number) =>
  index > 0 && rows[index - 1]?.guru_id === rows[index]?.guru_id

/**
 * The rows must be the very list that the table draws, in the same order, because a row is
 * compared with the one before it by index. With teachers A, A, B the second row is muted and has
 * neither posts nor load; sorted as A, B, A, both rows of A are written in full.
 */
export const guruMapelColumns = (
  rows: GuruMapel[] = [],
  loads: Loads | undefined,
  editing: Editing | undefined,
): TableColumn<GuruMapel>[] => [
  {
    key: '_guru',
    label: 'Guru',
    className: 'w-1/4 min-w-48 max-w-0 whitespace-normal',
    render: (_, { Guru, guru_id }, index) => {
      const isRepeated = isSameTeacher(rows, index)
      return (
        <>
          <span className={isRepeated ? 'font-normal text-muted' : ''}>{Guru?.nama_guru ?? '-'}</span>
          {!isRepeated && <Posts load={loads?.get(guru_id)} />}
        </>
      )
    },
  },
  {
    key: '_beban',
    label: 'Beban Mengajar',
    className: 'min-w-40',
    // Stays blank until the loads are there, and on the further rows of the same teacher.
    render: (_, assignment, index) =>
      loads && !isSameTeacher(rows, index) && <Load assignment={assignment} load={loads.get(assignment.guru_id)} />,
  },
  {
    key: '_max_jp',
    label: 'Maksimal',
    // Unlike the load, the limit is drawn on repeated rows too, so the arrow keys find a field in
    // each row.
    render: (_, assignment) => (
      <MaxJp assignment={assignment} load={loads?.get(assignment.guru_id)} onSave={editing?.onMaxJp} />
    ),
  },
  {
    key: '_mapel',
    label: 'Mata Pelajaran',
    className: 'w-1/3 min-w-56 max-w-0 whitespace-normal',
    render: (_, assignment) => <Subject assignment={assignment} />,
  },
  {
    key: '_cakupan',
    label: 'Cakupan',
    render: (_, assignment) => <ScopeCell assignment={assignment} editing={editing} />,
  },
]

/** The posts that count as lesson hours. */
export const Posts = ({ load }: { load?: BebanGuru }) =>
  !!load?.positions?.length && (
    <span className="flex flex-wrap gap-1 pb-1">
      {load.positions.map(({ name, ekuivalen_jp }) => (
        <Badge key={name} className="whitespace-normal" title={`Ekuivalensi Jabatan: ${name} (+${ekuivalen_jp} JP)`}>
          🔰 {name} (+{ekuivalen_jp} JP)
        </Badge>
      ))}
    </span>
  )

/**
 * Keyed by the state that judgeLoad returns, as are the inks below; a new state needs an entry in
 * both.
 */
const bars = { exact: 'bg-green-solid', over: 'bg-red-solid', under: 'bg-amber-solid' }
const inks = { exact: 'text-success-ink', over: 'font-medium text-danger-ink', under: 'text-muted' }

export const Load = memo(function Load({ assignment: { Guru }, load }: Props) {
  // The load may be missing, since the map may lack this teacher; judgeLoad gets it as it is,
  // together with Guru, and settles what is shown then.
  const { percent, state, text, lessons, posts } = judgeLoad(load, Guru)
  return (
    <div className="grid gap-1 py-1 text-sm">
      <Progress
        value={percent}
        aria-label={`Beban mengajar ${Guru?.nama_guru ?? ''}`}
        className="h-1.5 border-0 [&_.striped]:hidden"
        indicatorClassName={`bg-none ${bars[state]}`}
      />
      <span className={inks[state]}>{text}</span>
      {posts > 0 && (
        <span className="text-xs text-muted">
          KBM: {lessons} JP + Jabatan: {posts} JP
        </span>
      )}
    </div>
  )
})

type MaxJpProps = Props & { onSave?: Editing['onMaxJp'] }

/**
 * The most that a teacher should teach. It is his own: all rows of his show it. Leaving the field saves it, and Enter
 * and the arrows go to the next row's.
 */
export const MaxJp = memo(function MaxJp({ assignment: { guru_id, Guru }, load, onSave }: MaxJpProps) {
  const { max } = judgeLoad(load, Guru)
  // Undefined means that nothing is typed and the field shows max. An emptied field is '' and
  // stays empty, because ?? falls back on undefined but not on ''.
  const [typed, setTyped] = useState<string>()
  const [isRefused, setRefused] = useState(false)
  const input = useRef<HTMLInputElement>(null)
  // A number that arrives late, from the row before, is to be typed over like the one that stood here.
  useLayoutEffect(() => {
    // Selecting while digits are being typed would let the next key wipe them, so it is done only
    // when nothing is typed here. The focus is checked because other rows of the same teacher get
    // the new max as well.
    if (typed === undefined && document.activeElement === input.current) input.current?.select()
  }, [max, typed])
  // Stands below the hooks, since React needs them called in the same order at each drawing,
  // whether or not the field can be edited.
  if (!onSave) return <Badge>{max} JP</Badge>

  async function leave() {
    const hours = Number(typed)
    // An untouched field gives NaN here and an emptied one 0, so isMaxJp has to judge these too.
    // What it turns down, or what equals the present limit, is dropped without a save and the
    // field shows max again.
    if (!isMaxJp(hours) || hours === max) return setTyped(undefined)
    try {
      await onSave!(guru_id, hours)
      setRefused(false)
      // The user may have come back and typed on while the save ran. If 30 was sent and the field
      // now holds 32, the 32 is kept; if it still holds 30, it makes way for max.
      setTyped((now) => (now === typed ? undefined : now))
    } catch {
      setRefused(true) // the toast has told why; the number stays to be tried again
    }
  }
  // Turning the wheel over the field takes the focus away, so that scrolling the page does not
  // change the number; like any other blur, it also saves what was typed.
  return (
    <span className="flex items-center gap-1.5 text-sm text-muted">
      <input
        ref={input}
        type="number"
        inputMode="numeric"
        min={1}
        max={100}
        data-max-jp=""
        aria-label={`Beban maksimal ${Guru?.nama_guru ?? 'Guru'}`}
        aria-invalid={isRefused || undefined}
        title="Gunakan tombol Panah Atas / Bawah di keyboard untuk navigasi antar baris"
        className="control h-control-sm w-14 [appearance:textfield] px-2 text-right tabular-nums [&::-webkit-inner-spin-button]:appearance-none"
        value={typed ?? max}
        onFocus={({ target }) => target.select()}
        onChange={({ target }) => setTyped(target.value)}
        onBlur={() => void leave()}
        onKeyDown={goToNeighbour}
        onWheel={({ currentTarget }) => currentTarget.blur()}
      />
      JP
    </span>
  )
})

const steps: Record<string, number> = { ArrowDown: 1, Enter: 1, ArrowUp: -1 }

/**
 * Moves through the fields marked data-max-jp in the order they stand in the table. Blurring
 * starts the save through leave, and the neighbour is focused 50 ms later without waiting for the
 * answer. In the first row ArrowUp looks up index -1 and finds nothing, so the field is just left;
 * the same holds for going down from the last.
 */
function goToNeighbour(event: KeyboardEvent<HTMLInputElement>) {
  const step = steps[event.key]
  if (!step) return
  // Otherwise the arrows would also step the number up or down, as number inputs do.
  event.preventDefault()
  const field = event.currentTarget
  const fields = [...(field.closest('table')?.querySelectorAll<HTMLInputElement>('[data-max-jp]') ?? [])]
  const next = fields[fields.indexOf(field) + step]
  field.blur()
  setTimeout(() => next?.focus(), 50)
}

export const Subject = memo(function Subject({ assignment }: { assignment: GuruMapel }) {
  const name = assignment.Mapel?.nama_mapel ?? '-'
  // Gets the raw name, not the '-' that stands in for a missing one, so getMapelColor itself
  // decides the colour of no subject.
  const { dotHex, badge } = getMapelColor(assignment.Mapel?.nama_mapel)
  const units = activeUnits(assignment)
  return (
    <div className="grid justify-items-start gap-1 py-1">
      <span className="flex items-center gap-2">
        <span
          className="size-2.5 shrink-0 rounded-full"
          style={{ background: dotHex }}
          title={`Warna aSC TimeTables: ${name}`}
        />
        <Badge className={`border text-sm whitespace-normal ${badge}`}>{name}</Badge>
      </span>
      {isShared(assignment) && (
        <span className="flex flex-wrap gap-1">
          <Badge variant="info">Kolaborasi ({units.length} Unit)</Badge>
          {units.map((unit) => (
            <Badge key={unit.id} variant="outline" className="whitespace-normal">
              {unitText(unit)}
            </Badge>
          ))}
        </span>
      )}
    </div>
  )
})

const scopeLooks = {
  KELAS: 'bg-blue-soft text-blue-ink',
  JURUSAN: 'bg-violet-soft text-violet-ink',
  GLOBAL: 'bg-emerald-soft text-emerald-ink',
}
/**
 * A scope is a kind, with the id of its target after a colon where it has one: 'KELAS:7' gives
 * KELAS, and 'GLOBAL', having no colon, gives itself. The cast is not checked, so a new kind needs
 * an entry in scopeLooks and in marks.
 */
const kindOf = (scope: Scope) => scope.split(':')[0] as keyof typeof scopeLooks
const lookOf = (scope: Scope) => scopeLooks[kindOf(scope)]

type ScopeProps = { assignment: GuruMapel; editing?: Editing }

export const ScopeCell = memo(function ScopeCell({ assignment, editing }: ScopeProps) {
  // The scope just chosen, shown in place of the row's own and locking the list until the save has
  // ended.
  const [pending, setPending] = useState<Scope>()
  // Hundreds of rows with fifty choices each: only the list in use is written out.
  const [isOpen, open] = useState(false)
  const scope = pending ?? scopeOf(assignment)
  if (!editing) return <Badge className={lookOf(scope)}>{scopeName(assignment)}</Badge>

  async function change(next: Scope) {
    setPending(next)
    // The rejection is caught here so that the next line runs either way; after a failure the list
    // falls back to the row's scope.
    await editing!.onScope(assignment, next).catch(() => {}) // its toast has told why
    setPending(undefined)
  }
  // Pressing or focusing writes out the full list before a choice is made. It also stays written
  // out while a save is pending, because the single option is labelled from the assignment, which
  // may still carry the old scope.
  return (
    <select
      aria-label={`Cakupan ${assignment.Mapel?.nama_mapel ?? ''}, ${assignment.Guru?.nama_guru ?? ''}`}
      title="Klik untuk ubah cakupan (Global / Jurusan / Kelas)"
      disabled={!!pending}
      value={scope}
      className={`control h-control-sm w-48 cursor-pointer truncate border-transparent px-2 text-sm font-medium hover:border-line-strong disabled:opacity-60 ${lookOf(scope)}`}
      onPointerDown={() => open(true)}
      onFocus={() => open(true)}
      onBlur={() => open(false)}
      onChange={({ target }) => void change(target.value as Scope)}
    >
      {isOpen || pending ? (
        <Scopes {...editing} assignment={assignment} />
      ) : (
        <option value={scope}>{marked(assignment)}</option>
      )}
    </select>
  )
})

const marks = { KELAS: '🏫', JURUSAN: '🎓', GLOBAL: '🌐' }
const marked = (assignment: GuruMapel) => `${marks[kindOf(scopeOf(assignment))]} ${scopeName(assignment)}`

function Scopes({ assignment, majors, classes }: Editing & { assignment: GuruMapel }) {
  const { kelas_id, jurusan_id } = assignment
  // A row may point at a class or major that is not among the choices. It then gets an option of
  // its own, or the select would have no option matching its value. The class is looked for first,
  // and the major only when there is no class.
  const isOffered = [...majors, ...classes].some(({ value }) => value === (kelas_id ?? jurusan_id))
  return (
    <>
      {(kelas_id || jurusan_id) && !isOffered && <option value={scopeOf(assignment)}>{marked(assignment)}</option>}
      <option value="GLOBAL">🌐 Global (Semua Kelas)</option>
      {majors.length > 0 && (
        <optgroup label="── Khusus Jurusan ──">
          {majors.map(({ value, label }) => (
            <option key={value} value={`JURUSAN:${value}`}>
              🎓 Jurusan {label}
            </option>
          ))}
        </optgroup>
      )}
      {classes.length > 0 && (
        <optgroup label="── Khusus Kelas/Rombel ──">
          {classes.map(({ value, label }) => (
            <option key={value} value={`KELAS:${value}`}>
              🏫 Kelas {label}
            </option>
          ))}
        </optgroup>
      )}
    </>
  )
}
