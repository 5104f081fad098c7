/*
 * Shows and prints a placement's papers in one modal: an assignment letter for one intern or for
 * all at the partner, or a monitoring sheet. Letters are built from the freshest placement data
 * and get their number from the register just before the modal's output leaves. The content of the
 * letter is filed along with that number. For a placement that is over, the filed copy is looked
 * up and shown again in place of a new letter.
 */
import { useState } from 'react'
import { flushSync } from 'react-dom'

import { formatTanggal } from '@/core/dates'
import { Failure } from '@/core/request'
import { useRights } from '@/core/rights'
import { getTenantToday } from '@/core/time'
import { nextNumber } from '@/documents/rules'
import { useLetterRegister } from '@/documents/writes'
import { assignedWith } from '@/internship/batches/rules'
import { MonitoringTable, periodText } from '@/internship/MonitoringTable'
import { DOTTED_NAME, PaperTitle } from '@/internship/papers/parts'
import { supervisorSigner } from '@/internship/signers/supervisor'
import { buildMonitoringRows, type MonitoringPrintConfig } from '@/internship/visits/rules'
import { suratKeluarQueries } from '@/office/queries'
import { PrintHeader } from '@/print/letterhead/PrintHeader'
import { PrintDocumentSheet } from '@/print/preview/PrintDocumentSheet'
import { useLatestRead } from '@/print/preview/readiness'
import { UniversalDocumentModal } from '@/print/preview/UniversalDocument'
import { UniversalDocumentSignatures } from '@/print/signers/UniversalDocumentSignatures'
import { signedToday, useDocumentSigners } from '@/print/signers/useDocumentSigners'

import { pklQueries } from './queries'
import { classNameOf, getPenempatanStatusInfo, type Penempatan, type SuratTugasPkl } from './rules'
import { SuratTugasSheet } from './SuratTugasSheet'

export type PrintMode = 'tugas' | 'kolektif' | 'monitoring'

type Props = {
  printData: Penempatan
  printMode: PrintMode
  monitoringConfig?: MonitoringPrintConfig
  onClose: () => void
}

/**
 * These words become part of the title a letter is filed under, and `useFiledLetter` searches by
 * that title. After a rewording, letters filed under the old words would no longer match the
 * search.
 */
const titles = { tugas: 'Surat Tugas PKL', kolektif: 'Surat Tugas PKL Kolektif', monitoring: 'Lembar Monitoring PKL' }

