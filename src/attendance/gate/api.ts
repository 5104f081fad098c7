import { getPage } from '@/core/lists'
import { chosen, getRecord, quietly } from '@/core/records'
import { apiRequest, isRefusal } from '@/core/request'
import { findStudents } from '@/students/api'
import { isAttending } from '@/students/rules'
import { guruApi } from '@/teachers/api'
import { isAtWork } from '@/teachers/rules'

import type {
  BypassResult,
  GateStats,
  GateTap,
  GateTapResult,
  ManualInputCandidate,
  ManualMark,
  PendingGateStudent,
  SchoolDay,
} from './rules'

const gate = '/attendance/gerbang'

/** The bare request. Terminals call `tapGerbangCard`, which also notes a late arrival. */
export async function postGateTap(data: GateTap): Promise<GateTapResult> {
  const answer = await apiRequest<GateTapResult['data'] | null>('post', `${gate}/tap`, { event: true, data })
  return { ...answer, data: answer.data ?? {} }
}

/** Records somebody as present and on time, whatever the clock says. */
export const bypassGateTap = async (data: { siswa_id: string; note: string }): Promise<BypassResult> =>
  (await apiRequest<BypassResult | null>('post', `${gate}/bypass`, { event: true, data })).data ?? {}

export async function checkGerbangSchoolDay(): Promise<SchoolDay> {
  const { data } = await apiRequest<Partial<SchoolDay> | null>('get', `${gate}/hari-sekolah`, quietly)
  return { isAuditMode: !!data?.isAuditMode, isWorkingDay: data?.isWorkingDay ?? true, reason: data?.reason ?? '' }
}

/** Today's counts of one class, or of the whole school. */
export const getGerbangStats = (filter: { kelas_id?: string } = {}) =>
  getRecord<GateStats>(`${gate}/statistik`, { params: chosen(filter) })

type Named = { nama_siswa?: string; nis?: string | null }
type RawPending = Named & { id: string; kelas_id?: string; kelasId?: string; Siswa?: Named; Kelas?: { id?: string } }

const cleanPending = (raw: RawPending): PendingGateStudent => ({
  id: String(raw.id),
  nama_siswa: raw.nama_siswa || raw.Siswa?.nama_siswa || 'Siswa',
  nis: raw.nis || raw.Siswa?.nis || '-',
  kelas_id: String(raw.kelas_id ?? raw.kelasId ?? raw.Kelas?.id ?? ''),
})

/** Everybody who has not come yet: early in the morning that is several pages. */
export async function getGerbangPendingSiswa(filter: { kelas_id?: string; tanggal?: string }) {
  const limit = 200
  const students = new Map<string, PendingGateStudent>() // the list moves while its pages are read
  for (let offset = 0; ; offset += limit) {
    const { rows } = await getPage(`${gate}/belum-hadir`, {
      params: { ...chosen(filter), limit, offset },
      clean: cleanPending,
    })
    for (const row of rows) students.set(row.id, row)
    if (rows.length < limit) return [...students.values()]
  }
}

export const setGerbangManualStatus = (data: ManualMark) =>
  apiRequest('post', `${gate}/status-manual`, { repeatable: true, ...quietly, data })

/** Refused with 403 where the school keeps no attendance by lesson. */
export const checkMultiSesiAccess = () => apiRequest('get', '/attendance/sesi-absensi/akses', quietly)

type Officer = { active?: boolean; managed_kelas_ids?: string[]; managed_kelas_names?: string[] | string }

/** Whether the signed-in student keeps this class's attendance. */
export const getPetugasStatusBySiswa = (kelas_id: string) =>
  apiRequest<Officer | null>('get', '/attendance/petugas-kelas/me', { params: { kelas_id } })

/** Students first, then staff, without those who have left. Whoever may look up only one of the two gets those. */
export async function findGateCandidates(search: string): Promise<ManualInputCandidate[]> {
  const everywhere = { search, elevated_context: 'true', context: 'elevated' } as const
  const [students, staff] = await Promise.allSettled([
    findStudents(
      { ...everywhere, limit: 10, search_fields: 'nama_siswa,nisn,nis,no_rfid,id' },
      // The gate lets new students in before their first semester, too.
      ({ status }) => /^(AKTIF_PPDB)?$/i.test(status) || isAttending({ status }),
    ),
    guruApi
      .list({ ...everywhere, limit: 5, search_fields: 'nama_guru,nip,nik,no_rfid,id' })
      .then(({ rows }) => rows.filter(isAtWork)),
  ])
  const failures = [students, staff].flatMap((one) => (one.status === 'rejected' ? [one.reason as unknown] : []))
  if (failures.length === 2 || !failures.every(isRefusal)) throw failures[0]
  const rowsOf = <Row>(answer: PromiseSettledResult<Row[]>) => (answer.status === 'fulfilled' ? answer.value : [])
  return [
    ...rowsOf(students).map(({ id, nama_siswa, nisn, nis, Kelas, foto }): ManualInputCandidate => ({
      id,
      foto,
      entityType: 'SISWA',
      displayName: nama_siswa,
      displayId: nisn || nis || id,
      subLabel: Kelas?.nama_kelas || 'Siswa',
    })),
    ...rowsOf(staff).map(({ id, nama_guru, nip, nik, jenis_ptk, foto }): ManualInputCandidate => ({
      id,
      foto,
      entityType: 'GURU',
      displayName: nama_guru,
      displayId: nip || nik || id,
      subLabel: jenis_ptk || 'Guru / Pegawai',
    })),
  ]
}
