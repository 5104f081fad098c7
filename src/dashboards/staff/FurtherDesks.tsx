import { Presentation, type LucideIcon } from 'lucide-react'
import { useNavigate } from 'react-router'

import { HubCard, HubListRow } from '@/ui/cards/Hub'

type Desk = {
  isOwn: boolean | undefined
  title: string
  subtitle: string
  icon: LucideIcon
  /** The home's tab. */
  to: string
}

/** Where a principal or an administrator who teaches has his own lessons. */
export const teachingRoom = {
  title: 'Ruang Mengajar Saya',
  subtitle: 'Jadwal, perangkat ajar, bank soal, dan nilai',
  icon: Presentation,
  to: 'ringkasan&subtab=agenda',
}

/** Of these desks, to which no tab leads, the user's own. */
export function FurtherDesks({ desks }: { desks: Desk[] }) {
  const navigate = useNavigate()
  const own = desks.filter(({ isOwn }) => isOwn)
  if (!own.length) return null
  return (
    <HubCard noPadding>
      {own.map(({ title, subtitle, icon, to }) => (
        <HubListRow
          key={to}
          title={title}
          subtitle={subtitle}
          icon={icon}
          onClick={() => void navigate(`/dashboard?tab=${to}`)}
        />
      ))}
    </HubCard>
  )
}
