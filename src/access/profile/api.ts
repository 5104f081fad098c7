import { authApiModule } from '@/core/authApi'
import { apiRequest } from '@/core/request'

/** What somebody may change of an account that has no student or staff record. An absent field stays as it is. */
export type AccountFields = {
  full_name?: string
  kode?: string
  no_hp?: string
  alamat?: string
  tanggal_lahir?: string
  jenis_kelamin?: string
}

export const updateMyAccount = (data: AccountFields) => apiRequest('put', '/users/me', { data })

export const getMyAccount = async (): Promise<AccountFields> => (await authApiModule.getCurrentUser()).data
