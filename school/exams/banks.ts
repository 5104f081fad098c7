/*
 * Keeps the question banks of exams: who owns and shares them, and the questions inside. Requests
 * that change a bank or its questions first fetch the bank through `bankOf`, which applies the
 * action's `who` to the stored row; a new bank is checked in `saveBank` instead. Answers about
 * banks are shaped by `showBank`, which leaves the questions out. `saveQuestion` also serves the
 * bulk import, and leaves it to its callers to announce the change. Questions are numbered from 1
 * without gaps, so adding, moving or removing one may rewrite its neighbours.
 */
import { may, staff } from '../engine/access.ts'
import { action, forbidden, found, Refusal, type Call, type CallWith, type Family } from '../engine/action.ts'
import { is, required, texts, type BodyOf } from '../engine/body.ts'
import type { Records, Row } from '../engine/store.ts'
import {
  announceChange,
  authors,
  bankOwners,
  bankReaders,
  bankWriters,
  itemsOf,
  overseers,
  questionsOf,
  type Bank,
  type Reader,
} from './access.ts'
import { mendPapers } from './paper.ts'
import { scoreAgain } from './participants.ts'
import { seedBanks, seedPapers, seedQuestions } from './seeds/banks.ts'

const path = 'cbt/bank-soal'

/**
 * Passes on two fields of the teacher's record and no more, since all staff may see the result. An
 * unknown id gives null.
 */
function teacher(records: Reader, id: unknown) {
  const guru = records.get('academic/guru', id)
  return guru ? { nama_guru: guru.nama_guru, nip: guru.nip } : null
}

/** A bank as all staff may see it: it counts its questions and shows none. */
export function showBank(records: Reader, { kontributor = [], ...bank }: Bank) {
  const mapel = records.get('academic/mapel', bank.mapel_id)
  const unit = records.get('kurikulum/unit-pengajaran', bank.unit_pengajaran_id)
  const jumlah_soal = records.find('cbt/soal', { bank_soal_id: bank.id }).length
  // The bank's fields are spread first, so the fresh count and the looked-up records win over
  // stored fields of the same name. `kontributor` is taken out above and returns only as
  // `Kontributor`, with names.
  return {
    ...bank,
    jumlah_soal,
    _count: { Soal: jumlah_soal },
    display_mapel: mapel?.nama_mapel,
    Guru: teacher(records, bank.guru_id),
    Mapel: mapel ? { ...mapel, kelompok_mapel: mapel.kelompok } : null,
    UnitPengajaran: unit ? { nama_unit: unit.nama_unit, Guru: teacher(records, unit.guru_id) } : null,
    Kontributor: kontributor.map((one) => ({ ...one, Guru: teacher(records, one.guru_id) })),
  }
}

function list(call: Call) {
  const { records, query } = call
  // A filter that is missing or empty in the query is dropped, not compared with an empty value.
  const filters = (['event_id', 'semester_id', 'tahun_pelajaran_id', 'mapel_id'] as const).filter(
    (field) => query[field],
  )
  // `guru_id` is kept out of the plain filters because a teacher's list also holds the banks that
  // they contribute to.
  const hasPart = ({ guru_id, kontributor = [] }: Bank) =>
    guru_id === query.guru_id || kontributor.some((one) => one.guru_id === query.guru_id)
  const banks = records
    .find(path, Object.fromEntries(filters.map((field) => [field, query[field]])))
    .filter((bank) => !query.guru_id || hasPart(bank))
  // `showBank` runs for the rows of the asked page only, while the total counts all that matched.
  return itemsOf(call, banks, (bank) => showBank(records, bank))
}

/**
 * Null is let through. For the target lists it replaces what was stored; for
 * `contributor_guru_ids` it counts as not sent.
 */
const ids = is.list(is.id).nullable()

/**
 * Serves both adding and changing, so no field is marked as required here: `saveBank` checks the
 * bank that results.
 */
const bankFields = {
  ...texts('kode_bank', 'judul', 'tingkat', 'jurusan'),
  guru_id: is.id,
  mapel_id: is.id,
  tahun_pelajaran_id: is.id,
  semester_id: is.id,
  event_id: is.id,
  unit_pengajaran_id: is.id,
  tingkat_num: is.number,
  jurusan_id: is.id,
  target_jurusan_ids: ids,
  target_kelas_ids: ids,
  alokasi_menit: is.number,
  acak_soal: is.flag,
  acak_opsi: is.flag,
  status: is.oneOf('DRAFT', 'PUBLISHED'),
  is_shared: is.flag,
  auto_sync_kolaborasi: is.flag,
  contributor_guru_ids: ids,
}

