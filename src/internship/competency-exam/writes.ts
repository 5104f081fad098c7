import { nameAttempt } from '@/core/attempts'
import { useWrite } from '@/core/cache'
import { Failure } from '@/core/request'
import { getTenantToday } from '@/core/time'

import { ukkApi } from './api'
import {
  budgetOf,
  mergeMinutes,
  type Exam,
  type UkkMinutes,
  type UkkRab,
  type UkkSession,
  type UkkSettings,
} from './rules'

export const useSaveResult = () =>
  useWrite(ukkApi.saveUkkResult, ['ukk-hasil'], { done: 'Hasil UKK berhasil disimpan' })

export const useSaveSettings = ({ jurusanId, year }: Exam) =>
  useWrite(
    (settings: UkkSettings) => ukkApi.saveUkkSettings(jurusanId, { ...settings, tahun_ajaran: year }, year),
    ['ukk-settings'],
    { done: 'Pengaturan UKK berhasil disimpan' },
  )

// Minutes, sessions and budget are stored whole. So a change is made to what the server holds now, not to the copy on
// screen.

/** `copy` is what the form was filled with. */
export const useSaveMinutes = ({ jurusanId, year }: Exam) =>
  useWrite(
    async ({ copy, typed }: { copy: UkkMinutes; typed: UkkMinutes }) => {
      // New ones that were typed again after a lost answer are those that were sent first.
      const attempt = nameAttempt({ path: 'ukk-berita-acara', data: typed, context: [jurusanId, year] })
      const edited = attempt.data
      const all = await ukkApi.getUkkMinutes(jurusanId, year)
      const stored =
        all.find(({ id }) => id === edited.id) ??
        // The other examiner may have begun those of the same session on another tablet.
        all.find(({ jadwal_id }) => jadwal_id && jadwal_id === copy.jadwal_id && jadwal_id === edited.jadwal_id)
      const answer = await ukkApi.saveUkkMinutes(jurusanId, mergeMinutes(stored ?? copy, copy, edited), year)
      attempt.end()
      return answer
    },
    ['ukk-berita-acara'],
    { done: 'Berita Acara berhasil disimpan' },
  )

export const useChangeSessions = ({ jurusanId, year }: Exam) =>
  useWrite(
    async (change: (sessions: UkkSession[]) => UkkSession[]) =>
      ukkApi.saveUkkJadwal(jurusanId, change(await ukkApi.getUkkJadwal(jurusanId, year)), year),
    ['ukk-jadwal'],
    { done: 'Sesi dan ploting UKK berhasil disimpan', failed: 'Gagal menyimpan sesi UKK' },
  )

export const useChangeBudget = (exam: Exam, examinees: number) =>
  useWrite(
    async (change: (budget: UkkRab) => Partial<UkkRab>) => {
      if (!exam.jurusanId) throw new Failure('Jurusan belum dipilih')
      const budget = budgetOf(await ukkApi.getUkkRab(exam.jurusanId, exam.year), exam, examinees, getTenantToday())
      return ukkApi.saveUkkRab(exam.jurusanId, { ...budget, ...change(budget) }, exam.year)
    },
    ['ukk-rab'],
    { done: 'RAB Alat & Bahan UKK berhasil disimpan', failed: 'Gagal menyimpan RAB UKK' },
  )
