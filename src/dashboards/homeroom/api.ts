/*
 * Holds the homeroom desk's requests: class assignments, journal, leave requests, early warnings
 * and class officers. Reads go through the list helpers, which take the query parameters and,
 * where needed, a `clean` step for raw records; writes go straight to `apiRequest`. Nothing is
 * kept here between calls, so refreshing what is on screen after a write is left to others.
 */
import { allPages, getList, getPage } from '@/core/lists'
import { chosen, fill, quietly, type Raw } from '@/core/records'
import { apiRequest } from '@/core/request'

import {
  withClass,
  type JurnalWaliKelas,
  type NewPetugas,
  type PermohonanIzin,
  type PetugasKelas,
  type RawEwsEntry,
  type WaliKelasAssignment,
} from './rules'

const homeroom = '/kurikulum/wali-kelas'
const officers = '/attendance/petugas'
/**
 * Ids go into the path through this, so that a slash or question mark in one can't change which
 * address is called.
 */
const one = encodeURIComponent

export type AssignmentFilter = Partial<Record<'guru_id' | 'kelas_id' | 'tahun_pelajaran_id', string>> & {
  include_inactive?: boolean
}

/**
 * `include_inactive` is sent as true or not at all, since `false` is turned into undefined first.
 */
export function getWaliKelasStrukturList(page = 1, limit = 10, search = '', filters: AssignmentFilter = {}) {
  const { guru_id, kelas_id, tahun_pelajaran_id, include_inactive } = filters
  const given = chosen({ guru_id, kelas_id, tahun_pelajaran_id, include_inactive: include_inactive || undefined })
  // An empty search adds no parameter: `'' && { search }` is `''`, and spreading an empty string
  // adds nothing. The other lists here use the same form.
  return getPage<WaliKelasAssignment>(`${homeroom}/struktur`, {
    ...quietly,
    params: { page, limit, ...(search && { search }), ...given },
    clean: withClass,
  })
}

export const assignWaliKelasStruktur = (data: { guru_id: string; kelas_id: string; tahun_pelajaran_id?: string }) =>
  apiRequest('post', `${homeroom}/struktur/assign`, { event: true, data })

export const copyWaliKelasFromPreviousYear = (
  data: Record<'source_tahun_pelajaran_id' | 'target_tahun_pelajaran_id', string>,
) => apiRequest('post', `${homeroom}/struktur/copy-previous`, { data })

export const nonaktifWaliKelasStruktur = (id: string) => apiRequest('put', `${homeroom}/struktur/${one(id)}/nonaktif`)

export const deleteWaliKelasStruktur = (id: string) => apiRequest('delete', `${homeroom}/struktur/${one(id)}`)

/**
 * Blank text for a journal entry's fields, handed to `fill` with the raw record. The id isn't
 * among them, as no blank could replace it.
 */
const blankEntry = { kelas_id: '', tanggal: '', kategori: '', judul: '', catatan: '', tindak_lanjut: '' }

export const getJurnalWaliKelasList = (page = 1, limit = 20, search = '', kelas_id = '') =>
  getPage(`${homeroom}/jurnal`, {
    params: { page, limit, ...(search && { search }), ...chosen({ kelas_id }) },
    // The type argument is spelled out so that the result is a full `JurnalWaliKelas`, though the
    // raw record may lack fields.
    clean: (raw: Raw<JurnalWaliKelas>) => fill<JurnalWaliKelas>(raw, blankEntry),
  })

export const createJurnalWaliKelas = (data: Omit<JurnalWaliKelas, 'id'>) =>
  apiRequest('post', `${homeroom}/jurnal`, { data })

export const deleteJurnalWaliKelas = (id: string) => apiRequest('delete', `${homeroom}/jurnal/${one(id)}`)

/**
 * Sends a limit but no page number, so a caller who expects more than 100 requests has to raise
 * the limit.
 */
export const getPermohonanIzinList = (status = '', kelas_id = '', search = '', limit = 100) =>
  getList<PermohonanIzin>(`${homeroom}/permohonan-izin`, {
    params: { limit, ...chosen({ status, kelas_id }), ...(search && { search }) },
  })

/**
 * A rejection can't be written without its reason, while an approval has no field for one.
 */
export type LeaveDecision = { status: 'DISETUJUI' } | { status: 'DITOLAK'; catatan_penolakan: string }

export const updatePermohonanIzinStatus = (id: string, data: LeaveDecision) =>
  apiRequest('patch', `${homeroom}/permohonan-izin/${one(id)}/status`, { data })

export const getEwsPerKelasList = (kelas_id = '', limit = 100) =>
  getList<RawEwsEntry>(`${homeroom}/ews`, { params: { limit, ...chosen({ kelas_id }) } })

/**
 * `getPetugasOf` walks through these pages 100 at a time, with an empty search so that no officer
 * of the class is filtered out.
 */
export const getPetugasList = (page = 1, limit = 10, search = '', kelas_id = '') =>
  getPage<PetugasKelas>(officers, { params: { page, limit, ...(search && { search }), ...chosen({ kelas_id }) } })

/** All of a class. */
export const getPetugasOf = (kelas_id: string) =>
  allPages(({ page, limit }) => getPetugasList(page, limit, '', kelas_id), 100)

/**
 * Takes one officer, so each entry in the `create` list of `officerChanges` needs its own call.
 */
export const createPetugas = (data: NewPetugas) => apiRequest('post', officers, { data })

export const deletePetugas = (id: string) => apiRequest('delete', `${officers}/${one(id)}`)
