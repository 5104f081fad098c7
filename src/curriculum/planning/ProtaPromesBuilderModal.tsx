/*
 * Builds the yearly programme, which assigns goals to semesters, or the semester programme, which
 * assigns them to weeks. Each kind is a component with its own planning state and choices. Both
 * turn the flow into a context, make a paper from it and the choices, and leave printing and
 * saving to DerivedDocument. The semester programme also needs the academic calendar, from which
 * it learns which weeks can be taught. WeekGrid only displays its plan and reports clicks back as
 * keys.
 */
import { useQuery } from '@tanstack/react-query'
import clsx from 'clsx'
import { Check, WandSparkles } from 'lucide-react'
import { useState } from 'react'

import { kalenderQueries } from '@/academic/calendar/queries'
import { AppButton } from '@/ui/controls/AppButton'
import { Checkbox } from '@/ui/controls/Checkbox'
import { toggled } from '@/ui/controls/Chip'
import { TabSwitcher } from '@/ui/controls/Tabs'
import { Reading } from '@/ui/feedback/Feedback'

import { contextOf, DerivedDocument } from './DerivedDocument'
import { halfOf, promesPaper, protaPaper, semesterTotals, type Goal, type Marks } from './papers'
import { hoursOf } from './rules'
import { usePlanning, type BuilderModalProps } from './usePlanning'
import { proposeTicks, tickKey, weeksOfSemester, type Week } from './weeks'

const halves = [
  { id: 'GANJIL', label: 'Ganjil' },
  { id: 'GENAP', label: 'Genap' },
] as const

/**
 * The kinds are separate components because they call different hooks, and hooks may not depend on
 * a condition within one component.
 */
export default function ProtaPromesBuilderModal({ kind, ...props }: BuilderModalProps & { kind: 'PROTA' | 'PROMES' }) {
  return kind === 'PROTA' ? <YearlyProgramme {...props} /> : <SemesterProgramme {...props} />
}

function YearlyProgramme({ onClose, onSaved, ...props }: BuilderModalProps) {
  const planning = usePlanning(props)
  // Holds only the goals whose half was set by hand. For the others halfOf settles the half, so
  // the switch has a value before anything is chosen.
  const [marks, setMarks] = useState<Marks>({})
  const context = contextOf(planning)
  // The switches, the paper and the totals below read the same marks, so moving a goal to the
  // other half shows in all three at once.
  return (
    <DerivedDocument
      title="Susun Program Tahunan (PROTA)"
      planning={planning}
      paper={protaPaper(context, marks)}
      isUnsaved={Object.keys(marks).length > 0}
      onSaved={onSaved}
      onClose={onClose}
    >
      <ol className="divide-y">
        {context.goals.map((goal, i) => (
          <li key={goal.key} className="flex flex-wrap items-center justify-end gap-x-3 gap-y-1 py-2">
            <div className="min-w-0 grow basis-64">
              <p className="font-medium">
                {i + 1}. {goal.kode_tp} · {goal.judul_materi}
              </p>
              <p className="truncate text-sm text-muted">{goal.deskripsi_tp}</p>
            </div>
            <TabSwitcher
              aria-label={`Semester ${goal.judul_materi}`}
              options={halves}
              activeTab={halfOf(marks, goal)}
              onChange={(half) => setMarks({ ...marks, [goal.key]: half })}
            />
            <span className="w-12 text-right font-medium">{goal.alokasi_jp} JP</span>
          </li>
        ))}
      </ol>
      <p className="border-t pt-2 text-right font-semibold">
        {semesterTotals(context.goals, marks)} • Setahun: {hoursOf(context.goals)} JP
      </p>
    </DerivedDocument>
  )
}

/** The weeks that are ticked, and the goals that are not taught in the semester. */
type Plan = { ticks: string[]; leftOut: string[] }

/**
 * Keeps one plan per semester and works out the weeks, the remaining goals and the paper from it
 * on each render.
 */
