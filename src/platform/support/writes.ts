/*
 * Wraps the support calls as mutations that refresh the ticket list. A ticket with an id is sent
 * again as it is; one without is created first.
 */
import { useMutation } from '@tanstack/react-query'
import toast from 'react-hot-toast'

import { dataChanged, useWrite } from '@/core/cache'
import { Failure } from '@/core/request'

import { supportHelpdeskApi as api } from './api'
import type { SupportTicket, TicketForm } from './rules'

/** Files a new ticket, or tries again with one that was not sent. */
export const useSendTicket = () =>
  useMutation({
    mutationFn: (ticket: TicketForm | SupportTicket) =>
      'id' in ticket ? api.sendTicket(ticket) : api.createTicket(ticket),
    onSuccess: ({ local, nomorTiket }) => {
      // Sending does not reject when the server fails, so the local mark decides between the two
      // messages.
      if (local) toast.error('Tiket belum terkirim. Tiket tersimpan di perangkat ini dan dapat dikirim ulang.')
      else toast.success(`Tiket ${nomorTiket} berhasil dikirim.`)
      return dataChanged('support-tickets')
    },
  })

export const useReply = (ticketId: string) =>
  useWrite(
    async (message: string) => {
      // replyTicket reports failure as false; throwing turns that into a failed write, which keeps
      // the typed reply.
      if (!(await api.replyTicket(ticketId, message))) throw new Failure('')
    },
    ['support-tickets'],
    { failed: 'Pesan gagal dikirim. Coba lagi.' },
  )
