/*
 * Shows a teacher's open tasks under counters that double as filters. The tasks pass through
 * filterTasks and groupTasks, and TaskRows draws each group with a button that navigates or hands
 * the journal's payload to the caller. The numbers in the counters come from the summary or the
 * unfiltered list, so choosing a filter leaves them as they are. The chosen filter is the widget's
 * own state; tasks, loading and refreshing belong to the caller.
 */
import {
  BellRing,
  BookOpen,
  Briefcase,
  CircleCheckBig,
  CircleAlert,
  ClipboardCheck,
  Clock,
  Flag,
  GraduationCap,
  Info,
  ListChecks,
  MonitorCheck,
  Package,
  RefreshCw,
  School,
  type LucideIcon,
} from 'lucide-react'
import { useState } from 'react'
import { useNavigate } from 'react-router'

import type { ActionHub, ActionTask } from '@/dashboards/rules'
import { useMobileSidebarStore } from '@/navigation/state'
import { HubBentoGrid, HubCard, type HubBentoCell } from '@/ui/cards/Hub'
import { AppButton, IconButton } from '@/ui/controls/AppButton'
import { Icon } from '@/ui/controls/Icon'
import { Badge } from '@/ui/feedback/Badge'
import { Notice } from '@/ui/feedback/Feedback'
import { Skeleton } from '@/ui/feedback/Skeleton'

type OpenJournal = (payload: Record<string, unknown>) => void

type Props = {
  actions?: ActionTask[]
  summary?: ActionHub['summary']
  isLoading?: boolean
  isRefreshing?: boolean
  onRefresh?: () => void
  onOpenJournal?: OpenJournal
  className?: string
  title?: string
  hideHeader?: boolean
}

/**
 * The urgencies that each filter lets through; undefined means no restriction. INFO has no filter
 * of its own and goes with UPCOMING, otherwise such tasks could be found under ALL alone.
 */
const filters = {
  ALL: { label: 'Semua', urgencies: undefined },
  CRITICAL: { label: 'Mendesak', urgencies: ['CRITICAL'] },
  TODAY: { label: 'Hari Ini', urgencies: ['TODAY'] },
  UPCOMING: { label: 'Mendatang', urgencies: ['UPCOMING', 'INFO'] },
}
type Filter = keyof typeof filters

/**
 * For ALL there is no list, so the optional call gives undefined and ?? true keeps the task. A
 * list without the urgency gives false, which ?? leaves as it is; with || in its place each filter
 * would let everything through.
 */
export const filterTasks = (actions: ActionTask[], filter: Filter) =>
  actions.filter(({ urgency }) => filters[filter].urgencies?.includes(urgency) ?? true)

/**
 * Tasks without a role gather here. The order of 99 puts them behind each group with a lower one.
 */
const others = { key: 'LAINNYA', label: 'Tugas Lainnya', order: 99 }

/** The tasks by the role in which they fall, as the server orders the roles. */
export function groupTasks(actions: ActionTask[]) {
  // A Map keeps the groups in the order in which they are first met, and tasks keep their incoming
  // order within a group.
  const groups = new Map<string, NonNullable<ActionTask['roleGroup']> & { items: ActionTask[] }>()
  for (const task of actions) {
    const group = task.roleGroup ?? others
    // Label and order come from the first task of a key; later tasks with that key only add
    // themselves. The group is copied, so that the items are not written into the task's own data
    // or into the shared fallback.
    if (!groups.has(group.key)) groups.set(group.key, { ...group, items: [] })
    groups.get(group.key)!.items.push(task)
  }
  // Orders 2, 99 and 1 come out as 1, 2, 99. The sort is stable, so groups of equal order stay as
  // first met.
  return [...groups.values()].toSorted((a, b) => a.order - b.order)
}

