/*
 * Shows the exam sessions as cards with their participants and offers adding, editing, deleting,
 * an even split of the students and a printed schedule. Deleting, splitting and printing read the
 * data anew first, because colleagues may have changed the plotting since the page was opened.
 * Deleting and splitting then go through one shared mutation, each as a function applied to the
 * current list. Minutes and grading are passed on to the caller with the session concerned.
 */
import { CalendarDays, Pencil, Printer, Shuffle, Trash2 } from 'lucide-react'
import { lazy, useState, type ReactNode } from 'react'
import toast from 'react-hot-toast'

import { readAnew } from '@/core/cache'
import { formatTanggalIndonesia, formatPukul } from '@/core/dates'
import { isSame } from '@/core/edits'
import { openFile } from '@/core/files'
import { errorText, Failure } from '@/core/request'
import { getTimezoneLabel } from '@/core/time'
import { AppButton, IconButton } from '@/ui/controls/AppButton'
import { AddButton } from '@/ui/data/AddButton'
import { ListTools } from '@/ui/data/ListTools'
import { NoRows } from '@/ui/data/NoRows'
import { useConfirm } from '@/ui/dialog/Confirm'
import { useRowAction } from '@/ui/dialog/useRowAction'
import { Badge } from '@/ui/feedback/Badge'
import { OnDemand } from '@/ui/form/OnDemand'
import { Card } from '@/ui/frame/Page'

import { ukkQueries } from './queries'
import {
  minutesOf,
  splitEvenly,
  studentsOf,
  withParticipants,
  type Exam,
  type Participant,
  type PlottedSession,
  type UkkMinutes,
  type UkkSession,
} from './rules'
import { useChangeSessions } from './writes'

const UkkSessionForm = lazy(() => import('./UkkSessionForm'))

/**
 * The three lists belong to one reading: `readAgain` returns them together, so that sessions are
 * not matched with students from another moment.
 */
type Plotting = {
  sessions: UkkSession[]
  /**
   * Those the split hands out and the form offers for ticking.
   */
  students: Participant[]
  /** Also those who have left: their sessions still name them. */
  everyone: Participant[]
}

type Props = Plotting & {
  exam: Exam
  readOnly: boolean
  /**
   * May reject. `split` and `print` each turn that into a message of their own.
   */
  readAgain: () => Promise<Plotting>
  /**
   * Says whether `students` covers the whole major. It decides if the split may empty the sessions
   * first, because with a partial list that would also drop students who are merely not in it.
   */
  isWholeMajor: boolean
  minutes: UkkMinutes[]
  onOpenMinutes: (session: UkkSession) => void
  onGrade: (session: UkkSession) => void
}

