import { Suspense } from 'react'

import { SiswaDetailView } from '@/students/record/embeds'
import { Spinner } from '@/ui/feedback/Feedback'
import { useOpenRecord } from '@/ui/frame/useOpenRecord'

import { useRegisterRights } from './rights'
import { SiswaList } from './SiswaList'

/** The list of students, or the profile of the one who is open. */
export default function SiswaView({ kelasId }: { kelasId?: string }) {
  const may = useRegisterRights(kelasId)
  const { openId, openRecord, closeRecord } = useOpenRecord('siswa')
  return (
    <>
      {openId && (
        <Suspense fallback={<Spinner text="Memuat profil lengkap siswa..." />}>
          <SiswaDetailView siswaId={openId} canEdit={may.edit} onBack={closeRecord} />
        </Suspense>
      )}
      {/* The list keeps its page, filters and selection for the way back. */}
      <div hidden={!!openId}>
        <SiswaList key={may.ownClassId} may={may} onView={({ id }) => openRecord(id)} />
      </div>
    </>
  )
}
