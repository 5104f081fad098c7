/*
 * Two dialogs that send a file about a student: one attaches a document, the other completes an
 * exit. Each keeps its own input in state, checks it in send and hands it to a write hook, whose
 * success runs finish. Both are drawn inside SendingDialog, which owns the form, the error alert
 * and the footer. While a write is pending the dialog cannot be closed, and after a failure the
 * input stays for another try.
 */
import { useState, type ReactNode, type SyntheticEvent } from 'react'
import toast from 'react-hot-toast'

import { errorText, isRefusal } from '@/core/request'
import { AppButton } from '@/ui/controls/AppButton'
import { AppInput, Textarea } from '@/ui/controls/AppInput'
import { FieldFrame } from '@/ui/controls/FieldFrame'
import { FileDrop } from '@/ui/controls/FileDrop'
import { Select } from '@/ui/controls/Select'
import { Modal, ModalFooter } from '@/ui/dialog/Modal'
import { AppAlert } from '@/ui/feedback/AppAlert'

import { useAttach, useExit } from './writes'

type Props = { isOpen: boolean; siswaId: string; onClose: () => void; onSuccess?: () => void }

/**
 * The values are sent as the kategori of the upload, and the initial state of the upload dialog
 * must be one of them.
 */
const categories = [
  { value: 'SURAT_PERINGATAN', label: 'Surat Peringatan (SP)' },
  { value: 'LAPORAN_BK', label: 'Laporan Konseling/BK' },
  { value: 'SURAT_PERNYATAAN', label: 'Surat Pernyataan' },
  { value: 'LAINNYA', label: 'Dokumen Lainnya' },
]

/**
 * The exit dialog starts with KELUAR or MUTASI, so both have to stay in this list.
 */
const exitKinds = [
  { value: 'KELUAR', label: 'Keluar (Lainnya)' },
  { value: 'MUTASI', label: 'Pindah / Mutasi' },
  { value: 'DO', label: 'Dikeluarkan / Drop Out' },
]

/**
 * Spread into both file fields, so they accept the same types. Sizes are shown in units of 1024
 * bytes: 1536 bytes read as 1.5 KB, and 2 MB as 2048.0 KB.
 */
const scans = { accept: 'application/pdf,image/*', sizeText: (bytes: number) => `${(bytes / 1024).toFixed(1)} KB` }

/** Puts a warning letter, a report or a statement to a student's record. */
export function UploadSiswaDocumentModal({ isOpen, siswaId, onClose, onSuccess }: Props) {
  const [judul, setJudul] = useState('')
  const [kategori, setKategori] = useState('SURAT_PERINGATAN')
  const [file, setFile] = useState<File>()
  const attach = useAttach(siswaId)

  // The fields are emptied by hand because isOpen only hides or shows the dialog, and its state
  // outlives a closing as long as the parent keeps it mounted. The category is left at the last
  // choice. Closing by Batal does not pass through here, so a draft is kept.
  function finish() {
    setJudul('')
    setFile(undefined)
    onSuccess?.()
    onClose()
  }
  function send() {
    // One message at a time, the title first. A title of nothing but spaces counts as missing,
    // which is also how the button judges it.
    if (!judul.trim()) toast.error('Judul dokumen wajib diisi')
    else if (!file) toast.error('Pilih file berkas terlebih dahulu')
    else attach.mutate({ file, judul: judul.trim(), kategori }, { onSuccess: finish })
  }
  return (
    <SendingDialog
      title="Unggah Lampiran Baru"
      {...{ isOpen, onClose, send, write: attach }}
      failed="Gagal mengunggah dokumen"
      button={
        <AppButton type="submit" disabled={!file || !judul.trim()} isLoading={attach.isPending}>
          {attach.isPending ? 'Mengunggah...' : 'Unggah Dokumen'}
        </AppButton>
      }
    >
      <FieldFrame label="Judul Dokumen">
        <AppInput
          placeholder="Contoh: Surat Peringatan 1"
          value={judul}
          onChange={({ target }) => setJudul(target.value)}
        />
      </FieldFrame>
      <FieldFrame label="Kategori Dokumen">
        <Select options={categories} value={kategori} onChange={setKategori} />
      </FieldFrame>
      <FieldFrame label="Berkas Dokumen (PDF/Gambar)">
        <FileDrop
          {...scans}
          fileLabel="Berkas lampiran"
          title="Pilih Berkas PDF/Gambar"
          hint="Klik atau seret file ke sini"
          file={file}
          onPick={setFile}
        />
      </FieldFrame>
    </SendingDialog>
  )
}

