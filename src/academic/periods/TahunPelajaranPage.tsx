/*
 * Shows the list of school years under a short summary, and opens the form that adds, edits or
 * views one. Three reads feed the summary: the academic counts, the active year and the active
 * semester, each held back until the user may view the page. From them come two warnings, one for
 * a school without an active year and one for an active year without an active semester of its
 * own. The list only hands back which row was chosen; the page keeps the open form in its state.
 */
import { useQuery } from '@tanstack/react-query'
import { CalendarCheck, CalendarRange } from 'lucide-react'
import { lazy, useState } from 'react'
import { Link, useNavigate } from 'react-router'

import { useAcademicStats } from '@/academic/queries'
import { readsYears } from '@/academic/readers'
import { useIsReader, useRights } from '@/core/rights'
import { AppAlert } from '@/ui/feedback/AppAlert'
import { Unread } from '@/ui/feedback/Unread'
import type { OpenForm } from '@/ui/form/FormModal'
import { OnDemand } from '@/ui/form/OnDemand'
import { AcademicPageLayout } from '@/ui/frame/AcademicPageLayout'

import { semesterQueries, tahunPelajaranQueries } from './queries'
import { TahunPelajaranList } from './TahunPelajaranList'

/**
 * Made once, outside the component: a lazy component created while rendering would be a new type
 * each time, and the form would lose what was typed.
 */
const TahunPelajaranForm = lazy(() => import('./TahunPelajaranForm'))

/**
 * This one right governs both adding and editing: without it the list is given neither handler,
 * while viewing stays on offer.
 */
const codes = { create: 'academic.years.create' } as const

/** The school's years, of which one is at work. */
export default function TahunPelajaranPage() {
  const canView = useIsReader(readsYears)
  const may = useRights(codes, 'isKurikulum')
  const stats = useAcademicStats(canView)
  // Null and undefined differ here: null is the answer that no year is active and shows "Tidak
  // ada", undefined means nothing has been read and shows "-". The first warning tests for null,
  // so it does not flash up while loading.
  const active = useQuery({ ...tahunPelajaranQueries.active(), enabled: canView })
  // Null must reach the second warning: with year "a" active, a null semester gives undefined,
  // which is not "a", so the warning shows. Undefined is shut out beforehand, as the answer is not
  // there yet.
  const semester = useQuery({ ...semesterQueries.active(), enabled: canView })
  // Undefined means that no form is open. A form for a new year carries no id.
  const [dialog, open] = useState<OpenForm>()
  const navigate = useNavigate()
  const close = () => open(undefined)
  return (
    <AcademicPageLayout
      title="Tahun Pelajaran"
      instruction={guide}
      hardeningModuleKey="tahunpelajaranpage"
      canView={canView}
      permissionMessage="Anda tidak memiliki izin untuk mengakses halaman data tahun pelajaran."
      isLoadingStats={stats.isLoading || active.isLoading}
      stats={[
        { title: 'Total Periode', value: stats.data?.total_tahun_pelajaran ?? '-', icon: <CalendarRange /> },
        {
          title: 'Sistem Berjalan',
          value: active.data === null ? 'Tidak ada' : (active.data?.tahun ?? '-'),
          icon: <CalendarCheck />,
          onClick: () => void navigate('/academic/semester'),
        },
      ]}
    >
      <Unread name="Ringkasan" reads={[stats, active, semester]} className="max-lg:px-gutter" />
      {stats.data && active.data === null && (
        <AppAlert variant="warning" icon={null} className="max-lg:mx-gutter">
          ⚠️ Perhatian: Belum ada Tahun Pelajaran aktif yang diatur di sistem. Silakan aktifkan salah satu periode di
          bawah ini.
        </AppAlert>
      )}
      {active.data && semester.data !== undefined && semester.data?.tahun_pelajaran_id !== active.data.id && (
        <AppAlert variant="warning" className="max-lg:mx-gutter">
          Tahun pelajaran {active.data.tahun} belum memiliki semester aktif.{' '}
          <Link to="/academic/semester" className="font-semibold underline">
            Atur semester
          </Link>{' '}
          agar kehadiran dan nilai tercatat di tahun ini.
        </AppAlert>
      )}
      <TahunPelajaranList
        onAdd={may.create && (() => open({ mode: 'create' }))}
        onEdit={may.create && (({ id }) => open({ mode: 'edit', id }))}
        onView={({ id }) => open({ mode: 'view', id })}
      />
      <OnDemand>
        {dialog && (
          <TahunPelajaranForm mode={dialog.mode} tahunPelajaranId={dialog.id} onSuccess={close} onCancel={close} />
        )}
      </OnDemand>
    </AcademicPageLayout>
  )
}

/**
 * Stands below the component that uses it, which works because it is read only on rendering, when
 * the whole module has been evaluated.
 */
const guide = {
  title: 'Panduan Tahun Pelajaran',
  description: (
    <>
      <p>
        Tahun Pelajaran adalah masa belajar utama sekolah. Pastikan hanya ada satu tahun ajaran yang aktif agar absensi
        dan data siswa berjalan dengan benar.
      </p>
      <p>
        <strong>Fungsi:</strong> Menentukan rentang tahun ajaran sekolah.
      </p>
      <p>
        <strong>Waktu Penggunaan:</strong> Sekali setahun saat menyambut tahun ajaran baru.
      </p>
    </>
  ),
  items: [
    { text: 'Gunakan format YYYY/YYYY (contoh: 2025/2026).' },
    { text: 'Hanya satu tahun yang bisa berstatus AKTIF dalam satu waktu.' },
    { text: 'Mengganti tahun aktif akan mengalihkan seluruh operasional sekolah ke periode tersebut.' },
  ],
  tips: [
    'Pastikan Tahun Pelajaran sudah dibuat sebelum membuat Semester.',
    'Data di tahun sebelumnya tidak hilang, tetap bisa dilihat dengan mengganti filter tahun.',
  ],
}
