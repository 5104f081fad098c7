import { useRef, useState } from 'react'
import { flushSync } from 'react-dom'
import toast from 'react-hot-toast'

import { noteLateArrival } from '@/attendance/writes'
import { runBatch } from '@/core/bulk'
import { cache, dataChanged, useWrite } from '@/core/cache'
import { logger } from '@/core/logger'
import { errorText } from '@/core/request'
import { getServerNow, getServerToday, toTenantDateTimeLocal, toTenantDateTimeString } from '@/core/time'
import { sessionSignal } from '@/core/work'
import { submitKegiatanSelfieGuru } from '@/student-affairs/programmes/api'
import { LATE_FOR_LESSON } from '@/student-affairs/rules'

import { sesiApi } from './api'
import { sesiAttendanceQuery } from './queries'
import {
  isUncounted,
  rowKeyOf,
  type KbmSessionView,
  type RawKbmSession,
  type ScanResult,
  type SesiAttendance,
  type StudentTap,
} from './rules'

/**
 * Whoever comes late to a lesson is noted for the student office, once: not again after the gate. That never keeps him
 * from being recorded.
 */
export async function tapSiswaInSesi(id: string, tap: StudentTap) {
  const { message, data } = await sendMark(id, tap)
  const siswa_id = data?.siswa_id ?? tap.siswa_id
  const isLate = [tap.status, data?.status].includes('TERLAMBAT')
  if (siswa_id && isLate && !data?.terlambat_di_gerbang) {
    await noteLateArrival(siswa_id, LATE_FOR_LESSON).catch((error: unknown) =>
      logger.warn('Late arrival not noted', { message: errorText(error) }),
    )
  }
  return { message, result: isLate ? 'TERLAMBAT' : 'HADIR' } as const
}

type Options = {
  /** Starts open, for this lesson. */
  item?: KbmSessionView
  onSuccess?: () => void
  /** For a tone: whoever scans looks at the students, not at the screen. */
  onResult?: (isAccepted: boolean) => void
}

/** The lesson's id, once it has been opened. */
export const sesiIdOf = (item: KbmSessionView) => (item.is_virtual ? undefined : item.session.id)

/** Scans students into an open lesson, one after another. */
export function useKbmSessionScanModal({ item: first, onSuccess, onResult }: Options = {}) {
  const [targetItem, setTargetItem] = useState(first)
  const [scannerInput, setScannerInput] = useState('')
  const [running, setRunning] = useState(0)
  const scannerInputRef = useRef<HTMLInputElement>(null)
  const sesiId = targetItem && sesiIdOf(targetItem)

  function openScanModal(item: KbmSessionView) {
    if (!sesiIdOf(item)) return void toast.error('Sesi KBM belum dibuka.')
    setScannerInput('')
    setTargetItem(item)
  }
  function closeScanModal() {
    setScannerInput('')
    setTargetItem(undefined)
  }

  /** Tells how the student was recorded, if he was. A queue at the reader does not wait for the network. */
  async function submitScan(code: string, isLate: boolean, student?: SesiAttendance): Promise<ScanResult> {
    const rfid = code.trim()
    if (!sesiId || !rfid) return 'DITOLAK'
    setRunning((count) => count + 1)
    setScannerInput('')
    try {
      const siswa_id = student?.siswa_id || student?.Siswa?.id || rfid
      const status = isLate ? 'TERLAMBAT' : 'HADIR'
      const { message, result } = await tapSiswaInSesi(sesiId, { siswa_id, status, rfid })
      toast.success(message || 'Presensi siswa berhasil dicatat', { id: 'guru-sesi-tap-toast', duration: 1500 })
      onResult?.(true)
      void dataChanged('sesi-attendance')
      onSuccess?.()
      return result
    } catch (error) {
      onResult?.(false)
      toast.error(errorText(error, 'Gagal scan kehadiran'), { id: 'guru-sesi-tap-toast', duration: 2500 })
      // To be corrected by hand, or written over by the next card, unless that one is being read already.
      const field = scannerInputRef.current
      if (field && !field.value) {
        flushSync(() => setScannerInput(rfid)) // what is selected before it is drawn does not stay so
        field.select()
      }
      return 'DITOLAK'
    } finally {
      setRunning((count) => count - 1)
    }
  }

  return {
    isOpen: !!targetItem,
    sesiId,
    targetItem,
    scannerInput,
    setScannerInput,
    scanLoading: running > 0,
    scannerInputRef,
    currentSession: targetItem?.session,
    kelasLabel: targetItem?.kelas_nama,
    openScanModal,
    closeScanModal,
    submitScan,
  }
}

/** Now, by the school's clock: a phone that is fast would have the lesson still to come. */
export const thisMinute = () => toTenantDateTimeString(toTenantDateTimeLocal(getServerNow()))

const AT_ONCE = 6

type UnderWay = Map<string, Set<Promise<unknown>>>

/** The marks that are under way, by their lessons. */
const marking: UnderWay = new Map()
/** Among them those of a whole class. */
const filling: UnderWay = new Map()

