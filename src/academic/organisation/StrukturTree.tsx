import clsx from 'clsx'
import type { ComponentProps } from 'react'

import { isWide, NodeCard } from './NodeCard'
import type { StrukturNode } from './rules'

type Props = Omit<ComponentProps<typeof NodeCard>, 'node'> & { data: StrukturNode }

/** Children side by side, each hanging on the line below their parent. */
const row = {
  list: 'relative flex justify-center pt-4 before:absolute before:top-0 before:left-1/2 before:h-4 before:border-l before:border-neutral-line',
  item: clsx(
    'relative px-2 pt-4',
    'before:absolute before:top-0 before:left-0 before:w-1/2 before:border-t before:border-neutral-line first:before:hidden',
    'after:absolute after:top-0 after:left-1/2 after:h-4 after:w-1/2 after:border-t after:border-l after:border-neutral-line last:after:border-t-0',
  ),
}

/** Children below each other, along a line at their left. */
const stack = {
  list: 'grid gap-2 pt-2 pl-5',
  item: clsx(
    'relative before:absolute before:-top-2 before:-left-3 before:h-10 before:w-3 before:rounded-bl-sm before:border-b before:border-l before:border-neutral-line',
    'not-last:after:absolute not-last:after:-top-2 not-last:after:-bottom-2 not-last:after:-left-3 not-last:after:border-l not-last:after:border-neutral-line',
  ),
}

/** Many equals, in as many columns as there is room for. */
const shelf = { list: 'flex flex-wrap justify-center gap-x-4 gap-y-5 pt-4', item: '' }
/** More than fit side by side, under a single card. */
const crowd = { list: clsx(shelf.list, 'max-w-245'), item: '' }
const grid = {
  list: 'grid grid-cols-[repeat(auto-fill,13.75rem)] items-start justify-center gap-x-4 gap-y-3 pt-3',
  item: '',
}

function layoutOf({ type, data, children }: StrukturNode) {
  if (type === 'CATEGORY' && data.tingkat) return grid
  if (type === 'GROUP') return shelf
  const isBroad = children.some((child) => child.children.length > 0 && !child.data.forceVertical)
  if (data.forceVertical && !isBroad) return stack
  return children.length > 6 ? crowd : row
}

/** Holds groups that have headings of their own. */
const isFolder = ({ children }: StrukturNode) => children.length > 0 && children.every(({ type }) => type === 'GROUP')

/** The chart for wide screens. What does not fit is reached by scrolling sideways. */
export const StrukturTreeDesktop = ({ data, ...chart }: Props) => (
  <ul role="group" className={clsx('flex justify-center', !isWide(data) && 'mx-auto w-max')}>
    <Branch {...chart} node={data} />
  </ul>
)

type BranchProps = ComponentProps<typeof NodeCard> & {
  className?: string
  /** One of many side by side. */
  isNarrow?: boolean
}

function Branch({ node, className, isNarrow, ...chart }: BranchProps) {
  const layout = layoutOf(node)
  const width = isWide(node) ? 'w-full' : isNarrow ? 'w-44' : widths[node.type]
  return (
    <li role="treeitem" aria-label={node.label} className={clsx(isWide(node) && 'w-full', className)}>
      {!isFolder(node) && (
        <div className={clsx('mx-auto', width)}>
          <NodeCard node={node} {...chart} />
        </div>
      )}
      {node.children.length > 0 && (
        <ul role="group" className={layout.list}>
          {node.children.map((child) => (
            <Branch
              key={child.id}
              {...chart}
              node={child}
              className={layout.item}
              isNarrow={layout === crowd || (layout === row && node.children.length > 4)}
            />
          ))}
        </ul>
      )}
    </li>
  )
}

// Each a step narrower than what it stands below.
const widths = { GROUP: 'w-full', ROOT: 'w-110', CATEGORY: 'w-60', STRUCT: 'w-55', MEMBER: 'w-50' }

/** The same as a list, for phones. */
export const StrukturTreeMobile = ({ data, ...chart }: Props) => (
  <div role="treeitem" aria-label={data.label} className="grid gap-2">
    {!isFolder(data) && <NodeCard node={data} {...chart} />}
    {data.children.length > 0 && (
      <div role="group" className={clsx('grid gap-2', data.type === 'STRUCT' && 'border-l-2 pl-3')}>
        {data.children.map((child) => (
          <StrukturTreeMobile key={child.id} data={child} {...chart} />
        ))}
      </div>
    )}
  </div>
)
