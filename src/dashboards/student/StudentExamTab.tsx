import { useQuery } from '@tanstack/react-query'
import { MonitorCheck } from 'lucide-react'
import { useState } from 'react'

import { useCurrentTenant } from '@/core/auth'
import { useServerNow } from '@/core/useNow'
import { cbtQueries, useCbtOperationMode } from '@/exams/queries'
import { loadRoomMappingObject, loadRoomMappings } from '@/exams/state'
import { CbtDenahModal } from '@/facilities/embeds'
import { Facts } from '@/ui/cards/Facts'
import { Chip } from '@/ui/controls/Chip'
import { Modal } from '@/ui/dialog/Modal'
import { Badge } from '@/ui/feedback/Badge'
import { FailedRead } from '@/ui/feedback/FailedRead'
import { Notice, Reading } from '@/ui/feedback/Feedback'
import { OnDemand } from '@/ui/form/OnDemand'
import { Card } from '@/ui/frame/Page'

import { ExamDateGroupCard, type ExamDialog } from './ExamDateGroupCard'
import {
  examsAt,
  examTitleOf,
  formatExamTimeRange,
  formatLongDate,
  getExamSessionLabel,
  getExamStatusBadge,
  groupExamsByDate,
  isExamDone,
  plannedRoomOf,
  shownScoreOf,
  STUDENT_EXAM_FILTERS,
  type StudentExamSession,
} from './exams'
import { ProctorList } from './Proctors'

/** The student's exam sessions by date, and the way into those that are open. */
export default function StudentExamTab({ kelasId }: { kelasId: string }) {
  const { tenantId } = useCurrentTenant()
  const exams = useQuery({ ...cbtQueries.myExams(), select: examsAt(useServerNow(30_000)) })
  const { activeEvent } = useCbtOperationMode()
  const [chosen, choose] = useState<string>()
  const [dialog, open] = useState<ExamDialog>()
  if (!exams.data) {
    return (
      <Card>
        <Reading query={exams} name="Jadwal ujian" />
      </Card>
    )
  }

  // A second try that is over stands under its exam; one that can still be sat needs a card of its own.
  const followUps = new Set(exams.data.flatMap(({ children }) => children.map(({ id }) => id)))
  const listed = exams.data.filter((exam) => !followUps.has(exam.id) || !isExamDone(exam))
  const filters = STUDENT_EXAM_FILTERS.map((filter) => ({ ...filter, sessions: listed.filter(filter.shows) }))
  const filter = filters.find(({ id, sessions }) => (chosen ? id === chosen : sessions.length)) ?? filters.at(-1)!

  function roomOf(exam: StudentExamSession) {
    const { event_id, ruang_ujian, ruang_ujian_nama } = exam
    const planned = plannedRoomOf(exam, activeEvent, kelasId) ?? loadRoomMappingObject(tenantId, event_id)?.[kelasId]
    const name = ruang_ujian_nama || ruang_ujian || planned?.nama_ruang || planned?.slot_ruang || '-'
    return { code: ruang_ujian || planned?.slot_ruang, name: name.replace(/^ruang\s+/i, '') }
  }
  const close = () => open(undefined)
  return (
    <div className="grid grid-cols-1 gap-3">
      <FailedRead query={exams} name="Jadwal ujian terbaru" />
      <div className="grid grid-cols-1 gap-3 max-lg:px-gutter max-lg:pt-3">
        {activeEvent && <h2 className="text-lg font-semibold">{activeEvent.nama_event}</h2>}
        <div className="flex flex-wrap gap-2">
          {filters.map(({ id, label, sessions }) => (
            <Chip key={id} isOn={id === filter.id} onClick={() => choose(id)}>
              {label} <span className="text-muted">{sessions.length}</span>
            </Chip>
          ))}
        </div>
        {groupExamsByDate(filter.sessions).map((group) => (
          <ExamDateGroupCard key={group.dateKey} group={group} roomOf={(exam) => roomOf(exam).name} onOpen={open} />
        ))}
        {!filter.sessions.length && (
          <Notice
            icon={MonitorCheck}
            title="Tidak ada sesi ujian"
            text="Sesi muncul di sini setelah jadwalnya diterbitkan."
          />
        )}
      </div>
      {dialog?.kind === 'detail' && <ExamDetail exam={dialog.exam} room={roomOf(dialog.exam).name} onClose={close} />}
      <OnDemand text="Memuat denah...">
        {dialog?.kind === 'plan' && (
          <CbtDenahModal
            isReadOnly
            eventName={activeEvent?.nama_event}
            roomMappings={loadRoomMappings(tenantId, dialog.exam.event_id) ?? undefined}
            highlightRoomCode={roomOf(dialog.exam).code}
            highlightLabel={`Ruang ${roomOf(dialog.exam).name}`}
            onClose={close}
          />
        )}
      </OnDemand>
    </div>
  )
}

function ExamDetail({ exam, room, onClose }: { exam: StudentExamSession; room: string; onClose: () => void }) {
  const { label, colour } = getExamStatusBadge(exam)
  const score = shownScoreOf(exam)
  return (
    <Modal title={examTitleOf(exam)} description={exam.nama_sesi} size="md" onClose={onClose}>
      <Facts
        facts={{
          Status: <Badge variant={colour}>{label}</Badge>,
          Tanggal: formatLongDate(exam.tanggal_mulai),
          Waktu: `${getExamSessionLabel(exam)} • ${formatExamTimeRange(exam.tanggal_mulai, exam.tanggal_selesai)}`,
          Durasi: `${exam.durasi_menit} menit${exam.jumlah_soal ? ` • ${exam.jumlah_soal} soal` : ''}`,
          Ruang: room,
          ...(score !== undefined && { Nilai: score.toLocaleString('id-ID') }),
        }}
      />
      <ProctorList exam={exam} variant="detail" />
    </Modal>
  )
}
