/*
 * Sends a check-in or check-out with its place, photo and note. The address and the photo link are
 * fetched first, then the request goes out, and a toast tells the outcome. Errors are caught and
 * logged, so a caller goes by the returned boolean. `isSent` parts the preparation, whose failure
 * leaves nothing recorded, from the request, after which the stored days may have changed.
 */
import toast from 'react-hot-toast'

import { dataChanged } from '@/core/cache'
import { logger } from '@/core/logger'
import { errorText, Failure } from '@/core/request'
import { formatTenantTime, getTenantNow } from '@/core/time'
import { hubinApi } from '@/internship/api'
import { type Penempatan, classNameOf, studentNameOf } from '@/internship/placements/rules'
import { buildPklPhotoFileName } from '@/internship/rules'
import { lightenPhoto } from '@/ui/people/compressImage'

import { uploadInternPhoto } from './api'
import type { Position } from './distance'
import { writeJournal } from './journal'
import { lookUpAddress } from './position'
import { composeNote, type Reason } from './rules'
import { dayKinds } from './writes'

export type PresenceAction = 'IN' | 'OUT'

export type Attendance = {
  action: PresenceAction
  placement: Penempatan
  position?: Position
  /** Within the partner's radius, where the address says nothing new. */
  isAtPartner: boolean
  /**
   * If given, it leads the note and marks the attendance as `is_dinas_luar`.
   */
  reason?: Reason
  note: string
  photo?: File
}

/**
 * `photo` goes into the upload's toast, `file` into the photo's file name.
 */
const words = {
  IN: {
    photo: 'Masuk',
    file: 'CheckIn',
    done: 'Check-in Berhasil! Selamat bekerja.',
    failed: 'Gagal melakukan check-in',
  },
  OUT: {
    photo: 'Pulang',
    file: 'CheckOut',
    done: 'Check-out Berhasil! Sampai jumpa besok.',
    failed: 'Gagal melakukan check-out',
  },
}

/**
 * The class name serves both as the folder and as part of the file name.
 */
async function storePhoto(photo: File, { action, placement }: Attendance) {
  const folder = classNameOf(placement)
  const name = buildPklPhotoFileName(studentNameOf(placement), folder, words[action].file)
  const id = toast.loading(`Mengunggah foto bukti ${words[action].photo}...`)
  const link = await uploadInternPhoto(await lightenPhoto(photo), { name, folder }).finally(() => toast.dismiss(id))
  // Ends the submission before anything is recorded: the caller catches this while `isSent` is
  // still false.
  if (!link) throw new Failure('Gagal mendapatkan URL foto')
  return link
}

/** Records a check-in or check-out, tells how it went, and answers whether it is recorded. */
export async function submitPklAttendance(attendance: Attendance) {
  const { action, placement, position, isAtPartner, reason, photo } = attendance
  let isSent = false
  try {
    // The address is looked up before the photo is uploaded. A place that cannot be named does not
    // stop the submission, as its coordinates are used instead; a failed upload does.
    const body = {
      siswaPklId: placement.id,
      latitude: position?.lat,
      longitude: position?.lng,
      address_snapshot: position && !isAtPartner ? (await lookUpAddress(position)).address : undefined,
      image_url: photo && (await storePhoto(photo, attendance)),
      is_dinas_luar: !!reason || !!placement.is_flexible_location,
    }
    const text = composeNote(attendance.note, reason)
    // The note becomes a journal of one entry at the school's present time. An empty note stays an
    // empty string, without an entry.
    const kegiatan = text && writeJournal([{ time: formatTenantTime(getTenantNow()), text }])
    // Set before the call, because from here on even an error may mean that the server has
    // recorded it.
    isSent = true
    await (action === 'IN' ? hubinApi.checkIn({ ...body, kegiatan }) : hubinApi.checkOut(body))
    toast.success(words[action].done)
    // The caller gets its answer only after the `finally` below has waited for dataChanged.
    return true
  } catch (error) {
    logger.error('Presensi Error:', error)
    toast.error(isSent ? errorText(error, words[action].failed) : `Gagal: ${errorText(error, 'Error Unknown')}`)
    return false
  } finally {
    // Also after a failure: on a weak network the answer is lost more often than the request.
    if (isSent) await dataChanged(...dayKinds)
  }
}
