/*
 * Reads, creates, changes and deletes the periods in which classes leave their timetable, all
 * under one REST path. A read passes the raw rows through the cleaners, so that callers get
 * complete records with dates cut to the day, and returns periods and exam events side by side.
 * Writes send their data as given.
 */
import { extractListFromResponse } from '@/core/lists'
import { chosen, dayOf, fill, quietly, type Raw } from '@/core/records'
import { apiRequest } from '@/core/request'

import type { CbtSyncedEvent, PeriodeBody, PeriodeOperasionalKbm, PeriodeScope } from './rules'

const path = '/kurikulum/periode-kbm'
const one = (id: string) => `${path}/${encodeURIComponent(id)}`

const days = (raw: { tanggal_mulai?: string | null; tanggal_selesai?: string | null }) => ({
  tanggal_mulai: dayOf(raw.tanggal_mulai).slice(0, 10),
  tanggal_selesai: dayOf(raw.tanggal_selesai).slice(0, 10),
})

/**
 * The days are spread twice: first to complete the defaults, then over the result, so that the
 * shortened dates win over whatever `fill` took from the raw row.
 */
const cleanPeriod = (raw: Raw<PeriodeOperasionalKbm>): PeriodeOperasionalKbm => ({
  ...fill<PeriodeOperasionalKbm>(raw, {
    ...days(raw),
    tahun_pelajaran_id: '',
    semester_id: null,
    nama: '',
    tipe: '',
    kelompok_aktif: null,
    aktif: false,
    target_semua_kelas: false,
    target_kelas_ids: [],
    target_tingkat_label: '',
    keterangan: null,
  }),
  ...days(raw),
})

const cleanEvent = (raw: Raw<CbtSyncedEvent>) =>
  fill<CbtSyncedEvent>(raw, {
    ...days(raw),
    nama_event: '',
    exam_dates: [],
    suspend_kbm_during_exam: false,
    target_tingkat: [],
    non_kbm_extra_tingkat: [],
  })

export async function getPeriodeKbm(params: { tahun_pelajaran_id?: string; tipe?: PeriodeScope }) {
  const answer = await apiRequest('get', path, { ...quietly, params: chosen(params) })
  // One answer carries both lists; a missing or null `cbt_synced_events` becomes an empty array.
  const { cbt_synced_events } = answer as { cbt_synced_events?: Raw<CbtSyncedEvent>[] | null }
  return {
    periods: extractListFromResponse<Raw<PeriodeOperasionalKbm>>(answer).map(cleanPeriod),
    exams: (cbt_synced_events ?? []).map(cleanEvent),
  }
}

export const createPeriodeKbm = (data: PeriodeBody) => apiRequest('post', path, { data })
export const updatePeriodeKbm = (id: string, data: PeriodeBody | { aktif: boolean }) =>
  apiRequest('put', one(id), { data })
export const deletePeriodeKbm = (id: string) => apiRequest('delete', one(id))
