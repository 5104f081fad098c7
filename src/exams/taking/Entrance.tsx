/*
 * Draws the screens a student meets before the questions: the token form, the confirmation with a
 * signature, and the wait while an earlier session is restored. Each takes the room, reads its
 * store and hands what the student does back to the room's methods, so the exam's state lives
 * there and not in these components. Besides the room, the token screen polls the student's exam
 * list, from which it offers a remedial session that is entered without the token form.
 */
import { useQuery } from '@tanstack/react-query'
import { KeyRound, LoaderCircle, WifiOff } from 'lucide-react'
import { useStore } from 'zustand'

import { cbtModeSyncIntervalMs } from '@/core/examMode'
import { useServerNow } from '@/core/useNow'
import { cbtQueries } from '@/exams/queries'
import { isCbtExamOpen } from '@/exams/rules'
import { AppButton } from '@/ui/controls/AppButton'
import { AppInput } from '@/ui/controls/AppInput'
import { DigitalSignatureField } from '@/ui/dialog/DigitalSignatureField'
import { AppAlert, AppAlertTitle } from '@/ui/feedback/AppAlert'

import type { ExamRoom } from './engine'
import { sessionTitle } from './rules'
import { Figures, HomeButton, StageCard } from './StageCard'

type Props = { room: ExamRoom }

export function TokenGate({ room }: Props) {
  const { token, tokenError, isBusy } = useStore(room.state)
  // The list is asked for again at an interval, so a remedial that appears or changes status while
  // the student waits here shows up without a reload.
  const exams = useQuery({ ...cbtQueries.myExams(), refetchInterval: cbtModeSyncIntervalMs })
  const now = useServerNow(30_000)
  // One that was missed, or is over for this student, must not hide the next.
  const remedials = exams.data?.filter(
    (exam) => exam.is_remedial && exam.status_peserta !== 'FINISHED' && exam.status_jadwal !== 'COMPLETED',
  )
  // An open remedial wins over an earlier one in the list. With A closed and B open, B is offered;
  // with both closed, A is still offered as the first one left. An empty or not yet loaded list
  // gives undefined, and the offer is not drawn.
  const remedial = remedials?.find((exam) => isCbtExamOpen(exam, now)) ?? remedials?.[0]
  return (
    <StageCard
      title="Ruang Ujian"
      subtitle="Masukkan token dari pengawas untuk memulai."
      icon={<KeyRound className="text-work-ink" aria-hidden />}
    >
      <form
        className="grid gap-3"
        onSubmit={(event) => {
          // Without this the browser would send the form itself and load the page anew.
          event.preventDefault()
          // No token is passed, because each keystroke has already gone to the room through
          // typeToken. The field shows the store's value, so what is submitted is what the student
          // sees.
          room.submitToken()
        }}
      >
        <AppInput
          label="Token Ujian"
          value={token}
          autoComplete="off"
          autoCapitalize="characters"
          spellCheck={false}
          className="text-center text-xl font-semibold tracking-widest uppercase"
          onChange={(event) => room.typeToken(event.target.value)}
        />
        {tokenError && (
          <AppAlert variant="destructive">
            <AppAlertTitle>{tokenError.message}</AppAlertTitle>
            {tokenError.hint}
            {room.retryLink && tokenError.code !== 'ALREADY_FINISHED' && (
              <AppButton variant="outline" className="mt-2 block" disabled={isBusy} onClick={room.retryLink}>
                Coba Lagi
              </AppButton>
            )}
          </AppAlert>
        )}
        <AppButton type="submit" isLoading={isBusy}>
          Masuk Ujian
        </AppButton>
      </form>
      {remedial && (
        <AppAlert variant="info">
          <AppAlertTitle>{remedial.nama_sesi}</AppAlertTitle>
          <AppButton variant="outline" className="mt-2" disabled={isBusy} onClick={() => room.enterRemedial(remedial)}>
            Masuk Sesi Remedial
          </AppButton>
        </AppAlert>
      )}
      <HomeButton variant="ghost" />
    </StageCard>
  )
}

/**
 * Needs a session in the store: both the destructuring and the title rely on it, and a null
 * session would throw here. Render it only after the room has one.
 */
export function Confirmation({ room }: Props) {
  const { session, signature, isBusy } = useStore(room.state)
  // Empty values are treated differently further down. A duration of 0 shows as a dash, while a
  // question count of 0 shows as 0, since that one falls back only on null or undefined. A
  // max_tab_switches of 3 makes the warning name the third violation; 0 or none gives the general
  // wording.
  const { mapel, durasi_menit, jumlah_soal, ruang_ujian, max_tab_switches } = session!
  // The room's sign and start are handed over bare, so they must work without the room as their
  // `this`. The way home disappears while the room is busy, which keeps the student from leaving
  // in the middle of a request.
  return (
    <StageCard title={mapel || 'Konfirmasi Ujian'} subtitle={sessionTitle(session!)}>
      <Figures
        figures={{
          Waktu: durasi_menit ? `${durasi_menit} menit` : '-',
          Soal: jumlah_soal ?? '-',
          Ruang: ruang_ujian || '-',
        }}
      />
      <AppAlert variant="warning">
        Tetap di layar ujian sampai selesai. Berpindah tab atau aplikasi dan keluar dari layar penuh dicatat sebagai
        pelanggaran. {max_tab_switches ? `Pada pelanggaran ke-${max_tab_switches}` : 'Jika terlalu sering'}, Anda
        didiskualifikasi.
      </AppAlert>
      <p className="text-sm text-muted">
        Dengan tanda tangan ini saya menyatakan hadir dan mengerjakan ujian sendiri dengan jujur.
      </p>
      <DigitalSignatureField
        label="Kehadiran & Pakta Integritas"
        value={signature}
        onChange={room.sign}
        disabled={isBusy}
      />
      <AppButton isLoading={isBusy} onClick={room.start}>
        Mulai Ujian
      </AppButton>
      {!isBusy && <HomeButton variant="ghost" />}
    </StageCard>
  )
}

export function Restoring({ room }: Props) {
  // The selector gives a plain boolean, so other changes in the store do not redraw this screen.
  // Whatever restoring holds besides 'asking' falls through to the card with the retry button.
  const isAsking = useStore(room.state, ({ restoring }) => restoring === 'asking')
  return isAsking ? (
    <StageCard
      title="Memulihkan Sesi Ujian"
      subtitle="Menghubungkan kembali ke lembar soal dan menyinkronkan jawaban Anda..."
      icon={<LoaderCircle className="animate-spin text-work-ink" aria-hidden />}
    />
  ) : (
    <StageCard
      title="Server Belum Terjangkau"
      subtitle="Jawaban Anda tetap tersimpan di perangkat ini. Periksa koneksi WiFi/Data, lalu coba lagi."
      icon={<WifiOff className="text-warning" aria-hidden />}
    >
      <AppButton onClick={room.retryRestore}>Coba Lagi</AppButton>
    </StageCard>
  )
}
