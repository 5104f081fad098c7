/*
 * Gathers the settings into tabs and mounts a tab's content when it is first opened. The user's
 * rights decide which tabs exist, the wanted tab is then looked up among those, and a fallback
 * steps in when it isn't there. Tabs that edit the configuration share one draft held by the page,
 * so moving between them loses nothing.
 */
import { lazy, Suspense, useState, type ReactNode } from 'react'
import { Link, useLocation, useSearchParams } from 'react-router'

import { DemoProfilesMappingForm } from '@/access/signin/embeds'
import { AttendanceSettingsForm } from '@/attendance/gate/embeds'
import { useCan, useCurrentTenant } from '@/core/auth'
import { demo } from '@/core/platform'
import { useRoleFlags } from '@/core/rights'
import { useIsPlatformStaff } from '@/platform/state'
import { SectionCard } from '@/ui/cards/SectionCard'
import { AppButton } from '@/ui/controls/AppButton'
import { TabSwitcher } from '@/ui/controls/Tabs'
import { Reading, Spinner } from '@/ui/feedback/Feedback'
import { AcademicPageLayout } from '@/ui/frame/AcademicPageLayout'

import { GeneralSettingsForm, ParentAppSettingsForm, SecuritySettingsForm } from './configForms'
import type { ConfigFormProps } from './rules'
import { useConfigDraft } from './useConfigDraft'

/**
 * Each module is fetched when its component is first rendered. As tabs that weren't visited aren't
 * rendered, their code isn't loaded either.
 */
const SystemUpdate = lazy(() => import('@/platform/update/SystemUpdate'))
const Tunnels = lazy(() => import('@/platform/tunnel/Tunnels'))
const TenantSettings = lazy(() => import('./TenantSettingsView'))
const TenantAttendanceForm = lazy(() => import('./TenantAttendanceForm'))
const BrandingSettingsForm = lazy(() => import('./BrandingSettingsForm'))

/**
 * The id is also what the address carries as tab, so renaming one makes existing links open the
 * fallback.
 */
type Tab = { id: string; label: string; content: ReactNode }

