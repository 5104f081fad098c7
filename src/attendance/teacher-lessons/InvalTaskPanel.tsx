/*
 * Shows a substitute teacher the approved assignments that are not over yet. The panel queries
 * leave requests by the substitute's id, narrows them to the current ones and draws one article
 * for each, with its dates, hours, reason, instructions and worksheet link. Loading, failure, an
 * empty list and a filled one each have their own display.
 */
import { CalendarCheck, Download } from 'lucide-react'

import { formatTanggal, formatPukul } from '@/core/dates'
import { isSafeLink } from '@/core/links'
import { useLiveQuery } from '@/core/live'
import { useFileUrl } from '@/core/storedFiles'
import { getTimezoneLabel } from '@/core/time'
import { useToday } from '@/core/useToday'
import { guruIzinQueries } from '@/student-affairs/teacher-leave/queries'
import type { TeacherLeaveRequest } from '@/student-affairs/teacher-leave/rules'
import { Badge } from '@/ui/feedback/Badge'
import { Notice, Reading, Spinner } from '@/ui/feedback/Feedback'
import { Card } from '@/ui/frame/Page'

/** The classes that the duty desk has asked this teacher to look after. */
export function InvalTaskPanel({ guruId }: { guruId: string }) {
  const today = useToday()
  // The request asks for approved leave of this substitute, 50 entries at most, and the filter
  // then works on what came back. It compares text, so it relies on year-first dates on both
  // sides. An assignment ending today is kept; one that ended yesterday goes.
  const tasks = useLiveQuery({
    ...guruIzinQueries.list({ guru_inval_id: guruId, status: 'DISETUJUI', limit: 50 }),
    // What is over stays approved.
    select: (all) => all.filter(({ tanggal_selesai }) => tanggal_selesai >= today),
  })
  // The count waits for data, so it does not flash a zero while loading. The error display is tied
  // to a failed first load; once there is data, a failed refresh leaves the list in place. The
  // empty notice needs an actual empty list, as undefined does not equal 0.
  return (
    <Card>
      <header className="flex flex-wrap items-center gap-2 border-b px-gutter py-3 lg:px-4">
        <div className="grow">
          <h2 className="text-lg font-semibold">Penugasan Guru Inval / Pengganti KBM</h2>
          <p className="text-sm text-muted">Daftar kelas yang didelegasikan oleh Guru Piket untuk Anda dampingi</p>
        </div>
        {tasks.data && <Badge>{tasks.data.length} Penugasan Aktif</Badge>}
      </header>
      {tasks.isLoading && <Spinner text="Memuat daftar tugas inval..." />}
      {tasks.isLoadingError && <Reading query={tasks} name="Tugas inval" />}
      {tasks.data?.length === 0 && (
        <Notice
          icon={CalendarCheck}
          title="Tidak Ada Tugas Inval"
          text="Anda tidak sedang ditugaskan menggantikan kelas kosong saat ini."
        />
      )}
      <div className="divide-y">
        {tasks.data?.map((task) => (
          <Task key={task.id} task={task} />
        ))}
      </div>
    </Card>
  )
}

/**
 * Short weekday and day number, used for both ends of a range.
 */
const dayText = (day: string) => formatTanggal(day, { weekday: 'short', day: 'numeric' })

/**
 * Clock hours need the part-day type and both times, because they are printed as a range. If one
 * is missing the text falls through to the last line, where whatever is not MULTI_HARI reads as a
 * full day.
 */
function hoursText({ tipe_durasi, jam_mulai, jam_selesai }: TeacherLeaveRequest) {
  if (tipe_durasi === 'SEBAGIAN_SESI' && jam_mulai && jam_selesai)
    return `${formatPukul(jam_mulai, jam_selesai)} ${getTimezoneLabel()}`
  return tipe_durasi === 'MULTI_HARI' ? 'Multi Hari' : '1 Hari Penuh'
}

function Task({ task }: { task: TeacherLeaveRequest }) {
  // When both dates are equal a single day is printed, otherwise "first s/d last".
  const { tanggal_mulai: first, tanggal_selesai: last } = task
  // Without per-class tasks this is an empty list, which hides the whole section. Each key is
  // printed as the class and each value as its work, turned into text by String.
  const byClass = Object.entries(task.tugas_per_kelas ?? {})
  // Hooks may not be called conditionally, so a link that fails the check is passed as undefined
  // instead of skipping the call. The download link appears once the hook has given a url.
  const file = useFileUrl(isSafeLink(task.file_tugas_url) ? task.file_tugas_url : undefined)
  return (
    <article className="grid gap-3 px-gutter py-4 wrap-anywhere lg:px-4">
      <p className="flex flex-wrap items-center gap-2">
        <Badge variant="purple">TUGAS INVAL</Badge>
        <b className="font-semibold">{first === last ? dayText(first) : `${dayText(first)} s/d ${dayText(last)}`}</b>
        <span className="text-muted">{hoursText(task)}</span>
        <Badge variant="success">DISETUJUI PIKET</Badge>
      </p>
      <div>
        <p className="text-sm text-muted">Guru Pengampu Utama</p>
        <p className="font-medium">{task.Guru?.nama_guru || 'Guru Pengampu'}</p>
        <p className="text-sm text-muted">
          Alasan: {task.tipe_izin} ({task.alasan})
        </p>
      </div>
      <div>
        <p className="text-sm text-muted">Instruksi Tugas Titipan:</p>
        <p className="whitespace-pre-line">
          {task.instruksi_tugas || 'Siswa ditugaskan belajar mandiri sesuai materi bab berjalan.'}
        </p>
      </div>
      {byClass.length > 0 && (
        <div>
          <p className="text-sm text-muted">Rincian Per Kelas:</p>
          {byClass.map(([kelas, work]) => (
            <p key={kelas}>
              Kelas {kelas}: {String(work)}
            </p>
          ))}
        </div>
      )}
      {file.url && (
        <a
          href={file.url}
          target="_blank"
          rel="noreferrer"
          className="flex items-center gap-2 font-medium text-work-ink"
        >
          <Download className="size-4 shrink-0" aria-hidden /> Unduh Lembar Kerja / Modul yang Dititipkan
        </a>
      )}
    </article>
  )
}
