import { apiRequest, withRecord } from '@/core/request'
import type { SessionUser } from '@/core/session'
import type { Tokens } from '@/core/storage'

/** One role of a demo school, as whom everybody may sign in. */
export type DemoProfile = {
  id: string
  category: string
  title: string
  /** Whom the account plays. */
  simulatedName: string
  roleCode: string
  badge?: string
  description?: string
  iconName?: string
  /** Names the hue of the icon's tile first: `from-blue-500 to-indigo-600`. */
  gradient?: string
  border?: string
  email: string
  password?: string
  /** A real account of the school that plays the role; empty for the built-in one. */
  userId?: string
  isActive?: boolean
}

type DemoMappings = { is_demo_enabled?: boolean; profiles?: DemoProfile[] }
export type DemoSlot = Pick<DemoProfile, 'userId' | 'isActive'>

const managed = '/tenants/demo-profiles'

export const demoApi = {
  async getDemoProfiles(tenantId?: string) {
    const answer = await apiRequest<DemoProfile[] | null>('get', '/auth/demo-profiles', {
      params: { tenant_id: tenantId },
    })
    const { is_demo_enabled = true, data } = answer as typeof answer & { is_demo_enabled?: boolean }
    return { is_demo_enabled, profiles: data ?? [] }
  },
  demoLogin: (profileId: string, tenantId: string) =>
    apiRequest<(Tokens & { user: SessionUser }) | undefined>('post', '/auth/demo-login', {
      data: { profileId, tenantId },
    }),
  getDemoProfileMappings: async () => withRecord(await apiRequest<DemoMappings>('get', `${managed}/manage`)).data,
  saveDemoProfileMappings: (data: { is_demo_enabled: boolean; mappings: Record<string, DemoSlot> }) =>
    apiRequest<unknown>('put', `${managed}/manage`, { data }),
  resetDemoProfiles: () => apiRequest<unknown>('post', `${managed}/reset`),
}