export function UkkSessionsPanel({
  exam,
  readOnly,
  sessions,
  students,
  everyone,
  isWholeMajor,
  minutes,
  readAgain,
  onOpenMinutes,
  onGrade,
}: Props) {
  const confirm = useConfirm()
  // Deleting and splitting share this mutation, so the split button also shows as loading while a
  // deletion is under way.
  const change = useChangeSessions(exam)
  const [isReading, setReading] = useState(false)
  // Three states: undefined is closed, `{}` is a new session, and `{ session }` edits that one.
  // The object is spread into the form's props as it is.
  const [editing, edit] = useState<{ session?: UkkSession }>()
  // Matched against `everyone` and not `students`, so that participants who have left still appear
  // by name on the cards.
  const plotted = sessions.map((session) => withParticipants(session, everyone))
  // The session is filtered out by id from the list as it is when the change runs, so sessions
  // added by others in the meantime are kept.
  const remove = useRowAction<UkkSession>(
    { mutateAsync: (gone) => change.mutateAsync((now) => now.filter(({ id }) => id !== gone.id)) },
    async (session) => {
      // The question should name what is really lost: if the card shows 10 students and a
      // colleague has since plotted 2 more, it speaks of 12. The session from the card is used
      // when the new reading does not contain it.
      const now = (await readAnew(ukkQueries.sessions(exam)))?.find(({ id }) => id === session.id) ?? session
      return {
        title: 'Hapus Sesi?',
        description: `${now.nama_sesi} dihapus beserta ploting ${studentsOf(now).length} siswa. Nilai dan berita acaranya tetap tersimpan.`,
        confirmText: 'Hapus',
        style: 'danger',
      }
    },
  )

  // Reads, checks, asks, and only then writes. The numbers in the question come from the new
  // reading and not from the screen, and the loading flag is lowered whether the reading succeeds
  // or fails.
  async function split() {
    setReading(true)
    const latest = await readAgain()
      .catch((error: unknown) => void toast.error(errorText(error, 'Data terbaru tidak dapat dibaca. Coba lagi.')))
      .finally(() => setReading(false))
    // A failed reading arrives here as undefined, and its message has already been shown, so there
    // is nothing more to say.
    if (!latest) return
    if (!latest.sessions.length) return void toast.error('Buat minimal 1 sesi terlebih dahulu!')
    if (!latest.students.length) return void toast.error('Tidak ada siswa tingkat akhir untuk diplotkan!')
    const question = `Bagi rata ${latest.students.length} siswa secara otomatis ke dalam ${latest.sessions.length} sesi ujian aktif?`
    // `sessions` is still the list from the render in which the button was pressed, that is, what
    // the user was looking at. Only the student ids are compared, session by session, so a changed
    // room or time does not bring up the extra warning.
    const isSeen = isSame(latest.sessions.map(studentsOf), sessions.map(studentsOf))
    const isAgreed = await confirm({
      title: 'Bagi Rata Siswa Otomatis?',
      description: isSeen ? question : `${question} Ploting yang baru saja diubah orang lain ikut diganti.`,
      confirmText: 'Ya, Bagi Rata',
      cancelText: 'Batal',
      style: 'primary',
    })
    // The change works on `now`, which may be newer than `latest`, while the students handed out
    // are those counted in the question. For a whole major the sessions are emptied first, so the
    // division starts from nothing; otherwise they go into the split with their present plotting.
    if (isAgreed)
      change.mutate((now) =>
        splitEvenly(
          // Who is not among them any more has left.
          isWholeMajor ? now.map((session) => ({ ...session, siswa_ids: [] })) : now,
          latest.students.map(({ id }) => id),
        ),
      )
  }

  // The PDF code is loaded on demand, side by side with the new reading. An empty list is thrown
  // as a `Failure`, so it ends in the same error message path as a failed reading or a failed
  // import.
  function print() {
    const file = Promise.all([import('./schedulePdf'), readAgain()]).then(([{ scheduleOf }, latest]) => {
      if (!latest.sessions.length) throw new Failure('Belum ada sesi UKK untuk dicetak!')
      return scheduleOf(
        exam,
        latest.sessions.map((session) => withParticipants(session, latest.everyone)),
      )
    })
    // The promise is handed over unfinished, within the click itself, instead of being awaited
    // first.
    openFile(file, 'Jadwal_UKK.pdf').catch((error: unknown) =>
      toast.error(errorText(error, 'Gagal membuat dokumen PDF Jadwal UKK')),
    )
  }

  return (
    <>
      <div className="flex flex-wrap justify-end gap-2 max-lg:px-gutter">
        <ListTools
          tools={[
            { label: 'Cetak Jadwal', icon: Printer, onClick: print },
            !readOnly && {
              label: 'Bagi Rata',
              icon: Shuffle,
              isLoading: isReading || change.isPending,
              onClick: () => void split(),
            },
          ]}
        />
        {!readOnly && <AddButton name="Sesi" onClick={() => edit({})} />}
      </div>
      {!sessions.length && (
        <Card>
          <NoRows name="sesi" icon={CalendarDays} />
        </Card>
      )}
      <div className="grid grid-cols-1 gap-2 lg:gap-4 xl:grid-cols-2">
        {plotted.map((session, place) => {
          // Undefined while no minutes exist for the session. A reader who may not edit then gets
          // no minutes button at all, whereas an editor gets one that offers to create them.
          const record = minutesOf(session, minutes)
          return (
            <SessionCard
              key={session.id}
              {...{ session, place, record }}
              tools={
                !readOnly && (
                  <>
                    <IconButton
                      label={`Edit ${session.nama_sesi}`}
                      title="Edit Sesi & Ploting"
                      icon={Pencil}
                      onClick={() => edit({ session })}
                    />
                    <IconButton
                      label={`Hapus ${session.nama_sesi}`}
                      title="Hapus Sesi"
                      icon={Trash2}
                      onClick={() => remove.run(session)}
                    />
                  </>
                )
              }
            >
              {!readOnly && (
                <AppButton size="sm" variant="outline" onClick={() => edit({ session })}>
                  Kelola Ploting
                </AppButton>
              )}
              {(record || !readOnly) && (
                <AppButton size="sm" variant="outline" onClick={() => onOpenMinutes(session)}>
                  {record ? 'Buka Berita Acara' : 'Buat Berita Acara'}
                </AppButton>
              )}
              <AppButton
                size="sm"
                variant="outline"
                title="Buka penilaian khusus peserta di sesi ini"
                onClick={() => onGrade(session)}
              >
                Penilaian Sesi
              </AppButton>
            </SessionCard>
          )
        })}
      </div>
      <OnDemand>
        {editing && <UkkSessionForm {...{ exam, students, ...editing }} onClose={() => edit(undefined)} />}
      </OnDemand>
    </>
  )
}

