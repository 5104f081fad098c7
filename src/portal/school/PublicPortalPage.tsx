/*
 * Finds out which school is meant, loads its data in one query and lays out the whole portal from
 * it. Until a profile is there, the page shows a spinner or a notice; after that, the inner
 * component owns two pieces of state, the current section and the open service. Navbar, banner and
 * footer change them through shared callbacks. Sections without data are mostly left out here, by
 * conditions that have to agree with the links in navbar and footer.
 */
import { SearchX } from 'lucide-react'
import { lazy, useState } from 'react'
import { useNavigate, useParams, useSearchParams } from 'react-router'

import { platformDomain } from '@/core/platform'
import { errorText } from '@/core/request'
import { defaultPortalSlug } from '@/portal/installation'
import { AppButton } from '@/ui/controls/AppButton'
import { Notice, Spinner } from '@/ui/feedback/Feedback'
import { Apart } from '@/ui/form/OnDemand'
import { InfraErrorBoundary } from '@/ui/frame/InfraErrorBoundary'

import type { loadPortal } from './api'
import { Banner, Greeting, Pulse } from './Banner'
import { Calendar } from './Calendar'
import { Industry } from './Industry'
import { Curriculum, Majors } from './Learning'
import { News } from './News'
import type { Service } from './parts'
import { Facilities, Organisation, StaffDirectory } from './People'
import { PortalFooter, PortalNavbar } from './PortalFrame'
import { usePortal } from './queries'
import { slugOf, type PortalProfile } from './rules'
import { PublicDocuments, Timetable } from './Timetable'

/**
 * Loaded as a separate chunk when a service is first opened, so visitors who just read the portal
 * don't download the dialogs.
 */
const PortalServices = lazy(() => import('./PortalServices'))

/** A school's public website. */
export default function PublicPortalPage() {
  const navigate = useNavigate()
  const [query] = useSearchParams()
  // A slug in the path wins. Without one, slugOf works it out from the query string, host name,
  // platform domain and installation default.
  const slug = useParams().tenantSlug ?? slugOf(query, location.hostname, platformDomain, defaultPortalSlug)
  const { data, error, isPending } = usePortal(slug)
  // Checked before error and isPending, so a profile already loaded stays on screen if a later
  // refresh fails. The key remounts the portal for another slug, which resets the section and
  // drops dialogs with text typed for the previous school.
  if (data?.profile) return <Portal key={slug} slug={slug} profile={data.profile} data={data} />
  return (
    <main className="grid min-h-dvh place-content-center text-center">
      {isPending ? (
        <>
          <Spinner text="Menghubungkan ke Portal Sekolah..." />
          <p className="-mt-16 text-sm text-muted">Mengambil data resmi terintegrasi Kelvora</p>
        </>
      ) : (
        <Notice
          icon={SearchX}
          title="Portal Tidak Ditemukan"
          text={
            error
              ? errorText(error, 'Gagal memuat portal sekolah. Pastikan tautan atau domain benar.')
              : `Institusi dengan subdomain atau pengenal '${slug}' belum terdaftar atau tidak aktif.`
          }
        >
          <AppButton variant="primary" onClick={() => void navigate('/')}>
            Kembali ke Beranda Utama
          </AppButton>
        </Notice>
      )}
    </main>
  )
}

/**
 * The data type is derived from what loadPortal returns, so a change there shows up here at
 * compile time. The profile is passed separately because the caller has already checked that it
 * exists.
 */
type Props = { slug: string; profile: PortalProfile; data: Awaited<ReturnType<typeof loadPortal>> }

/**
 * Curriculum and timetable each have their own error boundary, so a rendering error in one
 * replaces that section and leaves the rest of the page standing. The industry section needs
 * jenjang to be exactly 'SMK'.
 */
function Portal({ slug, profile, data }: Props) {
  const [section, setSection] = useState('beranda')
  // The dialogs come with the first that is opened, and then stay to keep what was typed.
  const [service, onOpen] = useState<Service | 'closed'>()
  // Marks the section as current and scrolls to the element with that id. If no such element is on
  // the page, the scroll is skipped but the mark still moves.
  function onGo(id: string) {
    setSection(id)
    document.getElementById(id)?.scrollIntoView({ behavior: 'smooth' })
  }
  // Lists the sections that disappear when they have no rows. The keys are section ids, and each
  // list must be the one whose length is tested in the layout below; otherwise a link could lead
  // nowhere.
  const rows: Record<string, object[]> = { program: data.majors, guru: data.staff, fasilitas: data.facilities }
  // An id not listed in rows gives undefined, which isn't 0, so 'beranda' or 'kontak' stay linked.
  // For an empty staff list, 'guru' gives 0 !== 0 and its link goes.
  const isShown = (id: string) => rows[id]?.length !== 0
  // onOpen is the state setter itself. The service has three kinds of value: undefined keeps the
  // dialogs out of the tree, a service name opens one, and 'closed' is truthy, so they stay
  // mounted but shut. Closing a dialog therefore sets 'closed', while closing Apart sets undefined
  // and unmounts them.
  const frame = { profile, onGo, onOpen }
  return (
    <div data-inset>
      <title>{`${profile.nama} - Portal Resmi Sekolah`}</title>
      <PortalNavbar {...frame} isShown={isShown} active={section} />
      <main>
        <Banner {...frame} />
        {data.pulse && <Pulse pulse={data.pulse} />}
        <Greeting profile={profile} />
        {data.majors.length > 0 && <Majors majors={data.majors} isVocational={profile.jenjang === 'SMK'} />}
        {data.curriculum && (
          <InfraErrorBoundary fallbackTitle="Kurikulum gagal ditampilkan">
            <Curriculum {...data.curriculum} school={profile} majors={data.majors} positions={data.positions} />
          </InfraErrorBoundary>
        )}
        <Calendar {...data.calendar} school={profile} />
        {profile.jenjang === 'SMK' && <Industry {...data.hubin} school={profile} />}
        {data.schedule && (
          <InfraErrorBoundary fallbackTitle="Jadwal kelas gagal ditampilkan">
            <Timetable slug={slug} first={data.schedule} />
          </InfraErrorBoundary>
        )}
        {data.documents.length > 0 && <PublicDocuments documents={data.documents} />}
        <Organisation positions={data.positions} school={profile.nama} />
        <News slug={slug} school={profile} articles={data.articles} achievements={data.achievements} />
        {data.staff.length > 0 && <StaffDirectory staff={data.staff} />}
        {data.facilities.length > 0 && <Facilities facilities={data.facilities} />}
      </main>
      <PortalFooter {...frame} isShown={isShown} />
      <Apart onClose={() => onOpen(undefined)}>
        {service && (
          <PortalServices
            open={service}
            slug={slug}
            schoolName={profile.nama}
            jenjang={profile.jenjang || 'SMK'}
            onClose={() => onOpen('closed')}
          />
        )}
      </Apart>
    </div>
  )
}
