/*
 * Walks the user through two steps in one dialog: choosing a year and a half, then reading what
 * the move will change before it is sent. The wizard holds the target, the step and the mutation,
 * and works out a proposal from the running semester and year. Choice changes the target, and
 * Consequences sends it. The smaller components below read what the move could leave behind, and
 * warn beside the list of changes without blocking the start.
 */
import { useQuery } from '@tanstack/react-query'
import { ArrowRight, Check } from 'lucide-react'
import { useState } from 'react'
import { Link } from 'react-router'

import { kalenderQueries } from '@/academic/calendar/queries'
import { useJenjang } from '@/academic/state'
import { errorText } from '@/core/request'
import { strukturKurikulumQuery } from '@/curriculum/structure/queries'
import { piketGuruQueries } from '@/student-affairs/duty-roster/queries'
import { undecidedQuery } from '@/students/placement/queries'
import { guruMapelQueries } from '@/teachers/assignments/queries'
import { Facts } from '@/ui/cards/Facts'
import { AppButton } from '@/ui/controls/AppButton'
import { SimpleFormField } from '@/ui/controls/FieldFrame'
import { Modal, ModalFooter } from '@/ui/dialog/Modal'
import { AppAlert } from '@/ui/feedback/AppAlert'
import { FailedRead } from '@/ui/feedback/FailedRead'
import { Reading } from '@/ui/feedback/Feedback'
import { SearchableSelect } from '@/ui/select/SearchableSelect'

import { semesterQueries, tahunPelajaranQueries } from './queries'
import {
  isBefore,
  isSameHalf,
  latestBefore,
  nextPeriod,
  semesterChoices,
  semesterName,
  type Semester,
  type TahunPelajaran,
} from './rules'
import { useSemesterTransition } from './writes'

type Props = { onDone: () => void; onClose: () => void }

/** A dialog of its own: ends one semester and begins another, after showing all that this changes. */
export default function SemesterTransitionWizard({ onDone, onClose }: Props) {
  // Both lists are read whole, since the running period, the proposal and the check for an
  // existing semester are all looked up in them. Neither step is shown until both are there.
  const years = useQuery(tahunPelajaranQueries.whole())
  const semesters = useQuery(semesterQueries.whole())
  const move = useSemesterTransition()
  // Stays undefined until the user chooses or goes on, so that the proposal can still follow the
  // data as it loads.
  const [target, setTarget] = useState<Target>()
  const [isChecking, check] = useState(false)

  // Undefined where no semester runs. The steps below allow for that: nothing is listed as
  // deactivated, and no target counts as earlier.
  const now = semesters.data?.find(({ is_active }) => is_active)
  const running = years.data?.find(({ is_active }) => is_active)
  // A year that was put to work by itself still has to begin its first semester.
  const isNewYear = running && running.id !== now?.tahun_pelajaran_id
  // Suppose the running semester belongs to 2024/2025 but the active year is 2025/2026: the
  // proposal is Ganjil 2025/2026. If both belong to the same year, nextPeriod decides. With
  // neither a running semester nor an active year there is no proposal, and the fields start
  // empty.
  const proposal = isNewYear ? { tahun: running.tahun, semester: 'Ganjil' } : now && nextPeriod(now)
  const { tahun, semester } = target ?? proposal ?? { tahun: '', semester: '' }
  // The target names its year by text, so the record with the id is looked up here. If it is
  // missing from the list, the wizard shows the choice even while isChecking is true.
  const year = years.data?.find((one) => one.tahun === tahun)
  return (
    <Modal title="Wizard Transisi Semester" size="xl" disableClose={move.isPending} onClose={onClose}>
      {!years.data || !semesters.data ? (
        <Reading query={years.data ? semesters : years} name="Periode" />
      ) : isChecking && year ? (
        <Consequences
          now={now}
          former={now ?? latestBefore(semesters.data, { tahun, semester })}
          year={year}
          semester={semester}
          known={semesters.data.find(
            (one) => one.tahun_pelajaran_id === year.id && isSameHalf(one.nama_semester, semester),
          )}
          move={move}
          onBack={() => check(false)}
          onDone={onDone}
        />
      ) : (
        <Choice
          now={now}
          years={years.data}
          target={{ tahun, semester }}
          onChoose={setTarget}
          onNext={() => {
            // Once it has begun, another one would be proposed.
            setTarget({ tahun, semester })
            check(true)
          }}
          onClose={onClose}
        />
      )}
    </Modal>
  )
}

