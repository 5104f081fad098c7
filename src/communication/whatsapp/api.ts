/*
 * Holds the requests to the WhatsApp endpoints. Most go through three small helpers: `read` for
 * quiet gets, `set` for posts marked repeatable and `send` for posts marked as events. On top of
 * these the methods fill gaps in an answer with neutral values, such as a disconnected link or
 * zero counts, so that screens need not check for them. Paging and list shapes are left to the
 * shared list helpers.
 */
import { extractListFromResponse, getList, getPage } from '@/core/lists'
import { quietly } from '@/core/records'
import { apiRequest, type Envelope, type List, withRecord } from '@/core/request'

import type {
  ChatContact,
  ChatMessage,
  KbmBroadcastResult,
  KbmNotificationConfig,
  KbmTeacherPreview,
  LessonHours,
  OnboardingFilter,
  RecipientFilter,
  SenderMode,
  WhatsappConfig,
  WhatsappDocumentRecipient,
  WhatsappDocumentTargets,
  WhatsappGroup,
  WhatsappLink,
  WhatsappOnboardingSummary,
  WhatsappOnboardingUser,
} from './rules'

type Params = Record<string, string | number | undefined>

export type Greeting = Pick<WhatsappOnboardingUser, 'userType' | 'nama' | 'no_hp' | 'detailInfo'> & {
  customMessage: string
}
type DocumentBody = {
  to: string
  /** Without a `data:` prefix. */
  fileBase64: string
  fileName: string
  mimetype: string
  caption: string
  senderMode: SenderMode
}
type MessageBody = { to: string; message: string; senderMode: SenderMode }
type KbmBroadcast = LessonHours & { guru_ids: string[]; message: string }

/**
 * Missing data becomes null and never undefined. TanStack Query does not accept undefined as a
 * result, and the settings screen takes it to mean that nothing has been read yet.
 */
const read = async <Data>(path: string, params?: Params) =>
  (await apiRequest<Data | null | undefined>('get', `/whatsapp/${path}`, { ...quietly, params })).data ?? null

/**
 * Differs from `send` in the flag it gives the request layer, so pick between the two by how the
 * post may be treated and not by its path.
 */
const set = (path: string, data?: unknown) => apiRequest('post', `/whatsapp/${path}`, { repeatable: true, data })

/**
 * Without a timeout of its own a post passes undefined. Documents and messages bring one, the
 * document the longer.
 */
const send = <Data = unknown>(path: string, data: unknown, timeout?: number) =>
  apiRequest<Data>('post', `/whatsapp/${path}`, { event: true, data, timeout })

/** Has the server ask WhatsApp again, and not answer from its copy. */
const fresh = (refresh: boolean) => (refresh ? { refresh: 'true' } : undefined)

const unlinked: WhatsappLink = { status: 'disconnected', phoneNumber: null }
/**
 * The defaults come first, so the answer overrides them. Spreading null adds nothing, hence an
 * empty answer reads as disconnected, and `{ status: 'connected' }` alone keeps `phoneNumber` at
 * null.
 */
const readLink = async (path: string) => ({ ...unlinked, ...(await read<WhatsappLink>(path)) })
/**
 * No answer, an answer without `qr` and a null `qr` all come out as null, so callers have one case
 * to test.
 */
const readQr = async (path: string) => (await read<{ qr?: string | null }>(path))?.qr ?? null

type OnboardingPage = List<WhatsappOnboardingUser> & { summary: WhatsappOnboardingSummary }
const nobody = { totalTotal: 0, totalGuru: 0, totalSiswa: 0, totalOrtu: 0, totalBelum: 0, totalSudah: 0 }

