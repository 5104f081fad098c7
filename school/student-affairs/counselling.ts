/*
 * Declares the endpoints for the counselling records and a read-only log of their changes. `kept`
 * builds what the kinds have in common, and the exported family spreads that into `resource`,
 * adding fields, defaults and hooks of its own. Creates and updates run through `saved`, which
 * checks the student and the linked case before it logs. Delete, restore, close, reopen and send
 * run through `change`, which reads the old row, stores the new one and logs both. Reading follows
 * lists of rules, in which a case's visibility also decides what the records linked to it reveal.
 */
import { educators, may, own, where, type Viewer, type Who } from '../engine/access.ts'
import { action, found, Refusal, text, type Action, type Call, type Family } from '../engine/action.ts'
import { is, texts } from '../engine/body.ts'
import { today } from '../engine/clock.ts'
import { embedded, paged, resource, show } from '../engine/resource.ts'
import type { Doc, Kind, Row } from '../engine/store.ts'
import { checkStudent, dutyStaff, studentFilters, studentList, studentThen } from './aboutStudents.ts'
import { counsellingSeeds } from './counsellingSeeds.ts'
import { correctLetter, followWithLetter, sendSummons, withoutNumber } from './summons.ts'

const cases = 'bpbk/cases'
const referrals = 'bpbk/rujukan'
const summons = 'bpbk/pemanggilan'
const logs = 'bpbk/audit-logs'

const counsellors = ['bpbk.manage', 'bk.cases.manage']
/**
 * These entries carry no row test, so their holders read records of any visibility, SENSITIVE
 * included, and deleted ones too. Everybody else comes in through `besides`.
 */
const inside = ['bpbk.view', 'bk.cases.view.list', ...counsellors]

/** What lies in the recycle bin is for counsellors alone. */
const besides = (who: Who, test: (row: Doc, viewer: Viewer) => boolean = () => true) =>
  where(who, (row, viewer) => !row.deleted_at && test(row as Doc, viewer))

/**
 * The row may be missing, since `homeroomOfCase` looks a case up by id. A missing row gets past
 * the first half, so it is the pattern that has to refuse it.
 */
const isShared = (row?: Doc) => !row?.deleted_at && /LIMITED|PUBLIC/.test(text(row?.visibility))
const isPublic = (row: Doc) => row.visibility === 'PUBLIC'
/**
 * The circle widens with the visibility: SENSITIVE stays with `inside`, LIMITED adds the homeroom
 * rule, and PUBLIC adds the educators as well.
 */
const byVisibility = [...inside, besides(own.homeroomStudents(), isShared), besides(educators, isPublic)]
/** A student's cases, as far as the asker may read them. */
export const casesOf = (call: Call, siswa_id: string) =>
  call.records.find(cases, { siswa_id }).filter((row) => !row.deleted_at && may(byVisibility, call, row))

/**
 * A referral has no visibility of its own, so its case is looked up at each check. Deleting the
 * case therefore hides the referral from the homeroom teacher, though the referral itself is
 * untouched.
 */
const homeroomOfCase = besides(own.homeroomStudents(), (row, { records }) =>
  isShared(records.get(cases, row.kasus_bk_id)),
)

/**
 * At least one of the two values must be given: a creation has no old value and a deletion no new
 * one, and the id comes from whichever is there. For `bpbk/cases` the entity is stored as `cases`,
 * the form that the log's `entity` filter has to match.
 */
function log(call: Call, path: Kind, act: string, oldValue: Doc | null, newValue: Doc | null) {
  const entity_id = (newValue ?? oldValue)!.id
  const entry = { action: act, entity: path.replace('bpbk/', ''), entity_id, oldValue, newValue, user_id: call.user.id }
  call.records.put(logs, { ...entry, id: crypto.randomUUID(), created_at: new Date().toISOString() })
  call.announce('bpbk_update')
}

/** Changes the record that the address names, and logs it. */
function change<K extends Kind>(call: Call, path: K, act: string, changes: (row: Row<K>) => Partial<Row<K>>) {
  const before = call.allowed(call.records.get(path, call.id)) as Doc
  // Both sides are booleans. A live row accepts every act but RESTORE, a deleted row accepts
  // RESTORE alone, so deleting twice or restoring a live record ends in 404.
  if (!!before.deleted_at !== (act === 'RESTORE')) throw new Refusal(404, 'Data tidak ditemukan.')
  // The callback sees the row as it was and may throw. It runs before the store is written, so a
  // refusal, such as reopening a case that is not closed, leaves neither a changed row nor a log
  // entry.
  const after = { ...before, ...changes(before as Row<K>) } as Doc
  call.records.put(path as Kind, after)
  // Runs for every act on a summons, deletion and restoring included, and gets the row with
  // `deleted_at` already set or cleared.
  if (path === summons) followWithLetter(call, after)
  // A deleted row stays in the store with its `deleted_at`; only the log shows it as gone, by a
  // null new value.
  log(call, path, act, before, act === 'DELETE' ? null : after)
  return { data: show(call, path, after) }
}

