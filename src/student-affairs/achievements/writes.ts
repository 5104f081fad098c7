/*
 * Saves and deletes achievements through `useWrite`, each under the 'achievement' key and with its
 * own message. Whether a save updates or creates is fixed by the id given to the hook, not by the
 * record.
 */
import { useWrite } from '@/core/cache'
import { kesiswaanApi, type NewAchievement } from '@/student-affairs/api'

export const useSaveAchievement = (id?: string) =>
  useWrite(
    (record: NewAchievement) =>
      id ? kesiswaanApi.updatePrestasiSiswa(id, record) : kesiswaanApi.createPrestasiSiswa(record),
    ['achievement'],
    { done: id ? 'Prestasi berhasil diperbarui' : 'Prestasi berhasil dicatat' },
  )

export const useDeleteAchievement = () =>
  useWrite(({ id }: { id: string }) => kesiswaanApi.deletePrestasiSiswa(id), ['achievement'], {
    done: 'Prestasi berhasil dihapus',
    failed: 'Gagal menghapus prestasi',
  })