/**
 * Adds a bank, or changes the one that was there `before`. The checks look at the merged bank, so
 * a change may send just the fields that differ. The owner is checked again on the result, because
 * `guru_id` itself may have been changed.
 */
function saveBank(call: CallWith<typeof bankFields>, before?: Bank) {
  const { records } = call
  // The ids become `kontributor` entries below, and the sync flag is not stored.
  const { contributor_guru_ids, auto_sync_kolaborasi: _, ...given } = call.body
  // Later spreads win: a new bank gets an id and starts as a draft, a stored one keeps its own id
  // and its status unless another is sent.
  const bank = { id: crypto.randomUUID(), status: 'DRAFT', ...before, ...given } as Bank
  if (!bank.kode_bank?.trim() || !bank.judul?.trim()) throw new Refusal(422, 'Kode dan judul bank soal wajib diisi.')
  if (!records.get('academic/guru', bank.guru_id)) throw new Refusal(422, 'Guru penyusun soal wajib dipilih.')
  if (!records.get('academic/mapel', bank.mapel_id)) throw new Refusal(422, 'Mata pelajaran wajib dipilih.')
  // Only the committee writes in another teacher's name.
  if (!may(bankOwners, call, bank)) throw forbidden()
  // A session was arranged for its subject, and its scores go into that subject's sheets.
  if (before && before.mapel_id !== bank.mapel_id && records.find('cbt/jadwal', { bank_soal_id: bank.id }).length) {
    throw new Refusal(409, 'Mata pelajaran tidak dapat diganti karena bank soal ini sudah dipakai dalam sesi ujian.')
  }
  // Who may only read is not among the ids that the form sends, and stays.
  const readers = before?.kontributor?.filter(
    (one) => !one.can_edit_soal && !contributor_guru_ids?.includes(one.guru_id),
  )
  // Repeated ids, the owner and unknown teachers drop out.
  const writers = [...new Set(contributor_guru_ids)]
    .filter((id) => id !== bank.guru_id && records.get('academic/guru', id))
    .map((guru_id) => ({ guru_id, can_edit_soal: true }))
  // Say A writes and B reads. Sending [C] leaves C writing and B reading; sending [B] makes B a
  // writer; an empty list leaves B reading. Without a list nothing changes.
  const kontributor = contributor_guru_ids ? [...writers, ...(readers ?? [])] : before?.kontributor
  records.put(path, { ...bank, kontributor })
  if (before) passOnShuffling(records, bank, before)
  announceChange(call)
  return { data: showBank(records, { ...bank, kontributor }) }
}

/** What its author changes after a session was published holds there, too, unless the session has gone its own way. */
function passOnShuffling(records: Records, { id, acak_soal, acak_opsi }: Bank, before: Bank) {
  // Saving a bank for another reason must not touch its sessions.
  if (acak_soal === before.acak_soal && acak_opsi === before.acak_opsi) return
  // Sessions past the draft status keep the order that they were set up with.
  for (const jadwal of records.find('cbt/jadwal', { bank_soal_id: id, status: 'DRAFT' })) {
    const { shuffle_questions, shuffle_options } = jadwal.setting_keamanan
    // A session follows while its setting equals the bank's former one, where a missing bank value
    // counts as true. If the bank goes from false to true, a session at false becomes true. Had
    // the bank been true before, a session at false would have differed by choice and would stay.
    const setting_keamanan = {
      ...jadwal.setting_keamanan,
      ...(shuffle_questions === (before.acak_soal ?? true) && { shuffle_questions: acak_soal ?? true }),
      ...(shuffle_options === (before.acak_opsi ?? true) && { shuffle_options: acak_opsi ?? true }),
    }
    records.put('cbt/jadwal', { ...jadwal, setting_keamanan })
  }
}

/** Who is named twice keeps the last word. */
function share(call: Call, bank: Bank, named: { guru_id: string; can_edit_soal?: boolean | null }[]) {
  // A Map keeps the last value set for a key: [A may edit, A may not] ends as one A who may not. A
  // missing or null `can_edit_soal` gives the right to edit. The result replaces the whole former
  // list.
  const kontributor = [...new Map(named.map(({ guru_id, can_edit_soal }) => [guru_id, can_edit_soal !== false]))]
    .filter(([id]) => id !== bank.guru_id && call.records.get('academic/guru', id))
    .map(([guru_id, can_edit_soal]) => ({ guru_id, can_edit_soal }))
  call.records.put(path, { ...bank, kontributor })
  announceChange(call)
  return { data: showBank(call.records, { ...bank, kontributor }).Kontributor }
}

