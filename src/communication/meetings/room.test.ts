/*
 * Drives a room and its local devices through a fake platform, with no network or hardware. A test
 * plays the server by letting the room hear events, then reads what was sent, which connections
 * were opened and closed, and what the stores hold. Connections stand in the order they were
 * opened, so a position in the list tells which peer and which attempt is meant. Because a room
 * takes its first unexpected room state as a sign that the user is elsewhere, the order and number
 * of the events matter.
 */
import { fakePlatform, Link, settled } from '@tests/media'
import { expect, onTestFinished, test, vi } from 'vitest'

import type { SessionUser } from '@/core/session'

import { createLocalMedia } from './localMedia'
import { createRoom } from './room'
import { networkQualityOf } from './rules'

/**
 * Joins at once, so one room state is already awaited when a test begins. The function that join
 * returns is run at the end, which stops the listeners and the quality timer, and the stored
 * switches are cleared so that no test inherits them.
 */
function meeting() {
  const world = fakePlatform()
  const media = createLocalMedia(world.platform)
  const room = createRoom(world.platform, media, { id: 'me', full_name: 'Budi' } as SessionUser)
  onTestFinished(room.join({ roomId: 'r', roomTitle: 'Rapat', iceServers: () => [] }))
  onTestFinished(() => {
    for (const name of ['audio_muted', 'video_disabled']) localStorage.removeItem(`kelvora_meet_${name}`)
  })
  return { ...world, media, room, names: () => room.store.getState().participants.map(({ name }) => name) }
}

// The mute arrives while the devices are still opening, and the camera is switched off afterwards.
// Tracks that replace ended ones must keep both switches. Being muted by somebody else is not
// stored as the user's own choice.
test('late and recovered devices follow the switches; only the user switches on', async () => {
  const { media, platform, tracks, hear } = meeting()
  const opening = media.open()
  await Promise.all([hear('meeting:mute_all'), opening])
  media.handleToggleVideo()
  for (const track of tracks.slice()) track.dispatchEvent(new Event('ended'))
  await settled()
  expect(tracks.filter(({ isLive }) => isLive).map(({ enabled }) => enabled)).toEqual([false, false])
  expect(localStorage.getItem('kelvora_meet_audio_muted')).toBeNull()

  // Picking a microphone counts as the user switching it on, so the new track is enabled although
  // the room was muted.
  await media.handleSelectMicrophone('headset')
  expect(tracks.at(-1)).toMatchObject({ kind: 'audio', enabled: true })

  const capture = vi.spyOn(platform, 'capture')
  // Refuses 2 - others captures: with one other microphone the first attempt fails and the next
  // succeeds, with none both fail and the switch goes to muted.
  async function unplug(others: number) {
    for (let i = 0; i <= 1 - others; i++) capture.mockRejectedValueOnce(new Error('Unplugged'))
    tracks.at(-1)!.stop()
    tracks.at(-1)!.dispatchEvent(new Event('ended'))
    await settled()
  }
  await unplug(1)
  expect(tracks.at(-1)).toMatchObject({ kind: 'audio', enabled: true, isLive: true })
  await unplug(0)
  expect(media.store.getState().isAudioMuted).toBe(true)
  media.handleToggleAudio()
  await settled()
  expect(tracks.at(-1)).toMatchObject({ kind: 'audio', enabled: true, isLive: true })
})

// Closing cannot call back a capture under way, so its tracks still arrive and must be stopped
// then, or the camera would stay on.
test('devices that open after the window has closed are stopped', async () => {
  const { media, tracks } = meeting()
  const opening = media.open()
  media.close()
  await opening
  expect(tracks.map(({ isLive }) => isLive)).toEqual([false, false])
})

test.each([
  ['camera', 'video', 'isVideoDisabled', 'handleToggleVideo', 1],
  ['microphone', 'audio', 'isAudioMuted', 'handleToggleAudio', 2],
] as const)(
  'a %s that was busy when the meeting began opens once the user switches it on',
  async (_, kind, off, toggle, refusals) => {
    const { media, platform, tracks } = meeting()
    const capture = vi.spyOn(platform, 'capture')
    // Refusals queue up and are used one per capture; after them the fake devices open normally.
    // That is why the second toggle below succeeds where the first leaves the switch off.
    const refuse = (times: number) => {
      for (let i = 0; i < times; i++) capture.mockRejectedValueOnce(new Error('Device in use'))
    }
    refuse(refusals)
    await media.open()
    expect(tracks.some((track) => track.kind === kind)).toBe(false)
    refuse(kind === 'video' ? 2 : 1)
    media[toggle]()
    await settled()
    expect(media.store.getState()[off]).toBe(true)
    media[toggle]()
    await settled()
    expect(tracks.at(-1)).toMatchObject({ kind, enabled: true, isLive: true })
  },
)

