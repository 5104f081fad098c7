/*
 * Tests meeting rooms and calls by handing events straight to the school's `receive` and noting
 * who would hear what follows. `openChannel` gives the trial school an `announce` that writes into
 * a list, and the sender function returns that list and empties it. An expectation thus sees what
 * its own event caused and nothing earlier. A refused event shows as an empty list.
 */
import { expect, onTestFinished, test, vi } from 'vitest'

import { sessionUser } from '../../access/people.ts'
import { today } from '../../engine/clock.ts'
import { openTrial } from '../../engine/trial.ts'

/**
 * The audience of each announcement is worked out over these four, so a listener outside them
 * would not show in `by`.
 */
const people = ['guru', 'walikelas', 'siswa', 'petugas']

function openChannel() {
  const heard: { event: string; by: string[]; payload: unknown }[] = []
  const { school } = openTrial({
    live: {
      // Everybody is online with a single page, so a disconnect counts as the user's last. The
      // test of the interrupted call relies on that.
      online: () => people.map((userId) => ({ userId, name: '', role: '', connectedAt: '', tabsCount: 1 })),
      // `hears` is asked about each of the four in turn. An announcement without it is still
      // recorded, with nobody in `by`.
      announce: (_, event, payload, hears) =>
        void heard.push({ event, payload, by: people.filter((id) => hears?.(userOf(id))) }),
    },
  })
  const userOf = (id: string) => sessionUser(school.store, 'cakrawala', id)!
  /** What the others hear of it. */
  const send = (id: string, event: string, payload: object) => {
    // The user's id serves as the connection too, so leaving and disconnecting match the seat that
    // the same user took.
    school.receive({ school: 'cakrawala', user: userOf(id), session: id, connection: id }, event, payload)
    // Taking the entries out, rather than copying them, keeps them from showing up in the next
    // result.
    return heard.splice(0)
  }
  return Object.assign(send, { records: school.store.of('cakrawala') })
}

test('a room hears only those who are in it, under their own names, and takes minutes after the farewell', () => {
  const send = openChannel()
  const roomId = 'thread-guru-walikelas'
  // All four try to join, but the thread has two members. The lists below show that the other two
  // got no seat.
  for (const id of people) send(id, 'meeting:join', { roomId })
  expect(send('siswa', 'meeting:mute_all', { roomId })).toEqual([])
  // The sender has a seat but the target has none, so the offer finds no receiver.
  expect(send('guru', 'meeting:offer', { roomId, targetUserId: 'siswa', offer: {} })).toEqual([])
  expect(send('guru', 'meeting:chat', { roomId, text: 'Halo', senderName: 'Kepala Sekolah' })).toMatchObject([
    { by: ['guru', 'walikelas'], payload: { senderId: 'guru', senderName: 'Budi Santoso, S.Pd.' } },
  ])
  expect(send('guru', 'meeting:leave', { roomId })).toMatchObject([{ event: 'meeting:peer_left', by: ['walikelas'] }])
  // Saved after leaving, within the minute that a left seat still counts. The pupil, who never had
  // a seat, gets an answer that says no instead of a silent refusal.
  expect(send('guru', 'meeting:save_notulen', { roomId })).toMatchObject([{ payload: { success: true } }])
  expect(send('siswa', 'meeting:save_notulen', { roomId })).toMatchObject([{ payload: { success: false } }])
})

test('a talk of another day in the same room begins afresh, and leaves the earlier minutes alone', () => {
  const send = openChannel()
  const room = { roomId: 'thread-guru-walikelas' }
  // The history is sent on joining, so asking for it also takes a seat.
  const historyOf = (id: string) =>
    send(id, 'meeting:join', room).find(({ event }) => event === 'meeting:chat_history')?.payload
  historyOf('guru')
  send('guru', 'meeting:chat', { ...room, text: 'Anggaran ditolak' })
  send('guru', 'meeting:save_notulen', { ...room, percakapan: ['Anggaran ditolak'] })
  expect(historyOf('walikelas')).toMatchObject([{ message: 'Anggaran ditolak' }])
  for (const id of ['guru', 'walikelas']) send(id, 'meeting:leave', room)

  // Three hours are well over the pause of thirty minutes that separates two talks. Only the date
  // is faked, so real timers keep running.
  vi.useFakeTimers({ now: Date.now() + 3 * 3_600_000, toFake: ['Date'] })
  onTestFinished(() => void vi.useRealTimers())
  expect(historyOf('guru')).toEqual([])
  send('guru', 'meeting:save_notulen', { ...room, percakapan: ['Anggaran disetujui'] })
  // The id of the minutes contains the start of the talk, so the second save adds a row where the
  // same talk would have replaced it.
  expect(send.records.find('meeting/notulen')).toHaveLength(2)
})

test('a lesson’s room is for its class and its teacher, who alone mutes everybody', () => {
  const send = openChannel()
  const lesson = { kelas_id: 'x-akl-1', guru_id: 'guru-guru', tanggal: today(), status: 'BERLANGSUNG' }
  send.records.put('attendance/sesi-absensi', { id: 'daring', ...lesson })
  const room = { roomId: 'meet-kbm-daring' }
  expect(send('siswa', 'meeting:join', room)).toEqual([])
  const pupil = send.records.find('academic/siswa', { user_id: 'siswa' })[0]!
  // Moving the pupil into the lesson's class is all that changes between the refused join above
  // and the one that succeeds below.
  send.records.put('academic/siswa', { ...pupil, kelas_id: 'x-akl-1' })
  send('guru', 'meeting:join', room)
  // The teacher hears of the newcomer first. The other two entries are the room's state and the
  // chat history, sent to the pupil himself.
  expect(send('siswa', 'meeting:join', room)).toMatchObject([{ event: 'meeting:peer_joined' }, {}, {}])
  expect(send('siswa', 'meeting:mute_all', room)).toEqual([])
  expect(send('guru', 'meeting:mute_all', room)).toMatchObject([{ by: ['siswa'] }])
})

test('a third person can neither answer nor end a call', () => {
  const send = openChannel()
  expect(send('guru', 'call:initiate', { callId: 'c', targetUserId: 'walikelas', offer: {} })).toMatchObject([
    { event: 'call:incoming', by: ['walikelas'], payload: { callerId: 'guru' } },
  ])
  // Naming a real participant in `targetUserId` does not help: the row of the call decides who
  // belongs to it.
  for (const event of ['call:accepted', 'call:ended'])
    expect(send('siswa', event, { callId: 'c', targetUserId: 'guru' })).toEqual([])
})

test('who is cut off while somebody calls him rings no longer at the other end', () => {
  const send = openChannel()
  send('guru', 'call:initiate', { callId: 'c', targetUserId: 'walikelas', offer: {} })
  expect(send('walikelas', 'disconnect', {})).toMatchObject([{ event: 'call:rejected', by: ['guru'] }])
})
