/*
 * Supplies what the student recap pages share: the choice of student and school year, the page
 * frame with its pickers, and the status badge. The page owns the period and passes its month in
 * with a function to move it. The year is derived from that month and not stored, so picking a
 * year asks the page to move and the new year follows from the month that comes back.
 */
import { useState, type ReactNode } from 'react'

import { useTahunPelajaranOptions } from '@/academic/periods/queries'
import { monthSoFar, schoolYearOfMonth } from '@/academic/periods/rules'
import { readsStudentRecaps } from '@/attendance/readers'
import { isMonth } from '@/attendance/rules'
import { useIsReader, useRoleFlags } from '@/core/rights'
import { getCurrentMonth } from '@/core/time'
import { useMySiswaProfile } from '@/students/identity/queries'
import { useSiswaOptions } from '@/students/queries'
import { FieldFrame } from '@/ui/controls/FieldFrame'
import { Badge, type BadgeVariant } from '@/ui/feedback/Badge'
import { AcademicPageLayout } from '@/ui/frame/AcademicPageLayout'
import { Card } from '@/ui/frame/Page'

import { Picker, RecapBar } from './controls'

/**
 * Whose attendance is looked up, and in which year: that of the chosen month, which another year moves. Students are
 * offered only themselves.
 */
export function useStudentChoice(shown: string, moveToMonth: (month: string) => void) {
  // An emptied or half-typed period falls back to the current month, so a year can still be found.
  const month = isMonth(shown) ? shown : getCurrentMonth()
  const { user, isSiswa } = useRoleFlags()
  const canView = useIsReader(readsStudentRecaps)
  // Who has left since has days to look up, too.
  const everybody = useSiswaOptions({ enabled: canView && !isSiswa, onlyActive: false })
  const { siswaProfile } = useMySiswaProfile({ enabled: isSiswa })
  const years = useTahunPelajaranOptions()
  const [chosen, choose] = useState('')

  // The profile's id comes first, then the one on the user account; an empty string means not
  // known yet.
  const ownId = siswaProfile?.id ?? user?.siswa_id ?? ''
  const me = ownId ? [{ value: ownId, label: user?.full_name ?? '' }] : []
  // For a student the stored choice is ignored, and the picker below is disabled with at most one
  // option.
  const siswaId = isSiswa ? ownId : chosen
  const year = years.rawList.find(({ tahun }) => tahun === schoolYearOfMonth(month))
  // Falls back from the month's own year to the active one, then to the first option, and to an
  // empty string while no years are there.
  const tahunId = year?.id ?? years.activeYear?.id ?? years.options[0]?.value ?? ''
  function moveToYear(id: string) {
    // An id not in the list changes nothing.
    const next = years.rawList.find((one) => one.id === id)
    if (next) moveToMonth(monthSoFar(month, next.tahun))
  }
  // The value and handler come after the spread so that they win over fields of the same name.
  const students = { ...(isSiswa ? { options: me, disabled: true } : everybody), value: siswaId, onValueChange: choose }
  return { canView, siswaId, tahunId, students, years: { ...years, value: tahunId, onValueChange: moveToYear } }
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

/**
 * Statuses not listed here get the danger look, while a null or empty status shows a dash and no
 * badge.
 */
const looks: Record<string, BadgeVariant> = { HADIR: 'success', TERLAMBAT: 'warning', IZIN: 'info', SAKIT: 'info' }

export const DayStatus = ({ status }: { status: string | null }) =>
  status ? <Badge variant={looks[status] ?? 'danger'}>{status}</Badge> : '-'