/** The declaration that all six kinds share: the recycle bin, the log, and the student. */
function kept(path: Kind, read: Who, date: string, searched: string[], more: Action[] = []) {
  return {
    one: { Siswa: 'academic/siswa' as const },
    // Worked out per viewer, so two people can get different links from the same row. A case has
    // no case to link to and goes without `links`.
    derive: (row: Doc, viewer: Viewer) => ({
      Siswa: studentThen(viewer, { siswa_id: text(row.siswa_id), tanggal: text(row[date]) }),
      ...(path !== cases && links(row, viewer)),
    }),
    filters: {
      siswa_id: 'id' as const,
      // Only the exact text `true` asks for deleted rows; any other value asks for the live ones.
      show_deleted: (row: Doc, wanted: string) => !!row.deleted_at === (wanted === 'true'),
      ...studentFilters(date, ...searched),
    },
    // When the bin is asked for, the preset has to be empty: `deleted_at: null` beside the filter
    // above would ask for rows that are both live and deleted.
    preset: ({ query }: Call) => (query.show_deleted === 'true' ? {} : { deleted_at: null }),
    stamp: ({ user }: Call) => ({ petugas_id: user.id, created_at: new Date().toISOString() }),
    saved: (call: Call, row: Doc, before?: Doc) => {
      // The ordinary update does not pass through `change`, so the bin is guarded here again. A
      // deleted record has to be restored before it can be edited.
      if (before?.deleted_at) throw new Refusal(404, 'Data tidak ditemukan.')
      checkStudent(call, { siswa_id: row.siswa_id })
      // A linked case must belong to the same student. An id that finds no case yields undefined,
      // which does not match the row's student either.
      if (row.kasus_bk_id && call.records.get(cases, row.kasus_bk_id)?.siswa_id !== row.siswa_id) {
        throw new Refusal(422, 'Kasus ini bukan milik siswa tersebut.')
      }
      // Comes after the checks, so a refused save leaves no entry.
      log(call, path, before ? 'UPDATE' : 'CREATE', before ?? null, row)
    },
    read,
    write: counsellors,
    actions: [
      ...more,
      studentList(path, read),
      {
        method: 'delete',
        path: `${path}/:id`,
        who: counsellors,
        run: (call) =>
          change(call, path, 'DELETE', () => ({ deleted_at: new Date().toISOString(), deleted_by: call.user.id })),
      },
      {
        method: 'post',
        path: `${path}/:id/restore`,
        who: 'bk.recyclebin.restore',
        run: (call) => change(call, path, 'RESTORE', () => ({ deleted_at: null, deleted_by: null })),
      },
    ] satisfies Action[],
  }
}

/** A linked case is shown only to those who may read it. */
const links = (row: Doc, viewer: Viewer) => ({
  KasusBK: embedded(viewer, cases, row.kasus_bk_id),
  Petugas: { full_name: viewer.records.get('user', row.petugas_id)?.full_name ?? null },
})

const visibility = is.oneOf('SENSITIVE', 'LIMITED', 'PUBLIC')

const ofCases = kept(
  cases,
  byVisibility,
  'tanggal_kasus',
  ['judul'],
  [
    action({
      method: 'post',
      path: `${cases}/:id/close`,
      who: counsellors,
      body: { catatan_selesai: is.text },
      // The body is spread first, so the fixed fields below win over anything it holds.
      run: (call) =>
        change(call, cases, 'CLOSE', () => ({
          ...call.body,
          status: 'SELESAI' as const,
          closed_at: new Date().toISOString(),
          closed_by: call.user.id,
        })),
    }),
    {
      method: 'post',
      path: `${cases}/:id/reopen`,
      who: counsellors,
      run: (call) =>
        change(call, cases, 'REOPEN', ({ status }) => {
          // Reopening leads to PROSES whatever the status was before closing. The closing note
          // stays, because `change` overwrites only the fields returned here.
          if (status !== 'SELESAI') throw new Refusal(409, 'Kasus ini belum ditutup.')
          return { status: 'PROSES' as const, closed_at: null, closed_by: null }
        }),
    },
  ],
)

