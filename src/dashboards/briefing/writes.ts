/*
 * Wraps the sending and the saving of the target as hooks, with the server's message or a fixed
 * text for success.
 */
import { useWrite } from '@/core/cache'

import { saveBriefingGroupTarget, triggerDailyBriefingSend } from './api'

export const useSendBriefing = () =>
  useWrite(triggerDailyBriefingSend, [], {
    done: ({ message }) => message || 'Ringkasan harian terkirim',
    failed: 'Gagal mengirim pesan WhatsApp',
  })

/**
 * An empty `jid` becomes null, which clears the saved group.
 */
export const useSaveBriefingTarget = () =>
  useWrite(
    ({ jid, subject }: { jid: string; subject?: string }) => saveBriefingGroupTarget(jid || null, subject),
    ['daily-briefing-target'],
    {
      done: ({ message }) => message || 'Tujuan otomatis disimpan',
      failed: 'Gagal menyimpan grup WA default',
    },
  )
