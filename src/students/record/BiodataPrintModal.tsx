import { useQuery } from '@tanstack/react-query'

import { formatTanggalIndonesia, formatTtl } from '@/core/dates'
import { PrintDocumentSheet } from '@/print/desk/PrintDocumentSheet'
import { useDocumentRead } from '@/print/desk/readiness'
import { UniversalDocumentModal } from '@/print/desk/UniversalDocument'
import { PrintHeader } from '@/print/letterhead/PrintHeader'
import { UniversalDocumentSignatures } from '@/print/signers/UniversalDocumentSignatures'
import { normalizeStudentIdentity } from '@/students/identity/rules'
import type { Siswa } from '@/students/rules'

import { profileQuery } from './queries'
import { recordedValues } from './rules'

type Props = { isOpen: boolean; siswaId: string; onClose: () => void }

/** A student's biodata on one sheet. */
export function BiodataPrintModal({ isOpen, siswaId, onClose }: Props) {
  const read = useQuery(profileQuery(isOpen ? siswaId : undefined))
  useDocumentRead('Data siswa', read, { enabled: isOpen })
  return (
    <UniversalDocumentModal
      isOpen={isOpen}
      title="Biodata Siswa"
      documentTitle={`Biodata ${read.data?.nama_siswa ?? 'Siswa'}`}
      onClose={onClose}
    >
      <PrintDocumentSheet>
        <PrintHeader documentTitle="Keterangan tentang Diri Peserta Didik" />
        <table className="my-4 w-full text-[11pt]">
          <tbody>
            {Object.entries(read.data ? factsOf(read.data) : {}).map(([label, value], i) => (
              <tr key={label} className="align-top *:py-[0.9mm]">
                <td className="w-[9mm]">{i + 1}.</td>
                <td className="w-[56mm]">{label}</td>
                <td className="w-[4mm]">:</td>
                <td>{value || '-'}</td>
              </tr>
            ))}
          </tbody>
        </table>
        <UniversalDocumentSignatures layout="single_kepsek" />
      </PrintDocumentSheet>
    </UniversalDocumentModal>
  )
}
BiodataPrintModal.displayName = 'BiodataPrintModal'

export default BiodataPrintModal

function factsOf(siswa: Siswa) {
  const values = recordedValues(siswa)
  const { jenisKelaminLabel, alamatLengkap, namaKelas } = normalizeStudentIdentity(siswa)
  return {
    'Nama Peserta Didik': values.nama_siswa,
    'NIS / NISN': `${values.nis || '-'} / ${values.nisn || '-'}`,
    'Tempat, Tanggal Lahir': formatTtl(values.tempat_lahir, values.tanggal_lahir),
    'Jenis Kelamin': jenisKelaminLabel,
    Agama: values.agama,
    'Anak ke-': values.anak_ke,
    Alamat: alamatLengkap,
    'Nomor Telepon': values.no_hp,
    'Sekolah Asal': values.sekolah_asal,
    'Diterima pada Tanggal': formatTanggalIndonesia(values.tanggal_masuk),
    Kelas: namaKelas,
    'Nama Ayah': values.nama_ayah,
    'Pekerjaan Ayah': values.pekerjaan_ayah,
    'Nama Ibu': values.nama_ibu,
    'Pekerjaan Ibu': values.pekerjaan_ibu,
    'Alamat Orang Tua': values.alamat_ortu,
    'Telepon Orang Tua': values.no_hp_ortu,
    'Nama Wali': values.nama_wali,
    'Pekerjaan Wali': values.pekerjaan_wali,
  }
}
