/*
 * Gathers the server calls for placements, visits, final journals and attendance in one object,
 * and adds two readers that settle whose placements a screen gets. Paths are built with the
 * `hubin` tag, and `post` and `put` hand the body to `apiRequest`. Lists go through `getList`,
 * their filters through `chosen` first. Both readers start from `getPenempatan` and can fall back
 * on the viewer's own interns through `orOwn`.
 */
import { getList } from '@/core/lists'
import { chosen, type ListFilter } from '@/core/records'
import { apiRequest, orNone } from '@/core/request'
import { storeFile } from '@/core/uploads'
import { cleanPenempatan, getMyPenempatan } from '@/internship/placements/api'
import {
  type Penempatan,
  type PenempatanFields,
  type PklAttendance,
  type HubinReviewStatus,
  type PklVisit,
  type SimpleGrade,
  isInScope,
  type PlacementScope,
} from '@/internship/placements/rules'

import { hubin } from './rules'

/**
 * A field may be left out, be null or hold a text, so a body built from this type promises none of
 * its fields.
 */
type Texts<Field extends string> = Partial<Record<Field, string | null>>
type Params = Record<string, string | number | boolean | null | undefined>

type PenempatanFilter = ListFilter &
  Partial<Record<'kelas_id' | 'tahun_pelajaran_id' | 'pembimbing_id' | 'jurusan_id' | 'mitra_id' | 'status', string>>

type Period = Texts<'tanggal_mulai' | 'tanggal_selesai' | 'tahun_pelajaran_id' | 'semester_id'>

/**
 * The location fields take their types from the placement itself, so a change there reaches this
 * body too.
 */
export type PenempatanBody = Period &
  Texts<'siswa_id' | 'mitra_id' | 'pembimbing_id' | 'status'> &
  Pick<PenempatanFields, 'is_flexible_location' | 'lat_override' | 'lon_override' | 'radius_override'>

/**
 * The old placement's last day, the new partner and the new first day are required. The new
 * placement may stay without an end, and without a supervisor or a note.
 */
export type MutasiBody = Record<'tanggal_selesai_lama' | 'mitra_id_baru' | 'tanggal_mulai_baru', string> &
  Partial<Record<'pembimbing_id_baru' | 'tanggal_selesai_baru' | 'catatan_mutasi', string>>

type BulkPenempatanBody = Period &
  Texts<'mitra_id' | 'pembimbing_id' | 'kelas_id'> & {
    siswa_ids: string[]
    /**
     * Required beside `siswa_ids`. It pairs each intern with a class, null where there is none.
     */
    items: { siswa_id: string; kelas_id: string | null }[]
  }

/**
 * An intern can be given by id, NISN or name, and a partner by id or by name and address. The type
 * demands none of these; only `create_mitra_if_missing` has to be decided for each row.
 */
type PlottingItem = Texts<'siswa_id' | 'nisn' | 'nama_siswa_excel' | 'pembimbing_id' | 'status'> &
  Texts<'mitra_id' | 'mitra_nama' | 'mitra_alamat' | 'no_telp_mitra' | 'tanggal_mulai' | 'tanggal_selesai'> &
  Texts<'instruktur_nama' | 'penanggung_jawab_nama'> & { create_mitra_if_missing: boolean }

/**
 * Leaves out the id and the two fields about the visit's creation, so a form cannot send them.
 */
export type VisitBody = Omit<PklVisit, 'id' | 'created_at' | 'created_by'>

/** One visit to several interns. `catatan_khusus` has a note of its own for some placements. */
type BulkVisitBody = VisitBody & { pkl_ids: string[]; catatan_khusus?: Record<string, string> }

/**
 * Only the placement is required; position, photo and address may be missing. Checking in takes
 * the same fields and demands a `kegiatan` as well.
 */
type CheckOutBody = {
  siswaPklId: string
  latitude?: number
  longitude?: number
  image_url?: string
  is_dinas_luar?: boolean
  address_snapshot?: string
}

type CheckInBody = CheckOutBody & { kegiatan: string }

export type LeaveBody = Record<'siswaPklId' | 'tanggal_mulai' | 'tanggal_selesai' | 'keterangan', string> & {
  status: 'SAKIT' | 'IZIN'
  image_url?: string
}

/**
 * `Answer` is a claim of the caller that nothing checks at run time. Without it the answer is
 * `unknown` and cannot be read by accident.
 */
const post = <Answer = unknown>(path: string, data: object) => apiRequest<Answer>('post', path, { data })
const put = <Answer = unknown>(path: string, data?: object) => apiRequest<Answer>('put', path, { data })

/** All that match: `limit` is how many are asked for at once, and a school's interns of one year come whole. */
const getPenempatan = ({ limit = 500, ...filter }: PenempatanFilter = {}): Promise<Penempatan[]> =>
  getList(hubin`penempatan`, { params: chosen({ ...filter, limit }), clean: cleanPenempatan })

