/*
 * Draws one table per module, with a row for each role or post and a column for each class of
 * action. It keeps no grants of its own: a tick builds the row's whole new permission list, hands
 * it to onUpdatePermissions, and the boxes are worked out again from the rows that come back in.
 * Boxes for a column, a row and a single right all go through the same two helpers, one that reads
 * the state and one that applies a change. To keep long pages light, a module is wrapped in
 * WhenNear with an estimated height, its rows are added in steps, and a row is memoised.
 */
import clsx from 'clsx'
import { ArrowUp, Save } from 'lucide-react'
import { memo, useMemo, type ReactNode } from 'react'

import { AppButton, IconButton } from '@/ui/controls/AppButton'
import { Checkbox, type Checked } from '@/ui/controls/Checkbox'
import { Icon } from '@/ui/controls/Icon'
import { useGrowing } from '@/ui/data/rows'
import { Badge, type BadgeVariant } from '@/ui/feedback/Badge'

import { LockedRow } from './LockedRow'
import {
  actionClasses,
  classifyPermissionAction,
  formatPermissionLabel,
  pickModuleIcon,
  type PermissionActionClass,
  type PermissionModuleGroup,
} from './permissions'
import { RowName } from './RowName'
import type { Permission } from './rules'
import type { RowTicks } from './ticks'
import { WhenNear } from './WhenNear'

/** Somebody who can be given rights: a role or a post. */
export type GrantRow = {
  /**
   * Comes back as the first argument of onUpdatePermissions and is what a row's own button is
   * built from.
   */
  id: string
  name: string
  note?: string | null
  school?: string
  /** Unknown when they could not be read. The row is then locked, or a save would wipe them. */
  permissions?: string[]
  /** Those of them that are not saved yet. */
  ticks?: RowTicks
}

type Props = {
  heading: string
  rows: GrantRow[]
  groups: PermissionModuleGroup[]
  /** What a right is called whose code says no more than its class. */
  bareLabel?: (kind: PermissionActionClass) => string
  /** A row's own button. */
  action?: (id: string) => ReactNode
  /** Is handed the row's whole new list. */
  onUpdatePermissions: (id: string, permissions: string[]) => void
  /**
   * Takes no module, so the button in each module's header starts the same save, and isSaving and
   * hasUnsavedChanges show on all of them alike.
   */
  onSave: () => void
  isSaving: boolean
  hasUnsavedChanges: boolean
  /** Reads again what is missing in the locked rows. */
  onRetry: () => void
}

/** One grid a module: who may do what in it. */
export const PermissionGrid = ({ groups, ...grid }: Props) => (
  <div className="grid grid-cols-1 gap-2 lg:gap-3">
    {groups.map((group) => (
      <WhenNear key={group.name} id={anchorOf(group.name)} height={heightOf(group, grid.rows.length)}>
        <Block group={group} {...grid} />
      </WhenNear>
    ))}
  </div>
)

/**
 * Each run of white space becomes one hyphen, so 'Data Siswa' gives 'module-Data-Siswa'. A jump to
 * a module has to build its target with this function, or it will miss the id set on the wrapper.
 */
export const anchorOf = (title: string) => `module-${title.replace(/\s+/g, '-')}`

/**
 * A class without permissions keeps its place with an empty list, so the modules all have the same
 * columns in the order of actionClasses.
 */
const classesOf = ({ permissions }: PermissionModuleGroup) =>
  actionClasses.map((kind) => ({
    kind,
    permissions: permissions.filter((permission) => classifyPermissionAction(permission) === kind),
  }))

/** About as high as it will be, so that a jump to a module further down arrives there. */
const heightOf = (group: PermissionModuleGroup, rows: number) =>
  50 + Math.min(600, 40 + rows * 30 * Math.max(...classesOf(group).map(({ permissions }) => permissions.length)))

/**
 * The satisfies check makes a class without a colour a type error, yet leaves the literal types of
 * the values as they are.
 */
const colours = {
  VIEW: 'info',
  CREATE: 'success',
  UPDATE: 'warning',
  DELETE: 'danger',
  OTHER: 'neutral',
} satisfies Record<PermissionActionClass, BadgeVariant>

const edge = 'border-r-2 border-r-neutral-line'
/**
 * The name column stays put while the table scrolls sideways. Cells that use this add their own
 * z-index and background, or the boxes would show through as they pass beneath.
 */
