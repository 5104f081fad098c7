/*
 * Requests of the security desk for the gate log, the attendance devices and the face templates.
 * Each group has one base path, to which the calls for a single record add its id; reads go
 * through the list helpers and writes through the plain request.
 */
import { getList, getPage } from '@/core/lists'
import { chosen, type ListFilter } from '@/core/records'
import { apiRequest } from '@/core/request'

import type { AttendanceDevice, DeviceForm, FaceTemplate, GateAccessLog, GuestRecord, GuestVisit } from './rules'

/**
 * Encoding keeps an id inside its own path segment: "a/b" becomes "a%2Fb".
 */
const one = (path: string, id: string) => `${path}/${encodeURIComponent(id)}`

const log = '/attendance/gerbang/log'

/** All records since a date, the latest first. */
export const getWholeGateLog = (startDate: string) =>
  getList<GateAccessLog>(log, { params: { startDate, tipe_orang: 'SEMUA', limit: 10_000 } })

/**
 * If the answer has no data, the visit as sent is returned, so callers must be ready for a record
 * without an id.
 */
export const createGateGuestLog = async (data: GuestVisit): Promise<GuestRecord> =>
  (await apiRequest<GateAccessLog | null>('post', log, { data })).data ?? data

export const updateGateGuest = (id: string, data: GuestVisit) => apiRequest('put', one(log, id), { data })

export const deleteGateGuestLog = (id: string) => apiRequest('delete', one(log, id))

const devices = '/attendance/devices'

export const deviceApi = {
  // Called without a filter, it gives the first page of ten, unsearched.
  getDevices: ({ page = 1, limit = 10, search = '' }: ListFilter = {}) =>
    getPage<AttendanceDevice>(devices, { params: { page, limit, search } }),
  createDevice: (data: DeviceForm) => apiRequest('post', devices, { data }),
  updateDevice: (id: string, data: DeviceForm) => apiRequest('put', one(devices, id), { data }),
  deleteDevice: (id: string) => apiRequest('delete', one(devices, id)),
}

const faces = '/attendance/wajah'

export type FaceFilter = { search?: string; kelas_id?: string }

export const getFaceTemplates = (filter: FaceFilter) => getList<FaceTemplate>(faces, { params: chosen(filter) })

/** Only the face's measurements are sent, never its picture. */
export const createFaceTemplate = (data: { siswa_id: string; descriptor: number[]; source: string }) =>
  apiRequest('post', faces, { data })

export const deleteFaceTemplate = (id: string) => apiRequest('delete', one(faces, id))
