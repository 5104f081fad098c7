/*
 * Files, lists, edits, reviews, downloads and deletes teachers' documents, and copies them from
 * one school year into another. Handlers for a single document fetch it through `stored`, which
 * also checks the user's access, and write the whole row back. New, rewritten or copied documents
 * get the `unreviewed` fields, so they wait for a review again. Uploaded bytes are kept as rows of
 * their own, which a document names by file_id and file_url.
 */
import { activeSemester, activeYear } from '../academic/periods.ts'
import { own, staff, students, where } from '../engine/access.ts'
import { action, found, Refusal, text, type Call, type Family } from '../engine/action.ts'
import { is, required, texts } from '../engine/body.ts'
import { pdf } from '../engine/files.ts'
import { embedded } from '../engine/resource.ts'
import type { Records, Row } from '../engine/store.ts'
import { checkOfficeFile } from '../engine/uploads.ts'
import { activeTeachers } from '../teachers/active.ts'

/**
 * Serves both as the kind in the store and as the path of the routes, so changing it moves both.
 */
export const documents = 'kurikulum/perangkat'
const files = 'kurikulum/perangkat/files'
type Document = Row<typeof documents>

export const writers = ['curriculum.manage', own.teacher()]
const overseersAndOwner = ['curriculum.view', 'dashboard.view.kepsek', ...writers]
/** Students read what is pinned to a lesson of their class. */
const pupils = where(students, ({ id }, { records, user }) =>
  records
    .find('attendance/sesi-absensi', { kelas_id: records.get('academic/siswa', text(user.siswa_id))?.kelas_id ?? null })
    .some(({ ProgresMateri }) => ProgresMateri?.perangkat_ajar_id === id),
)
/**
 * Other staff need both conditions. An edit that sets a shared document back to PENDING therefore
 * withdraws it from colleagues until it is approved again.
 */
const readers = [...overseersAndOwner, where(staff, (row) => !!row.is_shared && row.status === 'APPROVED')]
/** Of the content, without what the curriculum office says of it. */
export const contentReaders = [...readers, pupils]

/** Whatever is new or changed waits for the curriculum office. */
export const unreviewed = { status: 'PENDING', catatan_reviewer: null, reviewer_name: null }

/**
 * The id is left out because `fileDocument` assigns it.
 */
type Filed = Omit<Partial<Document>, 'id'>

/** Files a new document. One without a teacher is the user's, one without a period belongs to the active one. */
export function fileDocument({ records, user, allowed }: Call, fields: Filed) {
  // The order of the spreads matters: `unreviewed` and the id come after the caller's fields, so
  // nobody can file a document as already approved or under a chosen id. The fallbacks use `||`,
  // so an empty text counts as missing, as forms may send one.
  const row = allowed({
    ...fields,
    ...unreviewed,
    id: crypto.randomUUID(),
    guru_id: fields.guru_id || text(user.guru_id),
    tahun_pelajaran_id: fields.tahun_pelajaran_id || activeYear(records)?.id,
    semester_id: fields.semester_id || activeSemester(records)?.id,
  })
  // Both references are looked up before the put, so a refusal here stores nothing.
  if (!records.get('academic/guru', row.guru_id)) throw new Refusal(422, 'Guru pengajar wajib dipilih.')
  if (!records.get('academic/mapel', text(row.mapel_id))) throw new Refusal(422, 'Mata pelajaran wajib dipilih.')
  records.put(documents, row)
  // Callers need the row for its new id, from which the address of an uploaded file is built.
  return row
}

/** Stores the request's file, and answers the fields by which a document names it. */
function keepFile({ records, files: sent }: Call, id: string) {
  const { name, type, bytes, ending } = checkOfficeFile(sent.file)
  const file_id = crypto.randomUUID()
  records.put(files, { id: file_id, name, type, content: bytes.toString('base64') })
  // The address contains the document's id because access is checked on the document, not on the
  // file.
  return { file_id, file_url: addressOf(id, `${file_id}.${ending}`) }
}

