// What a paste or a drop brings.
import { parseHtml, textIn } from './shiftedText'

export const isImage = ({ type }: { type: string }) => type.startsWith('image/')

/** Spreadsheets, and some word processors, copy a picture of a text along with it. */
export function isText(clipboard: DataTransfer) {
  const html = clipboard.getData('text/html')
  return !!clipboard.getData('text/plain').trim() && !!html && !/<img/i.test(html)
}

/** Notepad and Word often save a text in the old code page of Windows, in which a `×` is no UTF-8. */
export async function textOf(file: Blob) {
  const bytes = await file.arrayBuffer()
  const [first, second] = new Uint8Array(bytes)
  if (first === 0xff && second === 0xfe) return new TextDecoder('utf-16le').decode(bytes)
  try {
    return new TextDecoder('utf-8', { fatal: true }).decode(bytes)
  } catch {
    return new TextDecoder('windows-1252').decode(bytes)
  }
}

/** A browser empties the transfer once its event is over: all is taken before the first wait. */
export async function readDroppedContent({ dataTransfer }: { dataTransfer: DataTransfer }) {
  const files = [...dataTransfer.files]
  const textFile = files.find(({ name, type }) => /\.(txt|md)$/i.test(name) || type.startsWith('text/'))
  const text =
    textIn(dataTransfer) ||
    parseHtml(dataTransfer.getData('text/html')).body.textContent ||
    (textFile && (await textOf(textFile).catch(() => '')))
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