const nameCell = `sticky left-0 w-60 min-w-36 max-w-[50vw] lg:min-w-60 px-3 text-left ${edge}`

/** What a box stands for that is ticked when all of these are granted. */
const stateOf = (codes: string[], holders: string[][]): Checked => {
  // With codes a and b, holders [a, b] and [a] give 'indeterminate', a lone holder [c] gives
  // false, and [a, b] alone gives true. An empty list of codes or holders also counts as all
  // granted, which is why the column header draws no box in those cases.
  const all = holders.every((held) => codes.every((code) => held.includes(code)))
  if (all) return true
  return holders.some((held) => codes.some((code) => held.includes(code))) && 'indeterminate'
}

/**
 * Returns a new list and leaves codes outside the given ones alone, so rights from other modules
 * survive. From [a, b], switching b and c on gives [a, b, c] without a double, and switching them
 * off gives [a].
 */
const grant = (held: string[], codes: string[], isOn: boolean) =>
  isOn ? [...held, ...codes.filter((code) => !held.includes(code))] : held.filter((code) => !codes.includes(code))

function Block(props: Omit<Props, 'groups'> & { group: PermissionModuleGroup }) {
  const { group, heading, rows, bareLabel, action } = props
  const { onUpdatePermissions, onSave, isSaving, hasUnsavedChanges, onRetry } = props
  // Every row gets this same array. Were it built anew on each render, the memo on Row would never
  // find its props equal.
  const classes = useMemo(() => classesOf(group), [group])
  // Only the first count rows are drawn. The thin element below the table, present until all rows
  // are in, is the marker handed to this hook.
  const { count, isComplete, end } = useGrowing(rows, 20)
  // Taken from all rows, not just the drawn ones, so Select All also reaches those further down.
  // An empty list is truthy and counts as open; only a row whose permissions are missing is left
  // out.
  const open = rows.filter((row) => row.permissions)
  const titleId = `${anchorOf(group.name)}-title`

  function grantAll(codes: string[], isOn: boolean) {
    for (const { id, permissions = [] } of open) {
      // A grant only adds or only removes, so an equal length means that nothing changed and the
      // row need not be reported. A row holding a, given a and b, grows from 1 to 2 and is passed
      // on; one that holds both already is skipped.
      const next = grant(permissions, codes, isOn)
      if (next.length !== permissions.length) onUpdatePermissions(id, next)
    }
  }
  return (
    <section aria-labelledby={titleId} className="card">
      <header className="flex min-h-12 items-center gap-2 border-b px-gutter py-1.5 lg:px-3">
        <Icon icon={pickModuleIcon(group.name)} size={18} className="shrink-0" />
        <h2 id={titleId} className="min-w-0 grow truncate text-lg font-semibold" title={group.name}>
          {group.name}
        </h2>
        <AppButton
          size="sm"
          className="max-lg:hidden"
          variant={hasUnsavedChanges ? 'ecosystemSubtle' : 'ghost'}
          isLoading={isSaving}
          onClick={onSave}
        >
          {!isSaving && <Save aria-hidden />} {hasUnsavedChanges ? 'Simpan Perubahan' : 'Simpan'}
        </AppButton>
        <IconButton
          small
          label="Kembali ke atas"
          icon={ArrowUp}
          onClick={() => scrollTo({ top: 0, behavior: 'smooth' })}
        />
      </header>
      <div className="max-h-150 overflow-auto overscroll-x-contain">
        <table className="w-full border-separate border-spacing-0 text-sm">
          <thead className="sticky top-0 z-20">
            <tr>
              <th className={`${nameCell} z-10 border-b bg-sunken py-2 font-medium text-muted`}>{heading}</th>
              {classes.map(({ kind, permissions }) => {
                const codes = permissions.map(({ id }) => id)
                return (
                  <th
                    key={kind}
                    className={clsx(
                      'border-b bg-sunken px-3 py-1.5 text-left font-medium whitespace-nowrap',
                      codes.length > 0 && 'min-w-44',
                    )}
                  >
                    <div className="flex items-center justify-between gap-2">
                      <Badge variant={colours[kind]}>{kind}</Badge>
                      {codes.length > 0 && open.length > 0 && (
                        <Box
                          checked={stateOf(
                            codes,
                            open.map((row) => row.permissions ?? []),
                          )}
                          onChange={(isOn) => grantAll(codes, isOn)}
                        >
                          Select All
                        </Box>
                      )}
                    </div>
                  </th>
                )
              })}
            </tr>
          </thead>
          <tbody>
            {rows.slice(0, count).map((row, i) => (
              <Row
                key={row.id}
                {...row}
                classes={classes}
                isFifth={i % 5 === 4}
                bareLabel={bareLabel}
                action={action}
                onUpdate={onUpdatePermissions}
                onRetry={onRetry}
              />
            ))}
          </tbody>
        </table>
        {!isComplete && <div ref={end} className="h-px" />}
      </div>
    </section>
  )
}

