/*
 * Holds one exam session as flat, mostly textual form values and turns them into a request body
 * only at the very end. Edits go through `change`, which lets `windowAfter` adjust the time window
 * along with them. The three steps share one state and one `submit`, which checks the values,
 * moves on, and on the last step compares with a colleague's changes before it writes. The lists
 * of banks and classes are derived anew on each render from the queries and the chosen bank, so
 * choosing another bank also changes which classes are offered.
 */
import { useQuery } from '@tanstack/react-query'
import { useState } from 'react'
import toast from 'react-hot-toast'

import { useKelasOptions } from '@/academic/classes/queries'
import { useSemesterOptions, useTahunPelajaranOptions } from '@/academic/periods/queries'
import { cbtApi } from '@/exams/api'
import { periodBanksQuery } from '@/exams/banks/queries'
import { inferBankTingkat } from '@/exams/exam-kinds/rules'
import { cbtQueries } from '@/exams/queries'
import { shufflingOf, type BankSoal, type JadwalBody, type JadwalUjian } from '@/exams/rules'
import { useExamViewer } from '@/exams/viewer'
import { useCbtWrite } from '@/exams/writes'
import { GuruSelect } from '@/pickers/selects'
import { guruMapelQueries } from '@/teachers/assignments/queries'
import { useGuruOptions } from '@/teachers/queries'
import { AppButton } from '@/ui/controls/AppButton'
import { AppInput } from '@/ui/controls/AppInput'
import { Checkbox } from '@/ui/controls/Checkbox'
import { Chip, toggled } from '@/ui/controls/Chip'
import { FieldFrame } from '@/ui/controls/FieldFrame'
import { Select } from '@/ui/controls/Select'
import { Modal, ModalBody, ModalFooter } from '@/ui/dialog/Modal'
import { useDiscardGuard } from '@/ui/dialog/useDiscardGuard'
import { FailedRead } from '@/ui/feedback/FailedRead'
import { useSharedRecord } from '@/ui/form/useSharedRecord'
import { SearchableSelect } from '@/ui/select/SearchableSelect'

import { slotChoices } from './rules'
import { jadwalUjianMultiKelasSchema, jadwalUjianSchema } from './schema'
import {
  momentsOf,
  sessionBody,
  sessionFieldsOf,
  sessionValues,
  takesStaff,
  windowAfter,
  type SessionValues,
} from './sessionForm'

type Props = {
  /**
   * Its presence decides between changing and making: the titles, the request, the merge and what
   * a new bank may overwrite depend on it.
   */
  jadwal?: JadwalUjian
  /** Chosen beforehand, for a new session. */
  bank?: BankSoal
  /** A teacher schedules for their own classes, and watches over them. */
  isOwnSupervision?: boolean
  onSuccess?: () => void
  onClose: () => void
}

/**
 * The names of the form fields whose value is of the given type. `FieldOf<boolean>` admits
 * `shuffle_questions` but not `nama_sesi`, so a checkbox can't be bound to a text by mistake.
 * `durasi_menit` counts as a string here, since number inputs deliver text, too.
 */
type FieldOf<Value> = {
  [Field in keyof SessionValues]: SessionValues[Field] extends Value ? Field : never
}[keyof SessionValues]

/** What a colleague may have changed meanwhile, as the question names it. All else is a rule of the exam. */
const names: Partial<Record<string, string>> = {
  bank_soal_id: 'bank soal',
  nama_sesi: 'nama sesi',
  tanggal_mulai: 'waktu mulai',
  tanggal_selesai: 'batas akhir',
  window: 'batas akhir',
  durasi_menit: 'durasi',
  toleransi_terlambat_menit: 'toleransi terlambat',
  target_kelas_ids: 'kelas target',
  ruang_ujian: 'ruang ujian',
  pengawas_1_id: 'pengawas ruang',
  proktor_id: 'proktor',
}

/**
 * Read with `step - 1`, as steps count from 1: step 2 shows `steps[1]`, 'kelas dan pengawas'.
 */
const steps = ['soal dan waktu', 'kelas dan pengawas', 'aturan dan nilai']

