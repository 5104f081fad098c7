/*
 * Lists three WhatsApp screens under Pengaturan, with the same capability names that the gateway's
 * routes ask for.
 */
import type { Menus } from '../../seed/menus.ts'

export const menus: Menus = {
  Pengaturan: [
    [21041, '/notifications/wa-health', 'Kondisi WhatsApp', 'Activity', 'notify.send.test.whatsapp', 'ADMIN'],
    [21042, '/notifications/wa-onboarding', 'Sapaan WA Bot', 'Send', 'whatsapp.manage.config', 'ADMIN'],
    [21043, '/notifications/wa-chat-logs', 'Log Chatbot WA', 'MessageSquare', 'whatsapp.manage.config', 'ADMIN'],
  ],
}
