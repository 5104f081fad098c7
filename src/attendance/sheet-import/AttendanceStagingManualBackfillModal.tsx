/*
 * Walks the user through three steps: plan dates and classes, compare them with what is recorded,
 * then mark the exceptions and send. The sessions are derived from the plan, and the marks are
 * held here so that they outlive moving between steps. A check result counts only for the exact
 * plan it was asked for, so a change of plan hides the later steps' content until a new check
 * succeeds. Each successful check merges the recorded exceptions into the marks.
 */
import { useMutation, useQuery } from '@tanstack/react-query'
import clsx from 'clsx'
import { useMemo, useState } from 'react'
import toast from 'react-hot-toast'

import { logger } from '@/core/logger'
import { AppButton } from '@/ui/controls/AppButton'
import { Modal, ModalFooter } from '@/ui/dialog/Modal'
import { useDiscardGuard } from '@/ui/dialog/useDiscardGuard'
import { Reading } from '@/ui/feedback/Feedback'

import { attendanceStagingApi } from './api'
import { BackfillMarks } from './BackfillMarks'
import { BackfillPlan, type Plan } from './BackfillPlan'
import { stagingQueries } from './queries'
import {
  exceptionsOf,
  planSessions,
  entryClassesOf,
  withRecorded,
  type AgendaMode,
  type MarksById,
  type StagingClassOption,
} from './rules'
import { useManualBackfill } from './writes'

type Props = {
  onClose: () => void
  classOptions?: StagingClassOption[]
  onSuccess?: () => void
  defaultAgendaMode?: AgendaMode
}

/**
 * The position matters: step numbers start at 1, so the entry at index 0 is step 1.
 */
const steps = ['Rencana', 'Periksa Data', 'Matriks']
const NO_CLASS = 'Mohon pilih minimal 1 rombel kelas sasaran.'