/** Makes or changes one exam session, in three steps. */
export default function CbtJadwalFormModal({ jadwal, bank, isOwnSupervision, onSuccess, onClose }: Props) {
  const { guruId } = useExamViewer()
  const [step, setStep] = useState(1)
  const [values, setValues] = useState(() => sessionValues(jadwal, bank, guruId))
  // The very object the form began with, never set again. The discard guard compares against it by
  // identity, and a new session is created with the moments it holds.
  const [opened] = useState(values)
  // `theirsAt` looks only at the first part of a changed path: `durasi_menit` is named 'durasi',
  // while `shuffle_questions` is not in `names` and becomes 'aturan ujian'. `readAgain` relies on
  // there being a session, so it must not be called for a new one.
  const shared = useSharedRecord(jadwal, (now) => sessionValues(now, undefined, ''), {
    readAgain: () => cbtApi.getJadwalById(jadwal!.id),
    theirsAt: (_, [field]) => names[field!] ?? 'aturan ujian',
  })
  const [{ activeYear, rawList: years }, { activeSemester }] = [useTahunPelajaranOptions(), useSemesterOptions()]
  // Its period decides who sits in its classes, so an old bank is sat by today's students.
  const period = {
    tahun_pelajaran_id: jadwal?.tahun_pelajaran_id || activeYear?.id,
    semester_id: jadwal?.semester_id || activeSemester?.id,
  }
  // Waits for the semester: a new session has none until the active one has been read.
  const banks = useQuery({
    ...periodBanksQuery({ ...period, guru_id: isOwnSupervision ? guruId : '' }),
    enabled: !!period.semester_id,
  })
  // A test of last year, or its copy, is often given again.
  const older = useQuery({ ...cbtQueries.banks({ guru_id: guruId }), enabled: !!isOwnSupervision })
  // Which classes the teacher has in which subject during this period. Needed only to narrow the
  // classes of someone who schedules for themselves.
  const taught = useQuery({ ...guruMapelQueries.list({ ...period, guru_id: guruId }), enabled: !!isOwnSupervision })
  const [kelas, guru] = [useKelasOptions(), useGuruOptions({ jenisPtk: 'ALL' })]

  // The bank already in use leads the list and skips the question count check below, so it stays
  // selectable even if it has no questions or belongs to another period. The filter on `id` keeps
  // it from appearing twice.
  const first = jadwal?.BankSoal ?? bank
  const ofPeriod = [
    ...(first ? [first] : []),
    ...(banks.data ?? []).filter(({ id, jumlah_soal }) => jumlah_soal && id !== first?.id),
  ]
  // Waits for both lists. If the older one arrived first, banks of the current period would
  // briefly be taken for earlier ones and carry a year.
  const earlier = ((banks.data && older.data) || []).filter(
    ({ id, jumlah_soal }) => jumlah_soal && !ofPeriod.some((one) => one.id === id),
  )
  const offered = [...ofPeriod, ...earlier]
  // Only earlier banks get their year, to tell a test from its copy: 'Bab 1 (20 soal)' for a
  // current one, 'Bab 1 (20 soal) • 2025/2026' for an earlier one. Without a matching year the
  // suffix is left out.
  const nameOf = (one: BankSoal) => {
    const year = earlier.includes(one) && years.find(({ id }) => id === one.tahun_pelajaran_id)?.tahun
    return `${one.judul} (${one.jumlah_soal} soal)${year ? ` • ${year}` : ''}`
  }
  const chosen = offered.find(({ id }) => id === values.bank_soal_id)
  const grade = inferBankTingkat(chosen)
  // A bank whose grade can't be inferred, or no bank at all, leaves every class in.
  const ofGrade = kelas.rawList.filter(({ tingkat }) => !grade || tingkat === grade)
  // Classes of the right grade in which this teacher has the bank's subject. It is empty for the
  // committee, and also while the assignments are still loading.
  const own = ofGrade.filter(
    ({ id }) =>
      isOwnSupervision && taught.data?.some((row) => row.kelas_id === id && row.mapel_id === chosen?.mapel_id),
  )
  // Falls back to the whole grade when `own` is empty, so the step is not left without choices.
  // Classes already ticked stay visible whatever the bank, or they would be saved without a way to
  // untick them. With 8A taught, a grade 8 bank and 7B ticked earlier, both 7B and 8A are shown.
  const classes = kelas.rawList.filter(
    (one) => (own.length ? own : ofGrade).includes(one) || values.target_kelas_ids.includes(one.id),
  )

  // `windowAfter` sees the values before the edit and is spread last, so its result wins over the
  // edit itself. The new state is built from this render's `values`, so fields that change
  // together must go into one call; a second call in the same handler would undo the first.
  function change(changes: Partial<SessionValues>) {
    setValues({ ...values, ...changes, ...windowAfter(values, changes) })
  }
  /** A new session takes on what its bank proposes, as far as nothing else was typed. */
  function takeBank(bank_soal_id: string) {
    const next = offered.find(({ id }) => id === bank_soal_id)
    // What the old and the new bank would each propose for a fresh session. A field that still
    // equals the old proposal counts as untouched and follows the new bank: with proposals of 60
    // and then 90 minutes, 60 becomes 90, but a typed 75 stays. Otherwise `proposal` yields false,
    // which spreads to nothing.
    const [before, now] = [sessionValues(undefined, chosen, guruId), sessionValues(undefined, next, guruId)]
    const proposal = (field: 'nama_sesi' | 'durasi_menit') => values[field] === before[field] && { [field]: now[field] }
    // An existing session changes its bank alone and keeps its name, duration and shuffling. In a
    // new one the two shuffle flags follow the bank each time, even if they were set by hand.
    change({
      bank_soal_id,
      ...(!jadwal && { ...shufflingOf(next), ...proposal('nama_sesi'), ...proposal('durasi_menit') }),
    })
  }
  const input = (field: FieldOf<string>, label: string, type = 'text') => (
    <AppInput
      label={label}
      type={type}
      value={values[field]}
      onChange={({ target }) => change({ [field]: target.value })}
    />
  )
  const flag = (field: FieldOf<boolean>, label: string) => (
    <Checkbox label={label} checked={values[field]} onChange={(isOn) => change({ [field]: isOn })} />
  )
  const teacher = (field: FieldOf<string>, label: string) => (
    <FieldFrame label={label}>
      <GuruSelect
        clearable
        jenisPtk="ALL"
        placeholder="-- Cari & Pilih Pegawai --"
        value={values[field]}
        onChange={(id) => change({ [field]: id })}
      />
    </FieldFrame>
  )

  // Creating also passes the moments as they stood when the form was opened, not as typed.
  // Changing sends the body alone.
  const write = useCbtWrite(
    'sessions',
    (body: JadwalBody) =>
      jadwal ? cbtApi.updateJadwal(jadwal.id, body) : cbtApi.createJadwal(body, momentsOf(opened)),
    {
      done: jadwal
        ? 'Jadwal ujian berhasil diperbarui'
        : 'Jadwal ujian berhasil dibuat (Token 6 digit otomatis di-generate)',
      failed: 'Gagal menyimpan jadwal ujian',
    },
  )

  // Compares objects, not contents: `change` makes a new object each time, so a value typed and
  // then restored still counts as an edit.
  const guard = useDiscardGuard(values !== opened, write.isPending)

  // Runs for the main button of every step; only on the third does it get past the checks to the
  // write.
  async function submit() {
    const fields = { ...sessionFieldsOf(values), ...period }
    // Step 1 is held to the schema for a single session's fields. From step 2 on the multi-class
    // schema applies, so that moving on from the first step doesn't depend on it.
    const { error } = (step === 1 ? jadwalUjianSchema : jadwalUjianMultiKelasSchema).safeParse(fields)
    if (error) return void toast.error(error.issues.map(({ message }) => message).join(', '))
    // An end equal to the start is refused as well: 07:30 to 07:30 does not pass.
    if (Date.parse(fields.tanggal_selesai) <= Date.parse(fields.tanggal_mulai)) {
      return void toast.error('Batas akhir ujian harus lebih besar dari waktu mulai ujian')
    }
    if (step < 3) return setStep(step + 1)
    // Must come before the write, or a colleague's changes could be overwritten unasked. Anything
    // but a yes leaves the form open and sends nothing.
    if (!(await shared.merge(values))) return
    // Gets the full lists of classes and teachers, not only those on offer. This is why the save
    // button stays disabled while the teachers are loading.
    const body = sessionBody(
      values,
      { guruId, isOwnSupervision, classes: kelas.rawList, teachers: guru.rawList },
      jadwal,
    )
    // `period` is spread last, so the session is filed under the same period whose banks and
    // assignments were shown.
    write.mutate(
      { ...body, ...period },
      {
        // Closes only after success; a failed write leaves everything typed in place.
        onSuccess: () => {
          onSuccess?.()
          onClose()
        },
      },
    )
  }

  // Only the fields of the current step are mounted. Their values live in the component's state,
  // so going back and forth loses nothing. Leaving from step 1 asks the guard first, while
  // 'Kembali' merely steps back.
  return (
    <Modal
      title={jadwal ? 'Edit Jadwal Ujian' : 'Buat Jadwal Ujian'}
      description={`Langkah ${step} dari 3: ${steps[step - 1]}`}
      size="2xl"
      onClose={() => guard(onClose)}
    >
      {step === 1 && (
        <ModalBody>
          <FieldFrame label="Bank Soal" required className="sm:col-span-2">
            <SearchableSelect
              options={offered.map((one) => ({ value: one.id, label: nameOf(one) }))}
              isLoading={!first && banks.isLoading}
              isError={banks.isError}
              refetch={banks.refetch}
              placeholder="Pilih bank soal"
              emptyMessage="Tidak ditemukan."
              value={values.bank_soal_id}
              onChange={takeBank}
            />
          </FieldFrame>
          <div className="sm:col-span-2">{input('nama_sesi', 'Nama Sesi')}</div>
          {input('tanggal_mulai', 'Mulai', 'datetime-local')}
          {input('durasi_menit', 'Durasi (menit)', 'number')}
          {input('tanggal_selesai', 'Batas Akhir', 'datetime-local')}
          {input('toleransi_terlambat_menit', 'Toleransi Terlambat (menit)', 'number')}
        </ModalBody>
      )}
      {step === 2 && (
        <ModalBody>
          <fieldset className="flex flex-wrap gap-2 sm:col-span-2">
            <legend className="mb-1 text-sm font-medium">Kelas Target</legend>
            <FailedRead query={{ ...kelas, isFetching: kelas.isLoading }} name="Daftar kelas" />
            {classes.map(({ id, nama_kelas }) => (
              <Chip
                key={id}
                isOn={values.target_kelas_ids.includes(id)}
                onClick={() => change({ target_kelas_ids: toggled(values.target_kelas_ids, id) })}
              >
                {nama_kelas}
              </Chip>
            ))}
          </fieldset>
          <div className="sm:col-span-2">{input('ruang_ujian', 'Ruang Ujian (kosongkan untuk ruang kelas)')}</div>
          {takesStaff(values, isOwnSupervision, jadwal) ? (
            <>
              {teacher('pengawas_1_id', 'Pengawas Ruang')}
              {teacher('proktor_id', 'Proktor')}
            </>
          ) : (
            <p className="text-sm text-muted sm:col-span-2">
              Pengawas sesi multi-kelas ditetapkan melalui ploting panitia.
            </p>
          )}
        </ModalBody>
      )}
      {step === 3 && (
        <ModalBody>
          {flag('shuffle_questions', 'Acak urutan soal')}
          {flag('shuffle_options', 'Acak urutan opsi')}
          {flag('show_result_instant', 'Tampilkan nilai setelah selesai')}
          {flag('block_tab_switching', 'Awasi perpindahan layar')}
          {flag('auto_transfer_rapor', 'Transfer nilai otomatis ke e-Rapor')}
          {values.block_tab_switching && input('max_tab_switches', 'Batas Pindah Layar', 'number')}
          {values.auto_transfer_rapor && (
            <FieldFrame label="Kolom Rapor" className="sm:col-span-2">
              <Select
                options={slotChoices}
                value={values.target_rapor_slot}
                onChange={(target_rapor_slot) => change({ target_rapor_slot })}
              />
            </FieldFrame>
          )}
        </ModalBody>
      )}
      <ModalFooter>
        <AppButton variant="outline" onClick={() => (step === 1 ? guard(onClose) : setStep(step - 1))}>
          {step === 1 ? 'Batal' : 'Kembali'}
        </AppButton>
        <AppButton
          isLoading={shared.isChecking || write.isPending}
          disabled={step === 3 && guru.isLoading}
          onClick={() => void submit()}
        >
          {step < 3 ? 'Lanjut' : 'Simpan Jadwal'}
        </AppButton>
      </ModalFooter>
    </Modal>
  )
}