function SemesterProgramme({ onClose, onSaved, ...props }: BuilderModalProps) {
  const planning = usePlanning(props)
  const semesterId = planning.semester?.id ?? ''
  // What is ticked for one semester says nothing of another.
  const [plans, setPlans] = useState<Record<string, Plan>>({})
  // A semester that was not touched yet starts with an empty plan. It is not stored until
  // something changes.
  const { ticks, leftOut } = plans[semesterId] ?? { ticks: [], leftOut: [] }
  // Replaces the given part and keeps the rest: change({ ticks }) leaves leftOut as it was, and
  // the plans of other semesters stay.
  const change = (part: Partial<Plan>) => setPlans({ ...plans, [semesterId]: { ticks, leftOut, ...part } })
  // Does not run before the year is known. A disabled query has no data either, so the waiting
  // state below tests for the year as well; otherwise the dialog would wait without end.
  const calendar = useQuery({ ...kalenderQueries.events(planning.year?.id), enabled: !!planning.year })
  const context = contextOf(planning)
  // Matches a name that contains "genap" in any case or ends in 2, so "Semester 2" is the second
  // half and "Semester 1" is not. A missing name counts as the first.
  const isSecond = /genap|2$/i.test(planning.semester?.nama_semester ?? '')
  // Depends on the school year, the half, the calendar's events and the semester's days. Until the
  // calendar has arrived the list is made from no events, and isWaiting keeps it from being
  // printed or saved.
  const weeks = weeksOfSemester(
    context.tahun,
    isSecond ? 'GENAP' : 'GANJIL',
    calendar.data ?? [],
    planning.semesterDays,
  )
  // The paper and the automatic filling get these goals only. The grid gets all of them, or a goal
  // that was left out could not be brought back.
  const goals = context.goals.filter(({ key }) => !leftOut.includes(key))
  const semester = isSecond ? 'Genap' : 'Ganjil'
  // Ticks in any semester's plan count as unsaved, so changing the period does not silence the
  // question on closing. The automatic filling replaces the current semester's ticks instead of
  // adding to them. A week is effective when it has no label, and that is what the number above
  // the grid counts.
  return (
    <DerivedDocument
      title={`Susun Program Semester ${semester} (PROMES)`}
      planning={planning}
      paper={promesPaper({ ...context, goals }, semester, weeks, ticks)}
      isUnsaved={Object.values(plans).some((plan) => plan.ticks.length > 0)}
      isWaiting={!!planning.year && !calendar.data}
      onSaved={onSaved}
      onClose={onClose}
    >
      {planning.year && !calendar.data ? (
        <Reading query={calendar} name="Kalender akademik" />
      ) : (
        <>
          <div className="mb-2 flex flex-wrap items-center justify-between gap-2">
            <p className="text-sm text-muted">
              {weeks.filter(({ label }) => !label).length} minggu efektif menurut kalender akademik. Lepas centang TP
              yang tidak diajarkan semester ini.
            </p>
            <AppButton variant="outline" size="sm" onClick={() => change({ ticks: proposeTicks(goals, weeks) })}>
              <WandSparkles aria-hidden /> Isi Otomatis
            </AppButton>
          </div>
          <WeekGrid
            goals={context.goals}
            leftOut={leftOut}
            weeks={weeks}
            ticks={ticks}
            onTick={(key) => change({ ticks: toggled(ticks, key) })}
            onGoal={(key) => change({ leftOut: toggled(leftOut, key) })}
          />
        </>
      )}
    </DerivedDocument>
  )
}

type GridProps = {
  goals: Goal[]
  /**
   * Goal keys. A goal is taught unless it is listed here, so an empty list means that all are.
   */
  leftOut: string[]
  weeks: Week[]
  /**
   * Keys made by tickKey from a goal and a week, not goal keys. onTick reports the same kind.
   */
  ticks: string[]
  onTick: (key: string) => void
  onGoal: (key: string) => void
}

/**
 * The month headings come from the weeks numbered 1, and each spans four columns. This holds only
 * while every month has exactly four consecutive weeks: six months give six headings over 24
 * columns. A fifth week would push the headings out of line with the numbers below.
 */
const WeekGrid = ({ goals, leftOut, weeks, ticks, onTick, onGoal }: GridProps) => (
  <div className="overflow-x-auto">
    <table className="w-full text-center text-sm [&_:is(td,th)]:border [&_th]:font-medium">
      <thead className="bg-sunken">
        <tr>
          <th rowSpan={2} className="sticky left-0 min-w-36 bg-sunken px-2 text-left">
            Tujuan Pembelajaran
          </th>
          <th rowSpan={2} className="px-2">
            JP
          </th>
          {weeks
            .filter(({ number }) => number === 1)
            .map(({ month }) => (
              <th key={month} colSpan={4}>
                {month}
              </th>
            ))}
        </tr>
        <tr>
          {weeks.map(({ key, number }) => (
            <th key={key}>{number}</th>
          ))}
        </tr>
      </thead>
      <tbody>
        {goals.map((goal) => (
          <tr key={goal.key}>
            <th scope="row" className="sticky left-0 bg-raised px-2 py-1 text-left">
              <Checkbox
                label={`${goal.kode_tp} ${goal.judul_materi}`}
                checked={!leftOut.includes(goal.key)}
                onCheckedChange={() => onGoal(goal.key)}
              />
            </th>
            <td>{goal.alokasi_jp}</td>
            {weeks.map((week) => {
              // A week is closed by its label for all goals, and by leftOut for one goal's whole
              // row.
              const isOff = !!week.label || leftOut.includes(goal.key)
              // Being off outweighs a stored tick. Leaving a goal out keeps its ticks in the plan
              // but hides them, and they reappear when the goal is taken back, unless they were
              // replaced meanwhile.
              const isTicked = !isOff && ticks.includes(tickKey(goal.key, week))
              // The cross marks only weeks closed by the calendar. The cells of a goal that was
              // left out are greyed and blank.
              return (
                <td
                  key={week.key}
                  className={clsx('w-8 p-0', isOff && 'bg-sunken text-muted', isTicked && 'bg-work-soft text-work-ink')}
                >
                  <button
                    type="button"
                    aria-label={`${goal.judul_materi}, ${week.month} minggu ${week.number}`}
                    aria-pressed={isTicked}
                    title={week.label && `Non-Efektif: ${week.label}`}
                    disabled={isOff}
                    className="grid h-10 w-full min-w-8 place-items-center disabled:cursor-not-allowed"
                    onClick={() => onTick(tickKey(goal.key, week))}
                  >
                    {week.label ? '×' : isTicked && <Check aria-hidden size={16} />}
                  </button>
                </td>
              )
            })}
          </tr>
        ))}
      </tbody>
    </table>
  </div>
)
