import type { CoopMember } from '@/cooperative/members/rules'
import { addDays, weekdayIndex } from '@/core/days'
import { percentOf } from '@/core/percent'
import { inSchoolZone, toTenantDateTimeLocal } from '@/core/time'

import { classifyAgendaItem, stripAgendaTags } from './agendaTags'
import type {
  RatAgendaItem,
  RatMeeting,
  RatMeetingDetail,
  RatMeetingKind,
  RatResolution,
  RatVotingOption,
  RatVotingSession,
} from './records'

export * from './agendaTags'
export * from './decree'
export * from './records'

export const RAT_MEETING_KINDS: Record<RatMeetingKind, string> = {
  RAT_TAHUNAN: 'Rapat Anggota Tahunan (RAT)',
  RAPAT_LUAR_BIASA: 'Rapat Anggota Luar Biasa (RALB)',
  RAPBK: 'Rapat Anggota RK & RAPBK',
}

/** As its papers are headed, such as "RAPAT ANGGOTA LUAR BIASA (RALB)". Any kind but the other two is the annual one. */
export const meetingHeading = (kind?: RatMeetingKind) =>
  RAT_MEETING_KINDS[!kind || isAnnual({ kind }) ? 'RAT_TAHUNAN' : kind].toUpperCase()

/** The same without its short name. */
export const meetingTitle = (kind?: RatMeetingKind) => meetingHeading(kind).replace(/ \(.*\)$/, '')

export const RAT_MEETING_FORMATS = [
  { value: 'HYBRID', label: 'Hybrid', location: 'Aula Utama Sekolah & Daring (Portal Kelvora)' },
  { value: 'OFFLINE', label: 'Tatap Muka', location: 'Aula Utama Sekolah (Luring Penuh)' },
  { value: 'ONLINE', label: 'Daring Penuh', location: 'Daring Penuh via Portal Anggota Kelvora & Video Conference' },
] as const

export function defaultMeetingTitle(kind: string, year: number) {
  if (kind === 'RAPAT_LUAR_BIASA') return `Rapat Anggota Luar Biasa (RALB) Koperasi Tahun ${year}`
  if (kind === 'RAPBK') return `Rapat Anggota Pembahasan RK & RAPBK Tahun Buku ${year + 1}`
  return `Rapat Anggota Tahunan (RAT) Tahun Buku ${year}`
}

export const meetingDateInDays = (days: number, now = new Date()) =>
  `${addDays(toTenantDateTimeLocal(now).slice(0, 10), days)}T08:00`

/** The next Saturday morning that has not begun, by the school's clock. */
export function defaultMeetingDate(now = new Date()) {
  const local = toTenantDateTimeLocal(now)
  const ahead = (12 - weekdayIndex(local.slice(0, 10))) % 7
  return meetingDateInDays(ahead === 0 && local.slice(11) >= '08:00' ? 7 : ahead, now)
}

/** `5 Juli 2026`. What cannot be read stays as it came. */
export function decreeDate(date?: string | null) {
  if (!date) return 'Hari ini'
  const moment = new Date(date)
  if (Number.isNaN(moment.getTime())) return date
  return inSchoolZone({ day: 'numeric', month: 'long', year: 'numeric' }).format(moment)
}

const statusLabels: Record<string, string> = {
  REGISTRATION_OPEN: 'Registrasi Dibuka',
  QUORUM_REACHED: 'Kuorum Tercapai',
  IN_SESSION: 'Sedang Bersidang',
  CLOSED: 'Sidang Selesai',
  RATIFIED: 'Sidang Disahkan',
}

export const meetingStatusLabel = (status?: string) => statusLabels[status ?? ''] ?? 'Draf Persiapan'

export const isAnnual = ({ kind }: Pick<RatMeeting, 'kind'>) => kind !== 'RAPAT_LUAR_BIASA' && kind !== 'RAPBK'

export const attendeeName = (member: Partial<CoopMember> | null | undefined, fallback: string) =>
  member?.displayName || member?.Siswa?.nama_siswa || member?.Guru?.nama_guru || member?.User?.full_name || fallback

export const votingOptionLabel = (option: Partial<RatVotingOption>, index: number) =>
  option.label || option.title || `Opsi ${index + 1}`

