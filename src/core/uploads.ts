import { noteUpload } from './attempts'
import { apiRequest } from './request'

type Answer = { data?: { url?: string } | string | null; url?: string }

const stored = new WeakMap<File, Promise<string>>()

/**
 * Stores a picture or letter that belongs to no record yet, and gives its address, or an empty text.
 * A form that is sent once more names the same place, or its record would seem another one.
 */
export function uploadLooseFile(file: File) {
  const storing = stored.get(file) ?? storeFile(file, '/upload')
  stored.set(file, storing)
  const forget = (place?: string) => !place && stored.delete(file)
  storing.then(forget, () => forget())
  return storing
}

/** Stores a file, and gives its address, or an empty text. */
export async function storeFile(file: File, path: '/upload' | '/upload/file') {
  const form = new FormData()
  form.append('file', file)
  const answer: Answer = await apiRequest('post', path, { data: form, bare: true })
  const url = (typeof answer.data === 'string' ? answer.data : answer.data?.url) || answer.url
  return url ? noteUpload(url, file) : ''
}
