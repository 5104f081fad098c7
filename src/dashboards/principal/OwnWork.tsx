/*
 * Adds the user's own duties to the principal's summary: the lesson feed for their teacher id,
 * then two groups of desks. Role flags, the teaching loads and the examiner's list decide which
 * entries of `desks` count as theirs, and `FurtherDesks` receives the entire list with that
 * verdict in `isOwn`.
 */
import { useQuery } from '@tanstack/react-query'
import { Gavel, LayoutDashboard, Users } from 'lucide-react'

import { isRefusal } from '@/core/request'
import { useRoleFlags } from '@/core/rights'
import { bebanGuruQueries } from '@/curriculum/queries'
import { DirectKbmFeed } from '@/dashboards/staff/DirectKbmFeed'
import { FurtherDesks, teachingRoom } from '@/dashboards/staff/FurtherDesks'
import { OwnDesks } from '@/dashboards/staff/OwnDesks'
import { useStaffTimeline } from '@/dashboards/staff/queries'
import { useMyPengujiSidang } from '@/navigation/dashboards/queries'
import { FailedRead } from '@/ui/feedback/FailedRead'

/** What an acting principal goes on doing: the day's lessons, what belongs to them, and the desks of the other posts. */
export function OwnWork() {
  const { activeGuruId, isAdmin, isPembimbingPkl, user } = useRoleFlags()
  const { timeline } = useStaffTimeline(activeGuruId)
  const examinees = useMyPengujiSidang()
  // Waits for a teacher id, as the match below needs one; the result counts as fresh for 300,000
  // ms, five minutes.
  const loads = useQuery({ ...bebanGuruQueries.list(), enabled: !!activeGuruId, staleTime: 300_000 })
  // Undefined until the loads arrive. A matching row with a `current_jp` of 24 gives true, one
  // with 0 gives false, and a row without a figure still counts as teaching.
  const teaches = loads.data?.some(({ id, current_jp }) => id === activeGuruId && current_jp !== 0)
  // An unknown count passes too, because undefined differs from 0; a known zero turns the flag
  // false.
  const supervises = isPembimbingPkl && user?.guru_profile?.active_pkl_count !== 0
  const desks = [
    {
      isOwn: isAdmin,
      title: 'Dashboard Admin',
      subtitle: 'Data sekolah, pengguna, dan pengaturan',
      icon: LayoutDashboard,
      to: 'admin',
    },
    { isOwn: teaches, ...teachingRoom },
    {
      isOwn: supervises,
      title: 'Bimbingan PKL Saya',
      subtitle: 'Jurnal, kunjungan, dan nilai siswa bimbingan',
      icon: Users,
      to: 'pembimbing_pkl',
    },
    {
      isOwn: examinees.isPengujiSidang,
      title: 'Sidang PKL',
      subtitle: 'Siswa yang Anda uji',
      icon: Gavel,
      to: 'ringkasan&subtab=sidang_guru',
    },
  ]
  // A refused read of the loads gets no failure notice, unlike its other errors; the examiner's
  // list has no such exception.
  return (
    <>
      <DirectKbmFeed timeline={timeline} guruId={activeGuruId} hidesEmptyDay />
      {!isRefusal(loads.error) && <FailedRead query={loads} name="Beban mengajar Anda" />}
      <FailedRead query={examinees} name="Daftar sidang PKL Anda" />
      <FurtherDesks desks={desks} />
      <OwnDesks />
    </>
  )
}