/**
 * A year by its text, not its id, because the proposal may name a year that nobody has created
 * yet.
 */
type Target = { tahun: string; semester: string }

type ChoiceProps = {
  now?: Semester
  years: TahunPelajaran[]
  target: Target
  onChoose: (target: Target) => void
  onNext: () => void
  onClose: () => void
}

/**
 * Keeps no state of its own: each select passes up the whole target with one part replaced, and
 * the new target comes back through the props.
 */
function Choice({ now, years, target, onChoose, onNext, onClose }: ChoiceProps) {
  const { tahun, semester } = target
  // False for a proposed year that isn't in the list. The select then stays empty, the warning
  // names the year with a link to create it, and the next step is disabled.
  const exists = years.some((year) => year.tahun === tahun)
  // Starting the semester that already runs would change nothing, so the button is disabled for
  // it. Both the year and the half must match: Genap of the same year can still be chosen while
  // Ganjil runs.
  const isNow = !!now && now.TahunPelajaran?.tahun === tahun && isSameHalf(now.nama_semester, semester)
  return (
    <div className="grid gap-4">
      <Facts facts={{ 'Semester Berjalan': now && semesterName(now), 'Tahun Pelajaran': now?.TahunPelajaran?.tahun }} />
      <div className="grid gap-x-4 gap-y-3.5 sm:grid-cols-2">
        <SimpleFormField label="Tahun Pelajaran Berikutnya" required>
          <SearchableSelect
            value={exists ? tahun : ''}
            onValueChange={(next) => onChoose({ ...target, tahun: next })}
            placeholder="Pilih Tahun Pelajaran"
            emptyMessage="Tidak ditemukan."
            options={years.map((year) => ({ value: year.tahun, label: year.tahun }))}
          />
        </SimpleFormField>
        <SimpleFormField label="Semester Berikutnya" required>
          <SearchableSelect
            value={semester}
            onValueChange={(next) => onChoose({ ...target, semester: next })}
            placeholder="Pilih Semester"
            emptyMessage="Tidak ditemukan."
            options={semesterChoices}
          />
        </SimpleFormField>
      </div>
      {!exists && (tahun || !years.length) && (
        <AppAlert variant="warning">
          Tahun pelajaran {tahun} belum ada.{' '}
          <Link to="/academic/tahun-pelajaran" className="font-semibold underline">
            Buat tahun pelajaran
          </Link>{' '}
          lebih dahulu{years.length > 0 && ', atau pilih tahun yang sudah ada'}.
        </AppAlert>
      )}
      {isNow && <AppAlert>Semester ini sudah berjalan. Pilih semester yang lain.</AppAlert>}
      <ModalFooter className="mt-0">
        <AppButton variant="outline" onClick={onClose}>
          Batal
        </AppButton>
        <AppButton disabled={!exists || !semester || isNow} onClick={onNext}>
          Periksa Perubahan
        </AppButton>
      </ModalFooter>
    </div>
  )
}

type ConsequencesProps = {
  now?: Semester
  /** Whose students begin the next one: the running semester, or the last where none runs. */
  former?: Semester
  year: TahunPelajaran
  semester: string
  /** The semester, if the year has it already. */
  known?: Semester
  /**
   * Created in the wizard, not here, because the modal also needs its pending state to refuse
   * closing while the request is under way.
   */
  move: ReturnType<typeof useSemesterTransition>
  onBack: () => void
  onDone: () => void
}

