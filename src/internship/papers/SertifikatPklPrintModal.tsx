/*
 * Previews one placement's certificate, front and back, and prints or downloads it. The record
 * read from the server is merged with what the caller knows, and the result feeds both the HTML
 * preview and the PDF, which is drawn separately. Choices about logos and names are kept in the
 * component for the preview and stored for later runs. Until the record has arrived, the sheet
 * shows its letterhead alone, and printing and downloading do nothing.
 */
import { useState } from 'react'

import { formatTtl } from '@/core/dates'
import { useLiveRefresh } from '@/core/events'
import { openFile, saveFile } from '@/core/files'
import { fileOf, pdfName } from '@/grades/papers/rules'
import type { SertifikatPklPrintOptions } from '@/grades/pkl/rules'
import { getSertifikatPklPrintOptions, setSertifikatPklPrintOptions, useRightLogo } from '@/grades/pkl/state'
import { INDUSTRY_COMPONENTS, scoreText, typedScore } from '@/internship/grading/rules'
import type { PenempatanFields } from '@/internship/placements/rules'
import { runningText } from '@/internship/placements/state'
import { hubinQueries } from '@/internship/queries'
import { PrintHeader } from '@/print/letterhead/PrintHeader'
import { usePrintHeaderData } from '@/print/letterhead/usePrintHeaderData'
import { signingCity } from '@/print/pdf/headings'
import { PaperFacts, PaperList } from '@/print/preview/PaperTables'
import { PrintDocumentSheet } from '@/print/preview/PrintDocumentSheet'
import { useLatestRead } from '@/print/preview/readiness'
import { UniversalDocumentModal } from '@/print/preview/UniversalDocument'
import { findPrincipal } from '@/print/signers/principal'
import { UniversalDocumentSignatures } from '@/print/signers/UniversalDocumentSignatures'
import { Chip } from '@/ui/controls/Chip'
import { StoredPhoto } from '@/ui/people/StoredPhoto'

import { loadPklPages } from './embeds'
import {
  certificateForDialog,
  certificateResult,
  certificateTotals,
  getPklGradeLetter,
  getPklPredikatLabel,
  withCertificate,
  type PklCertificateData,
} from './records'

type Props = {
  onClose: () => void
  placement: PenempatanFields & { id: string }
  /**
   * Names the student at once, in the subtitle and file name, before the certificate has been
   * read.
   */
  siswa: { id: string; nama_siswa: string; nis?: string; nisn?: string }
}

