import { getKoperasiDockItems } from './cooperativeDock'
import {
  getBkkDockItems,
  getBpbkDockItems,
  getEkskulDockItems,
  getHubinDockItems,
  getKaprogDockItems,
  getKesiswaanDockItems,
  getKurikulumDockItems,
  getPembimbingPklDockItems,
  getSarprasDockItems,
  getSatpamDockItems,
  getToolmanDockItems,
  getTuDockItems,
  getWalasDockItems,
} from './divisionDocks'
import type { DockItem } from './dock'
import { getKepsekDockItems, getPlatformDockItems } from './leadershipDocks'
import { getAdminDockItems, getPiketDockItems, personalDock } from './personalDocks'
import type { BottomNav } from './useBottomNavState'

/** The dock of any workspace. */
export function workspaceDock(nav: BottomNav): DockItem[] {
  const { activeEcosystem, currentTab: tab, currentSubtab: subtab, homeTab, options, can } = nav
  const docks: Partial<Record<typeof activeEcosystem, () => DockItem[]>> = {
    kurikulum: () => getKurikulumDockItems(subtab),
    kesiswaan: () => getKesiswaanDockItems(subtab),
    hubin: () => getHubinDockItems(subtab),
    bpbk: () => getBpbkDockItems(subtab),
    bkk: () => getBkkDockItems(subtab),
    sarpras: () => getSarprasDockItems(subtab),
    ekskul: () => getEkskulDockItems(subtab),
    pembimbing_pkl: () => getPembimbingPklDockItems(subtab),
    toolman: () => getToolmanDockItems(subtab),
    satpam: () => getSatpamDockItems(subtab),
    kaprog: () => getKaprogDockItems(options.kaprogJurusan, subtab),
    walas: () => getWalasDockItems(options.waliKelasNama, subtab),
    tu: () => getTuDockItems(options.tuTabMeta, subtab, homeTab !== 'kepegawaian', can),
    piket: getPiketDockItems,
    kepsek: () => getKepsekDockItems(nav.pillar),
    admin: () => (nav.isPlatform ? getPlatformDockItems() : getAdminDockItems(nav.dashboards)),
    koperasi() {
      const { isSiswa, isExternalMember } = nav
      const isOfficer = !isSiswa && tab !== 'koperasi-saya' && options.hasDashboard('koperasi') && !isExternalMember
      if (isOfficer) return getKoperasiDockItems(subtab, can)
      const dock = getKoperasiDockItems(subtab, can, true, isSiswa ? 'koperasi' : 'koperasi-saya')
      // They have no portal to go back to.
      return isExternalMember ? dock.filter(({ id }) => id !== 'portal_back') : dock
    },
  }
  return docks[activeEcosystem]?.() ?? personalDock(nav)
}
