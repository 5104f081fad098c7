/*
 * Wraps the requests that save, switch and delete a period in hooks, which share one list of
 * affected kinds of data and word the outcome for the user.
 */
import { useWrite, type Kind } from '@/core/cache'

import { createPeriodeKbm, deletePeriodeKbm, updatePeriodeKbm } from './api'
import type { PeriodeBody, PeriodeOperasionalKbm } from './rules'

/** The server hides the sessions of classes that a period frees, and their students were absent from none. */
const changes: Kind[] = ['periode-kbm', 'sesi', 'guru-attendance', 'attendance-recap']

export const useSavePeriode = (id?: string) =>
  useWrite((body: PeriodeBody) => (id ? updatePeriodeKbm(id, body) : createPeriodeKbm(body)), changes, {
    done: id ? 'Periode berhasil diperbarui' : 'Periode berhasil ditambahkan',
    failed: 'Gagal menyimpan periode',
  })

export const useSwitchPeriode = () =>
  useWrite(
    async ({ id, nama, aktif }: PeriodeOperasionalKbm) => {
      // `aktif` is the state before the switch: a period with `aktif: true` sends `false` and is
      // reported as "dinonaktifkan".
      await updatePeriodeKbm(id, { aktif: !aktif })
      return `Periode "${nama}" ${aktif ? 'dinonaktifkan' : 'diaktifkan'}`
    },
    changes,
    { done: (text) => text, failed: 'Gagal mengubah status periode' },
  )

/**
 * The promise resolves to the name, because `done` is given the result and not the record.
 */
export const useDeletePeriode = () =>
  useWrite(({ id, nama }: PeriodeOperasionalKbm) => deletePeriodeKbm(id).then(() => nama), changes, {
    done: (nama) => `Periode "${nama}" dihapus`,
    failed: 'Gagal menghapus periode',
  })