/**
 * Tells in words what the request will change, then sends it. The check for students who were not
 * moved up appears where the target lies in another year than the former semester and isn't
 * earlier than the running one; within one year nobody has to be promoted.
 */
function Consequences({ now, former, year, semester, known, move, onBack, onDone }: ConsequencesProps) {
  const current = now && `Semester ${semesterName(now)} ${now.TahunPelajaran?.tahun ?? ''}`
  const next = `Semester ${semester} ${year.tahun}`
  // Going back to an older period is allowed, but it changes the sentence about positions, adds a
  // warning and leaves out the promotion check.
  const isEarlier = !!now && isBefore({ tahun: year.tahun, semester }, now)
  // A colleague was faster, or the answer was lost on its way.
  if (known?.is_active && !move.isPending)
    return (
      <>
        <AppAlert variant="success">{next} sudah berjalan.</AppAlert>
        <ModalFooter>
          <AppButton onClick={onDone}>Selesai</AppButton>
        </ModalFooter>
      </>
    )
  // Conditions that don't hold leave false or undefined in the list, which the filter below drops.
  // From Ganjil to a Genap not yet created, in a year that is already active, four lines remain:
  // created, deactivated, where attendance and grades go, and the move of students. The sentences
  // also serve as React keys, so they must differ from one another.
  const changes = [
    !known && `${next} dibuat.`,
    current && `${current} dinonaktifkan. Datanya tetap tersimpan.`,
    !year.is_active && `Tahun pelajaran ${year.tahun} menjadi tahun pelajaran aktif.`,
    !year.is_active &&
      (isEarlier
        ? 'Hak akses mengikuti jabatan pada tahun itu.'
        : 'Pejabat meneruskan jabatannya sampai penggantinya ditetapkan di Struktur Organisasi.'),
    `Kehadiran dan nilai selanjutnya disimpan pada ${next}.`,
    'Siswa yang naik atau tinggal kelas pindah ke kelas barunya.',
  ]
  // The request carries the year's id and the name of the half instead of a semester id, since the
  // semester may not exist yet. On failure the dialog stays on this step with the error, and the
  // button can be pressed again.
  return (
    <div className="grid gap-4">
      <h3 className="flex flex-wrap items-center gap-x-3 text-lg font-semibold">
        {current && (
          <>
            <span className="text-muted">{current}</span> <ArrowRight className="size-5 text-muted" aria-hidden />
          </>
        )}
        {next}
      </h3>
      <ul className="grid gap-2 text-base">
        {changes.filter(Boolean).map((change) => (
          <li key={String(change)} className="flex gap-2.5">
            <Check className="mt-0.5 size-4 shrink-0 text-work-mark" aria-hidden /> {change}
          </li>
        ))}
      </ul>
      {former && year.id !== former.tahun_pelajaran_id && !isEarlier && <Unmoved former={former} />}
      <LeftBehind semesterId={known?.id} />
      <EmptyYear year={year} />
      {isEarlier && (
        <AppAlert variant="warning">Semester ini lebih lama daripada semester yang sedang berjalan.</AppAlert>
      )}
      {move.error && (
        <AppAlert variant="destructive">{errorText(move.error, 'Transisi semester gagal dijalankan.')}</AppAlert>
      )}
      <ModalFooter className="mt-0">
        <AppButton variant="outline" disabled={move.isPending} onClick={onBack}>
          Kembali
        </AppButton>
        <AppButton
          isLoading={move.isPending}
          onClick={() => move.mutate({ tahun_pelajaran_id: year.id, nama_semester: semester }, { onSuccess: onDone })}
        >
          Mulai Semester {semester}
        </AppButton>
      </ModalFooter>
    </div>
  )
}

