/*
 * Builds the facilities desk from a single overview read that feeds the menu counters, the frame
 * and the home section. TV mode sets the pace of that read and also decides the form of the home
 * section: the scene player, or else the launcher above the overview. The scene number is held
 * here rather than in the player, so it outlasts the player being unmounted when TV mode is left.
 * The remaining sections take nothing from the overview read.
 */
import { lazy, Suspense, useState, type ReactNode } from 'react'

import { DivisiStrukturOrganisasiView } from '@/academic/organisation/embeds'
import { DeskFrame } from '@/desk/DeskFrame'
import { useDesk } from '@/desk/useDesk'
import { Skeleton } from '@/ui/feedback/Skeleton'
import { useTvMode } from '@/ui/frame/pageState'

import { sarprasMenuCategories, getSarprasMenuItems } from './menu'
import { SarprasOverview } from './SarprasOverview'
import { useOverview } from './useOverview'

const SarprasPerbaikanTab = lazy(() => import('@/facilities/repairs/SarprasPerbaikanTab'))
const CetakBerkasSarprasPage = lazy(() => import('@/facilities/papers/CetakBerkasSarprasPage'))
const SarprasDenahTab = lazy(() => import('@/facilities/plan/SarprasDenahTab'))
const SarprasPeminjamanTab = lazy(() => import('@/facilities/loans/SarprasPeminjamanTab'))
const SarprasCatalogPage = lazy(() => import('@/facilities/catalogue/SarprasCatalogPage'))
const SarprasInventarisTab = lazy(() => import('@/facilities/assets/SarprasInventarisTab'))
const SarprasTvScenes = lazy(() => import('./SarprasTvScenes'))

/** The facilities staff's desk. */
export default function SarprasDashboard({ launcher }: { launcher?: ReactNode }) {
  const { isTvMode } = useTvMode()
  const overview = useOverview(isTvMode)
  const [scene, setScene] = useState(0)
  // Until the stats arrive both names are undefined, so the menu is handed a missing count and not
  // a false zero.
  const { total, borrowed } = overview.stats.data ?? {}
  const desk = useDesk({
    ecosystem: 'sarpras',
    menu: getSarprasMenuItems({ totalAset: total, borrowedAset: borrowed, repairAset: overview.repairs.data?.total }),
    categories: sarprasMenuCategories,
  })
  return (
    <DeskFrame
      desk={desk}
      counted={[overview.stats, overview.repairs]}
      title="Sarana & Prasarana"
      sections={{
        ringkasan: isTvMode ? (
          <SarprasTvScenes {...overview} scene={scene} onScene={setScene} />
        ) : (
          <>
            {launcher}
            <SarprasOverview {...overview} onTabSelect={desk.open} />
          </>
        ),
        inventaris: <SarprasInventarisTab />,
        peminjaman: <SarprasPeminjamanTab />,
        perbaikan: <SarprasPerbaikanTab />,
        katalog: behindBlocks(<SarprasCatalogPage hideLayout />),
        denah: <SarprasDenahTab />,
        rekap: behindBlocks(<CetakBerkasSarprasPage hideLayout />),
        struktur_organisasi: <DivisiStrukturOrganisasiView divisionCode="SARPRAS" />,
      }}
    />
  )
}

/**
 * Gives a lazy section a Suspense boundary of its own, with two grey blocks in its place while its
 * code loads. A lazy section not passed through here suspends up to the nearest boundary above it.
 * The const may stand below the component because it is called at render, after the module has
 * run.
 */
const behindBlocks = (section: ReactNode) => (
  <Suspense
    fallback={
      <div className="grid gap-3">
        <Skeleton className="h-14" />
        <Skeleton className="h-80" />
      </div>
    }
  >
    {section}
  </Suspense>
)
