/*
 * Keeps whether the dialog is open and mounts `ModuleSopModal` only then, so that its
 * configuration query starts with the click and the chosen tab is forgotten on closing.
 */
import { useState } from 'react'

import { AppButton } from '@/ui/controls/AppButton'

import { ModuleSopModal } from './ModuleSopModal'

type Props = { moduleKey: string; buttonLabel?: string; className?: string }

/** Opens a module's standard procedure. */
export default function ModuleSopTrigger({ moduleKey, buttonLabel = '📜 SOP & Aturan Perizinan', className }: Props) {
  const [isOpen, open] = useState(false)
  return (
    <>
      <AppButton variant="toolbarOutline" className={className} onClick={() => open(true)}>
        {buttonLabel}
      </AppButton>
      {isOpen && <ModuleSopModal onClose={() => open(false)} moduleKey={moduleKey} />}
    </>
  )
}
