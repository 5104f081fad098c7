/*
 * Shows how the exam ended: whether it was completed or stopped for violations, how much was
 * answered, and the score where there is one. It only reads the room's store, and the way home is
 * its single action.
 */
import { CircleCheck, ShieldAlert } from 'lucide-react'
import { useStore } from 'zustand'

import { AppAlert } from '@/ui/feedback/AppAlert'

import type { ExamRoom } from './engine'
import { countAnswers } from './rules'
import { Figures, HomeButton, StageCard } from './StageCard'

export function ExamEnded({ room }: { room: ExamRoom }) {
  const { result = {}, session, answers, questions, minutesSpent, violations, violationLimit } = useStore(room.state)
  // Either sign is enough. With 3 violations at a limit of 3 the exam counts as stopped, even when
  // the result carries no status or has not arrived.
  const isDisqualified = result.status === 'DISQUALIFIED' || violations >= violationLimit
  // The counts fall back to a dash, but nilai_akhir gets no default, since its absence is what
  // selects the notice that the teacher will announce the score. The check is on the type, so a
  // score of 0 is still shown, as "0,0", and 87.46 becomes "87,5".
  const { nilai_akhir, jumlah_benar = '-', jumlah_salah = '-' } = result
  const { answered } = countAnswers(answers)
  return (
    <StageCard
      title={isDisqualified ? 'Ujian Dihentikan' : 'Ujian Selesai'}
      subtitle={session?.mapel}
      icon={
        isDisqualified ? (
          <ShieldAlert className="text-danger" aria-hidden />
        ) : (
          <CircleCheck className="text-success" aria-hidden />
        )
      }
    >
      {isDisqualified && (
        <AppAlert variant="destructive">
          Batas pelanggaran terlampaui. Jawaban Anda sudah diserahkan; silakan menemui pengawas.
        </AppAlert>
      )}
      <Figures
        figures={{
          Terjawab: questions.length ? `${answered} dari ${questions.length}` : answered,
          'Waktu Pengerjaan': minutesSpent ? `${minutesSpent} menit` : '-',
        }}
      />
      {/* A disqualified student's answers are kept, and earn nothing. */}
      {isDisqualified ? null : typeof nilai_akhir === 'number' ? (
        <Figures
          figures={{
            Nilai: nilai_akhir.toLocaleString('id-ID', { minimumFractionDigits: 1, maximumFractionDigits: 1 }),
            Benar: jumlah_benar,
            Salah: jumlah_salah,
          }}
        />
      ) : (
        <p className="text-center text-muted">Nilai akan diumumkan oleh guru mata pelajaran.</p>
      )}
      <HomeButton />
    </StageCard>
  )
}
