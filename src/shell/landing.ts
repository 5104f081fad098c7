import { isNativeApp } from '@/core/phone'
import { platformDomain } from '@/core/platform'
import { hasChosenServer } from '@/core/server'
import { readSessionKey } from '@/core/storage'

const publicHosts = [platformDomain, `www.${platformDomain}`, 'localhost', '127.0.0.1']
const portalHosts = [`app.${platformDomain}`, `portal.${platformDomain}`]

/** Where the bare address leads: a school's own leads to its login, which leads whoever is signed in on to their home. */
export function landingPath(host = location.hostname) {
  if (isNativeApp() || hasChosenServer() || readSessionKey('access_token')) return '/login'
  if (publicHosts.includes(host)) return '/home'
  return portalHosts.includes(host) ? '/register-tenant' : '/login'
}

/** Somebody tries the product, in a school that is there for it. */
export const isDemoMode = () => readSessionKey('is_demo_session') === 'true' || /demo/i.test(location.hostname)
