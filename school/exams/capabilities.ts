/*
 * Declares one exam module with three actions and grants one of them to each listed role or post.
 */
import type { Capabilities } from '../engine/capabilities.ts'

export const capabilities: Capabilities = {
  modules: {
    'cbt.exam': ['Ujian', 'take view manage'],
  },
  roles: {
    SISWA: 'cbt.exam.take',
  },
  posts: {
    KURIKULUM: 'cbt.exam.manage',
    KEPALA_SEKOLAH: 'cbt.exam.view',
  },
  notForAdmin: 'cbt.exam.take',
}