/** A year that ends without a promotion leaves everybody in the old classes. */
function Unmoved({ former }: { former: Semester }) {
  // The lowest grade level comes from the configuration of the current jenjang, and goes into the
  // query along with the former semester.
  const { tingkatMin } = useJenjang().config
  const waiting = useQuery(undecidedQuery(former, tingkatMin))
  // Undefined and 0 must be kept apart. Without a number the state of the reading is shown, so
  // that a missing answer isn't taken for "nobody is waiting"; 0 means that all are decided, and
  // nothing is shown.
  if (waiting.data === undefined) return <Reading query={waiting} name="Kenaikan kelas" />
  if (!waiting.data) return null
  return (
    <AppAlert variant="destructive">
      {waiting.data.toLocaleString('id-ID')} siswa belum dinaikkan, tinggal kelas, atau lulus. Jika semester ini dimulai
      sekarang, mereka tetap di kelas lama.{' '}
      {former.is_active
        ? 'Jalankan'
        : `Aktifkan kembali Semester ${semesterName(former)} ${former.TahunPelajaran?.tahun ?? ''}, lalu jalankan`}{' '}
      <Link to="/academic/transition" className="font-semibold underline">
        Kenaikan & Kelulusan
      </Link>{' '}
      lebih dahulu.
    </AppAlert>
  )
}

/** What belongs to a school year, and is not there yet. */
function EmptyYear({ year }: { year: TahunPelajaran }) {
  // Both reads depend on the year alone, so the result is the same for either of its halves.
  const events = useQuery(kalenderQueries.events(year.id))
  const structure = useQuery(strukturKurikulumQuery({ tahun_pelajaran_id: year.id }))
  const places = [
    [structure, 'Struktur Kurikulum', '/kurikulum/struktur'],
    [events, 'Kalender Akademik', '/kurikulum/kalender'],
  ] as const
  // An empty list gives a warning with a link, a filled one gives nothing, and no data at all goes
  // to FailedRead. Testing the length for exactly 0 keeps a list that hasn't been read from being
  // reported as empty.
  return places.map(([query, name, path]) =>
    query.data?.length === 0 ? (
      <AppAlert key={path} variant="warning">
        {name} {year.tahun} masih kosong. Isi di{' '}
        <Link to={path} className="font-semibold underline">
          {name}
        </Link>
        .
      </AppAlert>
    ) : (
      !query.data && <FailedRead key={path} query={query} name={`${name} ${year.tahun}`} />
    ),
  )
}

/** Who teaches what, and when, and who keeps the duty desk belongs to one semester. */
function LeftBehind({ semesterId }: { semesterId?: string }) {
  // Without an id the semester isn't created yet. Both queries then stay disabled and without
  // data, so both warnings appear, which is right for a semester that can't hold anything yet.
  const of = { semester_id: semesterId }
  const assignments = useQuery({ ...guruMapelQueries.list(of), enabled: !!semesterId })
  const roster = useQuery({ ...piketGuruQueries.list(of), enabled: !!semesterId })
  // The test for the id comes first, because disabled queries have no data either and would
  // otherwise count as unread. For an existing semester, the first list without data is reported
  // instead of the warnings.
  const unread = semesterId && [assignments, roster].find(({ data }) => !data)
  if (unread) return <FailedRead query={unread} name="Penugasan dan jadwal piket semester itu" />
  const link = 'font-semibold underline'
  return (
    <>
      {!assignments.data?.length && (
        <AppAlert variant="warning">
          Penugasan guru dan jadwal pelajaran tidak ikut pindah. Ekspor daftar di{' '}
          <Link to="/kurikulum/guru-mapel" className={link}>
            Penugasan Guru
          </Link>{' '}
          sekarang, lalu impor kembali setelah semester dimulai. Jadwalnya diimpor atau disusun ulang di{' '}
          <Link to="/kurikulum/jadwal" className={link}>
            Jadwal Pelajaran
          </Link>
          .
        </AppAlert>
      )}
      {!roster.data?.length && (
        <AppAlert variant="warning">
          Jadwal piket guru mulai kosong. Isi kembali di{' '}
          <Link to="/kurikulum/jadwal-piket" className={link}>
            Jadwal Piket
          </Link>{' '}
          setelah semester dimulai.
        </AppAlert>
      )}
    </>
  )
}
