/*
 * Lets the principal move between divisions, with one mounted at a time. The chosen division lives
 * in the pillar store, which this page both reads and sets, so navigation outside the page can
 * change it too. The school level decides which divisions are offered, and the first of these
 * stands in when the stored one is not among them. One refresh mutation serves both the top bar
 * and the desktop button.
 */
import { useMutation } from '@tanstack/react-query'
import { RefreshCw, SlidersHorizontal } from 'lucide-react'
import { lazy, Suspense } from 'react'
import toast from 'react-hot-toast'

import { suitsLevel } from '@/academic/rules'
import { useJenjang } from '@/academic/state'
import { cache } from '@/core/cache'
import { UniversalEcosystemTopbar } from '@/navigation/embeds'
import { usePillarStore } from '@/navigation/state'
import { TenantAttendanceForm } from '@/platform/embeds'
import { IconButton } from '@/ui/controls/AppButton'
import { TabSwitcher } from '@/ui/controls/Tabs'
import { Spinner } from '@/ui/feedback/Feedback'
import { InfraErrorBoundary } from '@/ui/frame/InfraErrorBoundary'
import { Page } from '@/ui/frame/Page'

import { KepsekHubinTab, KepsekSarprasTab, KepsekTuTab } from './DivisionTabs'
import { KepsekKbmTab, KepsekRingkasanTab } from './TeachingTabs'

/**
 * These two load when their division is first shown; the Suspense around the content shows a
 * spinner meanwhile.
 */
const KepsekKesiswaanTab = lazy(() => import('./KepsekKesiswaanTab'))
const KepsekBkTab = lazy(() => import('./KepsekBkTab'))

/**
 * The elements are created once with the module, but a division's component runs only when its
 * element is rendered, so its queries wait until it is chosen. The first entry matters: it is the
 * home view and the fallback.
 */
const divisions = [
  { id: 'ringkasan', label: 'Ringkasan', content: <KepsekRingkasanTab /> },
  { id: 'kbm', label: 'KBM & Guru', content: <KepsekKbmTab /> },
  { id: 'kesiswaan', label: 'Kesiswaan', content: <KepsekKesiswaanTab /> },
  { id: 'bk', label: 'Konseling BK', content: <KepsekBkTab /> },
  { id: 'sarpras', label: 'Sarpras & Aset', content: <KepsekSarprasTab /> },
  { id: 'hubin', label: 'Hubin & PKL', content: <KepsekHubinTab /> },
  { id: 'tu', label: 'Tata Usaha', content: <KepsekTuTab /> },
  { id: 'aturan', label: 'Aturan Presensi', content: <TenantAttendanceForm /> },
]

/** The school on this day, division by division. On a phone the dock chooses the division. */
export default function KepalaSekolahDashboard() {
  const { pillar, setPillar } = usePillarStore()
  const { jenjang } = useJenjang()
  // Filtering keeps the same objects, which lets the page test for the home view with `tab ===
  // tabs[0]`.
  const tabs = divisions.filter(({ id }) => suitsLevel(id, jenjang))
  // A stored id that is unknown, or does not suit the level, shows the first division without
  // altering the store. The `!` relies on at least one division suiting every level.
  const tab = tabs.find(({ id }) => id === pillar) ?? tabs[0]!
  const refresh = useMutation({
    // The empty filter marks every cached query stale and refetches those in use. Without
    // `throwOnError` a failed refetch would be swallowed and the success toast would appear
    // anyway.
    mutationFn: () => cache.invalidateQueries({}, { throwOnError: true }),
    onSuccess: () => toast.success('Data eksekutif berhasil disinkronkan'),
    onError: () => toast.error('Gagal memperbarui data'),
  })
  // The error boundary is keyed by division, so switching mounts a fresh one and a failure in one
  // division does not stay on screen in the next. The top bar has a Suspense of its own, so
  // waiting for it does not hold back the content.
  return (
    <Page title="Dashboard Kepala Sekolah">
      <Suspense>
        <UniversalEcosystemTopbar
          ecosystem="kepsek"
          title={tab.label}
          hideBack={tab === tabs[0]}
          onBack={() => setPillar('ringkasan')}
          onRefresh={() => refresh.mutate()}
          isRefreshing={refresh.isPending}
          actions={
            // The dock leads to the divisions alone.
            tab === tabs[0] && (
              <IconButton
                label="Aturan Presensi"
                icon={SlidersHorizontal}
                className="text-inherit hover:bg-black/10 hover:text-inherit"
                onClick={() => setPillar('aturan')}
              />
            )
          }
        />
      </Suspense>
      <div className="flex items-center justify-between gap-2 max-lg:hidden">
        <TabSwitcher aria-label="Divisi" options={tabs} value={tab.id} onChange={setPillar} />
        <IconButton
          label="Segarkan Data"
          icon={RefreshCw}
          isLoading={refresh.isPending}
          onClick={() => refresh.mutate()}
        />
      </div>
      <InfraErrorBoundary key={tab.id} fallbackTitle={`${tab.label} gagal ditampilkan`}>
        <Suspense fallback={<Spinner />}>{tab.content}</Suspense>
      </InfraErrorBoundary>
    </Page>
  )
}
