/*
 * Holds the calls to the staging endpoints and brings their answers into the shapes that the
 * screens rely on. Lists and previews pass through the clean functions, which fill in what an
 * answer lacks. Scans, ingests, syncs and the master backfill go through one post helper with a
 * timeout of five minutes.
 */
import { getList } from '@/core/lists'
import { fill, getRecord, type Raw } from '@/core/records'
import { apiRequest } from '@/core/request'

import type { MasterBackfillPreview, MasterBackfillRequest } from './backfill'
import type {
  RaporStagingSheet,
  StagedReportRow,
  StagingClassPreview,
  StagingErrors,
  StagingIngest,
  StagingIngestResult,
  StagingPreSyncReport,
  StagingSyncResult,
  SyncChoices,
} from './records'
import type { StagingScanFile } from './scan'

const path = '/rapor/staging'
/**
 * Encoding keeps an id within one path segment: "a/b" becomes "a%2Fb".
 */
const one = (id: string) => `${path}/${encodeURIComponent(id)}`

/** The server reads whole folders of spreadsheets meanwhile, and each time anew. */
const post = async <Answer>(address: string, data: object) =>
  (await apiRequest<Answer>('post', address, { repeatable: true, data, timeout: 300_000 })).data

const cleanSheet = (raw: Raw<RaporStagingSheet>) =>
  fill<RaporStagingSheet>(raw, {
    nama_kelas: '',
    source_url: '',
    tahun_pelajaran_nama: '',
    semester: '',
    jurusan_nama: '',
    wali_kelas_nama: '',
    total_siswa: 0,
    total_mapel: 0,
    status: '',
    last_synced_at: null,
  })

/**
 * A report row as it may arrive: number and name are certain, and grades, attendance and the
 * teacher's note may come under either of two names.
 */
type RawReportRow = Pick<StagedReportRow, 'no' | 'nama'> &
  Partial<
    StagedReportRow & {
      scores: StagedReportRow['mapelGrades']
      absensi: StagedReportRow['kehadiran']
      catatanWalas: string
    }
  >

/**
 * Grades and attendance fall back only when null or undefined, but an empty note also gives way to
 * the other name.
 */
function cleanReportRow(raw: RawReportRow): StagedReportRow {
  // One attendance object is taken whole; a day count missing from it becomes 0 and is not looked
  // up in the other.
  const days = raw.kehadiran ?? raw.absensi
  return {
    ...raw,
    mapelGrades: raw.mapelGrades ?? raw.scores ?? {},
    kehadiran: { sakit: days?.sakit ?? 0, izin: days?.izin ?? 0, alpa: days?.alpa ?? 0 },
    catatanWali: raw.catatanWali || raw.catatanWalas || '',
    ekskul: raw.ekskul ?? [],
  }
}

type RawPreview = Raw<Omit<StagingClassPreview, 'cp_sheet_data'> & { cp_sheet_data: RawReportRow[] }>
type RawIngest = Partial<
  StagingErrors & { results: { is_updated?: boolean }[]; meta: { created?: number; updated?: number } }
>

export const stagingApi = {
  listStagingSheets: () => getList(path, { clean: cleanSheet }),
  scanGoogleDriveFolder: async (urls: string[]) => {
    const { files, errors } = await post<Partial<StagingErrors & { files: StagingScanFile[] }>>(`${path}/scan`, {
      urls,
    })
    return { files: files ?? [], errors: errors ?? [] }
  },
  fetchStagingSheets: async (ingest: StagingIngest): Promise<StagingIngestResult> => {
    const { results, errors, meta } = await post<RawIngest>(`${path}/fetch`, ingest)
    // A result without is_updated counts as created. Three results with one updated give 2 and 1.
    const count = (wanted: boolean) => (results ?? []).filter(({ is_updated }) => !!is_updated === wanted).length
    // The server's own totals come first, and a total of 0 is kept; counting is for when they are
    // absent.
    return { created: meta?.created ?? count(false), updated: meta?.updated ?? count(true), errors: errors ?? [] }
  },
  getStagingPreview: async (id: string): Promise<StagingClassPreview> => {
    // The two row lists are taken out first, so that cleanSheet gets only the sheet's own fields.
    const { sumatif_sheet_data, cp_sheet_data, ...sheet } = await getRecord<RawPreview>(`${one(id)}/preview`)
    return {
      ...cleanSheet(sheet),
      sumatif_sheet_data: (sumatif_sheet_data ?? []).map((row) => ({ ...row, scores: row.scores ?? {} })),
      cp_sheet_data: (cp_sheet_data ?? []).map(cleanReportRow),
    }
  },
  getStagingPreSyncReport: (id: string) => getRecord<StagingPreSyncReport>(`${one(id)}/pre-sync`),
  // The id goes into the address and the other choices into the body. An empty answer becomes an
  // object, so syncText can read it.
  syncStagingSheet: async ({ id, ...choices }: SyncChoices & { id: string }) =>
    (await post<StagingSyncResult | null>(`${one(id)}/sync`, choices)) ?? {},
  deleteStagingSheet: (id: string) => apiRequest('delete', one(id)),
  previewMasterBackfill: (url: string) => post<MasterBackfillPreview>(`${path}/master/preview`, { url }),
  executeMasterBackfill: (request: MasterBackfillRequest) =>
    post<{ message?: string } | null>(`${path}/master/execute`, request),
}
