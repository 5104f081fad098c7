/*
 * Sends the cadet programme's requests: its committee, its scheme, and the grades of one class in
 * one semester. They pass through `ask`, which puts the common path in front, except for the
 * committee list, which `getList` fetches. `read` goes one step further and returns only the data
 * of an answer, while the grades are sorted and their scheme completed before a caller sees them.
 */
import type { Method, RequestOptions } from '@/core/client'
import { extractListFromResponse, getList } from '@/core/lists'
import { naturalCompare } from '@/core/order'
import { chosen, present } from '@/core/records'
import { apiRequest, withRecord } from '@/core/request'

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

/** These addresses may answer without an envelope. */
const ask = <Answer>(method: Method, name: string, options: RequestOptions = {}) =>
  apiRequest<Answer>(method, `${path}/${name}`, { ...options, bare: true })

export const getKetarunaanKepanitiaan = () =>
  getList<KepanitiaanAssignment>(`${path}/kepanitiaan`, { place: 'assignments' })

export type Assigning = { guru_id: string; role_type: KepanitiaanRole; custom_title?: string; is_leader: boolean }

export const assignKetarunaanKepanitiaan = (data: Assigning) =>
  ask<{ message?: string } | null>('post', 'kepanitiaan/assign', { repeatable: true, data })

/**
 * The id is encoded so that a slash or question mark in it cannot change the address.
 */
export const deleteKetarunaanKepanitiaan = (id: string) => ask('delete', `kepanitiaan/${encodeURIComponent(id)}`)

export const saveKetarunaanSkema = (data: KetarunaanSkema) => ask('post', 'skema', { repeatable: true, data })

export type ClassPeriod = Record<'kelas_id' | 'tahun_pelajaran_id' | 'semester_id', string>
/**
 * Accompanies a change to grades that are already locked. An ordinary save may leave both fields
 * out.
 */
type Correction = { is_archive_correction?: true; correction_reason?: string }

const byName = (a: KetarunaanNilaiRow, b: KetarunaanNilaiRow) => naturalCompare(a.nama_siswa, b.nama_siswa)

/** In the order of the names, as are the lists that scores are pasted from. */
export async function getKetarunaanNilai(params: ClassPeriod) {
  const answer = await ask<{ skema?: Partial<KetarunaanSkema> | null } | null>('get', 'nilai', { params })
  // The stored fields are spread over the defaults, so a missing or partial scheme still comes out
  // whole. An answer with only `bobot_pbb` takes the other weights and the mode from
  // `DEFAULT_SKEMA`.
  const skema: KetarunaanSkema = { ...DEFAULT_SKEMA, ...present(answer.data?.skema) }
  return { rows: extractListFromResponse<KetarunaanNilaiRow>(answer, 'rows').toSorted(byName), skema }
}

export const saveKetarunaanNilaiBulk = (data: ClassPeriod & Correction & { items: GradeItem[] }) =>
  ask('post', 'nilai/bulk', { repeatable: true, data })

export const lockKetarunaanNilai = (data: ClassPeriod & Correction) =>
  ask('post', 'nilai/lock', { repeatable: true, data })

export const unlockKetarunaanNilai = (data: ClassPeriod) => ask('post', 'nilai/unlock', { repeatable: true, data })

/**
 * An export may name no class, so the period can be partial here and goes through `chosen` first.
 */
const read = async <Answer>(name: string, params: Partial<ClassPeriod>) =>
  withRecord(await ask<Answer>('get', name, { params: chosen(params) })).data

export const getKetarunaanPresensiSync = (params: ClassPeriod) =>
  read<{ rekap: Record<string, Recommendation>; totalSesiTerlaksana?: number }>('presensi-sync', params)

export const exportKetarunaanNilai = (params: Partial<ClassPeriod>) =>
  read<{ students: KetarunaanMailMergeRecord[]; classes: { nama: string }[] }>('nilai/export', params)
