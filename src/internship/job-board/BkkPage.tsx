/*
 * Shows the job board, either as a full page with title, guide and tabs or as a bare section
 * inside a desk. The viewer's role picks the wording of the page and decides whether the tabs
 * appear. The section then shows either the vacancies or the applications, never both.
 */
import { useState } from 'react'

import { TabSwitcher } from '@/ui/controls/Tabs'
import { AcademicPageLayout } from '@/ui/frame/AcademicPageLayout'

import { BkkPelamarList } from './BkkPelamarList'
import { useViewer } from './useViewer'
import { Vacancies } from './Vacancies'

type SectionProps = {
  initialSubTab?: 'lowongan' | 'pelamar'
  /** Begins with the form for another vacancy. */
  adds?: boolean
}

const forStudents = {
  title: 'Lowongan Kerja (BKK)',
  description: 'Temukan dan lamar lowongan pekerjaan industri',
  steps: [
    'Cari lowongan kerja yang sesuai minat dan kirim lamaran Anda.',
    'Pantau status lamaran Anda secara berkala di tab Pelamar.',
  ],
}
const forStaff = {
  title: 'BKK & Lowongan Kerja',
  description: 'Kelola lowongan pekerjaan dan pantau pelamar dari siswa/alumni',
  steps: [
    'Buat lowongan pekerjaan baru dari mitra industri yang bekerjasama.',
    'Verifikasi berkas CV pelamar dan update status lamaran mereka.',
  ],
}
/**
 * The guide differs between students and staff in its steps alone.
 */
const guideOf = (steps: string[]) => ({
  title: 'Panduan Bursa Kerja Khusus (BKK)',
  description: 'Panduan dan pengelolaan bursa kerja khusus dan lowongan pekerjaan alumni.',
  items: steps.map((text) => ({ text })),
})
/**
 * Built once when the module loads, so a render passes on the same object instead of a new one.
 */
const guides = { student: guideOf(forStudents.steps), staff: guideOf(forStaff.steps) }

/** The job board. */
export default function BkkPage({ hideLayout = false, ...section }: SectionProps & { hideLayout?: boolean }) {
  const { isStudent } = useViewer()
  // On a desk the starting section and the wish for a new vacancy are passed through. The full
  // page gives neither, so it begins with the vacancies.
  if (hideLayout) return <BkkSection {...section} />
  const { title, description } = isStudent ? forStudents : forStaff
  return (
    <AcademicPageLayout
      title={title}
      hardeningModuleKey="hubin_bkk"
      instruction={guides[isStudent ? 'student' : 'staff']}
    >
      <p className="text-muted max-lg:px-gutter max-lg:pt-2">{description}</p>
      <BkkSection hasTabs />
    </AcademicPageLayout>
  )
}

const tabs = [
  { id: 'lowongan', label: 'Lowongan' },
  { id: 'pelamar', label: 'Pelamar' },
] as const

/** On a desk, whose menu has both sections, without tabs. */
function BkkSection({ initialSubTab = 'lowongan', adds, hasTabs }: SectionProps & { hasTabs?: boolean }) {
  const { isStudent, canManageBkk } = useViewer()
  // The starting section is read only at mounting. A later change of the prop has no effect unless
  // the component gets a new key.
  const [tab, open] = useState(initialSubTab)
  // Someone who is neither a student nor a manager gets no tabs and stays on the section the page
  // began with.
  const seesApplications = isStudent || canManageBkk
  // The wish for a new vacancy counts only for those who may manage the board; for others the list
  // opens without the form.
  return (
    <section aria-label="Bursa Kerja Khusus" className="grid grid-cols-1 gap-2 lg:gap-4">
      {hasTabs && seesApplications && (
        <TabSwitcher options={tabs} activeTab={tab} onChange={open} className="max-lg:mx-gutter" />
      )}
      {tab === 'pelamar' ? <BkkPelamarList /> : <Vacancies adds={adds && canManageBkk} />}
    </section>
  )
}