export const placementsApi = {
  getPenempatan,
  getMyPenempatan,
  createPenempatan: (body: PenempatanBody) => post<{ id: string }>(hubin`penempatan`, body),
  updatePenempatan: (id: string, body: PenempatanBody) => put<{ id: string }>(hubin`penempatan/${id}`, body),
  mutasiPenempatan: (id: string, body: MutasiBody) => post(hubin`penempatan/${id}/mutasi`, body),
  // Setting the same status twice ends in the same state, unlike the posts that create something.
  // This call skips the `post` helper, which has no way to pass `repeatable`.
  bulkUpdateStatus: (body: { ids: string[]; status: string }) =>
    apiRequest('post', hubin`penempatan/bulk-status`, { repeatable: true, data: body }),
  bulkCreatePenempatan: (body: BulkPenempatanBody) => post(hubin`penempatan/bulk`, body),
  importExcelPlotting: <Result>(body: { items: PlottingItem[]; tahun_pelajaran_id?: string | null }) =>
    post<Result>(hubin`penempatan/import-excel`, body),
  // The grade travels as one object under `nilai`, not spread over the body.
  updatePenilaian: (id: string, nilai: SimpleGrade) => put(hubin`penempatan/${id}/nilai`, { nilai }),
  addKunjungan: (id: string, body: VisitBody) => post(hubin`penempatan/${id}/kunjungan`, body),
  addBulkKunjungan: (body: BulkVisitBody) => post(hubin`penempatan/kunjungan-kolektif`, body),
  updateKunjungan: (id: string, visitId: string | number, body: VisitBody) =>
    put(hubin`penempatan/${id}/kunjungan/${visitId}`, body),
  deleteKunjungan: (id: string, visitId: string | number) =>
    apiRequest('delete', hubin`penempatan/${id}/kunjungan/${visitId}`),
  deletePenempatan: (id: string) => apiRequest('delete', hubin`penempatan/${id}`),
  // A post, unlike the single delete, with the ids in its body, so a long choice does not lengthen
  // the path.
  bulkDeletePenempatan: (ids: string[]) => post(hubin`penempatan/bulk-delete`, { ids }),
  submitJurnalPortofolio: (id: string, file_url: string) => post(hubin`penempatan/${id}/jurnal-akhir`, { file_url }),
  reviewJurnalPortofolio: (id: string, status: HubinReviewStatus, catatan?: string) =>
    put(hubin`penempatan/${id}/jurnal-akhir/review`, { status, catatan }),

  getRekapBulananPkl: <Row>(params: Params) => getList<Row>(hubin`absensi/rekap/bulanan`, { params: chosen(params) }),
  getAbsensi: (id: string, params: Params = {}) =>
    getList<PklAttendance>(hubin`absensi/${id}`, { params: chosen(params) }),
  // The answer may be null, here and on check-out, so test it before reading the attendance.
  checkIn: (body: CheckInBody) => post<PklAttendance | null>(hubin`absensi/check-in`, body),
  checkOut: (body: CheckOutBody) => post<PklAttendance | null>(hubin`absensi/check-out`, body),
  /** `kegiatan` is the whole day's journal. */
  updateLogbook: (id: string, kegiatan: string, absensiId?: string, image_url?: string) =>
    put(hubin`absensi/${id}/logbook`, { kegiatan, absensiId, image_url }),
  submitIzinSakitPkl: (body: LeaveBody) => post(hubin`absensi/izin-sakit`, body),
  /** The stored file's address; empty when the server names none. */
  uploadPklPhoto: (file: File) => storeFile(file, '/upload/file'),
  verifyAbsensi: (id: string) => put(hubin`absensi/${id}/verify`),
  deletePhoto: (url: string) => apiRequest('delete', hubin`upload`, { data: { url } }),
}

/** A supervisor to whom the list names nobody, or who may not read it, still has the own interns, who come without filters. */
async function orOwn(scope: PlacementScope, all: Promise<Penempatan[]>) {
  // `all` is already under way when it arrives here, and a failed read is handled like an empty
  // list. The own interns are asked for only after that, and `isInScope` then applies the filters
  // on this side. An error of this second read is caught too.
  const listed = await all.catch(orNone)
  return listed.length ? listed : (await getMyPenempatan().catch(orNone)).filter((row) => isInScope(row, scope))
}

/**
 * Only a scope that names a supervisor has the fallback. For any other an empty list stays empty,
 * and a failed read reaches the caller as an error.
 */
export function fetchAttendancePlacements(scope: PlacementScope) {
  const all = getPenempatan(scope)
  return scope.pembimbing_id ? orOwn(scope, all) : all
}

/**
 * Takes the fallback whatever the scope, so a failed list leads to the own interns here even when
 * no supervisor is named.
 */
export const loadKunjunganPlacements = (scope: PlacementScope) => orOwn(scope, getPenempatan(scope))
