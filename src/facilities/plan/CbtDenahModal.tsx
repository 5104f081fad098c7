/*
 * Shows a plan of type EVENT_UJIAN in a nearly full-screen dialog and passes the highlight and
 * room mappings on to the view. Dialog and view share a ref through which the view can take over
 * closing.
 */
import { useRef } from 'react'

import { DialogShell } from '@/ui/dialog/DialogShell'

import { DenahSpasialView } from './DenahSpasialView'
import type { Highlight, RoomRow } from './rules'

type Props = Highlight & { onClose: () => void; roomMappings?: RoomRow[]; isReadOnly?: boolean }

/** Where an exam room lies. */
export default function CbtDenahModal({ onClose, isReadOnly = false, ...view }: Props) {
  // Looked up at the moment of closing, not while rendering, because the view can fill it later.
  // While it is null, onClose runs directly.
  const carefulClose = useRef<() => void>(null)
  return (
    <DialogShell
      label="Denah ruang ujian"
      className="h-[96dvh] max-w-[98vw] max-sm:fixed max-sm:inset-0 max-sm:h-dvh max-sm:max-h-none max-sm:max-w-none max-sm:rounded-none sm:max-h-[96dvh]"
      onClose={() => (carefulClose.current ?? onClose)()}
    >
      <DenahSpasialView
        {...view}
        hideLayout
        tipe="EVENT_UJIAN"
        readOnly={isReadOnly}
        onClose={onClose}
        closeRef={carefulClose}
      />
    </DialogShell>
  )
}
