/*
 * Opens, holds, checks and saves what is recorded of one student's semester: absences, notes and
 * the decision on moving up. `handleOpenSummaryModal` has `readSummary` gather the stored values,
 * then fixes the student and semester in `opened` and fills the form. Typing changes only the
 * local form; `handleSummarySubmit` validates it, lets the caller merge in other people's changes,
 * and then saves. From the first opening on, the period handed out is the opened one and no longer
 * the screen's.
 */
import { useRef, useState, type SyntheticEvent } from 'react'
import toast from 'react-hot-toast'
import { z } from 'zod'

import { cache } from '@/core/cache'
import { errorText, orNull } from '@/core/request'
import { raporApi } from '@/grades/api'
import type { JobPeriod, PeriodNames } from '@/grades/papers/rules'
import { raporQueries } from '@/grades/queries'
import type { ClassPeriod, HomeroomNotes, KnownAbsences, Leger } from '@/grades/rules'
import { useSaveRaporSummary } from '@/grades/writes'

import { decisionOf, type RaporCetakStudent } from './rules'

/**
 * Absences must be real numbers, so an emptied field that arrives as NaN is refused as not a
 * number. Both bounds are included: 365 passes and 366 fails. A default fills in only for
 * undefined.
 */
export const raporSummarySchema = z.object({
  sakit: z.number('Sakit harus angka').min(0, 'Sakit tidak boleh negatif').max(365, 'Sakit maksimal 365 hari'),
  izin: z.number('Izin harus angka').min(0, 'Izin tidak boleh negatif').max(365, 'Izin melebih batas 365 hari'),
  alpa: z.number('Alpa harus angka').min(0, 'Alpa tidak boleh negatif').max(365, 'Alpa maksimal 365 hari'),
  catatan_wali: z.string().max(500, 'Catatan maksimal 500 karakter').default(''),
  keputusan_transisi: z.string().max(200, 'Keputusan maksimal 200 karakter').default(''),
  catatan_kokurikuler: z.string().max(1000, 'Catatan kokurikuler maksimal 1000 karakter').default(''),
})

export type Summary = z.output<typeof raporSummarySchema>

/**
 * Absences come twice: those recorded for the report itself, and those counted from daily
 * attendance as a reference.
 */
type Recorded = KnownAbsences & HomeroomNotes & { referensi_absensi_harian: KnownAbsences }

/** The form as it opens for a student. */
function summaryOf(row: Recorded, isGenap: boolean): Summary {
  const { catatan_wali, catatan_kokurikuler, referensi_absensi_harian: daily } = row
  // A recorded 0 is kept, since only null or undefined falls through. With nothing recorded and 2
  // in the daily count the form opens with 2; with 0 recorded and 2 counted it opens with 0.
  const days = (kind: keyof typeof daily) => row[kind] ?? daily[kind] ?? 0
  const keputusan_transisi = isGenap ? decisionOf(row.keputusan_transisi) : ''
  const absences = { sakit: days('sakit'), izin: days('izin'), alpa: days('alpa') }
  return { ...absences, catatan_wali, catatan_kokurikuler, keputusan_transisi }
}

/** Before its first grades a class may have no ledger: then the student's own report tells what is recorded already. */
export async function readSummary(
  ledger: Leger | undefined,
  row: RaporCetakStudent,
  { tahun_pelajaran_id, semester_id }: Partial<ClassPeriod>,
  isGenap: boolean,
) {
  const entry = ledger?.students.find(({ siswa_id }) => siswa_id === row.id)
  // A ledger entry spares the request. Without a full period there is nothing to ask for, so the
  // row itself has to do.
  if (entry || !tahun_pelajaran_id || !semester_id) return summaryOf(entry ?? row, isGenap)
  const detail = await raporApi.getRaporDetail({ siswa_id: row.id, tahun_pelajaran_id, semester_id }).catch(orNull)
  // Later spreads win: the report's fields replace the row's, and the figures inside `absensi` are
  // lifted to the top level, where `summaryOf` looks for them.
  return summaryOf(detail ? { ...row, ...detail, ...detail.absensi } : row, isGenap)
}

const blank: Summary = { sakit: 0, izin: 0, alpa: 0, catatan_wali: '', keputusan_transisi: '', catatan_kokurikuler: '' }

export type RaporSummaryForm = ReturnType<typeof useRaporSummaryForm>

type Semester = { period: JobPeriod & PeriodNames; isGenap?: boolean }

