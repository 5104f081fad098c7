// Asks every address, also those of tomorrow, as the people who may least. Each request aims at somebody else's
// records. The school must refuse whom `who` does not name; where it answers, it neither fails, nor shows another
// person's papers, nor changes what is theirs. An employee who keeps the store changes much, but reads no papers either.
import { expect, test } from 'vitest'

import { admits, anybody, personOf, rulesOf } from './access.ts'
import type { Action, User } from './action.ts'
import { actionsOf, addressOf, families, seedsOf } from './families.ts'
import type { Doc, Kind, Records } from './store.ts'
import { openTrial } from './trial.ts'

const victim = { siswa_id: 'siswa-0001', guru_id: 'guru-walikelas', kelas_id: 'x-akl-1', user_id: 'admin' }
const papers = ['nik', 'no_kk', 'nik_ayah', 'nik_ibu', 'nik_wali']
const secretFields = [...papers, 'nisn', 'no_rfid', 'no_hp', 'no_hp_ortu']

/** Writes that change another's record on purpose, each with its reason. */
const meant: Record<string, string> = {}

/** Addresses that tell a secret field on purpose, each with its reason. Their families test whose. */
const telling: Record<string, string> = {
  'get public/cbt/matriks-soal': 'colleagues remind a teacher who owes questions, by WhatsApp',
}

const seeded = Object.keys(seedsOf(families).cakrawala!) as Kind[]

test.each(['siswa', 'anggota', '', 'toko'])('every address keeps to its rights towards "%s"', async (who) => {
  const { school, records, login } = openTrial()
  const { token = '', user } = (who ? (await login(who)).data : {}) as { token?: string; user?: User }
  const isOwn = (row: Doc) =>
    !!user && Object.values(row).some((value) => value && (value === user.id || value === user.siswa_id))
  const isStaff = who === 'toko'
  const secrets = secretsOf(records, isOwn, isStaff ? papers : secretFields)
  const others = seeded.map((kind) => [kind, records.find(kind).filter((row) => !isOwn(row))] as const)
  const faults: string[] = []

  for (const action of actionsOf(families)) {
    const name = `${action.method} ${action.path}`
    const id = targetOf(action, records, isOwn)
    const address = addressOf(action).replace(/:[^/]+/g, id)
    const query = new URLSearchParams({ limit: '50', siswa_id: victim.siswa_id })
    const request = {
      method: action.method.toUpperCase(),
      headers: { Authorization: `Bearer ${token}`, 'Content-Type': 'application/json' },
      ...(action.method !== 'get' && { body: JSON.stringify({ ...victim, id }) }),
    }
    const response = await school.app.request(`${address}?${query.toString()}`, request)
    const words = (await response.text()).match(/\d{10,}/g) ?? []

    const isAdmitted = user ? admits(action.who, personOf(user)) : rulesOf(action.who).includes(anybody)
    if (!isAdmitted && response.status !== (user ? 403 : 401)) faults.push(`${name} lets in: ${response.status}`)
    if (response.status >= 500) faults.push(`${name} fails for ${id}`)
    const shown = words.find((word) => secrets.has(word))
    if (shown && !telling[name]) faults.push(`${name} shows ${secrets.get(shown)}`)
    if (action.method === 'get' || !response.ok) continue

    for (const [kind, rows] of others) {
      for (const row of rows.filter((row) => records.get(kind, row.id) !== row)) {
        if (!meant[name] && !isStaff) faults.push(`${name} changes ${kind} ${row.id}`)
        records.put(kind, row)
        rows[rows.indexOf(row)] = records.get(kind, row.id)!
      }
    }
  }
  expect(faults).toEqual([])
})

/** Numbers that only their owner and the staff may know, with whose they are. */
function secretsOf(records: Records, isOwn: (row: Doc) => boolean, fields: string[]) {
  const people: Doc[] = [...records.find('academic/siswa'), ...records.find('academic/guru')]
  const numbers = (person: Doc) => fields.map((field) => [person[field], `${field} of ${person.id}`] as const)
  const secrets = new Map(people.flatMap(numbers))
  for (const [number] of people.filter(isOwn).flatMap(numbers)) secrets.delete(number)
  return secrets
}

/** Another's record for the address's `:id`: of the kind that its path names, else a student. */
function targetOf({ path }: Action, records: Records, isOwn: (row: Doc) => boolean) {
  const kind = seeded.find((one) => path.startsWith(`${one}/:`))
  const row = kind && records.find(kind).find((one) => !isOwn(one))
  return row?.id ?? victim.siswa_id
}
