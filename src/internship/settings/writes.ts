import { useWrite } from '@/core/cache'
import { hubinApi } from '@/internship/api'

export const useSaveSettings = (done: string) =>
  useWrite(hubinApi.updateSettings, ['hubin-settings'], { done, failed: 'Gagal menyimpan pengaturan' })
