import { dataChanged, useWrite } from '@/core/cache'
import { guruApi, type GuruBody } from '@/teachers/api'
import { guruMapelApi } from '@/teachers/assignments/api'
import type { GuruMapel } from '@/teachers/assignments/rules'
import { checkStillRunning } from '@/teachers/assignments/writes'

type Person = {
  guru: GuruBody
  /** Subjects the person teaches from now on. */
  added: string[]
  /** Assignments that end. */
  dropped: GuruMapel[]
}

/**
 * Changes the person with this id, or adds one. `onCreated` hears the new id at once: should an assignment fail, the
 * next try must not add the same person again.
 */
export const useSaveGuru = (id: string | undefined, isNew: boolean, onCreated: (id: string) => void) =>
  useWrite(
    async ({ guru, added, dropped }: Person) => {
      await checkStillRunning(dropped)
      let guru_id = id
      if (guru_id) await guruApi.update(guru_id, guru)
      else {
        guru_id = (await guruApi.create(guru)).data.id
        onCreated(guru_id)
      }
      try {
        for (const mapel_id of added) await guruMapelApi.createGuruMapel({ guru_id, mapel_id })
        for (const assignment of dropped) await guruMapelApi.deleteGuruMapel(assignment.id)
      } catch (error) {
        await dataChanged('guru', 'guru-mapel') // the person and the steps before have been saved
        throw error
      }
    },
    ['guru', 'guru-mapel'],
    { done: isNew ? 'Guru baru berhasil ditambahkan' : 'Data guru berhasil diperbarui' },
  )

type Change = { id: string; changes: GuruBody }

/** For corrections where a value stands. */
export const useChangeGuru = (texts: Parameters<typeof useWrite>[2] = {}) =>
  useWrite(({ id, changes }: Change) => guruApi.update(id, changes), ['guru'], texts)

export const useDeleteGuru = () =>
  useWrite(({ id }: { id: string }) => guruApi.remove(id), ['guru'], {
    done: ({ message }) => message || 'Guru berhasil dihapus',
    failed: 'Terjadi kesalahan saat menghapus guru',
  })

export const useResetPasswords = () => useWrite(guruApi.bulkResetGuruPassword, ['guru'])