export const totalVotes = (options: RatVotingOption[]) => options.reduce((sum, { voteCount }) => sum + voteCount, 0)

/** Every option that ties for the top leads. */
export function resultsOf(options: RatVotingOption[], total = totalVotes(options)) {
  const highest = Math.max(0, ...options.map(({ voteCount }) => voteCount))
  return options.map((option) => ({
    ...option,
    percentage: percentOf(option.voteCount, total),
    isLeading: total > 0 && highest > 0 && option.voteCount === highest,
  }))
}

export type VoteReceipt = { token: string; timestamp: string; optionTitle: string }

/** Made on the device, for display only: the server must not be able to tie a ballot to its voter. */
export function makeVoteReceipt(optionTitle: string): VoteReceipt {
  const group = () =>
    Math.floor(Math.random() * 36 ** 4)
      .toString(36)
      .toUpperCase()
      .padStart(4, '0')
  const timestamp = inSchoolZone({ hour: '2-digit', minute: '2-digit', second: '2-digit' }).format(new Date())
  return { token: `VT-${group()}-${group()}`, timestamp, optionTitle }
}

export const isAdopted = ({ status }: Pick<RatResolution, 'status'>) => status === 'PASSED' || status === 'AMENDED'

export const agendaStatus = ({ status, isCompleted }: RatAgendaItem) =>
  isCompleted ? 'COMPLETED' : (status ?? 'PENDING')

const setSentences = {
  CEREMONIAL: '(Diselenggarakan secara khidmat dan tertib sesuai tata tertib protokoler sidang RAT).',
  ADVISORY:
    '(Penyampaian arahan dan amanat pembinaan koperasi telah disampaikan dan disimak oleh seluruh peserta sidang).',
  MANDATORY: '(Materi acara substantif telah dibahas dan disahkan secara bulat/aklamasi oleh peserta sidang pleno).',
}

/** A vote may not tell its item. One that was proposed for an item bears its title. */
export const isVoteOn = ({ id, title }: RatAgendaItem, vote: Pick<RatVotingSession, 'agendaId' | 'title'>) =>
  vote.agendaId === undefined ? vote.title === stripAgendaTags(title) : vote.agendaId === id

/** The proceedings, item by item. They state only what has happened: what was voted on or refused was not unanimous. */
export const proceedingsOf = ({ agendas, minutes, resolutions, votingSessions }: RatMeetingDetail) =>
  agendas.map((agenda) => {
    const own = resolutions.filter(({ agendaId }) => agendaId === agenda.id)
    const resolution = own.find(isAdopted) ?? own[0]
    const votes = votingSessions.filter((vote) => isVoteOn(agenda, vote) && vote.status !== 'DRAFT')
    const isSettled = agendaStatus(agenda) === 'COMPLETED' && !votes.length && (!resolution || isAdopted(resolution))
    return {
      agenda,
      minutes: minutes.filter((minute) => minute.agenda?.id === agenda.id),
      withoutMinutes: isSettled
        ? setSentences[classifyAgendaItem(agenda.title).obligation]
        : '(Belum ada notulensi untuk acara ini.)',
      resolution: resolution && isAdopted(resolution) ? resolution : undefined,
    }
  })

/** What was adopted outside an item of the agenda, or as its second resolution. */
export const plenaryResolutions = (meeting: RatMeetingDetail) => {
  const blocks = proceedingsOf(meeting)
  return meeting.resolutions.filter((one) => isAdopted(one) && !blocks.some(({ resolution }) => resolution === one))
}

/** What `coop_rat_update` carries. */
export type RatLiveEvent = {
  type: string
  meetingId: string
  member?: Partial<CoopMember> | null
  attendanceId?: string
  method?: string
}

export const agendaName = ({ order, title }: RatAgendaItem) => `Acara ${order}: ${stripAgendaTags(title)}`

export const agendaOptions = (agendas: RatAgendaItem[]) => [
  { value: '', label: 'Pleno Umum' },
  ...agendas.map((agenda) => ({ value: agenda.id, label: agendaName(agenda) })),
]

/** What stands across a resolution that is not in force. */
export const notInForce = (resolution: RatResolution) =>
  !isAdopted(resolution) && (resolution.status === 'DRAFT' ? 'DRAF, BELUM DISAHKAN' : 'DITOLAK SIDANG')
