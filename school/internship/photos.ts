// Evidence photos. Their links have the form of a cloud drive's, from which the pages derive thumbnails.
import { anybody, may, staff, students } from '../engine/access.ts'
import { action, forbidden, found, text, type Call, type Family } from '../engine/action.ts'
import { is, required } from '../engine/body.ts'
import { checkFile } from '../engine/uploads.ts'
import { pictureAt } from '../seed/pictures.ts'
import { DAYS, placementManagers, PLACEMENTS } from './interns.ts'

const photoLink = (id: string, name = 'view') => `/kelvora-storage/file/d/${id}/${name}`

/** Ends like a file, so that no link checker takes it for a page of the application. */
export const sampleLink = (id: string) => photoLink(id, `${id}.png`)

const samples: Record<string, string> = { 'contoh-swafoto': 'foto/P-1.png', 'contoh-berkas': 'berkas/contoh.png' }

/** Pictures are fetched without a token: a link's random id is its key. */
function load({ shared }: Call, id: string) {
  const sample = Object.hasOwn(samples, id) && pictureAt(samples[id]!)
  if (sample) return { file: { name: `${id}.png`, type: 'image/png', bytes: sample, inline: true } }
  const { name, type, content } = found(shared.get('hubin/foto', id))
  return { file: { name, type, bytes: Buffer.from(content, 'base64'), inline: true } }
}

export const photos: Family = {
  actions: [
    {
      method: 'post',
      path: 'hubin/upload',
      who: [staff, students],
      run: ({ shared, records, files, user }) => {
        const { name, type, bytes } = checkFile(files.file)
        const id = crypto.randomUUID()
        const content = bytes.toString('base64')
        shared.put('hubin/foto', { id, school: records.school, user_id: user.id, name, type, content })
        return { data: { url: photoLink(id) } }
      },
    },
    action({
      method: 'delete',
      path: 'hubin/upload',
      who: [staff, students],
      body: { url: required(is.text) },
      run: (call) => {
        const { shared, records, body, user } = call
        const photo = shared.get('hubin/foto', body.url.match(/\/file\/d\/([\w-]+)/)?.[1])
        if (photo?.school !== records.school) return { data: null }
        // An editor that is cancelled leaves the link in its record.
        const isNamed = JSON.stringify([records.find(DAYS), records.find(PLACEMENTS)]).includes(photo.id)
        if (isNamed) return { data: null }
        if (photo.user_id !== user.id && !may(placementManagers, call)) throw forbidden()
        shared.remove('hubin/foto', photo.id)
        return { data: null }
      },
    }),
    { method: 'get', path: '/kelvora-storage/file/d/:id/:name', who: anybody, run: (call) => load(call, call.id) },
    {
      method: 'get',
      path: '/kelvora-storage/d/:id',
      who: anybody,
      run: (call) => load(call, text(call.id.split('=')[0])),
    },
  ],
}
