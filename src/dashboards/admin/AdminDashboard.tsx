/*
 * Builds the administrator's console from one table of groups and sections. The table is turned
 * into the categories, the menu entries and a map of screens by id, all once when the module
 * loads. The desk hook gets the categories and the menu, and the frame gets the resulting desk
 * along with the screens. Since all three come from the same table, a section is added, moved or
 * renamed in one place.
 */
import {
  ArrowUpFromLine,
  BookOpen,
  Building2,
  CalendarDays,
  CalendarRange,
  DatabaseZap,
  FileText,
  FolderOpen,
  GraduationCap,
  History,
  KeyRound,
  Layers,
  LayoutDashboard,
  ListChecks,
  MessageCircle,
  Network,
  Printer,
  School,
  Settings,
  ShieldCheck,
  SlidersHorizontal,
  UserCog,
  Users,
  type LucideIcon,
} from 'lucide-react'
import { lazy, type ComponentType } from 'react'

import { KelasView } from '@/academic/classes/embeds'
import { JurusanPage } from '@/academic/majors/embeds'
import { StrukturOrganisasiPage } from '@/academic/organisation/embeds'
import { SemesterPage, TahunPelajaranPage } from '@/academic/periods/embeds'
import { MapelPage } from '@/academic/subjects/embeds'
import { RoleManagementPage, StaffActivityLogPage, UsersPage } from '@/access/admin/embeds'
import { WhatsappSettingsView } from '@/communication/whatsapp/embeds'
import { DeskFrame } from '@/desk/DeskFrame'
import { useDesk } from '@/desk/useDesk'
import { CetakBerkasPage } from '@/documents/embeds'
import { DocumentCenterPage } from '@/office/embeds'
import { SettingsPage, TenantAttendanceForm, TenantSettingsView } from '@/platform/embeds'
import { JenisKegiatanMasterPage } from '@/student-affairs/activity-types/embeds'
import { DapodikIntegrationPage } from '@/students/dapodik/embeds'
import { AcademicTransitionPage } from '@/students/promotion/embeds'
import { SiswaPage } from '@/students/register/embeds'
import { MemberDocsPage } from '@/teachers/desk/embeds'
import { GuruPage } from '@/teachers/register/embeds'

import { AdminRingkasanTab } from './AdminRingkasanTab'

/**
 * A lazy component suspends on its first render, so it needs a Suspense boundary somewhere above
 * it.
 */
const PlatformComplianceView = lazy(() => import('@/dashboards/platform-compliance/PlatformComplianceView'))

/**
 * A tuple is read by position, so the order here has to match each place below that takes a row
 * apart.
 */
type Section = [id: string, label: string, icon: LucideIcon, Screen: ComponentType]

/**
 * The ids must be unique across all groups, not just within one: the screens are stored by id, and
 * a second use would replace the first screen while both entries stayed in the menu. The summary
 * tab also builds its links from 'siswa', 'guru', 'kelas' and 'log', so renaming one of those
 * means changing it there too. Hyphens and underscores are part of an id.
 */
const groups: [label: string, icon: LucideIcon, sections: Section[]][] = [
  [
    'Warga Sekolah',
    Users,
    [
      ['ringkasan', 'Ringkasan', LayoutDashboard, AdminRingkasanTab],
      ['siswa', 'Data Master Siswa', Users, SiswaPage],
      ['guru', 'Guru & Staf', GraduationCap, GuruPage],
      ['dapodik', 'Integrasi Dapodik', DatabaseZap, DapodikIntegrationPage],
      ['transisi', 'Kenaikan Kelas', ArrowUpFromLine, AcademicTransitionPage],
      ['kepatuhan', 'Kepatuhan Platform', ListChecks, PlatformComplianceView],
    ],
  ],
  [
    'Akademik',
    School,
    [
      ['kelas', 'Kelas', School, KelasView],
      ['jurusan', 'Jurusan', Layers, JurusanPage],
      ['mapel', 'Mata Pelajaran', BookOpen, MapelPage],
      ['tahun-pelajaran', 'Tahun Pelajaran', CalendarRange, TahunPelajaranPage],
      ['semester', 'Semester', CalendarDays, SemesterPage],
      ['jenis-kegiatan', 'Jenis Kegiatan', ListChecks, JenisKegiatanMasterPage],
      ['struktur_organisasi', 'Struktur Organisasi', Network, StrukturOrganisasiPage],
    ],
  ],
  [
    'Dokumen',
    FolderOpen,
    [
      ['dokumen', 'Dokumen Resmi', FileText, DocumentCenterPage],
      ['arsip', 'Arsip Siswa & Guru', FolderOpen, MemberDocsPage],
      ['cetak', 'Cetak Berkas', Printer, CetakBerkasPage],
    ],
  ],
  [
    'Akses',
    KeyRound,
    [
      ['pengguna', 'Pengguna', UserCog, UsersPage],
      ['peran', 'Peran & Izin', ShieldCheck, RoleManagementPage],
      ['log', 'Log Aktivitas', History, StaffActivityLogPage],
    ],
  ],
  [
    'Pengaturan',
    Settings,
    [
      ['profil-sekolah', 'Profil Sekolah', Building2, TenantSettingsView],
      ['aturan_absensi', 'Aturan Presensi', SlidersHorizontal, TenantAttendanceForm],
      ['whatsapp', 'WhatsApp', MessageCircle, WhatsappSettingsView],
      ['pengaturan', 'Pengaturan Sistem', Settings, SettingsPage],
    ],
  ],
]

/**
 * The label doubles as the category's id, so two groups must not share a label.
 */
const categories = groups.map(([label, icon]) => ({ id: label, label, shortLabel: label, icon }))
/**
 * Each entry names its category by the group's label, the same text that serves as id above. The
 * row for 'siswa' becomes an entry with category 'Warga Sekolah'.
 */
const menu = groups.flatMap(([category, , members]) =>
  members.map(([id, label, icon]) => ({ id, label, icon, category })),
)
/**
 * These are elements, not mounted screens: creating them here runs none of the components, and a
 * screen begins to read its data when it is rendered. As they are made once, a new render of the
 * console passes the same elements again. The 'guru' row, for instance, gives `sections.guru`, a
 * GuruPage with the key 'guru'.
 */
const sections = Object.fromEntries(
  groups.flatMap(([, , members]) => members.map(([id, , , Screen]) => [id, <Screen key={id} />])),
)

export default function AdminDashboard() {
  const desk = useDesk({ ecosystem: 'admin', menu, categories })
  return (
    <DeskFrame
      desk={desk}
      title="Administrator"
      refreshedText="Data dashboard admin berhasil diperbarui"
      sections={sections}
    />
  )
}
