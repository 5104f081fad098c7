/*
 * Shows who the student is and offers the actions on the whole record: change the photo, sign in
 * as the student, print, reactivate, edit. One dialog state serves the camera and the print view,
 * so the two are never open together. Picker and camera hand their file to the same upload from
 * usePhotoUpload, which also decides which photo the head shows meanwhile. A false onEdit takes
 * away the photo picker, the reactivation and the edit button at once.
 */
import { LogIn, Pencil, Printer, UserCheck } from 'lucide-react'
import { lazy, Suspense, useState } from 'react'
import toast from 'react-hot-toast'

import { PhotoPicker } from '@/access/profile/embeds'
import { formatAlamat } from '@/core/format'
import { errorText } from '@/core/request'
import { normalizeStudentIdentity } from '@/students/identity/rules'
import { isAtSchool, isAttending, leavesOn, type Siswa } from '@/students/rules'
import { StudentStatusBadge } from '@/students/StudentStatusBadge'
import { useStudentTakeover } from '@/students/useStudentTakeover'
import { AppButton } from '@/ui/controls/AppButton'
import { useRowAction } from '@/ui/dialog/useRowAction'
import { OnDemand } from '@/ui/form/OnDemand'
import { PersonPhoto } from '@/ui/people/PersonPhoto'
import { photoProblem } from '@/ui/people/photoProblem'

import { StudentPhotoCameraDialog } from './cameras'
import { recordedValues } from './rules'
import { useReactivate, useStorePhoto } from './writes'

/**
 * The print view's code is fetched when it is first opened.
 */
const BiodataPrintModal = lazy(() => import('./BiodataPrintModal'))

/** Who it is, and what can be done for the student as a whole. */
export function SiswaHead({ siswa, onEdit }: { siswa: Siswa; onEdit: false | (() => void) }) {
  const { id, nama_siswa, nis, status, catatan } = siswa
  const { fotoUrl, namaKelas, namaJurusan } = normalizeStudentIdentity(siswa)
  const [dialog, open] = useState<'camera' | 'print'>()
  const close = () => open(undefined)
  const { photo, isUploading, upload } = usePhotoUpload(id, fotoUrl)
  const { takeOver, pendingId } = useStudentTakeover()
  // The button calls run with the student, and pendingId disables it while the write is under way.
  const reactivation = useRowAction(useReactivate(`Siswa ${nama_siswa} berhasil diaktifkan kembali!`), () => ({
    title: 'Aktifkan Kembali Siswa',
    description: `Kembalikan status siswa ${nama_siswa} menjadi AKTIF? Akun login LMS siswa akan diaktifkan kembali dan tanggal/alasan keluar akan dibersihkan.`,
    confirmText: 'Ya, Aktifkan',
    style: 'info',
  }))
  // In the line under the name, parts that are a bare "-" are dropped, but the first carries its
  // label and so stays: without a nis, in class "X A" and with "-" as namaJurusan, it reads "NIS:
  // - • X A". Reactivation is offered to an editor in two cases, when the student is no longer at
  // school or when leavesOn gives a day; the label speaks of cancelling the exit as long as
  // isAttending holds.
  return (
    <section className="flex card flex-wrap items-end justify-between gap-4 p-4">
      <div className="flex min-w-0 flex-1 basis-md gap-4">
        <PersonPhoto name={nama_siswa} foto={photo} variant="portrait" size="lg" />
        <div className="grid min-w-0 content-end justify-items-start gap-2">
          <div>
            <h2 className="text-xl font-semibold wrap-break-word">{nama_siswa}</h2>
            <p className="text-muted tabular-nums">
              {[`NIS: ${nis || '-'}`, namaKelas, namaJurusan].filter((part) => part !== '-').join(' • ')} •{' '}
              <StudentStatusBadge status={status} until={leavesOn(siswa)} />
            </p>
            <p className="text-sm text-muted">{siswa.is_app_installed ? '📱 Terpasang' : '🌐 Web Only'}</p>
            <p className="text-sm text-muted max-sm:hidden">{formatAlamat(recordedValues(siswa))}</p>
            {catatan && <p className="text-sm text-warning-ink">Catatan: {catatan}</p>}
          </div>
          <Suspense>
            {onEdit && (
              <PhotoPicker accept="image/*" isBusy={isUploading} onPick={upload} onCamera={() => open('camera')} />
            )}
          </Suspense>
        </div>
      </div>
      <div className="flex flex-wrap gap-2 max-sm:*:grow max-sm:[&_svg]:hidden">
        {takeOver && (
          <AppButton variant="outline" isLoading={!!pendingId} onClick={() => takeOver(siswa)}>
            {!pendingId && <LogIn aria-hidden />} Login Sebagai Siswa
          </AppButton>
        )}
        <AppButton variant="outline" onClick={() => open('print')}>
          <Printer aria-hidden /> Cetak Biodata
        </AppButton>
        {onEdit && (!isAtSchool(siswa) || leavesOn(siswa)) && (
          <AppButton variant="outline" disabled={!!reactivation.pendingId} onClick={() => reactivation.run(siswa)}>
            <UserCheck aria-hidden /> {isAttending(siswa) ? 'Batalkan Keluar' : 'Aktifkan Kembali'}
          </AppButton>
        )}
        {onEdit && (
          <AppButton onClick={onEdit}>
            <Pencil aria-hidden /> Edit Data Lengkap
          </AppButton>
        )}
      </div>
      {dialog === 'camera' && <StudentPhotoCameraDialog onCapture={upload} onClose={close} />}
      <OnDemand>{dialog === 'print' && <BiodataPrintModal siswaId={id} onClose={close} />}</OnDemand>
    </section>
  )
}

/** Files a photo, and shows it from the moment it is chosen. */
function usePhotoUpload(siswaId: string, recorded: string | null) {
  // It lies over the recorded photo only until the record names another: the wizard files photos, too.
  const [{ preview, over }, setShown] = useState<{ preview?: string; over?: string | null }>({})
  // Notes which recorded photo the preview was laid over. Say the record names a.jpg and the
  // upload returns b.jpg: b.jpg is shown over a.jpg, and as soon as the record names anything but
  // a.jpg, over no longer matches and the record's photo is shown again.
  const show = (next?: string) => setShown({ preview: next, over: recorded })
  const { mutateAsync, isPending } = useStorePhoto(siswaId)

  async function upload(file: File) {
    const problem = photoProblem(file)
    // Refused before an object address is made or a toast is opened, so there is nothing to clear
    // away.
    if (problem) return void toast.error(problem)
    const local = URL.createObjectURL(file)
    show(local)
    // The id lets the later success or error toast replace this one; without it the loading toast
    // would stay.
    const id = toast.loading('Mengunggah pas foto siswa...')
    try {
      // The preview moves from the local address to the one the server returned before the finally
      // block revokes the local one.
      show(await mutateAsync(file))
      toast.success('Pas foto siswa berhasil diunggah!', { id })
    } catch (error) {
      // With no preview left, the recorded photo comes back.
      show(undefined)
      toast.error(errorText(error, 'Gagal mengunggah foto.'), { id })
    } finally {
      // Reached after success and failure alike, and in both cases the preview has already let go
      // of this address.
      URL.revokeObjectURL(local)
    }
  }
  // At first there is no preview, so the recorded photo is used, or null if there is none.
  return {
    photo: (over === recorded && preview) || recorded,
    isUploading: isPending,
    // Gives the picker and the camera a callback that returns nothing; the errors of the upload
    // are handled within it.
    upload: (file: File) => void upload(file),
  }
}
