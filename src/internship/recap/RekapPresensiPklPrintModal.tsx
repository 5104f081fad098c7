/*
 * Previews a month's attendance recap as paper sheets and hands those sheets over for saving as a
 * PDF. The rows come ready from the caller, while the signers, the teacher list and the letterhead
 * are read here. Two states steer the result: the orientation decides how recapSheets cuts the
 * rows and how the PDF is laid, and the mode decides whose signature stands on the right. Both are
 * only seeded from the props, so later prop changes leave the user's choice alone. The signature
 * row follows the table on the last sheet only.
 */
import { useRef, useState } from 'react'

import { schoolYearOfMonth } from '@/academic/periods/rules'
import { useRoleFlags } from '@/core/rights'
import { pklQueries, usePembimbingPklOptions } from '@/internship/placements/queries'
import type { PlacementScope } from '@/internship/placements/rules'
import { formatLongDate, underscored } from '@/internship/rules'
import { personOf } from '@/internship/signers/rules'
import { usePklMatriksSigners } from '@/internship/signers/useSigners'
import { PrintHeader } from '@/print/letterhead/PrintHeader'
import { usePrintHeaderData } from '@/print/letterhead/usePrintHeaderData'
import { signingCity } from '@/print/pdf/headings'
import { PrintDocumentSheet } from '@/print/preview/PrintDocumentSheet'
import { useDocumentRead, useLatestRead } from '@/print/preview/readiness'
import { saveSheets } from '@/print/preview/saveSheets'
import { UniversalDocumentModal } from '@/print/preview/UniversalDocument'
import { findPrincipal } from '@/print/signers/principal'
import { UniversalDocumentSignatures } from '@/print/signers/UniversalDocumentSignatures'
import { Select } from '@/ui/controls/Select'

import { RecapTable } from './RecapTable'
import { recapSheets, recapSignatureDefaults, type PklRecapRow, type SecondSigner } from './rules'

type Props = {
  rows: PklRecapRow[]
  dayNumbers: number[]
  month: string
  period: string
  scope: PlacementScope
  onClose: () => void
}

/**
 * The literal types let the chosen value go straight into setMode, which takes nothing but a
 * SecondSigner.
 */
const seconds = [
  { value: 'PEMBIMBING', label: 'Tanda tangan: Guru Pembimbing' },
  { value: 'KAPROG', label: 'Tanda tangan: Ketua Program' },
] as const

const block = ({ title, nama, nip }: Record<'title' | 'nama' | 'nip', string>) => ({
  roleTitle: title,
  personName: nama,
  nip,
})

export default function RekapPresensiPklPrintModal({ rows, dayNumbers, month, period, scope, onClose }: Props) {
  // Day columns need the width of a landscape sheet; with no day numbers the totals fit upright.
  const [orientation, setOrientation] = useState<'portrait' | 'landscape'>(dayNumbers.length ? 'landscape' : 'portrait')
  // A filter on a major without one on a supervisor starts with the head of programme, any other
  // scope with the supervisor.
  const [mode, setMode] = useState<SecondSigner>(scope.jurusan_id && !scope.pembimbing_id ? 'KAPROG' : 'PEMBIMBING')
  const { isKaprog, kaprogUnitIds } = useRoleFlags()
  // The recap of a head of programme is that of the own major, also without the filter.
  const ownMajor = isKaprog && kaprogUnitIds.length === 1 ? kaprogUnitIds[0] : undefined
  // The major of the filter wins over the user's own. A head of several programmes who sets no
  // filter passes no major at all. The school year follows the printed month, not today.
  const signers = usePklMatriksSigners({ id: scope.jurusan_id || ownMajor }, schoolYearOfMonth(month))
  const teachers = usePembimbingPklOptions()
  const { rawSekolah, rawTenant } = usePrintHeaderData()
  // Set on the body of the first sheet only. recapSheets returns at least one sheet, so there is
  // an element even for an empty recap.
  const paper = useRef<HTMLDivElement>(null)
  useLatestRead('Rekap presensi', pklQueries.recap({ ...scope, bulan: month }))
  useDocumentRead('Penanda tangan', signers)
  // Optional, because supervisorOf can take the name from the rows; without this list the NIP
  // stays blank.
  useDocumentRead('Daftar guru', teachers, { isOptional: true })

  const { deputy, second } = recapSignatureDefaults(
    { signers, teachers: teachers.rawList, rows, guruId: scope.pembimbing_id },
    mode,
  )
  const recorded = findPrincipal({ sekolah: rawSekolah, tenantInfo: rawTenant })
  // A principal assigned as signer goes before the one recorded in the school's or tenant's data.
  const head = signers.kepsek.isAssigned ? personOf(signers.kepsek) : { nama: recorded.name, nip: recorded.nip }
  // Cut anew when the orientation changes: 30 rows fill one portrait sheet, but two landscape ones
  // of 24 and 6.
  const sheets = recapSheets(rows, orientation)
  const fileName = `Rekap_Presensi_PKL_${underscored(period)}.pdf`

  return (
    <UniversalDocumentModal
      title="Rekap Presensi PKL"
      subtitle={`${period} • ${rows.length} siswa`}
      documentTitle={fileName}
      allowLogoToggles
      allowOrientationToggle
      orientation={orientation}
      onOrientationChange={setOrientation}
      subHeader={
        <Select aria-label="Penanda tangan kedua" className="w-72" options={seconds} value={mode} onChange={setMode} />
      }
      onDownloadPdf={() =>
        saveSheets(paper.current, {
          fileName,
          orientation,
          quality: 0.9,
          loading: 'Sedang merender PDF True WYSIWYG...',
          done: 'PDF Rekap Presensi PKL berhasil diunduh (True WYSIWYG)!',
          failed: 'Gagal mengekspor canvas, membuka dialog cetak browser...',
        })
      }
      onClose={onClose}
    >
      {sheets.map((sheet, place) => (
        <PrintDocumentSheet
          key={sheet.first}
          orientation={orientation}
          className="p-8"
          pageNumber={place + 1}
          totalPages={sheets.length}
        >
          <PrintHeader variant={orientation} />
          <div ref={place ? undefined : paper}>
            <RecapTable {...sheet} dayNumbers={dayNumbers} period={period} />
          </div>
          {place === sheets.length - 1 && (
            <UniversalDocumentSignatures
              layout="tri_party_row"
              showTitimangsa={false}
              spacingHeightMm={13}
              signerLeft={{ ...block({ ...head, title: 'Kepala Sekolah' }), topDate: 'Mengetahui,' }}
              signerCenter={block(deputy)}
              signerRight={{
                ...block(second),
                topDate: `${signingCity(rawSekolah, rawTenant)}, ${formatLongDate(signers.signingDay)}`,
              }}
            />
          )}
        </PrintDocumentSheet>
      ))}
    </UniversalDocumentModal>
  )
}
