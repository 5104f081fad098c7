import { apiRequest } from './request'

type Answer = { data?: { url?: string } | string | null; url?: string }

/** Stores a picture or letter that belongs to no record yet, and tells where it lies: nowhere, if the server does not say. */
export async function uploadLooseFile(file: File) {
  const data = new FormData()
  data.append('file', file)
  const answer: Answer = await apiRequest('post', '/upload', { data, bare: true, timeout: 30 * 60_000 })
  // Servers name the address in three places.
  return (typeof answer.data === 'string' ? answer.url || answer.data : answer.data?.url || answer.url) ?? ''
}
