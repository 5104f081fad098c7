/*
 * Requests for two parallel resources, club members and club coaches, which share one address
 * scheme: a club id or `ALL` for lists and additions, `/member/` and the record's own id for
 * removals. Reads return lists; writes return nothing, so callers have to read again to see the
 * result.
 */
import { getList } from '@/core/lists'
import { chosen } from '@/core/records'
import { apiRequest } from '@/core/request'

import type { AnggotaEskul, EskulSiswaChoice, PembinaEskul } from './rules'

const members = '/attendance/anggota-kegiatan-eskul'
const coaches = '/attendance/pembina-kegiatan-eskul'

/** Without a club, all of them are meant. */
const ofClub = (path: string, clubId?: string) => `${path}/${encodeURIComponent(clubId || 'ALL')}`
/**
 * Encoding keeps an id within one path segment: `../x` becomes `..%2Fx` and cannot climb to
 * another address.
 */
const entry = (path: string, id: string) => `${path}/member/${encodeURIComponent(id)}`

/**
 * An empty string counts as no club too, so the default `''` of the members query reads `ALL`.
 */
export const getAnggotaKegiatanEskul = (clubId?: string) => getList<AnggotaEskul>(ofClub(members, clubId))

export const searchEskulSiswaPicker = (search = '', kelas_id = '') =>
  getList<EskulSiswaChoice>(`${members}/siswa-picker`, { params: chosen({ search, kelas_id }) })

/**
 * Takes enrolment ids, as the picker returns them in `id`, not `siswa_id`. `clubId` must not be
 * empty, since ofClub would turn it into `ALL`.
 */
export async function addAnggotaKegiatanEskul(clubId: string, siswa_akademik_ids: string[]) {
  await apiRequest('post', `${ofClub(members, clubId)}/add`, { repeatable: true, data: { siswa_akademik_ids } })
}

export async function removeAnggotaKegiatanEskul(membershipId: string) {
  await apiRequest('delete', entry(members, membershipId))
}

export const getPembinaKegiatanEskul = (clubId?: string) => getList<PembinaEskul>(ofClub(coaches, clubId))

export const getPembinaGuruPicker = () => getList<{ id: string; nama_guru: string }>(`${coaches}/guru-picker`)

export async function addPembinaKegiatanEskul(clubId: string, guru_ids: string[]) {
  await apiRequest('post', `${ofClub(coaches, clubId)}/add`, { event: true, data: { guru_ids } })
}

export async function removePembinaKegiatanEskul(assignmentId: string) {
  await apiRequest('delete', entry(coaches, assignmentId))
}