/** Shows one placement's certificate. What is chosen here also holds for the report desk's own runs. */
export default function SertifikatPklPrintModal({ onClose, placement, siswa }: Props) {
  const certificate = hubinQueries.certificate(placement)
  const read = useLatestRead('Data sertifikat', certificate)
  // A score that is wrong here is corrected in the window beside it.
  useLiveRefresh(certificate.queryKey, 'penempatan_pkl_update')
  const { tenantInfo, rawSekolah, rawTenant, logoDaerahBase64, logoSekolahBase64 } = usePrintHeaderData()
  // The getter is passed, not called, so the stored options are read once when the window opens
  // and not at each render.
  const [options, setOptions] = useState(getSertifikatPklPrintOptions)
  const { showLogoKananSertifikat } = useRightLogo()
  // Defaults apply to what was never chosen; a stored false stays false. The right logo falls back
  // to its own setting instead of to a fixed value.
  const {
    showLogoKiri = true,
    showLogoKanan = showLogoKananSertifikat,
    showDudiName = true,
    showPicName = true,
  } = options
  // Merges one choice into the others and writes the same result to state and store. The defaults
  // are not written along, so a right logo nobody touched here goes on following its setting.
  const choose = (choice: SertifikatPklPrintOptions) => {
    setOptions({ ...options, ...choice })
    setSertifikatPklPrintOptions({ ...options, ...choice })
  }

  const head = findPrincipal({ sekolah: rawSekolah, tenantInfo: rawTenant })
  // Spreading turns a profile or tenant that is not there yet into an empty object.
  const school = {
    profile: { ...rawSekolah },
    tenant: { ...tenantInfo },
    nama: tenantInfo.name,
    alamat: tenantInfo.address,
    kota: signingCity(rawSekolah, rawTenant),
    principal: { nama: head.name, nip: head.nip },
  }
  // Undefined until the read has data, and `data` and `running` follow it.
  const known = read.data && withCertificate(placement, read.data)
  // Fields of the student in the record win over those of the caller, which fill the gaps. For
  // instance, an `nis` missing from the record is taken from `siswa`.
  const data = known && certificateForDialog({ ...known, Siswa: { ...siswa, ...known.Siswa } }, school, options)
  const running = known && runningText([{ ...known, Siswa: siswa }])
  const fileName = pdfName('SERTIFIKAT_PKL', siswa.nama_siswa)

  // Takes the same record that the preview shows. A hidden logo is passed as null, while hidden
  // names are left to the drawing of the back page.
  async function draw(record: PklCertificateData) {
    const { buildPklCertificatePdf } = await loadPklPages()
    const pdf = await buildPklCertificatePdf(record, {
      logoDaerahBase64: showLogoKiri ? logoDaerahBase64 : null,
      logoSekolahBase64: showLogoKanan ? logoSekolahBase64 : null,
      showDudiName,
      showPicName,
    })
    // The URL must live until `fileOf` has settled, as the PDF is reached through it. `finally`
    // releases it after a failure too, so repeated printing does not pile up documents in memory.
    return fileOf(pdf).finally(() => URL.revokeObjectURL(pdf.blobUrl))
  }

  // Downloading waits for the finished file, whereas `openFile` is handed the promise while the
  // PDF is still being drawn. The names' switches reach both `Back` and `draw`, so a change here
  // shows in preview and PDF alike.
  return (
    <UniversalDocumentModal
      title="Sertifikat PKL"
      subtitle={siswa.nama_siswa}
      documentTitle={fileName}
      orientation="landscape"
      allowLogoToggles
      showLogoDaerah={showLogoKiri}
      showLogoSekolah={showLogoKanan}
      onToggleLogoDaerah={(isShown) => choose({ showLogoKiri: isShown })}
      onToggleLogoSekolah={(isShown) => choose({ showLogoKanan: isShown })}
      subHeader={
        <>
          <Chip isOn={showDudiName} onClick={() => choose({ showDudiName: !showDudiName })}>
            Nama DUDI
          </Chip>
          <Chip isOn={showPicName} onClick={() => choose({ showPicName: !showPicName })}>
            Nama pimpinan
          </Chip>
          {running && <p className="basis-full text-sm text-warning-ink">{running}</p>}
        </>
      }
      onDownloadPdf={async () => data && saveFile(await draw(data), fileName)}
      onPrint={() => data && openFile(draw(data), fileName)}
      onClose={onClose}
    >
      <PrintDocumentSheet>
        <PrintHeader variant="landscape" />
        {data && <Front {...data} />}
      </PrintDocumentSheet>
      {data && <Back data={data} showDudiName={showDudiName} showPicName={showPicName} />}
    </UniversalDocumentModal>
  )
}

/**
 * The front as HTML, beneath the letterhead. It is a second rendering beside the one in the PDF,
 * so a change of wording has to be made in both.
 */
