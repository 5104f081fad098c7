/*
 * Offers two kinds of tab bar with the same looks and keys. `Tabs` holds the open value, or
 * follows the caller's, and shares it through a context: a click on a trigger goes up through
 * `onValueChange`, and the new value comes down to the triggers and to the panes, of which only
 * the matching one is mounted. `TabSwitcher` stands alone: it reports a click and waits for the
 * caller to pass the new id. In both, arrow keys move only the focus.
 */
import {
  createContext,
  use,
  useEffect,
  useId,
  useMemo,
  useRef,
  useState,
  type KeyboardEvent,
  type ReactNode,
} from 'react'

import type { EcosystemId } from '@/core/workspaces'
import { mergeClassNames } from '@/ui/theme/classNames'
import { useEcosystem } from '@/ui/theme/EcosystemProvider'

import { Icon, type IconInput } from './Icon'

/**
 * Holds whole class names, because Tailwind generates only those it finds complete in the source.
 */
type TabColorTokens = { bg: string; text: string; border: string; hoverSoft: string; fg: string }

const work: TabColorTokens = {
  bg: 'bg-work',
  text: 'text-work-ink',
  border: 'border-work-mark',
  hoverSoft: 'hover:bg-work-soft',
  fg: 'text-on-work',
}

const colours: Record<string, TabColorTokens> = {
  primary: work,
  secondary: {
    bg: 'bg-neutral',
    text: 'text-neutral-ink',
    border: 'border-neutral',
    hoverSoft: 'hover:bg-neutral-soft',
    fg: 'text-on-status',
  },
  accent: {
    bg: 'bg-teal-solid',
    text: 'text-teal-ink',
    border: 'border-teal-solid',
    hoverSoft: 'hover:bg-teal-soft',
    fg: 'text-white',
  },
  blue: {
    bg: 'bg-blue-solid',
    text: 'text-blue-ink',
    border: 'border-blue-solid',
    hoverSoft: 'hover:bg-blue-soft',
    fg: 'text-white',
  },
  green: {
    bg: 'bg-green-solid',
    text: 'text-green-ink',
    border: 'border-green-solid',
    hoverSoft: 'hover:bg-green-soft',
    fg: 'text-white',
  },
  red: {
    bg: 'bg-red-solid',
    text: 'text-red-ink',
    border: 'border-red-solid',
    hoverSoft: 'hover:bg-red-soft',
    fg: 'text-white',
  },
  purple: {
    bg: 'bg-purple-solid',
    text: 'text-purple-ink',
    border: 'border-purple-solid',
    hoverSoft: 'hover:bg-purple-soft',
    fg: 'text-white',
  },
  indigo: {
    bg: 'bg-indigo-solid',
    text: 'text-indigo-ink',
    border: 'border-indigo-solid',
    hoverSoft: 'hover:bg-indigo-soft',
    fg: 'text-white',
  },
  yellow: {
    bg: 'bg-yellow-solid',
    text: 'text-yellow-ink',
    border: 'border-yellow-solid',
    hoverSoft: 'hover:bg-yellow-soft',
    fg: 'text-black',
  },
}

/**
 * An unknown name gets the `work` colours. `Object.hasOwn` keeps a name such as "constructor" from
 * finding something on the prototype.
 */
export const getTabColorTokens = (colour: string) => (Object.hasOwn(colours, colour) ? (colours[colour] ?? work) : work)

// Tabs of both kinds look and answer to keys alike.
const track = 'inline-flex min-h-10 max-w-full items-stretch gap-0.5 rounded-md bg-neutral-soft p-1 text-muted'
const tab =
  'target inline-flex shrink-0 items-center justify-center gap-1.5 rounded-sm px-3 py-1 text-base whitespace-nowrap transition-colors disabled:opacity-50'
const chosen = 'bg-thumb font-semibold shadow-card'

/**
 * The ends are joined: with three tabs `last` is 2, so ArrowRight goes from 2 to 0 and ArrowLeft
 * from 0 to 2. Keys without an entry are left to the browser.
 */
const steps: Record<string, (now: number, last: number) => number> = {
  ArrowLeft: (now, last) => (now > 0 ? now - 1 : last),
  ArrowRight: (now, last) => (now < last ? now + 1 : 0),
  Home: () => 0,
  End: (_, last) => last,
}

