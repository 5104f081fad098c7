import { DockBar } from './DockBar'
import type { BottomNav } from './useBottomNavState'
import { workspaceDock } from './workspaceDocks'

/** The dock of those who have more to do than to teach or to learn. */
export default function WorkspaceDock({ nav }: { nav: BottomNav }) {
  return <DockBar nav={nav} dock={workspaceDock(nav)} />
}