/** All open duties of the signed-in teacher, to be narrowed by how urgent they are. */
export function TeacherActionHubWidget(props: Props) {
  const { actions = [], summary, isLoading, isRefreshing, onRefresh, onOpenJournal, className } = props
  // The header with its title, count and second refresh button appears only if the caller passes
  // hideHeader as false.
  const { title = 'Tugas Saya', hideHeader = true } = props
  // Stands before the early return for loading, because hooks must run in the same order on each
  // render. The chosen filter thereby also outlasts a spell of loading.
  const [filter, setFilter] = useState<Filter>('ALL')
  if (isLoading) {
    return (
      <HubCard className={className}>
        <Skeleton className="h-40" />
      </HubCard>
    )
  }
  const critical = summary?.critical ?? 0
  const shown = filterTasks(actions, filter)
  // One element for two places, the header and the filter bar. Without onRefresh it is undefined
  // and neither place has a button; while a refresh runs it is disabled, so that a second click
  // does not start another.
  const refresh = onRefresh && (
    <IconButton
      label="Segarkan data tugas"
      icon={RefreshCw}
      disabled={isRefreshing}
      className={isRefreshing ? '[&_svg]:animate-spin' : undefined}
      onClick={onRefresh}
    />
  )
  // The chosen cell says that it is active, even the critical one. The warning badge on that cell
  // therefore shows only while another filter is chosen and the count is above zero.
  const cell = (id: Filter, name: string, value: number, icon: LucideIcon): HubBentoCell => ({
    id,
    title: name,
    value,
    icon,
    isActive: filter === id,
    badge:
      filter === id ? (
        <Badge variant="primary">Aktif</Badge>
      ) : (
        id === 'CRITICAL' && critical > 0 && <Badge variant="danger">Segera</Badge>
      ),
    // Sets the filter and does not toggle it: a second click on the same cell changes nothing, and
    // the way back is the cell for ALL.
    onClick: () => setFilter(id),
  })
  return (
    <HubCard
      noPadding
      className={className}
      title={hideHeader ? undefined : title}
      headerAction={
        !hideHeader && (
          <>
            {critical > 0 ? (
              <Badge variant="danger">{critical} Mendesak</Badge>
            ) : (
              actions.length > 0 && <span className="text-muted">({actions.length})</span>
            )}
            {refresh}
          </>
        )
      }
    >
      <HubBentoGrid
        columns={2}
        cells={[
          cell('ALL', 'Total Tugas', summary?.total ?? actions.length, ListChecks),
          cell('CRITICAL', 'Mendesak', critical, CircleAlert),
          cell('TODAY', 'Hari Ini', summary?.today ?? 0, Clock),
          cell('UPCOMING', 'Mendatang', summary?.upcoming ?? 0, BellRing),
        ]}
      />
      <div className="flex min-h-11 items-center gap-2 border-y bg-sunken pl-gutter text-sm lg:pl-4">
        <span className="text-muted">Filter:</span> <b className="font-semibold">{filters[filter].label}</b>
        <span className="ml-auto text-muted">{shown.length} item</span>
        {refresh}
      </div>
      {shown.length ? (
        groupTasks(shown).map(({ key, label, items }) => (
          <section key={key} aria-label={label}>
            <h3 className="flex items-center gap-2 px-gutter pt-4 pb-1 text-sm font-semibold text-muted lg:px-4">
              <Icon icon={roleIcons[key] ?? ClipboardCheck} size={16} /> {label}
            </h3>
            <TaskRows tasks={items} onOpenJournal={onOpenJournal} />
          </section>
        ))
      ) : (
        <Nothing isFiltered={filter !== 'ALL'} />
      )}
    </HubCard>
  )
}

/**
 * Looked up by the key of a group; a key that is not listed gets the clipboard icon at the place
 * of use. The table may stand below the widget since it is read only during rendering, when the
 * module has been evaluated.
 */
const roleIcons: Record<string, LucideIcon> = {
  GURU: BookOpen,
  KAPROG: Briefcase,
  KURIKULUM: GraduationCap,
  WALIKELAS: School,
  PEMBIMBING_PKL: Briefcase,
  PENGUJI_PKL: Briefcase,
  PENGAWAS_CBT: MonitorCheck,
  PIKET: ClipboardCheck,
  UPACARA: Flag,
  PEMINJAM_SARPRAS: Package,
}

/**
 * An empty category and an empty list are told apart, as only the second means that all is done.
 * Missing actions count as an empty list in the widget, so a caller whose read has failed must
 * show that failure instead of the widget.
 */
