import { useQuery } from '@tanstack/react-query'
import { useState } from 'react'
import { flushSync } from 'react-dom'

import { useRights } from '@/core/rights'
import { getTenantToday } from '@/core/time'
import { nextNumber } from '@/documents/rules'
import { useLetterRegister } from '@/documents/writes'
import { MonitoringTable, periodText } from '@/internship/MonitoringTable'
import { DOTTED_NAME, PaperTitle } from '@/internship/papers/parts'
import { buildMonitoringRows, type MonitoringPrintConfig } from '@/internship/visits/rules'
import { PrintHeader } from '@/print/letterhead/PrintHeader'
import { usePrintHeaderData } from '@/print/letterhead/usePrintHeaderData'
import { PaperFacts, PaperList } from '@/print/preview/PaperTables'
import { PrintDocumentSheet } from '@/print/preview/PrintDocumentSheet'
import { useDocumentRead } from '@/print/preview/readiness'
import { UniversalDocumentModal } from '@/print/preview/UniversalDocument'
import { UniversalDocumentSignatures } from '@/print/signers/UniversalDocumentSignatures'

import { pklQueries } from './queries'
import { type Penempatan, classNameOf } from './rules'

export type PrintMode = 'tugas' | 'kolektif' | 'monitoring'

type Props = {
  printData: Penempatan
  printMode: PrintMode
  monitoringConfig?: MonitoringPrintConfig
  onClose: () => void
}

const titles = { tugas: 'Surat Tugas PKL', kolektif: 'Surat Tugas PKL Kolektif', monitoring: 'Lembar Monitoring PKL' }

/** A placement's papers: the assignment letter of its intern or of all at its partner, and the monitoring sheet. */
export default function HubinPklPrintSurat({ printData: placement, printMode, monitoringConfig, onClose }: Props) {
  const about = (printMode === 'kolektif' ? placement.Mitra?.nama : placement.Siswa?.nama_siswa) ?? ''
  const register = useLetterRegister()
  // A supervisor's copy is numbered by the office.
  const mayRegister = useRights({ register: 'hubin.manage' }).register
  const [number, setNumber] = useState<string>()

  async function numberLetter() {
    const letter = {
      nomor_surat: nextNumber('hubin'),
      judul: `${titles[printMode]}: ${about}`,
      tujuan_surat: placement.Mitra?.nama ?? '',
      tanggal_surat: getTenantToday(),
      isi_ringkas: `Digenerasikan dari modul Cetak Berkas (hubin). Agenda: Penugasan di ${placement.Mitra?.nama}`,
      kategori_surat: 'Dinas',
      ...(printMode === 'tugas' && { siswa_id: placement.siswa_id }),
    }
    const numbers = await register([{ id: placement.id, letter }])
    // The sheet is printed as soon as this is done.
    flushSync(() => setNumber(numbers[placement.id]))
  }

  return (
    <UniversalDocumentModal
      size="5xl"
      title={titles[printMode]}
      subtitle={about}
      documentTitle={`${titles[printMode]} ${about}`}
      allowLogoToggles
      beforeLeaving={printMode !== 'monitoring' && mayRegister ? numberLetter : undefined}
      onClose={onClose}
    >
      <PrintDocumentSheet orientation="portrait">
        <PrintHeader variant="portrait" />
        {printMode === 'tugas' && <Letter placement={placement} interns={[placement]} number={number} />}
        {printMode === 'kolektif' && <CollectiveLetter placement={placement} number={number} />}
        {printMode === 'monitoring' && (
          <>
            <PaperTitle title="Lembar Monitoring Praktik Kerja Lapangan" />
            <MonitoringTable placement={placement} rows={buildMonitoringRows(placement, monitoringConfig)} />
            <UniversalDocumentSignatures
              layout="dual_custom"
              signerLeft={{
                roleTitle: 'Pembimbing Industri (DU/DI)',
                personName: placement.instruktur_nama || DOTTED_NAME,
              }}
              signerRight={{
                roleTitle: 'Guru Pembimbing PKL',
                personName: placement.Pembimbing?.nama_guru || DOTTED_NAME,
                nip: placement.Pembimbing?.nip,
              }}
            />
          </>
        )}
      </PrintDocumentSheet>
    </UniversalDocumentModal>
  )
}

/** Read apart from the list, whose filters may hide some of the partner's interns. Those of an earlier wave are not assigned again. */
function CollectiveLetter({ placement, number }: { placement: Penempatan; number?: string }) {
  const all = useQuery(pklQueries.placements('list', { tahun_pelajaran_id: placement.tahun_pelajaran_id ?? undefined }))
  useDocumentRead('Daftar siswa', all)
  const interns = all.data?.filter(
    ({ mitra_id, status }) => mitra_id === placement.mitra_id && status === placement.status,
  )
  return <Letter placement={placement} interns={interns ?? []} number={number} />
}

type LetterProps = { placement: Penempatan; interns: Penempatan[]; number?: string }

function Letter({ placement: { Mitra }, interns, number = DOTTED_NAME }: LetterProps) {
  const { tenantInfo } = usePrintHeaderData()
  return (
    <div className="grid grid-cols-1 gap-3 text-[13px]">
      <PaperTitle title="Surat Tugas Praktik Kerja Lapangan">Nomor: {number}</PaperTitle>
      <p>Kepala {tenantInfo.name} dengan ini menugaskan peserta didik berikut:</p>
      <PaperList
        className="text-[11px]"
        head={['No', 'Nama Siswa', 'NIS', 'Kelas', 'Periode', 'Guru Pembimbing']}
        body={interns.map((row, place) => [
          place + 1,
          row.Siswa?.nama_siswa,
          row.Siswa?.nis,
          classNameOf(row),
          periodText(row),
          row.Pembimbing?.nama_guru,
        ])}
      />
      <p>untuk melaksanakan Praktik Kerja Lapangan (PKL) di:</p>
      <PaperFacts
        rows={[
          ['Mitra DU/DI', <b key="name">{Mitra?.nama}</b>],
          ['Alamat', Mitra?.alamat],
        ]}
      />
      <p className="mb-4 text-justify">
        Selama PKL peserta didik wajib menaati tata tertib sekolah dan tempat praktik, serta mengisi presensi dan jurnal
        kegiatan setiap hari. Demikian surat tugas ini dibuat untuk dilaksanakan dengan penuh tanggung jawab.
      </p>
      <UniversalDocumentSignatures layout="single_kepsek" />
    </div>
  )
}
