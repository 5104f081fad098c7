/*
 * The write hooks of the portal. Each joins a request to the invalidation of its area and to the
 * texts for the outcome, so components only call mutate and add what concerns their own screen.
 */
import { invalidateCoopAnnouncements, invalidateCoopTickets } from '@/cooperative/rules'
import { useWrite } from '@/core/cache'

import { announcementApi, ticketApi, type AnnouncementValues } from './api'
import type { CoopTicketStatus } from './rules'

/**
 * The presence of an id decides both the request and the text: put and "diperbarui", or post and
 * "diterbitkan".
 */
export const useSaveAnnouncement = (id?: string) =>
  useWrite((values: AnnouncementValues) => announcementApi.save(id, values), invalidateCoopAnnouncements, {
    done: id ? 'Pengumuman diperbarui' : 'Pengumuman diterbitkan',
  })

export const useRemoveAnnouncement = () =>
  useWrite(announcementApi.remove, invalidateCoopAnnouncements, {
    done: 'Pengumuman dihapus',
    failed: 'Gagal menghapus pengumuman',
  })

export const useRaiseTicket = () =>
  useWrite(ticketApi.raise, invalidateCoopTickets, { done: 'Aduan terkirim kepada pengurus' })

/**
 * Has no text for success: the reply appearing in the conversation tells enough.
 */
export const useReplyToTicket = (id: string) =>
  useWrite((reply: string) => ticketApi.reply(id, reply), invalidateCoopTickets, { failed: 'Gagal mengirim balasan' })

export const useSetTicketStatus = (id: string) =>
  useWrite((status: CoopTicketStatus) => ticketApi.setStatus(id, status), invalidateCoopTickets, {
    done: 'Status tiket diperbarui',
    failed: 'Gagal mengubah status tiket',
  })
