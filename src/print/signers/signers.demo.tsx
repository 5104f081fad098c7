/*
 * Shows the identity blocks and the signature layouts together on one page with made-up people.
 * The screen variants come first; the print forms follow inside a PrintDocumentSheet, with one
 * signature block for each entry of the layouts table, under its layout's name.
 */
import { PrintDocumentSheet } from '@/print/preview/PrintDocumentSheet'

import type { SignatureLayout } from './rules'
import { UniversalDocumentSignatures } from './UniversalDocumentSignatures'
import { UniversalStudentIdentity } from './UniversalStudentIdentity'
import { UniversalTeacherIdentity } from './UniversalTeacherIdentity'

const guru = {
  nama_guru: 'Mochammad Suryadiningrat',
  gelar_depan: 'Dr. H.',
  gelar_belakang: 'S.Pd., M.Pd.',
  nip: '198503122010011004',
  pangkat_golongan: 'Pembina / IV a',
}
/**
 * Father and class are null, so both student forms below are drawn from a record with gaps.
 */
const siswa = { nama_siswa: 'Raden Ajeng Kartika Sari Dewi Pramesti', nis: '232411136', nama_ayah: null, Kelas: null }

/**
 * The title holds a line break and the number brings its own "NIP." prefix, two forms that
 * SignerBlock allows.
 */
const unit = {
  roleTitle: 'Wakil Kepala Sekolah\nBidang Kurikulum,',
  personName: 'Nur Hasanah, S.Pd.',
  nip: 'NIP. 19790304',
}
const left = { headerPrefix: 'PIHAK PERTAMA,', roleTitle: 'Ketua Koperasi', personName: 'Drs. Bambang Sutrisno' }
const right = { headerPrefix: 'PIHAK KEDUA,', roleTitle: 'Anggota', personName: 'Eka Yulianti', nip: 'No. Anggota: 12' }
/**
 * Names no person. None of the layouts that use it has a standard office to fill the name in, so
 * the column is drawn without one.
 */
const center = { headerPrefix: 'Mengetahui,', roleTitle: 'Kepala Sekolah' }

/**
 * The Record type makes a new SignatureLayout a type error here until it gets an entry. An empty
 * object leaves the signers to the layout's standard offices.
 */
const layouts: Record<SignatureLayout, object> = {
  single_kepsek: {},
  dual_unit_kepsek: { overrideSignerLeft: unit },
  dual_walas_kepsek: {},
  dual_custom: { signerLeft: left, signerRight: right },
  triangle_2tier: { signerLeft: left, signerRight: right, signerBottom: center },
  tri_party_coop: { signerLeft: left, signerCenter: center, signerRight: right },
  tri_party_row: { signerLeft: left, signerCenter: center, signerRight: right, showTitimangsa: false },
}

export default function SignersDemo() {
  return (
    <div className="grid gap-6 overflow-x-auto">
      <UniversalTeacherIdentity data={guru} variant="chip" />
      <UniversalTeacherIdentity data={guru} />
      <UniversalStudentIdentity data={siswa} variant="detail" />
      <PrintDocumentSheet>
        <div className="grid gap-6">
          <UniversalTeacherIdentity data={guru} mode="print" />
          <UniversalStudentIdentity data={siswa} mode="print" />
          {Object.entries(layouts).map(([layout, signers]) => (
            <div key={layout}>
              <code className="text-faint">{layout}</code>
              <UniversalDocumentSignatures layout={layout as SignatureLayout} spacingHeightMm={14} {...signers} />
            </div>
          ))}
        </div>
      </PrintDocumentSheet>
    </div>
  )
}
