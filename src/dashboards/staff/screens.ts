/*
 * Maps the id of a tab to the component that fills it. The keys have to match the ids in
 * `tabs.ts`, since nothing in the types ties the two together: a misspelt key compiles and its tab
 * finds no screen. Some ids from there, such as `ringkasan` and `profil`, have no entry, so
 * whoever looks one up must be ready for undefined.
 */
import { lazy } from 'react'
import type { ComponentType } from 'react'

import { GateInputModule, StaffManualInputTab } from '@/attendance/gate/embeds'
import { StaffRekapMapelTab } from '@/attendance/recap/embeds'
import { SatpamDashboard } from '@/attendance/security-desk/embeds'
import { StaffKbmAbsenTab } from '@/attendance/teacher-lessons/embeds'
import { RapatSosialisasiPanel } from '@/communication/socialisation/embeds'
import { CooperativeDashboard } from '@/cooperative/desk/embeds'
import { UniversalCoopMemberView } from '@/cooperative/portal/embeds'
import { KurikulumDashboard } from '@/curriculum/desk/embeds'
import { SarprasDashboard, ToolmanDashboard } from '@/facilities/embeds'
import { P5Page } from '@/grades/p5/embeds'
import { HubinDashboard } from '@/internship/desk/embeds'
import { BkkDashboard } from '@/internship/job-board/embeds'
import { PembimbingPklDashboard } from '@/internship/supervisor/embeds'
import { TataUsahaDashboard } from '@/office/embeds'
import { EkskulDashboard } from '@/student-affairs/clubs/embeds'
import { BpbkDashboard } from '@/student-affairs/counselling/embeds'
import { KesiswaanDashboard } from '@/student-affairs/desk/embeds'
import { StaffPiketOperasionalTab } from '@/student-affairs/duty-desk/embeds'
import { DhuhaDashboard, KetarunaanDashboard } from '@/student-affairs/programmes/embeds'

/**
 * Loaded when first rendered, so a `Suspense` boundary has to stand above it, and the module must
 * keep its default export. These calls belong at module level: made during a render, each would
 * create a new component type, and React would mount the desk afresh and lose its state.
 */
const AdminDashboard = lazy(() => import('@/dashboards/admin/AdminDashboard'))
const KepalaSekolahDashboard = lazy(() => import('@/dashboards/principal/KepalaSekolahDashboard'))
const KaprogDashboard = lazy(() => import('@/dashboards/programme-head/KaprogDashboard'))
const WaliKelasDashboard = lazy(() => import('@/dashboards/homeroom/WaliKelasDashboard'))

/** The desks of the divisions, which bring all of their own along. */
export const screens: Record<string, ComponentType> = {
  admin: AdminDashboard,
  kepsek: KepalaSekolahDashboard,
  sosialisasi_view: RapatSosialisasiPanel,
  gerbang: GateInputModule,
  manual_presensi: StaffManualInputTab,
  binaan: WaliKelasDashboard,
  kaprog: KaprogDashboard,
  kurikulum: KurikulumDashboard,
  kesiswaan: KesiswaanDashboard,
  sarpras: SarprasDashboard,
  hubin: HubinDashboard,
  koperasi: CooperativeDashboard,
  'koperasi-saya': UniversalCoopMemberView,
  bpbk: BpbkDashboard,
  bkk: BkkDashboard,
  toolman: ToolmanDashboard,
  ekskul: EkskulDashboard,
  ketarunaan: KetarunaanDashboard,
  dhuha: DhuhaDashboard,
  pembimbing_pkl: PembimbingPklDashboard,
  satpam: SatpamDashboard,
  p5_projek: P5Page,
  kepegawaian: TataUsahaDashboard,
  kelola: StaffPiketOperasionalTab,
  kbm: StaffKbmAbsenTab,
  rekap_mapel: StaffRekapMapelTab,
}
