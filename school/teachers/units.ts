// The units of a subject that several teachers share.
import { insiders, staff, type Viewer } from '../engine/access.ts'
import { action, ask, found, Refusal, text, type Call, type CallWith, type Family } from '../engine/action.ts'
import { is, texts } from '../engine/body.ts'
import { embedded, resource, show } from '../engine/resource.ts'
import type { Doc, Records, Seed } from '../engine/store.ts'

/**
 * Keeps the units into which teachers split an assignment, and the setting that guards such a
 * split. Both changing the mode and copying to other classes end in saveUnits, which makes an
 * assignment's stored units match a wanted list. Whatever takes units away asks hasHistory first:
 * a unit that attendance sessions, timetable entries or exam questions point at is switched off or
 * its class skipped, and the others are removed. The routes at the end tie these steps to the
 * policy and to a filtered list of units.
 */
const path = 'kurikulum/guru-mapel'
const units = 'kurikulum/unit-pengajaran'
const timetable = 'kurikulum/jadwal-kbm'
const right = 'academic.teaching'

/**
 * The stored setting is spread last and so wins over the defaults. Until one is saved, the lock
 * counts as on.
 */
export const policyOf = (records: Records) => ({
  id: 'guru-mapel-policy',
  kurikulum_lock_mid_semester_split: true,
  ...records.get('setting', 'guru-mapel'),
})

/**
 * Number() makes the order numeric, so that 10 comes after 2 even if they are held as text.
 * toSorted leaves the found list itself unchanged.
 */
export const unitsOf = (records: Records, id: string) =>
  records.find(units, { guru_mapel_id: id }).toSorted((a, b) => Number(a.urutan) - Number(b.urutan))

/** What points at a unit keeps it from being deleted. */
const historyOf = (records: Records, id: string) => ({
  SesiAbsensi: records.find('attendance/sesi-absensi', { unit_pengajaran_id: id }).length,
  JadwalKBM: records.find(timetable, { unit_pengajaran_id: id }).length,
  CbtSoal: records.find('cbt/bank-soal', { unit_pengajaran_id: id }).length,
})
export const hasHistory = (records: Records, id: string) => Object.values(historyOf(records, id)).some(Boolean)

/**
 * The counts go out with the unit under _count, the same ones that hasHistory judges by, so a
 * reader can tell what holds the unit.
 */
export const withHistory = (viewer: Viewer, unit: Doc) => ({
  ...embedded(viewer, units, unit),
  _count: historyOf(viewer.records, unit.id),
})

const unitFields = {
  ...texts('nama_unit', 'target_sumatif_slot'),
  guru_id: is.id,
  jp_alokasi: is.number,
  urutan: is.number,
  is_active: is.flag,
}
/**
 * The id is what lets saveUnits recognise a unit that is already stored. One sent without it is
 * taken as new.
 */
export const sharing = {
  teaching_mode: is.oneOf('SINGLE', 'COLLABORATION'),
  units: is.list(is.object({ ...unitFields, id: is.id })),
}
const splitting = { ...sharing, confirmMidSemesterSplit: is.flag }
const copying = { target_kelas_ids: is.list(is.id) }

/** Replaces an assignment's units by those sent. One with history is only switched off. */
export function saveUnits({ records }: Call, assignment: Doc, wanted: Record<string, unknown>[]) {
  // With an empty list nothing is kept, so every unit of the assignment is removed or switched
  // off.
  const kept = new Set(wanted.map(({ id }) => id))
  for (const unit of unitsOf(records, assignment.id)) {
    if (kept.has(unit.id)) continue
    if (hasHistory(records, unit.id)) records.put(units, { ...unit, is_active: false })
    else records.remove(units, unit.id)
  }
  for (const [index, fields] of wanted.entries()) {
    if (!text(fields.nama_unit).trim() || !fields.guru_id) {
      throw new Refusal(422, 'Setiap unit wajib memiliki nama sub-materi dan guru pengampu.')
    }
    // An id is reused only if its unit belongs to this assignment. An unknown one, or one from
    // another assignment, gets a fresh id, so that no foreign unit is overwritten.
    const known = records.get(units, fields.id)
    const id = known?.guru_mapel_id === assignment.id ? known.id : crypto.randomUUID()
    // Defaults stand before the sent fields and the id after them. The third unit sent without
    // urutan gets 3, while one sent with urutan 5 keeps 5.
    const unit = { is_active: true, urutan: index + 1, jp_alokasi: 2, ...fields, id }
    // The assignment and subject come last, so they replace those that a copied unit brings from
    // its source.
    records.put(units, { ...unit, guru_mapel_id: assignment.id, mapel_id: assignment.mapel_id })
  }
}

