/*
 * Keeps the documents of pupils and staff: `documentsOf` builds the same set of requests for
 * either kind of owner. An upload becomes two records under one id, the description and the
 * content in `berkas`, which downloading and deleting find again by that id. The owner's `foto`
 * holds the download address of the picture now shown, so uploading and deleting keep it in step.
 * The seed at the end fills the archive with descriptions only.
 */
import { sendWhatsapp } from '../communication/whatsapp/outbox.ts'
import { insiders, may, own, type Rule } from '../engine/access.ts'
import { action, forbidden, found, Refusal, text, type Action, type Call } from '../engine/action.ts'
import { is, required, texts } from '../engine/body.ts'
import { addDays, today } from '../engine/clock.ts'
import { embedded, paged } from '../engine/resource.ts'
import type { Doc, Seed } from '../engine/store.ts'
import { checkFile, MB } from '../engine/uploads.ts'
import { pick, scatter } from '../seed/names.ts'
import { pictureAt } from '../seed/pictures.ts'

const isImage = ({ mime_type }: Doc) => text(mime_type).startsWith('image/')
const nameOf = (person: Doc | undefined) => text(person?.nama_siswa ?? person?.nama_guru)

type Others = {
  /** Look after the people, and keep their documents, too. */
  carers?: Rule[]
  /**
   * They may read, and may ask for a new scan, but are not among the writers.
   */
  overseers?: Rule[]
}

/** The documents of pupils or of staff. Everybody keeps his own; those of others need the right to their records. */
export function documentsOf(
  owner: 'siswa' | 'guru',
  right: string,
  { carers = [], overseers = [] }: Others = {},
): Action[] {
  const path = `academic/${owner}/:id/documents`
  const kind = `${owner}-dokumen` as const

  const readers = [own.user(), ...carers, ...overseers, `${right}.manage`, `${right}.view.list`]
  const writers = [own.user(), ...carers, `${right}.manage`, `${right}.update`]
  // The archive shows everybody's documents at once, so neither the owners nor the carers are let
  // in by this list.
  const office = [`${right}.manage`, `${right}.update`]
  const ownerOf = ({ records, id, allowed }: Call) => allowed(records.get(`academic/${owner}`, id))
  // This address is stored in `foto` and later compared as text to tell whether the deleted
  // document was the one shown. Changing its form would break that comparison for photos already
  // stored.
  const photoAt = (person: string, id: string) => `/academic/${owner}/${person}/documents/${id}/download`
  // The document must belong to the person in the path. Otherwise a right to one person's papers
  // would open another's by putting that document's id behind it; such a request ends as not
  // found.
  const one = (call: Call) => {
    const doc = found(call.records.get(kind, call.params.doc))
    return found(doc[`${owner}_id`] === call.id ? doc : undefined)
  }

  /** Everybody's, the latest first. */
  function archive(call: Call) {
    const { records, query } = call
    const people = `academic/${owner}` as const
    const ownerRecord = (doc: Doc) => records.get(people, doc[`${owner}_id`])
    // The search runs over title and owner's name together, without regard to case, so "ijazah"
    // finds "Ijazah SMP" and a name finds all papers of its bearer.
    const wanted = text(query.search).toLowerCase()
    const rows = records
      .find(kind, query.kategori ? { kategori: query.kategori } : {})
      .filter((doc) => `${text(doc.judul)} ${nameOf(ownerRecord(doc))}`.toLowerCase().includes(wanted))
      .toSorted((a, b) => text(b.created_at).localeCompare(text(a.created_at)))
    return paged(query, rows, (doc) => ({
      ...doc,
      [owner === 'siswa' ? 'Siswa' : 'Guru']: embedded(call, people, ownerRecord(doc)),
    }))
  }

  return [
    {
      method: 'get',
      path: `academic/${owner}/documents`,
      who: office,
      run: archive,
    },
    {
      method: 'get',
      path,
      who: readers,
      // The newest first: of several of one kind, screens show the first.
      run: (call) => ({ data: call.records.find(kind, { [`${owner}_id`]: ownerOf(call).id }).toReversed() }),
    },
    action({
      method: 'post',
      path,
      who: writers,
      body: texts('kategori', 'judul'),
      run: (call) => {
        const person = ownerOf(call)
        const kategori = text(call.body.kategori) || 'LAINNYA'
        // A photo may have 5 MB, anything else 10 MB. This comes before the first `put`, so a
        // refused file leaves no record.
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
        // The content lies apart from the description, so lists of documents do not carry it
        // along.
        call.records.put('berkas', { id, content: file.bytes.toString('base64') })
        // One that was scanned as a PDF is kept, but no page can show it beside a name.
        if (kategori === 'FOTO' && isImage(doc)) {
          call.records.put(`academic/${owner}`, { ...person, foto: photoAt(person.id, id) })
          call.announce(`${owner}_update`, { id: person.id })
        }
        return { data: doc, message: 'Berkas berhasil diunggah.' }
      },
    }),
    {
      method: 'get',
      path: `${path}/:doc/download`,
      who: insiders,
      run: (call) => {
        // The request is open to all insiders because of the photos, so the narrower rule for
        // other papers can only be applied once the category is known.
        const { id, file_original_name, mime_type, kategori } = one(call)
        // Faces are shown beside names all over the school.
        if (kategori !== 'FOTO' && !may(readers, call, call.records.get(`academic/${owner}`, call.id)))
          throw forbidden()
        // Seeded documents have a description but no content; they are answered with a sample
        // picture.
        const stored = call.records.get('berkas', id)
        const bytes = stored ? Buffer.from(text(stored.content), 'base64') : found(pictureAt('berkas/contoh.png'))
        return { file: { name: text(file_original_name), type: text(mime_type), bytes, inline: true } }
      },
    },
    {
      method: 'delete',
      path: `${path}/:doc`,
      who: writers,
      run: (call) => {
        const person = ownerOf(call)
        const { id } = one(call)
        // Both records go before a former photo is looked for, or the search below could find the
        // deleted one again.
        call.records.remove(kind, id)
        call.records.remove('berkas', id)
        // The photo before it takes its place.
        if (person.foto === photoAt(person.id, id)) {
          // Takes the latest stored photo that is an image, passing over a scanned PDF. Deleting a
          // photo that is not the one shown never gets here.
          const former = call.records.find(kind, { [`${owner}_id`]: person.id, kategori: 'FOTO' }).findLast(isImage)
          // With no other photo left, null clears the address, which would otherwise point to a
          // deleted document.
          const foto = former ? photoAt(person.id, former.id) : null
          call.records.put(`academic/${owner}`, { ...person, foto })
          call.announce(`${owner}_update`, { id: person.id })
        }
        return { data: null, message: 'Berkas berhasil dihapus.' }
      },
    },
    action({
      method: 'post',
      path: `${path}/:doc/rescan-request`,
      // Whoever looks after the papers of others, the principal among them.
      who: [...carers, ...overseers, ...office],
      body: { message: required(is.text, 'Isi pesan wajib diisi.') },
      run: (call) => {
        // Called only for its refusal: it ends the request when the document is not this person's.
        one(call)
        const to = ownerOf(call).no_hp
        if (!to) throw new Refusal(422, 'Nomor WhatsApp pemilik berkas belum terdaftar.')
        sendWhatsapp(call.records, { to, message: call.body.message })
        return { data: null, message: 'Permintaan pindai ulang dikirim.' }
      },
    }),
  ]
}

