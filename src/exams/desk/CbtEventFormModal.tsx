/*
 * Creates or edits an exam event in a dialog. The event is flattened into form values, and on
 * submit these are validated, merged with the shared record and checked against sessions already
 * published. Up to two confirmations follow, one for turning the event into another exam and one
 * for dropping grades that still have waiting sessions. Only then is the event saved, and sessions
 * of dropped grades are deleted after that save has succeeded.
 */
import { useState, type FormEvent } from 'react'
import toast from 'react-hot-toast'

import { useJenjang } from '@/academic/state'
import { isSame } from '@/core/edits'
import { logger } from '@/core/logger'
import { cbtApi } from '@/exams/api'
import { detectExamKind } from '@/exams/exam-kinds/rules'
import { filterEventJadwal, isTimetabled } from '@/exams/planning/eventSessions'
import { readEvent } from '@/exams/queries'
import { hasBegun, type CbtEvent } from '@/exams/rules'
import { useCbtWrite } from '@/exams/writes'
import { AppButton } from '@/ui/controls/AppButton'
import { AppInput, Textarea } from '@/ui/controls/AppInput'
import { Checkbox } from '@/ui/controls/Checkbox'
import { LabelledSelect } from '@/ui/controls/LabelledSelect'
import type { SelectChoice } from '@/ui/controls/Select'
import { useConfirm } from '@/ui/dialog/Confirm'
import { Modal, ModalBody, ModalFooter } from '@/ui/dialog/Modal'
import { useDiscardGuard } from '@/ui/dialog/useDiscardGuard'
import { useSharedRecord } from '@/ui/form/useSharedRecord'

import { eventCodeOf } from './rules'

/**
 * With `event` the form edits, without it the form creates. The two defaults matter only for a new
 * event, since an existing one brings its own year and semester.
 */
type Props = {
  onClose: () => void
  event?: CbtEvent
  defaultTpId?: string
  /** What a new event begins with, such as `Genap`. */
  defaultSemester?: string
  tpOptions: SelectChoice<string>[]
  onSuccess: (event: CbtEvent) => void
}

/**
 * The names are keys of the form values, and `as const` keeps them literal so that `values[name]`
 * and `change` stay typed.
 */
const switches = [
  ['suspend_kbm_during_exam', 'Liburkan KBM selama hari ujian'],
  ['lock_teacher_scheduling', 'Kunci penjadwalan oleh guru'],
  ['strict_browser_guard', 'Pengamanan browser ketat'],
  ['enable_proctor', 'Gunakan proktor'],
  ['tokenless', 'Masuk ujian tanpa token'],
  ['is_active', 'Jadikan event aktif'],
] as const

/** What publishing gives to each session. */
const copied = ['token_refresh_interval', 'strict_browser_guard'] as const

const semesters = [
  { value: 'GANJIL', label: 'Ganjil' },
  { value: 'GENAP', label: 'Genap' },
]
const ways = [
  { value: 'MASSAL', label: 'Massal (oleh panitia)' },
  { value: 'MANDIRI', label: 'Mandiri (oleh guru)' },
]

type Start = Pick<Props, 'defaultTpId' | 'defaultSemester'>

/**
 * Turns an event, or nothing, into complete form values. It also serves the merge and the semester
 * comparison, so all of them see the same normalised form. `Semester 2` and `Genap` become GENAP,
 * and anything else, empty included, becomes GANJIL. A new event starts with all grades, in a
 * copied list, and with teacher scheduling locked.
 */