test('after a failure the side that offered offers again, the other waits', async () => {
  const { hear, links, sent, names } = meeting()
  await hear('meeting:room_state', { peers: [{ userId: 'me' }, { userId: 'old' }] })
  // No connection to this peer exists yet, so the candidate is kept until the offer has been set
  // as the remote description.
  await hear('meeting:ice_candidate', { fromUserId: 'new', candidate: 'early' })
  await hear('meeting:offer', { fromUserId: 'new', offer: {}, senderInfo: { name: 'Siti' } })
  expect(names()).toEqual(['Budi (Host, Me)', 'Peserta 1', 'Siti'])
  expect(links[1]!.candidates).toEqual(['early'])

  // Both connections fail, but only the one on which this side offered sends a new offer. The two
  // offers to 'old' are the first one and the restart.
  for (const link of links)
    Object.assign(link, { iceConnectionState: 'failed' }).dispatchEvent(new Event('iceconnectionstatechange'))
  await settled()
  expect(sent('meeting:offer')).toMatchObject([{ targetUserId: 'old' }, { targetUserId: 'old' }])

  // Joining again closes the old connection but adds no second entry to the list.
  await hear('meeting:peer_joined', { userId: 'new' })
  expect(links.map(({ signalingState }) => signalingState)).toEqual(['stable', 'closed'])
  expect(names()).toHaveLength(3)
})

test('where the keys could not be agreed on, both sides begin a new connection, and only one of them offers it', async () => {
  const { hear, links, sent } = meeting()
  // The number after "o=-" names the session, so session(7) and session(8) come from two different
  // connections of the peer.
  const session = (id: number) => ({ sdp: `v=0\r\no=- ${id} 2 IN IP4 127.0.0.1\r\n` })
  await hear('meeting:room_state', { peers: [{ userId: 'old' }] })
  await hear('meeting:answer', { fromUserId: 'old', answer: session(1) })
  await hear('meeting:offer', { fromUserId: 'new', offer: session(7) })
  // The network path stands while the connection as a whole has failed, so an ICE restart is not
  // tried. Where this side offered it begins anew at once; where it answered it waits 5000 ms,
  // longer than this test runs.
  for (const link of links.slice())
    Object.assign(link, { connectionState: 'failed', iceConnectionState: 'connected' }).dispatchEvent(
      new Event('connectionstatechange'),
    )
  await settled()
  expect(sent('meeting:offer')).toMatchObject([{ targetUserId: 'old' }, { targetUserId: 'old' }])

  // A restart goes on with the connection that stands.
  for (const id of [7, 8, 8]) await hear('meeting:offer', { fromUserId: 'new', offer: session(id) })
  // In order: first to 'old', first to 'new', second to 'old', second to 'new'. The repeated 7
  // keeps its connection, the first 8 replaces it, and the last 8 keeps the replacement. With the
  // opening offer that makes four answers.
  expect(links.map(({ signalingState }) => signalingState)).toEqual(['closed', 'closed', 'stable', 'stable'])
  expect(sent('meeting:answer')).toHaveLength(4)
})

test('where both sides begin anew at once, the one that had answered gives way', async () => {
  vi.useFakeTimers()
  onTestFinished(() => void vi.useRealTimers())
  const { hear, links, sent } = meeting()
  // Advancing by 0 ms runs the timers that are due and lets pending promises go on, without
  // bringing the 5000 ms wait nearer.
  const happens = (event: string, content: object) => {
    void hear(event, content)
    return vi.advanceTimersByTimeAsync(0)
  }
  await happens('meeting:room_state', { peers: [{ userId: 'old' }] })
  await happens('meeting:answer', { fromUserId: 'old', answer: {} })
  await happens('meeting:offer', { fromUserId: 'new', offer: {} })
  for (const link of links.slice())
    Object.assign(link, { connectionState: 'failed' }).dispatchEvent(new Event('connectionstatechange'))
  await vi.advanceTimersByTimeAsync(5000)
  // Both peers now have an unanswered offer from here. The one to 'old' does not give way, so his
  // offer is ignored; the one to 'new' does, so its connection is closed and a fifth one answers.
  for (const fromUserId of ['old', 'new']) await happens('meeting:offer', { fromUserId, offer: {} })
  expect(sent('meeting:offer')).toMatchObject(['old', 'old', 'new'].map((targetUserId) => ({ targetUserId })))
  expect(sent('meeting:answer')).toMatchObject([{ targetUserId: 'new' }, { targetUserId: 'new' }])
  expect(links.map(({ signalingState }) => signalingState)).toEqual(['closed', 'closed', 'stable', 'closed', 'stable'])
})

