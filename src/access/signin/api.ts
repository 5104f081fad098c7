import { apiRequest } from '@/core/request'

type RegistrationPreset = { is_single_tenant?: boolean; is_registered?: boolean; [field: string]: unknown }

/** What is asked before anybody has signed in. */
export const signinApi = {
  getRegistrationPreset: () => apiRequest<RegistrationPreset>('get', '/auth/registration-preset'),
  getTenantInfo: () => apiRequest<{ name?: string; logo_url?: string }>('get', '/auth/tenant-info'),
}
