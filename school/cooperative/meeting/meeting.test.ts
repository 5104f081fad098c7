/*
 * Checks the rules of meetings, quorum and ballots on the seeded records of a trial. `ask` sends a
 * request as a named user, while `records` reaches the stored rows, either to read what answers
 * leave out or to set up a state directly. Within a test the order of the steps matters, since
 * later ones build on what earlier ones have stored.
 */
import { expect, test } from 'vitest'

import { openTrial } from '../../engine/trial.ts'
import { shuOf, statusOf } from './room.ts'

const meeting = 'cooperative/rat/rat-tahunan'
const election = 'cooperative/rat/voting-sessions/pemilihan-ketua'

test('a ballot needs an open vote and a checked-in member, counts once, and leaves no trace of who chose what', async () => {
  const events: unknown[] = []
  // Keeps only the payloads, so that the test can check exactly what a ballot tells its listeners.
  const announce = (_school: string, _event: string, payload: unknown) => void events.push(payload)
  const { ask, records } = openTrial({ live: { announce, online: () => [] } })
  const count = () => records.get('cooperative/rat-vote', 'pemilihan-ketua')!.options[0]!.voteCount
  const vote = async (who: string, optionId = 'calon-1') =>
    (await ask(who, 'POST', `${election}/vote`, { optionId })).status
  const before = count()

  // The calls in the array run one after another. The refused option does not use up the ballot of
  // `guru`, whose next vote is accepted.
  expect([await vote('bpbk'), await vote('walikelas'), await vote('guru', 'calon-9')]).toEqual([403, 409, 422])
  expect([await vote('guru'), await vote('guru')]).toEqual([200, 409])
  // Five attempts leave a single event, and it names neither the voter nor the option.
  expect(events).toEqual([{ type: 'RAT_BALLOT_CAST', meetingId: 'rat-tahunan' }])
  // The row holds nothing besides a mark of 64 hexadecimal digits: an added field such as a name
  // or a time would fail here.
  expect(records.find('cooperative/rat-voter').at(-1)).toEqual({ id: expect.stringMatching(/^[\da-f]{64}$/) })

  // A vote that has ballots cannot be deleted, and once closed it cannot be opened again, so the
  // result stands.
  expect((await ask('koperasi', 'DELETE', election)).status).toBe(409)
  await ask('koperasi', 'PUT', `${election}/status`, { status: 'CLOSED' })
  expect((await ask('koperasi', 'PUT', `${election}/status`, { status: 'ACTIVE' })).status).toBe(409)
  expect(await vote('siswa')).toBe(409)
  expect(count()).toBe(before + 1)

  const options = [{ title: 'Setuju' }, { title: 'Menolak' }]
  // A second vote in the same meeting shows that having voted once blocks a member in that vote
  // only.
  await ask('koperasi', 'POST', `${meeting}/voting-sessions`, { title: 'Putaran kedua', options })
  const second = (await ask('guru', 'GET', meeting)).data.votingSessions.at(-1)
  // The key is read from the store and searched for in the whole answer, so it would be found
  // under any field name.
  expect(JSON.stringify(second)).not.toContain(records.get('cooperative/rat-vote-key', second.id)!.key)
  const path = `cooperative/rat/voting-sessions/${second.id}`
  await ask('koperasi', 'PUT', `${path}/status`, { status: 'ACTIVE' })
  const again = async () => (await ask('guru', 'POST', `${path}/vote`, { optionId: second.options[0].id })).status
  expect([await again(), await again()]).toEqual([200, 409])
  const voted = async (who: string) => (await ask(who, 'GET', `${meeting}/attendance/me`)).data.votedSessionIds
  expect([await voted('guru'), await voted('siswa')]).toEqual([['pemilihan-ketua', second.id], []])
})

