/*
 * Wraps the server's endpoints for teaching assignments, their units and the policy on them. Lists
 * and units that are read pass through clean or cleanUnit, which hand fallback values to fill, so
 * the screens can work with one shape. Writes send their data as given and return the request's
 * promise.
 */
import { getList } from '@/core/lists'
import { asNumber } from '@/core/numbers'
import { chosen, fill, getRecord, type Raw } from '@/core/records'
import { apiRequest, uploadFileWithSocket } from '@/core/request'

import type { GuruMapel, GuruMapelFilter, ModeChange, NewGuruMapel, UnitPengajaran } from './rules'

const path = '/kurikulum/guru-mapel'

/**
 * The subject's id falls back to that of the nested Mapel, and the zero counts let the history be
 * read without checking for a missing object.
 */
const cleanUnit = (raw: Raw<UnitPengajaran>) =>
  fill<UnitPengajaran>(raw, {
    nama_unit: '',
    guru_id: '',
    mapel_id: raw.Mapel?.id ?? null,
    jp_alokasi: 2,
    target_sumatif_slot: null,
    urutan: 1,
    is_active: true,
    Guru: null,
    _count: { SesiAbsensi: 0, JadwalKBM: 0, CbtSoal: 0 },
  })

/**
 * The numbers are converted before fill sees the record, and each id has the nested record's id as
 * its fallback. total_jam falls back to null, not to a number, because hoursOf relies on that:
 * null with a jp_per_minggu of 3 counts as 3 hours.
 */
const clean = (raw: Raw<GuruMapel>) =>
  fill<GuruMapel>(
    {
      ...raw,
      total_jam: asNumber(raw.total_jam),
      Mapel: raw.Mapel && { ...raw.Mapel, jp_per_minggu: asNumber(raw.Mapel.jp_per_minggu) },
      UnitPengajaran: raw.UnitPengajaran?.map(cleanUnit),
    },
    {
      guru_id: raw.Guru?.id ?? '',
      mapel_id: raw.Mapel?.id ?? '',
      jurusan_id: raw.Jurusan?.id ?? null,
      kelas_id: raw.Kelas?.id ?? null,
      tahun_pelajaran_id: '',
      semester_id: '',
      teaching_mode: 'SINGLE',
      total_jam: null,
      Guru: null,
      Mapel: null,
      Kelas: null,
      Jurusan: null,
      UnitPengajaran: [],
    },
  )

/**
 * The index signature lets rules that are not named here be read and sent back too.
 */
type Policy = { kurikulum_lock_mid_semester_split?: boolean; [rule: string]: unknown }

/** An assignment with its units, and what limits them. */
type UnitsView = {
  guru_mapel: Pick<GuruMapel, 'teaching_mode' | 'guru_id'>
  units?: Raw<UnitPengajaran>[] | null
  /** What the official curriculum gives the subject, where it is known. */
  struktur_jp_per_minggu: number | null
  policy?: Policy | null
}

/**
 * With semester_id left out, a request covers the whole year; usePeriodActions clears a year that
 * way.
 */
type Period = { tahun_pelajaran_id?: string; semester_id?: string }

export const guruMapelApi = {
  /** Comes whole: the server makes no pages of it. */
  getGuruMapelList: (filters: GuruMapelFilter = {}) => getList(path, { params: chosen(filters), clean }),
  createGuruMapel: (data: NewGuruMapel) => apiRequest<{ id?: string } | null>('post', path, { data }),
  deleteGuruMapel: (id: string) => apiRequest('delete', `${path}/${id}`),
  importGuruMapel: (file: File, onProgress?: (percent: number) => void) =>
    uploadFileWithSocket<object>(`${path}/import`, file, onProgress),
  syncGuruMapelFromJadwal: (data: Period) => apiRequest('post', `${path}/sync-from-jadwal`, { repeatable: true, data }),
  /** Removes a whole period's assignments. */
  clearGuruMapel: (data: Period) => apiRequest('post', `${path}/clear`, { repeatable: true, data }),

  // An empty answer becomes an empty object, so callers can read a rule without a null check.
  getGuruMapelPolicy: async () => (await apiRequest<Policy | null>('get', `${path}/policy`)).data ?? {},
  updateGuruMapelPolicy: (data: Policy) => apiRequest('put', `${path}/policy`, { data }),

  // Reads units across assignments by filter, where getUnitsOfGuruMapel starts from one
  // assignment.
  getGuruMapelUnits: (filters: GuruMapelFilter & { is_active?: boolean } = {}) =>
    getList(`${path}/units`, { params: chosen(filters), clean: cleanUnit }),
  // Read as a single record, so the units are cleaned here; null for units or policy becomes an
  // empty list or object.
  getUnitsOfGuruMapel: async (id: string) => {
    const data = await getRecord<UnitsView>(`${path}/${id}/units`)
    return { ...data, policy: data.policy ?? {}, units: (data.units ?? []).map(cleanUnit) }
  },
  // The answer may be null or carry a warning, so callers have to allow for both.
  updateGuruMapelMode: (id: string, data: ModeChange) =>
    apiRequest<{ warning?: string } | null>('put', `${path}/${id}/mode`, { data }),
  // Both counts in the answer are optional.
  copyGuruMapelUnitsToClasses: (id: string, target_kelas_ids?: string[]) =>
    apiRequest<{ copied_classes?: number; skipped_with_history?: number }>(
      'post',
      `${path}/${id}/units/copy-to-classes`,
      {
        data: { target_kelas_ids },
      },
    ),
}
