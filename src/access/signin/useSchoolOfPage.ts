import { useEffect, useState } from 'react'
import { useNavigate } from 'react-router'

import { isNativeApp } from '@/core/phone'
import { Failure, resolveMediaUrl } from '@/core/request'
import { readSessionKey } from '@/core/storage'

import { signinApi } from './api'

/** A computer in the school's own network, whose address says nothing about the school. */
const isLocal = (host: string) => /^\d{1,3}(\.\d{1,3}){3}$|^localhost$|\.local$/.test(host)

/** Whether the server can tell by this page's address which school it belongs to. */
export const hasSchoolAddress = () => isNativeApp() || !isLocal(location.hostname)

export type SchoolOfPage = {
  name: string
  logo: string
  /** The server keeps one school, which has registered: nobody else can. */
  isOnlyOne: boolean
  /** Whether the server has answered. */
  link: 'asking' | 'reached' | 'lost'
  /** Which node of the server answered last. */
  node: string
}

/** The school whose name stands above the form: the one this page's address belongs to. */
export function useSchoolOfPage(): SchoolOfPage {
  const navigate = useNavigate()
  const [school, setSchool] = useState<SchoolOfPage>({ name: '', logo: '', isOnlyOne: false, link: 'asking', node: '' })
  useEffect(() => {
    let isOpen = true
    const learn = (news: Partial<SchoolOfPage>) => isOpen && setSchool((known) => ({ ...known, ...news }))

    async function ask() {
      const preset = await signinApi.getRegistrationPreset().catch((error: unknown) => {
        console.warn('[LoginPage] Gagal memuat status registrasi preset:', error)
        learn({ link: error instanceof Failure && error.status ? 'reached' : 'lost' })
      })
      if (!isOpen) return
      if (preset) {
        const { is_single_tenant, is_registered } = preset.data ?? {}
        if (is_single_tenant && !is_registered) return navigate('/register-tenant', { replace: true })
        learn({ link: 'reached', isOnlyOne: !!is_single_tenant })
      }
      forgetOtherSchool(location.hostname)
      if (hasSchoolAddress()) {
        const info = await signinApi.getTenantInfo().catch(() => undefined)
        if (info) learn({ name: info.data.name ?? '', logo: resolveMediaUrl(info.data.logo_url) })
      }
      learn({ node: (globalThis as { __BACKEND_NODE_ID__?: string }).__BACKEND_NODE_ID__ ?? '' })
    }
    void ask()
    return () => {
      isOpen = false
    }
  }, [navigate])
  return school
}

/**
 * The address names one school, the browser remembers another: what it remembers is not wanted here. Unless somebody has
 * signed in meanwhile, whose school it is.
 */
function forgetOtherSchool(host: string) {
  const labels = host.split('.')
  const own = labels.length >= 3 ? labels[0]!.toLowerCase() : ''
  const remembered = localStorage.getItem('tenant_domain')?.split('.')[0]
  if (!own || !remembered || own === remembered || readSessionKey('access_token')) return
  localStorage.removeItem('tenant_domain')
  localStorage.removeItem('active_system_config')
}
