import { useWrite } from '@/core/cache'
import { logger } from '@/core/logger'
import { Failure } from '@/core/request'
import { useAuthStore } from '@/core/session'
import type { SiswaBody } from '@/students/rules'

import { updateSiswa, updateSiswaMe } from './api'
import { ownStudent } from './queries'

/** Changes the signed-in student's own record, by id where a server knows no own record. */
async function updateOwnSiswa(changes: SiswaBody) {
  try {
    return await updateSiswaMe(changes)
  } catch (error) {
    logger.warn('updateSiswaMe failed, falling back to updateSiswa by targetId:', error)
    const { id } = ownStudent(useAuthStore.getState().user)
    if (!id) throw new Failure('ID siswa tidak ditemukan.')
    return updateSiswa(id, changes)
  }
}

export const useUpdateMySiswaProfile = () => useWrite(updateOwnSiswa, ['siswa'])
