/*
 * Switches staff between the daily attendance view and the monthly recap, handing the same host
 * props to either. Only the chosen view is mounted, so what the other kept in its own state is
 * gone after a switch.
 */
import { CalendarDays, ClipboardCheck } from 'lucide-react'
import { lazy, Suspense, useState } from 'react'

import type { HostScope } from '@/internship/scope'
import { TabSwitcher } from '@/ui/controls/Tabs'
import { Spinner } from '@/ui/feedback/Feedback'

import { HubinManagementView } from './HubinManagementView'

/**
 * Created once at module level: made inside the component, it would be a new type on each render
 * and remount the recap.
 */
const RekapAbsensiPklView = lazy(() => import('@/internship/recap/RekapAbsensiPklView'))

/**
 * `as const` keeps the ids literal, which lets the tab state be typed as their union.
 */
const tabs = [
  { id: 'harian', label: 'Presensi Harian', icon: ClipboardCheck },
  { id: 'bulanan', label: 'Rekap Bulanan', icon: CalendarDays },
] as const

export default function StaffAttendance(host: HostScope) {
  const [tab, setTab] = useState<(typeof tabs)[number]['id']>('harian')
  return (
    <div className="grid grid-cols-1 gap-3">
      <TabSwitcher
        aria-label="Tampilan presensi"
        className="max-lg:mx-gutter max-lg:mt-2"
        options={tabs}
        activeTab={tab}
        onChange={setTab}
      />
      <Suspense fallback={<Spinner />}>
        {tab === 'harian' ? <HubinManagementView {...host} /> : <RekapAbsensiPklView {...host} />}
      </Suspense>
    </div>
  )
}
