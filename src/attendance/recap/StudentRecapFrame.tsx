import { useState, type ReactNode } from 'react'

import { useTahunPelajaranOptions } from '@/academic/periods/queries'
import { readsStudentRecaps } from '@/attendance/readers'
import { useIsReader, useRoleFlags } from '@/core/rights'
import { useMySiswaProfile } from '@/students/identity/queries'
import { useSiswaOptions } from '@/students/queries'
import { FieldFrame } from '@/ui/controls/FieldFrame'
import { Badge, type BadgeVariant } from '@/ui/feedback/Badge'
import { AcademicPageLayout } from '@/ui/frame/AcademicPageLayout'
import { Card } from '@/ui/frame/Page'

import { Picker, RecapBar } from './controls'

/** Whose attendance is looked up, and in which year. Students are offered only themselves. */
export function useStudentChoice() {
  const { user, isSiswa } = useRoleFlags()
  const canView = useIsReader(readsStudentRecaps)
  const everybody = useSiswaOptions({ enabled: canView && !isSiswa })
  const { siswaProfile } = useMySiswaProfile({ enabled: isSiswa })
  const years = useTahunPelajaranOptions()
  const [chosen, choose] = useState('')
  const [chosenYear, chooseYear] = useState('')

  const ownId = siswaProfile?.id ?? user?.siswa_id ?? ''
  const me = ownId ? [{ value: ownId, label: user?.full_name ?? '' }] : []
  const siswaId = isSiswa ? ownId : chosen
  const tahunId = chosenYear || years.activeYear?.id || years.options[0]?.value || ''
  const students = { ...(isSiswa ? { options: me, disabled: true } : everybody), value: siswaId, onValueChange: choose }
  return { canView, siswaId, tahunId, students, years: { ...years, value: tahunId, onValueChange: chooseYear } }
}

type Props = { title: string; choice: ReturnType<typeof useStudentChoice>; period: ReactNode; children: ReactNode }

export const StudentRecapFrame = ({ title, choice, period, children }: Props) => (
  <AcademicPageLayout title={title} canView={choice.canView}>
    <Card>
      <RecapBar>
        <FieldFrame label="Siswa" className="max-lg:col-span-full lg:w-96">
          <Picker {...choice.students} placeholder="Pilih Siswa..." />
        </FieldFrame>
        <FieldFrame label="Tahun Pelajaran" className="max-sm:col-span-full lg:w-40">
          <Picker {...choice.years} placeholder="Pilih Tahun..." />
        </FieldFrame>
        <div className="max-sm:col-span-full">{period}</div>
      </RecapBar>
      {children}
    </Card>
  </AcademicPageLayout>
)

const looks: Record<string, BadgeVariant> = { HADIR: 'success', TERLAMBAT: 'warning', IZIN: 'info', SAKIT: 'info' }

export const DayStatus = ({ status }: { status: string | null }) =>
  status ? <Badge variant={looks[status] ?? 'danger'}>{status}</Badge> : '-'
