import { fakePlatform, settled } from '@tests/media'
import { expect, onTestFinished, test } from 'vitest'

import type { SessionUser } from '@/core/session'

import { createLocalMedia } from './localMedia'
import { createRoom } from './room'
import { networkQualityOf } from './rules'

function meeting() {
  const world = fakePlatform()
  const media = createLocalMedia(world.platform)
  const room = createRoom(world.platform, media, { id: 'me', full_name: 'Budi' } as SessionUser)
  onTestFinished(room.join({ roomId: 'r', roomTitle: 'Rapat', iceServers: () => [] }))
  onTestFinished(() => localStorage.removeItem('kelvora_meet_video_disabled'))
  return { ...world, media, names: () => room.store.getState().participants.map(({ name }) => name) }
}

test('late and recovered devices follow the switches; only the user switches on', async () => {
  const { media, tracks, hear } = meeting()
  const opening = media.open()
  await Promise.all([hear('meeting:mute_all'), opening])
  media.handleToggleVideo()
  for (const track of tracks.slice()) track.dispatchEvent(new Event('ended'))
  await settled()
  expect(tracks.filter(({ isLive }) => isLive).map(({ enabled }) => enabled)).toEqual([false, false])
  expect(localStorage.getItem('kelvora_meet_audio_muted')).toBeNull()

  await media.handleSelectMicrophone('headset')
  expect(tracks.at(-1)).toMatchObject({ kind: 'audio', enabled: true })
})

test('devices that open after the window has closed are stopped', async () => {
  const { media, tracks } = meeting()
  const opening = media.open()
  media.close()
  await opening
  expect(tracks.map(({ isLive }) => isLive)).toEqual([false, false])
})

test('after a failure the side that offered offers again, the other waits', async () => {
  const { hear, links, sent, names } = meeting()
  await hear('meeting:room_state', { peers: [{ userId: 'me' }, { userId: 'old' }] })
  await hear('meeting:ice_candidate', { fromUserId: 'new', candidate: 'early' })
  await hear('meeting:offer', { fromUserId: 'new', offer: {}, senderInfo: { name: 'Siti' } })
  expect(names()).toEqual(['Budi (Host, Me)', 'Peserta 1', 'Siti'])
  expect(links[1]!.candidates).toEqual(['early'])

  for (const link of links)
    Object.assign(link, { iceConnectionState: 'failed' }).dispatchEvent(new Event('iceconnectionstatechange'))
  await settled()
  expect(sent('meeting:offer')).toMatchObject([{ targetUserId: 'old' }, { targetUserId: 'old' }])

  await hear('meeting:peer_joined', { userId: 'new' })
  expect(links.map(({ signalingState }) => signalingState)).toEqual(['stable', 'closed'])
  expect(names()).toHaveLength(3)
})

test.each([
  [1, 'good'],
  [2, 'fair'],
  [8, 'poor'],
])('%i of 100 packets sent again is a %s link', (retransmittedPacketsSent, quality) =>
  expect(networkQualityOf([{ type: 'outbound-rtp', kind: 'video', packetsSent: 100, retransmittedPacketsSent }])).toBe(
    quality,
  ),
)
