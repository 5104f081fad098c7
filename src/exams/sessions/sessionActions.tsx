/*
 * Gives the screens their writes on an exam session and on the students who sit it. API calls
 * become writes through `useCbtWrite`, which is given the texts for success and failure. Where a
 * step needs a confirmation, `useRowAction` gets that write together with a function that builds
 * the question from the row. The functions handed out take the whole session or participant, not
 * an id, because the questions and the check before a retake read more of it. Participant actions
 * are bound to the one session whose id their hook was given.
 */
import toast from 'react-hot-toast'

import { Failure } from '@/core/request'
import { formatJamZona } from '@/core/zoned'
import { cbtApi } from '@/exams/api'
import type { ExamParticipant, JadwalUjian, ResetMode } from '@/exams/rules'
import { useCbtWrite } from '@/exams/writes'
import { useRowAction } from '@/ui/dialog/useRowAction'

import { answeredCountOf, getSessionRoomLabels, mayActivateNow, pauseTexts } from './rules'

/**
 * Adapts an API call that wants an id to a write that is given the whole session, as the questions
 * below need the rest of it. It calls a hook, so it has to run unconditionally and in the same
 * order on each render.
 */
const useSessionWrite = (write: (id: string) => Promise<unknown>, done: string, failed: string) =>
  useCbtWrite('sessions', ({ id }: JadwalUjian) => write(id), { done, failed })

/** Opening, pausing, closing and deleting a session. */
export function useSessionActions() {
  const pause = useSessionWrite(cbtApi.pauseJadwal, pauseTexts.done, pauseTexts.failed)
  const token = useSessionWrite(cbtApi.regenerateToken, 'Token ujian baru berhasil dibuat', 'Gagal membuat token baru')
  // The question repeats the token, so that it can be shared before students enter. A missing or
  // zero duration reads as 90 minutes, a missing token as six dashes.
  const activate = useRowAction(
    useSessionWrite(cbtApi.activateJadwal, 'Sesi ujian berhasil diaktifkan', 'Gagal mengaktifkan sesi ujian'),
    (jadwal) => ({
      title: 'Aktifkan Sesi Ujian?',
      style: 'primary',
      confirmText: 'Aktifkan Sekarang',
      cancelText: 'Batal',
      message: (
        <span className="grid gap-2">
          <b className="truncate">{jadwal.nama_sesi}</b>
          Ruang {getSessionRoomLabels(jadwal).roomCode} • Durasi: {jadwal.durasi_menit || 90} Menit
          <span className="flex items-center justify-between gap-3 rounded-md bg-work-soft p-3 text-sm text-work-ink">
            <span>
              Token Masuk Siswa{' '}
              <b className="block font-mono text-2xl tracking-widest">{jadwal.token_ujian || '------'}</b>
            </span>
            <span className="text-right">Bagikan token ini ke siswa di ruangan</span>
          </span>
          Setelah diaktifkan, siswa di ruangan dapat langsung memasukkan token untuk memulai pengerjaan soal.
        </span>
      ),
    }),
  )
  // Closing is asked about as a warning, because the text promises no way back: who is still
  // working is graded from the answers saved so far. A pause, which can be activated again, is not
  // asked about.
  const complete = useRowAction(
    useSessionWrite(cbtApi.completeJadwal, 'Sesi ujian diselesaikan', 'Gagal menyelesaikan sesi ujian'),
    ({ nama_sesi }) => ({
      title: 'Selesaikan Sesi Ujian?',
      style: 'warning',
      confirmText: 'Ya, Selesaikan',
      message: `"${nama_sesi}" ditutup dan tidak dapat dibuka lagi. Siswa yang masih mengerjakan dinilai dari jawaban yang sudah tersimpan.`,
    }),
  )
  const remove = useRowAction(
    useSessionWrite(cbtApi.deleteJadwal, 'Jadwal ujian berhasil dihapus', 'Gagal menghapus jadwal ujian'),
    ({ nama_sesi }) => ({
      title: 'Hapus Jadwal Ujian?',
      style: 'danger',
      confirmText: 'Ya, Hapus',
      message: `"${nama_sesi}" beserta seluruh rekaman peserta dan jawabannya akan dihapus permanen.`,
    }),
  )
  // `remove` goes out whole, so a caller starts it with `remove.run`; the others are functions
  // that take the session directly.
  return {
    activate: activate.run,
    /**
     * A room's proctor keeps to the timetable; the committee need not. A pause may outlast it: who entered late still works,
     * and may have to be let in again.
     */
    activateInTime: (jadwal: JadwalUjian) =>
      jadwal.status === 'PAUSED' || mayActivateNow(jadwal)
        ? activate.run(jadwal)
        : void toast.error('Sesi ujian belum dapat diaktifkan di luar jadwal pelaksanaan!'),
    // Wrapped, so that a caller can pass on the session and nothing else reaches the write.
    pause: (jadwal: JadwalUjian) => pause.mutate(jadwal),
    renewToken: (jadwal: JadwalUjian) => token.mutate(jadwal),
    complete: complete.run,
    remove,
  }
}

export type SessionActions = ReturnType<typeof useSessionActions>

/**
 * `pre-line` turns the joined line breaks into visible ones. A text that itself ends in a break
 * leaves an empty line after it, which is how the questions below set off their first sentence.
 */
