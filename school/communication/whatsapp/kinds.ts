import type {
  ChatContact,
  ChatMessage,
  KbmNotificationConfig,
  WhatsappConfig,
  WhatsappGroup,
} from '../../../src/communication/whatsapp/rules.ts'
import type { Stored } from '../../engine/rows.ts'

type Letter = { to: string; from: string; message: string; created_at: string; fileName?: string; sizeBytes?: number }

declare module '../../engine/kinds.ts' {
  interface Kinds {
    /** One record, `school`. */
    'whatsapp/config': Stored<WhatsappConfig, 'provider_name' | 'is_active'>
    'whatsapp/kbm-notification': Stored<KbmNotificationConfig>
    /** A linked account: the `school`'s, or that of the user with this id. */
    'whatsapp/links': { id: string; phoneNumber: string; scanned_at: number }
    'whatsapp/groups': WhatsappGroup
    /** All that has been sent. Nothing leaves the practice school. */
    'whatsapp/outbox': { id: string } & Letter
    'whatsapp/chat-logs': { id: string } & ChatMessage & Pick<ChatContact, 'phone' | 'nama' | 'role'>
  }
}
