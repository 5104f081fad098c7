/*
 * Declares the office's modules with the verbs each one knows, and the rights each post holds. A
 * right is a module and a verb joined by a dot; one string holds several, parted by spaces.
 */
import type { Capabilities } from '../engine/capabilities.ts'

/**
 * Shared by both TU posts. It leaves out signing, which only KEPALA_SEKOLAH is given here.
 */
const clerk = 'correspondence.inbox* correspondence.outbox.view correspondence.outbox.manage'

export const capabilities: Capabilities = {
  modules: {
    'correspondence.inbox': ['Surat masuk', 'view manage'],
    'correspondence.outbox': ['Surat keluar', 'view manage sign'],
    documents: [
      'Pusat dokumen',
      'upload delete audit view_administrative_documents view_billing_documents view_legal_documents view_manual_documents view_other_documents',
    ],
  },
  posts: {
    KEPALA_SEKOLAH:
      'correspondence.inbox.view correspondence.outbox.view correspondence.outbox.sign documents.view* documents.audit',
    TU_KEPALA: `${clerk} documents.*`,
    TU_PERSURATAN: `${clerk} documents.upload documents.view_administrative_documents documents.view_manual_documents documents.view_other_documents`,
    HUBIN: 'documents.view_legal_documents',
  },
}