/** Adds whoever teaches the subject in the bank's classes, or else in its grade. */
function shareWithColleagues(call: Call) {
  const bank = bankOf(call)
  const { mapel_id, tahun_pelajaran_id, target_kelas_ids: classes } = bank
  // Assignments of the whole year count, whatever their semester. A teacher with several classes
  // turns up several times, and `share` merges them.
  const colleagues = call.records
    .find('kurikulum/guru-mapel', { mapel_id, tahun_pelajaran_id })
    .filter(({ kelas_id }) =>
      classes?.length
        ? classes.includes(kelas_id as string)
        : Number(call.records.get('academic/kelas', kelas_id)?.tingkat) === bank.tingkat_num,
    )
    .map(({ guru_id }) => ({ guru_id: guru_id as string }))
  // The present contributors come last because the last word counts: a colleague who may only read
  // is not made a writer by the sync.
  return share(call, bank, [...colleagues, ...(bank.kontributor ?? [])])
}

function removeBank(call: Call) {
  const { records } = call
  const { id } = bankOf(call)
  // Sessions point to their bank by id, for its subject, its questions and its contributors.
  if (records.find('cbt/jadwal', { bank_soal_id: id }).length) {
    throw new Refusal(409, 'Bank soal ini sudah dipakai dalam sesi ujian dan tidak dapat dihapus.')
  }
  // Questions and papers go with their bank: they are found by its id, and would be left without
  // an owner.
  for (const soal of questionsOf(records, id)) records.remove('cbt/soal', soal.id)
  for (const paper of records.find('cbt/naskah', { bank_soal_id: id })) records.remove('cbt/naskah', paper.id)
  records.remove(path, id)
  announceChange(call)
  return { data: null }
}

/** The bank that the address names, if the action's `who` reaches it. */
export const bankOf = (call: Call, id: unknown = call.id) => call.allowed(call.records.get(path, id))

/**
 * The bank's id is no field here: it comes from the address or the stored question, so a body
 * cannot move a question to another bank.
 */
export const questionFields = {
  nomor_urut: is.number,
  jenis_soal: is.oneOf('PG'),
  unit_pengajaran_id: is.id,
  ...texts('konten_pertanyaan', 'gambar_stimulus_url', 'kunci_jawaban', 'pembahasan'),
  bobot: is.number,
  opsi_jawaban_json: is.list(is.object({ kode: required(is.text), ...texts('teks', 'gambar_url') })),
}

/** Adds a question to a bank, or changes the one that was there `before`. Who has begun keeps what they were given. */
export function saveQuestion(call: Call, bank: Bank, given: BodyOf<typeof questionFields>, before?: Row<'cbt/soal'>) {
  const { records } = call
  const merged = { id: crypto.randomUUID(), jenis_soal: 'PG', ...before, ...given, bank_soal_id: bank.id }
  // A missing or null weight becomes 1. A weight of 0 is kept by `??` and refused below.
  const soal = { ...merged, bobot: merged.bobot ?? 1 } as Row<'cbt/soal'>
  const options = soal.opsi_jawaban_json ?? []
  if (!soal.konten_pertanyaan?.trim()) throw new Refusal(422, 'Pertanyaan wajib diisi.')
  if (options.length < 2 || options.length > 5) throw new Refusal(422, 'Soal memerlukan 2 sampai 5 pilihan jawaban.')
  // Compared exactly, letter case included. A missing key is refused, too.
  if (!options.some(({ kode }) => kode === soal.kunci_jawaban)) {
    throw new Refusal(422, 'Kunci jawaban harus salah satu pilihan jawaban.')
  }
  if (soal.bobot < 0.1) throw new Refusal(422, 'Bobot soal minimal 0,1.')
  // This also stores the question, so it must come before the papers and scores are brought up to
  // date.
  placeQuestion(records, soal, before?.nomor_urut)
  // Only a changed question can already stand in a paper or have been answered; a new one needs
  // neither step.
  if (before) {
    mendPapers(records, soal)
    scoreAgain(call, bank.id)
  }
  // Read again because the stored number may differ from the one in `soal`: 99 in a bank of three
  // others is stored as 4.
  return records.get('cbt/soal', soal.id)!
}