function Front(data: PklCertificateData) {
  const { siswa, mitra, sekolah } = data
  return (
    <div className="grid gap-2 pt-3">
      <div className="text-center">
        <h1 className="text-xl font-bold underline">SERTIFIKAT PRAKTIK KERJA LAPANGAN</h1>
        Nomor : {data.nomor_sertifikat}
      </div>
      <p>Kepala {sekolah.nama} menerangkan bahwa :</p>
      <PaperFacts
        rows={[
          ['Nama', <b key="nama">{siswa.nama_siswa.toUpperCase()}</b>],
          ['Tempat, Tanggal Lahir', formatTtl(siswa.tempat_lahir, siswa.tanggal_lahir)],
          ['Nomor Induk Siswa', siswa.nis],
          ['Program Keahlian', siswa.program_keahlian],
          ['Konsentrasi Keahlian', siswa.konsentrasi_keahlian],
        ]}
      />
      <p>
        Telah melaksanakan Praktik Kerja Lapangan di <b>{mitra.nama.toUpperCase()}</b> ({mitra.alamat || '-'}) dan telah
        memenuhi <b>{data.durasi_jp} Jam Pelajaran (JP)</b> dengan hasil <b>{certificateResult(data)}</b>
      </p>
      <p>Sertifikat ini merupakan bagian yang tidak terpisahkan dari IJAZAH siswa yang bersangkutan.</p>
      <div className="flex items-end justify-between pt-2 pl-14">
        <div className="grid h-[38mm] w-[28mm] place-items-center overflow-hidden border border-black">
          <StoredPhoto foto={siswa.foto} alt="" className="size-full object-cover" fallback="foto 3x4" />
        </div>
        <UniversalDocumentSignatures
          layout="dual_custom"
          signerRight={{
            topDate: data.tanggal_terbit,
            roleTitle: 'Kepala sekolah,',
            personName: sekolah.kepala_sekolah,
            nip: sekolah.nip_kepala,
          }}
        />
      </div>
    </div>
  )
}

/**
 * A score of 0 is treated like a missing one and gives three dashes. Letter and predicate come
 * from the number, while `shown` is just its printed form.
 */
const gradeCells = (score: number | null, shown?: string) =>
  score ? [shown, getPklGradeLetter(score), getPklPredikatLabel(score)] : ['-', '-', '-']

/**
 * The back as HTML. It lists the industry's components, then the totals, and takes its two
 * switches through `shown`. With the company's name shown, the right signer's title reads
 * 'Direktur PT Maju,' and without it 'Direktur,'; a hidden name leaves that signer's line without
 * a person.
 */
function Back({ data, ...shown }: { data: PklCertificateData; showDudiName: boolean; showPicName: boolean }) {
  const { siswa, mitra, pembimbing, penilaian } = data
  // Rows are label, score, letter and predicate. In the table below, the last row's predicate is
  // replaced by `certificateResult`, so the back states the same result as the front even where a
  // stored predicate differs from the computed one. `with` copies instead of changing the rows,
  // and it needs at least one total to be there.
  const totals = certificateTotals(data).map(([label, score]) => [label, ...gradeCells(score, scoreText(score))])
  return (
    <PrintDocumentSheet>
      <h1 className="mb-2 text-center text-xl font-bold underline">DAFTAR NILAI PRAKTIK KERJA LAPANGAN</h1>
      <p className="font-bold">
        {siswa.nama_siswa.toUpperCase()} / {siswa.nis}
      </p>
      <PaperList
        className="my-2"
        head={['Komponen Penilaian', 'Nilai', 'Huruf', 'Predikat']}
        body={[
          ...INDUSTRY_COMPONENTS.map(({ field, title }) => [
            title,
            ...gradeCells(penilaian[field], typedScore(penilaian[field])),
          ]),
          ...totals.with(-1, totals.at(-1)!.with(-1, certificateResult(data))),
        ]}
      />
      <UniversalDocumentSignatures
        layout="dual_custom"
        signerLeft={{ roleTitle: 'Guru Pembimbing,', personName: pembimbing.nama ?? '', nip: pembimbing.nip }}
        signerRight={{
          topDate: data.tanggal_terbit,
          roleTitle: `${mitra.penanggung_jawab_jabatan}${shown.showDudiName ? ` ${mitra.nama}` : ''},`,
          personName: shown.showPicName ? mitra.penanggung_jawab_nama : '',
        }}
      />
    </PrintDocumentSheet>
  )
}
