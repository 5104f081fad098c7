/*
 * Gives a board of exam sessions its actions, on one session or on many. The bulk functions first
 * drop the sessions an action should not touch, then ask with the remaining number, and only then
 * write, so the number confirmed is the number sent. A retake has one more step: the participants
 * are read, and a second question follows if students have only just begun. The plain writes that
 * are handed out beside them ask nothing themselves.
 */
import { useMutation } from '@tanstack/react-query'
import toast from 'react-hot-toast'

import { errorText } from '@/core/request'
import { getServerNow } from '@/core/time'
import { formatJamZona } from '@/core/zoned'
import { cbtApi } from '@/exams/api'
import { hasBegun, leftAloneText, type BulkMonitoringAction, type CbtEvent, type JadwalUjian } from '@/exams/rules'
import { pauseTexts } from '@/exams/sessions/rules'
import { useCbtWrite } from '@/exams/writes'
import { useConfirm, type ConfirmRequest } from '@/ui/dialog/Confirm'

/**
 * `satisfies` demands a question for each bulk action, so a new action does not compile until it
 * has its text here. The number is that of the sessions left after filtering, not of those on the
 * board.
 */
const questions = (n: number) =>
  ({
    RETAKE_ALL: {
      title: 'Ulang Ujian Massal?',
      message: `Seluruh peserta pada ${n} sesi di event ini akan di-reset ke STANDBY (jawaban & nilai dikosongkan agar dapat mengulang simulasi dari awal).`,
      confirmText: 'Ya, Ulang Massal',
      style: 'danger',
    },
    COMPLETE_ALL: {
      title: 'Selesaikan Semua Sesi Massal?',
      message: `Seluruh sesi aktif/jeda pada ${n} ruang akan ditutup (COMPLETED) dan peserta yang masih IN_PROGRESS akan difinalisasi ke FINISHED.`,
      confirmText: 'Ya, Selesaikan Semua',
      style: 'warning',
    },
    UNBLOCK_ALL: {
      title: 'Buka Blokir Peserta Massal?',
      message: `Seluruh peserta yang terblokir (DISQUALIFIED) pada ${n} sesi akan dibuka kembali ke STANDBY agar dapat melanjutkan ujian.`,
      confirmText: 'Ya, Buka Blokir Semua',
      style: 'info',
    },
  }) satisfies Record<BulkMonitoringAction, ConfirmRequest>

const startOf = ({ tanggal_mulai }: JadwalUjian) => Date.parse(tanggal_mulai)

/** The board shows a whole day until one of its slots is chosen. */
function laterText(sessions: JadwalUjian[]) {
  // Sessions that share the earliest start are not later ones: starts at 7:00, 7:00 and 9:00 give
  // 1. One unreadable date makes the minimum NaN, no comparison holds, and the hint stays away.
  const first = Math.min(...sessions.map(startOf))
  const later = sessions.filter((jadwal) => startOf(jadwal) > first).length
  return later ? ` ${later} di antaranya baru mulai kemudian: pilih satu sesi dahulu jika belum waktunya.` : ''
}

/** After a long power cut, rooms that open as planned would let nobody in. */
function overText(sessions: JadwalUjian[]) {
  // A session whose end cannot be parsed compares as false and is not counted as over.
  const over = sessions.filter(({ tanggal_selesai }) => Date.parse(tanggal_selesai) < Number(getServerNow())).length
  return over
    ? ` ${over} di antaranya sudah lewat waktunya. Agar siswa dapat masuk, ubah dahulu jamnya di fase Jadwal, lalu terbitkan lagi.`
    : ''
}

const idsOf = (sessions: JadwalUjian[]) => sessions.map(({ id }) => id)

async function activateEach(ids: string[]) {
  // `allSettled` lets the other rooms go on when one is refused. The result is the number that
  // worked: five ids with two refusals give 3, and even five refusals give 0 instead of an error.
  const outcomes = await Promise.allSettled(ids.map((id) => cbtApi.activateJadwal(id)))
  return outcomes.filter(({ status }) => status === 'fulfilled').length
}

/**
 * At 10:00, a first start at 9:50 falls within this span and one at 9:40 does not.
 */
const JUST_NOW = 15 * 60_000

/**
 * When the first student began, of each session in which nobody did so earlier than just now. Mostly a colleague has let it
 * be repeated, and what was written since would be lost.
 */
