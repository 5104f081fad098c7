/*
 * Shows the classes by grade or in a table and lets the user put each into a shift. The
 * assignments live in the parent's `shiftConfig`: a choice goes from `ShiftChoice` or a grade's
 * button through `assign` to `assignClasses`, and the new config goes out by
 * `onShiftConfigChange`. Only the chosen view is local state. In read-only use `assign` is
 * undefined, and the components below then leave out their controls.
 */
import clsx from 'clsx'
import { Check, Moon, School, Sun, Sunset } from 'lucide-react'
import { useState } from 'react'

import { useIsMobile } from '@/core/breakpoints'
import type { LessonHourConfig } from '@/schedule/rules'
import { AppButton } from '@/ui/controls/AppButton'
import { TabSwitcher } from '@/ui/controls/Tabs'
import { Tabular } from '@/ui/data/Tabular'
import { Badge } from '@/ui/feedback/Badge'
import { Notice } from '@/ui/feedback/Feedback'
import { SearchableSelect } from '@/ui/select/SearchableSelect'

import {
  assignClasses,
  assignedCount,
  displayLabel,
  gradeCaption,
  groupByGrade,
  shortShiftName,
  shownShift,
  type GradeGroup,
  type KelasItem,
} from './classGroups'
import type { PanelProps } from './JamKBMView'

/**
 * `shiftConfig` is omitted before it is added as optional, because an intersection with a required
 * property would keep it required.
 */
type Props = Omit<PanelProps, 'shiftConfig'> & { shiftConfig?: LessonHourConfig; kelasList: KelasItem[] }

/** Without `assign` the shifts are only shown. */
type Assigning = { config: LessonHourConfig; assign?: (classes: KelasItem[], shiftId: string) => void }

/**
 * `as const` keeps the ids as the literals that the state of `view` is made of, where a plain
 * array would widen them to string.
 */
const views = [
  { id: 'TREE', label: 'Pohon Tingkat' },
  { id: 'TABLE', label: 'Tabel Ringkas' },
] as const

/**
 * The order counts: a shift takes its icon and colours by its place in the config, not by its name
 * or hours.
 */
const styles = [
  { Icon: Sun, colours: 'bg-amber-soft text-amber-ink' },
  { Icon: Sunset, colours: 'bg-indigo-soft text-indigo-ink' },
  { Icon: Moon, colours: 'bg-teal-soft text-teal-ink' },
]
/**
 * The remainder starts over after the third style, so a fourth shift at place 3 gets 3 % 3 = 0,
 * the sun again. It also keeps the index within the array, which is what the `!` relies on.
 */
const styleAt = (place: number) => styles[place % styles.length]!

/**
 * Stands in while there is no config: no badges appear, and each class shows no shift.
 */
const noShifts: LessonHourConfig = { shifts: [], class_assignments: {} }

/** Which class is taught in which shift. */
export default function JamKBMClassAssignmentPanel(props: Props) {
  const { shiftConfig: config = noShifts, kelasList, onShiftConfigChange, readOnly } = props
  const [view, setView] = useState<'TREE' | 'TABLE'>('TREE')
  const isMobile = useIsMobile()
  // This return has to stay below the hooks. The list may be empty on one render and filled on the
  // next, and React needs the same hooks in the same order on both.
  if (!kelasList.length) {
    return (
      <Notice
        icon={School}
        title="Belum ada data rombel kelas"
        text="Tambahkan kelas terlebih dahulu di modul Manajemen Akademik"
      />
    )
  }

  // `assign` works from the config of this render and keeps nothing itself. Two calls in a row
  // before the parent renders again would both start from the same config, and the second would
  // drop the first one's change; several classes therefore go into one call.
  const assigning: Assigning = {
    config,
    assign: readOnly ? undefined : (classes, shiftId) => onShiftConfigChange(assignClasses(config, classes, shiftId)),
  }
  // The phone's list and the tree share these elements; `isInTree` alone decides between their two
  // looks.
  const groups = groupByGrade(kelasList).map((group) => (
    <Grade key={group.grade} group={group} isInTree={!isMobile} {...assigning} />
  ))
  // On a phone the list is shown whatever `view` holds, and the switcher is hidden. The choice is
  // kept, so a window that grows wide again returns to the view chosen before.
  return (
    <>
      <div className="flex flex-wrap items-center gap-2 border-b px-gutter py-2 lg:px-3">
        <span className="text-sm text-muted">Distribusi:</span>
        {config.shifts.map(({ id, name }, place) => {
          // `ShiftChoice` picks its style by the same place, so a shift's badge and its pressed
          // button have the same colours.
          const { Icon, colours } = styleAt(place)
          return (
            <Badge key={id} className={colours}>
              <Icon aria-hidden /> {`${name} · ${assignedCount(config, id)} Kelas`}
            </Badge>
          )
        })}
        {!isMobile && (
          <div className="ml-auto">
            <TabSwitcher aria-label="Tampilan" options={views} activeTab={view} onChange={setView} />
          </div>
        )}
      </div>
      {isMobile ? (
        <div className="divide-y">{groups}</div>
      ) : view === 'TREE' ? (
        <div className="p-3">
          <div className="mx-auto w-fit rounded-md bg-work-soft px-4 py-2 text-center text-work-ink">
            <p className="text-sm">Distribusi Operasional</p>
            <p className="font-bold">PENUGASAN SHIFT KELAS</p>
          </div>
          <div className="mx-auto h-4 w-px bg-line-strong" />
          <div className="grid grid-cols-[repeat(auto-fit,minmax(17rem,1fr))] gap-x-4 border-t border-line-strong">
            {groups}
          </div>
        </div>
      ) : (
        <Tabular
          compact
          data={kelasList}
          rowKey={({ value }) => value}
          emptyMessage="Tidak ada data kelas yang terdaftar"
          columns={[
            { key: 'no', label: 'No', className: 'w-12', render: (_, index) => index + 1 },
            { key: 'nama', label: 'Nama Kelas', className: 'font-medium', render: displayLabel },
            { key: 'tingkat', label: 'Tingkat', render: ({ tingkat }) => gradeCaption(tingkat) },
            {
              key: 'shift',
              label: 'Alokasi Shift KBM',
              // A table row has room for the full shift name and its icon; the lists by grade
              // leave `inFull` out and get the short name.
              render: (kelas) => <ShiftChoice kelas={kelas} inFull {...assigning} />,
            },
          ]}
        />
      )}
    </>
  )
}

