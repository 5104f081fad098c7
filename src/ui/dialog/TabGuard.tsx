import type { RefObject } from 'react'

import { focusable } from './layers'

type Props = { panel: RefObject<HTMLElement | null>; isEnd?: boolean }

/** One stands before a panel and one behind it, so that Tab goes round in it and never leaves the page. */
export function TabGuard({ panel, isEnd = false }: Props) {
  const turn = () =>
    focusable(panel.current)
      .at(isEnd ? 0 : -1)
      ?.focus()
  // oxlint-disable-next-line jsx-a11y/no-noninteractive-tabindex
  return <span tabIndex={0} className="fixed" onFocus={turn} />
}