/** Composes the attendance of activities that were held but never recorded. */
export default function AttendanceStagingManualBackfillModal({
  onClose,
  classOptions = [],
  onSuccess,
  defaultAgendaMode = 'AUTO_SIKLUS',
}: Props) {
  // Classes are fetched only when the caller passed none. An empty classOptions counts as none.
  const own = useQuery({ ...stagingQueries.classes(), enabled: !classOptions.length })
  const classes = classOptions.length ? classOptions : (own.data ?? [])
  const [step, setStep] = useState(1)
  // kelasIds is left unset on purpose: while it is unset, the choice follows
  // entryClassesOf(classes) and so adapts when the classes load later.
  const [plan, setPlan] = useState<Plan>({ title: '', mode: defaultAgendaMode, isDirect: true, dates: [] })
  const [marks, setMarks] = useState<MarksById>({})
  const { dates, mode, kelasIds: kelas_ids = entryClassesOf(classes) } = plan
  // Memoized because the matrix rows and heading are memoized on the sessions array; a new array
  // on each render would redraw the whole table.
  const sessions = useMemo(() => planSessions(dates, mode), [dates, mode])
  const send = useManualBackfill()
  // Picking a date is what makes the plan count as unsaved work; a title or a class choice alone
  // does not.
  const guard = useDiscardGuard(dates.length > 0, send.isPending)
  const check = useMutation({
    mutationFn: attendanceStagingApi.getExistingMatrix,
    onError: (error) => logger.error('Failed to fetch existing attendance matrix from DB:', error),
  })

  // Everybody counts as present: without a check of this very plan, recorded absences would be overwritten unseen.
  const asked = { dates, kelas_ids, sessions }
  // Compares the plan as text, so order counts too: the same two dates in another order need a new
  // check. While a check runs its data is undefined, which makes existing undefined as well.
  const existing = JSON.stringify(check.variables) === JSON.stringify(asked) ? check.data : undefined
  // The rejection is swallowed here because the error is already logged by onError and shown from
  // check.error. The functional setMarks merges into the marks as they are when the answer
  // arrives, not as they were when the check began.
  const runCheck = () =>
    check
      .mutateAsync(asked, { onSuccess: ({ exceptions }) => setMarks((before) => withRecorded(before, exceptions)) })
      .catch(() => undefined)
  const isPlanned = dates.length > 0 && kelas_ids.length > 0
  // An id that is not among the loaded classes yields [] and drops out, so chosen can be shorter
  // than kelas_ids.
  const chosen = kelas_ids.flatMap((id) => classes.find((one) => one.id === id) ?? [])

  // Used by the step buttons, which may jump ahead. It starts a check only if none fits the
  // present plan, so moving between steps 2 and 3 does not ask again.
  function go(next: number) {
    setStep(next)
    if (next > 1 && !existing) void runCheck()
  }
  // Unlike go, this runs the check even when a fitting result exists, so pressing the button again
  // rereads the recorded data. A missing date is reported before a missing class.
  function startCheck() {
    if (!isPlanned)
      return void toast.error(dates.length ? NO_CLASS : 'Mohon tentukan minimal 1 tanggal pelaksanaan presensi.')
    setStep(2)
    void runCheck()
  }
  // Puts the wizard back to step 1 but keeps title, dates and marks. kelasIds returns to the
  // default if entryClassesOf finds classes; otherwise the user's own choice stays, as unsetting
  // it would leave no class selected.
  function close() {
    check.reset()
    setStep(1)
    setPlan({ ...plan, kelasIds: entryClassesOf(classes).length ? undefined : plan.kelasIds })
    onClose()
  }
  // The marks are cleared only once the server has accepted them. After a failed send they stay,
  // and the user can submit again.
  function sent() {
    setMarks({})
    onSuccess?.()
    close()
  }
  // The marks are reduced to exceptions against the present sessions at the moment of sending. A
  // title of blanks only is sent as undefined.
  function submit() {
    if (!isPlanned) return void toast.error(dates.length ? NO_CLASS : 'Mohon tentukan minimal 1 tanggal presensi.')
    const body = {
      file_title: plan.title.trim() || undefined,
      dates,
      kelas_ids,
      jenis_kegiatan_mode: mode,
      direct_sync: plan.isDirect,
    }
    send.mutate(
      { ...body, exceptions: exceptionsOf(marks, sessions) },
      { onSuccess: sent, onError: (error) => logger.error('Failed to create manual backfill:', error) },
    )
  }

  // Past step 1, the content and the button that leads on both wait for existing, so marks cannot
  // be sent for a plan whose recorded data has not been read. The back button moves one step at a
  // time and asks the guard only on step 1, where it closes the dialog.
  return (
    <Modal
      onClose={() => guard(close)}
      disableClose={send.isPending}
      title="Backfill Presensi Manual"
      size={step === 3 ? 'full' : '4xl'}
    >
      <nav aria-label="Langkah" className="mb-4 flex gap-1 *:grow">
        {steps.map((name, i) => (
          <AppButton
            key={name}
            size="xs"
            variant={i + 1 === step ? 'ecosystemSubtle' : 'ghost'}
            className={clsx(i + 1 > step && 'opacity-70')}
            aria-current={i + 1 === step && 'step'}
            disabled={i > 0 && !isPlanned}
            onClick={() => go(i + 1)}
          >{`${i + 1 < step ? '✓' : `${i + 1}.`} ${name}`}</AppButton>
        ))}
      </nav>
      {step === 1 && (
        <BackfillPlan
          plan={plan}
          kelasIds={kelas_ids}
          classes={classes}
          onChange={(change) => setPlan({ ...plan, ...change })}
        />
      )}
      {step > 1 && !existing && (
        <Reading
          name="Data tercatat"
          query={{ isError: check.isError, error: check.error, isFetching: false, refetch: runCheck as never }}
        />
      )}
      {step === 2 && existing && (
        <>
          <p className="mb-2">{`Sudah tercatat ${existing.totalExistingSessions} sesi dengan ${existing.totalExistingRecords} catatan. Ketidakhadiran yang tercatat dibawa ke matriks sebagai pengecualian.`}</p>
          <ul className="grid gap-x-6 sm:grid-cols-2">
            {chosen.map(({ id, nama_kelas }) => (
              <li key={id} className="flex justify-between border-b py-1.5">
                <b className="font-medium">{nama_kelas}</b>
                {`${existing.existingSessionKeysByKelas[id]?.length ?? 0} dari ${sessions.length} sesi tercatat`}
              </li>
            ))}
          </ul>
        </>
      )}
      {step === 3 && existing && (
        <BackfillMarks
          classes={chosen}
          {...{ sessions, marks, setMarks }}
          recordedKeys={existing.existingSessionKeysByKelas}
        />
      )}
      <ModalFooter>
        <AppButton
          variant="outline"
          disabled={send.isPending}
          onClick={() => (step > 1 ? setStep(step - 1) : guard(close))}
        >
          {step > 1 ? 'Kembali' : 'Batal'}
        </AppButton>
        {step === 1 && <AppButton onClick={startCheck}>Periksa Data Tercatat</AppButton>}
        {step === 2 && (
          <AppButton disabled={!existing} onClick={() => go(3)}>
            Lanjut ke Matriks
          </AppButton>
        )}
        {step === 3 && (
          <AppButton disabled={!existing} isLoading={send.isPending} onClick={submit}>
            Kirim Backfill
          </AppButton>
        )}
      </ModalFooter>
    </Modal>
  )
}
