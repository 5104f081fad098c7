/*
 * Leads through a bulk import in two steps: download the template, then send the filled-in
 * workbook. Two separate mutations carry the work, so downloading the template does not disturb an
 * upload. There is no step counter: once the upload's answer holds a result, the tally takes the
 * place of the file area. While the upload runs, closing, cancelling and changing the file are
 * blocked.
 */
import { useMutation } from '@tanstack/react-query'
import { Download } from 'lucide-react'
import { useState } from 'react'
import toast from 'react-hot-toast'

import { saveFile } from '@/core/files'
import { sarprasApi } from '@/facilities/api'
import type { AssetImportResult } from '@/facilities/rules'
import { useImportAssets } from '@/facilities/writes'
import { DetailRow } from '@/ui/cards/SectionCard'
import { AppButton } from '@/ui/controls/AppButton'
import { FileDrop } from '@/ui/controls/FileDrop'
import { Modal, ModalFooter } from '@/ui/dialog/Modal'

/**
 * The registered MIME type of .xlsx workbooks.
 */
const WORKBOOK = 'application/vnd.openxmlformats-officedocument.spreadsheetml.sheet'
/**
 * Caps the list on screen, not the count: with 60 errors, 50 are listed and a last line says that
 * 10 more exist.
 */
const SHOWN_ERRORS = 50

/**
 * The download is awaited before anything is saved, so a failure rejects, no file is written and
 * the mutation shows its toast.
 */
const saveTemplate = async () =>
  saveFile(new Blob([await sarprasApi.downloadImportTemplate()], { type: WORKBOOK }), 'template_import_aset.xlsx')

/** Sends a filled-in workbook. The server makes the template and reads the rows. */
export function AssetImportModal({ onClose }: { onClose: () => void }) {
  // Undefined means that nothing is chosen, which keeps the import button disabled.
  const [file, setFile] = useState<File>()
  const template = useMutation({ mutationFn: saveTemplate, onError: () => toast.error('Gagal mengunduh template') })
  const upload = useImportAssets()
  // The outer `data` is the mutation's answer, the inner one the import result. The result may be
  // null, in which case the dialog stays at the upload step.
  const result = upload.data?.data

  // Takes a file over from the drop area. A refused file leaves the earlier choice in place.
  function choose(next: File) {
    // `accept` merely guides the browser's file dialog, so the name is checked here again. The
    // pattern looks at the end: `aset.xls` and `aset.xlsx` pass, `aset.xlsx.csv` does not.
    if (!/\.xlsx?$/.test(next.name)) return void toast.error('Format file harus Excel (.xlsx atau .xls)')
    setFile(next)
    // The state of an earlier attempt belongs to the earlier file, so a new choice starts from a
    // clean mutation.
    upload.reset()
  }

  // An upload cannot be withdrawn from here, so the dialog stays open until the answer is in.
  // Closing early would lose the tally and the list of failed rows.
  return (
    <Modal title="Impor Aset Massal" size="xl" disableClose={upload.isPending} onClose={onClose}>
      <section className="grid justify-items-start gap-2">
        <h3 className="font-semibold">Langkah 1: Unduh Template</h3>
        <p className="text-muted">
          Gunakan format Excel standar kami agar data dapat terbaca dengan sempurna oleh sistem.
        </p>
        <AppButton variant="outline" isLoading={template.isPending} onClick={() => template.mutate()}>
          {!template.isPending && <Download aria-hidden />} Unduh Template .xlsx
        </AppButton>
      </section>
      {result ? (
        <>
          <Tally {...result} />
          <ModalFooter>
            <AppButton onClick={onClose}>Tutup Selesai</AppButton>
          </ModalFooter>
        </>
      ) : (
        <>
          <section className="mt-5 grid gap-2">
            <h3 className="font-semibold">Langkah 2: Unggah File</h3>
            <FileDrop
              file={file}
              title="Klik atau geser file ke sini"
              hint="Mendukung file Excel (.xlsx, .xls)"
              sizeText={(bytes) => `${(bytes / 1024).toFixed(1)} KB`}
              fileLabel="File aset"
              accept=".xlsx, .xls"
              disabled={upload.isPending}
              onPick={choose}
            />
            {file && (
              <AppButton
                variant="ghost"
                size="sm"
                className="justify-self-start"
                disabled={upload.isPending}
                onClick={() => setFile(undefined)}
              >
                Ganti File
              </AppButton>
            )}
          </section>
          <ModalFooter>
            <AppButton variant="outline" disabled={upload.isPending} onClick={onClose}>
              Batal
            </AppButton>
            <AppButton disabled={!file} isLoading={upload.isPending} onClick={() => file && upload.mutate(file)}>
              {upload.isPending ? 'Memproses...' : 'Proses Import'}
            </AppButton>
          </ModalFooter>
        </>
      )}
    </Modal>
  )
}

/**
 * `skipped` may be absent from the answer and then counts as 0. `errors` may be absent too:
 * `undefined > 0` is false, so the details are simply not drawn. The failure count turns red from
 * 1 upwards.
 */
const Tally = ({ created, updated, skipped = 0, failed, errors }: AssetImportResult) => (
  <section className="mt-5 grid gap-2">
    <h3 className="font-semibold">Import Selesai!</h3>
    <p className="text-muted">Data inventaris Anda telah diperbarui.</p>
    <div className="grid grid-cols-4 gap-2">
      <DetailRow label="Baru" value={created} />
      <DetailRow label="Update" value={updated} />
      <DetailRow label="Tidak Berubah" value={skipped} />
      <DetailRow label="Gagal" value={failed} valueClassName={failed ? 'text-danger-ink' : ''} />
    </div>
    {errors?.length > 0 && (
      <>
        <h4 className="font-semibold">Detail Kesalahan:</h4>
        <ul className="max-h-48 overflow-y-auto rounded-md bg-danger-soft p-3 text-sm text-danger-ink">
          {errors.slice(0, SHOWN_ERRORS).map((error, i) => (
            // oxlint-disable-next-line react/no-array-index-key -- the list never changes
            <li key={i}>{error}</li>
          ))}
          {errors.length > SHOWN_ERRORS && <li>... dan {errors.length - SHOWN_ERRORS} error lainnya</li>}
        </ul>
      </>
    )}
  </section>
)
