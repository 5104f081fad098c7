/*
 * Offers the change of password as a write with its two messages.
 */
import { authApiModule } from '@/core/authApi'
import { useWrite } from '@/core/cache'

export const useChangePassword = () =>
  useWrite(authApiModule.changePassword, [], {
    done: 'Password berhasil diperbarui!',
    failed: 'Gagal mengubah password',
  })