/**
 * `config` and `assign` are gathered in `assigning` so that they can be passed on whole to each
 * `ShiftChoice`.
 */
function Grade({ group, isInTree, ...assigning }: Assigning & { group: GradeGroup; isInTree: boolean }) {
  const { config, assign } = assigning
  // The capitals are made in the text itself, so in the tree they also reach the section's label
  // and the buttons' titles.
  const caption = isInTree ? gradeCaption(group.grade).toUpperCase() : gradeCaption(group.grade)
  const count = `${group.classes.length} Rombel`
  // The buttons for a whole grade appear only if there are exactly two shifts, the same condition
  // under which each class has a pair of buttons. They pass all classes of the group in one call,
  // so that the parent gets a single new config.
  return (
    <section aria-label={caption} className="min-w-0">
      {isInTree && <div className="mx-auto h-4 w-px bg-line-strong" />}
      <div
        className={clsx('grid gap-2 bg-sunken px-gutter py-2 lg:px-3', isInTree && 'justify-items-center rounded-md')}
      >
        <h3 className="font-semibold">
          {caption} <span className="text-sm font-normal text-muted">{isInTree ? `(${count})` : count}</span>
        </h3>
        {assign && config.shifts.length === 2 && (
          <div className="flex flex-wrap gap-2">
            {config.shifts.map(({ id, name }) => (
              <AppButton
                key={id}
                variant="outline"
                size="sm"
                title={`Alokasikan semua kelas ${caption} ke ${name}`}
                onClick={() => assign(group.classes, id)}
              >
                Semua {shortShiftName(name)}
              </AppButton>
            ))}
          </div>
        )}
      </div>
      <ul className="divide-y">
        {group.classes.map((kelas) => (
          <li key={kelas.value} className="flex min-h-row items-center justify-between gap-2 px-gutter py-1 lg:px-1">
            <span className={clsx('font-medium', isInTree && 'uppercase')}>{displayLabel(kelas)}</span>
            <ShiftChoice kelas={kelas} {...assigning} />
          </li>
        ))}
      </ul>
    </section>
  )
}

/**
 * Takes one of three forms: plain text without `assign`, a pair of buttons for exactly two shifts,
 * and a searchable list for any other number.
 */
function ShiftChoice({ kelas, inFull, config, assign }: Assigning & { kelas: KelasItem; inFull?: boolean }) {
  const current = shownShift(config, kelas.value)
  const label = `Shift ${displayLabel(kelas)}`
  // A class for which `shownShift` finds nothing is shown as '-'.
  if (!assign) return <span className="text-muted">{current?.name ?? '-'}</span>
  // An empty id from the list is ignored, so clearing the field does not take a class out of its
  // shift.
  if (config.shifts.length !== 2) {
    return (
      <SearchableSelect
        aria-label={label}
        className="w-52 shrink-0"
        placeholder="Pilih shift..."
        searchPlaceholder="Pilih shift..."
        emptyMessage="Tidak ditemukan."
        options={config.shifts.map(({ id, name }) => ({ value: id, label: name }))}
        value={current?.id ?? ''}
        onValueChange={(id) => id && assign([kelas], id)}
      />
    )
  }
  // Only two shifts get this far, so the places are 0 and 1 and the icons are the sun and the
  // sunset.
  return (
    <div role="group" aria-label={label} className="inline-flex shrink-0 gap-0.5 rounded-md border p-0.5">
      {config.shifts.map((shift, place) => {
        const { Icon, colours } = styleAt(place)
        // Compares the objects themselves, not their ids. It holds only as long as `shownShift`
        // returns an element of `config.shifts`; with a copy, neither button would look pressed.
        const isCurrent = shift === current
        // In full form both buttons carry their shift's icon. In short form only the current one
        // has an icon, a tick, so that the choice does not rest on colour alone.
        return (
          <AppButton
            key={shift.id}
            variant="ghost"
            size="sm"
            aria-pressed={isCurrent}
            className={isCurrent ? colours : 'font-normal'}
            onClick={() => assign([kelas], shift.id)}
          >
            {inFull ? <Icon aria-hidden /> : isCurrent && <Check aria-hidden />}
            {inFull ? shift.name : shortShiftName(shift.name)}
          </AppButton>
        )
      })}
    </div>
  )
}
