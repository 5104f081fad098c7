/*
 * Gathers the requests of the exam module in one object, `cbtApi`, put together from five groups:
 * banks, questions, sessions, the exam room and the committee. Most go through `ask`, which hands
 * out only the data of an answer, or through `getList` for lists, and many answers pass a cleaner
 * before a caller sees them. Updates of banks and sessions first read what is stored and send it
 * along with the changes. The option objects near the top say for each request how a repetition is
 * to be regarded.
 */
import type { Method, RequestOptions } from '@/core/client'
import { getList } from '@/core/lists'
import { chosen, getRecord, quietly, type Raw } from '@/core/records'
import { apiRequest } from '@/core/request'
import type { PublicMatrix } from '@/exams/coverage/rules'

import {
  cleanBank,
  cleanEvent,
  cleanJadwal,
  cleanMyExam,
  cleanParticipant,
  cleanResult,
  cleanSoal,
  cleanStart,
  cleanSummary,
  type RawBank,
  type RawJadwal,
  type RawSummary,
} from './answers'
import { isFollowUp } from './rules'
import type * as Exam from './rules'

/** The `data` of an answer. */
const ask = async <Data = unknown>(method: Method, path: string, data?: object, options?: RequestOptions) =>
  (await apiRequest<Data>(method, path, { ...options, data })).data

/**
 * Ids go into paths encoded, so that a slash or question mark in one cannot change which path is
 * asked.
 */
const part = encodeURIComponent
/**
 * For requests that may go out a second time when the first answer is lost.
 */
const again = { repeatable: true }
/** Deletes answers: a second try must not take what students have written since. */
const anew = { event: true }
const bank = (id: string) => `/cbt/bank-soal/${part(id)}`
const jadwal = (id: string) => `/cbt/jadwal/${part(id)}`
const engine = (id: string) => `/cbt/engine/jadwal/${part(id)}`
const events = '/cbt/settings/events'
const nudges = '/cbt/settings/nudge-history'
/**
 * With a key the path is narrowed to it: 'a b' gives /public/cbt/a%20b. Without one it is
 * /public/cbt.
 */
const open = (key?: string) => `/public/cbt${key ? `/${part(key)}` : ''}`

/** A change goes with the whole record as it is stored by now, so that it undoes nobody else's. */
const whole = <Record extends object>(stored: Record, names: readonly (keyof Record)[]) =>
  Object.fromEntries(names.flatMap((name) => (stored[name] === undefined ? [] : [[name, stored[name]]])))

/**
 * What an update of a bank sends back from the stored record. A field that is not listed goes out
 * only if the caller changes it, so a new field of the bank belongs here as well. Contributors are
 * missing because `updateBankSoal` derives them.
 */
const bankFields = [
  'kode_bank',
  'judul',
  'guru_id',
  'mapel_id',
  'tahun_pelajaran_id',
  'semester_id',
  'event_id',
  'unit_pengajaran_id',
  'tingkat',
  'tingkat_num',
  'jurusan',
  'jurusan_id',
  'target_jurusan_ids',
  'target_kelas_ids',
  'alokasi_menit',
  'acak_soal',
  'acak_opsi',
  'status',
  'is_shared',
] as const

/**
 * The same for sessions. The security settings are not listed because `updateJadwal` merges them
 * key by key.
 */
const sessionFields = [
  'bank_soal_id',
  'tahun_pelajaran_id',
  'semester_id',
  'nama_sesi',
  'tanggal_mulai',
  'tanggal_selesai',
  'durasi_menit',
  'toleransi_terlambat_menit',
  'target_kelas_ids',
] as const

/** Without a limit, a first page may come that does not tell of more. */
const [BANKS, SESSIONS] = [{ limit: 200 }, { limit: 500 }]

/**
 * An answer without an event stays undefined; cleaning it would make up a blank event.
 */
const savedEvent = (raw?: Raw<Exam.CbtEvent> | null) => (raw ? cleanEvent(raw) : undefined)

const getBankSoalById = async (id: string) => cleanBank(await getRecord<RawBank>(bank(id)))

