// The document centre: the school's own papers, in versions, with a log of what is done with them.
import { DOCUMENT_CATEGORY_VIEW_CAPABILITIES, STORED_CATEGORIES } from '../../src/office/archive/rules.ts'
import { anybody, may, where } from '../engine/access.ts'
import { action, found, Refusal, text, type Call, type Family, type Upload } from '../engine/action.ts'
import { is, required, texts } from '../engine/body.ts'
import { addDays, clockIn, momentOf, today } from '../engine/clock.ts'
import { pdf } from '../engine/files.ts'
import { only, paged } from '../engine/resource.ts'
import type { Records, Row, Seed } from '../engine/store.ts'
import { checkOfficeFile } from '../engine/uploads.ts'
import { drawAgreement } from './agreement.ts'
import { signerOf, trainsForTrades } from './signer.ts'

/**
 * Path of the document rows, and the base from which the route paths below are built.
 */
const path = 'documents'
const versions = 'documents/version'
const links = 'documents/link'
const log = 'documents/activity'
type Document = Row<typeof path>

/**
 * 20,971,520 bytes. Both upload routes pass it to checkOfficeFile; the agreement drawn here goes
 * to addDocument without that check.
 */
const LARGEST = 20 * 1024 * 1024
const LINK_MINUTES = 5
/**
 * Used twice: as the right to draw up an agreement, and in readers to let its holders see what
 * they handed in themselves. Without the second use, a writer with no right to LEGAL papers could
 * not open the agreement just made.
 */
const agreementWriters = ['documents.upload', 'hubin.manage']

/** Each category has its own right. Who has handed a document in keeps sight of it. */
const readers = [
  ...Object.entries(DOCUMENT_CATEGORY_VIEW_CAPABILITIES).map(([code, right]) =>
    where(right, ({ category }) => category === code),
  ),
  where(agreementWriters, ({ created_by }, { user }) => created_by === user.id),
]
/**
 * Joins two conditions: the viewer holds the given right and may also read this very row. Someone
 * with the right to delete therefore cannot delete a paper of a category that is closed to them.
 */
const readersWith = (right: string) => where(right, (row, viewer) => may(readers, viewer, row))

const now = () => new Date().toISOString()
/**
 * toReversed makes a copy, so the caller's array keeps its order. The sort is stable, so of two
 * rows with the same time the one that stood later in the array comes first.
 */
const newestFirst = <Dated extends { created_at: string }>(rows: Dated[]) =>
  rows.toReversed().sort((a, b) => Date.parse(b.created_at) - Date.parse(a.created_at))

/**
 * The way in for each route that works on one document. A deactivated document is handed to
 * allowed as undefined, just like an unknown id, so after a delete the edit, upload, version and
 * link routes treat it as absent.
 */
function opened({ records, id, allowed }: Call) {
  const document = records.get(path, id)
  return allowed(document?.is_active ? document : undefined)
}

/**
 * Each entry gets a fresh id, so a new one never overwrites an earlier one.
 */
const note = (records: Records, deed: string, document_id: string, actor_user_id: string) =>
  records.put(log, { id: crypto.randomUUID(), action: deed, document_id, actor_user_id, created_at: now() })

/**
 * Serves both a new document and a further version of an old one. The document row repeats the
 * name and size of the latest version, so the list can show and search them without reading the
 * versions. Its created_at is kept, so a new version does not move the document up in the list.
 */
function addVersion({ records, user }: Call, before: Omit<Document, 'file_original_name'>, file: Upload) {
  const id = crypto.randomUUID()
  // A new document has no current_version yet and starts at 1; one that stands at 3 goes to 4.
  const version = (before.current_version ?? 0) + 1
  const stored = { file_original_name: file.name, size_bytes: file.bytes.length }
  const document = { ...before, ...stored, current_version: version }
  // The content is stored under the same id as its version row. The download depends on that: it
  // knows the version and fetches the bytes with its id.
  records.put('berkas', { id, content: file.bytes.toString('base64') })
  records.put(versions, { id, document_id: before.id, version, ...stored, mime_type: file.type, created_at: now() })
  records.put(path, document)
  note(records, 'UPLOAD', document.id, user.id)
  return { data: document }
}

/**
 * Gives the new document its id, owner and date, then leaves the rest to addVersion. The owner set
 * here is what the created_by rule in readers compares with.
 */
const addDocument = (call: Call, about: Pick<Document, 'title' | 'category' | 'description'>, file: Upload) =>
  addVersion(
    call,
    { id: crypto.randomUUID(), ...about, is_active: true, created_by: call.user.id, created_at: now() },
    file,
  )

