import { memo } from 'react'

import { useRoleFlags } from '@/core/rights'

import type { Slot } from './DocumentSlot'
import MemberDocsPanel from './MemberDocsPanel'

const slots: Slot[] = [
  { kind: 'KTP' },
  { kind: 'KK' },
  { kind: 'SK', isMany: true },
  { kind: 'SERTIFIKAT', isMany: true },
  { kind: 'BPJS' },
  { kind: 'FOTO' },
]

type Props = {
  guruId: string
  guruName?: string
  /** Anything but "full" shows the slots only. */
  mode?: string
  /** By default those may who keep the school's records. */
  canManage?: boolean
}

/** The employment and certification papers of a teacher or staff member. */
const GuruDocsPanel = memo(function GuruDocsPanel({ guruId, guruName, mode = 'full', canManage }: Props) {
  const { isAdmin, canAny } = useRoleFlags()
  const isKeeper = isAdmin || canAny(['academic.teachers.manage', 'academic.students.manage', 'documents.upload'])
  return (
    <MemberDocsPanel
      owner={{ kind: 'GURU', id: guruId }}
      ownerName={guruName}
      title="Berkas Kepegawaian & Sertifikasi Guru"
      slots={slots}
      isCompact={mode !== 'full'}
      canManage={canManage ?? isKeeper}
      placeholder="cth. Sertifikat Seminar IT"
    />
  )
})

export default GuruDocsPanel
