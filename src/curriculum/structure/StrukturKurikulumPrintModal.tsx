import { useState } from 'react'

import { useJenjang } from '@/academic/state'
import { useRoleFlags } from '@/core/rights'
import { PrintHeader } from '@/print/letterhead/PrintHeader'
import { PrintDocumentSheet } from '@/print/preview/PrintDocumentSheet'
import { UniversalDocumentModal } from '@/print/preview/UniversalDocument'
import { UniversalDocumentSignatures } from '@/print/signers/UniversalDocumentSignatures'
import { useDocumentSigners } from '@/print/signers/useDocumentSigners'
import { Select } from '@/ui/controls/Select'

import type { StrukturKurikulum } from './rules'
import StrukturKurikulumSheet from './StrukturKurikulumSheet'
import type { Major } from './subjects'

type Props = {
  rows: StrukturKurikulum[]
  majors: Major[]
  /** Without one, every major gets a sheet. */
  jurusanId?: string
  tahun: string
  /** In place of those of the school's records. */
  signers?: Partial<
    Record<'kepsek_nama' | 'kepsek_nip' | 'waka_kurikulum_nama' | 'waka_kurikulum_nip' | 'kota', string>
  >
  onClose: () => void
}

export default function StrukturKurikulumPrintModal({
  rows,
  majors,
  jurusanId = '',
  tahun,
  signers = {},
  onClose,
}: Props) {
  const { jenjang, tingkatList } = useJenjang()
  const { isKurikulum, user } = useRoleFlags()
  const [chosen, choose] = useState(jurusanId)
  const isGiven = !!(signers.kepsek_nama || signers.waka_kurikulum_nama)
  const { kepsek, wakasekKurikulum, city } = useDocumentSigners({ enabled: !isGiven })
  const self =
    isKurikulum && !wakasekKurikulum.personName
      ? { personName: user?.full_name, nip: user?.guru_profile?.nip }
      : undefined
  const head = isGiven ? { personName: signers.kepsek_nama, nip: signers.kepsek_nip } : kepsek
  const deputy = isGiven
    ? { personName: signers.waka_kurikulum_nama, nip: signers.waka_kurikulum_nip }
    : (self ?? wakasekKurikulum)
  const printed = majors.length ? majors.filter(({ id }) => !chosen || id === chosen) : [undefined]
  const options = [
    { value: '', label: 'Semua jurusan' },
    ...majors.map(({ id, nama }) => ({ value: id, label: nama ?? id })),
  ]

  return (
    <UniversalDocumentModal
      title="Struktur Kurikulum"
      documentTitle="STRUKTUR_KURIKULUM_KOSP"
      onClose={onClose}
      onDownloadPdf={async () => (await import('./structurePdf')).downloadStrukturKurikulumPdf()}
      subHeader={
        majors.length > 0 && (
          <Select
            aria-label="Jurusan yang dicetak"
            className="w-72"
            options={options}
            value={chosen}
            onChange={choose}
          />
        )
      }
    >
      {printed.map((major) => (
        <PrintDocumentSheet key={major?.id ?? 'all'}>
          <PrintHeader />
          <div className="my-3 text-center font-bold uppercase">
            <h1>Struktur Kurikulum</h1>
            {major && <p>{major.nama}</p>}
            <p>Tahun Pelajaran {tahun}</p>
          </div>
          <StrukturKurikulumSheet
            rows={rows}
            grades={tingkatList}
            isByMajor
            major={major}
            majors={majors}
            jenjang={jenjang}
          />
          <p className="mt-1 mb-4 text-[8pt]">Angka menunjukkan jam pelajaran (JP) per minggu pada semester 1 dan 2.</p>
          <UniversalDocumentSignatures
            layout="dual_custom"
            titimangsaCity={signers.kota || city}
            signerLeft={{
              headerPrefix: 'Mengetahui,',
              roleTitle: 'Kepala Sekolah,',
              personName: head.personName || 'Kepala Sekolah',
              nip: head.nip || '-',
            }}
            signerRight={{
              roleTitle: 'Wakasek Bidang Kurikulum,',
              personName: deputy.personName || 'Wakasek Bidang Kurikulum',
              nip: deputy.nip || '-',
            }}
          />
        </PrintDocumentSheet>
      ))}
    </UniversalDocumentModal>
  )
}