/**
 * The session's own visibility counts here, not that of its case. A reader of a PUBLIC session may
 * thus find `KasusBK` empty. The student himself reads PUBLIC sessions only.
 */
const ofSessions = kept('bpbk/konseling', [...byVisibility, besides(own.student(), isPublic)], 'tanggal', ['masalah'])

const ofSummons = kept(
  summons,
  // Until it is sent, it is the counsellor's draft.
  [...inside, besides(own.homeroomStudents()), besides(own.student(), ({ status }) => status !== 'BARU')],
  'tanggal_pemanggilan',
  ['alasan'],
  [
    {
      method: 'post',
      path: `${summons}/:id/send-whatsapp-parent`,
      who: counsellors,
      run: (call) => {
        // Sending happens inside the callback, after the check for deletion, so nothing goes out
        // for a summons in the bin.
        const answer = change(call, summons, 'SEND', (row) => {
          sendSummons(call, row)
          return {}
        })
        return { ...answer, message: withoutNumber(call) }
      },
    },
  ],
)

const ofReferrals = kept(referrals, [...inside, homeroomOfCase], 'tanggal_rujukan', ['pihak_rujukan', 'alasan_rujukan'])

function auditLog({ records, query }: Call) {
  const wanted = (query.search ?? '').trim().toLowerCase()
  // Names are joined before the search, so a user's full name can be found too. The search runs
  // over the whole entry as JSON, old and new values and field names included. Entries are stored
  // oldest first, and the reversal puts the newest on top.
  const rows = records
    .find(logs)
    .map((entry) => ({ ...entry, User: { full_name: records.get('user', entry.user_id)?.full_name ?? null } }))
    .filter((entry) => (['entity', 'action'] as const).every((field) => !query[field] || entry[field] === query[field]))
    .filter((entry) => !wanted || JSON.stringify(entry).toLowerCase().includes(wanted))
    .reverse()
  const { data: list, pagination } = paged(query, rows)
  return { data: { list, pagination } }
}