/** A link names no school and no user: its token stands for both. */
function download({ store, shared, params }: Call) {
  // The request carries no school, so the store of each tenant is asked whether it holds the
  // token.
  const records = shared
    .find('tenant')
    .map(({ id }) => store.of(id))
    .find((school) => school.get(links, params.token))
  // The search above yields the school's records, not the link, so the link is read once more.
  const link = records?.get(links, params.token)
  if (!records || !link) throw new Refusal(404, 'Tautan unduhan tidak valid.')
  // Both times come from toISOString, in UTC and in one fixed layout, so comparing them as text
  // compares them in time.
  if (link.expires_at < now()) throw new Refusal(403, 'Tautan unduhan sudah kedaluwarsa. Minta tautan baru.')
  const { id, document_id, file_original_name: name, mime_type: type } = found(records.get(versions, link.version_id))
  // The document is looked at again at this moment, so a link handed out before a delete stops
  // working with the delete, even within its minutes.
  const { title, is_active } = found(records.get(path, document_id))
  if (!is_active) throw new Refusal(404, 'Dokumen ini sudah dihapus.')
  // The download has no signed-in user, so it is logged for the one who asked for the link.
  note(records, 'DOWNLOAD', document_id, link.user_id)
  const stored = records.get('berkas', id)
  // Seeded versions have no content row. They get a drawn sample page with the document's title
  // instead of an error.
  if (!stored) return pdf(name, { title, lines: ['Berkas contoh pusat dokumen.'] })
  return { file: { name, type, bytes: Buffer.from(text(stored.content), 'base64') } }
}

function activities({ records, shared, query }: Call) {
  // The log holds UTC times, so each is turned into the school's clock before it is compared with
  // the range.
  const zone = shared.get('tenant', records.school)?.timezone
  const { date_from = '', date_to } = query
  const rows = records.find(log).filter((entry) => {
    // The range comes without a zone: it is the school's.
    const at = clockIn(zone, entry.created_at)
    const fields = ['document_id', 'actor_user_id', 'action'] as const
    // A filter that was not sent lets each entry through; those that were sent must all match.
    const isAsked = fields.every((field) => !query[field] || query[field] === entry[field])
    // Both ends of the range are included. They are compared as text, so the query has to write
    // times in the layout that clockIn returns.
    return isAsked && at >= date_from && (!date_to || at <= date_to)
  })
  return paged(query, newestFirst(rows), (entry) => {
    // A deleted document is still found here, because a delete only clears is_active, so its title
    // stays readable in the log. An actor without a user row is shown as 'system', with ActorUser
    // null.
    const [document, actor] = [records.get(path, entry.document_id), records.get('user', entry.actor_user_id)]
    return {
      ...entry,
      actor_tenant_id: actor ? records.school : 'system',
      Document: document ? only(document, ['title', 'category']) : null,
      ActorUser: actor ? only(actor, ['full_name', 'email']) : null,
    }
  })
}

const metadata = {
  title: required(is.text, 'Judul wajib diisi'),
  category: required(is.oneOf(...STORED_CATEGORIES), 'Kategori wajib dipilih'),
  description: is.text,
}

