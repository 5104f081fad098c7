/*
 * Builds the addresses for a person's documents and decides from a file's bytes whether it is
 * accepted. An upload passes `ownerOf`, then `checkFile`, and is then stored twice under one id:
 * its description in the owner's own kind, its content as base64 in `berkas`. Download and delete
 * look the description up through `one` and use its id to reach the content, so both records have
 * to share that id.
 */
import { forbidden, found, Refusal, text, type Action, type Call, type Upload } from './action.ts'

const MB = 1024 * 1024

/** What a file is, by its first bytes, whatever its name claims. */
export function kindOf({ bytes }: Upload) {
  // `latin1` turns each byte into one character, so `\xFF` can be compared as written; decoding as
  // UTF-8 would replace such bytes.
  const start = bytes.subarray(0, 12).toString('latin1')
  if (start.startsWith('%PDF-')) return 'application/pdf'
  if (start.startsWith('\xFF\xD8\xFF')) return 'image/jpeg'
  if (start.startsWith('\x89PNG')) return 'image/png'
  if (start.startsWith('GIF8')) return 'image/gif'
  // A WEBP file has `RIFF` at bytes 0 to 3, a size at 4 to 7 and `WEBP` at 8 to 11, so `endsWith`
  // depends on the cut at exactly 12 bytes.
  if (start.startsWith('RIFF') && start.endsWith('WEBP')) return 'image/webp'
  return undefined
}

export function checkFile(file: Upload | undefined, limit = 10 * MB) {
  if (!file?.bytes.length) throw new Refusal(422, 'Berkas wajib dipilih.')
  // A file of exactly `limit` bytes passes; with `5 * MB` the message says 5 MB.
  if (file.bytes.length > limit) throw new Refusal(413, `Ukuran berkas maksimal ${limit / MB} MB.`)
  const type = kindOf(file)
  if (!type) throw new Refusal(415, 'Format berkas tidak didukung. Gunakan PDF, JPG, PNG, atau WEBP.')
  return { ...file, type }
}

/** The documents of pupils or of staff. Everybody keeps his own; others' need the right to their records. */
export function documentsOf(owner: 'siswa' | 'guru', right: string): Action[] {
  const path = `academic/${owner}/:id/documents`
  const kind = `${owner}-dokumen`

  function ownerOf({ records, id, user, can }: Call, change: string) {
    const person = found(records.get(`academic/${owner}`, id))
    if (person.user_id !== user.id && !can(right, `${right}.manage`, `${right}.${change}`)) throw forbidden()
    return person
  }
  const one = (call: Call) => {
    const doc = found(call.records.get(kind, call.params.doc))
    // A document of somebody else is handled like a missing one, so an id from one person's list
    // opens nothing under another person's address.
    return found(doc[`${owner}_id`] === call.id ? doc : undefined)
  }

  return [
    {
      method: 'get',
      path,
      run: (call) => ({ data: call.records.find(kind, { [`${owner}_id`]: ownerOf(call, 'view.list').id }) }),
    },
    {
      method: 'post',
      path,
      run: (call) => {
        const person = ownerOf(call, 'update')
        const kategori = text(call.body.kategori) || 'LAINNYA'
        const file = checkFile(call.files.file, kategori === 'FOTO' ? 5 * MB : 10 * MB)
        const id = crypto.randomUUID()
        const doc = {
          id,
          judul: text(call.body.judul) || file.name,
          kategori,
          [`${owner}_id`]: person.id,
          file_original_name: file.name,
          mime_type: file.type,
          size_bytes: file.bytes.length,
          created_at: new Date().toISOString(),
        }
        call.records.put(kind, doc)
        call.records.put('berkas', { id, content: file.bytes.toString('base64') })
        if (kategori === 'FOTO') {
          const foto = `/academic/${owner}/${person.id}/documents/${id}/download`
          // The person's record points at the newest photo; earlier ones stay as documents.
          call.records.put(`academic/${owner}`, { ...person, foto })
          call.announce(`${owner}_update`, { id: person.id })
        }
        return { data: doc, message: 'Berkas berhasil diunggah.' }
      },
    },
    {
      method: 'get',
      path: `${path}/:doc/download`,
      run: (call) => {
        // Looked up before any right is checked, because the category decides whether `ownerOf` is
        // asked.
        const { id, file_original_name, mime_type, kategori } = one(call)
        // Faces are shown beside names all over the school.
        if (kategori !== 'FOTO') ownerOf(call, 'view.list')
        const { content } = found(call.records.get('berkas', id))
        const bytes = Buffer.from(text(content), 'base64')
        return { file: { name: text(file_original_name), type: text(mime_type), bytes, inline: true } }
      },
    },
    {
      method: 'delete',
      path: `${path}/:doc`,
      run: (call) => {
        ownerOf(call, 'update')
        const { id } = one(call)
        call.records.remove(kind, id)
        call.records.remove('berkas', id)
        return { data: null, message: 'Berkas berhasil dihapus.' }
      },
    },
    {
      method: 'post',
      path: `${path}/:doc/rescan-request`,
      needs: right,
      run: (call) => {
        one(call)
        return { data: null, message: 'Permintaan pindai ulang dikirim.' }
      },
    },
  ]
}
