/*
 * Turns counselling sections into page components that work both as full pages and as panels
 * within the desk. The sections are lazy imports, so their code is fetched when one is first
 * rendered, and a spinner with that section's own text fills the wait. A single factory closes
 * over a section element and its texts. The page it returns decides at render time whether the
 * academic layout goes around the section.
 */
import { lazy, Suspense, type ReactNode } from 'react'

import { Spinner } from '@/ui/feedback/Feedback'
import { AcademicPageLayout } from '@/ui/frame/AcademicPageLayout'
import type { InstructionData } from '@/ui/frame/pageState'

const RujukanSection = lazy(() => import('@/student-affairs/summons/RujukanSection'))
const PemanggilanSection = lazy(() => import('@/student-affairs/summons/PemanggilanSection'))
const AsesmenSection = lazy(() => import('./AsesmenSection'))
const CasesSection = lazy(() => import('./CasesSection'))
const HomeVisitSection = lazy(() => import('./HomeVisitSection'))
const KonselingSection = lazy(() => import('./KonselingSection'))

/**
 * `key` is handed to the layout as `hardeningModuleKey` and has nothing to do with React keys.
 * Without a `guide` the layout receives an undefined `instruction`.
 */
type Frame = { title: string; key: string; loading: string; guide?: InstructionData }

/** A section as a page of its own, or with `hideLayout` within the desk. */
const pageOf = (section: ReactNode, { title, key, loading, guide }: Frame) =>
  function CounsellingPage({ hideLayout }: { hideLayout?: boolean }) {
    // The Suspense boundary sits inside the layout, so the title and guide stay on screen while
    // the section's code loads.
    const content = <Suspense fallback={<Spinner text={loading} />}>{section}</Suspense>
    // Within the desk the title, key and guide go unused; only the loading text still matters.
    if (hideLayout) return content
    return (
      <AcademicPageLayout title={title} hardeningModuleKey={key} instruction={guide}>
        {content}
      </AcademicPageLayout>
    )
  }

export const CasesPage = pageOf(<CasesSection />, {
  title: 'Kasus Siswa',
  key: 'bpbk_cases',
  loading: 'Memuat modul kasus BK...',
})

export const KonselingPage = pageOf(<KonselingSection />, {
  title: 'Layanan Konseling',
  key: 'bpbk_konseling',
  loading: 'Memuat layanan konseling...',
})

export const PemanggilanPage = pageOf(<PemanggilanSection />, {
  title: 'Pemanggilan Orang Tua',
  key: 'bpbk_pemanggilan',
  loading: 'Memuat pemanggilan orang tua...',
})

export const HomeVisitPage = pageOf(<HomeVisitSection />, {
  title: 'Kunjungan Rumah (Home Visit)',
  key: 'bpbk_home_visit',
  loading: 'Memuat modul home visit...',
  guide: {
    title: 'Panduan Home Visit',
    description:
      'Halaman ini digunakan untuk mendokumentasikan hasil kunjungan rumah guru BK ke kediaman orang tua siswa.',
    items: [
      { text: "Klik 'Catat Home Visit' untuk mendokumentasikan detail kegiatan kunjungan rumah." },
      { text: 'Unggah dokumen pendukung atau foto dokumentasi jika diperlukan pada catatan laporan.' },
    ],
  },
})

export const RujukanPage = pageOf(<RujukanSection />, {
  title: 'Rujukan Kasus (BP/BK)',
  key: 'bpbk_rujukan',
  loading: 'Memuat rujukan kasus...',
})

export const AsesmenPage = pageOf(<AsesmenSection />, {
  title: 'Asesmen & Angket BK',
  key: 'bpbk_asesmen',
  loading: 'Memuat asesmen & angket BK...',
})
