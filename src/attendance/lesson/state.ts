import { useCallback, useState } from 'react'
import toast from 'react-hot-toast'

import type { KbmSessionView, ProgresMateri } from './rules'

export type OpenLessonDialog = {
  kind: 'photo' | 'desk' | 'scan' | 'journal' | 'material' | 'preview'
  item: KbmSessionView
  /** What the journal begins with, from the lesson's material. */
  draft?: ProgresMateri
  /** It stands over the teacher's desk, which is there again when it closes. */
  overDesk?: boolean
}

/** Which of a lesson's dialogs is open. `LessonDialog` shows it; `handlers` gives a teacher's card its buttons. */
export function useLessonDialog() {
  const [dialog, setDialog] = useState<OpenLessonDialog>()
  const show = useCallback((next?: OpenLessonDialog) => {
    if (next?.item.is_virtual && next.kind === 'scan') toast.error('Sesi KBM belum dibuka.')
    else if (next?.item.is_virtual && next.kind === 'journal')
      toast.error('Silakan buka sesi mengajar terlebih dahulu sebelum mengisi Jurnal KBM.')
    else setDialog(next)
  }, [])
  function handlers(item: KbmSessionView) {
    const opens = (kind: OpenLessonDialog['kind']) => () => show({ kind, item })
    return {
      onOpenWorkspace: opens('desk'),
      onOpenScanModal: opens('scan'),
      onOpenPhotoModal: opens('photo'),
      onOpenBahanAjar: opens('material'),
      onViewPhoto: opens('preview'),
      onOpenJournalModal: opens('journal'),
    }
  }
  return { dialog, show, handlers }
}
