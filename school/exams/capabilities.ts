import type { Capabilities } from '../engine/capabilities.ts'

export const capabilities: Capabilities = {
  modules: {
    'cbt.exam': ['Ujian', 'take manage'],
  },
  roles: {
    SISWA: 'cbt.exam.take',
  },
  posts: {
    KURIKULUM: 'cbt.exam.manage',
  },
  notForAdmin: 'cbt.exam.take',
}
