/*
 * Draws the coloured head of a profile from the member and the cooperative's document settings,
 * with a QR code of the member number. The settings and the code's component load on their own,
 * and the rest of the card does not wait for either.
 */
import { useQuery } from '@tanstack/react-query'
import { lazy, Suspense } from 'react'

import { formatCoopDocDate } from '@/cooperative/rules'
import { coopDocSettingsQuery } from '@/cooperative/settings/queries'
import { logger } from '@/core/logger'
import { Badge } from '@/ui/feedback/Badge'

import { isActiveMember, memberKind, type CoopMember } from './rules'

/**
 * lazy expects a module with a default export, so the named QrCode is wrapped as one.
 */
const QrCode = lazy(() =>
  import('@/ui/scan/QrCode').then(
    (file) => ({ default: file.QrCode }),
    (error: unknown) => {
      logger.error('Error generating QR Code:', error)
      // Resolving with an empty span keeps the profile usable; a rejected import would throw
      // during rendering. lazy keeps what it resolved to, so the code then stays blank until the
      // page is reloaded.
      return { default: () => <span /> }
    },
  ),
)

/** The head of a profile, in the colours of the printed card. Its code can be read from the screen, too. */
export function MemberProfileCard({ member }: { member: CoopMember }) {
  // Until the settings arrive, a general name is shown and the line with the legal number is left
  // out.
  const { data: settings } = useQuery(coopDocSettingsQuery())
  return (
    <div className="flex items-center justify-between gap-3 rounded-lg border-b-4 border-[#10b981] bg-linear-to-tr from-[#1e1b4b] from-40% to-[#4f46e5] p-4 text-white">
      <div className="min-w-0">
        <p className="text-xs font-semibold uppercase opacity-80">{settings?.cooperative_name ?? 'KOPERASI SEKOLAH'}</p>
        {settings?.cooperative_legal_no && <p className="text-2xs opacity-80">B.H: {settings.cooperative_legal_no}</p>}
        <h3 className="mt-1 text-lg font-semibold">{member.name}</h3>
        <p className="font-mono">
          {member.memberNo} {!isActiveMember(member) && <Badge className="font-sans">NONAKTIF</Badge>}
        </p>
        <p className="text-sm opacity-80">
          {memberKind(member)} • Bergabung {formatCoopDocDate(member.createdAt)}
        </p>
      </div>
      <Suspense>
        {member.memberNo && (
          <QrCode text={member.memberNo} margin={1} className="size-20 shrink-0 rounded-sm sm:size-26" />
        )}
      </Suspense>
    </div>
  )
}
