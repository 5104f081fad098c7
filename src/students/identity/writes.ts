import { useWrite } from '@/core/cache'
import { logger } from '@/core/logger'
import { Failure } from '@/core/request'
import { useAuthStore } from '@/core/session'
import type { SiswaBody } from '@/students/rules'

import { updateSiswa, updateSiswaMe } from './api'
import { ownStudent } from './state'

/** Changes the signed-in student's own record: as such, else by its id. */
async function updateOwnSiswa(changes: SiswaBody) {
  try {
    return await updateSiswaMe(changes)
  } catch (error) {
    logger.warn('updateSiswaMe failed, falling back to updateSiswa by targetId:', error)
    const { id } = ownStudent(useAuthStore.getState().user)
    if (!id) throw new Failure('ID siswa tidak ditemukan.')
    return updateSiswa(id, changes).catch((refusal: unknown) => {
      // Most students may not change a record by its id. What was wrong with it has been told before.
      throw refusal instanceof Failure && refusal.status === 403 ? error : refusal
    })
  }
}

export const useUpdateMySiswaProfile = () => useWrite(updateOwnSiswa, ['siswa'])
