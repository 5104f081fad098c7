import { useRef } from 'react'
import toast from 'react-hot-toast'

import { dataChanged, refreshData } from '@/academic/queries'
import { useWrite } from '@/core/cache'
import { Failure } from '@/core/request'

import { tahunPelajaranApi } from './api'

type Change = {
  tahun: string
  is_active: boolean
  /** Whether it becomes the year at work, which takes a request of its own. */
  activate: boolean
}

/** Changes the year with this id, or creates one. Answers with its id. */
export function useSaveTahunPelajaran(id?: string) {
  // Should a new year be saved and its activation fail, the next try changes that year instead of adding another.
  const saved = useRef(id)
  return useWrite(
    async ({ activate, ...tahun }: Change) => {
      if (saved.current) await tahunPelajaranApi.update(saved.current, tahun)
      else saved.current = (await tahunPelajaranApi.create(tahun)).data.id
      if (activate) await tahunPelajaranApi.activate(saved.current).catch(tellInactive)
      return saved.current
    },
    dataChanged('period'),
    { done: id ? 'Tahun pelajaran berhasil diperbarui' : 'Tahun pelajaran berhasil dibuat' },
  )
}

function tellInactive(error: unknown) {
  void refreshData('period') // the year itself is there
  if (!(error instanceof Failure && error.isRefusal)) throw error
  toast('Data tersimpan tapi gagal mengaktifkan tahun pelajaran', { icon: '⚠️' })
}

export const useActivateTahunPelajaran = () =>
  useWrite(({ id }: { id: string }) => tahunPelajaranApi.activate(id), dataChanged('period'), {
    done: 'Tahun pelajaran berhasil diaktifkan',
    failed: 'Gagal mengaktifkan tahun pelajaran',
  })

export const useDeleteTahunPelajaran = () =>
  useWrite(({ id }: { id: string }) => tahunPelajaranApi.remove(id), dataChanged('period'), {
    done: ({ message }) => message || 'Tahun pelajaran berhasil dihapus',
    failed: 'Gagal menghapus tahun pelajaran',
  })
