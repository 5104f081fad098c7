/*
 * Works out which page tiles a member of staff gets and draws them in groups. Candidates come from
 * everydayLinks, opensTo drops those closed to this person, and groupLinks arranges the rest
 * together with the links of the current workspace. What is tiled by then is handed to
 * furtherLinks, whose groups follow after. Clicks on the tiles run through one function in the
 * grid, so a tile itself knows nothing of routing.
 */
import { useNavigate } from 'react-router'

import type { Capability } from '@/core/auth'
import { readsGradeBook } from '@/grades/readers'
import { useWorkspaceNavMenu } from '@/navigation/server-menu/queries'
import { useNavStore } from '@/navigation/state'
import { getAvailableWorkspaces } from '@/navigation/workspaces/rules'
import { deskRightsOf } from '@/student-affairs/readers'
import { HubCard } from '@/ui/cards/Hub'
import { Icon } from '@/ui/controls/Icon'

import type { StaffFacts } from './facts'
import { everydayLinks, furtherLinks, groupLinks, workspaceLinks, type QuickLink } from './quickLinks'

type Props = { staff: StaffFacts; recapCount?: number; onJournal: () => void }

/**
 * Builds a check that passes when the person holds at least one of the codes; an empty list of
 * codes would refuse everybody. The function can is handed straight to some, which also gives it
 * the index and the array, so it must ignore further arguments.
 */
const anyOf =
  (...codes: Capability[]) =>
  ({ can }: StaffFacts) =>
    codes.some(can)

const takesAttendance = anyOf(
  'attendance.sessions.view.list',
  'attendance.sessions.update.attendance',
  'attendance.gate.tap.entry',
  'attendance.gate.scan',
)

/** Counsellors have these pages among their own. */
const readsCounselling = (staff: StaffFacts) => (staff.teaches || staff.isTeacherAccount) && !staff.isBpbk

/** Everyday pages that are closed to some of the office's and workshops' staff. */
const opensTo: Record<string, ((staff: StaffFacts) => boolean) | undefined> = {
  '/attendance/ops': (staff) => staff.teaches || takesAttendance(staff),
  '/attendance/ops?tab=sesi': (staff) => staff.teaches || takesAttendance(staff),
  '/attendance/rekap': anyOf('attendance.reports.view'),
  '/bpbk/cases': readsCounselling,
  '/bpbk/konseling': readsCounselling,
  // Counsellors work on discipline, and not at the gate.
  '/kesiswaan/pos-keamanan': (staff) => staff.isKesiswaan || staff.isPiketGuru || staff.hasGerbangDuty,
  '/kurikulum/perangkat': ({ user, can }) => !!user?.guru_profile || can('curriculum.view'),
  '/rapor/nilai': readsGradeBook,
}

/** Everyday pages as tiles: those of the division in which somebody works, and those of everybody. */
export function StaffQuickLinkGrid({ staff, recapCount = 0, onJournal }: Props) {
  const { menu } = useWorkspaceNavMenu()
  const active = useNavStore((state) => state.activeWorkspaceId)
  const navigate = useNavigate()
  const own = getAvailableWorkspaces(staff.user)
  // The filter matches the whole path with its query, which is why the attendance page has an
  // entry for each of its two forms. A path without an entry gives undefined, and ?? true keeps
  // the tile; a link without a path is kept the same way. A tile goes only when its check answers
  // false.
  const everyday = everydayLinks({
    recapCount,
    isDisciplineDesk: staff.isKesiswaan || staff.isBpbk || staff.isPiketGuru,
    isGatePost: staff.hasGerbangDuty,
    isDepartmentPost: deskRightsOf(staff).department,
    isRestricted: staff.isTuStaff && !staff.teaches,
    isExempt: staff.isWaliKelas,
    onJournal,
  }).filter(({ path = '' }) => opensTo[path]?.(staff) ?? true)
  // The remembered workspace counts only if it is among those open to this person, otherwise the
  // first open one is taken: with A and B open and C remembered, the result is A. With none open
  // the id is undefined.
  const workspaceId = (own.find(({ id }) => id === active) ?? own[0])?.id
  const first = groupLinks(everyday, workspaceLinks(menu, staff.user, workspaceId), workspaceId)
  // A flat list of the links placed so far, without their group names, as furtherLinks has to be
  // told what is already there.
  const tiled = first.flatMap(([, links]) => links)
  // The group name serves as the React key and the label of its section, so names must differ
  // across both lists. Headings appear only from two groups on.
  const groups = [...first, ...furtherLinks(menu, staff.user, tiled)]
  // A handler of the tile's own wins over its path, even when it has both. With neither, the click
  // does nothing.
  const open = (path?: string, onClick?: () => void) => (onClick ? onClick() : path && void navigate(path))
  return (
    <HubCard title="Akses Cepat" noPadding bodyClassName="divide-y">
      {groups.map(([group, links]) => (
        <section key={group} aria-label={group} className="p-2">
          {groups.length > 1 && <h4 className="px-1 pb-2 text-sm font-medium text-muted lg:px-2">{group}</h4>}
          <div className="grid grid-cols-4 gap-y-1 lg:grid-cols-[repeat(auto-fill,minmax(6rem,1fr))]">
            {links.map((tile) => (
              <QuickLinkTile key={tile.id} tile={tile} onNavigate={open} />
            ))}
          </div>
        </section>
      ))}
    </HubCard>
  )
}

type TileProps = { tile: QuickLink; onNavigate: (path?: string, onClick?: () => void) => void }

/**
 * Hands both the path and the handler to the caller and leaves the choice to it, so whoever uses
 * the tile must decide which one goes first.
 */
export const QuickLinkTile = ({ tile, onNavigate }: TileProps) => (
  <button
    type="button"
    className="flex min-w-0 flex-col items-center gap-1.5 rounded-md px-1 py-2.5 hover:bg-hover active:scale-98"
    onClick={() => onNavigate(tile.path, tile.onClick)}
  >
    <span className={`grid size-10 place-items-center rounded-lg ${tile.color}`}>
      <Icon icon={tile.icon} size={20} />
    </span>
    <span className="line-clamp-2 text-center text-xs text-balance">{tile.title}</span>
    {tile.badgeText && (
      <span className="rounded-full bg-neutral px-1.5 text-2xs font-semibold whitespace-nowrap text-on-status">
        {tile.badgeText}
      </span>
    )}
  </button>
)