const addressOf = (id: string, name: string) => `/api/academic/perangkat/${id}/${name}`

/**
 * Adds the names a reader needs to the stored ids. Setting konten to undefined keeps the meetings
 * out of the JSON answer. A document without a reviewer_name gets a null Reviewer.
 */
const shown = (call: Call, row: Document) => {
  const guru = call.records.get('academic/guru', row.guru_id)
  return {
    ...row,
    konten: undefined,
    Reviewer: row.reviewer_name ? { full_name: row.reviewer_name } : null,
    Guru: guru && { id: guru.id, nama_guru: guru.nama_guru, nip: guru.nip },
    Mapel: embedded(call, 'academic/mapel', row.mapel_id),
    TahunPelajaran: embedded(call, 'academic/tahun-pelajaran', row.tahun_pelajaran_id),
    Semester: embedded(call, 'academic/semester', row.semester_id),
  }
}

/**
 * Looks the row up first and then checks it against the route's `who`. The id defaults to the one
 * in the address; the editor passes the one from its body.
 */
const stored = (call: Call, id = call.id) => call.allowed(found(call.records.get(documents, id)))

/**
 * Serves both download addresses. The file is found through the row's file_id, so the last part of
 * the address does not decide what is sent. No file_url means 404, while a file_url without a
 * stored file yields a small PDF made from the title.
 */
function download(call: Call) {
  const { judul, file_id, file_url } = stored(call)
  if (!file_url) throw new Refusal(404, 'Dokumen ini tidak memiliki berkas.')
  const file = call.records.get(files, text(file_id))
  if (!file) return pdf(`${text(judul)}.pdf`, { title: text(judul), lines: ['Berkas contoh perangkat ajar.'] })
  return { file: { name: file.name, type: file.type, bytes: Buffer.from(file.content, 'base64') } }
}

/**
 * Shared by filing, editing and the editor, so a patch has to send judul and jenis even when they
 * stay as they were.
 */
const about = {
  judul: required(is.text, 'Judul wajib diisi.'),
  jenis: required(is.text, 'Jenis dokumen wajib dipilih.'),
  ...texts('mapel_id', 'guru_id'),
}
const period = texts('tahun_pelajaran_id', 'semester_id')
// A form sends them as texts, a plain edit as they are.
const details = { fase: is.text, tingkat: is.json, is_shared: is.json }
/**
 * Brings both forms to one type: '10' and 10 become 10, while '', 0 or a word become null. 'true'
 * and true become true, anything else false. A field left out thus counts as cleared, also in a
 * patch.
 */
const detailsOf = ({ tingkat, is_shared }: { tingkat?: unknown; is_shared?: unknown }) => ({
  tingkat: Number(tingkat) || null,
  is_shared: is_shared === true || is_shared === 'true',
})

/** One that was copied into a year before its semesters were made belongs to all of them. */
export const isFiledIn = (
  { semester_id, tahun_pelajaran_id: year }: Document,
  { id, tahun_pelajaran_id }: Row<'academic/semester'>,
) => (semester_id ? semester_id === id : !year || year === tahun_pelajaran_id)

/**
 * Semesters of different years have different ids, so they are matched by name: a document from a
 * semester named Ganjil goes to the target year's Ganjil. The answer is null if that year has no
 * such semester, which `isFiledIn` reads as belonging to the whole year.
 */
function semesterIn(records: Records, tahun_pelajaran_id: string, { semester_id }: Document) {
  const name = records.get('academic/semester', text(semester_id))?.nama_semester
  return (
    records.find('academic/semester', { tahun_pelajaran_id }).find(({ nama_semester }) => nama_semester === name)?.id ??
    null
  )
}