/**
 * In the list, the filter is spread after the default limit, so a value of its own would win.
 */
const banks = {
  getBankSoalList: (params: Exam.BankFilter = {}) =>
    getList('/cbt/bank-soal', { params: { ...BANKS, ...chosen(params) }, clean: cleanBank, place: 'data.items' }),
  getBankSoalById,
  // `proposed` travels as an option beside the body and not in it. It is copied, so leaving it out
  // gives an empty object.
  async createBankSoal(body: Exam.BankBody, proposed?: { kode_bank?: string }) {
    type Made = { id?: string; data?: { id?: string } } | undefined
    const made = await ask<Made>('post', '/cbt/bank-soal', body, { proposed: { ...proposed } })
    // The new id may stand at the top of the answer or one level down in its `data`. It is
    // undefined if neither has it.
    return { id: made?.id ?? made?.data?.id }
  },
  // Sends the stored fields, then the contributors, then the changes; the later ones win. A caller
  // can therefore pass just the field that changed.
  async updateBankSoal(id: string, changes: Exam.BankBody) {
    // Read raw and not through `getBankSoalById`: cleaning would turn absent fields into blanks,
    // and `whole` would then send those as if they had been stored.
    const stored = await getRecord<RawBank>(bank(id))
    // Contributors without a `can_edit_soal` count as editors; only an explicit false leaves one
    // out. If the record has no list, this is undefined and JSON drops the key.
    const authors = stored.Kontributor?.filter((one) => one.can_edit_soal !== false).map((one) => one.guru_id)
    return ask('put', bank(id), { ...whole(stored, bankFields), contributor_guru_ids: authors, ...changes })
  },
  deleteBankSoal: (id: string) => ask('delete', bank(id)),
  duplicateBankSoal: (id: string, guru_id?: string) => ask('post', `${bank(id)}/duplicate`, guru_id ? { guru_id } : {}),
  rolloverBankSoal: (request: Exam.RolloverRequest) =>
    ask<{ created_count: number } | undefined>('post', '/cbt/bank-soal/rollover', request),
  getBankContributors: (id: string) => getList<Exam.Kontributor>(`${bank(id)}/kontributor`),
  updateBankContributors: (id: string, body: { kontributor: Exam.Kontributor[] }) =>
    ask('put', `${bank(id)}/kontributor`, body),
  syncBankContributors: (id: string) => ask('post', `${bank(id)}/kontributor/sync`, undefined, again),
}

const questions = {
  // Sorted by number here, whatever order the answer has. Questions without a number were given 0
  // by `cleanSoal` and come first.
  getSoalList: async (bankId: string) =>
    (await getList(`${bank(bankId)}/soal`, { clean: cleanSoal })).sort((a, b) => a.nomor_urut - b.nomor_urut),
  createSoal: (bankId: string, soal: Exam.SoalBody) => ask('post', `${bank(bankId)}/soal`, soal),
  updateSoal: (id: string, soal: Partial<Exam.SoalBody>) => ask('put', `/cbt/soal/${part(id)}`, soal),
  deleteSoal: (id: string) => ask('delete', `/cbt/soal/${part(id)}`),
  clearAllSoal: (bankId: string) => ask('delete', `${bank(bankId)}/soal`),
  bulkImportSoal: (bankId: string, items: Exam.SoalBody[]) =>
    ask<{ importedCount: number } | undefined>('post', `${bank(bankId)}/soal/bulk-import`, { items }),
  parseGoogleForm: (url: string) =>
    ask<Exam.OnlineForm | undefined>('post', '/cbt/bank-soal/parse-google-form', { url }, again),
}

const getJadwalById = async (id: string) => cleanJadwal(await getRecord<RawJadwal>(jadwal(id)))

