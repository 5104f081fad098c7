/*
 * Adds and removes class officers. Both writes name `struktur`, the first part of the key that
 * `officersQuery` caches under.
 */
import { useWrite } from '@/core/cache'
import { createPetugas, deletePetugas } from '@/dashboards/homeroom/api'

export const useAddOfficer = () => useWrite(createPetugas, ['struktur'], { done: 'Petugas kelas berhasil ditambahkan' })

export const useRemoveOfficer = () =>
  useWrite(({ id }: { id: string }) => deletePetugas(id), ['struktur'], {
    done: 'Petugas kelas berhasil dihapus',
    failed: 'Gagal menghapus petugas kelas',
  })
