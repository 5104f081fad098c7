/*
 * Fetches the platform's settings, keeps a copy for the next start and puts the school's colours,
 * icon and texts on the page. Components get there through useSystemConfig, whose query runs
 * loadActiveSystemConfig: it fetches, then applies the branding, then hands the settings over with
 * defaults filled in. The page's head and the root element's style are shared state, so each
 * application either overwrites or removes what an earlier one left there.
 */
import { queryOptions, useQuery } from '@tanstack/react-query'

import { footerNotice, supportEmail } from './platform'
import { apiRequest, resolveMediaUrl } from './request'
import { recall, remember } from './storage'

/** What the platform's settings say about the application's name, look and limits. */
export type SystemConfig = {
  app_name?: string
  tagline?: string
  description?: string
  primary_color?: string
  secondary_color?: string
  accent_color?: string
  favicon_url?: string
  logo_url?: string
  timezone?: string
  tenant_id?: string
  support_email?: string
  support_phone?: string
  footer_text?: string
  default_language?: string
  date_format?: string
  default_late_threshold?: number
  default_notap_threshold?: number
  bpbk_summons_require_principal_approval?: boolean
  max_upload_mb?: number
  log_retention_days?: number
  api_rate_limit_per_minute?: number
  session_timeout_minutes?: number
  two_factor_enabled?: boolean
  login_attempt_monitoring?: boolean
  sop_configs?: Record<string, unknown>
  /**
   * For this and the other parent_app settings only an explicit false means off; a missing value
   * counts as on.
   */
  parent_app_enabled?: boolean
  parent_app_dashboard_enabled?: boolean
  parent_app_attendance_history_enabled?: boolean
  parent_app_notifications_enabled?: boolean
  parent_app_monthly_recap_enabled?: boolean
  parent_app_daily_tracking_enabled?: boolean
  parent_app_report_absence_enabled?: boolean
}

export async function fetchActiveSystemConfig(): Promise<SystemConfig | null> {
  const config = (await apiRequest<SystemConfig | null>('get', '/system/config')).data ?? null
  const { primary_color, secondary_color, accent_color, tenant_id } = config ?? {}
  console.info('[SystemConfig] fetchActive result:', { primary_color, secondary_color, accent_color, tenant_id })
  // Named even when the answer is null or has no name. The branding step renames only if there is
  // an app_name, so otherwise this fallback stays in the tab.
  nameApplication(config?.app_name || 'Sistem Absensi')
  try {
    if (config?.timezone) localStorage.setItem('active_timezone', config.timezone)
  } catch {} // full: it is read again next time
  // A null answer writes nothing, so the settings remembered earlier stay available.
  if (config) remember('active_system_config', config)
  return config
}

/** Shows in the browser's tab where the page on screen has no title of its own. That one stands before it. */
function nameApplication(name: string) {
  // A page's own title comes earlier in the head and is the one browsers show. Changing the last
  // leaves it alone: with 'Kelas' before 'Mulai', only 'Mulai' is rewritten.
  const own = [...document.head.querySelectorAll('title')].at(-1)
  if (own) own.textContent = name
  else document.title = name
}

/** What was read last, for the time before an answer comes. */
export const rememberedSystemConfig = () => (recall('active_system_config') ?? undefined) as SystemConfig | undefined

/**
 * Returns the first tag that matches, or appends a new one. The attribute given to a new tag has
 * to satisfy the selector, or every call would add another tag.
 */
function headTag(selector: string, tag: 'link' | 'meta', attribute: string, value: string) {
  const found = document.head.querySelector(selector)
  if (found) return found
  const made = document.createElement(tag)
  made.setAttribute(attribute, value)
  return document.head.appendChild(made)
}

