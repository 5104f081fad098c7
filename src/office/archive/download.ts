import toast from 'react-hot-toast'

import { saveFile } from '@/core/files'
import { isNativeApp } from '@/core/phone'
import { errorText, Failure } from '@/core/request'

import { createDocumentSignedUrl } from './api'
import type { DocumentVersion, OfficialDocument } from './rules'

/** Hands the signed link of a document, or of one of its versions, to the browser. */
export async function downloadDocument(doc: OfficialDocument, entry?: DocumentVersion) {
  const name = (entry ?? doc).file_original_name
  try {
    const { download_url } = await createDocumentSignedUrl(doc.id, { version: entry?.version })
    if (!isNativeApp())
      return Object.assign(document.createElement('a'), { href: download_url, download: name }).click()
    // The phone app's web view follows no download link.
    const answer = await fetch(download_url)
    if (!answer.ok) throw new Failure(`Gagal mengunduh file (${answer.status})`)
    await saveFile(await answer.blob(), name)
  } catch (error) {
    toast.error(errorText(error, 'Gagal mengunduh dokumen'))
  }
}
