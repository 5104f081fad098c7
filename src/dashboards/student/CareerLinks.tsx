import { BriefcaseBusiness, GraduationCap } from 'lucide-react'
import { useNavigate } from 'react-router'

import { useRoleFlags } from '@/core/rights'
import { HubCard, HubListRow } from '@/ui/cards/Hub'

import type { Student } from './useStudent'

/** The way to the career centre, for the final year and for graduates. No menu of theirs leads there. */
export function CareerLinks({ student: { profile } }: { student: Student }) {
  const { can } = useRoleFlags()
  const navigate = useNavigate()
  const isGraduate = profile?.status === 'LULUS'
  const mayApply = can('hubin.self.bkk') && (isGraduate || Number(profile?.Kelas?.tingkat) >= 12)
  const mayAnswer = can('hubin.self.tracer') && isGraduate
  if (!mayApply && !mayAnswer) return null
  return (
    <HubCard noPadding bodyClassName="divide-y">
      {mayApply && (
        <HubListRow
          icon={BriefcaseBusiness}
          title="Lowongan Kerja"
          subtitle="Lamar pekerjaan dan pantau lamaran Anda"
          onClick={() => void navigate('/hubin/bkk')}
        />
      )}
      {mayAnswer && (
        <HubListRow
          icon={GraduationCap}
          title="Tracer Study"
          subtitle="Ceritakan kegiatan Anda setelah lulus"
          onClick={() => void navigate('/hubin/tracer')}
        />
      )}
    </HubCard>
  )
}
