/*
 * Keeps uploaded files as base64 records in the shared store and serves them back inline. `store`
 * and `load` meet in the name: the one makes it from a random id and an ending, the other looks it
 * up by the last part of the path. A drawing of the seed goes before a stored upload. Uploading
 * needs a sign-in, reading by address does not.
 */
import { anybody, signedIn } from '../engine/access.ts'
import { found, Refusal, text, type Call, type Family } from '../engine/action.ts'
import { checkFile, MB } from '../engine/uploads.ts'
import { pictureAt } from '../seed/pictures.ts'

/** Logos and photos for everybody: pages show them without a sign-in. Papers belong to `documents.ts`. */
export function store({ shared, records, files }: Pick<Call, 'shared' | 'records' | 'files'>) {
  const file = checkFile(files.file, files.file?.type.startsWith('image/') ? 5 * MB : 10 * MB)
  // The ending comes from the type: `image/png` gives a name that ends in `.png`. `load` needs the
  // whole name, ending included.
  const id = `${crypto.randomUUID()}.${file.type.split('/')[1]}`
  shared.put('upload', { id, school: records.school, type: file.type, content: file.bytes.toString('base64') })
  const url = `/kelvora-storage/uploads/${id}`
  return { data: { url, path: url, file_name: file.name, mime_type: file.type, size: file.bytes.length } }
}

/** Keeps a photo that came as text, as cameras send it, and answers where it lies. */
export function keepPhoto(call: Call, photo: unknown) {
  // Text that is no image data, such as the address of a photo kept earlier, goes back as it is,
  // and empty text becomes null.
  const [, content] = text(photo).match(/^data:image\/\w+;base64,(.+)$/) ?? []
  if (!content) return text(photo) || null
  // The bare `image/` is enough for `store` to choose the limit of 5 MB.
  const file = { name: 'foto', type: 'image/', bytes: Buffer.from(content, 'base64') }
  return store({ ...call, files: { file } }).data.url
}

function load({ shared }: Pick<Call, 'shared'>, path: string) {
  const name = path.split('/').at(-1)!
  const drawing = pictureAt(path.replace(/^storage\//, ''))
  if (drawing) return { file: { name, type: 'image/png', bytes: drawing, inline: true } }
  const { type, content } = found(shared.get('upload', name))
  return { file: { name, type: text(type), bytes: Buffer.from(text(content), 'base64'), inline: true } }
}

export const uploads: Family = {
  actions: [
    { method: 'post', path: 'upload', who: signedIn, run: store },
    { method: 'post', path: 'upload/file', who: signedIn, run: store },
    { method: 'get', path: 'uploads/:path{.+}', who: anybody, run: (call) => load(call, text(call.params.path)) },
    {
      method: 'get',
      path: '/kelvora-storage/:path{.+}',
      who: anybody,
      run: (call) => load(call, text(call.params.path)),
    },
    {
      // Printouts fetch their logos here. Only our own: no request makes the school visit foreign addresses.
      method: 'get',
      path: 'cooperative/settings/logo-proxy',
      who: signedIn,
      run: (call) => {
        // Only the path counts, whatever host stands before it: `/api/uploads/a.png?v=2` gives
        // `a.png`.
        const [, path] = text(call.query.url).match(/\/(?:kelvora-storage|api\/uploads)\/([^?#]+)/) ?? []
        if (!path) throw new Refusal(422, 'Gambar ini tidak tersimpan di sekolah.')
        // Decoded after the match, so an encoded `?` or `#` in a name does not cut it short.
        return load(call, decodeURIComponent(path))
      },
    },
  ],
}
