/*
 * Registers members from an Excel file and reports how many were saved and which rows failed.
 * Starting the import runs one mutation that parses the picked file, sends the usable rows and
 * merges the rows refused in parsing with those that failed in saving. Outcome shows the merged
 * result. Closing, cancelling and picking a file stay locked for the whole run.
 */
import { useMutation } from '@tanstack/react-query'
import { Download } from 'lucide-react'
import { useState } from 'react'

import { errorText, Failure } from '@/core/request'
import { AppButton } from '@/ui/controls/AppButton'
import { FileDrop } from '@/ui/controls/FileDrop'
import { Modal, ModalFooter } from '@/ui/dialog/Modal'
import { AppAlert } from '@/ui/feedback/AppAlert'

import type { MemberImportResult } from './rules'
import { downloadMemberImportTemplate, parseMemberImportFile } from './sheets'
import { useImportMembers } from './writes'

export default function ImportMembersModal({ onClose }: { onClose: () => void }) {
  const [file, setFile] = useState<File>()
  const send = useImportMembers()
  // Wraps the sending mutation so that parsing and saving share one pending state, one error and
  // one result; send alone would not be pending while the file is being read.
  const run = useMutation({
    mutationFn: async (): Promise<MemberImportResult> => {
      // The start button is enabled without a file, so this case does occur; the failure becomes
      // run.error and is shown as an alert.
      if (!file) throw new Failure('Pilih file Excel terlebih dahulu.')
      const { rows, refused } = await parseMemberImportFile(file)
      // If no row is usable nothing is sent, and zero counts take the place of an answer, so the
      // refused rows are still reported.
      const saved = rows.length ? await send.mutateAsync(rows) : { successCount: 0, failCount: 0, errors: [] }
      // Puts both lists in file order: a failed row 7 from saving and a refused row 4 are listed
      // as 4, 7.
      const errors = [...saved.errors, ...refused].sort((a, b) => a.row - b.row)
      // The spread must come first, as the later fields replace its own. With 1 saved, 1 failed in
      // saving and 1 refused in parsing, successCount is 1 and failCount is 2.
      return { ...saved, failCount: saved.failCount + refused.length, errors }
    },
  })
  return (
    <Modal title="Impor Anggota Koperasi via Excel" size="xl" disableClose={run.isPending} onClose={onClose}>
      <div className="grid grid-cols-1 gap-3">
        <AppAlert variant="info" size="sm">
          <p className="mb-2">
            Unggah file Excel (.xlsx / .xls) untuk mendaftarkan banyak anggota koperasi sekaligus. Sistem akan otomatis
            mencocokkan nomor identitas siswa (NIS) atau guru (NIP) dengan data induk akademik sekolah.
          </p>
          <AppButton variant="outline" size="sm" onClick={() => void downloadMemberImportTemplate()}>
            <Download aria-hidden /> Unduh Template Excel
          </AppButton>
        </AppAlert>
        <FileDrop
          title="Pilih File Excel"
          fileLabel="Pilih File Excel"
          hint=".xlsx atau .xls"
          accept=".xlsx, .xls"
          file={file}
          disabled={run.isPending}
          onPick={(picked) => {
            setFile(picked)
            // Drops the last result or error, which belonged to the file picked before.
            run.reset()
          }}
        />
        {run.error && <AppAlert variant="destructive">{errorText(run.error, 'Gagal mengimpor anggota.')}</AppAlert>}
        {run.data && <Outcome {...run.data} />}
      </div>
      <ModalFooter>
        <AppButton variant="outline" disabled={run.isPending} onClick={onClose}>
          {run.data ? 'Tutup' : 'Batal'}
        </AppButton>
        <AppButton isLoading={run.isPending} onClick={() => run.mutate()}>
          Mulai Impor
        </AppButton>
      </ModalFooter>
    </Modal>
  )
}

/**
 * Without errors the list is left out and a failCount of zero is muted. The list is never
 * reordered here, so places will do as keys.
 */
const Outcome = ({ successCount, failCount, errors }: MemberImportResult) => (
  <div role="status">
    <p className="flex gap-6 font-semibold">
      <span className="text-success-ink">Sukses: {successCount}</span>
      <span className={failCount ? 'text-danger-ink' : 'text-muted'}>Gagal: {failCount}</span>
    </p>
    {errors.length > 0 && (
      <>
        <h3 className="mt-2 text-sm font-medium">Detail Kegagalan:</h3>
        <ul className="max-h-40 overflow-y-auto text-sm">
          {errors.map(({ row, memberNo, error }, place) => (
            <li key={place}>
              Baris {row} (No: {memberNo}): <b className="font-medium text-danger-ink">{error}</b>
            </li>
          ))}
        </ul>
      </>
    )}
  </div>
)
