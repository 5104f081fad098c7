/*
 * Offers up to two rows, one to the job openings and one to the tracer study, each behind a right
 * of its own and each leading to its page by a click.
 */
import { BriefcaseBusiness, GraduationCap } from 'lucide-react'
import { useNavigate } from 'react-router'

import { useJenjang } from '@/academic/state'
import { useRoleFlags } from '@/core/rights'
import { HubCard, HubListRow } from '@/ui/cards/Hub'

/** The way to the career centre, for the final year and for graduates. No menu of theirs leads there. */
export default function CareerLinks({ isGraduate }: { isGraduate: boolean }) {
  const { can } = useRoleFlags()
  const navigate = useNavigate()
  const { isJenjangSmk } = useJenjang()
  const mayApply = can('hubin.self.bkk')
  const mayAnswer = can('hubin.self.tracer') && isGraduate
  // The right to the tracer study counts only together with isGraduate, so a student who holds
  // that right alone and is no graduate gets null here rather than a card without rows.
  if (!isJenjangSmk || (!mayApply && !mayAnswer)) return null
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
