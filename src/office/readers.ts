import type { Reader } from '@/core/viewer'

/** The head of the office keeps the school's documents, and the principal watches over them. */
export const readsDocumentLog: Reader = ({ isTUKepala, isKepsek, can }) =>
  isTUKepala || isKepsek || can('documents.audit')
