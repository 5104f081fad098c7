import { Suspense } from 'react'

import { useAuthStore } from '@/core/session'
import { useMyPengawasCbtSchedules } from '@/exams/queries'
import { MyProctorCall } from '@/exams/sessions/embeds'

/** Not teachers alone watch over exams: the office, the workshops, the gate and the principal do, too. */
export default function ProctorCall() {
  const user = useAuthStore((session) => session.user)
  const { pengawasCbtActiveCount } = useMyPengawasCbtSchedules()
  if (!pengawasCbtActiveCount) return null
  return (
    <Suspense>
      <MyProctorCall guruNama={user?.full_name ?? user?.guru_profile?.nama_guru} />
    </Suspense>
  )
}
