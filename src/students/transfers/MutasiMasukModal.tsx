/*
 * Receives a student from another school and issues the letter of acceptance. The student is
 * either typed in or picked from those on record, and the picker fills several fields at once.
 * Every change flows through a debounced request into a preview, which also brings the letter
 * number that issuing needs. After success the form disappears, the preview stops reading, and the
 * same dialog stays open with the issued letter for printing.
 */
import { keepPreviousData, useQuery } from '@tanstack/react-query'
import { useMemo, useState, type ChangeEvent } from 'react'
import toast from 'react-hot-toast'

import { useKelasOptions } from '@/academic/classes/queries'
import { useDebounce } from '@/core/debounce'
import { isSame } from '@/core/edits'
import { withPlainQuotes } from '@/core/format'
import { Failure } from '@/core/request'
import { getTenantToday } from '@/core/time'
import { KelasSelect } from '@/pickers/selects'
import { SmartStudentPicker } from '@/pickers/SmartStudentPicker'
import { usePrintHeaderData } from '@/print/letterhead/usePrintHeaderData'
import { useDocumentRead } from '@/print/preview/readiness'
import { UniversalDocumentModal } from '@/print/preview/UniversalDocument'
import { isAtSchool } from '@/students/rules'
import { AppButton } from '@/ui/controls/AppButton'
import { AppInput } from '@/ui/controls/AppInput'
import { FieldFrame } from '@/ui/controls/FieldFrame'
import { useConfirm } from '@/ui/dialog/Confirm'
import { useDiscardGuard } from '@/ui/dialog/useDiscardGuard'
import { Spinner } from '@/ui/feedback/Feedback'

import { MutasiMasukLetter } from './letters'
import { mutasiQueries } from './queries'
import { useIssueMasuk } from './writes'

/**
 * onSuccess runs as soon as the letter is issued, while this dialog is still open; closing is left
 * to the user.
 */
type Props = { onClose: () => void; onSuccess?: () => void }

