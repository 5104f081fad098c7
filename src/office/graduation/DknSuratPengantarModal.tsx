/*
 * Takes a cover letter from form to preview to issued document. The typed values live above both
 * steps, so going back to the form loses nothing, and the presence of a previewed letter decides
 * which step is drawn. The preview asks the server for a draft; issuing sends the same request
 * with the officials added. Issuing can start from the button or from leaving the preview, and
 * both go through one shared promise so that one letter results.
 */
import { useRef, useState, type ChangeEvent } from 'react'
import { flushSync } from 'react-dom'
import toast from 'react-hot-toast'

import { educationOffice } from '@/core/installation'
import { errorText } from '@/core/request'
import { getTenantToday } from '@/core/time'
import { toastWarning } from '@/core/toasts'
import { usePrintHeaderData } from '@/print/letterhead/usePrintHeaderData'
import { UniversalDocumentModal } from '@/print/preview/UniversalDocument'
import { AppButton } from '@/ui/controls/AppButton'
import { AppInput } from '@/ui/controls/AppInput'
import { DatePicker } from '@/ui/controls/DatePicker'
import { SimpleFormField } from '@/ui/controls/FieldFrame'
import { TabSwitcher } from '@/ui/controls/Tabs'
import { Modal, ModalBody, ModalFooter } from '@/ui/dialog/Modal'
import { AppAlert, AppAlertTitle } from '@/ui/feedback/AppAlert'

import { DknSuratPengantarSheet } from './DknSuratPengantarSheet'
import type { DknSuratPengantar } from './rules'
import { useIssuePengantar, usePreviewPengantar } from './writes'

type Props = { onClose: () => void; tahunPelajaranId?: string; jurusanId?: string; kelasId?: string }

const title = 'Surat Pengantar Penyerahan DKN ke Dinas Pendidikan'
const subtitle = 'Dokumen resmi pengantar penyerahan berkas kelulusan ke Cabang Dinas Wilayah (KCD)'
const steps = [
  { id: 'FORM', label: '1. Konfigurasi Surat Pengantar' },
  { id: 'PREVIEW', label: '2. Pratinjau Lembar Surat Dinas' },
] as const

/**
 * Blank text becomes undefined, so an optional field counts as not given: '  ' yields undefined
 * and ' 12 ' yields '12'.
 */
const given = (text?: string | null) => text?.trim() || undefined
/**
 * Builds an error handler for a given heading. The reason goes on a second line, and trim removes
 * the line break when there is none.
 */
const tellFailure = (what: string) => (error: unknown) => toast.error(`${what}\n${errorText(error, '')}`.trim())