const valuesOf = (event: CbtEvent | undefined, allGrades: readonly number[], start: Start = {}) => ({
  tahun_pelajaran_id: event?.tahun_pelajaran_id ?? start.defaultTpId ?? '',
  nama_event: event?.nama_event ?? '',
  kode_event: event?.kode_event ?? '',
  semester: /GENAP|\b2\b/i.test((event ? event.semester : start.defaultSemester) ?? '') ? 'GENAP' : 'GANJIL',
  target_tingkat: event?.target_tingkat ?? [...allGrades],
  tipe_pelaksanaan: event?.tipe_pelaksanaan === 'MANDIRI' ? 'MANDIRI' : 'MASSAL',
  keterangan: event?.keterangan ?? '',
  token_refresh_interval: String(event?.token_refresh_interval ?? 0),
  custom_token: event?.custom_token ?? '',
  suspend_kbm_during_exam: !!event?.suspend_kbm_during_exam,
  lock_teacher_scheduling: event?.lock_teacher_scheduling ?? true,
  strict_browser_guard: event?.strict_browser_guard ?? true,
  enable_proctor: !!event?.enable_proctor,
  tokenless: !!event?.tokenless,
  is_active: !!event?.is_active,
})

/**
 * Derived from `valuesOf`, so a field added there becomes part of the form, the merge and the
 * check for unsaved changes.
 */
type Values = ReturnType<typeof valuesOf>

/** Whether it is made another exam's event, as to keep its rooms and timetable. */
const isOtherExam = (event: CbtEvent, now: Values) =>
  event.tahun_pelajaran_id !== now.tahun_pelajaran_id ||
  valuesOf(event, []).semester !== now.semester ||
  detectExamKind(event.nama_event, event.kode_event) !== detectExamKind(now.nama_event, now.kode_event)

/**
 * The sessions that still wait for grades which are no longer part of the event, and how many have begun of an event that
 * becomes another exam's.
 */
async function sessionsAffected(event: CbtEvent | undefined, now: Values) {
  // Going from grades 10, 11 and 12 to 10 and 12 gives a dropped list of 11. Added grades are not
  // looked at.
  const dropped = event?.target_tingkat.filter((grade) => !now.target_tingkat.includes(grade)) ?? []
  // Another year, semester or kind of exam makes it another exam. The semester is compared after
  // normalising, so a stored `Genap` against the form's GENAP is no change.
  const isOther = !!event && isOtherExam(event, now)
  // A new event, or an edit that touches neither grades nor identity, is answered without a
  // request.
  if (!event || (!dropped.length && !isOther)) return { left: [], sat: 0 }
  const sessions = (await cbtApi.getJadwalList({ event_id: event.id })).filter(isTimetabled)
  const ofGrades = (grades: number[]) => filterEventJadwal(sessions, event.id, grades, event.room_mappings)
  // `left` holds only sessions that have not begun, because they are deleted later; begun sessions
  // of a dropped grade are kept. `sat` is only a number to warn with, and stays 0 while the event
  // remains the same exam.
  return {
    left: dropped.length ? ofGrades(dropped).filter((jadwal) => !hasBegun(jadwal)) : [],
    sat: isOther ? ofGrades([]).filter(hasBegun).length : 0,
  }
}

