// What a paste or a drop brings. Its HTML is read by an inert parser, so that none of it runs.
import { readTextFile } from '@/core/files'
import { toastWarning } from '@/core/toasts'

export const isImage = ({ type }: { type: string }) => type.startsWith('image/')

const parseHtml = (html: string) => new DOMParser().parseFromString(html, 'text/html')

/** Spreadsheets, and some word processors, copy a picture of a text along with it. */
export function isText(clipboard: DataTransfer) {
  const html = clipboard.getData('text/html')
  return !!clipboard.getData('text/plain').trim() && !!html && !/<img/i.test(html)
}

/** Pasted as plain text, 2³ is 23. */
export function warnOfPowers(clipboard: DataTransfer) {
  const { body } = parseHtml(clipboard.getData('text/html'))
  if (body.querySelector('sup, sub, [style*="vertical-align:su"]')) {
    toastWarning('Pangkat dan indeks tertempel sebagai huruf biasa. Periksa teksnya.')
  }
}

/** A browser empties the transfer once its event is over: all is taken before the first wait. */
export async function readDroppedContent({ dataTransfer }: { dataTransfer: DataTransfer }) {
  const files = [...dataTransfer.files]
  const textFile = files.find(({ name, type }) => /\.(txt|md)$/i.test(name) || type.startsWith('text/'))
  const text =
    dataTransfer.getData('text/plain') ||
    parseHtml(dataTransfer.getData('text/html')).body.textContent ||
    (textFile && (await readTextFile(textFile).catch(() => '')))
  return { text: text?.trim() ?? '', imageFile: files.find(isImage), textFile }
}

async function fileAt(source: string, n: number) {
  try {
    const [, type, encoded] = /^data:(image\/[^;]+);base64,(.*)$/s.exec(source) ?? []
    const blob = encoded
      ? new Blob([Uint8Array.from(atob(encoded), (letter) => letter.charCodeAt(0))], { type })
      : /^(https?|blob):/.test(source) && (await (await fetch(source, { credentials: 'omit' })).blob())
    return blob && isImage(blob) ? [new File([blob], `paste-opt-${n + 1}.png`, { type: blob.type })] : []
  } catch {
    return []
  }
}

export async function collectPastedImages(clipboard: DataTransfer) {
  const given = [...clipboard.files].filter(isImage)
  const files = given.length ? given : [...clipboard.items].filter(isImage).flatMap((item) => item.getAsFile() ?? [])
  const sources = [...parseHtml(clipboard.getData('text/html')).images].map((image) => image.getAttribute('src') ?? '')
  const found = sources.length > 1 ? (await Promise.all(sources.map(fileAt))).flat() : []
  if (found.length > 1) return { files: found, wordLocalMultiImageDetected: false }
  return { files, wordLocalMultiImageDetected: sources.filter((source) => source.startsWith('file://')).length > 1 }
}
