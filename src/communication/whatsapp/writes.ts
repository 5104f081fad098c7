/*
 * Wraps each WhatsApp change in a `useWrite` hook that is given the api call, the kinds of cached
 * data it concerns and the messages for its outcome. The two reload hooks differ: they name no
 * kinds and put the fresh answer straight into the cache, under the key that the matching query
 * reads.
 */
import { cache, useWrite } from '@/core/cache'

import { whatsappApi as api } from './api'
import { whatsappQueries } from './queries'
import type { SenderMode } from './rules'

export const useSaveWhatsappConfig = () =>
  useWrite(api.saveWhatsappConfig, ['wa-config', 'wa-link'], { done: 'Konfigurasi WhatsApp berhasil disimpan.' })

/** Links and unlinks the school's account or the user's own. */
export function useWhatsappLinking(whose: SenderMode) {
  // Has to pick the same kind as `accounts` in the queries, where the link status is cached.
  const isOwn = whose === 'USER'
  const kind = isOwn ? 'wa-own-link' : 'wa-link'
  return {
    connect: useWrite<void, unknown>(isOwn ? api.connectMyWhatsapp : api.connectWhatsapp, [kind], {
      failed: 'Gagal memulai penautan WhatsApp.',
    }),
    disconnect: useWrite<void, unknown>(isOwn ? api.disconnectMyWhatsapp : api.disconnectWhatsapp, [kind], {
      failed: 'Gagal memutus tautan WhatsApp.',
    }),
  }
}

const notReloaded = { failed: 'Gagal memuat ulang daftar grup dari WhatsApp.' }

/**
 * `true` asks for a fresh list instead of an ordinary read.
 */
export const useReloadGroups = () =>
  useWrite<void, unknown>(
    async () => cache.setQueryData(whatsappQueries.groups().queryKey, await api.getWhatsappGroups(true)),
    [],
    notReloaded,
  )

export const useReloadTargets = () =>
  useWrite<void, unknown>(
    async () => cache.setQueryData(whatsappQueries.targets().queryKey, await api.getWhatsappDocumentTargets(true)),
    [],
    notReloaded,
  )

export const useSaveKbmNotification = () =>
  useWrite(api.saveKbmNotificationConfig, ['wa-kbm-notification'], {
    done: 'Grup notifikasi KBM berhasil diperbarui.',
    failed: 'Gagal menyimpan grup notifikasi KBM.',
  })

/**
 * `name` serves only the success message; whom to greet is passed when the write is made.
 */
export const useSendGreeting = (name: string) =>
  useWrite(api.sendWhatsappGreeting, ['wa-onboarding-users', 'wa-chat-logs'], {
    done: `Pesan sapaan berhasil dijadwalkan ke ${name}`,
    failed: 'Gagal mengirim pesan sapaan WA.',
  })

export const useSendBulkGreeting = () =>
  useWrite(api.sendWhatsappGreetingBulk, ['wa-onboarding-users', 'wa-chat-logs'], {
    // The server's own message comes first, and the fixed text stands in when it is empty.
    done: ({ message }) => message || 'Pesan sapaan masal berhasil dijadwalkan.',
    failed: 'Gagal mengirim pesan sapaan masal WA.',
  })

/**
 * No messages are given: the result itself lists how many were sent and who failed, with the
 * reason.
 */
export const useBroadcastKbmTeachers = () => useWrite(api.broadcastKbmTeachers, ['wa-chat-logs'])
