/*
 * Wraps the import and the deletion of a contract as writes, each with the kinds of data it
 * touches.
 */
import { useWrite } from '@/core/cache'

import { deleteJadwalKontrakKbm, executeAscTimetableImport } from './api'

/**
 * An import can create teachers, classes and subjects too, so their kinds are listed beside the
 * timetable's.
 */
export const useAscImport = () =>
  useWrite(executeAscTimetableImport, ['jadwal-kbm', 'jadwal-kontrak-kbm', 'guru', 'kelas', 'mapel', 'guru-mapel'])

export const useDeleteKontrak = () =>
  useWrite(deleteJadwalKontrakKbm, ['jadwal-kontrak-kbm'], {
    done: 'Kontrak KBM berhasil dihapus.',
    failed: 'Gagal menghapus kontrak KBM.',
  })
