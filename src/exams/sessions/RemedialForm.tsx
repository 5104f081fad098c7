/*
 * Publishes a follow-up session for selected participants of an earlier exam. The participants
 * query feeds both the table and a proposed selection, which follows the pass threshold until the
 * user picks by hand. On submit, create checks the fields, asks the caller's base function for the
 * source session's settings, lays the form's values over them and sends the result through the
 * write hook. A successful write closes the form directly, whereas cancelling goes through the
 * discard guard.
 */
import type { UseQueryResult } from '@tanstack/react-query'
import { useState, type ReactNode } from 'react'
import toast from 'react-hot-toast'

import { useAuthStore } from '@/core/session'
import { getServerNow, toTenantDateTimeLocal } from '@/core/time'
import { cbtApi } from '@/exams/api'
import { computeSessionEnd } from '@/exams/exam-kinds/rules'
import { shufflingOf, type BankSoal, type ExamParticipant, type JadwalBody } from '@/exams/rules'
import { useExamViewer } from '@/exams/viewer'
import { useCbtWrite } from '@/exams/writes'
import { AppButton } from '@/ui/controls/AppButton'
import { AppInput } from '@/ui/controls/AppInput'
import { Checkbox } from '@/ui/controls/Checkbox'
import { toggled } from '@/ui/controls/Chip'
import { FieldFrame } from '@/ui/controls/FieldFrame'
import { Select } from '@/ui/controls/Select'
import { Table } from '@/ui/data/Table'
import { Modal, ModalBody, ModalFooter } from '@/ui/dialog/Modal'
import { useDiscardGuard } from '@/ui/dialog/useDiscardGuard'
import { Badge } from '@/ui/feedback/Badge'

import { countedScoreOf, hasSat, scoreText } from './rules'
import { momentsOf, windowAfter } from './sessionForm'

/**
 * The bank may be absent while the form is open, but nothing can be published until there is one.
 * The whole query is passed in, not just its rows, because the table takes it as its data source.
 */
type Props = {
  title: string
  name: string
  minutes?: number
  bank?: BankSoal | null
  students: Pick<UseQueryResult<ExamParticipant[]>, 'data' | 'isError' | 'error' | 'isFetching' | 'refetch'>
  /** Who is proposed, of those who have not passed. Without it, all are. */
  isOwn?: (peserta: ExamParticipant) => boolean
  /** What the session takes from its source. The form's own fields lie over it. */
  base: (chosen: ExamParticipant[]) => JadwalBody
  onClose: () => void
  /** Further fields. */
  children?: ReactNode
}

const policies = [
  { value: 'MAX_KKTP', label: 'Paling tinggi sebesar KKTP' },
  { value: 'NILAI_TERTINGGI', label: 'Nilai tertinggi' },
  { value: 'RATA_RATA', label: 'Rata-rata nilai awal dan remedial' },
]

/**
 * Nine null settings, from pengawas_1_id to proktor_nip. Spread over the source's settings, they
 * keep its invigilators and proctor from being carried into the new session.
 */
const unstaffed = Object.fromEntries(
  ['pengawas_1', 'pengawas_2', 'proktor'].flatMap((post) =>
    ['id', 'nama', 'nip'].map((field) => [`${post}_${field}`, null]),
  ),
)