/**
 * `tools` go beside the heading and `children` into the footer; `place` counts from 0.
 */
type CardProps = { session: PlottedSession; place: number; record?: UkkMinutes; tools: ReactNode; children: ReactNode }

/**
 * Display only: whatever can be pressed is passed in by the panel. Two counts can differ here,
 * since the participant list shows the present plotting and the report line shows the numbers kept
 * in the minutes. With minutes saying 28 of 30 and one student plotted later, the card reads "31
 * Siswa" above and "Selesai (28/30 Siswa)" below.
 */
const SessionCard = ({ session, place, record, tools, children }: CardProps) => (
  <article aria-label={session.nama_sesi} className="flex card flex-col gap-3 p-4">
    <header className="flex items-start gap-1">
      <div className="min-w-0 grow">
        <h3 className="flex flex-wrap items-center gap-x-2 font-semibold">
          {place + 1}. {session.nama_sesi}
          <Badge variant={record ? 'success' : 'warning'}>
            {record ? `BA: ${record.jumlah_hadir} Hadir` : 'BA Belum Dibuat'}
          </Badge>
        </h3>
        <p className="text-sm text-muted">
          {formatTanggalIndonesia(session.tanggal)} • {formatPukul(session.jam_mulai, session.jam_selesai)}{' '}
          {getTimezoneLabel()}
          {session.ruang && ` • ${session.ruang}`}
        </p>
      </div>
      {tools}
    </header>
    <div className="text-sm">
      <p>
        <span className="text-muted">Penguji Internal:</span> {session.asesor_internal || '-'}
      </p>
      <p>
        <span className="text-muted">Penguji Eksternal (DU/DI):</span> {session.asesor_eksternal || '-'}
        {session.mitra_nama && ` (${session.mitra_nama})`}
      </p>
    </div>
    <div className="grow text-sm">
      <h4 className="flex justify-between border-b pb-1 font-medium">
        Daftar Peserta Ujian <span className="text-muted">{session.siswa_list.length} Siswa</span>
      </h4>
      {!session.siswa_list.length && <p className="py-2 text-muted">Belum ada siswa yang diplotkan pada sesi ini.</p>}
      <ol className="max-h-48 divide-y overflow-y-auto">
        {session.siswa_list.map(({ id, nama_siswa, nis, kelas }, index) => (
          <li key={id} className="flex flex-wrap justify-between gap-x-2 py-1 pr-1">
            {index + 1}. {nama_siswa}
            <span className="text-muted">
              {nis || '-'} • {kelas || '-'}
            </span>
          </li>
        ))}
      </ol>
    </div>
    <p className="text-sm">
      <span className="text-muted">Laporan Berita Acara:</span>{' '}
      {record ? `Selesai (${record.jumlah_hadir}/${record.jumlah_peserta} Siswa)` : 'Belum Dibuat'}
    </p>
    <footer className="flex flex-wrap gap-2">{children}</footer>
  </article>
)
