import { demo } from '@/core/platform'
import { errorText, Failure } from '@/core/request'
import { useAuthStore } from '@/core/session'

import { demoApi, type DemoProfile } from './demoApi'
import { isParent } from './demoProfiles'

/**
 * Signs in as a demo role, and tells which page opens next. The parents' portal has a session of its own: the one here
 * stays as it is. `note` begins the console's line when the account's password has to do.
 */
export async function enterDemo(profile: DemoProfile, note: string): Promise<string> {
  if (isParent(profile)) {
    localStorage.setItem('parent_access_token', demo.parentToken)
    markDemo(profile)
    return `/parent-app?token=${encodeURIComponent(demo.parentToken)}`
  }
  const session = useAuthStore.getState()
  try {
    const { data } = await demoApi.demoLogin(profile.id, demo.tenantId)
    if (!data?.token) throw new Failure('')
    session.enter(data)
  } catch (error) {
    const password = profile.password || demo.password
    if (!password) throw error
    console.warn(note, errorText(error))
    await session.loginAction(profile.email, password, demo.tenantId)
  }
  markDemo(profile)
  return '/dashboard'
}

/** Only once it is true: the application then shows that nothing here is real. */
function markDemo({ title, simulatedName }: DemoProfile) {
  sessionStorage.setItem('is_demo_session', 'true')
  sessionStorage.setItem('demo_active_role', title)
  sessionStorage.setItem('demo_active_name', simulatedName)
}
