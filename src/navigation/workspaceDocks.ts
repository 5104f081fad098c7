/*
 * Picks the entries of the phone dock for the workspace that `useBottomNavState` settled on.
 * `workspaceDock` looks the workspace up in a table of functions, and each hands its menu what
 * that needs from `nav`, such as the subtab, the rights or the class. A workspace without an entry
 * gets the personal dock.
 */
import { getSatpamDockItems } from '@/attendance/security-desk/menu'
import { getKoperasiDockItems } from '@/cooperative/desk/menu'
import { getKurikulumDockItems } from '@/curriculum/desk/menu'
import { getWalasDockItems } from '@/dashboards/homeroom/menu'
import { getKaprogDockItems } from '@/dashboards/programme-head/menu'
import { getSarprasDockItems, getToolmanDockItems } from '@/facilities/desk/menu'
import { getHubinDockItems } from '@/internship/desk/menu'
import { getBkkDockItems } from '@/internship/job-board/menu'
import { getPembimbingPklDockItems } from '@/internship/supervisor/menu'
import { getTuDockItems } from '@/office/desk/menu'
import { getEkskulDockItems } from '@/student-affairs/clubs/menu'
import { getBpbkDockItems } from '@/student-affairs/counselling/menu'
import { getKesiswaanDockItems } from '@/student-affairs/desk/menu'
import { getPiketDockItems } from '@/student-affairs/duty-desk/menu'

import { getKepsekDockItems, getPlatformDockItems } from './leadershipDocks'
import { getAdminDockItems, personalDock } from './personalDocks'
import type { DockItem } from './rules'
import type { BottomNav } from './useBottomNavState'

/** The dock of any workspace. */
export function workspaceDock(nav: BottomNav): DockItem[] {
  const { activeEcosystem, currentTab: tab, currentSubtab: subtab, options, can } = nav
  // The values are functions, so only the chosen workspace's menu is built.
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
    kaprog: () => getKaprogDockItems(options.kaprogJurusan, subtab, options.isPembimbingPkl),
    walas: () => getWalasDockItems(options.waliKelasNama, subtab),
    tu: () => getTuDockItems(options.tuTabMeta, subtab, can),
    piket: getPiketDockItems,
    kepsek: () => getKepsekDockItems(nav.pillar),
    // `dockWorkspace` answers 'admin' for platform staff as well as for a school's administrators,
    // so the two are told apart here.
    admin: () =>
      nav.isPlatform ? getPlatformDockItems(nav.opens) : getAdminDockItems(nav.dashboards, options.teaches),
    koperasi() {
      const { isSiswa, isExternalMember } = nav
      // Students, external members and anyone on the 'koperasi-saya' tab get the member's dock,
      // even if the desk is among their dashboards.
      const isOfficer = !isSiswa && tab !== 'koperasi-saya' && options.hasDashboard('koperasi') && !isExternalMember
      if (isOfficer) return getKoperasiDockItems(subtab, can)
      // The last argument differs by person: 'koperasi' for a student, 'koperasi-saya' for the
      // others.
      const dock = getKoperasiDockItems(subtab, can, true, isSiswa ? 'koperasi' : 'koperasi-saya')
      // They have no portal to go back to.
      return isExternalMember ? dock.filter(({ id }) => id !== 'portal_back') : dock
    },
  }
  // 'portal' and 'siswa' have no entry above and end up here.
  return docks[activeEcosystem]?.() ?? personalDock(nav)
}
