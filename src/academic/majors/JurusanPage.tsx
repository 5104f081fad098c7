import { useQuery } from '@tanstack/react-query'
import { CalendarRange, GraduationCap, ListChecks, School, SquarePen, Users } from 'lucide-react'
import { useState } from 'react'
import { useNavigate } from 'react-router'

import { tahunPelajaranQueries } from '@/academic/periods/queries'
import { academicQueries } from '@/academic/queries'
import { useRights } from '@/navigation/roles/state'
import { TabSwitcher } from '@/ui/controls/Tabs'
import { MethodPickerModal } from '@/ui/dialog/MethodPickerModal'
import { OnDemand } from '@/ui/form/OnDemand'
import { AcademicPageLayout } from '@/ui/frame/AcademicPageLayout'

import { JurusanForm, JurusanImport, JurusanWizardForm } from './embeds'
import { JurusanList } from './JurusanList'
import { ProgramKeahlianList } from './ProgramKeahlianList'

const codes = {
  view: 'academic.structures.view.list',
  create: 'academic.structures.create',
  update: 'academic.structures.update',
}

type Dialog = { name: 'method' | 'wizard' | 'import' | 'create' } | { name: 'edit' | 'view'; jurusanId: string }

/** What the school trains its pupils for: programmes, and the majors within them. */
export default function JurusanPage() {
  const may = useRights(codes, 'isKurikulum')
  const [tab, setTab] = useState<(typeof tabs)[number]['id']>('konsentrasi')
  const [dialog, open] = useState<Dialog>()
  const close = () => open(undefined)
  return (
    <AcademicPageLayout
      title="Manajemen Jurusan & Program Keahlian"
      instruction={guide}
      hardeningModuleKey="jurusanpage"
      canView={may.view}
      permissionMessage="Anda tidak memiliki izin untuk mengakses data jurusan."
      toolbar={<TabSwitcher aria-label="Daftar" options={tabs} activeTab={tab} onChange={setTab} />}
      {...useFigures(may.view)}
    >
      {tab === 'konsentrasi' ? (
        <JurusanList
          onView={({ id }) => open({ name: 'view', jurusanId: id })}
          onEdit={may.update && (({ id }) => open({ name: 'edit', jurusanId: id }))}
          onAdd={may.create && (() => open({ name: 'method' }))}
          onImport={may.create && (() => open({ name: 'import' }))}
        />
      ) : (
        <ProgramKeahlianList canEdit={may.update} />
      )}
      <MethodPickerModal
        isOpen={dialog?.name === 'method'}
        title="Tambah Konsentrasi Keahlian"
        options={[
          { ...methods.one, onClick: () => open({ name: 'create' }) },
          { ...methods.many, onClick: () => open({ name: 'wizard' }) },
        ]}
        onClose={close}
      />
      <OnDemand>
        {dialog?.name === 'import' && <JurusanImport onClose={close} />}
        {dialog?.name === 'wizard' && <JurusanWizardForm onSuccess={close} onCancel={close} />}
        {dialog?.name === 'create' && <JurusanForm onSuccess={close} onCancel={close} />}
        {dialog && 'jurusanId' in dialog && (
          <JurusanForm mode={dialog.name} jurusanId={dialog.jurusanId} onSuccess={close} onCancel={close} />
        )}
      </OnDemand>
    </AcademicPageLayout>
  )
}

const tabs = [
  { id: 'konsentrasi', label: 'Konsentrasi Keahlian' },
  { id: 'program', label: 'Program Keahlian' },
] as const

function useFigures(canView: boolean) {
  const stats = useQuery({ ...academicQueries.stats(), enabled: canView })
  const { data } = stats
  // Some servers answer nothing but the counts.
  const active = useQuery({ ...tahunPelajaranQueries.active(), enabled: !!data && !data.tahun_pelajaran })
  const navigate = useNavigate()
  const leadTo = (path: string) => () => void navigate(path)
  return {
    isLoadingStats: stats.isLoading,
    stats: [
      {
        title: 'Total Jurusan',
        value: data?.total_jurusan ?? 0,
        subtitle: 'Jurusan terdaftar',
        icon: <GraduationCap />,
      },
      {
        title: 'Total Kelas',
        value: data?.total_kelas ?? 0,
        subtitle: 'Rombongan belajar aktif',
        icon: <School />,
        onClick: leadTo('/academic/kelas'),
      },
      {
        title: 'Total Guru',
        value: data?.total_guru ?? 0,
        subtitle: 'Tenaga pengajar',
        icon: <Users />,
        onClick: leadTo('/academic/guru'),
      },
      {
        title: 'Tahun Pelajaran',
        value: (data?.tahun_pelajaran ?? active.data)?.tahun || '-',
        subtitle: data?.semester?.nama_semester || 'Semester Aktif',
        icon: <CalendarRange />,
        onClick: leadTo('/academic/tahun-pelajaran'),
      },
    ],
  }
}

const methods = {
  one: {
    id: 'manual',
    title: 'Tambah Manual',
    description: 'Isi data jurusan satu per satu secara manual. Cocok untuk nama jurusan kustom.',
    icon: SquarePen,
    actionLabel: 'Mulai Mengisi',
    colorScheme: 'blue',
  },
  many: {
    id: 'wizard',
    title: 'Tambah Massal (SMK Presets)',
    description: 'Pilih cepat dari preset kurikulum nasional secara massal & otomatis.',
    icon: ListChecks,
    actionLabel: 'Mulai Wizard',
    colorScheme: 'violet',
    badge: 'SMK Presets',
  },
} as const

const guide = {
  title: 'Panduan Keahlian (Kurikulum Merdeka)',
  description: (
    <>
      <p>
        Hierarki: <strong>Bidang Keahlian → Program Keahlian → Konsentrasi Keahlian</strong>
      </p>
      <ul>
        <li>
          <strong>Program Keahlian</strong>: Tingkat X, contoh: <em>Teknik Elektronika (TE)</em>
        </li>
        <li>
          <strong>Konsentrasi Keahlian</strong>: Tingkat XI-XII, contoh: <em>TOI, TAV</em>
        </li>
        <li>Hubungkan Konsentrasi ke Program Keahlian agar Pemetaan Kelas otomatis cerdas</li>
        <li>
          Data ini muncul di <strong>Ijazah & Transkrip Nilai</strong>
        </li>
      </ul>
    </>
  ),
  items: [
    { text: "Mulai dari tab 'Program Keahlian' — buat dulu induknya." },
    { text: "Lalu di tab 'Konsentrasi Keahlian', edit setiap jurusan dan pilih Program Keahlian induknya." },
    { text: 'Setelah terhubung, fitur Pemetaan Kelas akan otomatis mengelompokkan kelas yang satu program.' },
  ],
}
