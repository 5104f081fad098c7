/*
 * Wraps the monitoring area's API calls as write hooks through useWrite, each naming the cache
 * keys its write touches and the messages for its outcome. Special events have their own key;
 * reminders and status changes work on a lesson session and share 'sesi'.
 */
import { sesiApi } from '@/attendance/lesson/api'
import type { KbmSessionView, TeacherStatusChange } from '@/attendance/lesson/rules'
import { useWrite } from '@/core/cache'

import { createKejadianKhusus, deleteKejadianKhusus } from './api'

export const useCreateKejadian = () =>
  useWrite(createKejadianKhusus, ['kejadian-khusus'], { done: 'Kejadian khusus berhasil dicatat.' })

export const useDeleteKejadian = () =>
  useWrite(({ id }: { id: string }) => deleteKejadianKhusus(id), ['kejadian-khusus'], {
    done: 'Kejadian khusus berhasil dihapus.',
    failed: 'Gagal menghapus kejadian khusus',
  })

export const useRemindTeacher = (sender: { senderRole: string; senderName: string }) =>
  useWrite(({ id }: KbmSessionView) => sesiApi.sendPiketNotice(id, { method: 'GATEWAY', ...sender }), ['sesi'], {
    done: 'Pengingat WhatsApp berhasil dikirim ke guru.',
    failed: 'Gagal mengirim pengingat',
  })

export const useChangeTeacherStatus = ({ id, guru_id, guru_pelaksana_id }: KbmSessionView) =>
  useWrite(
    // Whoever stands in gets the attendance. Naming a stand-in concerns the teacher.
    (change: TeacherStatusChange) =>
      sesiApi.updateSesiKbmStatus(
        id,
        (change.guru_inval_id === undefined && guru_pelaksana_id) || guru_id || '',
        change,
      ),
    ['sesi', 'guru-attendance'],
    {
      done: 'Status guru berhasil diperbarui.',
    },
  )
