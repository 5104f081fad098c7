import type { BackupRecord, ReplicationTierConfig } from '../../src/platform/backups/rules.ts'
import type { Doc } from '../engine/rows.ts'

declare module '../engine/kinds.ts' {
  interface Kinds {
    tenant: Doc
    setting: Doc
    upload: Doc
    'support/tickets': Doc
    // What follows belongs to this server. The platform keeps it, and no backup holds it.
    /** `content` is the bundle in base 64, as long as it is kept. */
    'server/backup': Omit<BackupRecord, 'Tenant'> & { name: string; content?: string }
    'server/job': { id: string; school: string; backup: string; message: string; doneAt: number; filename?: string }
    'server/replica': ReplicationTierConfig & { id: string; keys: string[] }
    'server/update': { id: string; version: string; before?: string; doneAt: number }
    'server/tunnel': { id: string; school: string; slug: string; app_name: string; local_port: number; status: string }
    'server/domain': { id: string; school: string; custom_domain: string }
  }
}
