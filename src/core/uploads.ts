import { noteUpload } from './attempts'
import { apiRequest } from './request'

type Answer = { data?: { url?: string } | string | null; url?: string }

const stored = new WeakMap<File, Promise<string>>()

/**
 * Stores a picture or letter that belongs to no record yet, and tells where it lies: nowhere, if the server does not say.
 * A form that is sent once more names the same place, or its record would seem another one.
 */
export function uploadLooseFile(file: File) {
  const storing = stored.get(file) ?? storeFile(file, '/upload')
  stored.set(file, storing)
  const forget = (place?: string) => !place && stored.delete(file)
  storing.then(forget, () => forget())
  return storing
}

/** Stores a file at one of the server's addresses, and tells where it lies: nowhere, if the server does not say. */
export async function storeFile(file: File, path: '/upload' | '/upload/file') {
  const data = new FormData()
  data.append('file', file)
  const answer: Answer = await apiRequest('post', path, { data, bare: true })
  // Servers name the address in three places.
  const place = typeof answer.data === 'string' ? answer.url || answer.data : answer.data?.url || answer.url
  return place ? noteUpload(place, file) : ''
}