/** Splitting a lesson while its semester runs needs a second look. */
function setMode(call: CallWith<typeof splitting>) {
  const { records, body } = call
  const assignment = found(records.get(path, call.id))
  // A body without a mode means SINGLE, and then the units are cleared further down.
  const { teaching_mode = 'SINGLE', units: wanted = [] } = body
  const isLocked = policyOf(records).kurikulum_lock_mid_semester_split
  // Only the change into COLLABORATION counts as a split. Editing the units of an assignment that
  // is shared already raises no question.
  const isSplit = teaching_mode === 'COLLABORATION' && assignment.teaching_mode !== 'COLLABORATION'
  const isTaught = records.find(timetable, { mapel_id: assignment.mapel_id, guru_id: assignment.guru_id }).length > 0
  // The question comes before the first write. Its flag must bear the same name as the field in
  // splitting, through which the answer arrives.
  if (isSplit && isLocked && isTaught) {
    ask(call, {
      code: 'MID_SEMESTER_CONFIRM_REQUIRED',
      flag: 'confirmMidSemesterSplit',
      message: 'Semester sedang berjalan. Pembagian unit hanya berlaku untuk sesi berikutnya. Lanjutkan?',
    })
  }
  saveUnits(call, assignment, teaching_mode === 'COLLABORATION' ? wanted : [])
  records.put(path, { ...assignment, teaching_mode })
  call.announce('guru_mapel_update', { id: assignment.id })
  return {
    data: show(call, path, { ...assignment, teaching_mode }),
    message: 'Konfigurasi unit pengajaran disimpan.',
  }
}

/**
 * The same units for the classes of the same grade and major, except where lessons already point at theirs. What its
 * own teacher gives in the one class, that of the other gives there, unless he has a part of the work already.
 */
function copyUnits(call: CallWith<typeof copying>) {
  const { records } = call
  const source = found(records.get(path, call.id))
  const targets = call.body.target_kelas_ids
  const kelas = records.get('academic/kelas', source.kelas_id)
  const isParallel = ({ kelas_id, id }: Doc) => {
    const other = records.get('academic/kelas', kelas_id)
    if (id === source.id || !other) return false
    // Named classes replace the comparison of grade and major. An empty list counts as none named.
    if (targets?.length) return targets.includes(other.id)
    return other.tingkat === kelas?.tingkat && other.jurusan_id === kelas?.jurusan_id
  }
  const { mapel_id, semester_id, teaching_mode } = source
  const result = { copied_classes: 0, skipped_with_history: 0 }
  for (const assignment of records.find(path, { mapel_id, semester_id }).filter(isParallel)) {
    // One unit with history is enough to skip the whole class, so saveUnits finds only units here
    // that it can remove.
    if (unitsOf(records, assignment.id).some(({ id }) => hasHistory(records, id))) {
      result.skipped_with_history += 1
      continue
    }
    const active = unitsOf(records, source.id).filter(({ is_active }) => is_active)
    // If A's assignment has units of A and B, a class taught by C gets units of C and B. In a
    // class taught by B, who has a part already, they stay with A and B.
    const isShared = active.some(({ guru_id }) => guru_id === assignment.guru_id)
    const copies = active.map(({ guru_id, ...unit }) => ({
      ...unit,
      guru_id: guru_id === source.guru_id && !isShared ? assignment.guru_id : guru_id,
      id: null,
    }))
    saveUnits(call, assignment, copies)
    records.put(path, { ...assignment, teaching_mode })
    result.copied_classes += 1
  }
  return { data: result }
}

