import { useEffect, useState } from 'react'
import { useNavigate } from 'react-router'

import { rememberedSystemConfig } from '@/core/config'
import { isNativeApp } from '@/core/phone'
import { resolveMediaUrl } from '@/core/request'

import { signinApi } from './api'

const isNumber = (host: string) => /^\d{1,3}(\.\d{1,3}){3}$/.test(host)
const isLocal = (host: string) => host === 'localhost' || host.endsWith('.local')

/** The school whose name stands above the form: the one this page's address belongs to. */
export function useSchoolOfPage() {
  const navigate = useNavigate()
  const [school, setSchool] = useState({ name: '', logo: '' })
  const [isReady, setReady] = useState(false)
  useEffect(() => {
    let isOpen = true
    async function ask() {
      const preset = await signinApi.getRegistrationPreset().catch((error: unknown) => {
        console.warn('[LoginPage] Gagal memuat status registrasi preset:', error)
      })
      if (!isOpen) return
      if (preset?.data.is_single_tenant && !preset.data.is_registered)
        return navigate('/register-tenant', { replace: true })
      forgetOtherSchool(location.hostname)
      setReady(true)
      if (!isNativeApp() && (isNumber(location.hostname) || isLocal(location.hostname))) return
      const info = await signinApi.getTenantInfo().catch(() => undefined)
      if (isOpen && info) setSchool({ name: info.data.name ?? '', logo: resolveMediaUrl(info.data.logo_url) })
    }
    void ask()
    return () => {
      isOpen = false
    }
  }, [navigate])
  const config = rememberedSystemConfig()
  return {
    name: school.name || config?.app_name || 'Kelvora',
    logo: school.logo || resolveMediaUrl(config?.logo_url),
    isReady,
  }
}

/** The address names one school, the browser remembers another: what it remembers is not wanted here. */
function forgetOtherSchool(host: string) {
  const labels = host.split('.')
  const own = labels.length >= 3 ? labels[0]!.toLowerCase() : ''
  const remembered = localStorage.getItem('tenant_domain')?.split('.')[0]
  if (!own || !remembered || own === remembered) return
  localStorage.removeItem('tenant_domain')
  localStorage.removeItem('active_system_config')
}
