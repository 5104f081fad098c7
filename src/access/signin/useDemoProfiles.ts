import { useEffect, useState } from 'react'

import { demo } from '@/core/platform'
import { getServerOrigin } from '@/core/server'

import type { DemoProfile } from './demoApi'

const demoHosts = /demo|^localhost$|^127\.0\.0\.1$/i

/** The roles of a demonstration school that anybody may take. Other schools are not even asked. */
export function useDemoProfiles() {
  const [offered, offer] = useState<DemoProfile[]>()
  useEffect(() => {
    if (!demoHosts.test(new URL(getServerOrigin()).hostname)) return
    let isOpen = true
    import('./demoApi')
      .then(({ demoApi }) => demoApi.getDemoProfiles(demo.tenantId))
      .then(
        ({ is_demo_enabled, profiles }) =>
          isOpen && is_demo_enabled && (profiles.length || demo.password) && offer(profiles),
        () => {}, // the form serves as well
      )
    return () => {
      isOpen = false
    }
  }, [])
  return offered
}
