import { useQuery } from '@tanstack/react-query'
import { CalendarCheck, CalendarRange, CalendarSync } from 'lucide-react'
import { useState } from 'react'
import { useNavigate } from 'react-router'

import { useAcademicStats } from '@/academic/queries'
import { useRights } from '@/core/rights'
import { AppButton } from '@/ui/controls/AppButton'
import { OnDemand } from '@/ui/form/OnDemand'
import { useFormModalState } from '@/ui/form/useFormModalState'
import { AcademicPageLayout } from '@/ui/frame/AcademicPageLayout'

import { SemesterForm, SemesterTransitionWizard } from './embeds'
import { semesterQueries } from './queries'
import { runningSemester } from './rules'
import { SemesterList } from './SemesterList'

const codes = {
  view: 'academic.semesters.view.list',
  create: 'academic.semesters.create',
  update: 'academic.semesters.update',
  activate: 'academic.semesters.set.active',
} as const

/** The halves of the school years, of which one receives attendance and grades. */
export default function SemesterPage() {
  const may = useRights(codes, 'isKurikulum')
  const stats = useAcademicStats(may.view)
  const active = useQuery({ ...semesterQueries.active(), enabled: may.view })
  const form = useFormModalState()
  const [isMoving, move] = useState(false)
  const navigate = useNavigate()
  return (
    <AcademicPageLayout
      title="Manajemen Semester"
      instruction={guide}
      hardeningModuleKey="semesterpage"
      canView={may.view}
      permissionMessage="Anda tidak memiliki izin untuk mengakses halaman data semester."
      isLoadingStats={stats.isLoading}
      stats={[
        { title: 'Total Semester', value: stats.data?.total_semester ?? '-', icon: <CalendarRange /> },
        {
          title: 'Semester Aktif',
          value: runningSemester(stats.data, active.data),
          icon: <CalendarCheck />,
          onClick: () => void navigate('/academic/tahun-pelajaran'),
        },
      ]}
    >
      <SemesterList
        onView={({ id }) => form.openView(id)}
        onEdit={may.update && (({ id }) => form.openEdit(id))}
        onAdd={may.create && form.openCreate}
        canActivate={may.activate}
        toolbarRight={may.activate && <TransitionEntry onOpen={() => move(true)} />}
      />
      <OnDemand>
        {form.isOpen && (
          <SemesterForm mode={form.mode} semesterId={form.selectedId} onSuccess={form.close} onCancel={form.close} />
        )}
        {isMoving && <SemesterTransitionWizard onDone={() => move(false)} onClose={() => move(false)} />}
      </OnDemand>
    </AcademicPageLayout>
  )
}

const TransitionEntry = ({ onOpen }: { onOpen: () => void }) => (
  <div className="flex items-center gap-2.5 sm:rounded-md sm:bg-sunken sm:pl-2.5">
    <CalendarSync className="size-5 text-muted max-sm:hidden" aria-hidden />
    <div className="text-sm leading-tight max-md:hidden">
      <div className="font-semibold">Transisi Semester</div>
      <div className="text-muted">Pindah semester dengan aman</div>
    </div>
    <AppButton variant="outline" onClick={onOpen}>
      Buka Wizard
    </AppButton>
  </div>
)

const guide = {
  title: 'Panduan Semester',
  description: (
    <>
      <p>
        Semester membagi masa belajar menjadi dua bagian (Ganjil &amp; Genap). Pengaturan ini menentukan ke periode mana
        kehadiran dan nilai siswa akan disimpan.
      </p>
      <p>
        <strong>Fungsi:</strong> Mengaktifkan masa belajar Ganjil atau Genap.
      </p>
      <p>
        <strong>Waktu Penggunaan:</strong> Sekali di awal semester baru ketika periode belajar dimulai.
      </p>
    </>
  ),
  items: [
    { text: 'Satu Tahun Pelajaran biasanya terdiri dari 2 Semester (Ganjil & Genap).' },
    {
      text: 'Mengaktifkan Semester akan otomatis mengaktifkan Tahun Pelajaran induknya & menonaktifkan yang lain.',
    },
    { text: 'Sistem otomatis mengaktifkan status siswa (NAIK/TINGGAL -> AKTIF) saat semester diaktifkan.' },
  ],
}
