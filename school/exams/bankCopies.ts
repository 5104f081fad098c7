// Questions that come many at a time: from another bank, or from an import.
import { action, found, type Call, type Family } from '../engine/action.ts'
import { is, required } from '../engine/body.ts'
import type { Records, Row } from '../engine/store.ts'
import { announceChange, bankOwners, bankWriters, isCommittee, questionsOf, type Bank } from './access.ts'
import { bankOf, questionFields, saveQuestion, showBank } from './banks.ts'

const path = 'cbt/bank-soal'

/**
 * Maps a unit's id in the source to the one that the copy gets. An empty result leaves the copy,
 * or its question, without a unit.
 */
type UnitOf = (id?: string | null) => string | null | undefined

/**
 * Stores a copy of a bank and of its questions, each under a new id. What `changes` names wins
 * over the source; without `unitOf` the unit ids stay as they are.
 */
function copyBank(call: Call, source: Bank, changes: Partial<Bank>, unitOf: UnitOf = (id) => id) {
  const { records } = call
  const taken = new Set(records.find(path).map(({ kode_bank }) => kode_bank))
  const code = changes.kode_bank ?? source.kode_bank
  let kode_bank = code.slice(0, 50) // as much as the form takes
  // If "MTK-X" and "MTK-X-2" are taken, the copy becomes "MTK-X-3". Cutting at 46 leaves room for
  // the dash and three digits within the 50.
  for (let n = 2; taken.has(kode_bank); n++) kode_bank = `${code.slice(0, 46)}-${n}`
  const own = { id: crypto.randomUUID(), kode_bank, disalin_dari: source.id }
  // `own` comes after `changes`, so neither can bring back an id or a code that is in use. The
  // rollover later finds its copies by `disalin_dari`.
  const copy = { ...source, ...changes, ...own, unit_pengajaran_id: unitOf(source.unit_pengajaran_id) }
  records.put(path, copy)
  for (const soal of questionsOf(records, source.id)) {
    const unit_pengajaran_id = unitOf(soal.unit_pengajaran_id)
    records.put('cbt/soal', { ...soal, id: crypto.randomUUID(), bank_soal_id: copy.id, unit_pengajaran_id })
  }
  announceChange(call)
  return copy
}

/** Who teaches a subject, and its units, are settled anew for each semester. */
function teachingIn(records: Records, { mapel_id, kontributor, ...bank }: Bank, semester_id?: string | null) {
  const assigned = records.find('kurikulum/guru-mapel', { mapel_id, semester_id })
  // In the same semester, or where nobody is assigned yet, the contributors stay. No `unitOf` is
  // returned then, so `copyBank` falls back to keeping the unit ids.
  if (!assigned.length || semester_id === bank.semester_id) return { kontributor }
  const units = assigned.flatMap(({ id }) =>
    records.find('kurikulum/unit-pengajaran', { guru_mapel_id: id, is_active: true }),
  )
  const teachers = new Set([...assigned, ...units].map(({ guru_id }) => guru_id))
  // A unit is matched by its name among the active ones of the new semester. Without a match the
  // result is undefined, and no link to the old unit remains.
  function unitOf(id?: string | null) {
    const before = records.get('kurikulum/unit-pengajaran', id)
    return before && units.find(({ nama_unit }) => nama_unit === before.nama_unit)?.id
  }
  return { kontributor: kontributor?.filter(({ guru_id }) => teachers.has(guru_id)), unitOf }
}

/** Papers are named after their event. Under the old name, teachers would go on writing in the one that is over. */
function namesIn(event: Row<'cbt/event'>, { kode_bank, judul }: Bank, before?: Row<'cbt/event'>) {
  const [old, now] = [before?.kode_event, event.kode_event]
  // The divider belongs to the test: when "UTS" becomes "UAS", "UTS-MTK" turns into "UAS-MTK", but
  // "UTS2-MTK" stays. Without both event codes the text is left alone.
  const renamed = (text: string, divider: string) =>
    old && now && text.startsWith(old + divider) ? now + text.slice(old.length) : text
  return { kode_bank: renamed(kode_bank, '-'), judul: renamed(judul, ' - ') }
}

export const examBankCopies: Family = {
  actions: [
    action({
      method: 'post',
      path: `${path}/:id/duplicate`,
      who: bankOwners,
      body: { guru_id: is.id },
      run: (call) => {
        const bank = bankOf(call)
        // Only the committee gives a copy to another teacher.
        const guru_id = (isCommittee(call) && call.records.get('academic/guru', call.body.guru_id)?.id) || bank.guru_id
        // No new code is given here, so `copyBank` finds the source's own code taken and adds a
        // number to it.
        const changes = { guru_id, judul: `${bank.judul} (Salinan)`, is_shared: false, kontributor: [] }
        return { data: showBank(call.records, copyBank(call, bank, { ...changes, status: 'DRAFT' })) }
      },
    }),
    action({
      method: 'post',
      path: `${path}/rollover`,
      who: bankWriters,
      body: {
        bank_soal_ids: required(is.list(is.id)),
        target_event_id: required(is.id),
        target_tahun_pelajaran_id: is.id,
        target_semester_id: is.id,
        keep_status: is.flag,
      },
      run: (call) => {
        const { records, body } = call
        // The banks are all looked up and checked against `who` before the first copy is stored.
        const banks = body.bank_soal_ids.map((id) => bankOf(call, id))
        const event = found(records.get('cbt/event', body.target_event_id))
        // Not by their titles: a teacher's tests often have the same.
        const isThere = ({ id }: Bank) => records.find(path, { event_id: event.id, disalin_dari: id }).length > 0
        let created_count = 0
        const tahun_pelajaran_id = body.target_tahun_pelajaran_id ?? event.tahun_pelajaran_id
        for (const bank of banks) {
          // Asked inside the loop, after earlier copies are stored: a bank that is listed twice,
          // or was rolled over before, is copied once and not counted again.
          if (isThere(bank)) continue
          const { kontributor, unitOf } = teachingIn(records, bank, body.target_semester_id)
          const changes = {
            ...namesIn(event, bank, records.get('cbt/event', bank.event_id)),
            event_id: event.id,
            tahun_pelajaran_id,
            // Next year its author has other classes.
            ...(tahun_pelajaran_id !== bank.tahun_pelajaran_id && { target_kelas_ids: null }),
            semester_id: body.target_semester_id,
            status: body.keep_status ? bank.status : 'DRAFT',
            kontributor,
          }
          // A key that is undefined in `changes` still replaces the source's value: without a
          // target semester the copy has none, rather than the old one.
          copyBank(call, bank, changes, unitOf)
          created_count++
        }
        return { data: { created_count } }
      },
    }),
    action({
      method: 'post',
      path: `${path}/:id/soal/bulk-import`,
      who: bankWriters,
      body: { items: required(is.list(is.object(questionFields))) },
      run: (call) => {
        const bank = bankOf(call)
        // Without a `before`, each item becomes a new question. Those without a number go to the
        // end in the order of the list; one with a number pushes the others down.
        for (const item of call.body.items) saveQuestion(call, bank, item)
        announceChange(call)
        return { data: { importedCount: call.body.items.length } }
      },
    }),
  ],
}