export function CbtEventFormModal({ onClose, event, tpOptions, onSuccess, ...start }: Props) {
  const { tingkatList } = useJenjang()
  // Frozen when the dialog opens. It is the measure for unsaved changes and for the notice about
  // publishing again, so it must not follow later reads of the event.
  const [before] = useState(() => valuesOf(event, tingkatList, start))
  const [values, setValues] = useState(before)
  // Gives `submit` a way to combine these values with the event as it is stored by then, which may
  // have changed since the dialog opened.
  const shared = useSharedRecord(event, (now) => valuesOf(now, tingkatList), {
    readAgain: () => readEvent(event?.id),
  })
  // Spreads the values of the current render, so two calls in one handler would lose the first.
  // Fields that change together belong in a single call, as with the way of holding the exam and
  // its scheduling lock.
  const change = (part: Partial<typeof values>) => setValues({ ...values, ...part })
  // Supplies value and handler for one text field. The refresh interval is kept as typed text too,
  // and becomes a number only on submit.
  const typed = (name: 'nama_event' | 'kode_event' | 'keterangan' | 'token_refresh_interval' | 'custom_token') => ({
    value: values[name],
    onChange: ({ target }: { target: { value: string } }) => change({ [name]: target.value }),
  })
  const save = useCbtWrite('event', cbtApi.upsertEvent, {
    done: event ? 'Event CBT berhasil diperbarui' : 'Event CBT berhasil ditambahkan',
    failed: 'Gagal menyimpan event CBT',
  })
  const confirm = useConfirm()
  // A write of its own, with its own failure message, because the event is already saved by the
  // time these sessions are removed.
  const removing = useCbtWrite('timetable', cbtApi.bulkDeleteJadwal, {
    failed: 'Sesi yang sudah terbit untuk tingkat ini gagal dihapus. Hapus melalui fase Monitoring.',
  })
  const guard = useDiscardGuard(!isSame(values, before), save.isPending)
  const close = () => guard(onClose)
  const isCentral = values.tipe_pelaksanaan === 'MASSAL'
  const grades = values.target_tingkat

  // Each failed check or refused question returns before anything is written, and the dialog stays
  // open with what was typed.
  async function submit(sending: FormEvent) {
    sending.preventDefault()
    if (!values.nama_event.trim()) return toast.error('Nama event ujian wajib diisi!')
    if (!values.tahun_pelajaran_id) return toast.error('Tahun pelajaran wajib dipilih!')
    if (!grades.length) return toast.error('Pilih minimal 1 sasaran tingkat!')
    // From here on `merged` is used instead of `values`, so that the checks and the save work on
    // the same data. An empty result ends the submit.
    const merged = await shared.merge(values)
    if (!merged) return undefined
    // A failed lookup becomes undefined, which is different from a result with no sessions. It
    // stops the save, since dropped grades could otherwise leave sessions behind that nobody was
    // told about.
    const affected = await sessionsAffected(event, merged).catch(() => undefined)
    if (!affected) {
      toast.error('Event belum disimpan: sesi yang sudah terbit gagal diperiksa. Coba lagi.')
      return undefined
    }
    const { left, sat } = affected
    // With no begun sessions the question is skipped. It comes before the one about grades, and
    // refusing either leaves the event untouched.
    const isMeant =
      !sat ||
      (await confirm({
        title: 'Jadikan Event Ujian Lain?',
        message: `${sat} sesi event ini sudah dimulai, dan bank soalnya akan terhitung siap juga untuk ujian yang baru. Untuk ujian berikutnya, pilih Tambah Event.`,
        confirmText: 'Tetap Ubah',
        style: 'warning',
      }))
    if (!isMeant) return undefined
    const isAgreed =
      !left.length ||
      (await confirm({
        title: 'Kurangi Sasaran Tingkat?',
        message: `${left.length} sesi yang sudah terbit untuk tingkat yang dihapus ikut dihapus, agar siswanya tidak dipanggil.`,
        confirmText: 'Ya, Kurangi',
        style: 'danger',
      }))
    if (!isAgreed) return undefined
    const nama_event = merged.nama_event.trim()
    // The switch for suspending lessons is hidden when teachers run the exam themselves, but its
    // value stays in the form. It is cleared here so that a hidden setting is not sent.
    const isSuspended = merged.tipe_pelaksanaan === 'MASSAL' && merged.suspend_kbm_during_exam
    // When lessons are suspended, the extra grades are those not sitting the exam: with 10, 11 and
    // 12 in the school and 10 as target, 11 and 12 are sent. An empty interval becomes 0. A fixed
    // token is trimmed and put in capitals, and is null when blank or when the event needs no
    // token.
    return save.mutate(
      {
        ...merged,
        id: event?.id,
        nama_event,
        kode_event: eventCodeOf(nama_event, merged.kode_event),
        keterangan: merged.keterangan.trim(),
        suspend_kbm_during_exam: isSuspended,
        non_kbm_extra_tingkat: isSuspended ? tingkatList.filter((grade) => !merged.target_tingkat.includes(grade)) : [],
        token_refresh_interval: Number(merged.token_refresh_interval) || 0,
        custom_token: (!merged.tokenless && merged.custom_token.trim().toUpperCase()) || null,
      },
      {
        onSuccess: (saved) => {
          // Runs only after a successful save, so a failed save deletes nothing. The dialog closes
          // without waiting for the deletion.
          if (left.length) removing.mutate({ ids: left.map(({ id }) => id), event_id: event?.id, force: true })
          if (saved) onSuccess(saved)
          onClose()
        },
        // The dialog is not closed on this path, so the user can try again with the same values.
        onError: (error) => logger.error('Failed to save CBT event:', error),
      },
    )
  }

  // Choosing the way of holding the exam also sets the scheduling lock, on for MASSAL and off for
  // MANDIRI, though the checkbox can still change it afterwards. The code field's placeholder
  // previews the code derived from the name. The notice about publishing again appears only for an
  // existing MASSAL event whose token interval or browser guard differs from when the dialog
  // opened.
  return (
    <Modal title={event ? 'Ubah Event CBT' : 'Tambah Event CBT'} size="2xl" onClose={close}>
      <form onSubmit={(sending) => void submit(sending)}>
        <ModalBody>
          <AppInput label="Nama Event" {...typed('nama_event')} />
          <AppInput label="Kode Event" placeholder={eventCodeOf(values.nama_event, '')} {...typed('kode_event')} />
          <LabelledSelect
            label="Tahun Pelajaran"
            placeholder="Pilih tahun pelajaran"
            options={tpOptions}
            value={values.tahun_pelajaran_id}
            onChange={(tahun_pelajaran_id) => change({ tahun_pelajaran_id })}
          />
          <LabelledSelect
            label="Semester"
            options={semesters}
            value={values.semester}
            onChange={(semester) => change({ semester })}
          />
          <LabelledSelect
            label="Pelaksanaan"
            options={ways}
            value={values.tipe_pelaksanaan}
            onChange={(way) => change({ tipe_pelaksanaan: way, lock_teacher_scheduling: way === 'MASSAL' })}
          />
          <fieldset className="flex flex-wrap items-center gap-x-4">
            <legend className="text-sm font-medium">Sasaran Tingkat</legend>
            {tingkatList.map((grade) => (
              <Checkbox
                key={grade}
                label={`Kelas ${grade}`}
                checked={grades.includes(grade)}
                onChange={(isOn) =>
                  change({
                    target_tingkat: isOn
                      ? [...grades, grade].sort((a, b) => a - b)
                      : grades.filter((other) => other !== grade),
                  })
                }
              />
            ))}
          </fieldset>
          <AppInput
            label="Ganti Token Tiap (menit, 0 = tetap)"
            type="number"
            min={0}
            {...typed('token_refresh_interval')}
          />
          <AppInput label="Token Tetap (opsional)" disabled={values.tokenless} {...typed('custom_token')} />
          {switches
            .filter(([name]) => isCentral || name !== 'suspend_kbm_during_exam')
            .map(([name, label]) => (
              <Checkbox key={name} label={label} checked={values[name]} onChange={(isOn) => change({ [name]: isOn })} />
            ))}
          {event && isCentral && copied.some((name) => values[name] !== before[name]) && (
            <p className="col-span-full text-sm">
              Terbitkan jadwal lagi agar pergantian token dan pengamanan browser ini berlaku juga di sesi yang sudah
              terbit.
            </p>
          )}
          <div className="col-span-full">
            <Textarea label="Keterangan" {...typed('keterangan')} />
          </div>
        </ModalBody>
        <ModalFooter>
          <AppButton type="button" variant="outline" onClick={close}>
            Batal
          </AppButton>
          <AppButton type="submit" isLoading={shared.isChecking || save.isPending}>
            Simpan Event
          </AppButton>
        </ModalFooter>
      </form>
    </Modal>
  )
}
