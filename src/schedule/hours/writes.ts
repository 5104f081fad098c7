/*
 * Saves a school's lesson hours through the shared write hook, after checking them in the browser.
 */
import { useWrite } from '@/core/cache'
import { Failure } from '@/core/request'
import { tenantApi } from '@/core/tenant'
import type { LessonHourConfig } from '@/schedule/rules'

import { problemsOf } from './rules'

export const useSaveLessonHours = (tenantId: string) =>
  useWrite(
    async (config: LessonHourConfig) => {
      // Only the first problem is told. Throwing here keeps the request from being sent and the
      // event from being dispatched.
      const [problem] = problemsOf(config)
      if (problem) throw new Failure(problem)
      await tenantApi.updateTenant(tenantId, { shift_jam_pelajaran: config })
      dispatchEvent(new Event('kelvora-tenant-settings-updated'))
    },
    ['sekolah', 'jadwal-kbm'],
    { done: 'Pengaturan jam KBM berhasil disimpan', failed: 'Gagal menyimpan pengaturan jam KBM' },
  )
