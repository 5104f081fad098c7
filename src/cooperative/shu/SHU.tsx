/*
 * Lays out the SHU page and decides which part of it a user sees. Officers get tabs for periods,
 * rules and their own share; others, and anyone in own mode, get just their own share. Within the
 * periods tab, an open record id swaps the list for that period's detail.
 */
import { lazy, Suspense, useState } from 'react'

import { KeptTab } from '@/ui/controls/KeptTab'
import { TabSwitcher } from '@/ui/controls/Tabs'
import { Spinner } from '@/ui/feedback/Feedback'
import { AcademicPageLayout } from '@/ui/frame/AcademicPageLayout'
import { useOpenRecord } from '@/ui/frame/useOpenRecord'

import { useShuRights } from './state'

/**
 * The four views load on first use, under the one Suspense boundary below, whose spinner stands in
 * meanwhile.
 */
const ShuDistributionSetting = lazy(() => import('./ShuDistributionSetting'))
const ShuMemberView = lazy(() => import('./ShuMemberView'))
const ShuPeriodDetail = lazy(() => import('./ShuPeriodDetail'))
const ShuPeriodsSettingTable = lazy(() => import('./ShuPeriodsSettingTable'))

const tabs = [
  { id: 'periods', label: 'Periode SHU' },
  { id: 'rules', label: 'Aturan Pembagian' },
  { id: 'own', label: 'SHU Saya' },
] as const

/**
 * The layout is hidden by default exactly when `own` is set, but a caller can still decide either
 * way.
 */
export default function SHU({ own = false, hideLayout = own }: { own?: boolean; hideLayout?: boolean }) {
  const may = useShuRights()
  const [chosen, choose] = useState<(typeof tabs)[number]['id']>('periods')
  const { openId, openRecord, closeRecord } = useOpenRecord('periode')
  const isOfficer = may.view && !own
  // The chosen tab is ignored for non-officers, so its initial 'periods' never shows them the
  // officer views.
  const tab = isOfficer ? chosen : 'own'
  const page = (
    <div className="grid grid-cols-1 gap-3">
      {isOfficer && (
        <TabSwitcher
          className="max-lg:mx-gutter"
          aria-label="Sisa Hasil Usaha"
          options={tabs}
          value={tab}
          onChange={choose}
        />
      )}
      <Suspense fallback={<Spinner />}>
        {tab === 'periods' &&
          (openId ? (
            <ShuPeriodDetail key={openId} id={openId} onBack={closeRecord} />
          ) : (
            <ShuPeriodsSettingTable onOpen={openRecord} />
          ))}
        <KeptTab isOpen={tab === 'rules'}>
          <ShuDistributionSetting canManageShu={may.manage} place="shu" />
        </KeptTab>
        {tab === 'own' && <ShuMemberView />}
      </Suspense>
    </div>
  )
  return hideLayout ? page : <AcademicPageLayout title="Sisa Hasil Usaha">{page}</AcademicPageLayout>
}
