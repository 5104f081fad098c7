/*
 * Reads and writes plans on the server, uploads guide images and looks up places by name. Plans
 * pass through `cleanPlan` on their way in, so callers get defaults filled in and boxes that can
 * be drawn. Failed plan requests reject, and are left to the caller.
 */
import { geocodingAddress } from '@/core/installation'
import { extractListFromResponse } from '@/core/lists'
import type { Raw } from '@/core/records'
import { apiRequest, Failure } from '@/core/request'
import { uploadLooseFile } from '@/core/uploads'

import { cleanPlan, isValidLatLng, type DenahPlan } from './rules'

/** Exam committees, proctors and students reach the same plans on the exams' path. */
const onEitherPath = <Answer>(ask: (path: string) => Promise<Answer>) =>
  ask('/sarpras/denah').catch((error: unknown) => {
    // Only a 403 leads to the second path; other failures, and those of the second path itself,
    // reach the caller.
    if (error instanceof Failure && error.status === 403) return ask('/cbt/denah')
    throw error
  })

export async function fetchDenahList(params?: Record<string, string | number>) {
  const { data } = await onEitherPath((path) => apiRequest('get', path, { params }))
  return extractListFromResponse<Raw<DenahPlan>>(data ?? null).map(cleanPlan)
}

export type NewPlan = Pick<DenahPlan, 'nama_denah' | 'tipe' | 'lantai' | 'elements'> & Partial<DenahPlan>

export const createDenah = async (data: NewPlan) =>
  cleanPlan((await onEitherPath((path) => apiRequest<Raw<DenahPlan>>('post', path, { data }))).data)

export async function updateDenah(id: string, data: Pick<DenahPlan, 'elements'>) {
  // Encoding keeps the id a single path segment: "a/b" becomes "a%2Fb".
  const answer = await onEitherPath((path) =>
    apiRequest<Raw<DenahPlan>>('put', `${path}/${encodeURIComponent(id)}`, { data }),
  )
  return cleanPlan(answer.data)
}

export async function uploadDenahImage(file: File) {
  const url = await uploadLooseFile(file)
  // An upload without an address counts as failed, so callers never receive an empty one.
  if (!url) throw new Failure('Gagal mendapatkan URL gambar hasil upload')
  return url
}

/** Asks the public geocoding service, which is told nothing of the session. */
export async function searchPlaces(text: string) {
  const query = new URLSearchParams({ format: 'json', q: text, limit: '5', countrycodes: 'id' })
  // After 20 seconds the signal aborts the request, which rejects with the browser's own error,
  // not a `Failure`.
  const answer = await fetch(`${geocodingAddress}/search?${query}`, {
    headers: { 'Accept-Language': 'id' },
    signal: AbortSignal.timeout(20_000),
  })
  if (!answer.ok) throw new Failure('Gagal menghubungi server pencarian peta')
  const places: { lat: string; lon: string; display_name: string }[] = await answer.json()
  // Coordinates arrive as text and must be numbers before the range check.
  return places
    .map(({ lat, lon, display_name }) => ({ lat: Number(lat), lng: Number(lon), name: display_name }))
    .filter(({ lat, lng }) => isValidLatLng(lat, lng))
    .slice(0, 5)
}