export const archive: Family = {
  actions: [
    {
      method: 'get',
      path,
      who: readers,
      run: ({ records, query, onlyAllowed }) => {
        // Search text and searched text are both lowered, so case does not matter; title and file
        // name are searched as one string.
        const wanted = text(query.search).toLowerCase()
        // Active and deleted documents are never mixed: is_active=false lists the deleted ones,
        // any other value or none lists the active ones. onlyAllowed then drops the categories
        // this viewer may not read.
        const rows = onlyAllowed(records.find(path, { is_active: query.is_active !== 'false' }))
          .filter(({ category }) => ['', 'ALL', category].includes(text(query.category)))
          .filter((one) => `${one.title} ${one.file_original_name}`.toLowerCase().includes(wanted))
        return paged(query, newestFirst(rows))
      },
    },
    action({
      method: 'post',
      path,
      who: 'documents.upload',
      body: metadata,
      // The file is checked while the arguments are evaluated, so a refusal there comes before
      // anything is stored.
      run: (call) => addDocument(call, call.body, checkOfficeFile(call.files.file, LARGEST)),
    }),
    action({
      method: 'post',
      path: `${path}/mou`,
      who: agreementWriters,
      body: { ...texts('title', 'nomor', 'pihak_kedua_nama', 'pihak_kedua_alamat', 'description'), tanggal: is.date },
      run: (call) => {
        const { title: given, pihak_kedua_nama, description, tanggal } = call.body
        // A title of blanks counts as none. Without a title and a partner the result is 'MoU Kerja
        // Sama'.
        const title = given?.trim() || `MoU ${pihak_kedua_nama || 'Kerja Sama'}`
        const fields = trainsForTrades(call.records)
          ? 'pendidikan, pelatihan, dan praktik kerja lapangan'
          : 'pendidikan'
        // The standard sentence goes only into the drawn paper. The document row keeps the
        // description as it was sent, even when that was left out.
        const scope = description || `Kerja sama di bidang ${fields}.`
        const bytes = drawAgreement({ ...call.body, description: scope, tanggal: tanggal ?? today() }, signerOf(call))
        // Each run of characters other than letters, digits and underscores becomes one
        // underscore: 'MoU Kerja Sama' gives 'MoU_Kerja_Sama.pdf'.
        const file = { name: `${title.replace(/\W+/g, '_')}.pdf`, type: 'application/pdf', bytes }
        return addDocument(call, { title, category: 'LEGAL', description }, file)
      },
    }),
    action({
      method: 'patch',
      path: `${path}/:id`,
      who: readersWith('documents.upload'),
      body: { ...metadata, title: metadata.title.optional(), category: metadata.category.optional() },
      run: (call) => {
        // opened comes first, so the right is checked on the stored category and not on the one
        // being sent. Versions and log stay as they are.
        const document = { ...opened(call), ...call.body }
        call.records.put(path, document)
        return { data: document }
      },
    }),
    {
      method: 'delete',
      path: `${path}/:id`,
      who: readersWith('documents.delete'),
      run: (call) => {
        // The row is only switched off. Versions, contents and log remain, and the list can still
        // show it with is_active=false.
        call.records.put(path, { ...opened(call), is_active: false })
        note(call.records, 'DELETE', call.id, call.user.id)
        return { data: null }
      },
    },
    {
      method: 'get',
      path: `${path}/:id/versions`,
      who: readers,
      // Reading the id through opened is what guards the versions, which carry no category of
      // their own. They come out in reverse of the stored order.
      run: (call) => ({ data: call.records.find(versions, { document_id: opened(call).id }).toReversed() }),
    },
    {
      method: 'post',
      path: `${path}/:id/versions`,
      who: readersWith('documents.upload'),
      // Arguments are evaluated from left to right, so access to the document is settled before
      // the file is looked at.
      run: (call) => addVersion(call, opened(call), checkOfficeFile(call.files.file, LARGEST)),
    },
    {
      method: 'get',
      path: `${path}/:id/signed-url`,
      who: readers,
      run: (call) => {
        const { records, query, user } = call
        const { id: document_id, current_version } = opened(call)
        // Without a version in the query the current one is meant. Query values are text and the
        // rows hold numbers, hence Number.
        const version = Number(query.version ?? current_version)
        // The link is tied to this version's id, so it keeps delivering the same file when a newer
        // version is uploaded meanwhile.
        const { id: version_id } = found(records.find(versions, { document_id, version })[0])
        const token = crypto.randomUUID()
        // 5 × 60,000 ms, so 300,000 ms from now.
        const expires_at = new Date(Date.now() + LINK_MINUTES * 60_000).toISOString()
        records.put(links, { id: token, version_id, user_id: user.id, expires_at })
        return { data: { token, expires_at } }
      },
    },
    { method: 'get', path: `${path}/public/:token/download`, who: anybody, run: download },
    { method: 'get', path: `${path}/activities`, who: 'documents.audit', run: activities },
  ],
  seeds: {
    cakrawala: {
      [path]: seedDocuments,
      [versions]: seedVersions,
      // One upload entry for each seeded version, reusing the version's id and time so that log
      // and versions agree.
      [log]: (school) =>
        school.find(versions).map(({ id, document_id, created_at }) => {
          return { id, document_id, created_at, action: 'UPLOAD', actor_user_id: 'tu' }
        }),
    },
  },
}

function seedDocuments(): Document[] {
  const papers = [
    ['SK Pembagian Tugas Mengajar', 'ADMINISTRATIVE', 3, 'Beserta lampiran beban mengajar dan tugas tambahan.'],
    ['Izin Operasional Sekolah', 'LEGAL', 1, 'Salinan yang telah dilegalisasi.'],
    ['Panduan Presensi Digital untuk Guru', 'MANUAL', 2, null],
    ['Sertifikat Akreditasi BAN-PDM', 'LEGAL', 1, null],
    ['Rencana Kerja dan Anggaran Sekolah (RKAS)', 'ADMINISTRATIVE', 2, 'Disahkan dalam rapat komite sekolah.'],
    ['Tagihan Langganan Internet', 'BILLING', 1, null],
    ['Profil Sekolah', 'OTHER', 1, null],
  ] as const
  // Later places are older and larger: the first paper is 20 days old with 180,000 bytes, the
  // seventh 20 + 17 × 6 = 122 days old with 2,040,000 bytes.
  return papers.map(([title, category, current_version, description], place) => ({
    id: `dokumen-${place + 1}`,
    title,
    category,
    description,
    current_version,
    file_original_name: `${title.replace(/\W+/g, '_')}.pdf`,
    size_bytes: 180_000 + 310_000 * place,
    is_active: true,
    created_by: 'tu',
    created_at: momentOf(addDays(today(), -20 - 17 * place), '09:30'),
  }))
}

/**
 * Makes as many versions as the document's current_version says, six days apart. The first paper,
 * 20 days old with three versions, has them 20, 14 and 8 days ago, so none lies in the future.
 */
function seedVersions(school: Parameters<Seed>[0]): Row<typeof versions>[] {
  return school.find(path).flatMap(({ id, current_version, file_original_name, size_bytes, created_at }) =>
    Array.from({ length: current_version ?? 1 }, (_, place) => ({
      id: `${id}-v${place + 1}`,
      document_id: id,
      version: place + 1,
      file_original_name,
      size_bytes,
      mime_type: 'application/pdf',
      created_at: momentOf(addDays(created_at.slice(0, 10), 6 * place), '09:30'),
    })),
  )
}
