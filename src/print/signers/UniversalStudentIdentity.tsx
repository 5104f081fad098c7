/*
 * Draws one student in two forms from the same merged data. The record read by useStudentIdentity
 * has the caller's overrides laid over it; on screen factsOf turns the result into the facts that
 * IdentityBlock lays out, while in print the rows go straight into IdentityTable beside a photo
 * frame. In print the record and the photo are also reported to useDocumentRead, so the document
 * can follow their loading.
 */
import { memo } from 'react'

import { useFileUrl } from '@/core/storedFiles'
import { useStudentIdentity } from '@/pickers/useIdentity'
import { useDocumentRead } from '@/print/preview/readiness'
import type { StudentIdentity } from '@/students/identity/rules'
import { StoredPhoto } from '@/ui/people/StoredPhoto'

import { IdentityBlock, IdentityTable, type IdentityProps, type PersonFacts } from './IdentityBlock'

type Props = IdentityProps<StudentIdentity> & { photoWidthMm?: number; photoHeightMm?: number }

/** A student, on screen or in a printed document. */
export const UniversalStudentIdentity = memo(function UniversalStudentIdentity(props: Props) {
  const { id, data, identityOverride, mode, photoWidthMm = 30, photoHeightMm = 40, ...looks } = props
  const read = useStudentIdentity({ id, initialData: data })
  const { identity, isLoading } = read
  // A key that is present in the override wins even when its value is undefined, because the
  // spread copies it. Leave a key out to keep the loaded value.
  const siswa = { ...identity, ...identityOverride }
  // This read serves the readiness report below; StoredPhoto is handed fotoUrl itself. It asks for
  // nothing on screen or when the photo is hidden. It stands above the early return because hooks
  // must run in the same order in both modes.
  const photo = useFileUrl(mode === 'print' && looks.showPhoto !== false ? siswa.fotoUrl : undefined)
  useDocumentRead('Data siswa', read, { enabled: mode === 'print' })
  useDocumentRead('Foto siswa', photo, { isOptional: true })
  if (mode !== 'print') return <IdentityBlock {...looks} person={factsOf(siswa)} isLoading={isLoading} />
  return (
    <div className="flex items-start gap-4">
      <IdentityTable
        className={looks.className}
        rows={[
          ['Nama Siswa', siswa.nama],
          ['NIS / NISN', `${siswa.nis} / ${siswa.nisn}`],
          ['Kelas / Konsentrasi', classOf(siswa)],
          ['Tempat, Tanggal Lahir', siswa.ttlFormatted],
          ['Orang Tua / Wali', siswa.namaOrtuFormal],
          ['Alamat', siswa.alamatLengkap || '-'],
        ]}
      />
      {looks.showPhoto !== false && (
        <div
          className="grid shrink-0 place-items-center overflow-hidden border-black text-center text-black"
          style={{ width: `${photoWidthMm}mm`, height: `${photoHeightMm}mm`, borderWidth: 1.5, fontSize: '9pt' }}
        >
          <StoredPhoto
            foto={siswa.fotoUrl}
            alt={siswa.nama}
            className="size-full object-cover"
            fallback={
              <span>
                Pas Foto
                <br />3 × 4
              </span>
            }
          />
        </div>
      )}
    </div>
  )
})

/**
 * A dash marks a missing name and is dropped: "X TKR 1" with "-" gives "X TKR 1", and two dashes
 * leave an empty text that becomes "-" again.
 */
const classOf = ({ namaKelas, jurusanNama }: StudentIdentity) =>
  [namaKelas, jurusanNama].filter((name) => name !== '-').join(' • ') || '-'

function factsOf(siswa: StudentIdentity): PersonFacts {
  const { nis, nisn, namaKelas, jenisKelamin, jenisKelaminLabel } = siswa
  return {
    name: siswa.nama,
    photo: {
      foto: siswa.fotoUrl,
      initials: siswa.initials,
      tone: 'indigo',
      sex: { code: jenisKelamin, label: jenisKelaminLabel },
    },
    chipLine: `NIS: ${nis} • ${namaKelas}`,
    cardLine: `NIS: ${nis} • NISN: ${nisn}`,
    detailLine: `NIS: ${nis} • NISN: ${nisn}`,
    place: classOf(siswa),
    detailPlace: classOf(siswa),
    panels: [
      {
        title: 'Data Pribadi',
        rows: [
          ['Tempat, Tgl Lahir:', siswa.ttlFormatted],
          ['Jenis Kelamin:', jenisKelaminLabel],
        ],
      },
      {
        title: 'Keluarga & Domisili',
        rows: [
          ['Orang Tua / Wali:', siswa.namaOrtuFormal],
          ['Alamat:', siswa.alamatLengkap || '-'],
        ],
      },
    ],
  }
}
