/*
 * Names the capabilities for facilities and says which post holds which; a pattern with a star
 * takes in more than the name it is written after.
 */
import type { Capabilities } from '../engine/capabilities.ts'

/**
 * KAPROG and KEPALA_SEKOLAH are granted by full names, so a new action has to be added to them by
 * hand.
 */
export const capabilities: Capabilities = {
  modules: {
    'sarpras.view': ['Sarpras: melihat', ''],
    'sarpras.manage': ['Sarpras: mengelola', ''],
    'sarpras.inventory': ['Inventaris', 'view.list manage'],
    'sarpras.loans': ['Peminjaman barang', 'view.list manage'],
    'sarpras.repairs': ['Perbaikan', 'report manage'],
  },
  posts: {
    SARPRAS: 'sarpras*',
    TOOLMAN: 'sarpras.inventory* sarpras.loans* sarpras.repairs*',
    KABENG: 'sarpras.inventory* sarpras.loans* sarpras.repairs*',
    TU_SARPRAS: 'sarpras.inventory* sarpras.loans* sarpras.repairs*',
    KAPROG: 'sarpras.inventory.view.list sarpras.repairs.report',
    KEPALA_SEKOLAH: 'sarpras.inventory.view.list sarpras.loans.view.list',
  },
}
