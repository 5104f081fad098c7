/*
 * Previews a student's PKL report on two sheets, first the assessment and then the attendance with
 * the signatures. One record, kept current by a live query, fills both sheets and is also what the
 * PDF is built from. Until it has been read there is one blank sheet, and the second is added with
 * the record.
 */
import type { ReactNode } from 'react'

import { formatTanggalIndonesia } from '@/core/dates'
import { useLiveQuery } from '@/core/live'
import { pklObjectivesOf, type PklClass, type PklStudent, type RaporPklData } from '@/grades/pkl/rules'
import { loadPklPages } from '@/internship/papers/embeds'
import { PrintDocumentSheet } from '@/print/preview/PrintDocumentSheet'
import { useDocumentRead } from '@/print/preview/readiness'
import { UniversalDocumentModal } from '@/print/preview/UniversalDocument'

import { FitToSheet } from './FitToSheet'
import { previewQueries, savePdf } from './reads'
import { absenceFacts, orDash } from './rules'
import { FactList, RuledTable, SheetTitle, Signatures, Signer } from './SheetParts'

type Props = { student: PklStudent; of: PklClass; onClose: () => void }

export default function RaporPklPrintModal({ student, of, onClose }: Props) {
  const read = useLiveQuery(previewQueries.pkl(student, of))
  useDocumentRead('Data PKL', read)
  const record = read.data
  // The first sheet is mounted before there is a record. The change of `fitKey` from undefined to
  // the record is what makes it measure again once it is filled, and a newer record from the live
  // query does the same for both sheets. Each finds its own scale, so their type may differ in
  // size.
  const sheet = (content: ReactNode) => (
    <PrintDocumentSheet className="font-sans">
      <FitToSheet fitKey={record}>{content}</FitToSheet>
    </PrintDocumentSheet>
  )
  // A download asked for before the record is there ends at `record &&`, without loading the PDF
  // builder.
  return (
    <UniversalDocumentModal
      title="Rapor PKL"
      subtitle={student.nama_siswa}
      documentTitle={`RAPOR PKL ${student.nama_siswa}`}
      onDownloadPdf={async () => record && savePdf(await (await loadPklPages()).buildRaporPklPdf(record))}
      onClose={onClose}
    >
      {sheet(record && <Assessment {...record} />)}
      {record && sheet(<Attendance {...record} />)}
    </UniversalDocumentModal>
  )
}

/**
 * The rows with which both sheets begin. A `nisn` of `-` gives way to the `nis` under the same
 * label: `-` with a `nis` of `1234` shows `1234`.
 */
const studentFacts = ({ nama_siswa, nisn, nis, nama_kelas }: RaporPklData['siswa']) => [
  ['Nama Peserta Didik', nama_siswa.toUpperCase()],
  ['NISN', nisn === '-' ? nis : nisn],
  ['Kelas', orDash(nama_kelas)],
]

function Assessment(record: RaporPklData) {
  const { siswa, pkl } = record
  // Both days pass through the same steps in the order of the array, so start and end cannot be
  // treated differently. They meet again in the `Tanggal PKL` row.
  const [start, end] = [pkl.tanggal_mulai, pkl.tanggal_selesai].map((day) => orDash(formatTanggalIndonesia(day)))
  // The student's rows come first because `FactList` sets the first value in bold, and that should
  // be the name.
  const facts = [
    ...studentFacts(siswa),
    ['Program Keahlian', siswa.program_keahlian],
    ['Konsentrasi Keahlian', orDash(siswa.konsentrasi_keahlian)],
    ['Tempat PKL', pkl.mitra_nama.toUpperCase()],
    ['Tanggal PKL', `${start} s.d. ${end}`],
    ['Nama Instruktur', orDash(pkl.instruktur_nama)],
    ['Nama Pembimbing', orDash(pkl.pembimbing_nama)],
  ]
  // The titles from `pklObjectivesOf` serve as row keys and must differ. `Signer` is given an
  // object even when there is no supervisor's name, so it then draws a dotted line and still a NIP
  // line under it.
  return (
    <div className="grid gap-[1em]">
      <SheetTitle>
        {record.sekolah.nama.toUpperCase()}
        <br />
        TAHUN AJARAN {orDash(record.tahun_pelajaran)}
      </SheetTitle>
      <FactList facts={facts} />
      <RuledTable>
        <thead>
          <tr>
            <th className="w-[31%]">Tujuan Pembelajaran</th>
            <th className="w-[8%]">Skor</th>
            <th>Deskripsi</th>
          </tr>
        </thead>
        <tbody>
          {pklObjectivesOf(record).map(({ title, score, description }) => (
            <tr key={title}>
              <td>{title}</td>
              <td className="text-center font-bold">{score}</td>
              <td>{description}</td>
            </tr>
          ))}
        </tbody>
      </RuledTable>
      <p className="mb-[2em] min-h-[5em] border border-black p-[0.5em]">
        <b className="block">Catatan :</b> {pkl.catatan_pkl}
      </p>
      <Signer above="Guru Pembimbing," signer={{ nama: pkl.pembimbing_nama, nip: pkl.pembimbing_nip }} />
    </div>
  )
}

/**
 * `...record` gathers the fields that are not picked out by name, such as the year, the semester
 * and the date of issue. The three `_pkl` counts are renamed to the keys that `absenceFacts`
 * takes. This part returns a fragment without the grid of `Assessment`, so the table brings its
 * own margins.
 */
const Attendance = ({ siswa, pkl, sekolah, ...record }: RaporPklData) => (
  <>
    <FactList
      facts={[
        ...studentFacts(siswa),
        ['Tahun Pelajaran', orDash(record.tahun_pelajaran)],
        ['Semester', orDash(record.semester)],
      ]}
    />
    <div className="my-[1.5em] w-[40%]">
      <RuledTable>
        <thead>
          <tr>
            <th colSpan={2}>Ketidakhadiran</th>
          </tr>
        </thead>
        <tbody>
          {absenceFacts({ sakit: pkl.sakit_pkl, izin: pkl.izin_pkl, alpa: pkl.alpa_pkl }).map(([label, days]) => (
            <tr key={label}>
              <td>{label}</td>
              <td className="text-center">{days}</td>
            </tr>
          ))}
        </tbody>
      </RuledTable>
    </div>
    <Signatures
      place={sekolah.kota}
      date={record.tanggal_terbit}
      homeroom={record.wali_kelas}
      principal={{ nama: sekolah.kepala_sekolah, nip: sekolah.nip_kepala }}
    />
  </>
)
