/*
 * Declares the right to lesson schedules and hands it to one role and one post.
 */
import type { Capabilities } from '../engine/capabilities.ts'

export const capabilities: Capabilities = {
  modules: {
    'academic.schedules': ['Jadwal pelajaran', 'view.list manage'],
  },
  roles: {
    GURU: 'academic.schedules.view.list',
  },
  posts: {
    KURIKULUM: 'academic.schedules*',
  },
}