function followMark<Answer>(sesiId: string, mark: Promise<Answer>, underWay = marking) {
  const marks = underWay.get(sesiId) ?? new Set()
  const end = () => void marks.delete(mark)
  underWay.set(sesiId, marks.add(mark))
  mark.then(end, end)
  sessionSignal().addEventListener('abort', end) // it never settles then
  return mark
}

/** Whoever is marked while the rest of the class becomes present is marked after that, or it would undo his mark. */
export function sendMark(sesiId: string, tap: StudentTap) {
  const send = () => sesiApi.tapSiswaInSesi(sesiId, tap)
  const before = filling.get(sesiId)
  return followMark(sesiId, before?.size ? Promise.allSettled(before).then(send) : send())
}

const marksUnderWay = (sesiId: string) => Promise.all(marking.get(sesiId) ?? new Set<Promise<unknown>>())

/** A closed lesson takes no more marks: those under way come first, and where one is refused, it stays open. */
export async function finishSesi(id: string) {
  await marksUnderWay(id)
  return sesiApi.finishSesi(id)
}

/** Marks everybody present who has not been counted yet. Answers how many that were. */
export function useMarkRestPresent(sesiId: string) {
  async function mark(rows: SesiAttendance[]) {
    // Whoever has been counted meanwhile, perhaps as ill, stays so: also where that is still on its way to the school.
    await marksUnderWay(sesiId)
    const now = await cache.fetchQuery({ ...sesiAttendanceQuery(sesiId), staleTime: 0 })
    const counted = new Set(now.flatMap((row) => (isUncounted(row) ? [] : rowKeyOf(row))))
    const rest = rows.filter((row) => isUncounted(row) && !counted.has(rowKeyOf(row)))
    const waktu_tap = thisMinute()
    const refused: string[] = []
    for (let start = 0; start < rest.length; start += AT_ONCE) {
      const { failed } = await runBatch(rest.slice(start, start + AT_ONCE), (row) =>
        sesiApi.tapSiswaInSesi(sesiId, { siswa_akademik_id: rowKeyOf(row), status: 'HADIR', waktu_tap }),
      )
      refused.push(...failed.map(({ reason }) => reason))
      // The network is gone, or the lesson closed: the others would only wait in vain, and each later mark for them.
      if (failed.length === AT_ONCE) break
    }
    // Only now, and also after a refusal: the others have been recorded.
    void dataChanged('sesi-attendance')
    if (refused.length) throw new Error(refused[0])
    return rest.length
  }
  // Told also where the desk has been closed meanwhile.
  return useWrite((rows: SesiAttendance[]) => followMark(sesiId, followMark(sesiId, mark(rows)), filling), [], {
    done: (count) => `⚡ Berhasil! ${count} siswa ditandai Hadir.`,
    failed: 'Sebagian presensi gagal disimpan. Silakan periksa kembali.',
  })
}

export const useSaveJurnal = (sesiId = '') =>
  useWrite((jurnal: Parameters<typeof sesiApi.saveJurnal>[1]) => sesiApi.saveJurnal(sesiId, jurnal), ['sesi'])

export const useFinishSesi = (sesiId: string) =>
  useWrite(() => finishSesi(sesiId), ['sesi', 'sesi-attendance'], {
    done: 'Sesi KBM telah diselesaikan.',
    failed: 'Gagal menyelesaikan sesi KBM',
  })

type Opening = { item: KbmSessionView; guruId?: string; photo: string }

/** Opens a lesson with its photo, or records a teacher's presence at an activity. */
export const useOpenSesi = () =>
  useWrite(
    async ({ item, guruId, photo }: Opening): Promise<{ message?: string; data?: RawKbmSession }> => {
      const { id, session, is_guru_kegiatan_selfie_card: isSelfie } = item
      if (isSelfie) {
        const jadwal_kegiatan_id = item.jadwal_kegiatan_id ?? undefined
        const { message } = await submitKegiatanSelfieGuru({
          // A card that only stands for the activity has no session behind it.
          ...(!id.startsWith('keg_virtual_') && { sesi_id: session.id }),
          ...(jadwal_kegiatan_id && { jadwal_kegiatan_id }),
          jenis_kegiatan: session.jenis_kegiatan || item.kegiatan,
          foto_bukti: photo,
        })
        return { message }
      }
      const today = getServerToday()
      const beginsNow = true
      return sesiApi.createSesiAbsensi(
        {
          jadwal_kbm_id: item.jadwal_kbm_id || id.replace(/^sched_/, ''),
          kelas_id: item.kelas_id,
          mapel_id: item.mapel_id,
          guru_id: guruId,
          jenis_kegiatan: 'KBM',
          tanggal: today,
          waktu_mulai: thisMinute(),
          ...(/^\d/.test(item.jam_selesai) && { waktu_selesai: `${today}T${item.jam_selesai}:00` }),
          foto_kegiatan: photo,
        },
        beginsNow,
      )
    },
    ['sesi', 'sesi-attendance', 'guru-attendance', 'kegiatan', 'kegiatan-feed'],
  )
