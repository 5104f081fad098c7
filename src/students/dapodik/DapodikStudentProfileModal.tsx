/*
 * Shows a student's full record in a full-size window, and nothing at all while no id is given.
 */
import { Suspense } from 'react'

import { SiswaDetailView } from '@/students/record/embeds'
import { Modal } from '@/ui/dialog/Modal'
import { LoadingIndicator } from '@/ui/feedback/LoadingIndicator'

/**
 * canEdit counts as true when left out, so a caller must pass it to restrict editing.
 */
type Props = { onClose: () => void; siswaId?: string; canEdit?: boolean }

export function DapodikStudentProfileModal({ onClose, siswaId, canEdit = true }: Props) {
  if (!siswaId) return null
  return (
    <Modal size="full" title="Profil Siswa" onClose={onClose}>
      <Suspense fallback={<LoadingIndicator size="lg" text="Memuat profil lengkap siswa..." />}>
        <SiswaDetailView siswaId={siswaId} onBack={onClose} canEdit={canEdit} />
      </Suspense>
    </Modal>
  )
}
