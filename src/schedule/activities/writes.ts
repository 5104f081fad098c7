import { dataChanged, useWrite } from '@/core/cache'
import { jadwalApi } from '@/schedule/api'
import { isJadwalKegiatanActive, type JadwalKegiatan } from '@/schedule/rules'

import type { ActivityRecord } from './rules'

/** An activity is several records. If only some of the requests go through, the list shows which. */
function useActivityWrite<Input>(write: (input: Input) => Promise<void>, done: string, failed: string) {
  const readingAfterFailure = (input: Input) =>
    write(input).catch(async (error: unknown) => {
      await dataChanged('jadwal-kegiatan')
      throw error
    })
  return useWrite(readingAfterFailure, ['jadwal-kegiatan'], { done, failed })
}

/** `stored` gains what is created and loses what is deleted, so that another try with it writes nothing twice. */
async function saveActivity({ stored, records }: { stored: JadwalKegiatan[]; records: ActivityRecord[] }) {
  const aktif = !stored.length || stored.some(isJadwalKegiatanActive)
  for (const [index, record] of records.entries()) {
    const known = stored[index]
    if (known) await jadwalApi.updateJadwalKegiatan(known.id, record)
    else stored.push((await jadwalApi.createJadwalKegiatan({ ...record, aktif })).data)
  }
  while (stored.length > records.length) {
    await jadwalApi.deleteJadwalKegiatan(stored.at(-1)!.id)
    stored.pop()
  }
}

export const useSaveActivity = () =>
  useActivityWrite(saveActivity, 'Jadwal kegiatan berhasil disimpan', 'Gagal menyimpan jadwal kegiatan')

export const useDeleteActivity = () =>
  useActivityWrite(
    async (ids: string[]) => {
      for (const id of ids) await jadwalApi.deleteJadwalKegiatan(id)
    },
    'Jadwal kegiatan berhasil dihapus',
    'Gagal menghapus jadwal kegiatan',
  )

export const useSwitchActivity = () =>
  useActivityWrite(
    async ({ ids, aktif }: { ids: string[]; aktif: boolean }) => {
      for (const id of ids) await jadwalApi.updateJadwalKegiatan(id, { aktif })
    },
    'Status jadwal kegiatan diperbarui',
    'Gagal mengubah status jadwal kegiatan',
  )
