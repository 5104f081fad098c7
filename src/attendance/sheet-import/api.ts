/*
 * Holds the requests for two ways of bringing in attendance: staged sheets with manual backfills,
 * and the workbook backfill with its template, preview and execution. The methods keep no state;
 * each builds a request and returns the answer or the promise of it. Most pass their arguments
 * straight on, while a few trim what is sent or fill in what the answer lacks, so that callers can
 * rely on the declared shapes.
 */
import { saveFile } from '@/core/files'
import { getList } from '@/core/lists'
import { chosen, getRecord, present } from '@/core/records'
import { apiRequest, downloadFile, Failure } from '@/core/request'

import type {
  BackfillContext,
  BackfillPreview,
  BackfillSession,
  ExistingMatrix,
  ManualBackfill,
  StagedRow,
  StagedSheet,
  StagingClassOption,
  StagingClassStudent,
} from './rules'

const path = '/attendance/staging'
/**
 * Encoding keeps an id within one path segment: a/b becomes a%2Fb and can't reach another route.
 */
const one = (id: string) => `${path}/${encodeURIComponent(id)}`

export type SheetFilter = Partial<Record<'tahun_pelajaran_id' | 'semester_id' | 'kelas_id', string>>

export const attendanceStagingApi = {
  // Only a literal true counts as open. An empty answer or a missing field reads as locked.
  getGuardStatus: async () =>
    (await apiRequest<{ enabled?: boolean } | null>('get', `${path}/guard-status`)).data?.enabled === true,
  updateGuardStatus: (data: { enabled: boolean }) => apiRequest('put', `${path}/guard-status`, { data }),
  fetchSheet: (url: string) =>
    apiRequest('post', `${path}/fetch`, { repeatable: true, data: { url: url.trim() }, timeout: 120_000 }),
  listSheets: (filter: SheetFilter) => getList<StagedSheet>(path, { params: chosen(filter) }),
  getSheetDetail: (id: string) => getRecord<StagedSheet>(one(id)),
  syncSheet: (id: string) => apiRequest('post', `${one(id)}/sync`, { repeatable: true, data: {}, timeout: 120_000 }),
  // Many sheets go in one request, so it gets 300_000 where a single sync has 120_000.
  bulkSync: (ids: string[]) =>
    apiRequest('post', `${path}/bulk-sync`, { repeatable: true, data: { ids }, timeout: 300_000 }),
  deleteSheet: (id: string) => apiRequest('delete', one(id)),
  bulkDelete: (ids: string[]) => apiRequest('post', `${path}/bulk-delete`, { data: { ids } }),
  getClassOptions: () => getList<StagingClassOption>(`${path}/class-options`),
  remapClass: (id: string, kelas_id: string) => apiRequest('put', `${one(id)}/remap-class`, { data: { kelas_id } }),
  bulkRemapClasses: (mappings: { id: string; kelasId: string }[]) =>
    apiRequest('post', `${path}/bulk-remap-classes`, { repeatable: true, data: { mappings } }),
  getStudentsMapping: (id: string) => getList<StagedRow>(`${one(id)}/students-mapping`),
  mapStudents: (id: string, mappings: { sheetNo: number; siswaId: string }[]) =>
    apiRequest('put', `${one(id)}/students-mapping`, { data: { mappings } }),
  getClassStudents: (kelasId: string) =>
    getList<StagingClassStudent>(`${path}/class-students/${encodeURIComponent(kelasId)}`),
  createManualBackfill: (data: ManualBackfill) =>
    apiRequest('post', `${path}/manual-backfill`, { data, timeout: 180_000 }),
  async getExistingMatrix(
    this: void,
    plan: {
      dates: string[]
      kelas_ids: string[]
      sessions: BackfillSession[]
    },
  ): Promise<ExistingMatrix> {
    // Leaves out the key and the display texts of a session. The trimmed list has to follow the
    // spread of plan below, or the full sessions would overwrite it.
    const sessions = plan.sessions.map(({ dateIso, sessionCode, defaultType }) => ({
      dateIso,
      sessionCode,
      defaultType,
    }))
    const { data } = await apiRequest<Partial<ExistingMatrix> | null>('post', `${path}/existing-matrix`, {
      repeatable: true,
      data: { ...plan, sessions },
    })
    // No answer must not pass for "nothing is recorded".
    if (!data) throw new Failure('Jawaban server tidak berisi hasil pemeriksaan.')
    // The defaults stand in for fields that present(data) doesn't carry, so callers can read the
    // lists and totals without checks. The spread must stay last, or the zeros would replace real
    // totals.
    return {
      existingSessionKeysByKelas: {},
      totalExistingSessions: 0,
      totalExistingRecords: 0,
      exceptions: [],
      ...present(data),
    }
  },
}

type TemplateFilter = Partial<
  Record<
    | 'kelas_id'
    | 'mapel_id'
    | 'jenis_kegiatan'
    | 'jadwal_kegiatan_id'
    | 'hari'
    | 'tahun_pelajaran_id'
    | 'semester_id'
    | 'bulan'
    | 'start_date'
    | 'end_date',
    string
  >
>

export const historicalBackfillApi = {
  // Declaring this as void lets the method be handed over detached, as the modal does with
  // useWrite; its body therefore can't use this.
  async downloadTemplate(this: void, filter: TemplateFilter) {
    const { blob, name } = await downloadFile('/attendance/backfill/template', { params: chosen(filter) })
    await saveFile(blob, name || 'Format_Backfill_Presensi_Semester_Ganjil.xlsx')
  },
  async previewExcel(kelasId: string, file: File) {
    const data = new FormData()
    data.append('kelasId', kelasId)
    data.append('file', file)
    return (await apiRequest<BackfillPreview>('post', '/attendance/backfill/preview', { repeatable: true, data })).data
  },
  execute(
    this: void,
    { dateList, students, ...context }: BackfillContext & Pick<BackfillPreview, 'dateList' | 'students'>,
  ) {
    // Drops the name and the list of changes, which serve the preview only. Unmatched students are
    // sent too, with nis but without a studentId, and an empty studentId becomes undefined.
    const sent = students.map(({ nis, studentId, statusMap }) => ({
      nis,
      studentId: studentId || undefined,
      statusMap,
    }))
    return apiRequest('post', '/attendance/backfill/execute', {
      data: { ...chosen(context), dateList, students: sent },
    })
  },
}