const sessions = {
  getJadwalList: (params: Exam.JadwalFilter = {}) =>
    getList('/cbt/jadwal', { params: { ...SESSIONS, ...chosen(params) }, clean: cleanJadwal }),
  getJadwalById,
  createJadwal: (session: Exam.JadwalBody, proposed?: Pick<Exam.JadwalBody, 'tanggal_mulai' | 'tanggal_selesai'>) =>
    ask('post', '/cbt/jadwal', session, { proposed: { ...proposed } }),
  // Works like `updateBankSoal`, but from the cleaned session, whose classes are under
  // `target_kelas_ids` even where they came as `kelas_ids`.
  async updateJadwal(id: string, changes: Exam.JadwalBody) {
    const stored = await getJadwalById(id)
    // Merged by key, so that changing one setting leaves the others as stored.
    const setting_keamanan = { ...stored.setting_keamanan, ...changes.setting_keamanan }
    // For a follow-up session the flag goes along as true. Otherwise it is undefined and does not
    // appear in the JSON at all.
    const kept = { ...whole(stored, sessionFields), bypass_overlap_guard: isFollowUp(stored) || undefined }
    // The merged settings have to come last: `changes` may hold a partial `setting_keamanan`,
    // which would otherwise replace the whole.
    return ask('put', jadwal(id), { ...kept, ...changes, setting_keamanan })
  },
  deleteJadwal: (id: string) => ask('delete', jadwal(id)),
  bulkCreateJadwal: (items: Exam.JadwalBody[]) =>
    ask<Exam.BulkCreated | undefined>('post', '/cbt/jadwal/bulk-create', { items }),
  bulkDeleteJadwal: (request: Exam.BulkDeleteRequest) =>
    ask<{ message?: string } | undefined>('post', '/cbt/jadwal/bulk-delete', request),
  bulkUpdatePlotting: (items: Exam.PlottingItem[]) =>
    ask<{ updated_count: number } | undefined>('patch', '/cbt/jadwal/bulk-plotting', { items }),
  regenerateToken: (id: string) =>
    ask<{ token_ujian: string } | undefined>('post', `${jadwal(id)}/regenerate-token`, undefined, again),
  activateJadwal: (id: string) => ask('post', `${jadwal(id)}/activate`, undefined, again),
  pauseJadwal: (id: string) => ask('post', `${jadwal(id)}/pause`, undefined, again),
  completeJadwal: (id: string) => ask('post', `${jadwal(id)}/complete`, undefined, again),
  // One request type for several actions, of which only 'RETAKE_ALL' costs students their answers.
  // It alone is sent as `anew`.
  bulkMonitoringAction: (request: Exam.BulkMonitoringRequest) =>
    ask('post', '/cbt/jadwal/bulk-monitoring-action', request, request.action === 'RETAKE_ALL' ? anew : again),
  getPesertaList: (id: string, params: { kelas_id?: string; tanpa_ttd?: boolean } = {}) =>
    getList(`${jadwal(id)}/peserta`, { params: chosen(params), clean: cleanParticipant }),
  // The same distinction for a single student: the mode 'retake' is sent as `anew`, the other
  // modes as repeatable.
  resetPeserta: (jadwalId: string, siswaId: string, mode: Exam.ResetMode) =>
    ask('post', `${jadwal(jadwalId)}/peserta/${part(siswaId)}/reset`, { mode }, mode === 'retake' ? anew : again),
  grantDispensasiTerlambat: (jadwalId: string, siswaId: string) =>
    ask('post', `${jadwal(jadwalId)}/peserta/${part(siswaId)}/dispensasi`, undefined, again),
  transferToRapor: (id: string, body: Exam.TransferRequest) =>
    ask<{ target_slot: Exam.RaporSlot; transferred_count: number } | undefined>(
      'post',
      `${jadwal(id)}/transfer-rapor`,
      body,
      again,
    ),
}

