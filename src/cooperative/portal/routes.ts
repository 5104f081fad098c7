/*
 * Maps paths to screens imported on demand. TicketDetail reads the parameter by the name `id`, so
 * keep it.
 */
import type { ScreenRoute } from '@/core/screen'

export const routes: ScreenRoute[] = [
  { path: '/cooperative/announcements', screen: () => import('./Announcements') },
  { path: '/cooperative/tickets', screen: () => import('./Tickets') },
  { path: '/cooperative/tickets/:id', screen: () => import('./TicketDetail'), example: '/cooperative/tickets/tiket-1' },
]
