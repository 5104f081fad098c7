/*
 * Renders one entry of the bottom dock as a button with an icon, a caption and, for a numeric
 * badge, a counter. The same item decides what is drawn and what a screen reader hears, and is
 * handed back to the dock on a click; the button does not navigate by itself.
 */
import clsx from 'clsx'

import { Icon } from '@/ui/controls/Icon'

import type { DockItem } from './rules'

type Props = {
  item: DockItem
  /**
   * Fills the icon's background and makes the caption bold. A raised entry keeps its fixed
   * colours, so there only the caption changes.
   */
  isSelected: boolean
  theme: { isLayer2: boolean }
  onClick: (item: DockItem) => void
  /** Stands in the notch, above the others. */
  isCenterElevated?: boolean
  /**
   * Uses smaller icon circles, such as size-10 in place of size-12 for the raised one.
   */
  is7Tabs?: boolean
}

export function BottomNavItem({ item, isSelected, theme, onClick, isCenterElevated, is7Tabs }: Props) {
  const { label, shortLabel, icon, children } = item
  // A number waits to be dealt with. A word, which tells whose menu it is, would lie over the page above.
  const count = /^\d+$/.test(String(item.badge)) ? item.badge : undefined
  // Whoever speaks to the phone says what stands there.
  const name = label.startsWith(shortLabel) ? label : `${shortLabel}, ${label}`
  // Any one of the three signs makes it a menu. It is then announced as opening a dialog and is
  // not marked as the current page, even when selected.
  const isMenu = !!children || item.id.includes('menu') || isCenterElevated
  return (
    <button
      type="button"
      title={label}
      aria-label={count ? `${name}, ${count}` : name}
      aria-current={isSelected && !isMenu ? 'page' : undefined}
      aria-haspopup={isMenu ? 'dialog' : undefined}
      className="relative flex h-full min-w-0 flex-col items-center justify-end gap-1 pb-1"
      onClick={() => onClick(item)}
    >
      <span
        className={clsx(
          'grid place-items-center rounded-full transition-colors',
          isCenterElevated
            ? clsx('absolute shadow-pop', is7Tabs ? '-top-5 size-10' : '-top-6 size-12')
            : clsx('relative h-7', is7Tabs ? 'w-9' : 'w-13'),
          isCenterElevated
            ? theme.isLayer2
              ? 'bg-white text-work'
              : 'bg-work text-on-work'
            : isSelected && (theme.isLayer2 ? 'bg-white text-work' : 'bg-work-soft text-work-ink'),
        )}
      >
        <Icon icon={icon} size={isCenterElevated ? 24 : 20} />
        {count && (
          <span className="absolute -top-1 left-1/2 ml-1.5 min-w-4.5 rounded-full bg-danger px-1 text-center text-2xs font-semibold text-on-status">
            {count}
          </span>
        )}
      </span>
      <span
        className={clsx(
          'max-w-full text-2xs whitespace-nowrap',
          isSelected && 'font-semibold',
          shortLabel.length > 10 && 'tracking-tighter',
          !isMenu && 'truncate',
        )}
      >
        {shortLabel}
      </span>
    </button>
  )
}
