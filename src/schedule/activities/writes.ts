import { dataChanged, useWrite } from '@/core/cache'
import { addDays } from '@/core/days'
import { dayOf } from '@/core/records'
import { Failure } from '@/core/request'
import { getTenantToday } from '@/core/time'
import { jadwalApi } from '@/schedule/api'
import { isJadwalKegiatanActive, type JadwalKegiatan } from '@/schedule/rules'

import { daysOf, type ActivityRecord } from './rules'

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
  // The attendance of past meetings hangs on their record: it stays with the day that it is for.
  const free = new Set(stored)
  const take = (wanted: (one: JadwalKegiatan) => boolean) => [...free].find((one) => wanted(one) && free.delete(one))
  const ofSameDay = records.map(({ hari }) => take((one) => daysOf(one).some((day) => hari.includes(day))))
  const known = ofSameDay.map((one) => one ?? take(() => true))
  for (const [index, record] of records.entries()) {
    if (known[index]) await jadwalApi.updateJadwalKegiatan(known[index].id, record)
    else {
      const { data } = await jadwalApi.createJadwalKegiatan({ ...record, aktif })
      if (data) stored.push(data)
    }
  }
  for (const one of free) {
    await takeOut(one)
    stored.splice(stored.indexOf(one), 1)
  }
}

/** Days at which attendance was taken cannot be deleted: they end. */
async function takeOut({ id, berlaku_mulai }: JadwalKegiatan) {
  try {
    await jadwalApi.deleteJadwalKegiatan(id)
  } catch (error) {
    if (!(error instanceof Failure) || error.status !== 409) throw error
    const yesterday = addDays(getTenantToday(), -1)
    const first = dayOf(berlaku_mulai)
    await jadwalApi.updateJadwalKegiatan(id, { berlaku_sampai: first > yesterday ? first : yesterday })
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

/** Deletes one schedule, or ends it where attendance was taken. */
export const useTakeOutActivity = () =>
  useActivityWrite(takeOut, 'Jadwal kegiatan berhasil dihapus', 'Gagal menghapus jadwal kegiatan')

export const useSwitchActivity = () =>
  useActivityWrite(
    async ({ ids, aktif }: { ids: string[]; aktif: boolean }) => {
      for (const id of ids) await jadwalApi.updateJadwalKegiatan(id, { aktif })
    },
    'Status jadwal kegiatan diperbarui',
    'Gagal mengubah status jadwal kegiatan',
  )