/** A placement's papers: the assignment letter of its intern or of all at its partner, and the monitoring sheet. */
export default function HubinPklPrintSurat({ printData: listed, printMode, monitoringConfig, onClose }: Props) {
  const register = useLetterRegister()
  // A supervisor's copy is numbered by the office.
  const mayRegister = useRights({ register: 'hubin.manage' }, 'isHubin').register
  // Stays undefined until the register has answered; up to then a new letter is shown without a
  // number.
  const [number, setNumber] = useState<string>()

  // Read apart from the list, whose filters may hide some of the partner's interns.
  const isCollective = printMode === 'kolektif'
  // The year comes from the placement, not from the screen it was opened on.
  const year = { tahun_pelajaran_id: listed.tahun_pelajaran_id ?? undefined }
  const query = pklQueries.placements(mayRegister ? 'list' : 'visits', year)
  // Only the collective letter can't do without this list, since its participants come from it.
  // The other papers can fall back on the row they were opened with.
  const all = useLatestRead('Daftar siswa', query, { isOptional: !isCollective })
  // A colleague may have changed the placement since.
  const placement = all.data?.find(({ id }) => id === listed.id) ?? listed
  const about = (isCollective ? placement.Mitra?.nama : placement.Siswa?.nama_siswa) ?? ''
  // Undefined until the list is there, and the collective letter then has no participants yet.
  const colleagues = all.data && assignedWith(placement, all.data)
  const judul = `${titles[printMode]}: ${about}`
  const mayNumber = printMode !== 'monitoring' && mayRegister
  const filed = useFiledLetter(placement, judul, mayNumber)
  // A new letter, with today's number.
  const { kepsek, city } = useDocumentSigners({ ...signedToday, enabled: printMode !== 'monitoring' })
  // The signatory is added only when the head's name is known; otherwise the key is left out
  // altogether.
  const letter = {
    ...assignmentLetter(placement, isCollective ? (colleagues ?? []) : [placement]),
    ...(kepsek.personName && {
      penandatangan: { kota: city, nama_kepala_sekolah: kepsek.personName, nip_kepala_sekolah: kepsek.nip ?? '' },
    }),
  }

  // Runs through `beforeLeaving`, and only for a letter that may be numbered and has no filed
  // copy. The entry takes `letter` along as `dokumen`, which is what `useFiledLetter` finds later.
  // `siswa_id` is left out for a collective letter, as it concerns more than one student.
  async function numberLetter() {
    const entry = {
      nomor_surat: nextNumber('hubin'),
      judul,
      tujuan_surat: placement.Mitra?.nama ?? '',
      tanggal_surat: getTenantToday(),
      isi_ringkas: `Digenerasikan dari modul Cetak Berkas (hubin). Agenda: Penugasan di ${placement.Mitra?.nama}`,
      kategori_surat: 'Dinas',
      ...(printMode === 'tugas' && { siswa_id: placement.siswa_id }),
      dokumen: { jenis: 'surat_tugas_pkl' as const, isi: letter },
    }
    // The number put on the sheet is the one the register returns under the placement's id, not
    // the `nomor_surat` sent in. After a 403 there is none, and the letter goes out unnumbered.
    const numbers = await register([{ id: placement.id, letter: entry }]).catch((error: unknown) => {
      // Some of the office may not enter letters. Their copy is numbered by who may.
      if (error instanceof Failure && error.status === 403) return undefined
      // Any other failure is passed on, so `setNumber` is not reached.
      throw error
    })
    // The sheet is printed as soon as this is done.
    flushSync(() => setNumber(numbers?.[placement.id]))
  }

  return (
    <UniversalDocumentModal
      size="5xl"
      title={titles[printMode]}
      subtitle={about}
      documentTitle={`${titles[printMode]} ${about}`}
      allowLogoToggles
      beforeLeaving={mayNumber && !filed ? numberLetter : undefined}
      onClose={onClose}
    >
      {printMode === 'monitoring' ? (
        <PrintDocumentSheet orientation="portrait">
          <PrintHeader variant="portrait" />
          <PaperTitle title="Lembar Monitoring Praktik Kerja Lapangan" />
          <MonitoringTable placement={placement} rows={buildMonitoringRows(placement, monitoringConfig)} />
          <UniversalDocumentSignatures
            layout="dual_custom"
            signerLeft={{
              roleTitle: 'Pembimbing Industri (DU/DI)',
              personName: placement.instruktur_nama || DOTTED_NAME,
            }}
            signerRight={{ roleTitle: 'Guru Pembimbing PKL', ...supervisorSigner(placement) }}
          />
        </PrintDocumentSheet>
      ) : (
        <SuratTugasSheet data={filed ?? { ...letter, nomor_surat: number }} />
      )}
    </UniversalDocumentModal>
  )
}

/** Of a placement that is over, the letter as it was filed, if it was. Others get a new one. */
function useFiledLetter({ Siswa, Mitra, ...placement }: Penempatan, judul: string, mayRead: boolean) {
  // An active placement never looks for a filed letter, and neither does a user who may not number
  // one.
  const enabled = mayRead && getPenempatanStatusInfo(placement).status !== 'AKTIF'
  const query = { ...suratKeluarQueries.list({ search: judul, limit: 100 }), enabled }
  const { data } = useLatestRead('Agenda surat keluar', query, { isOptional: true, enabled })
  // Class, supervisor and last day may have changed since.
  const begin = formatTanggal(placement.tanggal_mulai)
  // Entries without an assignment letter drop out, and the rest take number and date from the
  // register. The title alone is not enough to go by, so partner, student number and start day
  // must match as well. The start day tells apart two placements of one student at the same
  // partner. Without a match the result is undefined and a new letter is shown.
  return data?.rows
    .flatMap(({ dokumen, nomor_surat, tanggal_surat }) =>
      dokumen?.jenis === 'surat_tugas_pkl' ? { ...dokumen.isi, nomor_surat, tanggal_surat } : [],
    )
    .find(
      ({ mitra, peserta }) =>
        mitra === Mitra?.nama && peserta.some(({ nis, periode }) => nis === Siswa?.nis && periode.startsWith(begin)),
    )
}

/**
 * Missing values become empty strings, so the filed copy has each field. `useFiledLetter` compares
 * `mitra`, `nis` and the beginning of `periode`: if one of these were written differently, letters
 * filed earlier would not be found again.
 */
const assignmentLetter = ({ Mitra }: Penempatan, interns: Penempatan[]): SuratTugasPkl => ({
  mitra: Mitra?.nama ?? '',
  alamat: Mitra?.alamat ?? '',
  peserta: interns.map((row) => ({
    nama: row.Siswa?.nama_siswa ?? '',
    nis: row.Siswa?.nis ?? '',
    kelas: classNameOf(row),
    periode: periodText(row),
    pembimbing: row.Pembimbing?.nama_guru ?? '',
  })),
})
