/*
 * Turns the committee, weighting and grade requests into mutations, each with its messages and the
 * query key that it affects. Saving grades takes several steps: the input is checked, the grades
 * are stored, and then they are locked if that was asked for.
 */
import { dataChanged, useWrite } from '@/core/cache'
import { errorText, Failure } from '@/core/request'

import {
  assignKetarunaanKepanitiaan,
  deleteKetarunaanKepanitiaan,
  lockKetarunaanNilai,
  saveKetarunaanNilaiBulk,
  saveKetarunaanSkema,
  unlockKetarunaanNilai,
  type ClassPeriod,
} from './api'
import type { GradeItem } from './scores'

export const useAssignCommittee = () =>
  useWrite(assignKetarunaanKepanitiaan, ['struktur'], {
    // An empty message falls through to the next one, as a missing one does.
    done: ({ message, data }) => data?.message || message || 'Ploting panitia berhasil disimpan!',
    failed: 'Gagal menyimpan ploting panitia.',
  })

export const useReleaseFromCommittee = () =>
  useWrite(({ id }: { id: string }) => deleteKetarunaanKepanitiaan(id), ['struktur'], {
    done: 'Penugasan panitia dihapus.',
    failed: 'Gagal menghapus penugasan panitia.',
  })

export const useSaveSkema = () =>
  useWrite(saveKetarunaanSkema, ['nilai-ketarunaan'], { done: 'Skema penilaian disimpan.' })

/** With a reason it corrects locked grades. */
type Saving = { items: GradeItem[]; lock: boolean; reason?: string }

async function saveGrades(context: ClassPeriod, { items, lock, reason }: Saving) {
  // An empty reason still marks a correction, so it fails the length check below instead of
  // passing as an ordinary save.
  const isCorrection = reason !== undefined
  // One empty value in the context is enough to stop here, before a request is sent.
  if (!Object.values(context).every(Boolean)) throw new Failure('Konteks akademik tidak lengkap.')
  if (isCorrection && reason.trim().length < 5)
    throw new Failure('Alasan koreksi arsip wajib diisi minimal 5 karakter.')
  // Storing and locking share this target, so a correction carries its mark and reason in both
  // requests.
  const target = {
    ...context,
    ...(isCorrection && { is_archive_correction: true as const, correction_reason: reason.trim() }),
  }
  const saved = isCorrection ? 'Koreksi arsip tersimpan' : 'Nilai ketarunaan tersimpan'
  await saveKetarunaanNilaiBulk({ ...target, items })
  if (!lock) return `${saved}.`
  // Storing comes first, so a failed lock leaves the grades saved. The change is therefore
  // announced before the error is thrown, and the message names both outcomes.
  try {
    await lockKetarunaanNilai(target)
  } catch (error) {
    await dataChanged('nilai-ketarunaan')
    throw new Failure(`${saved}, tetapi belum terkunci: ${errorText(error)}`)
  }
  return `${saved} dan dikunci ke rapor.`
}

export const useSaveGrades = (context: ClassPeriod) =>
  useWrite((saving: Saving) => saveGrades(context, saving), ['nilai-ketarunaan'], {
    // saveGrades words its own success, since only it knows whether the grades were corrected or
    // locked.
    done: (text) => text,
    failed: 'Gagal menyimpan nilai ketarunaan.',
  })

export const useUnlockGrades = () =>
  useWrite(unlockKetarunaanNilai, ['nilai-ketarunaan'], {
    done: 'Kunci nilai dibuka.',
    failed: 'Gagal membuka kunci nilai.',
  })
