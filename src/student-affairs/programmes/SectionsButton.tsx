import { Menu } from 'lucide-react'

import type { Desk } from '@/desk/useDesk'
import { IconButton } from '@/ui/controls/AppButton'
import { ActionMenu } from '@/ui/data/ActionMenu'

/** The programmes have no dock of their own, so on a phone their sections open from the bar. */
export const SectionsButton = ({ desk }: { desk: Desk }) => (
  <ActionMenu
    label="Bagian program"
    actions={desk.menu.map(({ id, label, shortLabel = label, icon = Menu }) => ({
      label: shortLabel,
      icon,
      onClick: () => desk.open(id),
    }))}
  >
    {(opener) => (
      <IconButton
        {...opener}
        label="Menu program"
        icon={Menu}
        className="text-inherit hover:bg-black/10 hover:text-inherit"
      />
    )}
  </ActionMenu>
)
