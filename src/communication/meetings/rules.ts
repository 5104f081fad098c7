/*
 * Gives the meeting hooks their shared values and pure helpers: room ids, invitation paths,
 * participant entries and a grade for the connection. The own user is told apart from peers by the
 * id `LOCAL`, so code that looks for the own entry compares against it. Nothing here keeps state.
 */
import type { SessionUser } from '@/core/session'

export type MeetingParticipant = {
  /** `local` for the user at this device. */
  id: string
  name: string
  role: string
  avatarColor: string
  isHost: boolean
  isAudioMuted: boolean
  isVideoOff: boolean
  isHandRaised: boolean
}

export type Peer = { userId?: string; name?: string; role?: string }
export type MeetingUser = (SessionUser & { username?: string }) | null

export const LOCAL = 'local'
export const DEFAULT_ROOM_TITLE = 'Rapat Koordinasi KBM & Kurikulum'

export const newRoomId = () => `meet-kbm-${Date.now().toString(36)}`
export const invitationPath = (roomId: string) => `/meet?room=${encodeURIComponent(roomId)}`

export const participantInfo = (user: MeetingUser) => ({
  name: user?.full_name || user?.name || user?.username || 'Saya',
  role: user?.role?.name || user?.roleName || 'HOST',
})

const unmarked = { isHost: false, isAudioMuted: false, isVideoOff: false, isHandRaised: false }
const palette = ['#2DA771', '#F59E0B', '#8B5CF6', '#EC4899']

/**
 * Before joining, the name comes from `full_name` alone. A user with just the `username` "budi" is
 * "Saya (Host)" at first and "budi (Host, Me)" once joined.
 */
export const localParticipant = (user: MeetingUser, hasJoined: boolean): MeetingParticipant => ({
  ...unmarked,
  id: LOCAL,
  name: hasJoined ? `${participantInfo(user).name} (Host, Me)` : user?.full_name || 'Saya (Host)',
  role: participantInfo(user).role,
  avatarColor: '#0E71EB',
  isHost: true,
})

/**
 * Colours repeat after four peers: number 5 takes index 1, `#F59E0B`. `colour` must be a whole
 * number from 0 up, or the lookup gives undefined.
 */
export const remoteParticipant = (peer: Peer & { userId: string }, number: number, colour = number) => ({
  ...unmarked,
  id: peer.userId,
  name: peer.name || `Peserta ${number}`,
  role: peer.role || 'PESERTA',
  avatarColor: palette[colour % palette.length]!,
})

export type NetworkQuality = 'good' | 'fair' | 'poor'
export type LinkReport = {
  type: string
  kind?: string
  mediaType?: string
  packetsSent?: number
  retransmittedPacketsSent?: number
}

/** By the share of the picture that had to be sent again. */
export function networkQualityOf(reports: LinkReport[]): NetworkQuality {
  const video = reports.filter(
    ({ type, kind, mediaType }) => type === 'outbound-rtp' && (kind ?? mediaType) === 'video',
  )
  const again = video.reduce((sum, report) => sum + (report.retransmittedPacketsSent ?? 0), 0)
  // A report without `packetsSent` counts as one packet. With 3 packets resent out of 100 the
  // share is 0.03, hence "fair"; without any video report `sent` is 0 and the grade is "good".
  const sent = video.reduce((sum, report) => sum + (report.packetsSent ?? 1), 0)
  const share = sent ? again / sent : 0
  return share < 0.02 ? 'good' : share < 0.08 ? 'fair' : 'poor'
}
