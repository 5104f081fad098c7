import { createServer } from 'node:http'
import type { AddressInfo } from 'node:net'

import { io, type Socket } from 'socket.io-client'
import { afterAll, expect, test } from 'vitest'

import { openLive } from './live.ts'
import { openTrial } from './trial.ts'

const http = createServer()
const live = openLive(http, (token) => school.accounts.bearer(token))
const { school, login, ask } = openTrial({ live })
await new Promise<void>((listening) => http.listen(0, '127.0.0.1', listening))
const sockets: Socket[] = []
afterAll(() => {
  sockets.forEach((socket) => socket.disconnect())
  http.close()
})

function connect(token: string) {
  const { port } = http.address() as AddressInfo
  const socket = io(`http://127.0.0.1:${port}`, { auth: { token }, transports: ['websocket'], forceNew: true })
  sockets.push(socket)
  return socket
}
const next = (socket: Socket, event: string) => new Promise<unknown>((resolve) => socket.once(event, resolve))

test('a page is let in with its token, hears of its own school and is counted', async () => {
  expect(await next(connect('salah'), 'connect_error')).toMatchObject({ message: 'Unauthorized' })

  const socket = connect((await login('guru')).data.token)
  await next(socket, 'connect')
  expect(await socket.emitWithAck('c:ping', Date.now())).toEqual(expect.any(Number))
  const heard = next(socket, 'kelas_update')
  await ask('admin@sekolah2.test', 'POST', 'academic/kelas', { nama_kelas: 'VII A' })
  await ask('admin', 'PUT', 'academic/kelas/x-akl-1', { device_id: '1' })
  expect(await heard).toEqual({ id: 'x-akl-1' })

  const arrival = next(socket, 'presence:user_online')
  const colleague = connect((await login('walikelas')).data.token)
  expect(await arrival).toMatchObject({ userId: 'walikelas' })
  expect((await ask('guru', 'GET', 'presence/active-users')).data).toMatchObject({
    totalActiveUsers: 2,
    roleCounts: { GURU: 2 },
  })
  const gone = next(socket, 'presence:user_offline')
  colleague.disconnect()
  expect(await gone).toMatchObject({ userId: 'walikelas' })
})
