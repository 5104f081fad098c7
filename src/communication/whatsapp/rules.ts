import { mentions } from '@/core/search'

export type WhatsappConfig = {
  /** `LOCAL` is the school's own number, linked by a QR code. Any other name is an outside provider's. */
  provider_name: string
  api_url: string
  api_token: string
  sender_number: string
  is_active: boolean
  template_absen_masuk: string
  template_absen_pulang: string
  template_izin: string
}

export const LOCAL_PROVIDER = 'LOCAL'
export const DEFAULT_WHATSAPP_PROVIDER = 'FONNTE'

/** The server fills the placeholders in double braces. */
export const DEFAULT_WHATSAPP_CONFIG: WhatsappConfig = {
  provider_name: DEFAULT_WHATSAPP_PROVIDER,
  api_url: '',
  api_token: '',
  sender_number: '',
  is_active: true,
  template_absen_masuk:
    'Halo Orang Tua/Wali dari {{nama_siswa}}, ananda telah tiba di sekolah pada pukul {{waktu}}. Terima kasih.',
  template_absen_pulang:
    'Halo Orang Tua/Wali dari {{nama_siswa}}, ananda telah meninggalkan sekolah pada pukul {{waktu}}. Terima kasih.',
  template_izin: 'Informasi: {{nama_siswa}} telah dikonfirmasi {{tipe}} pada pukul {{waktu}}.',
}

/** An account on the server: `connected`, `connecting`, or anything else for none. */
export type WhatsappLink = { status: string; phoneNumber: string | null }

export type WhatsappGroup = {
  /** Ends in `@g.us`, and is what a message is sent to. */
  id: string
  subject: string
  participantsCount: number
  /** Only its administrators may post. */
  announce: boolean
  isCommunity: boolean
}

export const isGroupTarget = (target: string) => target.includes('@g.us')

export type WhatsappDocumentTargets = WhatsappLink & { connected: boolean; groups: WhatsappGroup[] }

export type RecipientType = 'GURU' | 'SISWA' | 'ORTU'

export type RecipientFilter = { type?: RecipientType; search?: string; limit?: number }

export type WhatsappDocumentRecipient = {
  id: string
  name: string
  /** As it is stored. */
  phone: string
  /** As the gateway sends to it. */
  normalizedPhone: string
  recipientType: RecipientType
  subtitle: string
}

export const wantedRecipients = (people: WhatsappDocumentRecipient[], { type, search = '' }: RecipientFilter) =>
  people.filter(
    ({ recipientType, name, subtitle, phone }) =>
      (!type || recipientType === type) && mentions(search, `${name} ${subtitle} ${phone}`),
  )

/** In whose name the server sends: the school's or the user's own. */
export type SenderMode = 'GATEWAY' | 'USER'

/** The group that is told about teaching sessions. */
export type KbmNotificationConfig = { groupJid?: string | null; groupName?: string | null }

export type WhatsappOnboardingUser = {
  id: string
  nama: string
  no_hp: string
  /** `GURU`, `SISWA`, or anything else for a parent. */
  userType: string
  detailInfo: string
  /** `SUDAH` once the person has talked with the bot. */
  statusKomunikasi: string
  lastCommAt: string | null
}

export type WhatsappOnboardingSummary = Record<
  'totalTotal' | 'totalGuru' | 'totalSiswa' | 'totalOrtu' | 'totalBelum' | 'totalSudah',
  number
>

export type OnboardingFilter = { role: string; status: string; search: string; page: number; limit: number }

export type ChatContact = {
  phone: string
  nama?: string | null
  /** `G` teacher, `S` student, `O` parent, anything else a guest. */
  role?: string | null
  last_at: string
  last_message: string
  last_direction: string
}

export type ChatMessage = {
  /** `OUT` when the bot has sent it. */
  direction: string
  message: string
  created_at: string
  delivery_status?: string | null
}

/** A teacher who teaches in the lesson hours that were asked for. */
export type KbmTeacherPreview = {
  guru_id: string
  nama_guru: string
  /** Some of the hours are taught in another's place. */
  hasInval: boolean
  mapelList: string[]
  jamRangeLabel: string
  kelasList: string[]
  hasValidPhone: boolean
  no_hp: string | null
}

export type LessonHours = { tanggal: string; slots: number[] }

export type KbmBroadcastResult = { sent: number; failed: { nama_guru: string; reason: string }[] }

export const LESSON_HOURS = Array.from({ length: 12 }, (_, n) => n + 1)