test('half of the members and one make the quorum, and nobody counts twice', async () => {
  const { ask, records } = openTrial()
  const members = records.find('cooperative/members', { status: 'ACTIVE' })
  // Leaves four active members, at places 0 to 3. Half of four and one more makes a quorum of 3.
  for (const member of members.slice(4)) records.put('cooperative/members', { ...member, status: 'INACTIVE' })
  const fields = { title: 'RALB', kind: 'RAPAT_LUAR_BIASA', format: 'OFFLINE', year: 2030, meetingDate: '2030-01-05' }
  const path = `cooperative/rat/${(await ask('koperasi', 'POST', 'cooperative/rat', fields)).data.id}`
  const admit = (place: number) =>
    ask('koperasi', 'POST', `${path}/attendance`, { identifier: members[place]!.memberNo })
  const status = async () => (await ask('koperasi', 'GET', path)).data.status

  // Before registration opens, even an active member is refused.
  expect((await admit(0)).status).toBe(409)
  await ask('koperasi', 'PUT', `${path}/status`, { status: 'REGISTRATION_OPEN' })
  await admit(0)
  await admit(1)
  // The repeat is answered as a success but adds nobody, so two of the three needed are present.
  expect(await admit(1)).toMatchObject({ alreadyAttended: true, member: { displayName: members[1]!.name } })
  // Place 4 was made inactive above. The refusal must leave the count at two and the status as it
  // was.
  expect([(await admit(4)).status, await status()]).toEqual([409, 'REGISTRATION_OPEN'])
  await admit(2)
  expect(await status()).toBe('QUORUM_REACHED')
})

test('a closed meeting is ratified once its year has nothing left to share and it is written up', () => {
  const { records } = openTrial()
  // This object is handed straight to `statusOf` and not stored; only the period and the
  // resolutions are changed in the records.
  const closed = {
    ...records.get('cooperative/rat', 'rat-tahunan')!,
    status: 'CLOSED',
    totalEligibleMembers: 0,
  } as const
  expect(statusOf(records, closed)).toBe('CLOSED')
  const period = shuOf(records, closed)!
  // Puts the expense 5 above the revenue, which leaves no surplus to share.
  records.put('cooperative/shu-period', { ...period, totalExpense: period.totalRevenue + 5 })
  expect(statusOf(records, closed)).toBe('CLOSED') // a resolution is still a draft
  for (const draft of records.find('cooperative/rat-resolution', { status: 'DRAFT' }))
    records.put('cooperative/rat-resolution', { ...draft, status: 'PASSED' })
  expect(statusOf(records, closed)).toBe('RATIFIED')
  // The same records with a closing time of just now no longer count as ratified.
  expect(statusOf(records, { ...closed, closedAt: new Date().toISOString() })).toBe('CLOSED')
})

test('forced presets keep what has begun or is decided', async () => {
  const { ask } = openTrial()
  const ids = async (list: string) =>
    (await ask('koperasi', 'GET', meeting)).data[list].map(({ id }: { id: string }) => id)
  // Names for each list the one entry that a forced preset is expected to replace.
  for (const [list, replaced] of Object.entries({ agendas: 'acara-9', resolutions: 'tap-4' })) {
    const before = await ids(list)
    expect((await ask('koperasi', 'POST', `${meeting}/${list}/preset`, { forceReset: false })).status).toBe(409)
    await ask('koperasi', 'POST', `${meeting}/${list}/preset`, { forceReset: true })
    // The entries that stay keep their order, and exactly one new entry follows them.
    expect(await ids(list)).toEqual([
      ...before.filter((id: string) => id !== replaced),
      expect.not.stringContaining(replaced),
    ])
  }
})

// Each row gives a user, a method and a path that must end in 403. Requests other than GET carry
// an empty body, so the refusal has to come before any complaint about missing fields.
test.each([
  ['bpbk', 'GET', meeting],
  ['anggota', 'GET', `${meeting}/attendance/roster`],
  ['guru', 'POST', `${meeting}/attendance`],
  ['anggota', 'GET', 'cooperative/dashboard/stats'],
  ['guru', 'GET', 'cooperative/tickets/tiket-1'],
  ['guru', 'GET', 'cooperative/tickets?scope=manage'],
  ['guru', 'PUT', 'cooperative/tickets/tiket-2/status'],
  ['siswa', 'POST', 'cooperative/announcements'],
])('%s may not %s %s', async (who, method, path) => {
  expect((await openTrial().ask(who, method, path, method === 'GET' ? undefined : {})).status).toBe(403)
})
