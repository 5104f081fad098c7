/*
 * Fills the shared menu sidebar with entries derived from the dock, the user's role and their
 * duties as proctor or examiner. It steps aside when a screen has registered a menu for the same
 * scope, so that two do not open together. The store decides whether it is open, and a choice
 * closes it before navigating.
 */
import { useNavigate } from 'react-router'

import { useAuthStore } from '@/core/session'
import { normalizeSidebarScope } from '@/core/workspaces'
import { useMyPengawasCbtSchedules } from '@/exams/proctors/queries'
import { useMyPengujiSidang } from '@/navigation/dashboards/queries'

import { fallbackCategories, fallbackCurrent, fallbackEntries, fallbackHeader } from './fallbackMenu'
import RoleDashboardSidebar from './RoleDashboardSidebar'
import { useMobileSidebarStore } from './state'
import type { BottomNav } from './useBottomNavState'
import { workspaceDock } from './workspaceDocks'

/** For workspaces whose screen brings no menu of its own. */
export default function MenuDrawer({ nav }: { nav: BottomNav }) {
  const { activeEcosystem, currentTab, currentSubtab, isKepsek, isSiswa, options } = nav
  const user = useAuthStore((session) => session.user)
  const proctor = useMyPengawasCbtSchedules()
  const examiner = useMyPengujiSidang()
  const navigate = useNavigate()
  const { isOpen, close, registeredScopes } = useMobileSidebarStore()

  // The role goes before the workspace, in the same order as when the dock asks for a menu, so
  // both arrive at the same scope.
  const scope = normalizeSidebarScope(undefined, isKepsek ? 'kepsek' : isSiswa ? 'siswa' : activeEcosystem)
  // The portal of other users keeps this menu even if its scope is registered.
  const isAlways = activeEcosystem === 'portal' && !isKepsek && !isSiswa
  // Must stay below the hooks, which have to run in the same order on each render.
  if (!isAlways && registeredScopes.includes(scope)) return null

  const entries = fallbackEntries(workspaceDock(nav), activeEcosystem, {
    ...proctor,
    ...examiner,
    isSiswa,
    isKepsek,
    teaches: options.teaches,
    otherDesks: options.isPureGerbangStaff
      ? nav.dashboards.filter(({ roleEcosystem }) => roleEcosystem !== 'satpam')
      : undefined,
  })
  // The class given in the options goes before the one on the user, and a pupil's profile name
  // before the account's.
  const place = {
    jurusan: options.kaprogJurusan,
    kelas: options.waliKelasNama || user?.walikelas_kelas?.nama_kelas,
    siswa: (user?.siswa_profile?.nama_lengkap as string | undefined) || user?.full_name,
    schoolLogo: user?.tenant?.logo_url,
  }
  function choose(id: string) {
    close()
    // The principal's first page shows all divisions together.
    if (isKepsek && id === 'ringkasan') nav.setPillar(id)
    // An id without an entry only closes the menu.
    const entry = entries.find((one) => one.id === id)
    if (entry) void navigate(entry.targetPath)
  }
  return (
    <RoleDashboardSidebar
      isFallback
      isOpen={isOpen}
      onClose={close}
      scope={scope}
      {...fallbackHeader(activeEcosystem, isSiswa, place)}
      tabs={entries}
      categories={fallbackCategories(activeEcosystem, isSiswa)}
      activeTab={fallbackCurrent(activeEcosystem, currentTab, currentSubtab)}
      onSelectTab={choose}
    />
  )
}
