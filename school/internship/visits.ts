/*
 * Keeps the visits that supervisors pay to interns. A visit has no record of its own: it is an
 * item in a list on the placement, so adding, changing and deleting all read the placement, turn
 * the old list into a new one and save the whole. That path is shared, and the actions differ only
 * in the function they hand to it.
 */
import { action, found, Refusal, type Call, type Family } from '../engine/action.ts'
import { is, required, texts } from '../engine/body.ts'
import { logged } from './activity.ts'
import { placementOf, PLACEMENTS, savePlacement, supervisors } from './interns.ts'
import type { Visit } from './kinds.ts'

const fields = {
  tahap: is.oneOf('PENGANTARAN', 'MONITORING', 'PENJEMPUTAN', 'INSIDENTAL'),
  tanggal: is.date,
  catatan: required(is.text, 'Catatan guru wajib diisi!'),
  ...texts('catatan_dudi', 'foto_url'),
  latitude: is.number,
  longitude: is.number,
  jurnal_verified: is.flag,
}

/**
 * A placement without visits hands an empty list to the change. The sort is stable, so of two
 * visits at the same moment the one added later stays last.
 */
function changeVisits(call: Call, id: string, change: (visits: Visit[]) => Visit[]) {
  const placement = call.allowed(placementOf(call.records, id))
  // Readers take the last one for the latest.
  const kunjungan_json = change(placement.kunjungan_json ?? []).toSorted(
    (a, b) => Date.parse(a.tanggal) - Date.parse(b.tanggal),
  )
  savePlacement(call, { ...placement, kunjungan_json })
  return { data: kunjungan_json }
}

/**
 * The order of the spreads decides: more overrides what was sent, and the id, the time and the
 * creator override both, so a request cannot set them.
 */
function newVisit({ user }: Call, sent: { tanggal?: string | null }, more = {}): Visit {
  const created_at = new Date().toISOString()
  return {
    ...sent,
    ...more,
    id: crypto.randomUUID(),
    tanggal: sent.tanggal ?? created_at,
    created_at,
    created_by: user.id,
  }
}

/**
 * Looks only in the list of the placement at hand, so a visit of another placement is not found by
 * its id.
 */
const named = (call: Call, visits: Visit[]) => found(visits.find(({ id }) => id === call.params.visit))

export const visits: Family = logged('KUNJUNGAN', {
  actions: [
    action({
      method: 'post',
      path: `${PLACEMENTS}/:id/kunjungan`,
      who: supervisors,
      body: fields,
      run: (call) => changeVisits(call, call.id, (list) => [...list, newVisit(call, call.body)]),
    }),
    action({
      method: 'post',
      path: `${PLACEMENTS}/kunjungan-kolektif`,
      who: supervisors,
      body: { ...fields, pkl_ids: required(is.list(is.id)), catatan_khusus: is.map(is.text) },
      run: (call) => {
        const { pkl_ids, catatan_khusus, ...visit } = call.body
        if (!pkl_ids.length) throw new Refusal(422, 'Pilih minimal satu siswa.')
        // Taken once, before the loop, so that all visits of one trip carry the same moment.
        const tanggal = visit.tanggal ?? new Date().toISOString()
        // The set keeps a student who was sent twice from getting two visits.
        for (const id of new Set(pkl_ids)) {
          const own = catatan_khusus?.[id]
          const catatan = own ? `${visit.catatan}\n\nCatatan khusus: ${own}` : visit.catatan
          changeVisits(call, id, (list) => [...list, newVisit(call, { ...visit, tanggal }, { catatan })])
        }
        return { data: { count: pkl_ids.length } }
      },
    }),
    action({
      method: 'put',
      path: `${PLACEMENTS}/:id/kunjungan/:visit`,
      who: supervisors,
      body: fields,
      run: (call) =>
        changeVisits(call, call.id, (list) => {
          const stored = named(call, list)
          // The visit is sent whole: what it lacks was taken away.
          const { id, created_at, created_by } = stored
          // A visit may be sent without a date, and then keeps its old one. Its id and origin come
          // last, so the body cannot replace them.
          const visit = { ...call.body, tanggal: call.body.tanggal ?? stored.tanggal, id, created_at, created_by }
          return list.with(list.indexOf(stored), visit)
        }),
    }),
    {
      method: 'delete',
      path: `${PLACEMENTS}/:id/kunjungan/:visit`,
      who: supervisors,
      run: (call) => changeVisits(call, call.id, (list) => list.toSpliced(list.indexOf(named(call, list)), 1)),
    },
  ],
})
