/*
 * Issues the letter with which a student leaves for another school, or shows the filed one again
 * for printing. A student is chosen first unless the caller names one, then the record is fetched,
 * and only then does the form open with values taken from it. What is typed becomes a request that
 * feeds the preview, and issuing sends that request with the letter number the preview brought.
 * With no school typed for a student who has left or is leaving, the same form becomes a reprint
 * and looks up the filed letter in the register.
 */
import { keepPreviousData, useQuery } from '@tanstack/react-query'
import { RefreshCw } from 'lucide-react'
import { useState, type ChangeEvent } from 'react'
import toast from 'react-hot-toast'

import { useJenjang } from '@/academic/state'
import { isSame } from '@/core/edits'
import { dayOf } from '@/core/records'
import { Failure } from '@/core/request'
import { getTenantToday } from '@/core/time'
import { SmartStudentPicker } from '@/pickers/SmartStudentPicker'
import { usePrintHeaderData } from '@/print/letterhead/usePrintHeaderData'
import { useDocumentRead } from '@/print/preview/readiness'
import { UniversalDocumentModal } from '@/print/preview/UniversalDocument'
import { isStudent } from '@/students/register/rules'
import { leavesOn, type Siswa } from '@/students/rules'
import { AppButton } from '@/ui/controls/AppButton'
import { AppInput, Textarea } from '@/ui/controls/AppInput'
import { Chip } from '@/ui/controls/Chip'
import { useConfirm } from '@/ui/dialog/Confirm'
import { Modal } from '@/ui/dialog/Modal'
import { useDiscardGuard } from '@/ui/dialog/useDiscardGuard'
import { AppAlert } from '@/ui/feedback/AppAlert'
import { Reading, Spinner } from '@/ui/feedback/Feedback'

import { MutasiKeluarLetter } from './letters'
import { mutasiQueries } from './queries'
import { ALASAN_MUTASI_PRESETS, asFiled, filedLetter, isTransferred, unnamedSchool } from './rules'
import { useIssueKeluar } from './writes'

/**
 * A null or missing siswaId means that the student is still to be chosen. onSuccess runs only
 * after a letter was issued, not after a reprint.
 */
type Props = { onClose: () => void; siswaId?: string | null; onSuccess?: () => void }

const title = 'Proses Mutasi Keluar Siswa (Pindah Sekolah)'

/** Without a student it first asks for one. Every opening begins afresh. */
export default function MutasiKeluarModal(props: Props) {
  // The id is the key because ForStudent reads it only for its first state; without the key,
  // another id would leave the earlier student on screen.
  return <ForStudent key={props.siswaId} {...props} />
}

function ForStudent({ siswaId, ...props }: Props) {
  // Null becomes undefined here, so later code has a single value for "nobody chosen yet".
  const [chosen, pick] = useState(siswaId ?? undefined)
  const record = useQuery(mutasiQueries.student(chosen))
  // A cached record alone does not open the form: a fetch must have finished since this dialog
  // mounted. Transfer copies day and reason from the record just once, so an old record would
  // leave old values in its fields even after a newer one arrived.
  if (record.data && record.isFetchedAfterMount) return <Transfer {...props} student={record.data} />
  return (
    <Modal
      size="lg"
      title={title}
      description={chosen ? undefined : 'Pilih siswa yang akan pindah.'}
      onClose={props.onClose}
    >
      <div className="min-h-72">
        {chosen ? (
          <Reading query={record} name="Data siswa" />
        ) : (
          // Whoever has left by this letter is looked for again to print it.
          <SmartStudentPicker scope="global" alsoFind="transferred" onSelect={({ id }) => pick(id)} />
        )}
      </div>
    </Modal>
  )
}

