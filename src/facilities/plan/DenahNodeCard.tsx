/*
 * Draws one box of a plan as two nested elements: the outer one carries place and size, the inner
 * one the turn, colours, label and pointer handlers. Colours, label block and turn are worked out
 * from `node` by helpers in rules, and the box keeps no state of its own. Presses are passed on to
 * `operations` with the box's id. Because of `memo`, a box is drawn again only when one of its
 * props changes identity or the theme hook reports a change.
 */
import clsx from 'clsx'
import { memo } from 'react'

import { useTheme } from '@/ui/theme/ThemeProvider'

import { beginsDrag } from './dragging'
import type { Editor } from './editor'
import {
  coloursOf,
  DENAH_TINGKAT_STYLES,
  gradeOf,
  kindOf,
  labelBlockOf,
  labelSizeOf,
  SOLID,
  turnOf,
  type DenahNode,
} from './rules'

type Props = {
  node: DenahNode
  isSelected: boolean
  isHighlighted: boolean
  highlightLabel?: string
  isTransparent: boolean
  /**
   * May be left out: a box flagged transparent is then filled at 0.85, and any other counts as
   * solid.
   */
  boxOpacity?: number
  isReadOnly: boolean
  /**
   * This object must keep its identity between renders, or `memo` spares nothing.
   */
  operations: Pick<Editor, 'onSelect' | 'onStartDrag' | 'onStartResize'>
}

/**
 * Each pair holds the classes of the main label and of the sub label. The main one sets just the
 * variable `--size`, since its real font size is the smaller of that and what fits the box.
 */
const labelSizes = {
  small: ['[--size:16px] sm:[--size:18px]', 'text-[10px] sm:text-[11px]'],
  medium: ['[--size:20px] sm:[--size:24px]', 'text-[12px] sm:text-[14px]'],
  large: ['[--size:24px] sm:[--size:30px]', 'text-[14px] sm:text-[16px]'],
}

/**
 * Replaces the node's own colours altogether while the box is highlighted. The fill also backs the
 * tag above the box.
 */
const marked = { fill: '#6d28d9', border: '#ffffff', text: '#ffffff', subtext: '#ede9fe' }
const lifted = '0 4px 12px #00000059, inset 0 0 0 1px #ffffff66'

/** One box of a plan. */
export const DenahNodeCard = memo(function DenahNodeCard(props: Props) {
  const { node, isSelected, isHighlighted, highlightLabel, boxOpacity, isReadOnly, operations } = props
  const { id, x, y, width, height } = node
  // Being highlighted wins over transparency. Otherwise either the flag or an opacity below
  // `SOLID` is enough.
  const isTranslucent = !isHighlighted && (props.isTransparent || (boxOpacity ?? 1) < SOLID)
  const medium = useTheme().theme === 'light' ? 'screen' : 'dark'
  const colours = isHighlighted ? marked : coloursOf(node, medium, isTranslucent ? (boxOpacity ?? 0.85) : undefined)
  // A see-through box, or one with colours of its own, gets the neutral shadow in place of its
  // grade's glow. Without a grade, entry 0 is looked up, and a missing entry simply means no
  // shadow.
  const shadow =
    isTranslucent || node.warna_bg || node.warna_border ? lifted : DENAH_TINGKAT_STYLES[gradeOf(node) ?? 0]?.glow
  const [mainSize, subSize] = labelSizes[labelSizeOf(node)]
  const label = node.label_utama || 'R.XX'
  // With a block 136 wide, 124 is left for the longest word: ten letters allow 124 / 0.62 / 10 =
  // 20px, five allow 40px, so there `--size` is the limit. Results under 9px are raised to 9.
  const block = labelBlockOf(node)
  // A word is not broken: one that is too long for its box gets smaller. A letter is 0.6 of its size wide.
  const fitting = (block.width - 12) / 0.62 / Math.max(...label.split(' ').map(({ length }) => length))
  // The highlight tag hangs on the outer element, so the turn of the inner one does not tilt it.
  // In a read-only plan a click still selects, but no drag or resize starts.
  return (
    <div
      data-box={id}
      className={clsx(
        'absolute top-0 left-0',
        isHighlighted ? 'z-30' : isSelected ? 'z-20' : 'z-1 hover:z-10',
        isSelected && 'will-change-transform',
      )}
      style={{ width, height, transform: `translate(${x}px, ${y}px)` }}
    >
      {/* oxlint-disable-next-line jsx-a11y/click-events-have-key-events, jsx-a11y/no-static-element-interactions -- keys reach a box through the list of rooms */}
      <div
        className={clsx(
          'group absolute inset-0 rounded-md border-2',
          isReadOnly ? 'cursor-pointer' : 'cursor-move',
          kindOf(node) === 'KORIDOR' && 'border-dashed',
          isSelected && 'outline-3 outline-offset-2 outline-pick',
        )}
        style={{
          transform: turnOf(node),
          backgroundColor: colours.fill,
          borderColor: colours.border,
          boxShadow: isHighlighted ? undefined : shadow,
          backdropFilter: isTranslucent ? 'blur(6px)' : undefined,
        }}
        onClick={(event) => operations.onSelect(event, id)}
        onPointerDown={(press) => !isReadOnly && beginsDrag(press) && operations.onStartDrag(press, id)}
      >
        {isHighlighted && (
          <span
            className="absolute inset-0 animate-pulse rounded-md"
            style={{ boxShadow: '0 0 0 8px #8b5cf680, 0 0 28px 8px #8b5cf6' }}
          />
        )}
        <div
          className="absolute top-1/2 left-1/2 flex flex-col justify-center overflow-hidden px-1 text-center"
          style={{
            ...block,
            textShadow: isTranslucent ? `0 0 4px ${node.warna_teks ? '#00000080' : '#ffffff'}` : undefined,
          }}
        >
          <p
            className={clsx('font-mono leading-none font-bold', mainSize)}
            style={{ color: colours.text, fontSize: `min(var(--size), ${Math.max(9, fitting)}px)` }}
          >
            {label}
          </p>
          {node.label_sub && (
            <p
              className={clsx('shrink-0 truncate leading-tight font-medium', subSize)}
              style={{ color: colours.subtext }}
            >
              {node.label_sub}
            </p>
          )}
        </div>
        {!isReadOnly && (
          <span
            title="Tarik untuk ubah ukuran kotak"
            className={clsx(
              'absolute -right-2 -bottom-2 size-4 cursor-se-resize rounded-sm border-2 border-white bg-pick touch:size-6',
              !isSelected && 'hidden group-hover:block',
            )}
            onPointerDown={(press) => beginsDrag(press) && operations.onStartResize(press, id)}
          />
        )}
      </div>
      {isHighlighted && (
        <span
          className="absolute bottom-full left-1/2 mb-3 -translate-x-1/2 rounded-full px-2.5 py-1 text-xs font-bold whitespace-nowrap text-white shadow-pop"
          style={{ backgroundColor: marked.fill }}
        >
          {highlightLabel || 'RUANGAN ANDA'}
        </span>
      )}
    </div>
  )
})
