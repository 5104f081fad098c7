/*
 * Turns the obstacle found by the loan rules into one notice: nothing without an obstacle, the
 * members' own banner for somebody who is no member, and a coloured text for the rest.
 */
import { Suspense } from 'react'

import NonMemberBanner from '@/cooperative/members/NonMemberBanner'
import { AppAlert } from '@/ui/feedback/AppAlert'

import type { RequestObstacle } from './rules'

const alerts = {
  inactive: ['warning', 'Keanggotaan Anda tidak aktif, sehingga pinjaman baru belum dapat diajukan.'],
  overdue: ['warning', 'Ada angsuran yang melewati jatuh tempo. Lunasi dahulu sebelum mengajukan pinjaman baru.'],
  waiting: ['info', 'Pengajuan Anda sedang ditinjau pengurus. Pengajuan baru dapat dibuat setelah ada keputusan.'],
} as const

/** Tells a member why no new loan can be asked for. */
export function LoanRestrictionsAlerts({ obstacle }: { obstacle?: RequestObstacle }) {
  if (!obstacle) return null
  if (obstacle === 'noMember') {
    return (
      <Suspense>
        <NonMemberBanner className="max-lg:mx-gutter" />
      </Suspense>
    )
  }
  // Only safe to look up here because `noMember`, which has no entry in `alerts`, has already
  // returned above.
  const [variant, text] = alerts[obstacle]
  return (
    <AppAlert variant={variant} className="max-lg:mx-gutter">
      {text}
    </AppAlert>
  )
}