/** The counselling desk's records. Each is shown only to those whom its visibility allows. */
export const counselling: Family = {
  actions: [
    ...resource(cases, {
      ...ofCases,
      search: ['judul'],
      latest: 'tanggal_kasus',
      saved: (call, row, before) => {
        // This hook replaces the one spread in from `ofCases`, so the shared checks and the log
        // entry have to be called explicitly, and first.
        ofCases.saved(call, row, before)
        // The form, too, may finish a case or take it up again.
        const isClosed = row.status === 'SELESAI'
        // Writes only when status and closing time disagree. Setting an open case to SELESAI
        // stamps the present moment; editing the title of a closed case keeps its first closing
        // time; moving it back to PROSES clears it.
        if (isClosed !== !!row.closed_at)
          call.records.put(cases, { ...row, closed_at: isClosed ? new Date().toISOString() : null })
      },
      filters: { ...ofCases.filters, status: 'text', kategori: 'text', prioritas: 'text' },
      brief: ['id', 'judul', 'status', 'siswa_id', 'Siswa'],
      required: { judul: 'Judul kasus wajib diisi.', tanggal_kasus: 'Tanggal kasus wajib diisi.' },
      defaults: { kategori: 'KEDISIPLINAN', prioritas: 'SEDANG', status: 'TERBUKA', visibility: 'SENSITIVE' },
      fields: {
        ...texts('judul', 'keterangan'),
        siswa_id: is.id,
        kategori: is.oneOf('KEDISIPLINAN', 'AKADEMIS', 'PRIBADI', 'SOSIAL'),
        prioritas: is.oneOf('RENDAH', 'SEDANG', 'TINGGI'),
        status: is.oneOf('TERBUKA', 'PROSES', 'RUJUKAN', 'SELESAI'),
        visibility,
        tanggal_kasus: is.date,
      },
      // The duty desk hands over students who stay away, and a homeroom teacher's referral needs its case.
      create: [
        ...counsellors,
        'affairs.permits.manage',
        ...dutyStaff,
        where(own.homeroomStudents(), ({ visibility: level }) => level === 'LIMITED'),
      ],
    }),
    ...resource('bpbk/konseling', {
      ...ofSessions,
      search: ['masalah'],
      latest: 'tanggal',
      filters: { ...ofSessions.filters, status: 'text', tipe: 'text' },
      required: { masalah: 'Masalah wajib diisi.', tanggal: 'Tanggal wajib diisi.' },
      defaults: { tipe: 'INDIVIDU', status: 'PROSES', visibility: 'SENSITIVE' },
      fields: {
        ...texts('masalah', 'solusi'),
        siswa_id: is.id,
        kasus_bk_id: is.id,
        tanggal: is.date,
        tipe: is.oneOf('INDIVIDU', 'KELOMPOK', 'KARIR'),
        status: is.oneOf('PROSES', 'SELESAI'),
        visibility,
      },
    }),
    ...resource(summons, {
      ...ofSummons,
      saved: (call, row, before) => {
        // The shared checks come first, so the letter is not touched for a summons that they
        // refuse.
        ofSummons.saved(call, row, before)
        correctLetter(call, row, before)
      },
      search: ['alasan'],
      latest: 'tanggal_pemanggilan',
      filters: { ...ofSummons.filters, status: 'text' },
      // The minutes are the counsellors' own.
      visible: (row, { can }) => (can(...inside) ? row : { ...row, keterangan_pertemuan: null }),
      required: { alasan: 'Alasan wajib diisi.', tanggal_pemanggilan: 'Tanggal pemanggilan wajib diisi.' },
      defaults: { status: 'BARU' },
      fields: {
        ...texts('alasan', 'waktu_pertemuan', 'tempat_pertemuan', 'keterangan_pertemuan'),
        siswa_id: is.id,
        kasus_bk_id: is.id,
        tanggal_pemanggilan: is.date,
        status: is.oneOf('BARU', 'DIKIRIM', 'HADIR', 'TIDAK_HADIR'),
      },
    }),
    ...resource('bpbk/home-visit', {
      ...kept('bpbk/home-visit', inside, 'tanggal', ['alasan']),
      search: ['alasan'],
      latest: 'tanggal',
      required: { alasan: 'Alasan wajib diisi.', tanggal: 'Tanggal wajib diisi.' },
      fields: { ...texts('alasan', 'hasil'), siswa_id: is.id, tanggal: is.date, foto_dokumen_id: is.id },
    }),
    ...resource('bpbk/asesmen', {
      ...kept('bpbk/asesmen', inside, 'tanggal', ['nama_asesmen']),
      search: ['nama_asesmen'],
      latest: 'tanggal',
      required: { nama_asesmen: 'Nama asesmen wajib diisi.', tanggal: 'Tanggal wajib diisi.' },
      fields: {
        ...texts('nama_asesmen', 'hasil_skor', 'keterangan'),
        siswa_id: is.id,
        tanggal: is.date,
        dokumen_id: is.id,
      },
    }),
    ...resource(referrals, {
      ...ofReferrals,
      search: ['pihak_rujukan'],
      latest: 'tanggal_rujukan',
      required: { pihak_rujukan: 'Pihak rujukan wajib diisi.', alasan_rujukan: 'Alasan rujukan wajib diisi.' },
      fields: {
        ...texts('pihak_rujukan', 'alasan_rujukan', 'progres_terakhir'),
        kasus_bk_id: is.id,
        tanggal_rujukan: is.date,
      },
      // The student comes from the case and is not a field of the form, so a new referral cannot
      // name a different one. The date falls back to today, which is why it is not among the
      // required fields.
      stamp: (call) => ({
        ...ofReferrals.stamp(call),
        siswa_id: found(call.records.get(cases, call.body.kasus_bk_id)).siswa_id,
        tanggal_rujukan: call.body.tanggal_rujukan ?? today(),
      }),
      saved: (call, row, before) => {
        ofReferrals.saved(call, row, before)
        const kasus = found(call.records.get(cases, row.kasus_bk_id))
        // Only a new referral moves its case on. A case in PROSES becomes RUJUKAN; a second
        // referral finds it there and changes nothing, and a closed case stays closed.
        if (before || /RUJUKAN|SELESAI/.test(text(kasus.status))) return
        call.records.put(cases, { ...kasus, status: 'RUJUKAN' })
        // The case was stored directly, past its own `saved` hook, so its change has to be logged
        // by hand.
        log(call, cases, 'UPDATE', kasus, { ...kasus, status: 'RUJUKAN' })
      },
      create: [...counsellors, homeroomOfCase],
    }),
    { method: 'get', path: logs, who: counsellors, run: auditLog },
  ],
  seeds: { cakrawala: counsellingSeeds },
}