test('where an offer was lost, another follows, and gives way to one that comes meanwhile', async () => {
  vi.useFakeTimers()
  onTestFinished(() => void vi.useRealTimers())
  const { hear, links, sent } = meeting()
  void hear('meeting:room_state', { peers: [{ userId: 'deaf' }, { userId: 'well' }] })
  for (const [n, connectionState] of ['new', 'connected'].entries()) Object.assign(links[n]!, { connectionState })
  // Patience lasts 15 to 30 seconds, so it has run out for both by now. Only 'deaf', still in
  // state 'new', is offered to again; 'well' is connected and left alone.
  await vi.advanceTimersByTimeAsync(30_000)
  expect(sent('meeting:offer')).toMatchObject(['deaf', 'well', 'deaf'].map((targetUserId) => ({ targetUserId })))
  void hear('meeting:offer', { fromUserId: 'deaf', offer: {} })
  await vi.advanceTimersByTimeAsync(0)
  expect(sent('meeting:answer')).toMatchObject([{ targetUserId: 'deaf' }])
})

test('who leaves while he is being offered to keeps nobody else waiting, and stands in the minutes', async () => {
  const { hear, sent, platform, room } = meeting()
  // Stands in for the first connection, the one to 'gone'. Its offer never completes, so awaiting
  // the offers in turn would leave 'stays' without one.
  const closedMeanwhile = Object.assign(new Link(), { createOffer: () => new Promise(() => {}) })
  vi.spyOn(platform, 'connect').mockReturnValueOnce(closedMeanwhile as never)
  await hear('meeting:room_state', { peers: [{ userId: 'gone' }, { userId: 'stays' }] })
  await hear('meeting:peer_left', { userId: 'gone' })
  expect(sent('meeting:offer')).toMatchObject([{ targetUserId: 'stays' }])
  expect(room.store.getState().guests.map(({ id }) => id)).toEqual(['gone', 'stays'])
})

test('who joins from another device is cut off here, until he joins here again', async () => {
  const { hear, links, sent, names } = meeting()
  await hear('meeting:room_state', { peers: [{ userId: 'other' }] })
  // The single join was answered by the first room state, so this second one means a join from
  // elsewhere: the room leaves, and later events, a reconnect included, reach no listener.
  await hear('meeting:room_state', { peers: [{ userId: 'other' }] })
  expect([names().length, links[0]!.signalingState]).toEqual([1, 'closed'])
  await hear('disconnect')
  await hear('connect')
  await hear('meeting:offer', { fromUserId: 'other', offer: {} })
  expect([sent('meeting:join').length, sent('meeting:answer')]).toEqual([1, []])
})

test('a page that joins twice hears two answers, and takes part', async () => {
  const world = fakePlatform()
  const room = createRoom(world.platform, createLocalMedia(world.platform), {
    id: 'me',
    full_name: 'Budi',
  } as SessionUser)
  const join = () => room.join({ roomId: 'r', roomTitle: 'Rapat', iceServers: () => [] })
  // Joins and leaves at once, then joins again. Both joins count as awaited, 2 in all, and the
  // second one's listeners hear both answers, so the count reaches 0 without the room thinking
  // itself elsewhere.
  join()()
  onTestFinished(join())
  for (const _ of [1, 2]) await world.hear('meeting:room_state', { peers: [{ userId: 'other' }] })
  expect(room.store.getState()).toMatchObject({ isElsewhere: false, participants: [{}, { id: 'other' }] })
})

test('of two who come back together, the later one offers', async () => {
  const { hear, sent } = meeting()
  await hear('meeting:room_state', { peers: [{ userId: 'other' }] })
  // Our own offer to this peer is still unanswered and does not give way, so his is ignored. His
  // joining then drops that connection, and the same offer is answered on a new one.
  await hear('meeting:offer', { fromUserId: 'other', offer: {} })
  expect(sent('meeting:answer')).toEqual([])

  await hear('meeting:peer_joined', { userId: 'other' })
  await hear('meeting:offer', { fromUserId: 'other', offer: {} })
  expect(sent('meeting:answer')).toHaveLength(1)
})

// The cases lie on both sides of each step: 1 of 100 still counts as good, 2 no longer does, and 8
// is already poor.
test.each([
  [1, 'good'],
  [2, 'fair'],
  [8, 'poor'],
])('%i of 100 packets sent again is a %s link', (retransmittedPacketsSent, quality) =>
  expect(networkQualityOf([{ type: 'outbound-rtp', kind: 'video', packetsSent: 100, retransmittedPacketsSent }])).toBe(
    quality,
  ),
)
