/*
 * Previews one intern's supervision sheet and offers it as a PDF. The chosen row pattern and the
 * visit policy of the placement's school year decide the table rows, while VisitPaper supplies the
 * frame and passes back the signature texts to print. Names taken from the placement are the
 * starting values for those texts. The policy also decides whether the table is initialled and
 * whether the industry mentor's signature block appears.
 */
import { useState } from 'react'

import { MonitoringTable } from '@/internship/MonitoringTable'
import { PaperTitle } from '@/internship/papers/parts'
import { type Penempatan, classNameOf } from '@/internship/placements/rules'
import { underscored } from '@/internship/rules'
import { personOf } from '@/internship/signers/rules'
import { useDocumentRead } from '@/print/preview/readiness'
import { UniversalDocumentSignatures } from '@/print/signers/UniversalDocumentSignatures'
import { Select } from '@/ui/controls/Select'

import { buildSupervisionRows, type SupervisionPattern } from './printRows'
import { useVisitPolicy } from './queries'
import { signingYearOf } from './rules'
import { VisitPaper } from './VisitPaper'

/** An intern's supervision sheet. */
export default function KunjunganPrintModal({
  selectedPkl,
  onClose,
}: {
  /**
   * Only read here. The parent passes the current list entry when it still exists, so the rows
   * follow later changes to the visits.
   */
  selectedPkl: Penempatan
  onClose: () => void
}) {
  // The related records may be absent, hence the optional chaining below. A missing or empty
  // partner name falls back to a generic mentor title, while a missing teacher leaves an empty
  // name.
  const { Siswa, Mitra, Pembimbing, kunjungan_json: visits } = selectedPkl
  // The policy is used directly, and the rest of the result is handed to useDocumentRead as the
  // state of that read.
  const { policy, ...settings } = useVisitPolicy(selectedPkl.tahun_pelajaran_id)
  // Starts with the pattern that follows the policy; picking another one changes the rows of this
  // preview and is forgotten when the dialog unmounts.
  const [pattern, setPattern] = useState<SupervisionPattern>('hubin_policy')
  useDocumentRead('Kebijakan Hubin', settings)

  // Keyed by visitCycleMode, so a new mode needs an entry here or its label reads "undefined".
  // Only CUSTOM takes its number from the policy: a visitCycleTarget of 5 gives "5 Siklus".
  const policies = {
    THREE_CYCLE: '3 Siklus Standar',
    FOUR_CYCLE: '4 Siklus Vokasi',
    CUSTOM: `${policy.visitCycleTarget} Siklus`,
  }
  // "as const" keeps each value a literal type instead of a plain string, which lets the select's
  // value and setPattern agree on SupervisionPattern. The recorded-only label counts the
  // placement's visits, so two visits show "2 Baris".
  const patterns = [
    { value: 'hubin_policy', label: `Kebijakan Hubin (${policies[policy.visitCycleMode]})` },
    { value: 'standard_3', label: 'Pola Standar 3 Siklus (Awal, Tengah, Akhir)' },
    { value: 'standard_4', label: 'Pola 4 Siklus Intensif Vokasi' },
    { value: 'recorded_only', label: `Hanya Log Tercatat (${visits.length} Baris)` },
    { value: 'monthly', label: 'Pola Bulanan (Sesuai Durasi PKL)' },
  ] as const
  // Serves as both the accessible name and the tooltip, as the select has no visible label.
  const hint = 'Pola Baris Siklus Kunjungan'

  return (
    <VisitPaper
      title="Pratinjau Lembar Supervisi & Monitoring PKL"
      subtitle={`Siswa: ${Siswa?.nama_siswa ?? ''} • ${Mitra?.nama ?? ''}`}
      selector={
        <Select
          aria-label={hint}
          title={hint}
          className="w-64"
          options={patterns}
          value={pattern}
          onChange={setPattern}
        />
      }
      department={classNameOf(selectedPkl)}
      year={signingYearOf(selectedPkl)}
      names={{
        activeMitraNama: Mitra?.nama || 'Pembimbing Industri DU/DI',
        activePembimbingNama: Pembimbing?.nama_guru ?? '',
      }}
      resetText="Penandatangan direset sesuai hierarki struktur riil database."
      pdf={{
        fileName: `LEMBAR_SUPERVISI_PKL_${underscored(Siswa?.nama_siswa || 'Siswa')}.pdf`,
        loading: 'Sedang merender PDF True WYSIWYG...',
        done: 'Dokumen PDF True WYSIWYG berhasil diunduh!',
      }}
      onClose={onClose}
    >
      {(texts, { kepsek }) => (
        <>
          <PaperTitle title="Lembar Supervisi & Monitoring PKL" />
          <MonitoringTable
            placement={selectedPkl}
            rows={buildSupervisionRows(selectedPkl, pattern, policy)}
            isInitialled={policy.visitRequireSignature}
          />
          <UniversalDocumentSignatures
            layout="dual_custom"
            showTitimangsa={false}
            spacingHeightMm={14}
            showSignerLeft={policy.visitRequireSignature}
            signerLeft={{ roleTitle: 'Pembimbing Industri (DU/DI)', personName: texts.activeMitraNama }}
            signerRight={{
              topDate: `${texts.activeKota}, ${texts.activeTanggal}`,
              roleTitle: 'Guru Pembimbing PKL',
              personName: texts.activePembimbingNama,
            }}
          />
          <UniversalDocumentSignatures
            layout="dual_custom"
            showTitimangsa={false}
            spacingHeightMm={14}
            signerLeft={{
              topDate: 'Mengetahui,',
              roleTitle: 'Waka. Bidang Hubungan Industri',
              personName: texts.activeHubinNama,
              nip: texts.activeHubinNip,
            }}
            signerRight={{
              topDate: 'Mengesahkan,',
              roleTitle: kepsek.jabatan,
              personName: kepsek.nama,
              nip: personOf(kepsek).nip,
            }}
          />
        </>
      )}
    </VisitPaper>
  )
}
