/*
 * Maps the key of a desk to the component that draws it and, for some, to the workspace whose
 * pages can stand in for it. It is a plain table without logic: the components come from the
 * modules that own them, and nothing here decides who may see which desk. A key that is not listed
 * gives `undefined` at run time, although the type promises a `Screen`, so whoever looks one up
 * has to allow for that. Several keys may share a workspace, as `kaprog`, `hubin` and `bkk` do
 * with `HUBIN_WORKSPACE`.
 */
import type { ComponentType } from 'react'

import { StaffKbmAbsenTab } from '@/attendance/capture/embeds'
import { GateInputModule, StaffManualInputTab } from '@/attendance/capture/gate/embeds'
import { SatpamDashboard } from '@/attendance/capture/post/embeds'
import { StaffRekapMapelTab } from '@/attendance/records/embeds'
import { RapatSosialisasiPanel } from '@/communication/embeds'
import { CooperativeDashboard, UniversalCoopMemberView } from '@/cooperative/governance/embeds'
import { KurikulumDashboard } from '@/curriculum/management/embeds'
import { AdminDashboard, KaprogDashboard, KepalaSekolahDashboard, WaliKelasDashboard } from '@/dashboards/embeds'
import { SarprasDashboard, ToolmanDashboard } from '@/facilities/embeds'
import { P5Page } from '@/grades/embeds'
import { HubinDashboard } from '@/internship/assessment/embeds'
import { BkkDashboard } from '@/internship/careers/embeds'
import { PembimbingPklDashboard } from '@/internship/operations/embeds'
import { TataUsahaDashboard } from '@/office/embeds'
import { DhuhaDashboard, EkskulDashboard, KetarunaanDashboard } from '@/student-affairs/activities/embeds'
import { StaffPiketOperasionalTab } from '@/student-affairs/discipline/desk/embeds'
import { BpbkDashboard, KesiswaanDashboard } from '@/student-affairs/discipline/embeds'

/**
 * `ComponentType` without a parameter means a screen that needs no props, so each one has to find
 * its user and data by itself. `workspace` is left out where no workspace is named as a
 * substitute, as with `gerbang` or `kbm`. It is a plain string, so the compiler does not notice a
 * misspelt id.
 */
type Screen = {
  screen: ComponentType
  /** Whose pages stand in for a desk that the school does not have yet. */
  workspace?: string
}

/** The desks of the divisions, which bring all of their own along. */
export const screens: Record<string, Screen> = {
  admin: { screen: AdminDashboard, workspace: 'ADMIN_WORKSPACE' },
  kepsek: { screen: KepalaSekolahDashboard, workspace: 'KEPSEK_WORKSPACE' },
  sosialisasi_view: { screen: RapatSosialisasiPanel },
  gerbang: { screen: GateInputModule },
  manual_presensi: { screen: StaffManualInputTab },
  binaan: { screen: WaliKelasDashboard, workspace: 'WALIKELAS_WORKSPACE' },
  kaprog: { screen: KaprogDashboard, workspace: 'HUBIN_WORKSPACE' },
  kurikulum: { screen: KurikulumDashboard, workspace: 'KURIKULUM_WORKSPACE' },
  kesiswaan: { screen: KesiswaanDashboard, workspace: 'KESISWAAN_WORKSPACE' },
  sarpras: { screen: SarprasDashboard, workspace: 'SARPRAS_WORKSPACE' },
  hubin: { screen: HubinDashboard, workspace: 'HUBIN_WORKSPACE' },
  koperasi: { screen: CooperativeDashboard, workspace: 'KOPERASI_WORKSPACE' },
  'koperasi-saya': { screen: UniversalCoopMemberView },
  bpbk: { screen: BpbkDashboard, workspace: 'BPBK_WORKSPACE' },
  bkk: { screen: BkkDashboard, workspace: 'HUBIN_WORKSPACE' },
  toolman: { screen: ToolmanDashboard, workspace: 'SARPRAS_WORKSPACE' },
  ekskul: { screen: EkskulDashboard },
  ketarunaan: { screen: KetarunaanDashboard },
  dhuha: { screen: DhuhaDashboard },
  pembimbing_pkl: { screen: PembimbingPklDashboard },
  satpam: { screen: SatpamDashboard },
  p5_projek: { screen: P5Page },
  kepegawaian: { screen: TataUsahaDashboard, workspace: 'TU_KOORDINATOR_WORKSPACE' },
  kelola: { screen: StaffPiketOperasionalTab },
  kbm: { screen: StaffKbmAbsenTab },
  rekap_mapel: { screen: StaffRekapMapelTab },
}