/** The school's settings and the system's, at `/settings` and on the administrator's desk. */
export default function SettingsPage() {
  const isPlatform = useIsPlatformStaff()
  const { isAdmin } = useRoleFlags()
  const { tenantId } = useCurrentTenant()
  const canEdit = useCan('core.system.config.update')
  // The right to edit includes the right to look, so a user with just the update right still gets
  // the configuration tabs.
  const canView = useCan('core.system.config.view') || canEdit
  const draft = useConfigDraft(canEdit)
  const [wanted, open] = useOpenTab()
  // Returns an element of the one ConfigPane and doesn't make a component. A component made here
  // would be a new type on each render, and React would mount the form again and lose the focus.
  const ofConfig = (Form: (props: ConfigFormProps) => ReactNode) => <ConfigPane draft={draft} Form={Form} />
  // An entry whose condition fails is false and is filtered out at the end. The attendance tab has
  // no condition, so the list holds at least one tab, which the last fallback for active relies
  // on.
  const tabs = [
    !isPlatform && { id: 'school', label: 'Profil Sekolah', content: <TenantSettings /> },
    {
      id: 'attendance',
      label: 'Absensi',
      content: (
        <>
          {!isPlatform && <TenantAttendanceForm />}
          {canView && ofConfig(AttendanceSettingsForm as (props: ConfigFormProps) => ReactNode)}
        </>
      ),
    },
    canView && { id: 'general', label: 'Umum', content: ofConfig(GeneralSettingsForm) },
    canView && { id: 'branding', label: 'Branding', content: ofConfig(BrandingSettingsForm) },
    canView && { id: 'security', label: 'Keamanan', content: ofConfig(SecuritySettingsForm) },
    canView && { id: 'parents', label: 'Portal Orang Tua', content: ofConfig(ParentAppSettingsForm) },
    // The login page offers the roles of one school alone.
    canEdit &&
      tenantId === demo.tenantId && {
        id: 'demo',
        label: 'Akun Demo',
        content: (
          <SectionCard fullWidth>
            <DemoProfilesMappingForm />
          </SectionCard>
        ),
      },
    (isAdmin || isPlatform) && { id: 'tunnel', label: 'Tamsu Tunnel', content: <Tunnels /> },
    isPlatform && { id: 'update', label: 'System Update', content: <SystemUpdate /> },
  ].filter((tab) => tab !== false) satisfies Tab[]
  // An unknown or forbidden tab gives the first that isn't attendance, and attendance itself if
  // there is no other. Platform staff who ask for school get general when they may view the
  // configuration, and tunnel when they may not.
  const active = (tabs.find(({ id }) => id === wanted) ?? tabs.find(({ id }) => id !== 'attendance') ?? tabs[0]!).id

  // A tab that was left stays behind the others, with what was typed in it.
  const [visited, setVisited] = useState([active])
  // Setting state while rendering is allowed for a component's own state: React renders again at
  // once, before the children. The check ends this, as the second pass finds the tab in the list.
  if (!visited.includes(active)) setVisited([...visited, active])
  // Visited panes are hidden and not unmounted. Each has a Suspense of its own, so loading one tab
  // doesn't put a spinner over the others.
  return (
    <AcademicPageLayout title="Pengaturan Sistem">
      <div className="flex flex-wrap items-center justify-between gap-2 max-lg:px-gutter max-lg:pt-2">
        <TabSwitcher aria-label="Bagian pengaturan" options={tabs} activeTab={active} onChange={open} />
        <Link
          to={isPlatform ? '/superadmin/support' : '/support'}
          className="font-semibold text-work-ink hover:underline"
        >
          Pusat Bantuan
        </Link>
      </div>
      {tabs
        .filter(({ id }) => visited.includes(id))
        .map(({ id, content }) => (
          <div key={id} hidden={id !== active} className="grid grid-cols-1 gap-2 lg:gap-3">
            <Suspense fallback={<Spinner />}>{content}</Suspense>
          </div>
        ))}
    </AcademicPageLayout>
  )
}

/** On a desk, the address's `tab` names the desk. */
function useOpenTab(): [string | null, (tab: string) => void] {
  // Both kinds of state are set up in either case, because hooks must run in the same order on
  // each render; just the pair that is returned differs.
  const isOwnPage = useLocation().pathname.startsWith('/settings')
  const [search, setSearch] = useSearchParams()
  const inDesk = useState<string | null>(null)
  // Replacing the history entry lets the back button leave the page instead of going through the
  // tabs. The new search holds tab alone, so other parameters are dropped.
  return isOwnPage ? [search.get('tab'), (tab) => setSearch({ tab }, { replace: true })] : inDesk
}

type PaneProps = { draft: ReturnType<typeof useConfigDraft>; Form: (props: ConfigFormProps) => ReactNode }

/** One form of the configuration. Its button saves what was changed in all of them. */
function ConfigPane({ draft: { stored, config, change, canEdit, save, isSaving }, Form }: PaneProps) {
  // No form is drawn before the draft has a config, so Form can count on getting one.
  if (!config) return <Reading query={stored} name="Konfigurasi" />
  // The fields are locked while a save runs, so nothing can be typed between the sending and the
  // answer. A user without the right to edit reads a sentence in place of the button.
  return (
    <>
      <Form config={config} onChange={change} canEdit={canEdit && !isSaving} />
      <div className="flex justify-end max-lg:px-gutter">
        {canEdit ? (
          <AppButton isLoading={isSaving} onClick={save}>
            Simpan Konfigurasi
          </AppButton>
        ) : (
          <p className="text-muted">Anda tidak memiliki izin untuk mengubah pengaturan.</p>
        )}
      </div>
    </>
  )
}
