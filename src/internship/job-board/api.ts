/*
 * Maps the calls for vacancies, applications, tracer answers and teaching factory orders to HTTP
 * requests. Two small factories cover the repeated shapes, a paged read and a create, while calls
 * with an id in the path are written out. The methods do not catch errors, so a failed request
 * reaches the caller.
 */
import { getList, getPage } from '@/core/lists'
import { chosen } from '@/core/records'
import { apiRequest } from '@/core/request'
import { hubin } from '@/internship/rules'

type Params = Record<string, string | number | boolean | null | undefined>

/**
 * Takes the path first and returns the reader, so the row type is picked by the caller at each
 * use. The query parameters go through chosen before they are sent, and may be left out entirely.
 */
const page =
  (path: string) =>
  <Row>(params: Params = {}) =>
    getPage<Row>(path, { params: chosen(params) })

const create = (path: string) => (data: object) => apiRequest('post', path, { data })

export const careersApi = {
  getLowongan: page(hubin`bkk/lowongan`),
  createLowongan: create(hubin`bkk/lowongan`),
  updateLowongan: (id: string, data: object) => apiRequest('put', hubin`bkk/lowongan/${id}`, { data }),
  deleteLowongan: (id: string) => apiRequest('delete', hubin`bkk/lowongan/${id}`),
  getLamaran: page(hubin`bkk/lamaran`),
  createLamaran: create(hubin`bkk/lamaran`),
  // The status has its own path, separate from the application itself, and the note is optional.
  updateLamaranStatus: (id: string, status: string, catatan?: string) =>
    apiRequest('put', hubin`bkk/lamaran/${id}/status`, { data: { status, catatan } }),
  scheduleInterview: (id: string, data: object) => apiRequest('post', hubin`bkk/lamaran/${id}/interview`, { data }),
  // Read as a plain list, with no paging parameters, unlike the other reads of rows here.
  getLamaranTimeline: <Entry>(id: string) => getList<Entry>(hubin`bkk/lamaran/${id}/timeline`),
  deleteLamaran: (id: string) => apiRequest('delete', hubin`bkk/lamaran/${id}`),

  getTracerStudy: page(hubin`tracer`),
  submitTracerStudy: create(hubin`tracer`),
  // Unwraps the response, so callers get the statistics themselves and not the envelope around
  // them.
  getTracerStats: async <Stats>() => (await apiRequest<Stats>('get', hubin`tracer/stats`)).data,

  getTefaOrders: page(hubin`tefa`),
  createTefaOrder: create(hubin`tefa`),
  updateTefaOrder: (id: string, data: object) => apiRequest('put', hubin`tefa/${id}`, { data }),
  deleteTefaOrder: (id: string) => apiRequest('delete', hubin`tefa/${id}`),
}
