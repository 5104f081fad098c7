/*
 * Runs a real HTTP server with a trial school behind it and lets socket clients play the pages.
 * Requests sent through `ask` change the school, and the tests check which pages hear of it
 * through `live`. The server and school are shared by the tests here, so what one leaves connected
 * or changed is there for the next. Listeners are set up before the action that should reach them,
 * as a missed event does not come again.
 */
import { createServer } from 'node:http'
import type { AddressInfo } from 'node:net'

import { io, type Socket } from 'socket.io-client'
import { afterAll, expect, test } from 'vitest'

import { signedIn, staff } from './access.ts'
import { received } from './action.ts'
import { is } from './body.ts'
import { openLive } from './live.ts'
import { openTrial } from './trial.ts'

const http = createServer()
/**
 * `live` and `school` need each other. These functions name `school` before it is declared further
 * down, which works because they are called only after it exists.
 */
const live = openLive(
  http,
  (token) => school.accounts.bearer(token),
  (...sent) => school.receive(...sent),
)
const receives = [
  received({
    event: 'uji:chat',
    who: staff,
    body: { message: is.text },
    // `from` stands after the body, so the sender is always the one who signed in.
    run: ({ announce, body, user }) => announce('uji:chat', { ...body, from: user.id }, staff),
  }),
  received({
    event: 'disconnect',
    who: signedIn,
    body: {},
    run: ({ announce, connection }) => announce('uji:left', { connection }, staff),
  }),
]
const { school, login, ask } = openTrial({ live, also: { actions: [], receives } })
// Port 0 takes any free port, which is known only once the server listens.
await new Promise<void>((listening) => http.listen(0, '127.0.0.1', listening))
const sockets: Socket[] = []
afterAll(() => {
  sockets.forEach((socket) => socket.disconnect())
  http.close()
})

function connect(token: string) {
  const { port } = http.address() as AddressInfo
  // `forceNew` gives each page its own connection instead of a shared one.
  const socket = io(`http://127.0.0.1:${port}`, { auth: { token }, transports: ['websocket'], forceNew: true })
  sockets.push(socket)
  return socket
}
/**
 * Resolves with the first such event after this call, so an unwanted earlier one would show up in
 * its place.
 */
const next = (socket: Socket, event: string) => new Promise<unknown>((resolve) => socket.once(event, resolve))

test('a page is let in with its token, hears of its own school and is counted', async () => {
  expect(await next(connect('salah'), 'connect_error')).toMatchObject({ message: 'Unauthorized' })

  const socket = connect((await login('guru')).data.token)
  await next(socket, 'connect')
  expect(await socket.emitWithAck('c:ping', Date.now())).toEqual(expect.any(Number))
  const heard = next(socket, 'kelas_update')
  // Another school's change comes first: if it leaked, `heard` would hold its id and not
  // `x-akl-1`.
  await ask('admin@sekolah2.test', 'POST', 'academic/kelas', { nama_kelas: 'VII A' })
  await ask('admin', 'PUT', 'academic/kelas/x-akl-1', { device_id: '1' })
  expect(await heard).toEqual({ id: 'x-akl-1' })

  const arrival = next(socket, 'presence:user_online')
  const colleague = connect((await login('walikelas')).data.token)
  expect(await arrival).toMatchObject({ userId: 'walikelas' })
  // Counts whoever is connected in this school, so a page left open by a test placed before this
  // one would raise it.
  expect((await ask('guru', 'GET', 'presence/active-users')).data).toMatchObject({
    totalActiveUsers: 2,
    roleCounts: { GURU: 2 },
  })
  const gone = next(socket, 'presence:user_offline')
  colleague.disconnect()
  expect(await gone).toMatchObject({ userId: 'walikelas' })
})

test('a page whose sign-in has been ended hears nothing more', async () => {
  const socket = connect((await login('piket')).data.token)
  await next(socket, 'connect')
  const closed = next(socket, 'disconnect')
  await ask('admin', 'PUT', 'users/piket/reset-password', { new_password: 'rahasia-baru' })
  // This is the reason that Socket.IO gives when the server closes the connection, not the client
  // or the network.
  expect(await closed).toBe('io server disconnect')
})

test('a page that sends nonsense harms nobody else', async () => {
  const socket = connect((await login('siswa')).data.token)
  await next(socket, 'connect')
  // The second 1 arrives where a function for the acknowledgement would stand. The answer that
  // follows shows that the server still runs.
  socket.emit('c:ping', 1, 1)
  expect(await next(socket, 's:pong')).toBe(1)
})

test('content reaches only its audience, by the rights that hold now', async () => {
  const people = ['admin', 'support@kelvora.test', 'gerbang', 'siswa', 'anggota', 'admin@sekolah2.test']
  const pages = await Promise.all(
    people.map(async (who) => {
      const socket = connect((await login(who)).data.token)
      const heard: string[] = []
      // Keeps only the events under test, so that arrivals and other updates do not disturb the
      // lists.
      socket.onAny((event: string) => /^(support|gerbang|pelanggaran)/.test(event) && heard.push(event))
      await next(socket, 'connect')
      return { socket, heard }
    }),
  )
  await ask('admin', 'POST', 'support/tickets/tiket-1/messages', { message: 'Kata sandi mesin: 1234' })
  await ask('guru', 'POST', 'kesiswaan/pelanggaran', { siswa_id: 'siswa-0001', jenis_pelanggaran: 'Terlambat' })
  const leave = (siswa_id: string) =>
    ask('admin', 'POST', 'attendance/gerbang/tap', { siswa_id, arah: 'GERBANG_PULANG' })
  await leave('siswa-0001')
  // Takes the right away while the page stays connected, so the second leave must pass it by
  // without a new sign-in.
  await ask('admin', 'PUT', 'academic/struktur-organisasi/gerbang/permissions', { permission_ids: [] })
  await leave('siswa-0002')

  // A socket keeps its order: whatever was sent to it has come before this answer.
  await Promise.all(pages.map(({ socket }) => socket.emitWithAck('c:ping', 0)))
  // In the order of `people`. The administrator hears both leaves, `gerbang` only the one before
  // its right was taken, and the other school nothing.
  expect(pages.map(({ heard }) => heard)).toEqual([
    ['support:message', 'pelanggaran_update', 'gerbang_tap_update', 'gerbang_tap_update'],
    ['support:message'],
    ['support:message', 'gerbang_tap_update'],
    [],
    [],
    [],
  ])
})

test('a family receives an event from those who may send it, in their own name, and learns when their page goes', async () => {
  const teacher = connect((await login('kurikulum')).data.token)
  const pupil = connect((await login('siswa')).data.token)
  // Listens before the two refused messages, so either of them, if announced, would arrive here
  // instead of `Pagi`.
  const heard = next(teacher, 'uji:chat')
  expect(await pupil.emitWithAck('uji:chat', { message: 'Halo' })).toMatchObject({ success: false })
  expect(await teacher.emitWithAck('uji:chat', { message: {} })).toMatchObject({ success: false, field: 'message' })
  // `from` is not a named field of the event's body, so the false name is dropped before `run`
  // sets the real one.
  teacher.emit('uji:chat', { message: 'Pagi', from: 'kepsek' })
  expect(await heard).toEqual({ message: 'Pagi', from: 'kurikulum' })

  // The id is read before disconnecting, because the client loses it then.
  const [left, connection] = [next(teacher, 'uji:left'), pupil.id]
  pupil.disconnect()
  expect(await left).toEqual({ connection })
})
