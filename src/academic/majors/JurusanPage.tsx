/*
 * Shows majors and programmes in two tabs and decides which dialog stands above them. The lists
 * only report what was asked for; the page records that in `dialog`, and the chooser, import,
 * wizard or form is rendered from this one value until closing sets it back to undefined. Reading
 * rights decide whether the page is shown, and the create and update rights decide which handlers
 * the lists receive.
 */
import { ListChecks, SquarePen } from 'lucide-react'
import { lazy, useState } from 'react'

import { readsMajors } from '@/academic/readers'
import { useIsReader, useRights } from '@/core/rights'
import { TabSwitcher } from '@/ui/controls/Tabs'
import { MethodPickerModal } from '@/ui/dialog/MethodPickerModal'
import type { OpenForm } from '@/ui/form/FormModal'
import { OnDemand } from '@/ui/form/OnDemand'
import { AcademicPageLayout } from '@/ui/frame/AcademicPageLayout'

import { JurusanList } from './JurusanList'
import { ProgramKeahlianList } from './ProgramKeahlianList'
import { useSchoolFigures } from './useSchoolFigures'

/**
 * The code of these dialogs is loaded when one is first rendered, so each module must have a
 * default export. A lazy component suspends while it loads, which is why they are rendered within
 * `OnDemand`.
 */
const JurusanForm = lazy(() => import('./JurusanForm'))
const JurusanImport = lazy(() => import('./JurusanImport'))
const JurusanWizardForm = lazy(() => import('./JurusanWizardForm'))

/**
 * For majors the two rights are used separately. The programme list gets `update` alone, which
 * there covers adding, changing and deleting.
 */
const codes = {
  create: 'academic.structures.create',
  update: 'academic.structures.update',
} as const

/**
 * Plain names stand for dialogs that need no record; the form comes as an object with its mode
 * and, for an existing major, its id. `typeof` tells them apart, so "closed" has to be undefined:
 * null would count as an object and open the form.
 */
type Dialog = 'method' | 'wizard' | 'import' | OpenForm

/** What the school trains its pupils for: programmes, and the majors within them. */
export default function JurusanPage() {
  const canView = useIsReader(readsMajors)
  const may = useRights(codes, 'isKurikulum')
  // The type follows `tabs`, but the page compares with `konsentrasi` only: any other id shows the
  // programmes, so a third tab needs a branch of its own.
  const [tab, setTab] = useState<(typeof tabs)[number]['id']>('konsentrasi')
  // One value for every dialog means that picking a method replaces the chooser with the form or
  // wizard, without a separate close.
  const [dialog, open] = useState<Dialog>()
  const close = () => open(undefined)
  // `useSchoolFigures` is a hook called among the props. It has to stay outside any condition, so
  // the right is passed in as an argument. A handler without its right becomes `false`, not a
  // function.
  return (
    <AcademicPageLayout
      title="Manajemen Jurusan & Program Keahlian"
      instruction={guide}
      hardeningModuleKey="jurusanpage"
      canView={canView}
      permissionMessage="Anda tidak memiliki izin untuk mengakses data jurusan."
      toolbar={<TabSwitcher aria-label="Daftar" options={tabs} activeTab={tab} onChange={setTab} />}
      {...useSchoolFigures(canView)}
    >
      {tab === 'konsentrasi' ? (
        <JurusanList
          onView={({ id }) => open({ mode: 'view', id })}
          onEdit={may.update && (({ id }) => open({ mode: 'edit', id }))}
          onAdd={may.create && (() => open('method'))}
          onImport={may.create && (() => open('import'))}
        />
      ) : (
        <ProgramKeahlianList canEdit={may.update} />
      )}
      <MethodPickerModal
        isOpen={dialog === 'method'}
        title="Tambah Konsentrasi Keahlian"
        options={[
          { ...methods.one, onClick: () => open({ mode: 'create' }) },
          { ...methods.many, onClick: () => open('wizard') },
        ]}
        onClose={close}
      />
      <OnDemand>
        {dialog === 'import' && <JurusanImport onClose={close} />}
        {dialog === 'wizard' && <JurusanWizardForm onSuccess={close} onCancel={close} />}
        {typeof dialog === 'object' && (
          <JurusanForm mode={dialog.mode} jurusanId={dialog.id} onSuccess={close} onCancel={close} />
        )}
      </OnDemand>
    </AcademicPageLayout>
  )
}

/**
 * `as const` keeps the ids as literals, from which the type of the tab state is made.
 */
const tabs = [
  { id: 'konsentrasi', label: 'Konsentrasi Keahlian' },
  { id: 'program', label: 'Program Keahlian' },
] as const

/**
 * The click handlers are missing here because they need the page's state; they are added when the
 * chooser is rendered.
 */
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