/** Nobody is left to teach a deleted teacher's part of a shared subject. */
export function dropUnits({ records }: Call, guru_id: string) {
  // Searches by teacher alone, so it reaches the units in all assignments, including those that
  // belong to another teacher.
  for (const unit of records.find(units, { guru_id })) {
    if (hasHistory(records, unit.id)) records.put(units, { ...unit, is_active: false })
    else records.remove(units, unit.id)
  }
}

// Who may read a unit. It is written with its assignment, and has no address of its own.
resource(units, {
  search: ['nama_unit'],
  one: { Guru: 'academic/guru', Mapel: 'academic/mapel' },
  fields: {},
  read: insiders,
  write: right,
})

export const teachingUnits: Family = {
  actions: [
    {
      method: 'get',
      path: `${path}/policy`,
      who: staff,
      run: ({ records }) => ({ data: policyOf(records) }),
    },
    action({
      method: 'put',
      path: `${path}/policy`,
      who: `${right}.manage`,
      body: { kurikulum_lock_mid_semester_split: is.flag },
      run: ({ records, body }) => {
        // The id is set last because policyOf reads the setting under guru-mapel. Its default id
        // would otherwise be stored, and the saved policy not be found again.
        const policy = { ...policyOf(records), ...body, id: 'guru-mapel' }
        records.put('setting', policy)
        return { data: policy, message: 'Kebijakan disimpan.' }
      },
    }),
    {
      method: 'get',
      path: `${path}/units`,
      who: staff,
      run: (call) => {
        const { records, query } = call
        const wanted = ['tahun_pelajaran_id', 'semester_id', 'kelas_id', 'jurusan_id', 'mapel_id'] as const
        // Only parameters that hold something enter the match, so an absent or empty one doesn't
        // narrow the search.
        const match = Object.fromEntries(wanted.filter((field) => query[field]).map((field) => [field, query[field]]))
        const rows = records
          .find(path, match)
          .flatMap(({ id }) => unitsOf(records, id))
          .filter(({ guru_id }) => !query.guru_id || guru_id === query.guru_id)
          .filter(({ is_active }) => !query.is_active || text(is_active) === query.is_active)
        return { data: rows.map((unit) => withHistory(call, unit)) }
      },
    },
    action({ method: 'put', path: `${path}/:id/mode`, who: `${right}.manage`, body: splitting, run: setMode }),
    action({
      method: 'post',
      path: `${path}/:id/units/copy-to-classes`,
      who: `${right}.manage`,
      body: copying,
      run: copyUnits,
    }),
  ],
  seeds: { cakrawala: { [units]: seedSharedLessons } },
}

/** One subject that two teachers share. */
function seedSharedLessons(school: Parameters<Seed>[0]): Doc[] {
  const assignment = school.get(path, 'tugas-kolaborasi')
  if (!assignment) return []
  const unit = (urutan: number, nama_unit: string, guru_id: unknown) => {
    const of = { guru_mapel_id: assignment.id, mapel_id: assignment.mapel_id }
    return {
      id: `unit-${urutan}`,
      urutan,
      nama_unit,
      guru_id,
      jp_alokasi: 8,
      target_sumatif_slot: `sumatif_${urutan}`,
      is_active: true,
      ...of,
    }
  }
  // Takes the first assignment of the same subject with a different teacher. If there is none, the
  // second unit is left without a teacher.
  const [other] = school
    .find(path, { mapel_id: assignment.mapel_id })
    .filter((row) => row.guru_id !== assignment.guru_id)
  return [unit(1, 'Pemrograman Web', assignment.guru_id), unit(2, 'Basis Data', other?.guru_id)]
}