// The exam room words every refusal itself: none may lead a student away from the questions. All that it sends holds for
// its moment: after a lost answer, the first start would bring back minutes that are gone.
const inRoom = { ...quietly, ...again }
const room = {
  // No answer counts as no exams. Being a plain read, it goes out with `quietly` alone.
  getMyExams: async () =>
    ((await ask<Raw<Exam.MyExam>[] | undefined>('get', '/cbt/engine/my-exams', undefined, quietly)) ?? []).map(
      cleanMyExam,
    ),
  verifyToken: (token_ujian: string, jadwal_id?: string) =>
    ask<Exam.VerifiedExam>('post', '/cbt/engine/verify-token', { token_ujian, ...chosen({ jadwal_id }) }, inRoom),
  // Cleaned like the other answers, so the questions have their blanks and the settings have been
  // through `readSettings` before the room uses them.
  startExamSession: async (request: Exam.StartRequest) =>
    cleanStart(await ask<Exam.StartedExam>('post', '/cbt/engine/start', request, inRoom)),
  // The answer may bring the seconds that are left, or nothing at all, so callers have to cope
  // with both.
  syncAnswers: (jadwalId: string, request: Exam.SyncRequest) =>
    ask<{ sisa_waktu_detik?: number } | null | undefined>('post', `${engine(jadwalId)}/sync`, request, inRoom),
  recordViolation: (jadwalId: string, request: Exam.ViolationRequest) =>
    ask('post', `${engine(jadwalId)}/violation`, request, inRoom),
  // An empty answer becomes an empty result and not an error, so a submission that went through is
  // not shown as failed for want of a body.
  submitFinal: async (jadwalId: string, request: Exam.SubmitRequest) =>
    cleanResult((await ask<Exam.ExamResult | undefined>('post', `${engine(jadwalId)}/submit`, request, inRoom)) ?? {}),
}

const committee = {
  getEventsSummary: async () => cleanSummary(await ask<RawSummary | undefined>('get', events, undefined, quietly)),
  // The three event calls that change something and return it differ here: this one is not marked
  // repeatable, while `setActiveEvent` is, as choosing the same event twice ends in the same
  // state.
  upsertEvent: async (event: Exam.EventBody) => savedEvent(await ask('post', events, event)),
  setActiveEvent: async (event_id: string) =>
    savedEvent(await ask('post', `${events}/set-active`, { event_id }, again)),
  rolloverEvent: (request: object) => ask('post', `${events}/rollover`, request),
  // Goes past `ask`, so the caller receives the whole answer and not only its data.
  deleteEvent: (id: string) => apiRequest('delete', `${events}/${part(id)}`),
  // Marked as an event and not as repeatable, like the nudges below: each sending is a happening
  // of its own, and a second one would not be the same as the first.
  broadcastKandidatWa: <Outcome = unknown>(eventId: string, body: object) =>
    ask<Outcome>('post', `${events}/${part(eventId)}/kandidat-broadcast-wa`, body, { event: true }),
  getNudgeHistory: async () => (await ask<Exam.NudgeHistory | undefined>('get', nudges)) ?? {},
  recordNudge: async (target_key: string, sender_name?: string) =>
    (await ask<object | undefined>('post', nudges, { target_key, sender_name }, { event: true })) ?? {},
  getLoginCards: (kelas_id: string) => getList<Exam.LoginCardParticipant>('/cbt/kartu', { params: { kelas_id } }),
  // Fills every list and map that the matrix is read by, so an empty answer gives an empty matrix.
  // The banks go through `cleanBank` as in the signed-in list.
  async getPublicMatrix(key?: string): Promise<PublicMatrix> {
    const raw = await ask<Partial<PublicMatrix> | undefined>('get', `${open(key)}/matriks-soal`)
    return {
      ...raw,
      guruMapel: raw?.guruMapel ?? [],
      bankSoal: (raw?.bankSoal ?? []).map(cleanBank),
      guruPhoneMap: raw?.guruPhoneMap ?? {},
      nudgeHistory: raw?.nudgeHistory ?? {},
    }
  },
  recordPublicNudge: async (target_key: string, sender_name?: string, key?: string) =>
    (await ask<object | undefined>('post', `${open(key)}/nudge`, { target_key, sender_name }, { event: true })) ?? {},
}

/**
 * The groups are spread into one object, so a name used in two of them would silently be taken
 * from the later one. No method uses `this`, which lets callers pass them on by themselves.
 */
export const cbtApi = { ...banks, ...questions, ...sessions, ...room, ...committee }
