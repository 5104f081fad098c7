/*
 * Resets the passwords of many students in one request. The choices in state are turned into a
 * request on each render; the request decides how many students are counted, and the count feeds
 * both the warning and the check before the run. While the server works, a timed progress display
 * stands in for real news, and the result then takes its place. The dialog cannot be closed or its
 * choices changed during a run.
 */
import { useQuery } from '@tanstack/react-query'
import { useEffect, useState } from 'react'
import toast from 'react-hot-toast'

import { romanGrade } from '@/academic/rules'
import { useJenjang } from '@/academic/state'
import { errorText, isRefusal } from '@/core/request'
import { JurusanSelect, KelasSelect } from '@/pickers/selects'
import { siswaListQuery } from '@/students/identity/queries'
import { isAttending, STUDENT_STATUS_OPTIONS, type AccountRequest, type Siswa } from '@/students/rules'
import { Facts } from '@/ui/cards/Facts'
import { AppButton } from '@/ui/controls/AppButton'
import { FieldFrame } from '@/ui/controls/FieldFrame'
import { PasswordInput } from '@/ui/controls/PasswordInput'
import { Select } from '@/ui/controls/Select'
import { Modal, ModalFooter } from '@/ui/dialog/Modal'
import { AppAlert } from '@/ui/feedback/AppAlert'
import { Progress } from '@/ui/feedback/Progress'

import { accountProblem, accountRequest, type AccountChoices } from './rules'
import { useGenerateAccounts } from './writes'

/** A senior school is offered the fourth year, too: single programmes may have one. */
const gradesOf = (own: number[]) =>
  (own.includes(10) ? [10, 11, 12, 13] : own).map((grade) => ({
    value: String(grade),
    label: `Tingkat ${romanGrade(grade)} (Kelas ${grade}${grade === 13 ? ' - 4 Tahun' : ''})`,
  }))

const modes = [
  { value: 'NISN', label: 'NISN masing-masing' },
  { value: 'CUSTOM', label: 'Satu kata sandi untuk semua' },
] as const

/**
 * The number counts every ticked student, whatever the status; the warning further down counts
 * only those who match the chosen one.
 */
const scopes = (ticked: number) =>
  [
    { value: 'SELECTED', label: `Siswa yang dipilih (${ticked})` },
    { value: 'KELAS', label: 'Satu kelas' },
    { value: 'JURUSAN', label: 'Satu jurusan' },
    { value: 'TINGKAT', label: 'Satu tingkat' },
    { value: 'ALL', label: 'Semua siswa' },
  ] as const

/** Whoever waits for the new year is at school all the same. */
const standingOf = (siswa: Siswa) => (isAttending(siswa) ? 'AKTIF' : siswa.status)

/**
 * Whole records rather than ids, because the standing of each is needed to count and filter them.
 */
type Props = { selected: Siswa[]; kelasId: string; onClose: () => void }

