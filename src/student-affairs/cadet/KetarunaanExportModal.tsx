/*
 * Exports cadet grades to a spreadsheet for a mail merge. One mutation runs the whole path: fetch
 * the records, bring those of a single class in line with the open sheet, write the file, report
 * and close. An export of all classes uses the fetched records as they are, since the sheet covers
 * just one class. Each way out of the mutation, whether success, nothing found or failure, ends by
 * removing the loading toast.
 */
import { useMutation } from '@tanstack/react-query'
import { Download } from 'lucide-react'
import { useState } from 'react'
import toast from 'react-hot-toast'

import { logger } from '@/core/logger'
import { errorText } from '@/core/request'
import { toastWarning } from '@/core/toasts'
import { townOf } from '@/print/letterhead/town'
import { usePrintHeaderData } from '@/print/letterhead/usePrintHeaderData'
import { useDocumentSigners } from '@/print/signers/useDocumentSigners'
import { AppButton } from '@/ui/controls/AppButton'
import { LabelledSelect } from '@/ui/controls/LabelledSelect'
import { Modal, ModalFooter } from '@/ui/dialog/Modal'

import { exportKetarunaanNilai, type ClassPeriod } from './api'
import { exportKetarunaanMailMerge } from './mailMerge'
import {
  mailMergeFileName,
  mailMergeRecord,
  withWorkingScores,
  type GradeContext,
  type Issuer,
  type KetarunaanMailMergeRecord,
} from './papers'
import type { CadetSheet } from './useCadetSheet'

/**
 * ids, context and sheet have to describe the same class and period, because fetched records are
 * joined with sheet rows by siswa_id.
 */
type Props = { ids: ClassPeriod; context: GradeContext; sheet: CadetSheet; onClose: () => void }

/**
 * The fixed id lets the loading toast be dismissed later without keeping a handle to it.
 */
const notice = { id: 'cadet-export' }

/** Saves the grades of the class, or of all classes, as the data source of a mail merge. */
export default function KetarunaanExportModal({ ids, context, sheet, onClose }: Props) {
  const [scope, setScope] = useState<'CLASS' | 'ALL'>('CLASS')
  const { issuer, isLoading } = useIssuer(ids.tahun_pelajaran_id)

  // Makes the export of one class show the values now on the sheet instead of the fetched ones.
  function asOnTheSheet(records: KetarunaanMailMergeRecord[]) {
    // When the fetch brought no records, they are built from the sheet rows and numbered from 1.
    // Only these records take their school and principal from issuer here.
    if (!records.length)
      return sheet.rows.map((row, n) => mailMergeRecord(row, sheet.valuesOf(row), n + 1, context, issuer))
    // The fetched records decide who is exported. One without a row on the sheet passes unchanged,
    // and a row without a record is not added.
    return records.map((record) => {
      const row = sheet.rows.find(({ siswa_id }) => siswa_id === record.siswa_id)
      return row ? withWorkingScores(record, sheet.valuesOf(row), sheet.skema) : record
    })
  }

  // An error thrown in any step lands in onError, and the dialog then stays open for another try.
  const download = useMutation({
    mutationFn: async () => {
      const isClass = scope === 'CLASS'
      toast.loading(isClass ? 'Mengambil data nilai rombel...' : 'Mengambil data nilai seluruh rombel...', notice)
      // The undefined kelas_id has to come after the spread, where it replaces the class in ids
      // and so widens the request to all classes.
      const { students, classes } = await exportKetarunaanNilai({
        ...ids,
        kelas_id: isClass ? ids.kelas_id : undefined,
      })
      const records = isClass ? asOnTheSheet(students) : students
      // Returning here counts as success for the mutation, but the dialog stays open so that the
      // other scope can be tried.
      if (!records.length) return void toastWarning('Tidak ada data nilai siswa ditemukan untuk diekspor.')
      // Empty names are passed over as well as missing ones, down to the word 'Rombel'. The first
      // record exists, because an empty list has already returned. For all classes the name stays
      // undefined, which changes both the file name and the message.
      const kelas = isClass ? context.kelasNama || classes[0]?.nama || records[0]!.kelas || 'Rombel' : undefined
      // Awaited, so that success is reported and the dialog closed only once the export has
      // finished.
      await exportKetarunaanMailMerge(records, mailMergeFileName(context.tahun, kelas))
      toast.success(
        `Berhasil mengunduh data nilai ${kelas ? `rombel ${kelas}` : 'semua rombel'} (${records.length} taruna)!`,
      )
      onClose()
    },
    onError: (error) => {
      logger.error('Export Ketarunaan Error:', error)
      toast.error(`Gagal mengekspor data: ${errorText(error)}`)
    },
    // Runs after success and failure alike, including the early return for an empty result.
    onSettled: () => toast.dismiss(notice.id),
  })

  // The download waits until the issuer has loaded, since its data may go into the records.
  return (
    <Modal
      title="Ekspor Nilai untuk Mail Merge"
      description={`Tahun pelajaran ${context.tahun || '-'}, semester ${context.semester || '-'}`}
      size="md"
      onClose={onClose}
    >
      <LabelledSelect
        label="Cakupan"
        options={[
          { value: 'CLASS' as const, label: `Rombel ${context.kelasNama}, seperti pada lembar nilai` },
          { value: 'ALL' as const, label: 'Semua rombel, nilai yang tersimpan' },
        ]}
        value={scope}
        onChange={setScope}
      />
      <ModalFooter>
        <AppButton variant="outline" onClick={onClose}>
          Batal
        </AppButton>
        <AppButton disabled={isLoading} isLoading={download.isPending} onClick={() => download.mutate()}>
          {!download.isPending && <Download aria-hidden />} Unduh Excel
        </AppButton>
      </ModalFooter>
    </Modal>
  )
}

/** Only what the school itself has recorded. */
function useIssuer(tahunPelajaranId: string) {
  // For name and address the tenant's entry comes first, and the school's fills in when it is
  // empty or missing. The npsn is taken from the tenant alone.
  const { rawTenant, rawSekolah } = usePrintHeaderData()
  // The principal is asked for by school year, so an export of an earlier year isn't tied to the
  // current one.
  const { kepsek, isLoading } = useDocumentSigners({ tahunPelajaranId })
  const issuer: Issuer = {
    name: rawTenant?.name || rawSekolah?.nama,
    npsn: rawTenant?.npsn,
    address: rawTenant?.address || rawSekolah?.alamat,
    city: townOf(rawSekolah, rawTenant),
    principal: kepsek.personName,
    principalNip: kepsek.nip,
  }
  return { issuer, isLoading }
}