export default function DknSuratPengantarModal({ onClose, tahunPelajaranId, jurusanId, kelasId }: Props) {
  // The initialiser runs once, so the date is that of opening the dialog and is not worked out
  // again on each render.
  const [typed, setTyped] = useState(() => ({
    tujuan_dinas: educationOffice.head,
    alamat_dinas: educationOffice.address,
    nomor: '',
    tanggal_surat: getTenantToday(),
    lampiran: '1 (Satu) Berkas',
    catatan: '',
    pengawas: '',
    pengawasNip: '',
  }))
  // The deputy head as reported by a preview. It is not a form field, but is sent along when the
  // letter is issued.
  const [deputy, setDeputy] = useState<DknSuratPengantar['pejabat']['waka_kurikulum']>()
  /** The preview on screen; nothing while the form is. */
  const [letter, show] = useState<DknSuratPengantar>()
  const preview = usePreviewPengantar()
  const issue = useIssuePengantar()
  const { tenantInfo } = usePrintHeaderData()

  // What remains in always is sent as typed, even when empty: addressee, address, date and
  // attachment. The supervisor's fields are taken out because they go only with the issue request,
  // under other names.
  const { nomor, catatan, pengawas, pengawasNip, ...always } = typed
  // Preview and issue both start from this object, so a field added here reaches both.
  const request = {
    tahun_pelajaran_id: given(tahunPelajaranId),
    jurusan_id: given(jurusanId),
    kelas_id: given(kelasId),
    ...always,
    nomor_surat_manual: given(nomor),
    catatan_pengantar: given(catatan),
  }

  function showPreview() {
    // The addressee is the one field demanded here. The form's button and the preview tab both
    // come through this function, so neither skips the check.
    if (!typed.tujuan_dinas.trim()) return void toastWarning('Tujuan cabang dinas wajib diisi')
    preview.mutate(request, {
      onSuccess: ({ data }) => {
        // Once a name is known it is kept; later previews do not replace it.
        if (!deputy?.nama) setDeputy(data.pejabat.waka_kurikulum)
        show(data)
      },
      onError: tellFailure('Gagal memuat pratinjau surat pengantar'),
    })
  }

  // A second click on the way out finds the first one's letter.
  const issuing = useRef<Promise<unknown>>(undefined)
  // The promise is stored in the same step that starts the request, before any render could
  // disable a button. A second caller gets the same promise, and after a success it stays, so
  // leaving the preview later issues nothing more.
  const file = () =>
    (issuing.current ??= issue
      .mutateAsync({
        ...request,
        waka_kurikulum_nama: given(deputy?.nama),
        waka_kurikulum_nip: given(deputy?.nip),
        pengawas_pembina_nama: given(pengawas),
        pengawas_pembina_nip: given(pengawasNip),
      })
      .then(({ data }) => {
        // The reply may lack a number; the sheet then keeps the one from the preview and the toast
        // points to the agenda. If the preview has been closed meanwhile, shown is undefined and
        // stays so, which keeps the form from being replaced.
        const number = data?.nomor_surat
        // The sheet is printed as soon as this is done.
        flushSync(() => show((shown) => shown && { ...shown, nomor_surat: number || shown.nomor_surat }))
        toast.success(`Surat Pengantar DKN berhasil diterbitkan!\nNomor: ${number || 'Tercatat di Agenda Keluar'}`)
      })
      .catch((error) => {
        // A failed attempt is forgotten, so the next one sends a new request instead of returning
        // the old failure. The error is thrown on because the callers must learn that no letter
        // was issued.
        issuing.current = undefined
        throw error
      }))

  // The active tab follows from the letter, so it moves to the preview only when the draft has
  // arrived, not at the click.
  const tabs = (
    <TabSwitcher
      aria-label="Langkah"
      options={steps}
      activeTab={letter ? 'PREVIEW' : 'FORM'}
      onChange={(step) => (step === 'FORM' ? show(undefined) : showPreview())}
    />
  )

  // Once issued, the tabs and buttons give way to the registered number, so there is no way back
  // to editing from here. The issue button closes the dialog only on success; a failure shows a
  // toast and leaves the preview open.
  if (letter) {
    return (
      <UniversalDocumentModal
        {...{ title, subtitle, onClose }}
        allowLogoToggles
        beforeLeaving={file}
        subHeader={
          issue.isSuccess ? (
            <p className="text-sm text-muted">Tercatat di agenda surat keluar dengan nomor {letter.nomor_surat}.</p>
          ) : (
            <div className="flex w-full flex-wrap items-center gap-2">
              {tabs}
              <div className="ml-auto flex gap-2">
                <AppButton variant="outline" disabled={issue.isPending} onClick={() => show(undefined)}>
                  Edit Data
                </AppButton>
                <AppButton
                  variant="success"
                  isLoading={issue.isPending}
                  onClick={() => void file().then(onClose, tellFailure('Gagal menerbitkan surat pengantar dinas'))}
                >
                  Terbitkan & Simpan Arsip
                </AppButton>
              </div>
              <AppAlert variant="info" size="sm" className="w-full">
                <AppAlertTitle>Pratinjau Surat Pengantar Dinas Telah Siap</AppAlertTitle>
                Periksa kebenaran isi dokumen sebelum menerbitkan nomor registrasi dan mencetak.
              </AppAlert>
            </div>
          )
        }
      >
        <DknSuratPengantarSheet data={letter} tenantInfo={tenantInfo} />
      </UniversalDocumentModal>
    )
  }

  // A plain function and not a component, so the inputs keep their identity, and with it the
  // focus, while typing. The name must be a key of the typed values, which lets the compiler catch
  // a misspelt field.
  const input = (name: keyof typeof typed, label: string, placeholder: string) => (
    <AppInput
      label={label}
      placeholder={placeholder}
      value={typed[name]}
      onChange={({ target }: ChangeEvent<HTMLInputElement>) => setTyped({ ...typed, [name]: target.value })}
    />
  )
  // The date picker hands over the value itself rather than an event, which is why it does not use
  // the helper.
  return (
    <Modal title={title} description={subtitle} size="4xl" onClose={onClose}>
      <div className="mb-4">{tabs}</div>
      <ModalBody>
        {input('tujuan_dinas', 'Tujuan Surat (Instansi / KCD)', 'Contoh: Kepala Cabang Dinas Pendidikan Wilayah IV')}
        {input('alamat_dinas', 'Alamat Instansi / KCD', 'Contoh: Jl. Merdeka No. 10, Purwakarta')}
        {input('nomor', 'Nomor Surat (Opsional / Manual)', 'Kosongkan untuk penomoran baku otomatis 421.5/...')}
        <SimpleFormField label="Tanggal Surat">
          <DatePicker value={typed.tanggal_surat} onChange={(tanggal_surat) => setTyped({ ...typed, tanggal_surat })} />
        </SimpleFormField>
        {input('lampiran', 'Keterangan Lampiran', '1 (Satu) Berkas')}
        {input('catatan', 'Catatan Tambahan (Opsional)', 'Keterangan khusus rapat kelulusan')}
        <h3 className="col-span-full font-semibold">Identitas Pejabat Penandatangan Tambahan (Opsional)</h3>
        {input('pengawas', 'Nama Pengawas Pembina Dinas', 'Nama Pengawas Pembina')}
        {input('pengawasNip', 'NIP Pengawas Pembina', '19xxxxxxxxxxxxxx')}
      </ModalBody>
      <ModalFooter>
        <AppButton variant="outline" onClick={onClose}>
          Batal
        </AppButton>
        <AppButton isLoading={preview.isPending} onClick={showPreview}>
          Lihat Pratinjau Surat
        </AppButton>
      </ModalFooter>
    </Modal>
  )
}
