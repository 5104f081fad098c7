import { apiRequest } from '@/core/request'

/** What the server of a single school knows about it before anybody has registered. */
export type RegistrationPreset = {
  is_single_tenant?: boolean
  is_registered?: boolean
  school_name?: string
  subdomain?: string
  npsn?: string
  operator_phone?: string
}

export type RegisteredSchool = {
  is_registered?: boolean
  /** Who holds this number on the platform already. */
  registered_info?: { name?: string; subdomain?: string }
  data?: { nama?: string; alamat?: string }
}

/** How a new verification link is sent. */
export type Channel = 'email' | 'whatsapp'

/** What is asked before anybody has signed in. */
export const signinApi = {
  getRegistrationPreset: () => apiRequest<RegistrationPreset | undefined>('get', '/auth/registration-preset'),
  getTenantInfo: () => apiRequest<{ name?: string; logo_url?: string }>('get', '/auth/tenant-info'),
  /** The reason why a subdomain can't be had; nothing when it is free. */
  async checkDomain(domain: string) {
    const { data, message } = await apiRequest<{ available: boolean }>('get', '/auth/check-domain', {
      params: { domain },
    })
    return data.available ? '' : message || 'Subdomain sudah digunakan.'
  },
  async checkEmail(email: string) {
    const answer = await apiRequest<unknown>('get', '/auth/check-email', { params: { email } })
    return (answer as { available?: boolean }).available ? '' : 'Email sudah terdaftar.'
  },
  lookupNpsn: async (npsn: string) =>
    (await apiRequest<RegisteredSchool | undefined>('get', `/sekolah/lookup-npsn/${encodeURIComponent(npsn)}`)).data,
  verifyEmail: (token: string) => apiRequest<unknown>('get', '/auth/verify-email', { params: { token } }),
  resendVerification: (channel: Channel, to: string) =>
    apiRequest<unknown>('post', '/auth/resend-verification', {
      headers: { Accept: 'application/json' },
      data: channel === 'email' ? { email: to, channel } : { phone: to, channel },
    }),
}
