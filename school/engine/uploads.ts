import { Refusal, type Upload } from './action.ts'

export const MB = 1024 * 1024

/** What a file is, by its first bytes, whatever its name claims. */
function kindOf({ bytes }: Upload) {
  const start = bytes.subarray(0, 12).toString('latin1')
  if (start.startsWith('%PDF-')) return 'application/pdf'
  if (start.startsWith('\xFF\xD8\xFF')) return 'image/jpeg'
  if (start.startsWith('\x89PNG')) return 'image/png'
  if (start.startsWith('GIF8')) return 'image/gif'
  if (start.startsWith('RIFF') && start.endsWith('WEBP')) return 'image/webp'
  return undefined
}

function checkSize(file: Upload | undefined, limit: number) {
  if (!file?.bytes.length) throw new Refusal(422, 'Berkas wajib dipilih.')
  if (file.bytes.length > limit) throw new Refusal(413, `Ukuran berkas maksimal ${limit / MB} MB.`)
  return file
}

const [ZIP, COMPOUND] = ['PK\x03\x04', '\xD0\xCF\x11\xE0']
const OPEN_XML = 'application/vnd.openxmlformats-officedocument'

/** Office files share their first bytes: the name says which of them it is. */
const officeFiles = [
  ['docx', ZIP, `${OPEN_XML}.wordprocessingml.document`],
  ['xlsx', ZIP, `${OPEN_XML}.spreadsheetml.sheet`],
  ['pptx', ZIP, `${OPEN_XML}.presentationml.presentation`],
  ['doc', COMPOUND, 'application/msword'],
  ['xls', COMPOUND, 'application/vnd.ms-excel'],
  ['ppt', COMPOUND, 'application/vnd.ms-powerpoint'],
] as const

/** As `checkFile`, for stores that also take Word, Excel and PowerPoint files. */
export function checkOfficeFile(sent: Upload | undefined, limit = 10 * MB) {
  const file = checkSize(sent, limit)
  const start = file.bytes.subarray(0, 4).toString('latin1')
  const office = officeFiles.find(([ending, mark]) => start === mark && file.name.toLowerCase().endsWith(`.${ending}`))
  const type = office?.[2] ?? kindOf(file)
  if (!type) throw new Refusal(415, 'Format berkas tidak didukung. Gunakan PDF, gambar, Word, Excel, atau PowerPoint.')
  return { ...file, type, ending: office?.[0] ?? type.split('/')[1] }
}

/** Takes pictures and PDFs, and tells what the file is. */
export function checkFile(sent: Upload | undefined, limit = 10 * MB) {
  const file = checkSize(sent, limit)
  const type = kindOf(file)
  if (!type) throw new Refusal(415, 'Format berkas tidak didukung. Gunakan PDF, JPG, PNG, atau WEBP.')
  return { ...file, type }
}
