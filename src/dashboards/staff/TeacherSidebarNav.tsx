/*
 * Draws the menu of the teacher's home in two layouts from one list of sections, with a block that
 * tells who the person is. The counts in the props become sections through sectionsOf; phones get
 * them as tiles, wider frames as Entry buttons that shrink to icons when the menu is folded. The
 * current section belongs to the caller, which passes it in and hears of a choice through
 * onChangeSubTab. Who stands on its own as well and needs no more than the badges.
 */
import clsx from 'clsx'

import { useIsPhoneFrame } from '@/core/breakpoints'
import { HubActionGrid, HubCard } from '@/ui/cards/Hub'
import { Icon } from '@/ui/controls/Icon'
import { Unread, type Read } from '@/ui/feedback/Unread'
import { menuEntry, SideMenu, useFoldedMenu } from '@/ui/frame/SideMenu'
import { mergeClassNames } from '@/ui/theme/classNames'

import type { RoleBadge } from './badges'
import { sectionsOf, type Section, type SectionCounts } from './sections'

type Props = SectionCounts & {
  activeSubTab: string
  onChangeSubTab: (id: string) => void
  /** It has the grades. */
  hasTeachersDock?: boolean
  guruNama?: string
  badges: RoleBadge[]
  /** Not shown until it is known. */
  currentBebanJp?: number
  /**
   * Taken as 24 when absent, and shown only beside a known load: 18 reads as "18/24 JP".
   */
  targetBebanJp?: number
  /** The reads that the load and the counters come from. */
  counted?: Read[]
  className?: string
}

/** The sections of the teacher's home: a menu at the side, on phones tiles below the day. */
export function TeacherSidebarNav(props: Props) {
  // The rest keeps whatever is not named here, so a count added to SectionCounts reaches
  // sectionsOf without a change in this component.
  const { activeSubTab, onChangeSubTab, hasTeachersDock, className, ...counts } = props
  const isPhone = useIsPhoneFrame()
  // Read before the branch for phones although only the side menu uses it, since the hooks must
  // not change in number when the frame changes.
  const isFolded = useFoldedMenu((menu) => menu.isFolded)
  const sections = sectionsOf(counts)
  // The tiles leave out the section already open, and the grades when the dock has them; the side
  // menu lists all sections and marks the current one. A count of 0 falls through ||, to 'UJI' for
  // a section styled sidang_beacon and to no badge for others.
  if (isPhone) {
    return (
      <HubCard title="Menu Pengajaran" className={className}>
        <HubActionGrid
          items={sections
            .filter(({ id }) => id !== activeSubTab && !(hasTeachersDock && id === 'nilai'))
            .map(({ id, label, icon, badgeCount, temporaryStyle }) => ({
              id,
              label,
              icon,
              badge: badgeCount || (temporaryStyle === 'sidang_beacon' ? 'UJI' : undefined),
              onClick: () => onChangeSubTab(id),
            }))}
        />
        <div className="mt-2 border-t pt-3 pb-1">
          <Who {...props} />
        </div>
      </HubCard>
    )
  }
  return (
    <SideMenu>
      {!isFolded && <Who {...props} />}
      <nav aria-label="Menu Pengajaran" className={mergeClassNames('min-h-0 grow overflow-y-auto', className)}>
        <ul>
          {sections.map((section) => (
            <li key={section.id}>
              <Entry
                section={section}
                isRail={isFolded}
                isCurrent={section.id === activeSubTab}
                onChoose={() => onChangeSubTab(section.id)}
              />
            </li>
          ))}
        </ul>
      </nav>
    </SideMenu>
  )
}

/**
 * All but the badges may be left out, so the staff home can pass just a name and badges. A load of
 * 0 is still shown, because the check is against undefined and not for a truthy number.
 */
type WhoProps = Pick<Props, 'guruNama' | 'badges' | 'currentBebanJp' | 'targetBebanJp' | 'counted'>

/** Who somebody is at the school. */
export const Who = ({
  guruNama = 'Guru Pengajar',
  badges,
  currentBebanJp,
  targetBebanJp = 24,
  counted = [],
}: WhoProps) => (
  <div className="grid gap-1.5 px-2">
    <p className="font-semibold">{guruNama}</p>
    <ul className="flex flex-wrap gap-1" aria-label="Peran">
      {badges.map(({ label, icon, color }) => (
        <li key={label} className={`flex items-center gap-1 rounded-sm px-1.5 py-0.5 text-xs font-medium ${color}`}>
          <Icon icon={icon} size={12} /> {label}
        </li>
      ))}
    </ul>
    {currentBebanJp !== undefined && (
      <p className="text-sm text-muted">
        Beban Mengajar{' '}
        <b className="font-semibold text-ink">
          {currentBebanJp}/{targetBebanJp} JP
        </b>
      </p>
    )}
    <Unread name="Angka menu" reads={counted} />
  </div>
)

/**
 * Colours of the count by the section's badgeVariant; Entry takes indigo when the section names
 * none.
 */
const counters = {
  amber: 'bg-amber-soft text-amber-ink',
  indigo: 'bg-indigo-soft text-indigo-ink',
  rose: 'bg-danger text-on-status',
  emerald: 'bg-emerald-soft text-emerald-ink',
}
/**
 * Background of a section with a temporaryStyle. Entry applies it only while the section is not
 * the current one.
 */
const passing = { cbt_radar: 'bg-emerald-soft text-emerald-ink', sidang_beacon: 'bg-amber-soft text-amber-ink' }

type EntryProps = { section: Section; /** Only its icon. */ isRail: boolean; isCurrent: boolean; onChoose: () => void }

/**
 * Folded to a rail, the button keeps its label for screen readers and shows it as a tooltip;
 * without them an icon would be left with no name. The badge shrinks to a dot there, with its text
 * transparent but still in the page.
 */
function Entry({ section, isRail, isCurrent, onChoose }: EntryProps) {
  const { label, icon, badgeCount = 0, badgeVariant = 'indigo', temporaryStyle } = section
  // A count above zero wins over the fixed word: 3 with sidang_beacon shows 3, and 0 with it shows
  // 'UJI'. Otherwise the result is false and no badge is drawn.
  const badge = badgeCount > 0 ? badgeCount : temporaryStyle === 'sidang_beacon' && 'UJI'
  return (
    <button
      type="button"
      aria-current={isCurrent ? 'page' : undefined}
      title={isRail ? label : undefined}
      className={clsx(
        menuEntry,
        'w-full text-left',
        isRail && 'relative justify-center',
        !isCurrent && temporaryStyle && passing[temporaryStyle],
      )}
      onClick={onChoose}
    >
      <Icon icon={icon} size={18} className={clsx('shrink-0', !isCurrent && !temporaryStyle && 'text-muted')} />
      <span className={isRail ? 'sr-only' : 'min-w-0 grow truncate'}>{label}</span>
      {temporaryStyle === 'cbt_radar' && !isRail && (
        <span className="size-2 animate-pulse rounded-full bg-emerald-solid" aria-hidden />
      )}
      {badge && (
        <span
          className={clsx(
            isRail ? 'absolute top-1 right-1 size-2.5 overflow-hidden text-transparent' : 'px-1.5',
            'rounded-full text-xs font-semibold',
            counters[badgeVariant],
          )}
        >
          {badge}
        </span>
      )}
    </button>
  )
}
