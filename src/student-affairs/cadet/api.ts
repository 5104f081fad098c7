import { extractListFromResponse, getList } from '@/core/lists'
import { chosen } from '@/core/records'
import { apiRequest } from '@/core/request'

import { type KepanitiaanAssignment, type KepanitiaanRole } from './committee'
import { type KetarunaanMailMergeRecord } from './papers'
import {
  DEFAULT_SKEMA,
  type GradeItem,
  type KetarunaanNilaiRow,
  type KetarunaanSkema,
  type Recommendation,
} from './scores'

const path = '/kesiswaan/program-ketarunaan'

export const getKetarunaanKepanitiaan = () =>
  getList<KepanitiaanAssignment>(`${path}/kepanitiaan`, { place: 'assignments' })

export type Assigning = { guru_id: string; role_type: KepanitiaanRole; custom_title?: string; is_leader: boolean }

export const assignKetarunaanKepanitiaan = (data: Assigning) =>
  apiRequest<{ message?: string } | null>('post', `${path}/kepanitiaan/assign`, { repeatable: true, data })

export const deleteKetarunaanKepanitiaan = (id: string) =>
  apiRequest('delete', `${path}/kepanitiaan/${encodeURIComponent(id)}`)

export const saveKetarunaanSkema = (data: KetarunaanSkema) =>
  apiRequest('post', `${path}/skema`, { repeatable: true, data })

export type ClassPeriod = Record<'kelas_id' | 'tahun_pelajaran_id' | 'semester_id', string>
type Correction = { is_archive_correction?: true; correction_reason?: string }

const byName = (a: KetarunaanNilaiRow, b: KetarunaanNilaiRow) => a.nama_siswa.localeCompare(b.nama_siswa, 'id')

/**
 * Some servers answer with the rows alone, and in any order: scores are pasted from lists in that of the names. A weight of
 * 0 is a weight.
 */
export async function getKetarunaanNilai(params: ClassPeriod) {
  const answer = await apiRequest<{ skema?: object | null } | null>('get', `${path}/nilai`, { params })
  const given = Object.entries(answer.data?.skema ?? {}).filter(
    ([name, value]) => name in DEFAULT_SKEMA && value !== null,
  )
  const skema: KetarunaanSkema = { ...DEFAULT_SKEMA, ...Object.fromEntries(given) }
  return { rows: extractListFromResponse<KetarunaanNilaiRow>(answer, 'rows').toSorted(byName), skema }
}

export const saveKetarunaanNilaiBulk = (data: ClassPeriod & Correction & { items: GradeItem[] }) =>
  apiRequest('post', `${path}/nilai/bulk`, { repeatable: true, data })

export const lockKetarunaanNilai = (data: ClassPeriod & Correction) =>
  apiRequest('post', `${path}/nilai/lock`, { repeatable: true, data })

export const unlockKetarunaanNilai = (data: ClassPeriod) =>
  apiRequest('post', `${path}/nilai/unlock`, { repeatable: true, data })

/** The answer's `data`, or the whole answer where it has none. */
async function read<Answer>(name: string, params: Partial<ClassPeriod>) {
  const answer = await apiRequest<Partial<Answer> | null>('get', `${path}/${name}`, { params: chosen(params) })
  return answer.data ?? (answer as unknown as Partial<Answer>)
}

export async function getKetarunaanPresensiSync(params: ClassPeriod) {
  type Answer = { rekap: Record<string, Recommendation>; totalSesiTerlaksana: number }
  const { rekap, totalSesiTerlaksana } = await read<Answer>('presensi-sync', params)
  return { rekap: rekap ?? {}, totalSesiTerlaksana: totalSesiTerlaksana ?? 0 }
}

export async function exportKetarunaanNilai(params: Partial<ClassPeriod>) {
  type Answer = { students: KetarunaanMailMergeRecord[]; classes: { nama: string }[] }
  const { students, classes } = await read<Answer>('nilai/export', params)
  return { students: students ?? [], classes: classes ?? [] }
}