/** Arrows move along the tabs; Enter or Space opens one. */
function moveAlong(event: KeyboardEvent<HTMLElement>) {
  // Disabled tabs are left out before counting, so the arrows step over them and End stops at the
  // last one that can be used.
  const tabs = [...event.currentTarget.querySelectorAll<HTMLElement>('[role=tab]:enabled')]
  const now = tabs.indexOf(event.target as HTMLElement)
  const step = steps[event.key]
  // A key pressed on something other than an enabled tab of this bar gives -1 and keeps its usual
  // effect.
  if (!step || now < 0) return
  // Otherwise the same key could also scroll the bar or the page.
  event.preventDefault()
  tabs[step(now, tabs.length - 1)]?.focus()
}

type TabsValue = { value: string; onValueChange: (value: string) => void; color: string; variant: string; id: string }
/**
 * Has no default, so that `useTabs` can tell a part that stands outside `Tabs` and throw with its
 * name.
 */
const TabsContext = createContext<TabsValue | undefined>(undefined)

function useTabs(name: string) {
  const tabs = use(TabsContext)
  if (!tabs) throw new Error(`${name} must be used within a Tabs component`)
  return tabs
}

/**
 * Trigger and pane both take their ids from here, so `aria-controls` and `aria-labelledby` keep
 * pointing at each other. The `id` in front keeps two `Tabs` with equal values apart.
 */
const idsOf = ({ id }: TabsValue, value: string) => ({ tab: `${id}-tab-${value}`, pane: `${id}-pane-${value}` })

type TabsProps = {
  /** The open pane, where the caller decides. */
  value?: string
  /**
   * Read on the first render only; later changes to it do not move the open pane.
   */
  defaultValue?: string
  onValueChange?: (value: string) => void
  color?: string
  /** `soft` lifts the chosen tab, `solid` fills it. */
  variant?: 'soft' | 'solid'
  className?: string
  children: ReactNode
}

/** Splits a form or a detail view into panes. */
export function Tabs(props: TabsProps) {
  const {
    value: given,
    defaultValue = '',
    onValueChange,
    color = 'primary',
    variant = 'soft',
    className,
    children,
  } = props
  const [own, setOwn] = useState(defaultValue)
  const id = useId()
  // A given empty text still counts as the caller's decision, with no pane chosen; only a missing
  // value leaves it to `own`.
  const value = given ?? own
  // Triggers and panes render again when this object changes, so it is rebuilt only for a new
  // part. A callback written inline by the caller is new at each render.
  const tabs = useMemo(
    () => ({
      value,
      color,
      variant,
      id,
      onValueChange: (next: string) => {
        // Set even where the caller decides, but then `given` still wins: the pane changes only
        // when the caller passes the new value.
        setOwn(next)
        onValueChange?.(next)
      },
    }),
    [value, color, variant, id, onValueChange],
  )
  return (
    <TabsContext value={tabs}>
      <div className={mergeClassNames('w-full', className)}>{children}</div>
    </TabsContext>
  )
}

export const TabsList = ({ className, children }: { className?: string; children: ReactNode }) => (
  // oxlint-disable-next-line jsx-a11y/interactive-supports-focus -- its tabs have the focus
  <div
    role="tablist"
    className={mergeClassNames(track, 'scrollbar-none overflow-x-auto', className)}
    onKeyDown={moveAlong}
  >
    {children}
  </div>
)

type PaneProps = { value: string; className?: string; children: ReactNode }

export function TabsTrigger({ value, disabled, className, children }: PaneProps & { disabled?: boolean }) {
  const tabs = useTabs('TabsTrigger')
  const colour = getTabColorTokens(tabs.color)
  // The open tab is the bar's one stop for the Tab key, and arrows reach the others. With an empty
  // value every trigger is a stop, or the bar could not be entered. `aria-controls` is set on the
  // open tab only, as other panes are not in the page.
  const isActive = tabs.value === value
  const ids = idsOf(tabs, value)
  return (
    <button
      type="button"
      role="tab"
      id={ids.tab}
      aria-selected={isActive}
      aria-controls={isActive ? ids.pane : undefined}
      tabIndex={isActive || !tabs.value ? 0 : -1}
      data-state={isActive ? 'active' : 'inactive'}
      disabled={disabled}
      className={mergeClassNames(
        tab,
        isActive ? chosen : colour.hoverSoft,
        isActive && (tabs.variant === 'solid' ? `${colour.bg} ${colour.fg}` : colour.text),
        className,
      )}
      onClick={() => tabs.onValueChange(value)}
    >
      {children}
    </button>
  )
}

