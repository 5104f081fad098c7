import { useWrite } from '@/core/cache'
import { Failure } from '@/core/request'
import { tenantApi } from '@/core/tenant'
import { lessonHoursOf, type LessonHourConfig } from '@/schedule/rules'

import { problemsOf } from './rules'

/** The school's settings write the same field, so the changes are laid over the record as it is now. */
export const useSaveLessonHours = (tenantId: string, whereNone: LessonHourConfig) =>
  useWrite(
    async (changes: Partial<LessonHourConfig>) => {
      const { data: school } = await tenantApi.getTenantById(tenantId)
      const config = { ...(lessonHoursOf(school) ?? whereNone), ...changes }
      const [problem] = problemsOf(config)
      if (problem) throw new Failure(problem)
      await tenantApi.updateTenant(tenantId, { shift_jam_pelajaran: config })
      dispatchEvent(new Event('kelvora-tenant-settings-updated'))
    },
    ['sekolah', 'jadwal-kbm'],
    { done: 'Pengaturan jam KBM berhasil disimpan', failed: 'Gagal menyimpan pengaturan jam KBM' },
  )