/** Gives many students a new password, and an account to those who have none. */
export default function BulkPasswordSiswaModal({ selected, kelasId, onClose }: Props) {
  // Starting values, read once. With ticked students of whom none stands as AKTIF, the status of
  // the first is preset; with a mixed selection or none it is AKTIF.
  const [choices, setChoices] = useState<AccountChoices>({
    mode: 'NISN',
    customPassword: '',
    // Never the whole school by a slip.
    targetScope: selected.length ? 'SELECTED' : 'KELAS',
    // Newcomers get theirs before their first day.
    status: selected[0] && !selected.some((siswa) => standingOf(siswa) === 'AKTIF') ? selected[0].status : 'AKTIF',
    tingkat: '',
    jurusan_id: '',
    kelas_id: kelasId,
  })
  // Builds on the choices of the current render, so two calls in one event would lose the first.
  // Change several fields in a single call.
  const choose = (change: Partial<AccountChoices>) => setChoices({ ...choices, ...change })
  const { mode, targetScope } = choices
  const { tingkatList, hasMajors } = useJenjang()
  // Grades 7, 8 and 9 stay three options, while 10, 11 and 12 become four with 13 added.
  const grades = gradesOf(tingkatList)
  const request = accountRequest(
    choices,
    selected.map(({ id }) => id),
  )
  // Undefined means not known yet, which is different from 0: the warning stays away for the one
  // and appears for the other.
  const count = useTargetCount(request, selected)
  const generate = useGenerateAccounts()
  const { data: result, error, isPending } = generate
  // A refusal is an answer, so the bar below is shown full for it as for a result. After a failure
  // of another kind no bar remains, only the toast.
  const isRefused = isRefusal(error)

  function run() {
    // The count goes into the check, so this judges the same number that the warning shows.
    const problem = accountProblem(request, count)
    if (problem) return void toast.error(problem)
    // The same filter as in useTargetCount, so the students handed over are those that were
    // counted. The two must change together.
    const targets = { request, selected: selected.filter((siswa) => standingOf(siswa) === request.status) }
    generate.mutate(targets, {
      onSuccess: ({ message }) =>
        toast.success(message || 'Password massal siswa berhasil diproses!', { duration: 5000 }),
      onError: (reason) =>
        toast.error(errorText(reason, isRefusal(reason) ? 'Gagal mereset password.' : 'Terjadi kesalahan sistem.')),
    })
  }
  return (
    <Modal title="Akun & Password Massal" size="xl" disableClose={isPending} onClose={onClose}>
      <fieldset disabled={isPending} className="grid min-w-0 gap-x-4 gap-y-3.5 sm:grid-cols-2">
        <FieldFrame label="Untuk Siapa">
          <Select
            options={scopes(selected.length).filter(({ value }) => hasMajors || value !== 'JURUSAN')}
            value={targetScope}
            onChange={(scope) => choose({ targetScope: scope })}
          />
        </FieldFrame>
        <FieldFrame label="Dengan Status">
          <Select options={STUDENT_STATUS_OPTIONS} value={choices.status} onChange={(status) => choose({ status })} />
        </FieldFrame>
        {targetScope === 'TINGKAT' && (
          <FieldFrame label="Tingkat" className="col-span-full">
            <Select
              options={grades}
              placeholder="Pilih tingkat"
              value={choices.tingkat}
              onChange={(tingkat) => choose({ tingkat })}
            />
          </FieldFrame>
        )}
        {targetScope === 'JURUSAN' && (
          <FieldFrame label="Jurusan" className="col-span-full">
            <JurusanSelect value={choices.jurusan_id} onValueChange={(jurusan_id) => choose({ jurusan_id })} />
          </FieldFrame>
        )}
        {targetScope === 'KELAS' && (
          <FieldFrame label="Kelas" className="col-span-full">
            <KelasSelect value={choices.kelas_id} onValueChange={(kelas_id) => choose({ kelas_id })} />
          </FieldFrame>
        )}
        <FieldFrame
          label="Kata Sandi Baru"
          className="col-span-full"
          hint={mode === 'NISN' && 'Siswa tanpa NISN, atau dengan NISN sementara atau ganda, dilewati.'}
        >
          <Select options={modes} value={mode} onChange={(next) => choose({ mode: next })} />
        </FieldFrame>
        {mode === 'CUSTOM' && (
          <div className="col-span-full">
            <PasswordInput
              label="Kata Sandi"
              hint="Minimal 6 karakter."
              autoComplete="new-password"
              value={choices.customPassword}
              onChange={({ target }) => choose({ customPassword: target.value })}
            />
          </div>
        )}
      </fieldset>
      <div className="mt-3.5 grid gap-3 empty:hidden">
        {!result && count !== undefined && (
          <AppAlert variant="warning">
            Kata sandi {count} siswa akan diganti. Siswa yang belum memiliki akun dibuatkan akun baru.
          </AppAlert>
        )}
        {isPending && <Steps count={count} />}
        {(result || isRefused) && <Step percent={100} text="Proses selesai 100%!" />}
        {result && (
          <>
            <AppAlert variant={result.failed ? 'warning' : 'success'}>
              {result.message || 'Password massal berhasil diproses!'}
            </AppAlert>
            <Facts
              facts={{
                Diproses: result.total,
                Diperbarui: result.updated,
                'Akun Baru': result.created,
                Gagal: result.failed,
              }}
            />
          </>
        )}
      </div>
      <ModalFooter>
        <AppButton variant="outline" disabled={isPending} onClick={onClose}>
          Tutup
        </AppButton>
        <AppButton isLoading={isPending} onClick={run}>
          Proses Password
        </AppButton>
      </ModalFooter>
    </Modal>
  )
}

/** How many students are meant; unknown until the choice is whole and the server has counted. */
function useTargetCount({ targetScope, status, tingkat, jurusan_id, kelas_id }: AccountRequest, selected: Siswa[]) {
  // Without a grade, major or class the query would count everyone of that status, which is right
  // only for ALL. Until one is chosen it is not sent.
  const isCounted = targetScope === 'ALL' || !!(tingkat || jurusan_id || kelas_id)
  // A page of one student is enough, since only the total is read.
  const { data, isPlaceholderData } = useQuery({
    ...siswaListQuery({ limit: 1, status, tingkat, jurusan_id, kelas_id }),
    enabled: isCounted,
  })
  // Ticked students are counted here without the server. The return stands after useQuery because
  // hooks must run in the same order on every render.
  if (targetScope === 'SELECTED') return selected.filter((siswa) => standingOf(siswa) === status).length
  // Placeholder data is not the answer to the present choice, so its total is held back rather
  // than shown as a wrong number.
  return isCounted && !isPlaceholderData ? data?.total : undefined
}

/**
 * Milliseconds after the start at which the display moves on: 10% at once, 35% after 400, 65%
 * after 1200 and 88% after 2000. There it waits until the request ends.
 */
const stepTimes = [400, 1200, 2000]

/** The server is silent while it works, which may take minutes. */
function Steps({ count }: { count?: number }) {
  const [reached, reach] = useState(0)
  useEffect(() => {
    // The third argument of setTimeout is passed to reach, so the first timer sets 1, the second 2
    // and the third 3. Clearing them on unmount keeps a quick answer from being followed by late
    // updates.
    const timers = stepTimes.map((after, i) => setTimeout(reach, after, i + 1))
    return () => timers.forEach(clearTimeout)
  }, [])
  // With 12 students the text reads "12 siswa"; with an unknown count, or 0, just "siswa".
  const many = count ? `${count} ` : ''
  const steps = [
    { percent: 10, text: `Menyiapkan data target ${many}siswa & enkripsi password...` },
    { percent: 35, text: 'Mengecek status akun User & memvalidasi NISN...' },
    { percent: 65, text: 'Meng-hash password Bcrypt & membuat akun User baru jika belum ada...' },
    { percent: 88, text: `Menyimpan relasi User & transaksi data ${many}siswa di server...` },
  ]
  // The index ends at 3, the last of four steps. There must be one step more than there are times,
  // or this would read past the end.
  return <Step {...steps[reached]!} />
}

/**
 * The status role lets screen readers announce each new text without moving the focus.
 */
const Step = ({ percent, text }: { percent: number; text: string }) => (
  <div role="status" className="grid gap-1.5 text-sm">
    {text}
    <Progress value={percent} aria-label="Proses password" />
  </div>
)