/** Puts a question where its number says, and numbers the others around it. */
function placeQuestion(records: Records, soal: Row<'cbt/soal'>, former?: number) {
  const { bank_soal_id } = soal
  // Without a number the question goes to the end.
  const wanted = soal.nomor_urut ?? Infinity
  const others = questionsOf(records, bank_soal_id).filter(({ id }) => id !== soal.id)
  // One that moves down passes the question that had the number.
  const isAhead = ({ nomor_urut }: typeof soal) => nomor_urut < wanted || (nomor_urut === wanted && wanted > former!)
  // With A1 B2 C3, moving A to 3 puts B and C ahead and gives B1 C2 A3. Moving C to 1 puts nobody
  // ahead and gives C1 A2 B3. A new question has no `former`, so the comparison is false and it
  // goes before the one that had its number.
  const place = others.filter(isAhead).length
  others.toSpliced(place, 0, soal).forEach((one, n) => {
    // The question itself is written even if its number stays, as this is where its new content is
    // saved. The others are written only when their number changes.
    if (one === soal || one.nomor_urut !== n + 1) records.put('cbt/soal', { ...one, nomor_urut: n + 1 })
  })
}

/**
 * Without `only` the bank is emptied.
 */
function removeQuestions(call: Call, bank: Bank, only?: string) {
  const { records } = call
  for (const { id } of questionsOf(records, bank.id)) if (!only || id === only) records.remove('cbt/soal', id)
  // Closes the gap: after 2 of 4 is removed, 3 and 4 become 2 and 3.
  questionsOf(records, bank.id).forEach((soal, n) => records.put('cbt/soal', { ...soal, nomor_urut: n + 1 }))
  announceChange(call)
  return { data: null }
}

export const examBanks: Family = {
  actions: [
    { method: 'get', path, who: staff, run: list },
    {
      method: 'get',
      path: `${path}/:id`,
      who: staff,
      run: ({ records, id }) => ({ data: showBank(records, found(records.get(path, id))) }),
    },
    action({ method: 'post', path, who: authors, body: bankFields, run: (call) => saveBank(call) }),
    action({
      method: 'put',
      path: `${path}/:id`,
      who: bankOwners,
      body: bankFields,
      // `bankOf` checks the right to the bank as stored, and `saveBank` the right to the bank as
      // it would become.
      run: (call) => saveBank(call, bankOf(call)),
    }),
    { method: 'delete', path: `${path}/:id`, who: bankOwners, run: removeBank },
    {
      method: 'get',
      path: `${path}/:id/kontributor`,
      who: bankReaders,
      run: (call) => ({ data: showBank(call.records, bankOf(call)).Kontributor }),
    },
    action({
      method: 'put',
      path: `${path}/:id/kontributor`,
      who: bankOwners,
      body: { kontributor: required(is.list(is.object({ guru_id: required(is.id), can_edit_soal: is.flag }))) },
      run: (call) => share(call, bankOf(call), call.body.kontributor),
    }),
    { method: 'post', path: `${path}/:id/kontributor/sync`, who: bankOwners, run: shareWithColleagues },
    {
      method: 'get',
      path: `${path}/:id/soal`,
      who: [...bankReaders, overseers],
      // Whole questions go out here, answer keys included, so fewer people are admitted than to
      // the bank itself.
      run: (call) => ({ data: questionsOf(call.records, bankOf(call).id) }),
    },
    action({
      method: 'post',
      path: `${path}/:id/soal`,
      who: bankWriters,
      body: questionFields,
      run: (call) => {
        announceChange(call)
        return { data: saveQuestion(call, bankOf(call), call.body) }
      },
    }),
    {
      method: 'delete',
      path: `${path}/:id/soal`,
      who: bankWriters,
      // No question id is passed, so all the bank's questions go, while the bank stays.
      run: (call) => removeQuestions(call, bankOf(call)),
    },
    action({
      method: 'put',
      path: 'cbt/soal/:id',
      who: bankWriters,
      body: questionFields,
      // The address names a question, but the rules are about banks: the right is checked on the
      // bank that the stored question belongs to.
      run: (call) => {
        const before = found(call.records.get('cbt/soal', call.id))
        announceChange(call)
        return { data: saveQuestion(call, bankOf(call, before.bank_soal_id), call.body, before) }
      },
    }),
    {
      method: 'delete',
      path: 'cbt/soal/:id',
      who: bankWriters,
      // Here `call.id` is the question's, so the bank's id must be passed to `bankOf` rather than
      // left to its default.
      run: (call) =>
        removeQuestions(call, bankOf(call, found(call.records.get('cbt/soal', call.id)).bank_soal_id), call.id),
    },
  ],
  seeds: { cakrawala: { [path]: seedBanks, 'cbt/soal': seedQuestions, 'cbt/naskah': seedPapers } },
}