/** Teachers' documents: filing, reviewing, and carrying them into the next year. */
export const teachingDocuments: Family = {
  actions: [
    {
      method: 'get',
      path: documents,
      who: overseersAndOwner,
      run: (call) => {
        // Keeps the names that have a value in the query, so an empty filter does not narrow the
        // list.
        const filters = (['guru_id', 'tahun_pelajaran_id', 'status', 'jenis', 'mapel_id'] as const).filter(
          (name) => call.query[name],
        )
        // An unknown semester_id finds no semester and gives an empty list, not an unfiltered one.
        const semester = call.records.get('academic/semester', call.query.semester_id)
        const rows = call.records
          .find(documents)
          .filter((row) => filters.every((name) => row[name] === call.query[name]))
          .filter((row) => !call.query.semester_id || (semester && isFiledIn(row, semester)))
        // Rows the user may not see are dropped before the names are added, and the store's order
        // is reversed.
        return {
          data: call
            .onlyAllowed(rows)
            .map((row) => shown(call, row))
            .toReversed(),
        }
      },
    },
    { method: 'get', path: `${documents}/:id`, who: readers, run: (call) => ({ data: shown(call, stored(call)) }) },
    { method: 'get', path: `${documents}/:id/download`, who: contentReaders, run: download },
    { method: 'get', path: 'academic/perangkat/:id/:name', who: contentReaders, run: download },
    action({
      method: 'post',
      path: documents,
      who: writers,
      body: { ...about, ...period, ...details },
      // The document is filed first because the file's address needs its id. The second put adds
      // file_id and file_url to the same row.
      run: (call) => {
        const row = fileDocument(call, { ...call.body, ...detailsOf(call.body), guru_id: text(call.body.guru_id) })
        const data = { ...row, ...keepFile(call, row.id) }
        call.records.put(documents, data)
        return { data }
      },
    }),
    action({
      method: 'patch',
      path: `${documents}/:id`,
      who: writers,
      body: { ...about, ...details },
      run: (call) => {
        const before = stored(call)
        const replaced = call.files.file && keepFile(call, before.id)
        // A new file, another kind or another subject makes it a different document, which loses
        // its approval. A changed title, phase, grade or sharing does not. Leaving out mapel_id
        // where the document has one counts as a change too.
        const isOther = replaced || (['jenis', 'mapel_id'] as const).some((name) => call.body[name] !== before[name])
        // `stored` checked the row as it was, this checks it as it will be, so a change of guru_id
        // is judged as well. Later spreads win: `detailsOf` must follow the body to replace its
        // raw texts. Spreading an undefined `replaced` or a false `isOther` adds nothing.
        const data = call.allowed({
          ...before,
          ...call.body,
          ...detailsOf(call.body),
          ...replaced,
          ...(isOther && unreviewed),
          guru_id: call.body.guru_id || before.guru_id,
        })
        call.records.put(documents, data)
        return { data }
      },
    }),
    action({
      method: 'post',
      path: `${documents}/save-editor`,
      who: writers,
      body: { ...about, ...period, ...texts('perangkat_id', 'html_content') },
      run: (call) => {
        const { perangkat_id, ...fields } = call.body
        // Without a perangkat_id this is a new document, filed like any other.
        if (!perangkat_id) return { data: fileDocument(call, { ...fields, guru_id: text(fields.guru_id) }) }
        // For an existing one just the title, kind and text are taken; teacher, subject and period
        // stay as stored. Each save sends it back to review.
        const { judul, jenis, html_content } = fields
        const data = { ...stored(call, perangkat_id), judul, jenis, html_content, ...unreviewed }
        call.records.put(documents, data)
        return { data }
      },
    }),
    action({
      method: 'post',
      path: `${documents}/:id/review`,
      who: 'curriculum.manage',
      body: { status: required(is.oneOf('APPROVED', 'REJECTED')), catatan_reviewer: is.text },
      run: (call) => {
        // The reviewer's name is stored as text, so the document shows it without looking up the
        // user.
        const data = { ...stored(call), ...call.body, reviewer_name: text(call.user.full_name) }
        call.records.put(documents, data)
        return { data }
      },
    }),
    {
      method: 'delete',
      path: `${documents}/:id`,
      who: writers,
      run: (call) => {
        call.records.remove(documents, stored(call).id)
        return { data: null }
      },
    },
    action({
      method: 'post',
      path: `${documents}/bulk-delete`,
      who: writers,
      body: { ids: required(is.list(is.id)) },
      run: (call) => {
        // An id without a row yields an empty array, which flatMap drops. Of three ids with one
        // already deleted, the other two are still handled.
        const rows = call.body.ids.flatMap((id) => call.records.get(documents, id) ?? [])
        for (const row of rows) call.records.remove(documents, call.allowed(row).id)
        return { data: null, message: `${call.onlyAllowed(rows).length} dokumen berhasil dihapus` }
      },
    }),
    action({
      method: 'post',
      path: `${documents}/rollover`,
      who: writers,
      body: {
        source_tahun_pelajaran_id: required(is.id),
        target_tahun_pelajaran_id: required(is.id),
        guru_id: is.id,
        mode: is.oneOf('skip_existing', 'overwrite'),
      },
      run: ({ records, body, allowed }) => {
        // The body itself is checked like a row, so the guru_id in it is judged before anything is
        // copied.
        const { guru_id, mode, source_tahun_pelajaran_id: source, target_tahun_pelajaran_id: target } = allowed(body)
        if (source === target) throw new Refusal(422, 'Tahun sumber dan target harus berbeda.')
        found(records.get('academic/tahun-pelajaran', target))
        // An own array, because matches are taken out of it below. Copies made during this run do
        // not enter it, so two sources with the same title cannot match each other's copy.
        const present = [...records.find(documents, { tahun_pelajaran_id: target })]
        const data = { copied: 0, skipped: 0 }
        const authors = new Set(guru_id ? [guru_id] : activeTeachers(records).map(({ id }) => id))
        for (const row of records.find(documents, { tahun_pelajaran_id: source })) {
          // Documents of other authors count neither as copied nor as skipped.
          if (!authors.has(text(row.guru_id))) continue
          const semester_id = semesterIn(records, target, row)
          // A copy that has no semester matches whatever semester the source now maps to.
          // Otherwise copies made before the semesters existed would be made again.
          const place = present.findIndex(
            (one) =>
              (one.semester_id ?? semester_id) === semester_id &&
              (['guru_id', 'mapel_id', 'jenis', 'judul'] as const).every((name) => one[name] === row[name]),
          )
          // Each stands for one only: a teacher may have several of one title.
          const [same] = place < 0 ? [] : present.splice(place, 1)
          // With two sources of one title and one copy present, the first source takes that copy
          // and is skipped, the second finds none and is copied: copied 1, skipped 1. An
          // overwritten copy counts as copied.
          const isSkipped = same && mode !== 'overwrite'
          data[isSkipped ? 'skipped' : 'copied'] += 1
          if (isSkipped) continue
          // Overwriting keeps the copy's id, so a lesson pinned to it still finds it.
          const id = same?.id ?? crypto.randomUUID()
          // Access is checked on the id in the address, so it must name the copy. The file_id
          // stays the same, and both documents share one stored file.
          const file_url = row.file_url?.replace(`/${row.id}/`, `/${id}/`)
          records.put(documents, { ...row, ...unreviewed, id, file_url, tahun_pelajaran_id: target, semester_id })
        }
        return { data, message: `${data.copied} dokumen disalin, ${data.skipped} dilewati.` }
      },
    }),
  ],
}

/**
 * An address for documents without an uploaded file; `download` answers it with the PDF made from
 * the title.
 */
export const sampleFile = (id: string) => addressOf(id, 'contoh.pdf')
