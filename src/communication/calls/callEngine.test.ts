/*
 * Drives the call engine on a fake platform: hear feeds events in, and sent reads back what went
 * out. The fake links and tracks also show whether candidates arrived in order and devices were
 * closed. The scenarios cover events of foreign calls and actions that overtake each other.
 */
import { fakePlatform } from '@tests/media'
import { expect, onTestFinished, test } from 'vitest'

import type { SessionUser } from '@/core/session'

import { createCallEngine } from './callEngine'

/**
 * Each test gets its own engine, already listening. The caller's id derives from the call's, so
 * call 'a' comes from 'by-a'.
 */
function telephone() {
  const world = fakePlatform()
  const alerts: string[] = []
  const caller = () => ({ id: 'me', full_name: 'Budi', role: { name: 'GURU' } }) as SessionUser
  const engine = createCallEngine({
    ...world.platform,
    caller,
    ring: () => () => {},
    alert: (text) => void alerts.push(text),
  })
  // The clean-up that standBy returns ends a call left running, and its clock with it.
  onTestFinished(engine.standBy())
  const ringsWith = (callId: string) => world.hear('call:incoming', { callId, callerId: `by-${callId}`, offer: {} })
  return { ...world, ...engine.actions, alerts, ringsWith, state: engine.store.getState }
}

test('candidates that come while it rings are added after the offer, those of other calls never', async () => {
  const phone = telephone()
  await phone.ringsWith('a')
  // No link exists before acceptCall, so 'early' has to be kept until the offer is applied. The id
  // 'x' is neither ringing nor running.
  await phone.hear('call:ice_candidate', { callId: 'a', candidate: 'early' })
  await phone.hear('call:ice_candidate', { callId: 'x', candidate: 'foreign' })
  await phone.acceptCall()
  await phone.hear('call:ice_candidate', { callId: 'a', candidate: 'late' })
  expect(phone.links[0]!.candidates).toEqual(['early', 'late'])
  expect(phone.sent('call:accepted')).toEqual([{ callId: 'a', targetUserId: 'by-a', answer: { type: 'answer' } }])
})

test('a running call survives foreign events and a declined second caller, and ends for an accepted one', async () => {
  const phone = telephone()
  await phone.ringsWith('a')
  await phone.acceptCall()
  await phone.hear('call:ended', { callId: 'x' })
  await phone.hear('call:rejected', { callId: 'x' })
  await phone.ringsWith('b')
  // Answers the invitation of 'b' and leaves the running call 'a' alone.
  phone.rejectCall()
  expect(phone.state()).toMatchObject({ activeCallId: 'a', incomingCall: undefined })
  expect(phone.alerts).toEqual([])

  await phone.ringsWith('c')
  await phone.acceptCall()
  expect(phone.sent('call:ended')).toMatchObject([{ callId: 'a', targetUserId: 'by-a' }])
  // One track for each accepted call: that of 'a' has stopped, that of 'c' is live.
  expect(phone.tracks.map(({ isLive }) => isLive)).toEqual([false, true])
  expect(phone.links[0]!.signalingState).toBe('closed')
})

test('hanging up before the devices have opened leaves none on, and a refusal is told', async () => {
  const phone = telephone()
  // Not awaited, so that endCall runs while the devices are still opening. A video call opens two
  // tracks, hence two values below.
  const dialling = phone.startCall({ id: 'you' }, 'VIDEO')
  phone.endCall()
  await dialling
  expect(phone.tracks.map(({ isLive }) => isLive)).toEqual([false, false])
  expect(phone.sent('call:initiate')).toEqual([])

  await phone.startCall({ id: 'you' })
  // Carries no reason, so the alert falls back to 'Ditolak'.
  await phone.hear('call:rejected', { callId: phone.state().activeCallId })
  expect([phone.state().callState, ...phone.alerts]).toEqual(['IDLE', 'Panggilan tidak terjawab: Ditolak'])
})

test('a call that one device has answered is not ended by the other that declines it', async () => {
  const phone = telephone()
  await phone.startCall({ id: 'you' })
  const callId = phone.state().activeCallId
  await phone.hear('call:accepted', { callId, answer: {} })
  // The id matches the running call, so it is the CONNECTED state that makes the engine ignore
  // this.
  await phone.hear('call:rejected', { callId })
  expect(phone.state().callState).toBe('CONNECTED')
})

test('a second caller is told, and the first one goes on ringing', async () => {
  const phone = telephone()
  await phone.ringsWith('a')
  await phone.ringsWith('b')
  expect(phone.state().incomingCall?.callId).toBe('a')
  // Nobody has pressed anything: the engine itself refuses 'b'.
  expect(phone.sent('call:rejected')).toMatchObject([{ callId: 'b', targetUserId: 'by-b' }])
})

test('who loses the connection while dialling is told, and dials no longer', async () => {
  const phone = telephone()
  await phone.startCall({ id: 'you' })
  // Comes while the state is still CALLING; a connected call would go on.
  await phone.hear('disconnect')
  expect([phone.state().callState, ...phone.alerts]).toEqual(['IDLE', 'Panggilan terputus: koneksi hilang.'])
})
