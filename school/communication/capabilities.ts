/*
 * Gives two capability modules their labels and the actions within them.
 */
import type { Capabilities } from '../engine/capabilities.ts'

export const capabilities: Capabilities = {
  modules: {
    'whatsapp.manage': ['WhatsApp', 'config'],
    'notify.send': ['Pemberitahuan', 'test.whatsapp'],
  },
}