type RowProps = GrantRow &
  Pick<Props, 'bareLabel' | 'action' | 'onRetry'> & {
    classes: { kind: PermissionActionClass; permissions: Permission[] }[]
    /** A stronger line helps the eye along. */
    isFifth: boolean
    onUpdate: Props['onUpdatePermissions']
  }

/** Of nearly two hundred rows, only the one that changes is drawn again. */
const Row = memo(function Row(props: RowProps) {
  // The memo compares these props one by one. A new row object does no harm, since its fields are
  // spread, but permissions, ticks and the callbacks must keep their identity for a row that did
  // not change.
  const { id, name, note, school, permissions, ticks, classes, isFifth, bareLabel, action, onUpdate, onRetry } = props
  const cell = clsx('border-b px-3 py-1.5 align-top', isFifth && 'border-b-neutral-line')
  // Covers this module only: the box beside the name neither counts nor changes the rights a row
  // holds in other modules.
  const codes = classes.flatMap((one) => one.permissions.map((permission) => permission.id))
  // Does nothing without a known list, because the new list is built from the old one and would
  // otherwise drop what the row really holds.
  const change = (changed: string[], isOn: boolean) => permissions && onUpdate(id, grant(permissions, changed, isOn))
  return (
    <tr className="group">
      <th scope="row" className={`${cell} ${nameCell} z-10 bg-surface font-normal group-hover:bg-hover`}>
        <div className="flex items-start gap-2.5">
          {permissions && (
            <Checkbox
              className="mt-px"
              aria-label={`Semua izin ${name}`}
              checked={stateOf(codes, [permissions])}
              onCheckedChange={(isOn) => change(codes, isOn)}
            />
          )}
          <RowName name={name} note={note} school={school} />
          {action && (
            <span className="-my-1 opacity-0 transition-opacity group-focus-within:opacity-100 group-hover:opacity-100 max-lg:hidden touch:opacity-100">
              {action(id)}
            </span>
          )}
        </div>
      </th>
      {permissions ? (
        classes.map((one) => (
          <td key={one.kind} className={`${cell} group-hover:bg-hover`}>
            {one.permissions.length === 0 && <span className="text-faint">-</span>}
            {one.permissions.map((permission) => (
              <Box
                key={permission.id}
                isChanged={ticks?.has(permission.id)}
                title={permission.description || permission.id}
                checked={permissions.includes(permission.id)}
                onChange={(isOn) => change([permission.id], isOn)}
              >
                {formatPermissionLabel(permission, one.kind, bareLabel?.(one.kind))}
              </Box>
            ))}
          </td>
        ))
      ) : (
        <td colSpan={classes.length} className={cell}>
          <LockedRow onRetry={onRetry} />
        </td>
      )}
    </tr>
  )
})

type BoxProps = {
  /**
   * Boxes for a whole column can be 'indeterminate'; the box of a single right gets a plain
   * boolean.
   */
  checked: Checked
  onChange: (isOn: boolean) => void
  title?: string
  /**
   * True when the row's ticks have an entry for this right, whichever way it was switched.
   */
  isChanged?: boolean
  children: ReactNode
}

/** A tick with its words, as low as a line of text. */
const Box = ({ checked, onChange, title, isChanged, children }: BoxProps) => (
  <label
    title={title}
    className={clsx(
      '-ml-2 flex w-fit cursor-pointer items-center gap-2 rounded-sm py-0.5 pr-2 pl-2 text-sm touch:py-2',
      isChanged && 'changed',
    )}
  >
    <Checkbox checked={checked} onCheckedChange={onChange} /> {children}
  </label>
)