export function TabsContent({ value, className, children }: PaneProps) {
  const tabs = useTabs('TabsContent')
  const ids = idsOf(tabs, value)
  // A closed pane is unmounted, so what its children held in their own state is gone when it opens
  // again.
  if (tabs.value !== value) return null
  return (
    // oxlint-disable-next-line jsx-a11y/no-noninteractive-tabindex -- so that a pane of mere text can be reached
    <div
      role="tabpanel"
      id={ids.pane}
      aria-labelledby={ids.tab}
      tabIndex={0}
      className={mergeClassNames('mt-2', className)}
    >
      {children}
    </div>
  )
}

export type TabSwitcherOption<Id extends string = string> = {
  id: Id
  label: ReactNode
  icon?: IconInput
  /**
   * An element is placed as it is, while a text or number, 0 included, gets small type.
   * `undefined` and `false` draw nothing.
   */
  badge?: ReactNode
  /** Colours the caption while the tab is open. */
  colorClass?: string
}

type TabSwitcherProps<Id extends string> = {
  options?: readonly TabSwitcherOption<Id>[]
  /** Other names for `options`. */
  tabs?: readonly TabSwitcherOption<Id>[]
  items?: readonly TabSwitcherOption<Id>[]
  activeTab?: Id | ''
  /** Another name for `activeTab`. */
  value?: Id | ''
  /**
   * Called at every click, also on the tab that is open already.
   */
  onChange?: (id: Id) => void
  className?: string
  ecosystem?: EcosystemId
  'aria-label'?: string
}

/** Switches what a page shows below it. */
export function TabSwitcher<Id extends string>(props: TabSwitcherProps<Id>) {
  const { tabs, items, activeTab, value = '', onChange, className, ecosystem } = props
  // The first list that is given wins, even an empty one; lists are not joined.
  const options = props.options ?? tabs ?? items ?? []
  // Unlike the lists, an empty `activeTab` is passed over in favour of `value`.
  const active = activeTab || value
  const { isLayer2 } = useEcosystem(ecosystem)
  const bar = useRef<HTMLDivElement>(null)
  // If no option matches, the first tab takes the Tab stop, so that the keyboard can still get
  // into the bar.
  const hasActive = options.some(({ id }) => id === active)
  // A dialog's tabs may be called as those of the page below it.
  const ownId = useId()
  // Must run once, before this bar's own buttons are in the page: a later search would find them
  // and change the ids.
  const [prefix] = useState(() =>
    options.some(({ id }) => document.getElementById(`tab-btn-${id}`)) ? `${ownId}-` : 'tab-btn-',
  )

  // On a phone the open tab may lie beyond the edge.
  useEffect(() => {
    const open = bar.current?.querySelector<HTMLElement>('[aria-selected=true]')
    // Centres the open tab: one 100 wide at 400 in a bar 300 wide gives 400 - (300 - 100) / 2 =
    // 300. The browser turns a negative result into 0. The bar is `relative`, so `offsetLeft`
    // counts from it.
    if (bar.current && open) bar.current.scrollLeft = open.offsetLeft - (bar.current.clientWidth - open.offsetWidth) / 2
  }, [active])

  return (
    // oxlint-disable-next-line jsx-a11y/interactive-supports-focus -- its tabs have the focus
    <div
      ref={bar}
      role="tablist"
      aria-label={props['aria-label']}
      data-ecosystem={ecosystem}
      className={mergeClassNames(
        track,
        'scrollbar-none relative flex w-fit overflow-x-auto max-lg:w-auto max-lg:*:grow',
        className,
      )}
      onKeyDown={moveAlong}
    >
      {options.map(({ id, label, icon, badge, colorClass }, i) => {
        const isActive = id === active
        return (
          <button
            key={id}
            type="button"
            role="tab"
            id={prefix + id}
            aria-selected={isActive}
            tabIndex={isActive || (!hasActive && i === 0) ? 0 : -1}
            className={mergeClassNames(
              tab,
              isActive ? chosen : 'hover:text-ink',
              isActive && (colorClass ?? (isLayer2 ? 'text-work-ink' : 'text-indigo-ink')),
            )}
            onClick={() => onChange?.(id)}
          >
            <Icon icon={icon} size={14} />
            {label}
            {typeof badge === 'object'
              ? badge
              : badge !== undefined &&
                badge !== false && <span className="ml-1 text-xs tabular-nums opacity-80">{badge}</span>}
          </button>
        )
      })}
    </div>
  )
}
