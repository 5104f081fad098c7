/*
 * Previews one student's competency certificate or statement letter and saves it as a PDF, for
 * that student or for the whole class. Results, settings and sessions are read for one major and
 * school year, joined with the student passed in, and turned into one data object that feeds both
 * the sheets on screen and the drawn PDF. State holds just the user's explicit choices and the
 * batch progress. Student, edition and template are worked out again at each render, so defaults
 * follow the settings once these arrive. The edition is settled before the template, whose default
 * depends on it.
 */
import { FileX } from 'lucide-react'
import { useRef, useState } from 'react'
import toast from 'react-hot-toast'

import { saveFile } from '@/core/files'
import { logger } from '@/core/logger'
import { getTenantToday } from '@/core/time'
import { ukkQueries } from '@/internship/competency-exam/queries'
import {
  getUkkEdition,
  isPassed,
  isWithinSchoolYear,
  listUkkEditions,
  resultFields,
} from '@/internship/competency-exam/rules'
import { useExamPrincipal } from '@/internship/competency-exam/useUkkSigners'
import { captureOrDraw } from '@/print/capture/captureOrDraw'
import { useLetterhead } from '@/print/letterhead/useLetterhead'
import { resolveSchoolYearLabel } from '@/print/pdf/headings'
import { useLatestRead } from '@/print/preview/readiness'
import { UniversalDocumentModal } from '@/print/preview/UniversalDocument'
import { nameAmong } from '@/students/rules'
import { LabelledSelect } from '@/ui/controls/LabelledSelect'
import { Modal } from '@/ui/dialog/Modal'
import { AppAlert } from '@/ui/feedback/AppAlert'
import { Notice } from '@/ui/feedback/Feedback'

import { buildUkkCertificateClassPdf, buildUkkCertificatePdf, type DocumentOptions } from './pdf'
import {
  certificateDataOf,
  certificateFileName,
  UKK_CERTIFICATE_TEMPLATES,
  type CertifiedStudent,
  type UkkTemplate,
} from './rules'
import { Sheets } from './Sheets'

/**
 * The dialog opens either for one student named by the single fields or for a list. `tahunAjaran`,
 * `siswaId` and the other strings are optional, and each has its fallback below.
 */
type Props = { onClose: () => void; studentsList?: CertifiedStudent[] } & Partial<
  Record<
    'siswaId' | 'namaSiswa' | 'nomorSertifikat' | 'kelasId' | 'kelasNama' | 'jurusanId' | 'jurusanNama' | 'tahunAjaran',
    string
  >
>

const choicesOf = (list: readonly { id: string; label: string }[]) =>
  list.map(({ id, label }) => ({ value: id, label }))