/** What the homeroom teacher records of one student's semester. */
export function useRaporSummaryForm({
  selectedKelas,
  graduates = false,
  ...desk
}: Semester & {
  selectedKelas: string
  /** Whether the class leaves the school with this year. */
  graduates?: boolean
}) {
  const [isSummaryModalOpen, setIsSummaryModalOpen] = useState(false)
  // Where the school goes on to its next semester meanwhile, a form stays with the one that it was opened in.
  const [opened, setOpened] = useState<Semester & { selectedStudent: RaporCetakStudent }>()
  const { period, isGenap = false } = opened ?? desk
  const selectedStudent = opened?.selectedStudent
  const [summaryForm, setForm] = useState(blank)
  const [formErrors, setErrors] = useState<Partial<Record<keyof Summary, string>>>({})
  const save = useSaveRaporSummary()
  // The row whose opening is still awaited. A ref, because the code after the await must see the
  // latest click and not the value from its own render.
  const asked = useRef<RaporCetakStudent>(undefined)
  const legerIn = ({ tahunPelajaranId, semesterId }: JobPeriod) => ({
    kelas_id: selectedKelas,
    tahun_pelajaran_id: tahunPelajaranId,
    semester_id: semesterId,
  })

  async function handleOpenSummaryModal(row: RaporCetakStudent) {
    asked.current = row
    try {
      const ids = legerIn(desk.period)
      // Looks only at what the cache already holds and starts no read. The key comes from the same
      // `raporQueries.leger`, so it matches a ledger that was read for these ids.
      const ledger = cache.getQueryData(raporQueries.leger(ids).queryKey)
      const summary = await readSummary(ledger, row, ids, !!desk.isGenap)
      // Another student's notes have been asked for since, or these twice.
      if (asked.current !== row) return
      // Two clicks on one row both pass the identity check until this is cleared. The first to
      // finish fills the form; the second then finds undefined and leaves, so it can't overwrite
      // what has been typed since.
      asked.current = undefined
      setOpened({ ...desk, selectedStudent: row })
      setForm(summary)
      setErrors({})
      setIsSummaryModalOpen(true)
    } catch (error) {
      toast.error(errorText(error, 'Catatan gagal dimuat. Coba lagi.'))
    }
  }

  function handleSummaryFormChange<Field extends keyof Summary>(field: Field, value: Summary[Field]) {
    setForm((form) => ({ ...form, [field]: value }))
    // Only the edited field loses its message; the others keep theirs until the next submit or
    // opening.
    setErrors((errors) => ({ ...errors, [field]: undefined }))
  }

  /** `merge` brings in what others have written meanwhile, or nothing if the user goes back. */
  async function handleSummarySubmit(event: SyntheticEvent, merge: (typed: Summary) => Promise<Summary | undefined>) {
    event.preventDefault()
    const { tahunPelajaranId: tahun_pelajaran_id, semesterId: semester_id } = period
    if (!selectedStudent || !tahun_pelajaran_id || !semester_id)
      return void toast.error('Data kelas / semester belum lengkap')
    const { data, error } = raporSummarySchema.safeParse(summaryForm)
    if (error) {
      // Keyed by the first part of each path, so a field with several issues keeps the last
      // message. An `alpa` of 400 gives `{ alpa: 'Alpa maksimal 365 hari' }`.
      setErrors(Object.fromEntries(error.issues.map(({ path, message }) => [path[0], message])))
      return void toast.error('Mohon periksa kembali input form Anda')
    }
    // In the even semester an empty decision is sent as 'NAIK'; in the other one it is sent empty,
    // whatever the form holds. The values merged are the validated ones.
    const merged = await merge({ ...data, keputusan_transisi: isGenap ? data.keputusan_transisi || 'NAIK' : '' })
    // Going back leaves the dialog open with the typed values untouched.
    if (!merged) return
    const whose = { siswa_id: selectedStudent.id, kelas_id: selectedKelas, tahun_pelajaran_id, semester_id }
    save.mutate(
      { ...whose, ...merged },
      {
        // The dialog closes only on success, so after a failure the user can submit the same input
        // again.
        onSuccess: () => {
          toast.success('Rekap absensi & catatan wali kelas berhasil disimpan')
          setIsSummaryModalOpen(false)
        },
        onError: (failure) => toast.error(`Gagal menyimpan catatan: ${errorText(failure)}`),
      },
    )
  }

  return {
    period,
    isGenap,
    graduates,
    leger: legerIn(period),
    isSummaryModalOpen,
    setIsSummaryModalOpen,
    selectedStudent,
    summaryForm,
    formErrors,
    handleOpenSummaryModal,
    handleSummaryFormChange,
    handleSummarySubmit,
    isSavingSummary: save.isPending,
  }
}