function Transfer({ student, onClose, onSuccess }: Props & { student: Siswa }) {
  // Made once per mount and kept unchanged, as it is both the first content of the form and what
  // the discard guard compares with. Computing it on each render could move the date under an
  // untouched form at midnight.
  const [blank] = useState(() => {
    // A letter that is written later, or corrected, changes neither day nor reason.
    const isLeaving = !isStudent(student) || !!leavesOn(student)
    // Stored day and reason count only when isLeaving is true; otherwise anything left in the
    // record is ignored and the form starts with the first preset and today. A leaving student
    // whose record lacks one of them gets that same default for the missing one.
    return {
      school: '',
      reason: (isLeaving && student.alasan_keluar) || ALASAN_MUTASI_PRESETS[0]!,
      date: (isLeaving && dayOf(student.tanggal_keluar)) || getTenantToday(),
      recommendation: '',
      notes: '',
    }
  })
  const [typed, setTyped] = useState(blank)
  // Ties one field of typed to an input. The name is checked against the keys of typed, so a
  // misspelt field does not compile.
  const bind = (name: keyof typeof typed) => ({
    value: typed[name],
    // Copies the other fields and replaces one: with name 'school', only school changes. Both
    // element types are needed because the reason is a textarea and the rest are inputs.
    onChange: ({ target }: ChangeEvent<HTMLInputElement | HTMLTextAreaElement>) =>
      setTyped({ ...typed, [name]: target.value }),
  })
  // Derived afresh from typed on every render, so preview and issuing work from the same values.
  // Outer spaces are cut from school, recommendation and notes; "  " as a recommendation becomes
  // undefined and is left out instead of being sent as blank text. A school of spaces becomes '',
  // which counts as not typed.
  const request = {
    siswa_id: student.id,
    sekolah_tujuan: typed.school.trim(),
    alasan: typed.reason,
    tanggal_keluar: typed.date,
    no_rekomendasi_dinas: typed.recommendation.trim() || undefined,
    keterangan_tambahan: typed.notes.trim() || undefined,
  }
  // The school level goes into the preview, the example in the school field and the check for an
  // unnamed school. hasMajors decides whether presets that contain "Keahlian" are offered.
  const { jenjang, hasMajors } = useJenjang()
  // While a changed request is being read, the previous letter stays on the sheet, so it does not
  // give way to a spinner at each keystroke. The letter can therefore be a moment behind the
  // fields.
  const preview = useQuery({ ...mutasiQueries.previewKeluar(request, jenjang), placeholderData: keepPreviousData })
  useDocumentRead('Pratinjau surat', preview)
  const { tenantInfo } = usePrintHeaderData()
  const issue = useIssueKeluar()
  // There is something to lose only while the letter is not issued and a field differs from blank.
  // Typing a value and restoring it counts as no change, since contents are compared.
  const guard = useDiscardGuard(!issue.isSuccess && !isSame(typed, blank), issue.isPending)
  const confirm = useConfirm()
  // The empty object lets this run before the first answer; both names are then undefined, and
  // submit refuses to go on without a number.
  const { siswa, nomor_surat } = preview.data ?? {}
  // Typing a school is what separates the two uses. For a student who has already left, an empty
  // field means reprint, and the first letter typed turns the form back to issuing, which also
  // stops printing until the new letter is issued.
  const isReprint = !request.sekolah_tujuan && (isTransferred(student.status) || !!leavesOn(student))
  // No period is passed, so the search is not bound to the year or semester chosen on the page
  // behind. It is read only for a reprint.
  const register = useQuery({ ...mutasiQueries.bukuRegister({ tipe: 'ALL' }), enabled: isReprint })
  useDocumentRead('Buku register mutasi', register, { enabled: isReprint })
  // Stays falsy until the preview's student and the register have both arrived and an entry is
  // found.
  const filed = isReprint && siswa && register.data && filedLetter(register.data.entries, siswa)
  // A filed entry is laid over the preview, so a reprint can carry what was registered. Without
  // one, the plain preview is shown.
  const letter = preview.data && filed ? asFiled(preview.data, filed) : preview.data

  // Checks the two required fields before asking for consent, so nobody confirms a form that
  // cannot be sent. Request and number are those of the render in which the button was pressed; a
  // preview that arrives while the question is open does not change what is sent.
  async function submit() {
    if (!request.sekolah_tujuan) return toast.error('Harap masukkan nama sekolah tujuan')
    if (!request.tanggal_keluar) return toast.error('Tanggal resmi pindah wajib diisi')
    const isAgreed = await confirm({
      style: 'warning',
      title: 'PERHATIAN: Apakah Anda yakin ingin memproses mutasi keluar untuk peserta didik ini?',
      description: 'Status siswa akan diubah menjadi "MUTASI" dan dinonaktifkan dari rombongan belajar kelas.',
      confirmText: 'Ya, Terbitkan',
    })
    if (!isAgreed) return
    // The number comes only from the preview, so it is missing while the first one loads or after
    // it has failed.
    if (!nomor_surat) return toast.error('Nomor surat belum diinisialisasi')
    // The previewed number travels with the request. If this fails, the callback below does not
    // run, so the dialog stays open with everything typed still in it.
    issue.mutate(
      { ...request, nomor_surat, dossier_terlampir: true },
      {
        // The caller is told first and the dialog closed second. onClose is called directly, not
        // through the guard, as nothing unsaved remains.
        onSuccess: () => {
          onSuccess?.()
          onClose()
        },
      },
    )
  }
  return (
    <UniversalDocumentModal
      title={title}
      allowLogoToggles
      beforeLeaving={async () => {
        // Throwing is how this hook refuses. Only a reprint gets past this line, so a letter just
        // being written cannot be printed from here.
        if (!isReprint) throw new Failure('Terbitkan surat ini lebih dahulu, lalu buka lagi untuk mencetaknya.')
        // Reached only in a reprint: if no filed entry supplied a school, the letter may still
        // bear the general wording for an unnamed one, and that must not be printed.
        if (letter?.sekolah_tujuan === unnamedSchool(jenjang)) throw new Failure('Harap masukkan nama sekolah tujuan')
      }}
      onClose={() => guard(onClose)}
      subtitle={
        siswa
          ? `${siswa.nama_siswa} (NIS: ${siswa.nis || '-'} | Kelas: ${siswa.kelas || '-'})`
          : 'Dokumen Resmi Tata Usaha'
      }
      subHeader={
        <div className="grid w-full items-end gap-2 overflow-y-auto p-0.5 max-md:max-h-[38dvh] md:grid-cols-4">
          <AppAlert variant="warning" size="sm" className="col-span-full">
            <b>Konsekuensi Data Mutasi Keluar:</b> Penerbitan surat ini secara otomatis akan mengubah status peserta
            didik di database menjadi <b>MUTASI</b>, mencatat tanggal keluar resmi, dan membebaskan rombel kelas dari
            daftar presensi harian.
          </AppAlert>
          <AppInput
            label="Sekolah Tujuan Pindah *"
            placeholder={`Contoh: ${jenjang} Negeri 2 Garut`}
            {...bind('school')}
          />
          <AppInput label="Tanggal Resmi Pindah *" type="date" {...bind('date')} />
          <AppInput
            label="No. Rekomendasi Dinas Pendidikan (Opsional)"
            className="font-mono"
            placeholder="Contoh: 421.3/892-Disdik/2026"
            {...bind('recommendation')}
          />
          <AppInput
            label="Keterangan Tambahan / Berkas Lampiran"
            placeholder="Rapor asli, surat permohonan ortu"
            {...bind('notes')}
          />
          <Textarea
            label="Alasan Kepindahan"
            rows={2}
            placeholder="Tuliskan rincian alasan kepindahan..."
            {...bind('reason')}
          />
          <div className="flex flex-wrap content-end gap-1 md:col-span-3">
            {ALASAN_MUTASI_PRESETS.filter((reason) => hasMajors || !reason.includes('Keahlian')).map((reason) => (
              <Chip key={reason} isOn={reason === typed.reason} onClick={() => setTyped({ ...typed, reason })}>
                {reason}
              </Chip>
            ))}
          </div>
          <div className="col-span-full flex flex-wrap justify-between gap-2">
            <AppButton variant="ghost" disabled={preview.isFetching} onClick={() => void preview.refetch()}>
              <RefreshCw aria-hidden className={preview.isFetching ? 'animate-spin' : ''} /> Segarkan Pratinjau
            </AppButton>
            <AppButton
              variant="warning"
              disabled={!request.sekolah_tujuan || issue.isPending}
              onClick={() => void submit()}
            >
              {issue.isPending ? 'Memproses Mutasi...' : 'Terbitkan & Kunci Status Mutasi'}
            </AppButton>
          </div>
        </div>
      }
    >
      {letter ? (
        <MutasiKeluarLetter data={letter} tenantInfo={tenantInfo} />
      ) : preview.isLoading ? (
        <Spinner text="Menyusun dokumen dinas mutasi keluar..." />
      ) : (
        <p className="p-12 text-center">Gagal memuat pratinjau surat</p>
      )}
    </UniversalDocumentModal>
  )
}