export default function UkkSertifikatModal({
  studentsList = [],
  jurusanId = '',
  jurusanNama,
  kelasNama,
  onClose,
  ...given
}: Props) {
  const year = given.tahunAjaran || resolveSchoolYearLabel()
  // Of the whole major: a student may have changed classes since, and classes may have had different examiners.
  const results = useLatestRead('Hasil UKK', ukkQueries.results({ jurusan_id: jurusanId, tahun_ajaran: year }))
  const settings = useLatestRead('Pengaturan UKK', ukkQueries.settings({ jurusanId, year }))
  // Without a major there is nothing to ask for, so this query stays off. Sessions merely fill in
  // examiners and partner where the student and the result name none.
  const plotting = { ...ukkQueries.sessions({ jurusanId, year }), enabled: !!jurusanId }
  const sessions = useLatestRead('Sesi UKK', plotting, { isOptional: true })
  const { letterhead, sekolah: profile, city, logos, switches } = useLetterhead()
  const principal = useExamPrincipal(year)
  // A missing key means the user has not chosen, which is different from a stored default: the
  // value is then derived below.
  const [chosen, choose] = useState<{ siswaId?: string; template?: UkkTemplate; editionId?: string }>({})
  const [progress, setProgress] = useState<number>()
  const area = useRef<HTMLDivElement>(null)

  const { siswaId = given.siswaId ?? studentsList[0]?.id ?? '' } = chosen
  const ofTemplate = UKK_CERTIFICATE_TEMPLATES.find(({ id }) => id === chosen.template)?.edition
  // An edition picked by hand wins, then the one the chosen template brings, then the settings'
  // guideline, and last the one that belongs to the school year.
  const editionId = chosen.editionId ?? ofTemplate ?? getUkkEdition(settings.data?.edisi_pedoman || year).id
  // `||` rather than `??`, so that a blank profile field also falls back to the letterhead.
  const sekolah = {
    nama: profile?.nama || letterhead.name,
    alamat: profile?.alamat || letterhead.address,
    telepon: profile?.telepon || letterhead.phone,
    email: profile?.email || letterhead.email,
    kota: city,
    kepala_sekolah: principal.name || 'Kepala Sekolah',
    nip_kepala: principal.nip || '-',
  }
  // Stays undefined until the results have arrived. Until then `dataOf` works from the passed
  // student alone.
  const ofYear = results.data?.filter(({ tanggal_terbit }) => isWithinSchoolYear(tanggal_terbit, year))
  const dataOf = (student: CertifiedStudent) => {
    // With several results for one student in the year, the last in the list counts.
    const result = ofYear?.findLast(({ siswa_id }) => siswa_id === student.id)
    // The list comes from a page that may have been open for hours: what has been corrected since counts.
    return certificateDataOf({ ...student, ...(result && resultFields(result)) }, result, {
      sekolah,
      settings: settings.data,
      results: ofYear,
      sessions: sessions.data,
      editionId,
      jurusanNama,
      kelasNama,
      today: getTenantToday(),
    })
  }
  const labelOf = nameAmong(studentsList)
  // A student opened on their own is not in the list, so a minimal record is built from the props.
  // The result then supplies the rest.
  const student = studentsList.find(({ id }) => id === siswaId) ?? {
    id: siswaId,
    nama_siswa: given.namaSiswa ?? '',
    nomor_sertifikat: given.nomorSertifikat,
  }
  const data = dataOf(student)
  const hasFailed = !!data && !isPassed(data.ukk.predikat)
  // A failed student gets the letter whatever was chosen. The choice itself stays in `chosen`, so
  // going back to a student who passed brings the earlier template back. With no choice, edition
  // `2023_2024` leads to `kemdikbud_2024` and any other to `kemdikbud_2026`.
  const template = hasFailed
    ? 'suket_lampiran_2'
    : (chosen.template ?? (editionId === '2023_2024' ? 'kemdikbud_2024' : 'kemdikbud_2026'))
  const isLetter = template === 'suket_lampiran_2'
  // The drawn PDF knows two document types, so every template except the letter becomes
  // `sertifikat`.
  const options: DocumentOptions = { ...logos, letterhead, editionId, templateType: isLetter ? template : 'sertifikat' }
  // Students without data drop out, and certificates also leave out those who failed. Of 30
  // students, 2 without a result and 3 failed, 25 get certificates, but 28 get letters once the
  // letter is the template.
  const ofClass = studentsList
    .flatMap((one) => dataOf(one) ?? [])
    .filter(({ ukk }) => isLetter || isPassed(ukk.predikat))
  // True where the settings hold an examiner's signature but the data does not carry it, because
  // the results name other examiners of that kind as well.
  const lacksSignature = (['ttd_asesor_internal', 'ttd_asesor_eksternal'] as const).some(
    (field) => settings.data?.[field] && !data?.ukk[field],
  )
  const name = data?.siswa.nama_siswa ?? student.nama_siswa
  const fileName = certificateFileName(isLetter, name)
  const kind = isLetter ? 'Surat Keterangan' : 'Sertifikat'

  const download = () =>
    captureOrDraw(area.current, {
      fileName,
      id: 'pdf-cert-export',
      loading: 'Menyiapkan dokumen sertifikat presisi...',
      captured: `${isLetter ? 'Surat Keterangan PDF' : 'Sertifikat UKK'} berhasil diunduh (Presisi 100% Layar)`,
      drawn: `${kind} UKK berhasil diunduh`,
      // Draws from the same data and options as the preview. The file name is already set above,
      // so just the blob is handed on.
      draw: async () => (await buildUkkCertificatePdf(data!, options)).blob,
    })

  async function downloadClass() {
    setProgress(0)
    try {
      const { blob, filename } = await buildUkkCertificateClassPdf(ofClass, kelasNama || 'Sekelas', {
        ...options,
        onProgress: setProgress,
      })
      // Awaited inside the `try`, so a failure to save is reported like a failure to build, and
      // success is announced after the file is saved.
      await saveFile(blob, filename)
      toast.success(`Berhasil mengunduh ${kind} ${ofClass.length} siswa`)
    } catch (error) {
      logger.error('PDF Export Error:', error)
      toast.error('Gagal mengunduh dokumen massal')
    } finally {
      // Undefined means idle and 0 means started, so this must not be reset to 0: the button would
      // go on showing progress.
      setProgress(undefined)
    }
  }

  function chooseTemplate(id: string) {
    const next = UKK_CERTIFICATE_TEMPLATES.find((one) => one.id === id)
    // A template with its own edition clears the one picked by hand, which would otherwise win.
    // After choosing `2023_2024` by hand, picking `kemdikbud_2026` switches the wording to `2026`,
    // while `modern` keeps `2023_2024`.
    choose({ ...chosen, template: next?.id, editionId: next?.edition ? undefined : chosen.editionId })
  }

  // A certificate is a fact of the register: without a result there is nothing to certify.
  if (results.data && !data) {
    // Reached after the results have loaded, so a slow read is not mistaken for a missing result.
    return (
      <Modal title={`${kind} UKK`} onClose={onClose}>
        <Notice
          icon={FileX}
          title="Belum ada hasil UKK"
          text={`${student.nama_siswa || 'Siswa ini'} belum memiliki hasil ujian, sehingga ${kind.toLowerCase()} tidak dapat dibuat.`}
        />
      </Modal>
    )
  }
  return (
    <UniversalDocumentModal
      title={`${kind} UKK`}
      subtitle={name}
      documentTitle={fileName}
      {...switches}
      allowLogoToggles={isLetter}
      onDownloadPdf={download}
      onDownloadBatchPdf={ofClass.length ? downloadClass : undefined}
      batchDownloadButtonText={
        progress === undefined ? `Unduh Sekelas (${ofClass.length})` : `Menyusun ${progress} dari ${ofClass.length}...`
      }
      onClose={onClose}
      aside={
        <div className="grid grid-cols-1 gap-3 p-4">
          {settings.data && !settings.data.unit_kompetensi?.length && (
            <AppAlert variant="warning">
              Unit kompetensi tahun ini belum diatur. Periksa daftar unit sebelum mencetak.
            </AppAlert>
          )}
          {hasFailed && <AppAlert>Siswa ini belum kompeten, sehingga hanya mendapat surat keterangan.</AppAlert>}
          {!isLetter && lacksSignature && (
            <AppAlert variant="warning">
              Hasil UKK menyebut beberapa penguji. Tanda tangan penguji yang tersimpan tidak dicetak.
            </AppAlert>
          )}
          {studentsList.length > 1 && (
            <LabelledSelect
              label="Siswa"
              value={siswaId}
              onChange={(id) => choose({ ...chosen, siswaId: id })}
              options={studentsList.map((one) => ({ value: one.id, label: labelOf(one) }))}
            />
          )}
          <LabelledSelect
            label="Templat"
            value={template}
            onChange={chooseTemplate}
            options={choicesOf(hasFailed ? UKK_CERTIFICATE_TEMPLATES.slice(-1) : UKK_CERTIFICATE_TEMPLATES)}
          />
          <LabelledSelect
            label="Edisi Regulasi"
            value={editionId}
            onChange={(id) => choose({ ...chosen, editionId: id })}
            options={choicesOf(listUkkEditions())}
          />
        </div>
      }
    >
      <div ref={area} className="contents">
        {data && <Sheets data={data} template={template} editionId={editionId} />}
      </div>
    </UniversalDocumentModal>
  )
}
