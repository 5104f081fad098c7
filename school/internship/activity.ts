// The industry office's audit trail.
import type { Call, Family } from '../engine/action.ts'
import { addDays, momentOf, today } from '../engine/clock.ts'
import type { Row } from '../engine/rows.ts'
import { PLACEMENTS } from './interns.ts'

/**
 * Serves as the key of the store and as the start of the address below.
 */
const ACTIVITY = 'hubin/activity'

type Entry = Row<typeof ACTIVITY>

/**
 * Also called directly by code that picks its own action name. The actor is kept as a name, not as
 * a reference to the user.
 */
export function logActivity({ records, user }: Call, action: string, metadata: Entry['metadata'] = {}) {
  const created_at = new Date().toISOString()
  records.put(ACTIVITY, { id: crypto.randomUUID(), action, actor: user.full_name, created_at, metadata })
}

/** Whom a write is about, as far as its address and body tell. */
function subjectOf({ records, id, ...call }: Call): Entry['metadata'] {
  // Bodies differ from action to action, so each field is read as unknown.
  const body: Record<string, unknown> = { ...call.body }
  // The id in the address may be that of an attendance entry, which leads to its placement, or of
  // the placement itself. Without an id the body's `siswaPklId` is tried.
  const placement = records.get(PLACEMENTS, records.get('hubin/absensi', id)?.siswa_pkl_id ?? (id || body.siswaPklId))
  // The first list found gives the count, whichever name the action uses for it.
  const many = [body.ids, body.siswa_ids, body.pkl_ids, body.items].find(Array.isArray)
  return {
    siswa_nama: records.get('academic/siswa', placement?.siswa_id ?? body.siswa_id)?.nama_siswa,
    mitra_nama: records.get('hubin/mitra', body.mitra_id_baru ?? body.mitra_id ?? placement?.mitra_id)?.nama,
    tahap: typeof body.tahap === 'string' ? body.tahap : undefined,
    count: many?.length,
  }
}

const verbs: Record<string, string> = { post: 'CREATE', put: 'UPDATE', delete: 'DELETE' }

/** Enters every write of a family: `PKL_CREATE`, or with the last word of its address `PKL_MUTASI`. */
export const logged = (subject: string, { actions, ...family }: Family): Family => ({
  ...family,
  actions: actions.map((action) => {
    // Reading leaves no trace.
    if (action.method === 'get') return action
    // `hubin/pkl/:id/mutasi` gives MUTASI. An address that ends with the id, or with the family's
    // name, gives nothing.
    const word = action.path
      .match(/^hubin\/\w+\/(?::id\/)?([\w/-]+)$/)?.[1]
      ?.replace(/\W/g, '_')
      .toUpperCase()
    // The subject isn't named twice: PKL_NILAI under PKL becomes PKL_NILAI, not PKL_PKL_NILAI. If
    // nothing is left, the verb of the method stands in.
    const code = `${subject}_${word?.replace(`${subject}_`, '').replace(subject, '') || verbs[action.method]}`
    return {
      ...action,
      run: (call) => {
        // First, while what is deleted can still be named. A refusal takes the entry back.
        logActivity(call, code, subjectOf(call))
        return action.run(call)
      },
    }
  }),
})

export const activity: Family = {
  actions: [
    {
      method: 'get',
      path: `${ACTIVITY}/recent`,
      who: ['dashboard.view.hubin', 'dashboard.view.kepsek'],
      // Reversed before the stable sort, so of entries with equal times the one stored later comes
      // first.
      run: ({ records }) => ({
        data: records
          .find(ACTIVITY)
          .toReversed()
          .sort((a, b) => b.created_at.localeCompare(a.created_at))
          .slice(0, 30),
      }),
    },
  ],
  seeds: {
    cakrawala: {
      [ACTIVITY]: (school) => {
        const actor = (id: string) => school.get('academic/guru', id)?.nama_guru ?? 'Staf Hubin'
        const mitra_nama = school.get('hubin/mitra', 'mitra-4')?.nama
        const entries: [string, string, Entry['metadata']][] = [
          ['PKL_NILAI_UPDATE', 'guru-pembimbing', { count: 3, dudi_avg: 86.4 }],
          ['KUNJUNGAN_KOLEKTIF', 'guru-pembimbing', { mitra_nama, tahap: 'MONITORING', count: 6 }],
          ['MOU_CREATE', 'guru-hubin', { mitra_nama, mou_nomor: '004/MOU/SMK-CKR' }],
          ['SETTINGS_UPDATE', 'guru-hubin', {}],
          ['PKL_BULK', 'guru-hubin', { mitra_nama, count: 6 }],
        ]
        // The distance grows with the square of the place: 1, 2, 5, 10 and 17 days ago, so the
        // list is already newest first.
        return entries.map(([action, by, metadata], n) => ({
          id: `aktivitas-${n + 1}`,
          action,
          actor: actor(by),
          created_at: new Date(momentOf(addDays(today(), -1 - n * n), '10:15')).toISOString(),
          metadata,
        }))
      },
    },
  },
}
