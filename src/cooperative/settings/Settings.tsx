/*
 * Puts four settings sections behind tabs, with most rights worked out here and handed down as
 * props. `tab` is the one piece of state: the tab list supplies the ids, `sections` the content
 * for each id, and `KeptTab` is told which one is open. The delegation section gets no right from
 * here.
 */
import { Building2, Coins, KeyRound, PiggyBank } from 'lucide-react'
import { lazy, useState } from 'react'

import { ShuDistributionSetting, ShuPeriodsSettingTable } from '@/cooperative/shu/embeds'
import { useShuRights } from '@/cooperative/shu/state'
import { useRights } from '@/core/rights'
import { KeptTab } from '@/ui/controls/KeptTab'
import { TabSwitcher } from '@/ui/controls/Tabs'
import { AcademicPageLayout } from '@/ui/frame/AcademicPageLayout'

/**
 * Lazy, so the code of a section is fetched when it is first rendered, not along with this screen.
 */
const ChairmanDelegationSetting = lazy(() => import('./ChairmanDelegationSetting'))
const CooperativeProfileForm = lazy(() => import('./CooperativeProfileForm'))
const SavingCategories = lazy(() => import('./SavingCategories'))

/**
 * `as const` keeps the ids literal, so `Tab` and the lookup in `sections` are checked against
 * them.
 */
const tabs = [
  { id: 'profile', label: 'Profil Koperasi', icon: Building2 },
  { id: 'categories', label: 'Jenis Simpanan', icon: PiggyBank },
  { id: 'shu', label: 'Aturan SHU', icon: Coins },
  { id: 'delegation', label: 'Delegasi Wewenang', icon: KeyRound },
] as const

/** They keep the cooperative's profile with the chair. */
const board = ['isKoperasiFinance', 'isKoperasiSecretary'] as const

type Tab = (typeof tabs)[number]['id']

export default function Settings({ hideLayout = false }: { hideLayout?: boolean }) {
  // The two board posts are named for the profile but not for the categories below, where the head
  // is the sole post listed.
  const { profile } = useRights({ profile: 'cooperative.settings.manage' }, 'isKoperasiHead', ...board)
  const { categories } = useRights({ categories: 'coop.manage' }, 'isKoperasiHead')
  const shu = useShuRights()
  const [tab, setTab] = useState<Tab>('profile')
  // Creating these elements mounts nothing yet; a section mounts once `KeptTab` renders its
  // children.
  const sections = {
    profile: <CooperativeProfileForm canEdit={profile} />,
    categories: <SavingCategories canEditCategories={categories} />,
    shu: (
      <>
        <ShuDistributionSetting canManageShu={shu.manage} />
        {shu.view && <ShuPeriodsSettingTable />}
      </>
    ),
    delegation: <ChairmanDelegationSetting />,
  }
  const page = (
    <div className="grid grid-cols-1 gap-3">
      <TabSwitcher
        className="max-lg:mx-gutter"
        aria-label="Pengaturan koperasi"
        options={tabs}
        value={tab}
        onChange={setTab}
      />
      {tabs.map(({ id }) => (
        <KeptTab key={id} isOpen={id === tab}>
          {sections[id]}
        </KeptTab>
      ))}
    </div>
  )
  return hideLayout ? page : <AcademicPageLayout title="Pengaturan Koperasi">{page}</AcademicPageLayout>
}
