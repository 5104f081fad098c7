/*
 * Shows the semesters with two figures above them, and opens the form or the transition wizard
 * over the list. The right to read decides whether the figures are fetched, while the separate
 * rights to create, update and activate decide which callbacks the list gets. Those callbacks set
 * one shared dialog state, which chooses what is rendered in OnDemand, and both dialogs clear it
 * again through the same close function.
 */
import { useQuery } from '@tanstack/react-query'
import { CalendarCheck, CalendarRange } from 'lucide-react'
import { lazy, useState } from 'react'
import { useNavigate } from 'react-router'

import { useAcademicStats } from '@/academic/queries'
import { readsSemesters } from '@/academic/readers'
import { useIsReader, useRights } from '@/core/rights'
import { Unread } from '@/ui/feedback/Unread'
import type { OpenForm } from '@/ui/form/FormModal'
import { OnDemand } from '@/ui/form/OnDemand'
import { AcademicPageLayout } from '@/ui/frame/AcademicPageLayout'

import { semesterQueries } from './queries'
import { runningSemester } from './rules'
import { SemesterList } from './SemesterList'

/**
 * React's lazy takes the default export of a module, so both dialogs must keep theirs. Their code
 * is loaded when one of them is first rendered, not together with the page.
 */
const SemesterForm = lazy(() => import('./SemesterForm'))
const SemesterTransitionWizard = lazy(() => import('./SemesterTransitionWizard'))

const codes = {
  create: 'academic.semesters.create',
  update: 'academic.semesters.update',
  activate: 'academic.semesters.set.active',
} as const

/** The halves of the school years, of which one receives attendance and grades. */
export default function SemesterPage() {
  const canView = useIsReader(readsSemesters)
  const may = useRights(codes, 'isKurikulum')
  // Until the figures arrive the total reads '-'. A real 0 is still shown as 0, because ??
  // replaces just null and undefined.
  const stats = useAcademicStats(canView)
  const active = useQuery({ ...semesterQueries.active(), enabled: canView })
  // One value for both dialogs means that they can't be open together: undefined is none, an
  // object opens the form in its mode, and 'transition' opens the wizard. The typeof check below
  // tells the object from the string.
  const [dialog, open] = useState<OpenForm | 'transition'>()
  const navigate = useNavigate()
  const close = () => open(undefined)
  return (
    <AcademicPageLayout
      title="Manajemen Semester"
      instruction={guide}
      hardeningModuleKey="semesterpage"
      canView={canView}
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
      <Unread name="Ringkasan" reads={[stats, active]} className="max-lg:px-gutter" />
      <SemesterList
        onView={({ id }) => open({ mode: 'view', id })}
        onEdit={may.update && (({ id }) => open({ mode: 'edit', id }))}
        onAdd={may.create && (() => open({ mode: 'create' }))}
        canActivate={may.activate}
        onTransition={may.activate && (() => open('transition'))}
      />
      <OnDemand>
        {typeof dialog === 'object' && (
          <SemesterForm mode={dialog.mode} semesterId={dialog.id} onSuccess={close} onCancel={close} />
        )}
        {dialog === 'transition' && <SemesterTransitionWizard onDone={close} onClose={close} />}
      </OnDemand>
    </AcademicPageLayout>
  )
}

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
