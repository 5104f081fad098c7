/*
 * Shows the organisation chart of one school year, with a filter bar, a tab for each group of
 * posts and a way to print. The page component settles who may look, and `Posts` holds the rest:
 * the year from the filter feeds both the tree query and the diagram, while the chosen tab
 * supplies the codes to draw. The query here serves only to find out whether the tab for remaining
 * posts is needed. Diagram and print picker are loaded separately, when first rendered.
 */
import { useQuery } from '@tanstack/react-query'
import {
  BriefcaseBusiness,
  ClipboardCheck,
  DoorOpen,
  Ellipsis,
  FolderOpen,
  Hammer,
  HeartHandshake,
  Landmark,
  Medal,
  Printer,
  School,
  Store,
  Trophy,
  Wrench,
  type LucideIcon,
} from 'lucide-react'
import { lazy, Suspense, useState } from 'react'
import { useNavigate, useSearchParams } from 'react-router'

import { useIsYearKnown } from '@/academic/periods/queries'
import { readsPosts } from '@/academic/readers'
import { useJenjang } from '@/academic/state'
import { useIsReader } from '@/core/rights'
import { AcademicFilterBar } from '@/pickers/period/AcademicFilterBar'
import { useAcademicFilter } from '@/pickers/period/useAcademicFilter'
import { AppButton } from '@/ui/controls/AppButton'
import { TabSwitcher } from '@/ui/controls/Tabs'
import { LoadingIndicator } from '@/ui/feedback/LoadingIndicator'
import { OnDemand } from '@/ui/form/OnDemand'
import { AcademicPageLayout } from '@/ui/frame/AcademicPageLayout'

import { isInGroup, tabsAt, type StrukturTab } from './positions'
import { strukturQueries } from './queries'

/**
 * Its code is fetched at the first rendering, during which the `Suspense` in `Posts` shows the
 * same indicator as for a year not yet known.
 */
const StrukturDiagram = lazy(() => import('./StrukturDiagram'))
const DivisiPrintPicker = lazy(() => import('./DivisiPrintPicker'))

/** Who holds which post, in one school year. */
export default function StrukturOrganisasiPage() {
  // `useIsReader` is a hook called within the markup, so this return must stay free of conditions
  // before it.
  return (
    <AcademicPageLayout
      title="Struktur Organisasi"
      instruction={guide}
      hardeningModuleKey="academic_struktur_organisasi"
      canView={useIsReader(readsPosts)}
      permissionMessage="Anda tidak memiliki izin untuk mengakses halaman Struktur Organisasi."
    >
      <Posts />
    </AcademicPageLayout>
  )
}

/**
 * Kept apart from the page so that its hooks, and with them the tree query, run only once the
 * layout renders its children. A user without the right causes no reading of the tree.
 */
function Posts() {
  const { values, toolbarProps } = useAcademicFilter({ enableTp: true })
  const isReady = useIsYearKnown(values.tahunPelajaranId)
  // Waits until the year is known, since a reading without one could not be told from a reading
  // for the chosen year. An empty year is passed on as `undefined`.
  const tree = useQuery({ ...strukturQueries.tree(values.tahunPelajaranId || undefined), enabled: isReady })
  // While the tree is still being read the object is empty, so the tab for remaining posts is
  // absent at first and joins once a code outside the groups turns up.
  const hasOthers = Object.keys(tree.data ?? {}).some((code) => !isInGroup(code))
  const tabs = tabsAt(useJenjang().jenjang).filter(({ id }) => id !== 'LAINNYA' || hasOthers)
  const [address] = useSearchParams()
  // The address gives only the starting value, as in `?tab=PETUGAS_KELAS`. Choosing another tab
  // does not write to it, and a later change of the address is not followed.
  const [chosen, choose] = useState(address.get('tab'))
  // An unknown or missing id falls back to the first tab, but `chosen` keeps its value. With
  // `?tab=LAINNYA` the first tab shows until the tree has arrived, and then the wanted one takes
  // over.
  const tab = tabs.find(({ id }) => id === chosen) ?? tabs[0]!
  const navigate = useNavigate()
  const [isPrinting, print] = useState(false)
  return (
    <>
      <div className="flex card items-center gap-2 px-gutter py-2.5 lg:px-2.5 print:hidden">
        <AcademicFilterBar {...toolbarProps} className="min-w-0 grow" />
        <AppButton variant="outline" onClick={() => print(true)}>
          <Printer aria-hidden /> Cetak Bagan
        </AppButton>
      </div>
      <div className="flex flex-wrap items-center gap-2 max-lg:px-gutter print:hidden">
        <TabSwitcher
          aria-label="Kelompok jabatan"
          options={tabs.map(({ id, label }) => ({ id, label, icon: icons[id] }))}
          value={tab.id}
          onChange={choose}
        />
        {tab.id === 'PEMBINA_ESKUL' && (
          <AppButton
            variant="outline"
            className="ml-auto"
            onClick={() => void navigate('/attendance/anggota-kegiatan-eskul')}
          >
            Manajemen Eskul
          </AppButton>
        )}
      </div>
      <section className="card overflow-x-auto p-4 lg:p-5">
        <Suspense fallback={<LoadingIndicator text="Memuat Struktur..." className="min-h-60" />}>
          {isReady ? (
            <StrukturDiagram activeTab={tab.id} activeCodes={tab.codes} tahunPelajaranId={values.tahunPelajaranId} />
          ) : (
            <LoadingIndicator text="Memuat Struktur..." className="min-h-60" />
          )}
        </Suspense>
      </section>
      <OnDemand>
        {isPrinting && (
          <DivisiPrintPicker tahunPelajaranId={values.tahunPelajaranId || undefined} onClose={() => print(false)} />
        )}
      </OnDemand>
    </>
  )
}

/**
 * Typed over every `StrukturTab`, so a new tab without an icon fails the type check.
 */
const icons: Record<StrukturTab, LucideIcon> = {
  PIMPINAN: Landmark,
  TATA_USAHA: FolderOpen,
  KAPROG: BriefcaseBusiness,
  KABENG: Hammer,
  TOOLMAN: Wrench,
  WALI_KELAS: School,
  PEMBINA_ESKUL: Trophy,
  BP_BK: HeartHandshake,
  GERBANG: DoorOpen,
  PETUGAS_KELAS: ClipboardCheck,
  KOPERASI: Store,
  KETARUNAAN: Medal,
  LAINNYA: Ellipsis,
}

const guide = {
  title: 'Panduan Struktur Organisasi',
  description: (
    <>
      <p>
        Mengatur pembagian tugas dan jabatan staf sekolah (seperti Kepala Sekolah, Waka Kurikulum, Kepala Program, dll).
      </p>
      <p>
        <strong>Fungsi:</strong> Mengatur struktur pengurus dan jabatan staf sekolah.
      </p>
      <p>
        <strong>Waktu Penggunaan:</strong> Setiap awal tahun ajaran baru atau jika ada perubahan susunan pengurus.
      </p>
    </>
  ),
  items: [
    { text: 'Pilih tab Jabatan untuk melihat pembagian divisi kepengurusan.' },
    { text: 'Ketuk tombol Tugaskan / Pensil pada kartu personil untuk memilih guru atau staf.' },
  ],
}
