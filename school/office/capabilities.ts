import type { Capabilities } from '../engine/capabilities.ts'

export const capabilities: Capabilities = {
  modules: {
    'correspondence.inbox': ['Surat masuk', 'view manage'],
    'correspondence.outbox': ['Surat keluar', 'view manage sign'],
  },
  posts: {
    KEPALA_SEKOLAH: 'correspondence.outbox.sign',
    TU_KEPALA: 'correspondence.inbox* correspondence.outbox.view correspondence.outbox.manage',
    TU_PERSURATAN: 'correspondence.inbox* correspondence.outbox.view correspondence.outbox.manage',
  },
}
