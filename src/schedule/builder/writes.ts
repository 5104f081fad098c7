import { useMutation } from '@tanstack/react-query'
import toast from 'react-hot-toast'

import { cache, dataChanged, useWrite } from '@/core/cache'
import { errorText, Failure, isRefusal } from '@/core/request'
import { jadwalApi } from '@/schedule/api'
import { jadwalQueries } from '@/schedule/queries'
import type { JadwalKbm, JadwalKbmBody } from '@/schedule/rules'

import { saveDelegasi } from './api'
import { lessonsAt, type Period, type ResolveSlotTime } from './rules'

/** Who teaches what, with the records that the views show of it. */
type LessonChoice = Pick<JadwalKbm, 'guru_id' | 'mapel_id' | 'unit_pengajaran_id'>
export type LessonNames = Pick<JadwalKbm, 'Guru' | 'Mapel' | 'UnitPengajaran' | 'Kelas'>

type NewLesson = LessonChoice & Pick<JadwalKbm, 'kelas_id' | 'hari' | 'tenant_id'>

type Action = {
  /** Sends the requests, and answers how the rows on screen change by them. */
  run: (rows: JadwalKbm[]) => Promise<(rows: JadwalKbm[]) => JadwalKbm[]>
  done: string
  failed: (error: unknown) => string
}

const bodyOf = ({ id: _id, ...row }: JadwalKbm) =>
  Object.fromEntries(Object.entries(row).filter(([field]) => /^[a-z]/.test(field))) as JadwalKbmBody

/** The server takes no second lesson in an hour, so the old one goes first. It is put back if the new one fails. */
async function replaceLessons(old: JadwalKbm[], body: JadwalKbmBody) {
  const deleted: JadwalKbm[] = []
  try {
    for (const row of old) {
      await jadwalApi.deleteJadwalKBM(row.id)
      deleted.push(row)
    }
    return (await jadwalApi.createJadwalKBM(body)).data
  } catch (error) {
    for (const row of deleted) {
      // Where the new one's answer was lost, it may have taken the hour.
      const tell = (reason: unknown) => (isRefusal(error) || !isRefusal(reason)) && tellOfLoss(row)
      await jadwalApi.createJadwalKBM(bodyOf(row)).catch(tell)
    }
    throw error
  }
}

function tellOfLoss({ Mapel, Kelas, Guru, hari, slot_index }: JadwalKbm) {
  const lesson = [Mapel?.nama_mapel, Guru?.nama_guru, Kelas?.nama_kelas].filter(Boolean).join(' · ')
  const text = `Pelajaran lama (${lesson}, ${hari} jam ke-${slot_index}) gagal dipulihkan. Periksa dan isi kembali slot ini.`
  toast.error(text, { duration: 20_000 })
}

const hours = (count: number, what: string, ofOne: string) =>
  count > 1 ? `${count} jam pelajaran berhasil ${what}.` : ofOne

/** Every change of a period's lessons. Each tells its outcome in a toast, and answers whether it succeeded. */
export function useLessonWrites(period: Period, resolveSlotTime: ResolveSlotTime, onChange?: () => void) {
  const { queryKey } = jadwalQueries.list(period)
  const action = useMutation({
    // One after the other, however fast somebody paints: each sees the rows that the one before has left.
    scope: { id: 'jadwal-kbm' },
    mutationFn: ({ run }: Action) => run(cache.getQueryData(queryKey) ?? []),
    onSuccess: (change, { done }) => {
      cache.setQueryData(queryKey, (rows) => rows && change(rows))
      void dataChanged('jadwal-kbm')
      toast.success(done, { id: 'jadwal-kbm' })
      onChange?.()
    },
    onError: (error, { failed }) => {
      toast.error(failed(error))
      // Some requests may have gone through. The next try must know of them.
      return dataChanged('jadwal-kbm')
    },
  })
  const perform = (next: Action) =>
    action.mutateAsync(next).then(
      () => true,
      () => false,
    )

  return {
    isSaving: action.isPending,

    /** `texts` stand in place of the usual ones, and of the server's. */
    addSlotLessons: (lesson: NewLesson, slots: number[], names: LessonNames, texts?: [done: string, failed: string]) =>
      perform({
        async run(rows) {
          const { kelas_id: kelasId, hari: day } = lesson
          const silent = slots.find((slot) => !resolveSlotTime(kelasId, slot, day))
          if (silent !== undefined) throw new Failure(`Jam ke-${silent} tidak ada pada jam pelajaran kelas ini.`)
          const gone = new Set<string>()
          const created: JadwalKbm[] = []
          for (const slot of slots) {
            const { start, end } = resolveSlotTime(kelasId, slot, day)!
            const time = { slot_index: slot, jam_mulai: start, jam_selesai: end }
            const body = { ...period, ...lesson, ...time, jenis_kegiatan: 'KBM' }
            const old = lessonsAt(rows, { day, slot, kelasId })
            const row = await replaceLessons(old, body)
            if (row) created.push({ ...names, ...body, ...row })
            for (const one of [...old, ...created]) gone.add(one.id)
          }
          return (now) => [...now.filter(({ id }) => !gone.has(id)), ...created]
        },
        done: texts?.[0] ?? hours(slots.length, 'ditambahkan', 'Jadwal pelajaran berhasil ditambahkan.'),
        failed: (error) => texts?.[1] ?? errorText(error, 'Gagal menambahkan jadwal pelajaran.'),
      }),

    saveSlotChanges: (ids: string[], choice: LessonChoice, names: LessonNames) =>
      perform({
        async run() {
          for (const id of ids) await jadwalApi.updateJadwalKBM(id, choice)
          return (now) => now.map((row) => (ids.includes(row.id) ? { ...row, ...choice, ...names } : row))
        },
        done: hours(ids.length, 'diperbarui', 'Jadwal pelajaran berhasil diperbarui.'),
        failed: (error) => errorText(error, 'Gagal memperbarui jadwal pelajaran.'),
      }),

    clearSlotLessons: (ids: string[], failed = 'Gagal menghapus jadwal.') =>
      perform({
        async run() {
          for (const id of ids) await jadwalApi.deleteJadwalKBM(id)
          return (now) => now.filter(({ id }) => !ids.includes(id))
        },
        done: hours(ids.length, 'dikosongkan', 'Slot jadwal berhasil dikosongkan.'),
        failed: (error) => errorText(error, failed),
      }),
  }
}

export type LessonWrites = ReturnType<typeof useLessonWrites>

export const useClearJadwal = () =>
  useWrite(jadwalApi.clearJadwalKBM, ['jadwal-kbm'], {
    done: ({ message }) => message || 'Jadwal berhasil dikosongkan.',
    failed: 'Gagal mengosongkan jadwal.',
  })

export const useSaveDelegasi = () =>
  useWrite(saveDelegasi, ['jadwal-kbm', 'sesi'], {
    done: 'Delegasi jadwal KBM berhasil diperbarui',
    failed: 'Gagal menyimpan delegasi jadwal KBM',
  })
