/*
 * Hooks that change leave requests and lessons through the API. Each hands useWrite the request
 * and the first parts of the query keys it concerns: the leave writes name 'guru-izin' and 'sesi',
 * the reminder and the status change only 'sesi'.
 */
import { sesiApi } from '@/attendance/lesson/api'
import type { KbmSessionView } from '@/attendance/lesson/rules'
import { useWrite } from '@/core/cache'
import { isWebAddress } from '@/core/links'
import { Failure, isRefusal } from '@/core/request'

import { guruIzinApi } from './api'

/** For when the server gives no reason: it said no in so many words, or the request itself failed. */
export const fallbackFor = (error: unknown, refused: string) =>
  isRefusal(error) && error.status === 200 ? refused : 'Terjadi kesalahan sistem.'

export const useSubmitLeave = () => useWrite(guruIzinApi.submit, ['guru-izin', 'sesi'])

/**
 * An empty guru_inval_id stands for no substitute, and the field is then left out of the body.
 */
export const useApproveLeave = (id: string) =>
  useWrite(
    (guru_inval_id: string) => guruIzinApi.approve(id, guru_inval_id ? { guru_inval_id } : {}),
    ['guru-izin', 'sesi'],
  )

export const useRejectLeave = (id: string) =>
  useWrite((note: string) => guruIzinApi.reject(id, note), ['guru-izin', 'sesi'])

export const useDeleteLeave = () =>
  useWrite(({ id }: { id: string }) => guruIzinApi.delete(id), ['guru-izin', 'sesi'], {
    done: ({ message }) => message || 'Permohonan izin dihapus.',
    failed: 'Gagal menghapus permohonan.',
  })

/**
 * For GATEWAY the call is the whole job and its answer is ignored; for PERSONAL_LINK the answer is
 * the address to open. The returned sentence reaches the user through `done`.
 */
async function remind({ id, method }: { id: string; method: 'GATEWAY' | 'PERSONAL_LINK' }) {
  const link = await sesiApi.sendPiketNotice(id, { method, senderRole: 'PIKET', senderName: 'Meja Piket' })
  if (method === 'GATEWAY') return 'Pengingat WhatsApp berhasil dikirim ke guru via Gateway'
  // Checked before window.open, so that an answer which is no web address ends as a failure.
  if (!isWebAddress(link)) throw new Failure('')
  window.open(link, '_blank', 'noopener')
  return 'Membuka WhatsApp Personal...'
}

export const useRemindTeacher = () =>
  useWrite(remind, ['sesi'], { done: (text) => text, failed: 'Gagal mengirim pengingat' })

type StatusChange = { guruId?: string; status: string; guru_inval_id: string; catatan: string }

export const useSetTeacherStatus = ({ id, guru_pelaksana_id }: KbmSessionView, kelas: string) =>
  useWrite(
    async ({ guruId, status, guru_inval_id, catatan }: StatusChange) => {
      if (!guruId) throw new Failure('Data Guru Pengajar tidak ditemukan pada sesi ini.')
      // The substitute is sent if one is chosen or the lesson already has a guru_pelaksana_id.
      // With guru_pelaksana_id 'g2' and an empty choice the body carries null; with neither, the
      // field is absent.
      await sesiApi.updateSesiKbmStatus(id, guruId, {
        status,
        ...((guru_inval_id || guru_pelaksana_id) && { guru_inval_id: guru_inval_id || null }),
        ...(catatan && { catatan }),
      })
    },
    ['sesi'],
    { done: `Status KBM ${kelas} berhasil diperbarui.` },
  )
