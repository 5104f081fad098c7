import { ChevronDown, FileUp } from 'lucide-react'

import { useIsPhoneFrame } from '@/core/breakpoints'
import { AppButton } from '@/ui/controls/AppButton'

import { ActionMenu, type Action } from './ActionMenu'

export type ListTool = Action & {
  /** What its button says, where the label is too long for one. */
  caption?: string
}

/** For a register whose records may also come from a spreadsheet. */
export const importTool = (onClick: () => void): ListTool => ({
  label: 'Impor dari Excel',
  caption: 'Impor',
  icon: FileUp,
  onClick,
})

/**
 * What can be done with a whole register, the most used first: up to three buttons, or two and a menu. A phone has
 * the menu alone. What the user may not do is left out.
 */
export function ListTools({ tools }: { tools: (ListTool | false | undefined)[] }) {
  const offered = tools.filter((tool) => !!tool)
  const room = useIsPhoneFrame() ? 1 : 3
  const beside = offered.length > room ? room - 1 : room
  const inMenu = offered.slice(beside)
  return (
    <>
      {offered.slice(0, beside).map(({ label, caption = label, icon: Icon, isLoading, onClick }) => (
        <AppButton key={label} variant="outline" aria-label={label} isLoading={isLoading} onClick={onClick}>
          {!isLoading && <Icon aria-hidden />} {caption}
        </AppButton>
      ))}
      {inMenu.length > 0 && (
        <ActionMenu label="Lainnya" actions={inMenu}>
          {(opener) => (
            <AppButton {...opener} variant="outline">
              Lainnya {!opener.isLoading && <ChevronDown aria-hidden />}
            </AppButton>
          )}
        </ActionMenu>
      )}
    </>
  )
}