/** The official exit, which needs the national data system's proof. */
export function CompleteSiswaExitModal({
  isOpen,
  siswaId,
  planned,
  onClose,
  onSuccess,
}: Props & { planned?: { reason?: string | null } }) {
  // Nearly everybody whose last day is known ahead goes to another school.
  const [status, setStatus] = useState(planned ? 'MUTASI' : 'KELUAR')
  // Like the status above, this takes the plan only on the first render. A plan that changes while
  // the dialog stays mounted does not overwrite what is in the field.
  const [reason, setReason] = useState(planned?.reason ?? '')
  const [file, setFile] = useState<File>()
  const exit = useExit(siswaId)

  function finish() {
    setReason('')
    setFile(undefined)
    onSuccess?.()
    onClose()
  }
  // The file is the only thing demanded here. The reason may be empty and goes out as typed;
  // useExit trims it and turns a blank one into undefined.
  function send() {
    if (file) exit.mutate({ file, status, reason }, { onSuccess: finish })
    else toast.error('Wajib mengunggah bukti pindaian Dapodik')
  }
  return (
    <SendingDialog
      title="Finalisasi Keluar Siswa"
      {...{ isOpen, onClose, send, write: exit }}
      failed="Gagal mengeluarkan siswa"
      button={
        <AppButton type="submit" variant="danger" disabled={!file} isLoading={exit.isPending}>
          {exit.isPending ? 'Memproses...' : 'Keluarkan Siswa'}
        </AppButton>
      }
    >
      <AppAlert variant="destructive" role="note">
        Peringatan: Tindakan ini akan secara permanen menonaktifkan akun LMS/login siswa, menghapus data RFID, dan
        mengubah status siswa di sistem.
      </AppAlert>
      <FieldFrame label="Jenis Status Keluar">
        <Select options={exitKinds} value={status} onChange={setStatus} />
      </FieldFrame>
      <FieldFrame label="Catatan / Alasan Keluar">
        <Textarea
          rows={3}
          placeholder="Contoh: Pindah ke sekolah lain mengikuti tugas orang tua"
          value={reason}
          onChange={({ target }) => setReason(target.value)}
        />
      </FieldFrame>
      <FieldFrame label="Unggah Bukti Dapodik (PDF/Gambar)">
        <FileDrop
          {...scans}
          fileLabel="Berkas bukti Dapodik"
          title="Pilih Bukti Dapodik"
          hint="Dokumen bukti resmi penarikan Dapodik"
          file={file}
          onPick={setFile}
        />
      </FieldFrame>
    </SendingDialog>
  )
}

type SendingProps = Pick<Props, 'isOpen' | 'onClose'> & {
  title: string
  /**
   * Only the two things the dialog reads of a write, so that mutations with different inputs both
   * fit.
   */
  write: { isPending: boolean; error: Error | null }
  failed: string
  send: () => void
  button: ReactNode
  children: ReactNode
}

function SendingDialog({ isOpen, title, write, failed, send, button, onClose, children }: SendingProps) {
  // Tells a refusal from a request that failed otherwise. A refusal is worded with the caller's
  // own text, such as "Gagal mengunggah dokumen", anything else with the one about the connection.
  const isRefused = isRefusal(write.error)
  function submit(event: SyntheticEvent) {
    // Without this the browser would submit the form itself and load the page anew. Its own field
    // checks are off through noValidate, so the toasts in send do the talking.
    event.preventDefault()
    send()
  }
  return (
    <Modal isOpen={isOpen} title={title} size="lg" disableClose={write.isPending} onClose={onClose}>
      <form noValidate onSubmit={submit}>
        <div className="grid gap-3.5">
          {children}
          {write.error && (
            <AppAlert variant="destructive">
              {errorText(write.error, isRefused ? failed : 'Koneksi bermasalah')}
            </AppAlert>
          )}
        </div>
        <ModalFooter>
          <AppButton variant="outline" disabled={write.isPending} onClick={onClose}>
            Batal
          </AppButton>
          {button}
        </ModalFooter>
      </form>
    </Modal>
  )
}
