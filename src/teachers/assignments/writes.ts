import { resolveActiveSemester } from '@/academic/reference/api'
import { dataChanged, useWrite } from '@/core/cache'
import { logger } from '@/core/logger'
import { Failure, isRefusal } from '@/core/request'
import { guruApi } from '@/teachers/api'

import { guruMapelApi } from './api'
import {
  activeUnits,
  hasHistory,
  newUnits,
  scopeOf,
  targetOf,
  type GuruMapel,
  type ModeChange,
  type NewGuruMapel,
  type Scope,
} from './rules'

export const useCreateGuruMapel = () =>
  useWrite((assignment: NewGuruMapel) => guruMapelApi.createGuruMapel(assignment), ['guru-mapel'], {
    done: 'Penugasan berhasil disimpan',
  })

export const useDeleteGuruMapel = () =>
  useWrite(({ id }: { id: string }) => guruMapelApi.deleteGuruMapel(id), ['guru-mapel'], {
    done: ({ message }) => message || 'Pengampu berhasil dihapus',
    failed: 'Gagal menghapus pengampu',
  })

type Period = { id: string; tahun_pelajaran_id?: string; semester_id?: string }

export const useClearGuruMapel = () =>
  useWrite(
    ({ tahun_pelajaran_id, semester_id }: Period) =>
      guruMapelApi.clearGuruMapel({ tahun_pelajaran_id, semester_id }).catch((error: unknown) => {
        logger.error('Error clearing plotting:', error)
        throw error
      }),
    ['guru-mapel'],
    {
      done: ({ message }) => message || 'Ploting guru mapel berhasil dikosongkan.',
      failed: 'Gagal mengosongkan ploting.',
    },
  )

/**
 * Whatever takes the place of these is filed in the semester at work. Where another one has begun since the page was read,
 * the one before would lose its assignments.
 */
export async function checkStillRunning([one]: GuruMapel[]) {
  const running = one?.semester_id && (await resolveActiveSemester())
  if (!running || running.id === one.semester_id) return
  void dataChanged('semester')
  throw new Failure('Semester lain sudah dimulai. Penugasan semester sebelumnya tidak diubah.')
}

/**
 * The server changes no assignment: another one takes its place, with its units and the hours of where it holds now.
 * Should the old one have to stay, the new one goes again, or the subject would be taught twice.
 */
export const useChangeScope = () =>
  useWrite(
    async ({ assignment, scope }: { assignment: GuruMapel; scope: Scope }) => {
      const { id, guru_id, mapel_id, teaching_mode, UnitPengajaran } = assignment
      if (UnitPengajaran.some(hasHistory)) throw new Failure(stays)
      await checkStillRunning([assignment])
      const { data: next } = await guruMapelApi.createGuruMapel({
        guru_id,
        mapel_id,
        ...targetOf(scope),
        teaching_mode,
        ...(teaching_mode === 'COLLABORATION' && { units: newUnits(activeUnits(assignment)) }),
      })
      async function withdraw() {
        const isIt = (one: GuruMapel) =>
          one.id !== id && one.semester_id === assignment.semester_id && scopeOf(one) === scope
        const added = next?.id ?? (await guruMapelApi.getGuruMapelList({ guru_id, mapel_id })).findLast(isIt)?.id
        if (added) await guruMapelApi.deleteGuruMapel(added)
      }
      try {
        await guruMapelApi.deleteGuruMapel(id)
      } catch (error) {
        // Without an answer the old one may be gone: then the new one must stay. The list shows what is left.
        if (isRefusal(error)) await withdraw().catch(() => {})
        void dataChanged('guru-mapel')
        throw error
      }
    },
    ['guru-mapel'],
    { done: 'Cakupan mengajar berhasil diubah', failed: 'Gagal mengubah cakupan mengajar' },
  )

const stays = 'Cakupan tidak dapat diubah: unit pengajarannya sudah memiliki riwayat jadwal, sesi, atau soal.'

/** The new maximum itself shows that it is saved: a toast a row would be in the way of the next one. */
export const useMaxJp = () =>
  useWrite(
    ({ guru_id, max_jp }: { guru_id: string; max_jp: number }) => guruApi.updateGuruMaxJp(guru_id, max_jp),
    ['guru'],
    { failed: 'Gagal mengubah beban maksimal' },
  )

export const useSyncFromJadwal = () =>
  useWrite(
    ({ tahun_pelajaran_id, semester_id }: Period) =>
      guruMapelApi.syncGuruMapelFromJadwal({ tahun_pelajaran_id, semester_id }),
    ['guru-mapel'],
    {
      done: ({ message }) => message || 'Penugasan berhasil diambil dari jadwal.',
      failed: 'Gagal mengambil penugasan dari jadwal',
    },
  )

export const useSavePolicy = () =>
  useWrite(guruMapelApi.updateGuruMapelPolicy, ['guru-mapel'], {
    done: 'Kebijakan penugasan disimpan',
    failed: 'Gagal menyimpan kebijakan penugasan',
  })

type UnitsChange = { id: string; mode: ModeChange }

/** Its dialog says how it went: the answer may be a question, or a warning. */
export const useSaveUnits = () =>
  useWrite(({ id, mode }: UnitsChange) => guruMapelApi.updateGuruMapelMode(id, mode), ['guru-mapel'])

export const useCopyUnits = () =>
  useWrite((id: string) => guruMapelApi.copyGuruMapelUnitsToClasses(id), ['guru-mapel'], {
    done: ({ message, data }) =>
      message ||
      `Disalin ke ${data?.copied_classes ?? 0} kelas paralel (${data?.skipped_with_history ?? 0} dilewati karena sudah ada riwayat).`,
    failed: 'Gagal menyalin konfigurasi ke kelas paralel',
  })

type Plotting = { removed: GuruMapel[]; added: NewGuruMapel[] }

/** Nobody is added while somebody who should have gone is still there. */
export const useSavePlotting = () =>
  useWrite(
    async ({ removed, added }: Plotting) => {
      await checkStillRunning(removed)
      try {
        await allOf(removed.map(({ id }) => guruMapelApi.deleteGuruMapel(id)))
        await allOf(added.map((assignment) => guruMapelApi.createGuruMapel(assignment)))
      } catch (error) {
        logger.error('Error saving assignments wizard:', error)
        await dataChanged('guru-mapel') // some of it may have been done
        throw error
      }
    },
    ['guru-mapel'],
    { done: 'Pembaruan penugasan mengajar berhasil disimpan' },
  )

/** Waits for every answer: a second try must not repeat what is still on its way. */
async function allOf(requests: Promise<unknown>[]) {
  const failed = (await Promise.allSettled(requests)).find(({ status }) => status === 'rejected')
  if (failed) throw (failed as PromiseRejectedResult).reason
}