const lines = (...texts: string[]) => <span className="block text-left whitespace-pre-line">{texts.join('\n')}</span>
const quotedName = ({ Siswa }: ExamParticipant) => `"${Siswa.nama_lengkap || 'Siswa'}"`

/** Letting a student in late, back in, or start anew. */
export function useParticipantActions(jadwalId: string) {
  /** Another proctor may have done so, and the student have begun: nobody agreed to lose those answers. */
  async function checkAttempt({ siswa_id, waktu_mulai }: ExamParticipant) {
    // The row on screen may be old, so the sittings are read again just before the reset.
    const sittings = await cbtApi.getPesertaList(jadwalId, { tanpa_ttd: true })
    const now = sittings.find((one) => one.siswa_id === siswa_id)
    // The reset may go on if the student has no sitting, has not begun, or began at the moment
    // that the row shows. With 07:30 on the row, 07:30 from the server passes, and 08:10 means a
    // new attempt that the proctor has not seen.
    if (!now?.waktu_mulai || now.waktu_mulai === waktu_mulai) return
    throw new Failure(`Belum diulang: siswa ini sudah memulai lagi pukul ${formatJamZona(now.waktu_mulai)}.`)
  }
  // Called once for each mode below, in a fixed order, as it holds a hook itself.
  const useReset = (mode: ResetMode, done: string) =>
    useCbtWrite(
      'participants',
      async (peserta: ExamParticipant) => {
        // A retake discards answers, so it alone is checked. The check has to be awaited before
        // the reset: its `Failure` ends the write, and `resetPeserta` is then not called.
        if (mode === 'retake') await checkAttempt(peserta)
        await cbtApi.resetPeserta(jadwalId, peserta.siswa_id, mode)
      },
      { done, failed: 'Gagal mereset peserta' },
    )

  const reconnect = useRowAction(useReset('reconnect', 'Siswa dapat masuk kembali'), (peserta) => {
    // Both modes quote this number of non-empty answers: here as what is kept, in a retake as what
    // is lost.
    const count = answeredCountOf(peserta)
    // A disqualified student goes through the same 'reconnect' reset as one who lost the
    // connection. Just the question differs, as it also announces that the violations are cleared.
    if (peserta.status === 'DISQUALIFIED') {
      return {
        title: 'Buka Blokir & Izinkan Lanjut Ujian?',
        confirmText: 'Buka Blokir (Jawaban Aman)',
        style: 'warning',
        message: lines(
          `Buka blokir ujian untuk ${quotedName(peserta)}?\n`,
          `• JAWABAN AMAN: ${count} butir jawaban yang telah dikerjakan TETAP TERSIMPAN dan tidak akan hilang.`,
          '• Sisa waktu ujian dilanjutkan saat siswa login kembali.',
          '• Riwayat peringatan pelanggaran dibersihkan agar siswa dapat menyelesaikan ujian.',
        ),
      }
    }
    // With no answers counted the text says "Seluruh jawaban", since "0 butir" would sound like a
    // loss.
    return {
      title: 'Izinkan Siswa Masuk Kembali?',
      confirmText: 'Izinkan Masuk (Jawaban Aman)',
      style: 'warning',
      message: lines(
        `Buka sesi login untuk ${quotedName(peserta)}?\n`,
        `• JAWABAN AMAN: ${count ? `${count} butir jawaban yang sudah diisi` : 'Seluruh jawaban'} TETAP AMAN dan tidak akan hilang.`,
        '• Gunakan jika HP siswa mati, baterai habis, koneksi terputus, atau ingin berganti perangkat.',
        '• Sisa waktu ujian akan melanjutkan sisa waktu sebelumnya saat siswa memasukkan token.',
      ),
    }
  })
  const retake = useRowAction(useReset('retake', 'Ujian siswa dimulai ulang dari nol'), (peserta) => ({
    title: 'Mulai Ulang Ujian dari Nol (Hapus Jawaban)?',
    confirmText: 'Hapus Semua & Ulang dari Nol',
    style: 'danger',
    message: lines(
      `PERINGATAN KERAS: Tindakan ini akan MENGHAPUS TOTAL ujian untuk ${quotedName(peserta)}.\n`,
      `• HAPUS JAWABAN: Sebanyak ${answeredCountOf(peserta)} butir jawaban yang pernah diisi akan DIHAPUS PERMANEN.`,
      '• Nilai di-reset ke 0 dan seluruh riwayat pelanggaran dibersihkan.',
      '• Siswa akan memulai kembali dari nomor 1 dengan durasi penuh baru.\n',
      'Gunakan HANYA jika siswa mendapat remedial resmi atau diizinkan mengulang total!',
    ),
  }))
  // Nothing is lost by admitting somebody late, so no question comes first.
  const admit = useCbtWrite(
    'participants',
    ({ siswa_id }: ExamParticipant) => cbtApi.grantDispensasiTerlambat(jadwalId, siswa_id),
    {
      done: 'Dispensasi keterlambatan diberikan',
      failed: 'Gagal memberikan dispensasi',
    },
  )
  return {
    reconnect: reconnect.run,
    retake: retake.run,
    admitLate: (peserta: ExamParticipant) => admit.mutate(peserta),
  }
}
