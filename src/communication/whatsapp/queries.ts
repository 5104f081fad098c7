/*
 * Pairs each WhatsApp read with a cache key and a call to the api module, for react-query to run.
 * A key opens with a kind and then holds what the answer depends on, so another filter, phone
 * number or limit gets a cache entry of its own. Linking state and chat logs are polled. The write
 * hooks take the keys of the group and target lists from here, so a reload lands in the entry that
 * the screens read.
 */
import { keepPreviousData, queryOptions } from '@tanstack/react-query'

import { orNull } from '@/core/request'

import { getServicesHealth, whatsappApi as api } from './api'
import {
  wantedRecipients,
  type LessonHours,
  type OnboardingFilter,
  type RecipientFilter,
  type SenderMode,
} from './rules'

// None of this is announced: what must stay current is read again.
const LINK_PACE = 3000
/**
 * In milliseconds, so both chat log queries are read again every 15 seconds.
 */
const LOG_PACE = 15_000

/**
 * The two modes need different kinds, or the school's status and the user's own would share one
 * cache entry.
 */
const accounts = {
  GATEWAY: { kind: 'wa-link', status: api.getWhatsappStatus, qr: api.getWhatsappQr },
  USER: { kind: 'wa-own-link', status: api.getMyWhatsappStatus, qr: api.getMyWhatsappQr },
} as const

export const whatsappQueries = {
  config: () => queryOptions({ queryKey: ['wa-config'], queryFn: api.getWhatsappConfig }),

  /** The school's account or the user's own, with the code to scan while it is being linked. */
  link: (whose: SenderMode) =>
    queryOptions({
      queryKey: [accounts[whose].kind, 'status'],
      // A failed status read fails the whole query, while a failed code read goes to `orNull` and
      // leaves the status usable.
      queryFn: async () => {
        const link = await accounts[whose].status()
        // The gateway needs a moment to make the code.
        return { ...link, qr: link.status === 'connecting' ? await accounts[whose].qr().catch(orNull) : null }
      },
      staleTime: 0,
      // An account that is not linked is read every 3 seconds, `connected` stops it, and nothing
      // is scheduled before the first answer.
      refetchInterval: ({ state: { data } }) => !!data && data.status !== 'connected' && LINK_PACE,
    }),

  groups: () =>
    queryOptions({
      queryKey: ['wa-groups'],
      // Wrapped, because react-query passes its context as the first argument, where
      // `useReloadGroups` passes `true` to force a reload.
      queryFn: () => api.getWhatsappGroups(),
      meta: { shows: ['wa-link', 'wa-config'] },
      staleTime: 0,
    }),
  targets: () =>
    queryOptions({ queryKey: ['wa-link', 'targets'], queryFn: () => api.getWhatsappDocumentTargets(), staleTime: 0 }),
  recipients: (filter: RecipientFilter) =>
    queryOptions({
      queryKey: ['wa-recipients', filter],
      // The answer is filtered once more here, so people of another type or without the searched
      // text are dropped.
      queryFn: async () => wantedRecipients(await api.getWhatsappDocumentRecipients(filter), filter),
      meta: { shows: ['guru', 'siswa'] },
    }),

  kbmNotification: () => queryOptions({ queryKey: ['wa-kbm-notification'], queryFn: api.getKbmNotificationConfig }),
  kbmTeachers: (hours: LessonHours) =>
    queryOptions({
      queryKey: ['wa-kbm-teachers', hours],
      queryFn: () => api.getKbmTeachersPreview(hours),
      meta: { shows: ['jadwal-kbm', 'guru'] },
      enabled: hours.slots.length > 0,
    }),

  health: () =>
    queryOptions({
      queryKey: ['wa-gateway-health'],
      queryFn: async () => {
        // An answer without a `whatsapp` part reads as unconfigured and `disconnected`; a failed
        // request still rejects. The time is that of this reading, by the browser's clock.
        const { configured, status } = (await getServicesHealth()).data.whatsapp ?? {}
        return { configured: !!configured, status: status || 'disconnected', timestamp: new Date().toISOString() }
      },
      meta: { shows: ['wa-link', 'wa-config'] },
    }),

  onboarding: ({ role, status, search, page, limit }: OnboardingFilter) =>
    queryOptions({
      queryKey: ['wa-onboarding-users', role, status, search, page, limit],
      queryFn: () => api.getWhatsappOnboardingUsers({ role, status, search, page, limit }),
      meta: { shows: ['guru', 'siswa'] }, // a greeting goes to the number that it names
      placeholderData: keepPreviousData,
    }),

  /** The latest so many conversations. */
  conversations: (search: string, limit: number) =>
    queryOptions({
      queryKey: ['wa-chat-logs', 'list', search, limit],
      queryFn: () => api.getWhatsappChatLogs({ search, limit }),
      placeholderData: keepPreviousData,
      refetchInterval: LOG_PACE,
    }),
  /** The latest so many messages of one of them. */
  conversation: (phone: string, limit: number) =>
    queryOptions({
      queryKey: ['wa-chat-logs', 'messages', phone, limit],
      queryFn: () => api.getWhatsappChatLogByPhone(phone, { limit }),
      // Position 2 of the key is the phone. A higher limit for the same phone keeps the old
      // messages on screen while loading; another phone starts empty, so nobody's messages appear
      // under someone else.
      placeholderData: (before, query) => (query?.queryKey[2] === phone ? before : undefined),
      refetchInterval: LOG_PACE,
    }),
}
