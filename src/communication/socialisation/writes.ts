/*
 * Turns the session calls of sosialisasiApi into write hooks for components. They share the key
 * 'rapat-sosialisasi' and differ in the messages they give for success and failure.
 */
import { useWrite } from '@/core/cache'
import { Failure } from '@/core/request'

import { sosialisasiApi, type SelfAttendance } from './api'

export const useUpdateSession = (failed?: string) =>
  useWrite(sosialisasiApi.updateSession, ['rapat-sosialisasi'], { done: 'Sesi rapat berhasil diperbarui.', failed })

export const useResetSession = () =>
  useWrite(sosialisasiApi.resetSession, ['rapat-sosialisasi'], { done: 'Sesi rapat baru berhasil dibuat.' })

export const useRecordAttendance = () =>
  useWrite(sosialisasiApi.recordAttendance, ['rapat-sosialisasi'], { failed: 'Gagal mencatat kehadiran' })

/** An answer that names nobody has recorded nobody. */
async function selfAttend(entry: SelfAttendance) {
  const { guru, message } = await sosialisasiApi.submitPublicSelfAttend(entry)
  // Thrown so that the write ends as a failure; a plain return would show the success message to
  // someone who was not recorded.
  if (!guru) throw new Failure(message || 'Gagal mencatat kehadiran')
  return { guru, message: message || 'Kehadiran Anda berhasil dicatat.' }
}

export const useSelfAttend = () => useWrite(selfAttend, ['rapat-sosialisasi'], { done: ({ message }) => message })
