import { getList } from '@/core/lists'
import { quietly } from '@/core/records'
import { apiRequest } from '@/core/request'

import type { ExitPermit, PermitStatus, PermitStudent, PermitType, PersonaMode } from './rules'

const path = '/kesiswaan/piket'
const one = (id: string) => `${path}/${encodeURIComponent(id)}`
const elevated = { elevated_context: 'true', context: 'elevated' }

type Kelas = { nama_kelas?: string | null } | null
type Student = (Partial<PermitStudent> & { Kelas?: Kelas }) | null

/** Older servers name the student and his class in other places. */
type RawPermit = Partial<Omit<ExitPermit, 'SiswaAkademik'>> & {
  id: string
  SiswaAkademik?: { siswa?: Student; kelas?: Kelas } | null
  Siswa?: Student
  siswa?: Student
  kelas?: Kelas
  nama_siswa?: string | null
}

function cleanPermit({ SiswaAkademik, Siswa, siswa, kelas, nama_siswa, ...permit }: RawPermit): ExitPermit {
  const enrolled = SiswaAkademik?.siswa
  return {
    ...permit,
    siswa_akademik_id: permit.siswa_akademik_id ?? '',
    tipe_izin: permit.tipe_izin ?? 'IZIN_KELUAR',
    alasan: permit.alasan ?? '',
    status: (permit.status ?? '').toUpperCase() as PermitStatus,
    jam_keluar: permit.jam_keluar ?? '',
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
  siswa_akademik_id?: string
  siswa_id?: string
  tipe_izin: PermitType
  alasan: string
  /** A department's permit waits until the main desk issues it. */
  pos_piket?: PersonaMode
  nama_jurusan?: string
}

export const isSameStudent =
  ({ siswa_id, siswa_akademik_id }: NewPermit) =>
  (permit: ExitPermit) =>
    (!!siswa_id && permit.SiswaAkademik.siswa.id === siswa_id) ||
    (!!siswa_akademik_id && permit.siswa_akademik_id === siswa_akademik_id)

async function latestOf(asked: NewPermit) {
  return (await piketApi.getDailyPermits())
    .filter(isSameStudent(asked))
    .filter(({ alasan }) => alasan === asked.alasan)
    .sort((a, b) => Date.parse(a.jam_keluar) - Date.parse(b.jam_keluar))
    .at(-1)
}

export const piketApi = {
  getDailyPermits: (dates: PermitDates = {}) =>
    getList(path, { ...quietly, params: { ...dates, ...elevated }, clean: cleanPermit }),
  /** The saved permit, for its slip. Some servers do not answer with it: then it is the student's latest of today. */
  createPermit: async (data: NewPermit) => {
    const answer = await apiRequest<Partial<RawPermit> | null>('post', path, { data, params: elevated })
    const status: PermitStatus = data.pos_piket === 'JURUSAN' ? 'RUJUKAN_JURUSAN' : 'DISETUJUI'
    const asked = { id: '', jam_keluar: new Date().toISOString(), status, ...data, ...answer.data }
    // It is the slip's code.
    const saved = asked.id ? undefined : await latestOf(data).catch(() => undefined)
    return saved ?? cleanPermit(asked)
  },
  markReturned: (id: string) => apiRequest('patch', `${one(id)}/kembali`, { data: {}, params: elevated }),
  deletePermit: (id: string) => apiRequest('delete', one(id), { params: elevated }),
}