/** Puts the school's colours, icon and name on the page. */
export function applyBrandingFromConfig(config?: SystemConfig | null) {
  const { style, dataset } = document.documentElement
  // Both values must match. Under any other dark variant the school's colours are still applied.
  const isDark = dataset.theme === 'dark' && dataset.darkVariant === 'default'
  for (const name of ['primary', 'secondary', 'accent'] as const) {
    // A colour of nothing but spaces counts as none. Its property is then removed rather than set
    // empty, which lets the stylesheets' own value show again.
    const colour = config?.[`${name}_color`]?.trim()
    // The dark theme has colours of its own that stay readable.
    if (colour && !isDark) style.setProperty(`--color-${name}`, colour)
    else style.removeProperty(`--color-${name}`)
  }
  const icon = resolveMediaUrl(config?.favicon_url) || '/favicon.png'
  headTag('link[rel~="icon"]', 'link', 'rel', 'icon').setAttribute('href', icon)
  const tagline = config?.tagline || 'Sistem Presensi Sekolah Cerdas'
  const description = config?.description || 'Manajemen kehadiran sekolah yang modern, ringan, dan akurat.'
  headTag('meta[name="description"]', 'meta', 'name', 'description').setAttribute('content', description)
  const title = `${config?.app_name || 'Kelvora'} — ${tagline}`
  headTag('meta[property="og:title"]', 'meta', 'property', 'og:title').setAttribute('content', title)
  headTag('meta[property="og:description"]', 'meta', 'property', 'og:description').setAttribute('content', description)
  // Without a name in the settings the title is left as it is, so calling this with nothing resets
  // colours, icon and descriptions but not the tab.
  if (config?.app_name) nameApplication(title)
}

/**
 * The order matters for the tab: fetching writes the bare name, then the branding replaces it with
 * name and tagline, as in 'Presensi SMKN 7 — Rapi'. If the request fails, the branding on the page
 * is not touched.
 */
export async function loadActiveSystemConfig() {
  const config = await fetchActiveSystemConfig()
  applyBrandingFromConfig(config)
  return config
}

export const saveSystemConfig = async (data: SystemConfig) =>
  (await apiRequest<SystemConfig>('put', '/system/config', { data })).data

export const systemConfigModule = {
  fetchActiveSystemConfig,
  applyBrandingFromConfig,
  loadActiveSystemConfig,
  saveSystemConfig,
}

/**
 * Components share one answer through this key for ten minutes. The query function also applies
 * the branding, so a refetch restyles the page as well.
 */
export const systemConfigQuery = () =>
  queryOptions({
    queryKey: ['system-config', 'active'],
    queryFn: loadActiveSystemConfig,
    staleTime: 600_000,
  })

/** The settings with their defaults. */
export function useSystemConfig() {
  const { data, isLoading, error, refetch } = useQuery(systemConfigQuery())
  const config = data ?? undefined
  // Undefined is not false, so while the settings are loading, or after a failed first request,
  // each of these features reads as on.
  const isOn = (name: keyof SystemConfig) => config?.[name] !== false
  // The defaults below use `||`, so an empty text or a zero gives way too: a max_upload_mb of 0
  // becomes 10. Two-factor works the other way round from the parent features and is off until it
  // is set.
  return {
    config,
    systemConfig: config,
    isLoading,
    error,
    refetch,
    parentAppFeatures: {
      enabled: isOn('parent_app_enabled'),
      dashboard: isOn('parent_app_dashboard_enabled'),
      attendanceHistory: isOn('parent_app_attendance_history_enabled'),
      notifications: isOn('parent_app_notifications_enabled'),
      monthlyRecap: isOn('parent_app_monthly_recap_enabled'),
      dailyTracking: isOn('parent_app_daily_tracking_enabled'),
      reportAbsence: isOn('parent_app_report_absence_enabled'),
    },
    branding: {
      appName: config?.app_name || 'Kelvora',
      tagline: config?.tagline || 'Sistem Informasi Presensi & Manajemen Sekolah',
      description: config?.description || '',
      logoUrl: config?.logo_url || '/logo.png',
      faviconUrl: config?.favicon_url || '/favicon.ico',
      supportEmail: config?.support_email || supportEmail,
      supportPhone: config?.support_phone || '',
      footerText: config?.footer_text || footerNotice,
      primaryColor: config?.primary_color || '#2563eb',
    },
    maxUploadMb: config?.max_upload_mb || 10,
    sessionTimeoutMinutes: config?.session_timeout_minutes || 60,
    twoFactorEnabled: !!config?.two_factor_enabled,
  }
}