/** A session, open at once, for those who have not passed or not sat an exam. */
export function RemedialForm({ title, name, minutes = 60, bank, students, isOwn, base, onClose, children }: Props) {
  const { guruId, isManager } = useExamViewer()
  const profile = useAuthStore(({ user }) => user?.guru_profile)
  // Computed once on mount, so later renders do not move the start time while someone is typing.
  // With the default 60 minutes, the window is 180 minutes: the duration plus the two hours of
  // lateness that create allows.
  const [values, setValues] = useState(() => {
    const start = toTenantDateTimeLocal(getServerNow())
    const end = computeSessionEnd(start, minutes + 120)
    return {
      name,
      token: '',
      tanggal_mulai: start,
      tanggal_selesai: end,
      durasi_menit: String(minutes),
      window: minutes + 120,
      kktp: '75',
    }
  })
  // Keeps the very object the form started with. The discard guard compares it by identity, and
  // the write receives its moments as the starting point beside the edited body.
  const [opened] = useState(values)
  const [policy, setPolicy] = useState('MAX_KKTP')
  const [tokenless, setTokenless] = useState(false)
  // Undefined means untouched, which differs from an empty array: after the last student is
  // deselected, nobody is chosen and the proposal does not return.
  const [picked, pick] = useState<string[]>()
  // A missing score becomes -1 and so fails even a threshold of 0. At a threshold of 75, a score
  // of 75 passes and 74.9 does not.
  const hasPassed = (peserta: ExamParticipant) => (countedScoreOf(peserta) ?? -1) >= Number(values.kktp)
  const all = students.data ?? []
  // Who has come from another class since may have sat it there.
  const isOwed = (one: ExamParticipant) =>
    !hasPassed(one) && one.status !== 'IN_PROGRESS' && !one.is_newcomer && (isOwn?.(one) ?? true)
  // Until the first pick, this is the proposal and changes with the threshold; afterwards only the
  // picked ids count. Filtering the loaded participants also drops a picked id that is no longer
  // among them. The first row click toggles within the proposed ids, so the rest of the proposal
  // is kept.
  const ids = all.filter((one) => picked?.includes(one.siswa_id) ?? isOwed(one)).map(({ siswa_id }) => siswa_id)
  const write = useCbtWrite('sessions', (body: JadwalBody) => cbtApi.createJadwal(body, momentsOf(opened)), {
    done: 'Sesi remedial berhasil diterbitkan',
    failed: 'Gagal menerbitkan sesi remedial',
  })

  // Any edit replaces the values object, so typing something and undoing it still counts as a
  // change.
  const guard = useDiscardGuard(values !== opened || !!picked, write.isPending)

  function create() {
    if (!ids.length) return void toast.error('Pilih minimal 1 siswa yang akan mengikuti sesi remedial ini')
    if (!values.name.trim()) return void toast.error('Nama sesi remedial wajib diisi')
    if (!bank) return void toast.error('Bank soal untuk remedial wajib ditentukan')
    // With the usual policy no score counts for more than this.
    if (!(Number(values.kktp) > 0)) return void toast.error('Ambang KKTP wajib diisi')
    // The datetime-local strings run from year to minute in a fixed width, so comparing them as
    // text follows time. An empty end sorts before any start and is refused here too.
    if (!values.tanggal_mulai || values.tanggal_selesai <= values.tanggal_mulai)
      return void toast.error('Batas akhir ujian harus lebih besar dari waktu mulai ujian')
    // After a colleague's paper, too, whoever calls the students runs the session and signs for it.
    const isColleagues = !isManager && guruId !== bank.guru_id
    // A manager publishing from someone's bank leaves its owner as the subject teacher; a teacher
    // using a colleague's bank is entered with their own profile and id.
    const teacher = isColleagues ? { ...profile, id: guruId } : { ...bank.Guru, id: bank.guru_id }
    // The caller gets the full participant records, not just ids, so it can derive settings from
    // who was chosen.
    const given = base(all.filter(({ siswa_id }) => ids.includes(siswa_id)))
    // The order of the spreads matters: source values come first, so the form's fields win, and
    // within the settings the cleared posts and the bank's shuffling replace what the source had.
    // A blank token is sent as undefined, and a duration that is empty, zero or not a number
    // becomes 60.
    const body: JadwalBody = {
      ...given,
      bank_soal_id: bank.id,
      nama_sesi: values.name.trim(),
      token_ujian: values.token.trim().toUpperCase() || undefined,
      ...momentsOf(values),
      durasi_menit: Number(values.durasi_menit) || 60,
      toleransi_terlambat_menit: 120,
      status: 'ACTIVE',
      // It is for a few students, whatever their classes do at the time.
      bypass_overlap_guard: true,
      setting_keamanan: {
        ...given.setting_keamanan,
        ...unstaffed,
        is_remedial: true,
        kktp_threshold: Number(values.kktp),
        remedial_policy: policy,
        target_siswa_ids: ids,
        tokenless,
        guru_mapel_id: teacher.id || null,
        guru_mapel_nama: teacher.nama_guru || 'Guru Mata Pelajaran',
        guru_mapel_nip: teacher.nip ?? '',
        ...(isColleagues && { created_by_guru_id: guruId }),
        ...shufflingOf(bank),
      },
    }
    // Closes only on success, without asking about discarding; after a failure the form keeps its
    // input for another try.
    write.mutate(body, { onSuccess: onClose })
  }

  // The result of windowAfter is spread last, so whatever it returns for a change overrides the
  // typed fields. It needs the values from before the change as well.
  const change = (changes: Partial<typeof values>) =>
    setValues({ ...values, ...changes, ...windowAfter(values, changes) })
  // The window is excluded because it is a number kept by the form itself, with no input of its
  // own.
  const input = (field: Exclude<keyof typeof values, 'window'>, label: string, type = 'text') => (
    <AppInput
      label={label}
      type={type}
      value={values[field]}
      onChange={({ target }) => change({ [field]: target.value })}
    />
  )
  // Serves as both the table cell and the card. The pass badge uses the threshold now in the form,
  // so it changes as that is edited, even for students picked by hand.
  const student = (peserta: ExamParticipant) => (
    <div className="flex grow items-center justify-between gap-2 py-1">
      <p>
        {peserta.Siswa.nama_lengkap || 'Siswa'}
        <span className="block text-sm font-normal text-muted">
          {peserta.Siswa.nis || '-'} •{' '}
          <span className="whitespace-nowrap">{peserta.Siswa.Kelas?.nama_kelas ?? '-'}</span>
        </span>
      </p>
      {hasSat(peserta) ? (
        <Badge variant={hasPassed(peserta) ? 'success' : 'danger'}>
          {scoreText(peserta)} {hasPassed(peserta) ? '· Tuntas' : '· Remedial'}
        </Badge>
      ) : peserta.status === 'IN_PROGRESS' ? (
        <Badge>Sedang Ujian</Badge>
      ) : (
        <Badge variant="warning">Susulan</Badge>
      )}
    </div>
  )
  return (
    <Modal title={title} size="3xl" onClose={() => guard(onClose)}>
      <ModalBody>
        <div className="sm:col-span-2">{input('name', 'Nama Sesi')}</div>
        {input('tanggal_mulai', 'Mulai', 'datetime-local')}
        {input('tanggal_selesai', 'Batas Akhir', 'datetime-local')}
        {input('durasi_menit', 'Durasi (menit)', 'number')}
        {input('kktp', 'Ambang KKTP', 'number')}
        <FieldFrame label="Kebijakan Nilai">
          <Select options={policies} value={policy} onChange={setPolicy} />
        </FieldFrame>
        {children}
        {!tokenless && input('token', 'Token (kosongkan agar dibuat otomatis)')}
        <div className="self-end">
          <Checkbox label="Masuk tanpa token" checked={tokenless} onChange={setTokenless} />
        </div>
      </ModalBody>
      <div className="mt-4">
        <Table
          data={students}
          name="Siswa"
          emptyMessage="Belum ada peserta ujian"
          columns={[{ key: 'Siswa', label: 'Siswa', className: 'w-full', render: (_, peserta) => student(peserta) }]}
          card={student}
          rowKey={({ siswa_id }) => siswa_id}
          rowName={({ Siswa }) => Siswa.nama_lengkap}
          selectedRowKeys={ids}
          onSelectedRowKeysChange={pick}
          onRowClick={({ siswa_id }) => pick(toggled(ids, siswa_id))}
        />
      </div>
      <ModalFooter>
        <AppButton variant="outline" onClick={() => guard(onClose)}>
          Batal
        </AppButton>
        <AppButton isLoading={write.isPending} onClick={create}>
          Terbitkan untuk {ids.length} Siswa
        </AppButton>
      </ModalFooter>
    </Modal>
  )
}
