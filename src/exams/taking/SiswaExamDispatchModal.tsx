/*
 * Greets a student whose exams are open and links to the room of each. The list comes ready
 * filtered from the caller; the dialog decides only between waiting and active, and that choice
 * sets the badge, the greeting, the text and whether the menu button appears. Each exam then gets
 * a card, whose button goes by that exam's own status.
 */
import { X } from 'lucide-react'
import { useId } from 'react'

import { getTimezoneLabel } from '@/core/time'
import { sessionTimes, type MyExam } from '@/exams/rules'
import { AppButton, IconButton } from '@/ui/controls/AppButton'
import { DialogShell } from '@/ui/dialog/DialogShell'
import { DialogContent, ModalFooter } from '@/ui/dialog/Modal'
import { Badge } from '@/ui/feedback/Badge'

import { examRoomAddress, greetingName, sessionTitle } from './rules'

type Props = {
  onClose: () => void
  /** Those that `isCbtExamOpen` holds for. */
  activeExams?: MyExam[] | null
  studentName?: string | null
  classNameTitle?: string | null
  eventName?: string | null
  /**
   * Without it the dialog has no button to the exam menu.
   */
  onGoToCbtTab?: () => void
}

/** Calls a student to the exams that are open for them now. */
export default function SiswaExamDispatchModal(props: Props) {
  const { onClose, activeExams: exams, classNameTitle, eventName, onGoToCbtTab } = props
  const titleId = useId()
  // Stays after useId, since a hook may not be skipped between renders. Null, undefined and an
  // empty list all end here.
  if (!exams?.length) return null
  // Waiting holds only while each session is a draft: DRAFT with ACTIVE gives false and the active
  // greeting. On an empty list `every` would give true, which the return above rules out.
  const isWaiting = exams.every(({ status_jadwal }) => status_jadwal === 'DRAFT')
  const name = greetingName(props.studentName)
  return (
    <DialogShell onClose={onClose} labelledBy={titleId} className="max-w-md">
      <IconButton label="Tutup dialog" icon={X} className="absolute top-2 right-2" onClick={onClose} />
      <DialogContent>
        <div className="flex gap-2">
          <Badge variant={isWaiting ? 'warning' : 'success'}>
            <span className="size-1.5 animate-pulse rounded-full bg-current" />
            {isWaiting ? 'Menunggu Pengawas' : 'Sesi Ujian Aktif'}
          </Badge>
          {exams.length > 1 && <Badge>{exams.length} Sesi</Badge>}
        </div>
        <h2 id={titleId} className="mt-3 text-xl font-semibold">
          {isWaiting ? `Bersiap, ${name}! 🕐` : `Semangat Ujian, ${name}! ✨`}
        </h2>
        <p className="text-muted">
          {isWaiting
            ? 'Jadwal sudah masuk jam. Tunggu pengawas mengaktifkan sesimu.'
            : 'Sesi ujianmu sudah dibuka dan siap untuk dikerjakan.'}
        </p>
        {eventName && <p className="mt-1 text-sm text-muted">📋 Event: {eventName}</p>}
        <ul className="my-4 grid grid-cols-1 gap-2">
          {exams.map((exam) => (
            <ExamCard key={exam.id} exam={exam} kelas={classNameTitle} />
          ))}
        </ul>
        <p className="font-medium">Kerjakan dengan tenang, percaya diri, dan jujur ya! 🌟</p>
        <p className="text-sm text-muted">
          Pastikan tetap berada di layar ujian dan hindari berpindah aplikasi agar sesimu berjalan lancar.
        </p>
        <ModalFooter>
          <AppButton variant="ghost" onClick={onClose}>
            Nanti Saja
          </AppButton>
          {onGoToCbtTab && !isWaiting && (
            <AppButton
              variant="outline"
              onClick={() => {
                // Closes the dialog before the caller changes the tab.
                onClose()
                onGoToCbtTab()
              }}
            >
              Buka Menu CBT
            </AppButton>
          )}
        </ModalFooter>
      </DialogContent>
    </DialogShell>
  )
}

/**
 * A card looks at its own status, not at the dialog's: a draft listed beside an active session
 * keeps the outlined button and the plain "Masuk Ruang Ujian". The wording for continuing needs
 * both an ACTIVE session and a student IN_PROGRESS.
 */
function ExamCard({ exam, kelas }: { exam: MyExam; kelas?: string | null }) {
  const { start, end } = sessionTimes(exam)
  const isActive = exam.status_jadwal === 'ACTIVE'
  // Parts that are missing come out falsy and are dropped before joining. Without a start time or
  // class, 90 minutes in "Lab 1" reads "90 menit · Lab 1". A duration of 0 is dropped as well.
  const facts = [
    start && `${start}–${end} ${getTimezoneLabel()}`,
    exam.durasi_menit && `${exam.durasi_menit} menit`,
    exam.ruang_ujian_nama || exam.ruang_ujian,
    kelas,
  ]
  // Without a mapel the session's name moves up to the heading, and the second line is left out so
  // that it does not repeat it. The button goes through the browser's location and not through the
  // router.
  return (
    <li className="grid gap-0.5 rounded-lg border p-3">
      <p className="text-lg font-semibold">{exam.mapel || exam.nama_sesi}</p>
      {exam.mapel && <p className="text-sm">{sessionTitle(exam)}</p>}
      <p className="text-sm text-muted">{facts.filter(Boolean).join(' · ')}</p>
      <AppButton
        variant={isActive ? 'primary' : 'outline'}
        className="mt-2"
        onClick={() => location.assign(examRoomAddress(exam))}
      >
        {isActive
          ? exam.status_peserta === 'IN_PROGRESS'
            ? 'Lanjutkan Ujian'
            : 'Kerjakan Ujian'
          : 'Masuk Ruang Ujian'}
      </AppButton>
    </li>
  )
}
