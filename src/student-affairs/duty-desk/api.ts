/*
 * Holds the duty desk's requests: listing, creating, marking as returned and deleting permits.
 * What comes back from listing and creating passes through cleanPermit, so callers find the
 * student and his class under SiswaAkademik whichever shape the server sent.
 */
import { getList } from '@/core/lists'
import { quietly } from '@/core/records'
import { apiRequest, withRecord } from '@/core/request'

import type { ExitPermit, PermitStatus, PermitStudent, PermitType, PersonaMode } from './rules'

const path = '/kesiswaan/piket'
/**
 * Encoding keeps a character such as '/' in an id from changing the path.
 */
const one = (id: string) => `${path}/${encodeURIComponent(id)}`
const elevated = { elevated_context: 'true', context: 'elevated' }

type Kelas = { nama_kelas?: string | null } | null
type Student = (Partial<PermitStudent> & { Kelas?: Kelas }) | null

/** Older permits have the student and his class in other places. */
type RawPermit = Omit<ExitPermit, 'SiswaAkademik'> & {
  SiswaAkademik?: { siswa?: Student; kelas?: Kelas } | null
  Siswa?: Student
  siswa?: Student
  kelas?: Kelas
  nama_siswa?: string | null
}

/**
 * The older fields are taken out by name here, so the rest that is spread into the result no
 * longer carries them.
 */
function cleanPermit({ SiswaAkademik, Siswa, siswa, kelas, nama_siswa, ...permit }: RawPermit): ExitPermit {
  const enrolled = SiswaAkademik?.siswa
  // Names are joined with || so that empty text also falls through to the next source; with none
  // left the student is called 'Siswa' and the class is empty. The spread comes first, or it would
  // overwrite the chosen name.
  return {
    ...permit,
    status: permit.status.toUpperCase() as PermitStatus,
    SiswaAkademik: {
      siswa: {
        ...(enrolled ?? Siswa ?? siswa),
        nama_siswa: enrolled?.nama_siswa || Siswa?.nama_siswa || siswa?.nama_siswa || nama_siswa || 'Siswa',
        nis: enrolled?.nis || Siswa?.nis,
      },
      kelas: { nama_kelas: SiswaAkademik?.kelas?.nama_kelas || Siswa?.Kelas?.nama_kelas || kelas?.nama_kelas || '' },
    },
  }
}

/** Without a date the server answers for today. */
export type PermitDates = { date?: string; startDate?: string; endDate?: string }

export type NewPermit = {
  siswa_id: string
  siswa_akademik_id?: string
  tipe_izin: PermitType
  alasan: string
  /** A department's permit waits until the main desk issues it. */
  pos_piket?: PersonaMode
  nama_jurusan?: string
}

export const piketApi = {
  getDailyPermits: (dates: PermitDates = {}) =>
    getList(path, { ...quietly, params: { ...dates, ...elevated }, clean: cleanPermit }),
  /** The saved permit, for its slip. */
  createPermit: async (data: NewPermit) =>
    cleanPermit(withRecord(await apiRequest<RawPermit>('post', path, { data, params: elevated })).data),
  // Unlike createPermit, this and deletePermit return the response as it came, without cleaning.
  markReturned: (id: string) => apiRequest('patch', `${one(id)}/kembali`, { data: {}, params: elevated }),
  deletePermit: (id: string) => apiRequest('delete', one(id), { params: elevated }),
}