/**
 * The keys are the categories and also go, in lower case, into the ids and file names of the
 * seeded documents.
 */
const papers = {
  siswa: { KK: 'KK (Kartu Keluarga)', AKTA: 'Akta Kelahiran', IJAZAH_SMP: 'Ijazah SMP', KIP: 'KIP' },
  guru: { KTP: 'KTP', SK: 'SK Kepegawaian', SERTIFIKAT: 'Sertifikat Pendidik' },
}

/** What the archive opens with: some have handed in a paper or two. */
export const seedDocuments =
  (owner: keyof typeof papers): Seed =>
  (school) =>
    school
      .find(`academic/${owner}`)
      .filter(({ id }) => /\d$/.test(id) && Number(id.slice(-3)) % (owner === 'siswa' ? 9 : 3) === 2)
      .map((person) => {
        // The last three digits decide who gets a paper: siswa-0011 gives 11, and 11 % 9 is 2, so
        // this pupil has one; among staff guru-020 passes, as 20 % 3 is 2. Ids that do not end in
        // a digit, such as guru-guru, are left out.
        const n = Number(person.id.slice(-3))
        const [kategori, label] = pick(Object.entries(papers[owner]), n)
        const name = nameOf(person)
        // The hour stays between 1 and 8, so the fixed zero before it always gives two digits: 11
        // % 8 is 3, which makes 04:15.
        return {
          id: `${person.id}-${kategori.toLowerCase()}`,
          judul: `${label} - ${name}`,
          kategori,
          [`${owner}_id`]: person.id,
          file_original_name: `${kategori.toLowerCase()}.png`,
          mime_type: 'image/png',
          size_bytes: 180_000 + (scatter(n) % 900_000),
          created_at: `${addDays(today(), -(scatter(n) % 300))}T0${1 + (n % 8)}:15:00.000Z`,
        }
      })
