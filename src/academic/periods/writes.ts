import { useRef } from 'react'

import { dataChanged, useWrite } from '@/core/cache'
import type { Payload } from '@/core/records'
import { isRefusal } from '@/core/request'
import { toastWarning } from '@/core/toasts'

import { semesterApi, tahunPelajaranApi } from './api'
import { isSameHalf, type Semester } from './rules'

type Change = {
  tahun: string
  is_active: boolean
  /** Whether it becomes the active year, which takes a request of its own. */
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
    ['tahun-pelajaran', 'semester'],
    { done: id ? 'Tahun pelajaran berhasil diperbarui' : 'Tahun pelajaran berhasil dibuat' },
  )
}

function tellInactive(error: unknown) {
  void dataChanged('tahun-pelajaran') // the year itself is there
  if (!isRefusal(error)) throw error
  toastWarning('Data tersimpan tapi gagal mengaktifkan tahun pelajaran')
}

export const useActivateTahunPelajaran = () =>
  useWrite(({ id }: { id: string }) => tahunPelajaranApi.activate(id), ['tahun-pelajaran', 'semester'], {
    done: 'Tahun pelajaran berhasil diaktifkan',
    failed: 'Gagal mengaktifkan tahun pelajaran',
  })

export const useDeleteTahunPelajaran = () =>
  useWrite(({ id }: { id: string }) => tahunPelajaranApi.remove(id), ['tahun-pelajaran', 'semester'], {
    done: ({ message }) => message || 'Tahun pelajaran berhasil dihapus',
    failed: 'Gagal menghapus tahun pelajaran',
  })

/** Changes the semester with this id, or creates one. */
export const useSaveSemester = (id?: string) =>
  useWrite((semester: Payload<Semester>) => semesterApi.save(id, semester), ['semester'], {
    done: id ? 'Semester berhasil diperbarui' : 'Semester berhasil dibuat',
  })

export const useActivateSemester = () =>
  useWrite(
    async ({ id, nama_semester }: Semester) => {
      await semesterApi.activate(id)
      return nama_semester
    },
    ['semester'],
    {
      done: (nama) => `Semester "${nama}" berhasil diaktifkan`,
      failed: 'Terjadi kesalahan saat mengaktifkan semester',
    },
  )

export const useDeleteSemester = () =>
  useWrite(({ id }: { id: string }) => semesterApi.remove(id), ['semester'], {
    done: ({ message }) => message || 'Semester berhasil dihapus',
    failed: 'Terjadi kesalahan saat menghapus semester',
  })

type Period = { tahun_pelajaran_id: string; nama_semester: string }

/** Puts a semester to work, which is created first where the year lacks it. The server starts its year, too. */
export const useSemesterTransition = () =>
  useWrite(
    async ({ tahun_pelajaran_id, nama_semester }: Period) => {
      // Asked anew: a colleague, or an attempt that failed half-way, may have created it meanwhile.
      const semesters = await semesterApi.getAll({ tahun_pelajaran_id })
      const { id } =
        semesters.find((one) => isSameHalf(one.nama_semester, nama_semester)) ??
        (await semesterApi.create({ nama_semester, tahun_pelajaran_id, is_active: false })).data
      await semesterApi.activate(id)
    },
    ['semester'],
    { done: 'Transisi semester berhasil' },
  )