const Nothing = ({ isFiltered }: { isFiltered: boolean }) =>
  isFiltered ? (
    <Notice
      icon={ListChecks}
      title="Tidak Ada Tugas di Kategori Ini"
      text={'Pilih kategori "Semua" untuk melihat daftar lengkap.'}
    />
  ) : (
    <Notice
      icon={CircleCheckBig}
      title={
        <>
          Semua Tugas Tuntas <Badge variant="success">Tertib</Badge>
        </>
      }
      text="Tidak ada kewajiban tertunda saat ini. Kerja luar biasa! 🎉"
    />
  )

/**
 * The order of the entries carries meaning, for the ranks used in sorting are taken from it. INFO
 * also serves as the look of an urgency that is not listed.
 */
const urgencies: Record<ActionTask['urgency'], { icon: LucideIcon; label: string; look: string }> = {
  CRITICAL: { icon: CircleAlert, label: 'Mendesak', look: 'text-danger-ink' },
  TODAY: { icon: Clock, label: 'Hari ini', look: 'text-warning-ink' },
  UPCOMING: { icon: BellRing, label: 'Mendatang', look: 'text-muted' },
  INFO: { icon: Info, label: 'Info', look: 'text-muted' },
}

/**
 * Gives CRITICAL, TODAY, UPCOMING and INFO the ranks 0 to 3, so tasks marked INFO, TODAY, CRITICAL
 * sort by 3, 1, 0 into CRITICAL, TODAY, INFO. Tasks of equal urgency keep their incoming order.
 */
const steps = Object.keys(urgencies)

/** They arrive in the order of the roles in which they fall. */
export const urgentFirst = (tasks: ActionTask[]) =>
  tasks.toSorted((a, b) => steps.indexOf(a.urgency) - steps.indexOf(b.urgency))

/** A few tasks, each with the way to where it is done. */
export function TaskRows({ tasks, onOpenJournal }: { tasks: ActionTask[]; onOpenJournal?: OpenJournal }) {
  const navigate = useNavigate()
  const closeDrawer = useMobileSidebarStore((drawer) => drawer.close)
  // The drawer is closed first, whatever the task, because the rows may stand in it and would
  // otherwise cover the page or dialog that opens. After that the type decides: NAVIGATE goes to
  // its target, and of the rest only the journal target is acted on.
  function run({ action, sourceModule }: ActionTask) {
    closeDrawer()
    if (action.type === 'NAVIGATE') return void navigate(action.target)
    if (action.target !== 'JURNAL_KBM_MODAL') return
    // The payload is spread last, so an id in it replaces the entity's: entityId 'a' with a
    // payload of id 'b' opens 'b'. Without a handler for the journal the schedule is opened
    // instead.
    if (onOpenJournal) onOpenJournal({ id: sourceModule.entityId, ...action.payload })
    else void navigate('/dashboard?tab=ringkasan&subtab=jadwal')
  }
  return (
    <ul className="divide-y">
      {tasks.map((task) => {
        // Falls back to INFO, so that a row is still drawn for an urgency the table does not know.
        const { icon, label, look } = urgencies[task.urgency] ?? urgencies.INFO
        return (
          <li key={task.id} className="flex min-h-row items-center gap-3 px-gutter py-2.5 lg:px-4">
            <span title={label} className={`shrink-0 ${look}`}>
              <Icon icon={icon} size={18} />
              <span className="sr-only">{label}</span>
            </span>
            <span className="min-w-0 grow">
              <span className="block font-medium wrap-anywhere">{task.title}</span>
              {task.description && <span className="block text-sm text-muted">{task.description}</span>}
            </span>
            <AppButton variant="outline" aria-label={`${verbOf(task)}: ${task.title}`} onClick={() => run(task)}>
              {verbOf(task)}
            </AppButton>
          </li>
        )
      })}
    </ul>
  )
}

/**
 * The word also begins the button's accessible name, as in "Isi: " followed by the title, and the
 * tests find the rows by it.
 */
const verbOf = ({ action }: ActionTask) => (action.target === 'JURNAL_KBM_MODAL' ? 'Isi' : 'Buka')
