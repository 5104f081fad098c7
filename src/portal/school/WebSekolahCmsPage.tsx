/*
 * Lets staff manage a school's public website, with its settings on one tab and its articles on
 * the other. Platform staff first pick a school, while others go straight to their own. Both ways
 * end in Editor, which loads the data by slug; only the platform's way also passes a tenantId,
 * which the writes use to name the school.
 */
import { useQuery } from '@tanstack/react-query'
import { Globe } from 'lucide-react'
import { useEffect, useState } from 'react'
import toast from 'react-hot-toast'

import { useAuthStore } from '@/core/session'
import { myTenantQuery } from '@/core/tenant'
import { LabelledSelect } from '@/ui/controls/LabelledSelect'
import { TabSwitcher } from '@/ui/controls/Tabs'
import { Notice, Reading } from '@/ui/feedback/Feedback'
import { AcademicPageLayout } from '@/ui/frame/AcademicPageLayout'

import { ArticleList } from './ArticleList'
import { articleListQuery, editedProfileQuery, portalSchoolsQuery } from './queries'
import { WebConfigForm } from './WebConfigForm'

export default function WebSekolahCmsPage() {
  // A missing user or an empty tenant_id counts as system too, and so gets the school picker.
  const isPlatform = useAuthStore(({ user }) => (user?.tenant_id || 'system') === 'system')
  return (
    <AcademicPageLayout title="Web Sekolah Publik">{isPlatform ? <AnySchool /> : <OwnSchool />}</AcademicPageLayout>
  )
}

function OwnSchool() {
  const school = useQuery(myTenantQuery())
  if (!school.data) return <Reading query={school} name="Data sekolah" />
  // A school without a subdomain is addressed by its id.
  return <Editor slug={school.data.subdomain || school.data.id} />
}

function AnySchool() {
  const schools = useQuery(portalSchoolsQuery())
  const [id, choose] = useState<string>()
  if (!schools.data) return <Reading query={schools} name="Daftar sekolah" />
  // Without a chosen school, or with one that has no subdomain, the notice is shown instead of the
  // editor. The editor is keyed by the school's id, so a change of school starts it afresh and no
  // tab or unsaved edit carries over.
  const slug = schools.data.find((school) => school.id === id)?.subdomain
  return (
    <>
      <div className="max-w-md max-lg:px-gutter">
        <LabelledSelect
          label="Sekolah"
          placeholder="Pilih sekolah"
          options={schools.data.map((one) => ({ value: one.id, label: one.name }))}
          value={id}
          onChange={choose}
        />
      </div>
      {slug ? (
        <Editor key={id} slug={slug} tenantId={id} />
      ) : (
        <Notice icon={Globe} title="Pilih sekolah yang portalnya akan dikelola" />
      )}
    </>
  )
}

/**
 * The const assertion keeps the ids as literal types, matching the tab state in Editor.
 */
const tabs = [
  { id: 'settings', label: 'Pengaturan' },
  { id: 'articles', label: 'Warta' },
] as const

/**
 * The settings tab is only hidden when left, so unsaved edits survive a look at the articles. The
 * article list is unmounted instead, but its query lives here and is not tied to the open tab.
 */
function Editor({ slug, tenantId }: { slug: string; tenantId?: string }) {
  const [tab, setTab] = useState<'settings' | 'articles'>('settings')
  const profile = useQuery(editedProfileQuery(slug))
  const articles = useQuery(articleListQuery(slug))
  const hasFailed = profile.isError || articles.isError
  useEffect(() => {
    // The effect depends on the combined flag, so a second query failing after the first adds no
    // message. The fixed id makes a repeated toast replace the earlier one.
    if (hasFailed) toast.error('Gagal memuat konfigurasi web', { id: 'web-config' })
  }, [hasFailed])
  return (
    <>
      <div className="flex items-center justify-between gap-3 max-lg:px-gutter">
        <TabSwitcher options={tabs} activeTab={tab} onChange={setTab} />
        <a
          href={`/portal/${encodeURIComponent(slug)}`}
          target="_blank"
          rel="noreferrer"
          className="font-medium text-work-ink"
        >
          Lihat Portal
        </a>
      </div>
      <div hidden={tab !== 'settings'}>
        {profile.data ? (
          <WebConfigForm slug={slug} stored={profile.data.web_config ?? {}} tenantId={tenantId} />
        ) : (
          <Reading query={profile} name="Pengaturan" />
        )}
      </div>
      {tab === 'articles' && <ArticleList articles={articles} slug={slug} tenantId={tenantId} />}
    </>
  )
}
