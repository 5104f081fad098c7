/*
 * Previews and prints the training certificate of one cadet, with fields for the cadet, the number
 * and the date line. The scores come from the row passed in, while the signers come from the
 * committee and the ex officio posts of the certificate's school year. certificateData merges all
 * of this into one object, which Certificate below only lays out. Choosing another cadet is left
 * to the parent, so this dialog stays mounted and keeps what was typed.
 */
import { useQuery } from '@tanstack/react-query'
import { useState } from 'react'

import { useTahunPelajaranOptions } from '@/academic/periods/queries'
import { JENIS_KELAMIN_LABELS } from '@/academic/reference/rules'
import { useStudentIdentity } from '@/pickers/useIdentity'
import { PrintHeader } from '@/print/letterhead/PrintHeader'
import { PaperFacts, ruled } from '@/print/preview/PaperTables'
import { PrintDocumentSheet } from '@/print/preview/PrintDocumentSheet'
import { useDocumentRead } from '@/print/preview/readiness'
import { UniversalDocumentModal } from '@/print/preview/UniversalDocument'
import type { SignerBlock } from '@/print/signers/rules'
import { SignerColumn } from '@/print/signers/SignerColumn'
import { nameAmong } from '@/students/rules'
import { AppInput } from '@/ui/controls/AppInput'
import { Select } from '@/ui/controls/Select'

import { committeeIn, roleOf, titleOf, type KepanitiaanRole } from './committee'
import { certificateData, type GradeContext, type SertifikatKetarunaanData } from './papers'
import { cadetQueries } from './queries'
import { outcomeOf, PILLARS, predicateOf, predicateWords, trainingMode, type KetarunaanNilaiRow } from './scores'
import { useExOfficio } from './useExOfficio'

/**
 * cadet is the one on the page, and cadets fills the select. The parent has to answer
 * onSelectStudent with a new cadet, since the dialog doesn't hold the choice itself.
 */
type Props = {
  cadet: KetarunaanNilaiRow
  cadets: KetarunaanNilaiRow[]
  context: GradeContext
  tahunPelajaranId: string
  onSelectStudent: (siswaId: string) => void
  onClose: () => void
}

export default function SertifikatKetarunaanModal({
  cadet,
  cadets,
  context,
  tahunPelajaranId,
  onSelectStudent,
  onClose,
}: Props) {
  // A typed number belongs to one cadet; the date line serves them all.
  const [numbers, setNumbers] = useState<Record<string, string>>({})
  const [dateLine, setDateLine] = useState('')
  // A cadet without a typed number gets an empty string, and the field then shows the number from
  // the certificate data as its placeholder.
  const number = numbers[cadet.siswa_id] ?? ''
  const labelOf = nameAmong(cadets)
  const { kepsek, chair, city, titimangsa, tree } = useExOfficio(tahunPelajaranId)
  // While the active year is unknown this is false, and the committee is taken from the tree until
  // it is known.
  const isThisYear = useTahunPelajaranOptions().activeYear?.id === tahunPelajaranId
  // One empty or missing field among the three is enough to make the row incomplete.
  const isComplete = cadet.nama_siswa && cadet.nis && cadet.nisn
  // The identity is looked up only for an incomplete row. The condition sits in the argument
  // because a hook may not be called conditionally.
  const { identity } = useStudentIdentity(isComplete ? undefined : cadet.siswa_id)
  const committee = useQuery(cadetQueries.committee())
  // The read registered is the one that the signers really come from: the committee query for the
  // active year, the tree for another.
  useDocumentRead('Panitia ketarunaan', isThisYear ? committee : tree, { isOptional: true })
  // Who leads the cadets by now did not train those of another year.
  const members = isThisYear ? committee.data : committeeIn(tree.data)
  const data = certificateData(cadet, { ...context, number, dateLine, city, titimangsa, identity })

  // Takes the first member found with the role, though there may be more. With no holder, the
  // given title is printed without a name, for example 'Instruktur Ketarunaan,' for KORLAP.
  function holder(role: KepanitiaanRole, title: string): SignerBlock {
    const member = members?.find((one) => roleOf(one).code === role)
    return { roleTitle: `${member ? titleOf(member) : title},`, personName: member?.nama_guru, nip: member?.nip }
  }
  // The order is the layout: the signers fill a grid of two columns row by row, so the first two
  // stand above the chair and the principal. The date belongs to the second and therefore appears
  // at the upper right. The spread comes before roleTitle, so that the chair's own title is
  // replaced.
  const signers = [
    holder('KORLAP', 'Instruktur Ketarunaan'),
    { ...holder('KETUA', 'Pembina Taruna'), topDate: data.tanggal_terbit },
    { ...chair, roleTitle: 'Ketua Pelaksana,' },
    kepsek,
  ]
  // A typed number is merged into the map under the current cadet's id, which leaves the numbers
  // of the others alone when switching back and forth.
  return (
    <UniversalDocumentModal
      title="Sertifikat Ketarunaan"
      subtitle={data.siswa.nama_siswa}
      documentTitle={`Sertifikat_Ketarunaan_${data.siswa.nama_siswa}`}
      allowLogoToggles
      onClose={onClose}
      subHeader={
        <div className="grid grow grid-cols-1 gap-2 sm:grid-cols-3">
          <Select
            aria-label="Taruna"
            options={cadets.map((one) => ({ value: one.siswa_id, label: labelOf(one) }))}
            value={cadet.siswa_id}
            onChange={onSelectStudent}
          />
          <AppInput
            aria-label="Nomor sertifikat"
            placeholder={data.nomor_sertifikat}
            value={number}
            onChange={({ target }) => setNumbers({ ...numbers, [cadet.siswa_id]: target.value })}
          />
          <AppInput
            aria-label="Tempat dan tanggal terbit"
            placeholder={data.tanggal_terbit}
            value={dateLine}
            onChange={({ target }) => setDateLine(target.value)}
          />
        </div>
      }
    >
      <Certificate data={data} signers={signers} />
    </UniversalDocumentModal>
  )
}

