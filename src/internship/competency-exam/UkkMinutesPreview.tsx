/*
 * Shows minutes as a printable document and offers the same content as a PDF. The exam, the newest
 * record, the assignment title, the school's details and the principal are gathered into one
 * object, which feeds both minutesText for the screen and buildUkkMinutesPdf for the download. A
 * second sheet with photos follows when there are any.
 */
import toast from 'react-hot-toast'

import { saveFile } from '@/core/files'
import { PrintHeader } from '@/print/letterhead/PrintHeader'
import { useLetterhead } from '@/print/letterhead/useLetterhead'
import { PaperFacts } from '@/print/preview/PaperTables'
import { PrintDocumentSheet } from '@/print/preview/PrintDocumentSheet'
import { useLatestRead } from '@/print/preview/readiness'
import { UniversalDocumentModal } from '@/print/preview/UniversalDocument'

import { buildUkkMinutesPdf } from './minutesPdf'
import { minutesText, photoAddress } from './minutesText'
import { ukkQueries } from './queries'
import type { Exam, UkkMinutes } from './rules'
import { useExamPrincipal } from './useUkkSigners'

type Props = { exam: Exam; record: UkkMinutes; onClose: () => void }

export default function UkkMinutesPreview({ exam, record: opened, onClose }: Props) {
  const settings = useLatestRead('Pengaturan UKK', ukkQueries.settings(exam))
  // Examiners may have signed elsewhere since.
  const minutes = useLatestRead('Berita acara', ukkQueries.minutes(exam))
  // Uses the opened record until the read has arrived, and also if the list no longer contains it,
  // so the sheet has something to show from the first render.
  const record = minutes.data?.find(({ id }) => id === opened.id) ?? opened
  // Logos and switches are taken out because they go elsewhere: the logos to the PDF builder, the
  // switches to the modal. The rest describes the school and is spread into the paper.
  const { logos, switches, ...school } = useLetterhead()
  const principal = useExamPrincipal(exam.year)
  // Anything that should appear both on screen and in the PDF belongs in this object. The
  // assignment title is undefined until the settings have been read.
  const paper = { exam, record, judulPenugasan: settings.data?.judul_penugasan_id, ...school, principal }
  const said = minutesText(paper)
  // Each run of whitespace becomes one underscore: "Sesi 1  Pagi" gives
  // BERITA_ACARA_UKK_Sesi_1_Pagi. It is the document title as it stands, and the download adds
  // ".pdf".
  const name = `BERITA_ACARA_UKK_${record.nama_sesi.replace(/\s+/g, '_')}`
  // The catch stands at the end of the chain, so a failure while building the PDF and one while
  // saving the file give the same message.
  const download = () =>
    buildUkkMinutesPdf(paper, logos)
      .then((doc) => saveFile(doc.output('blob'), `${name}.pdf`))
      .catch(() => toast.error('Gagal mengunduh dokumen PDF'))
  // Facts are numbered here from their position, so minutesText supplies bare labels. Signers
  // arrive nested and are flattened into a grid of two columns, with the role as key, so two
  // signers must not share a role. An empty photo address becomes undefined, which leaves out the
  // src attribute instead of setting an empty one.
  return (
    <UniversalDocumentModal
      title="Berita Acara UKK"
      subtitle={record.nama_sesi}
      documentTitle={name}
      {...switches}
      onDownloadPdf={download}
      onClose={onClose}
    >
      <PrintDocumentSheet>
        <PrintHeader />
        <div className="grid gap-2 pt-3">
          <div className="text-center">
            <h1 className="text-[12pt] leading-snug font-bold">
              BERITA ACARA PELAKSANAAN
              <br />
              UJI KOMPETENSI KEAHLIAN (UKK)
            </h1>
            Tahun Pelajaran {exam.year}
          </div>
          <p>{said.opening}</p>
          <PaperFacts rows={said.facts.map(([label, value], place) => [`${place + 1}. ${label}`, value])} />
          {said.notes.map(([title, note]) => (
            <p key={title} className="whitespace-pre-line">
              <b className="block">{title}</b>
              {note}
            </p>
          ))}
          <p>{said.closing}</p>
          <div className="grid break-inside-avoid grid-cols-2 gap-x-8 gap-y-3">
            <p className="col-start-2">{said.placeAndDate}</p>
            {said.signers.flat().map(({ role, name: signer, below, signature }) => (
              <div key={role}>
                <div className="h-24 whitespace-pre-line">
                  {role}
                  {signature && <img src={photoAddress(signature)} alt="" className="h-16" />}
                </div>
                <b className="block">{signer}</b>
                {below}
              </div>
            ))}
          </div>
        </div>
      </PrintDocumentSheet>
      {said.photos.length > 0 && (
        <PrintDocumentSheet>
          <div className="mb-4 border-b border-black pb-2 text-center">
            <h1 className="text-[12pt] font-bold">{said.annexTitle}</h1>
            {said.annexLine}
          </div>
          <div className="grid grid-cols-2 gap-6 text-center italic">
            {said.photos.map(({ address, caption }, place) => (
              <figure key={place}>
                <img
                  src={address || undefined}
                  alt={`Dokumentasi #${place + 1}`}
                  className="h-[52mm] w-full object-contain"
                />
                <figcaption>{caption}</figcaption>
              </figure>
            ))}
          </div>
        </PrintDocumentSheet>
      )}
    </UniversalDocumentModal>
  )
}