async function readNewBeginnings(sessions: JadwalUjian[]) {
  // Drafts are not asked for at all. For the rest, a single failed read rejects the whole result,
  // so a retake is not decided on half the rooms.
  const begun = sessions.filter(({ status }) => status !== 'DRAFT')
  const rooms = await Promise.all(begun.map(({ id }) => cbtApi.getPesertaList(id, { tanpa_ttd: true })))
  // Students without a start time drop out, and a room where nobody began yields Infinity, which
  // the finite check removes. The earliest start decides: if one student began an hour ago and
  // another a minute ago, the room is not reported.
  return rooms
    .map((students) => Math.min(...students.flatMap(({ waktu_mulai: at }) => (at ? Date.parse(at) : []))))
    .filter((first) => Number.isFinite(first) && first > Number(getServerNow()) - JUST_NOW)
}

export type BoardActions = ReturnType<typeof useBoardActions>

export function useBoardActions(event?: CbtEvent) {
  const confirm = useConfirm()
  const activate = useCbtWrite('sessions', cbtApi.activateJadwal, {
    done: 'Sesi ujian diaktifkan',
    failed: 'Gagal mengaktifkan sesi ujian',
  })
  const pause = useCbtWrite('sessions', cbtApi.pauseJadwal, pauseTexts)
  const newToken = useCbtWrite('sessions', cbtApi.regenerateToken, {
    done: 'Token baru dibuat',
    failed: 'Gagal membuat token baru',
  })
  const remove = useCbtWrite('timetable', cbtApi.deleteJadwal, {
    done: 'Sesi ujian dihapus',
    failed: 'Gagal menghapus sesi ujian',
  })
  const removeMany = useCbtWrite('timetable', cbtApi.bulkDeleteJadwal, {
    done: 'Sesi terfilter dihapus',
    failed: 'Gagal menghapus sesi ujian',
  })
  const order = useCbtWrite('sessions', cbtApi.bulkMonitoringAction, {
    done: 'Tindakan massal berhasil dijalankan',
    failed: 'Gagal menjalankan tindakan massal',
  })
  // No texts are passed, because `activateAll` reports the outcome in its own toast, with the
  // numbers.
  const batch = useCbtWrite('sessions', activateEach)
  const newBeginnings = useMutation({
    mutationFn: readNewBeginnings,
    onError: (error) => toast.error(errorText(error, 'Belum diulang: data peserta tidak dapat dibaca. Coba lagi.')),
  })

  async function activateAll(sessions: JadwalUjian[], title?: string) {
    const waiting = sessions.filter(({ status }) => status === 'DRAFT')
    const ids = idsOf(waiting)
    const n = ids.length
    if (!n) return toast('Semua ruangan ujian pada target ini sudah dalam keadaan aktif atau selesai.', { icon: 'ℹ️' })
    if (
      !(await confirm({
        title: title ?? `Aktifkan ${n} Ruang Ujian Serentak?`,
        message: `Tindakan ini akan mengaktifkan seluruh ${n} sesi ruang ujian yang masih berstatus DRAFT. Token ujian akan dibuka dan seluruh siswa di kelas tersebut dapat mulai login secara serentak.${laterText(waiting)}${overText(waiting)}`,
        confirmText: `Aktifkan ${n} Ruangan Sekarang`,
        cancelText: 'Batal',
        style: 'primary',
      }))
    )
      return undefined
    const id = toast.loading(`Mengaktifkan ${n} ruang ujian serentak...`, { id: 'batch-act' })
    // A rejected write becomes 0, so it ends in the same error toast as a run in which no room
    // could be activated. Both reuse the id of the loading toast and thereby replace it.
    const ok = await batch.mutateAsync(ids).catch(() => 0)
    return ok
      ? toast.success(`Sukses mengaktifkan ${ok} dari ${n} ruang ujian!`, { id })
      : toast.error('Terjadi kesalahan saat aktivasi serentak', { id })
  }

  async function mayRetake(sessions: JadwalUjian[]) {
    // Three outcomes must stay apart: undefined after a failed read stops the retake (the mutation
    // has already shown the error), an empty list lets it go on without a question, and a filled
    // one asks again.
    const beginnings = await newBeginnings.mutateAsync(sessions).catch(() => undefined)
    if (!beginnings?.length) return !!beginnings
    return confirm({
      title: 'Siswa Baru Saja Memulai. Tetap Ulang?',
      message: `Di ${beginnings.length} sesi siswa baru mulai mengerjakan pukul ${formatJamZona(new Date(Math.min(...beginnings)))}. Mungkin panitia lain sudah mengulang ujian ini. Jawaban yang ditulis sejak itu akan hilang.`,
      confirmText: 'Tetap Ulang Massal',
      cancelText: 'Batal',
      style: 'danger',
    })
  }

  /** A closed session is sat again, and one that is still to come is closed, only where it is the one that is shown. */
  async function orderAll(shown: JadwalUjian[], action: BulkMonitoringAction) {
    // With several sessions shown, closed ones drop out, and closing also skips those still to
    // come. Six shown, two closed and one ahead leave three to close. The negated comparison keeps
    // a session whose start cannot be parsed.
    const now = Number(getServerNow())
    const open = shown.length > 1 ? shown.filter(({ status }) => status !== 'COMPLETED') : shown
    const sessions =
      action === 'COMPLETE_ALL' && shown.length > 1 ? open.filter((jadwal) => !(startOf(jadwal) > now)) : open
    // Each number is the difference between two filter stages, so the stages must stay nested. A
    // zero is falsy and its part of the sentence disappears.
    const [closed, ahead] = [shown.length - open.length, open.length - sessions.length]
    const left = [closed && `${closed} sesi yang sudah ditutup`, ahead && `${ahead} sesi yang belum mulai`]
      .filter(Boolean)
      .join(' dan ')
    const leftAlone = left && `${left} dibiarkan.`
    if (leftAlone && !sessions.length) return void toast(leftAlone)
    const question = questions(sessions.length)[action]
    const message = `${question.message} ${leftAlone}`.trim()
    // An empty board has nothing to report as left alone, so it ends here without a word or a
    // question.
    if (!sessions.length || !(await confirm({ ...question, message, cancelText: 'Batal' }))) return
    // The participants are read only after the first question is confirmed, and only for a retake;
    // other actions are sent at once.
    if (action !== 'RETAKE_ALL' || (await mayRetake(sessions)))
      order.mutate({ jadwal_ids: idsOf(sessions), action, event_id: event?.id })
  }

  async function askToRemove({ id, nama_sesi, _count }: JadwalUjian) {
    const taken = _count.Peserta ? ` (${_count.Peserta} data peserta terkait akan ikut terhapus)` : ''
    if (
      await confirm({
        title: 'Hapus Sesi Ujian?',
        message: `Sesi "${nama_sesi || 'Sesi Ujian'}"${taken} akan dihapus permanen. Tindakan ini tidak dapat dibatalkan.`,
        confirmText: 'Ya, Hapus Sesi',
        cancelText: 'Batal',
        style: 'danger',
      })
    )
      remove.mutate(id)
  }

  async function removeAll(shown: JadwalUjian[]) {
    // Begun sessions are taken out before the count, so neither the question nor the request
    // includes them. An empty board and a board of begun sessions only get different toasts below.
    const sessions = shown.filter((jadwal) => !hasBegun(jadwal))
    const n = sessions.length
    const leftAlone = leftAloneText(shown.length - n)
    if (!shown.length) toast.error('Tidak ada sesi ujian yang cocok dengan filter saat ini.')
    else if (!n) toast(leftAlone)
    else if (
      await confirm({
        title: `Hapus ${n} Sesi Terfilter?`,
        message: `PERINGATAN KRUSIAL: ${n} sesi ujian yang sedang tampil sesuai filter saat ini pada event "${event?.nama_event ?? 'Terpilih'}" akan dihapus secara PERMANEN. Tindakan ini tidak dapat dibatalkan! ${leftAlone}`,
        confirmText: `Ya, Hapus ${n} Sesi Terfilter`,
        cancelText: 'Batal',
        style: 'danger',
      })
    )
      removeMany.mutate({ ids: idsOf(sessions), event_id: event?.id, force: true })
  }

  // `isBusy` covers the bulk work, including the read that precedes a retake. Single writes are
  // not part of it.
  return {
    activate,
    pause,
    newToken,
    remove,
    activateAll,
    orderAll,
    askToRemove,
    removeAll,
    isBusy: batch.isPending || newBeginnings.isPending || order.isPending || removeMany.isPending,
  }
}