/**
 * The keys have to match PILLARS, since the table finds each name by its pillar.
 */
const aspects = {
  samapta: 'Kesamaptaan Jasmani',
  pbb: 'Peraturan Baris-Berbaris (PBB)',
  disiplin: 'Kedisiplinan',
  mental: 'Sikap dan Mental',
}

/**
 * Writes numbers the Indonesian way, so 87.5 becomes '87,5'. Only undefined turns into a dash: 0
 * gives the non-empty text '0' and is printed.
 */
const score = (value?: number) => value?.toLocaleString('id-ID') || '-'

/**
 * Depends on its props alone. A gender code without a label is printed as it stands.
 */
function Certificate({ data, signers }: { data: SertifikatKetarunaanData; signers: SignerBlock[] }) {
  const { siswa, penilaian, presensi_summary: presensi } = data
  // Tests for undefined, so a final score of 0 still counts as graded and gets its outcome and
  // predicate.
  const isGraded = penilaian.nilai_akhir !== undefined
  // For a single pillar 0 is treated as not scored and printed as a dash, unlike the final score.
  // The attendance paragraph needs at least one session held, and its training and Dhuha parts
  // each appear only when they had sessions of their own, so no share out of 0 is printed. The
  // signers may use their position as key because their number and order are fixed.
  return (
    <PrintDocumentSheet>
      <PrintHeader />
      <div className="grid gap-3" style={{ fontSize: '10.5pt', lineHeight: 1.35 }}>
        <div className="text-center">
          <p className="font-bold tracking-widest" style={{ fontSize: '18pt' }}>
            SERTIFIKAT KETARUNAAN
          </p>
          <p>Nomor: {data.nomor_sertifikat}</p>
          <p className="mt-3">Diberikan kepada</p>
          <p className="font-bold" style={{ fontSize: '15pt' }}>
            {siswa.nama_siswa}
          </p>
        </div>
        <PaperFacts
          rows={[
            ['NIS / NISN', `${siswa.nis} / ${siswa.nisn}`],
            ['Jenis Kelamin', JENIS_KELAMIN_LABELS[siswa.jenis_kelamin] ?? siswa.jenis_kelamin],
            ['Kelas / Jurusan', `${siswa.nama_kelas} / ${siswa.jurusan_nama}`],
          ]}
        />
        <p>
          yang telah mengikuti Program Ketarunaan ({trainingMode(data.mode_pelatihan)}) pada semester {data.semester}{' '}
          tahun pelajaran {data.tahun_pelajaran}, dengan hasil:
        </p>
        <table className={`${ruled} text-center [&_:is(td,th)]:py-1`}>
          <thead>
            <tr>
              {['Aspek Penilaian', 'Bobot', 'Nilai', 'Predikat'].map((head) => (
                <th key={head}>{head}</th>
              ))}
            </tr>
          </thead>
          <tbody>
            {PILLARS.map((pillar) => (
              <tr key={pillar}>
                <td className="text-left">{aspects[pillar]}</td>
                <td>{penilaian[`bobot_${pillar}`]}%</td>
                <td>{score(penilaian[`nilai_${pillar}`] || undefined)}</td>
                <td>
                  {penilaian[`nilai_${pillar}`] ? predicateWords(predicateOf(penilaian[`nilai_${pillar}`])) : '-'}
                </td>
              </tr>
            ))}
            <tr className="font-bold">
              <td colSpan={2} className="text-left">
                Nilai Akhir: {isGraded ? outcomeOf(penilaian.predikat) : 'belum lengkap'}
              </td>
              <td>{score(penilaian.nilai_akhir)}</td>
              <td>{isGraded ? `${penilaian.predikat} (${predicateWords(penilaian.predikat)})` : '-'}</td>
            </tr>
          </tbody>
        </table>
        <p>
          <strong>Capaian kompetensi:</strong> {penilaian.deskripsi_rapor}
        </p>
        {!!presensi?.total_sesi_terlaksana && (
          <p>
            <strong>Kehadiran dari {presensi.total_sesi_terlaksana} sesi:</strong>
            {!!presensi.total_sesi_disiplin &&
              ` latihan dan apel ${presensi.hadir_disiplin}/${presensi.total_sesi_disiplin} (${score(presensi.persen_disiplin)}%);`}
            {!!presensi.total_sesi_duha &&
              ` Dhuha ${presensi.hadir_duha}/${presensi.total_sesi_duha} (${score(presensi.persen_duha)}%);`}
            {` terlambat ${presensi.terlambat_count ?? 0} kali.`}
          </p>
        )}
        <div className="grid break-inside-avoid grid-cols-2 justify-items-center">
          {signers.map((signer, place) => (
            <SignerColumn key={place} signer={signer} align="center" spacingHeightMm={16} />
          ))}
        </div>
      </div>
    </PrintDocumentSheet>
  )
}