/** The school's gateway. Numbers travel as they are given: the server brings them into form. */
export const whatsappApi = {
  /** `null` for a school that has never saved one. */
  getWhatsappConfig: () => read<Partial<WhatsappConfig>>('config'),
  saveWhatsappConfig: (config: WhatsappConfig) => set('config', config),
  sendWhatsappTest: (testNumber: string) => set('test', { test_number: testNumber }),

  connectWhatsapp: () => set('connect'),
  disconnectWhatsapp: () => set('disconnect'),
  getWhatsappStatus: () => readLink('status'),
  getWhatsappQr: () => readQr('qr'),

  // The same for the user's own number.
  connectMyWhatsapp: () => set('me/connect'),
  disconnectMyWhatsapp: () => set('me/disconnect'),
  getMyWhatsappStatus: () => readLink('me/status'),
  getMyWhatsappQr: () => readQr('me/qr'),

  getWhatsappChatLogs: (params?: Params) => getPage<ChatContact>('/whatsapp/chat-logs', { params }),
  getWhatsappChatLogByPhone: (phone: string, params?: Params) =>
    getPage<ChatMessage>(`/whatsapp/chat-logs/${encodeURIComponent(phone)}`, { params }),
  getWhatsappGroups: (refresh = false) =>
    getList<WhatsappGroup>('/whatsapp/groups', { params: fresh(refresh), place: 'groups' }),

  // When the page asked for lies past the end, the last one is fetched instead: page 5 with no
  // rows and `totalPages` 4 leads to a second request for page 4. This ends because each repeat
  // asks for a lower page. A `totalPages` of 0 is not followed, so an empty list comes back as it
  // is.
  async getWhatsappOnboardingUsers(params: OnboardingFilter): Promise<OnboardingPage> {
    const answer: Envelope<WhatsappOnboardingUser[] | null> & { summary?: Partial<WhatsappOnboardingSummary> } =
      await apiRequest('get', '/whatsapp/onboarding-users', { params })
    // An answer without pagination counts as page 1 of 1 with a total of 0.
    const { page = 1, totalPages = 1, total = 0 } = answer.pagination ?? {}
    const rows = extractListFromResponse<WhatsappOnboardingUser>(answer)
    // The last page vanishes with the last person on it.
    if (!rows.length && totalPages && params.page > totalPages)
      return whatsappApi.getWhatsappOnboardingUsers({ ...params, page: totalPages })
    // The zero counts lie beneath the server's summary, so a count that it leaves out shows as 0.
    return { rows, page, pages: totalPages, total, summary: { ...nobody, ...answer.summary } }
  },
  /** The platform's staff name the school whose gateway sends. */
  sendWhatsappGreeting: ({ tenant_id, ...data }: Greeting & { tenant_id?: string }) =>
    apiRequest('post', '/whatsapp/send-greeting', { event: true, data, params: { tenant_id } }),
  sendWhatsappGreetingBulk: (body: { role: string; search: string }) => send('send-greeting-bulk', body),

  // The answer is spread last and wins over the defaults. If it is null, callers still get a full
  // object with no groups and `connected` false.
  getWhatsappDocumentTargets: async (refresh = false): Promise<WhatsappDocumentTargets> => ({
    ...unlinked,
    connected: false,
    groups: [],
    ...(await read<WhatsappDocumentTargets>('document-targets', fresh(refresh))),
  }),
  getWhatsappDocumentRecipients: async (params: RecipientFilter = {}) =>
    extractListFromResponse<WhatsappDocumentRecipient>(await read('document-recipients', params)),
  sendWhatsappDocument: (body: DocumentBody) => send('send-document', body, 60_000),
  sendWhatsappMessage: (body: MessageBody) => send('send-message', body, 30_000),

  // An empty object and not null: a caller that tests the setting for truth, as the groups tab
  // does, would take null for a setting still being read.
  getKbmNotificationConfig: async () => (await read<KbmNotificationConfig>('kbm-notification')) ?? {},
  saveKbmNotificationConfig: (setting: KbmNotificationConfig) => set('kbm-notification', setting),
  // The lesson hours travel as one parameter: `[1, 2, 3]` becomes `1,2,3`.
  getKbmTeachersPreview: ({ tanggal, slots }: LessonHours) =>
    getList<KbmTeacherPreview>('/whatsapp/kbm-teachers-preview', {
      params: { tanggal, slots: slots.join(',') },
      place: 'teachers',
    }),
  broadcastKbmTeachers: async (body: KbmBroadcast): Promise<KbmBroadcastResult> => {
    const { data } = await send<Partial<KbmBroadcastResult> | null>('kbm-teachers-broadcast', body)
    const failed = data?.failed ?? []
    // The server's own count wins, even when it is 0. Without one it is worked out: 10 ids with 2
    // failures give 8 sent.
    return { sent: data?.sent ?? body.guru_ids.length - failed.length, failed }
  },
}

type ServicesHealth = { whatsapp?: { configured?: unknown; status?: string } }

export const getServicesHealth = () => apiRequest<ServicesHealth>('get', '/notifications/health').then(withRecord)

/**
 * Posts to the same endpoint as `sendWhatsappTest`, but with a text of the caller's choosing.
 */
export const sendWhatsappTestMessage = ({ phoneNumber, message }: { phoneNumber: string; message: string }) =>
  set('test', { test_number: phoneNumber, message })
