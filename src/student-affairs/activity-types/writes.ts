/*
 * Turns the writes on activity types into hooks that name the cached data they touch and the
 * message to show.
 */
import { useWrite } from '@/core/cache'
import type { Payload } from '@/core/records'

import { jenisKegiatanMasterApi } from './api'
import type { JenisKegiatan } from './rules'

/**
 * The id decides both the request and the message: with one it updates, without one it creates.
 */
export const useSaveJenisKegiatan = (id?: string) =>
  useWrite(
    (values: Payload<JenisKegiatan>) =>
      id ? jenisKegiatanMasterApi.update(id, values) : jenisKegiatanMasterApi.create(values),
    ['jenis-kegiatan'],
    { done: id ? 'Jenis kegiatan berhasil diperbarui' : 'Jenis kegiatan berhasil dibuat' },
  )

/**
 * Sends just the flag, so the other fields are not written over. The message follows the old
 * state: a type that was active is sent as false and reported as switched off.
 */
async function toggle({ id, nama, aktif }: JenisKegiatan) {
  await jenisKegiatanMasterApi.update(id, { aktif: !aktif })
  return aktif ? `Kategori ${nama} berhasil dinonaktifkan.` : `Kategori ${nama} berhasil diaktifkan.`
}

export const useToggleJenisKegiatan = () =>
  useWrite(toggle, ['jenis-kegiatan'], { done: (text) => text, failed: 'Gagal mengubah status' })

/**
 * Deleting names the 'struktur' data as well, which saving and switching do not.
 */
export const useDeleteJenisKegiatan = () =>
  useWrite(({ id }: JenisKegiatan) => jenisKegiatanMasterApi.delete(id), ['jenis-kegiatan', 'struktur'], {
    done: 'Kategori berhasil dihapus',
    failed: 'Gagal menghapus data',
  })
