/*
 * Decides what a visitor to the home page gets, then assembles it. One query tells whether the
 * server belongs to a single school, the other brings the public configuration. The checks run in
 * a fixed order: redirect to the login, loading indicator, notice with a retry, and last the
 * sections, which get the name, colour and navigation callbacks they need.
 */
import { CloudAlert } from 'lucide-react'
import { lazy, Suspense, useEffect } from 'react'
import { Navigate, useNavigate } from 'react-router'

import { logger } from '@/core/logger'
import { applyBrandingFromConfig } from '@/core/systemConfig'
import { AppButton } from '@/ui/controls/AppButton'
import { Notice, Spinner } from '@/ui/feedback/Feedback'
import { LoadingIndicator } from '@/ui/feedback/LoadingIndicator'

import { Guide, LandingFrame } from './parts'
import { usePublicConfig, useSingleSchool } from './queries'

/**
 * These chunks are fetched when a section first renders, so a visitor who is redirected or sees
 * the notice does not cause them to load. lazy needs a default export from each module.
 */
const HomeHero = lazy(() => import('./HomeHero'))
const HomeServiceModes = lazy(() => import('./HomeServiceModes'))
const HomeFeatures = lazy(() => import('./HomeFeatures'))
const HomeTestimonials = lazy(() => import('./HomeTestimonials'))
const HomeCTA = lazy(() => import('./HomeCTA'))

const steps = [
  'Gunakan bilah navigasi di atas untuk menjelajahi fitur.',
  'Klik "Pelajari Lebih Lanjut" untuk melihat detail teknis platform.',
  'Hubungi tim sales kami jika Anda membutuhkan demo khusus untuk sekolah Anda.',
]

export default function HomePage() {
  const navigate = useNavigate()
  const single = useSingleSchool()
  const { data: config, isPending, refetch } = usePublicConfig()
  // The effects stand above the early returns because React needs the same hooks on each render. A
  // failed preset is only logged: it leaves no data and is no longer pending, so the page carries
  // on as for a shared platform.
  useEffect(() => {
    if (single.error) logger.warn('[HomePage] Gagal memuat registration-preset:', single.error)
  }, [single.error])
  useEffect(() => {
    // An exception thrown out of an effect would take the page down, so a branding failure is
    // logged and the page keeps its existing look.
    try {
      if (config) applyBrandingFromConfig(config)
    } catch (error) {
      logger.error('Failed to apply branding:', error)
    }
  }, [config])

  // Tested before the pending check, so a single school's visitor need not wait for the
  // configuration. replace keeps this page out of the history; otherwise Back would lead into the
  // redirect again.
  if (single.data) return <Navigate to="/login" replace />
  if (single.isPending || isPending) return <LoadingIndicator className="min-h-dvh" />
  // Covers a failed request as well as a successful answer of null. Once a retry brings a config,
  // this branch no longer applies and the sections render.
  if (!config) {
    return (
      <main className="pt-[15dvh]">
        <Notice
          icon={CloudAlert}
          title="Konfigurasi Tidak Ditemukan"
          text="Maaf, kami tidak dapat memuat konfigurasi sistem saat ini. Silakan hubungkan ke server sekolah Anda atau segarkan halaman."
        >
          <AppButton variant="primary" onClick={() => void navigate('/login')}>
            Masuk / Hubungkan Server Sekolah
          </AppButton>
          <AppButton variant="outline" onClick={() => void refetch()}>
            Segarkan Halaman
          </AppButton>
        </Notice>
      </main>
    )
  }

  const appName = config.app_name || 'Sistem Absensi'
  const onLearnMore = () => void navigate('/learn-more')
  // With separate Suspense boundaries a section appears as soon as its own chunk arrives; a shared
  // one would hold them all back for the slowest.
  return (
    <LandingFrame title="Beranda">
      <p className="sr-only">Selamat datang di platform {appName}.</p>
      <Suspense fallback={<LoadingIndicator className="min-h-dvh" />}>
        <HomeHero appName={appName} primaryColor={config.primary_color || '#2563EB'} onLearnMore={onLearnMore} />
      </Suspense>
      {[HomeServiceModes, HomeFeatures, HomeTestimonials].map((Section, n) => (
        <Suspense key={n} fallback={<Spinner />}>
          <Section />
        </Suspense>
      ))}
      <Suspense fallback={<Spinner />}>
        <HomeCTA onLearnMore={onLearnMore} onContactSales={() => void navigate('/contact')} />
      </Suspense>
      <Guide
        title={`Selamat Datang di ${appName}`}
        description="Platform manajemen kehadiran dan akademik sekolah yang modern, aman, dan mudah digunakan."
        items={steps}
      />
    </LandingFrame>
  )
}