export default function MutasiMasukModal({ onClose, onSuccess }: Props) {
  // Fixed when the dialog mounts, and later compared with typed to see whether anything would be
  // lost on closing.
  const [blank] = useState(() => ({
    siswaId: '',
    /** Where the school has the student by now. */
    presentClass: '',
    name: '',
    nisn: '',
    school: '',
    kelasId: '',
    date: getTenantToday(),
    recommendation: '',
    notes: '',
  }))
  const [typed, setTyped] = useState(blank)
  // Ties one text field of typed to an input; the class is set apart, since its picker hands over
  // an id and not an event.
  const bind = (name: keyof typeof typed) => ({
    value: typed[name],
    onChange: ({ target }: ChangeEvent<HTMLInputElement>) => setTyped({ ...typed, [name]: target.value }),
  })
  // Only the id is kept in typed; name and level are looked up here. Until the list is loaded or a
  // class is chosen this is undefined, which gives an empty kelas_tujuan that submit refuses.
  const kelas = useKelasOptions().rawList.find(({ id }) => id === typed.kelasId)
  // Memoised so that a render without new input passes the same object to the debounce; a new
  // object each time would look like a change. An empty siswaId becomes undefined, which marks a
  // student who was not picked from the records. Name and school become '' when only spaces were
  // typed, and submit tests for exactly that.
  const request = useMemo(
    () => ({
      siswa_id: typed.siswaId || undefined,
      nama_siswa: withPlainQuotes(typed.name).trim(),
      nisn: typed.nisn.trim() || undefined,
      sekolah_asal: typed.school.trim(),
      kelas_tujuan: kelas?.nama_kelas.trim() ?? '',
      tingkat: kelas?.tingkat,
      tanggal_masuk: typed.date,
      no_rekomendasi_dinas: typed.recommendation.trim() || undefined,
      keterangan_tambahan: typed.notes.trim() || undefined,
    }),
    [typed, kelas],
  )
  // Must stand before the preview, whose enabled flag depends on whether issuing has succeeded.
  const issue = useIssueMasuk()
  const confirm = useConfirm()
  // After success nothing is left to discard, although typed still differs from blank.
  const guard = useDiscardGuard(!issue.isSuccess && !isSame(typed, blank), issue.isPending)
  // Once issued, the letter stays to be printed: another preview would take the next number.
  const preview = useQuery({
    ...mutasiQueries.previewMasuk(useDebounce(request, 300)),
    placeholderData: keepPreviousData,
    enabled: !issue.isSuccess,
    gcTime: 0,
  })
  // The preview keeps no cache once unused (gcTime 0), so opening the dialog again asks for a new
  // letter and number instead of showing the last one.
  useDocumentRead('Pratinjau surat', preview)
  // After a lost answer it may be an earlier preview's.
  const issued = issue.data && { nomor_surat: issue.data.data?.nomor_surat || issue.variables.nomor_surat }
  const { tenantInfo } = usePrintHeaderData()

  // One chain of conditions, so only the first problem is reported: with name and school both
  // empty, the message is about the name. The request is sent only when every check has passed.
  async function submit() {
    // Read before the question to the user, so the number sent is the one known at the click, even
    // if the preview changes meanwhile.
    const nomor_surat = preview.data?.nomor_surat
    // The last condition asks for consent only if presentClass is filled: '' goes straight to
    // issuing, while "VII A" first warns that class, previous school and entry date will be
    // replaced. When issuing fails, the preview is read again, so that the next try does not
    // depend on the number just refused.
    if (!request.nama_siswa) toast.error('Nama siswa wajib diisi')
    else if (!request.sekolah_asal) toast.error('Nama sekolah asal wajib diisi')
    else if (!nomor_surat) toast.error('Nomor surat belum diinisialisasi')
    else if (!request.kelas_tujuan || !request.tanggal_masuk) toast.error('Kelas tujuan dan tanggal masuk wajib diisi')
    else if (
      !typed.presentClass ||
      (await confirm({
        style: 'warning',
        title: `${request.nama_siswa} sudah aktif di kelas ${typed.presentClass}`,
        description: 'Kelas, sekolah asal, dan tanggal masuknya akan diganti dengan isian surat ini.',
        confirmText: 'Ya, Ganti',
      }))
    )
      issue.mutate(
        { ...request, nomor_surat },
        { onSuccess: () => onSuccess?.(), onError: () => void preview.refetch() },
      )
  }
  // Once issued, the form is left out and only the letter remains. The issued number is spread
  // over the preview's data and wins over the previewed one; before that, issued is undefined and
  // adds nothing.
  return (
    <UniversalDocumentModal
      title="Penerimaan Siswa Pindahan (Mutasi Masuk)"
      subtitle={issue.isSuccess ? 'Surat telah diterbitkan dan siap dicetak.' : 'Dokumen Resmi Tata Usaha'}
      allowLogoToggles
      beforeLeaving={async () => {
        // Printing opens up in this same dialog after success, so it need not be opened again.
        if (!issue.isSuccess) throw new Failure('Terbitkan surat ini lebih dahulu, lalu cetak.')
      }}
      onClose={() => guard(onClose)}
      subHeader={
        !issue.isSuccess && (
          <div className="grid w-full items-end gap-2 overflow-y-auto p-0.5 max-md:max-h-[38dvh] md:grid-cols-4">
            <FieldFrame label="Siswa Sudah Terdata (Opsional)" htmlFor="known-student">
              {typed.siswaId ? (
                <AppButton
                  variant="outline"
                  onClick={() => setTyped({ ...typed, siswaId: '', presentClass: '', name: '', nisn: '' })}
                >
                  Lepas pilihan siswa
                </AppButton>
              ) : (
                <SmartStudentPicker
                  id="known-student"
                  scope="global"
                  // Some come back who have left.
                  alsoFind="former"
                  onSelect={({ id, nama_siswa: name, nisn, status, Kelas }) => {
                    // Refused before anything is stored, so the form stays as it was and another
                    // student can be picked.
                    if (['LULUS', 'MENINGGAL'].includes(status))
                      return void toast.error(`${name} tidak dapat diterima kembali. Periksa status siswa ini.`)
                    // Filled only when the student is at school and has a class. Someone who has
                    // left may still carry an old class in the record; that gives '' here, so
                    // submit asks no question about replacing it.
                    const presentClass = (isAtSchool({ status }) && Kelas?.nama_kelas) || ''
                    // These four fields belong together, and the button that releases the choice
                    // empties the same four. School, class and dates typed earlier are kept. The
                    // name is locked while a student is chosen, but the NISN can still be
                    // corrected.
                    setTyped({ ...typed, siswaId: id, presentClass, name, nisn })
                  }}
                />
              )}
            </FieldFrame>
            <AppInput label="Nama Siswa *" disabled={!!typed.siswaId} {...bind('name')} />
            <AppInput label="NISN" inputMode="numeric" {...bind('nisn')} />
            <AppInput label="Sekolah Asal *" {...bind('school')} />
            <FieldFrame label="Kelas Tujuan *" htmlFor="receiving-class">
              <KelasSelect
                id="receiving-class"
                value={typed.kelasId}
                onValueChange={(kelasId) => setTyped({ ...typed, kelasId })}
              />
            </FieldFrame>
            <AppInput label="Tanggal Masuk *" type="date" {...bind('date')} />
            <AppInput label="No. Rekomendasi Dinas (Opsional)" {...bind('recommendation')} />
            <AppInput label="Keterangan Tambahan" {...bind('notes')} />
            <AppButton
              variant="success"
              className="col-span-full justify-self-end"
              isLoading={issue.isPending}
              onClick={() => void submit()}
            >
              Terbitkan & Terima Siswa
            </AppButton>
          </div>
        )
      }
    >
      {preview.data ? (
        <MutasiMasukLetter data={{ ...preview.data, ...issued }} tenantInfo={tenantInfo} />
      ) : preview.isLoading ? (
        <Spinner />
      ) : (
        <p className="p-12 text-center">Gagal memuat pratinjau surat</p>
      )}
    </UniversalDocumentModal>
  )
}
