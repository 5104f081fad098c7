/*
 * Lists the office's menu entries under Persuratan as plain rows, each with a number, a route, a
 * label and the permissions it goes with; the Menus type fixes their shape.
 */
import type { Menus } from '../seed/menus.ts'

/**
 * Numbers ascend with gaps, so 20025 could go between 20020 and 20030. Two permissions share one
 * string, parted by a space, as for /documents.
 */
export const menus: Menus = {
  Persuratan: [
    [20010, '/correspondence/surat-masuk', 'Surat Masuk', 'Mail', 'correspondence.inbox.view', 'ADMIN'],
    [20020, '/correspondence/surat-keluar', 'Surat Keluar', 'FileText', 'correspondence.outbox.view', 'ADMIN'],
    [20025, '/correspondence/buku-agenda', 'Buku Agenda', 'BookOpen', 'correspondence.outbox.view', 'ADMIN'],
    [20030, '/correspondence/surat-keterangan', 'Surat Keterangan', 'Stamp', 'correspondence.outbox.manage', 'ADMIN'],
    [20040, '/correspondence/mutasi', 'Mutasi Siswa', 'RefreshCw', 'correspondence.outbox.manage', 'ADMIN'],
    [20050, '/correspondence/bast-ijazah', 'Serah Terima Ijazah', 'FileBadge', 'correspondence.outbox.manage', 'ADMIN'],
    [20060, '/correspondence/dkn', 'Daftar Kolektif Nilai', 'ClipboardList', 'correspondence.outbox.manage', 'ADMIN'],
    [
      20070,
      '/documents',
      'Pusat Dokumen',
      'FolderOpen',
      'documents.view_administrative_documents documents.view_legal_documents',
      'ADMIN',
    ],
  ],
}
