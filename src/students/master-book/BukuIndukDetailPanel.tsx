/*
 * Shows one student's register entry in a dialog and leaves printing and letter issuing to
 * callbacks from the caller. The detail query supplies the record, identityOf turns it into
 * labelled values, and class, status and entry date are added before each pair becomes a row.
 * Empty values appear as a dash.
 */
import { useQuery } from '@tanstack/react-query'

import { useJenjang } from '@/academic/state'
import { formatTanggal } from '@/core/dates'
import { DetailRow } from '@/ui/cards/SectionCard'
import { AppButton } from '@/ui/controls/AppButton'
import { Modal, ModalFooter } from '@/ui/dialog/Modal'
import { Reading } from '@/ui/feedback/Feedback'

import { bukuIndukQueries } from './queries'
import { identityOf } from './recordPages'

type Props = {
  siswaId: string
  onPrint: () => void
  /**
   * False or absent hides the letter button. Otherwise the callback gets the loaded status, or
   * undefined if the button is pressed before the record has arrived.
   */
  onIssueLetter?: false | ((status?: string | null) => void)
  onClose: () => void
}

export default function BukuIndukDetailPanel({ siswaId, onPrint, onIssueLetter, onClose }: Props) {
  const read = useQuery(bukuIndukQueries.detail(siswaId))
  const record = read.data
  const { jenjang } = useJenjang()
  // Stays falsy without a record. The body then tells null, a student not found, from undefined, a
  // read still pending or failed.
  const facts = record && {
    ...identityOf(record, jenjang),
    Kelas: record.Kelas?.nama_kelas,
    Status: record.status,
    'Tanggal Masuk': record.tanggal_masuk && formatTanggal(record.tanggal_masuk),
  }
  return (
    <Modal size="3xl" title="Detail Buku Induk" onClose={onClose}>
      {facts ? (
        <div className="grid gap-2 sm:grid-cols-2">
          {Object.entries(facts).map(([label, value]) => (
            <DetailRow key={label} label={label} value={String(value ?? '') || '—'} />
          ))}
        </div>
      ) : record === null ? (
        'Data siswa tidak ditemukan'
      ) : (
        <Reading query={read} name="Buku induk" />
      )}
      <ModalFooter>
        {onIssueLetter && (
          <AppButton variant="outline" onClick={() => onIssueLetter(record?.status)}>
            Terbitkan Surat Keterangan
          </AppButton>
        )}
        <AppButton onClick={onPrint}>Cetak Buku Induk</AppButton>
      </ModalFooter>
    </Modal>
  )
}
