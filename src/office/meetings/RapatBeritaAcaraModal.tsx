/*
 * Previews a meeting's minutes and attendance list as printable sheets and exports them as a PDF.
 * The meeting is read by its id; until it arrives the modal stands without sheets. Then `Minutes`
 * and, if there are participants, `AttendanceList` are rendered inside one element, and the export
 * works from that element.
 */
import { useQuery } from '@tanstack/react-query'
import { useRef } from 'react'

import { formatTanggalIndonesia } from '@/core/dates'
import { LetterSheet, LetterTitle, Paragraph } from '@/print/preview/Letter'
import { PaperList } from '@/print/preview/PaperTables'
import { useDocumentRead } from '@/print/preview/readiness'
import { UniversalDocumentModal } from '@/print/preview/UniversalDocument'
import { UniversalDocumentSignatures } from '@/print/signers/UniversalDocumentSignatures'

import { rapatQueries } from './queries'
import { RapatHeading } from './RapatHeading'
import { exportRapatMinutesPdf } from './rapatPdf'
import { presenceText, rapatDay, type Rapat } from './rules'

/** A meeting's minutes, followed by its attendance list. */
export default function RapatBeritaAcaraModal({ id, onClose }: { id: string; onClose: () => void }) {
  // Wraps both sheets, so the export receives them together. The element exists only once the
  // meeting is loaded, and the download handler likewise does nothing before then. Its `contents`
  // class keeps the wrapper from adding a box of its own to the layout.
  const paper = useRef<HTMLDivElement>(null)
  const meeting = useQuery(rapatQueries.detail(id))
  useDocumentRead('Berita acara', meeting)
  const rapat = meeting.data
  return (
    <UniversalDocumentModal
      title="Berita Acara & Daftar Hadir Rapat"
      subtitle={rapat?.judul_rapat}
      allowLogoToggles
      onDownloadPdf={() => rapat && exportRapatMinutesPdf(paper.current, rapat)}
      onClose={onClose}
    >
      {rapat && (
        <div ref={paper} className="contents">
          <Minutes rapat={rapat} />
          {rapat.peserta.length > 0 && <AttendanceList rapat={rapat} />}
        </div>
      )}
    </UniversalDocumentModal>
  )
}

/** A paper declares no meeting that has not been held. */
const caveats: Record<string, string> = { DIJADWALKAN: 'RAPAT BELUM DILAKSANAKAN', DIBATALKAN: 'RAPAT DIBATALKAN' }

/** Today's principal need not have led a meeting of the past: a name is written in by hand. */
const unknownLeader = ({ status }: Rapat) => (status === 'SELESAI' ? '.'.repeat(40) : undefined)

/**
 * The leader's name falls back to `unknownLeader` with `||`, so an empty string counts as missing
 * too. For a finished meeting that gives a row of 40 dots to write on; for any other status it
 * gives undefined.
 */
function Minutes({ rapat }: { rapat: Rapat }) {
  // The defaults cover missing counts, so the sentence below prints zeros and not "undefined".
  // With 18 of 24 present and a percentage of 75 it reads "18 orang dari 24 peserta (75%)". The
  // percentage is taken as delivered, not worked out here.
  const { hadirCount = 0, totalPeserta = 0, persentaseHadir = 0 } = rapat.stats
  // Undefined for a meeting that is running or finished, which selects the attendance sentence. A
  // planned or cancelled one prints the caveat in its place, though the rest of the sheet stays
  // the same.
  const caveat = caveats[rapat.status]
  return (
    <LetterSheet>
      <RapatHeading title="BERITA ACARA & NOTULEN RAPAT" rapat={rapat} />
      {caveat ? (
        <p className="text-center font-bold">{caveat}</p>
      ) : (
        <Paragraph isFlush>
          Rapat dihadiri <b>{hadirCount} orang</b> dari {totalPeserta} peserta ({persentaseHadir}%), sebagaimana
          tercantum pada daftar hadir terlampir.
        </Paragraph>
      )}
      {rapat.agenda.length > 0 && (
        <section>
          <h2 className="font-bold">Agenda</h2>
          <ol className="list-decimal pl-5">
            {rapat.agenda.map((item, place) => (
              <li key={place}>{item}</li>
            ))}
          </ol>
        </section>
      )}
      <section>
        <h2 className="font-bold">Notulen / Hasil Rapat</h2>
        {/* Without a text, the room is for writing by hand. */}
        <p className="min-h-40 border border-black px-3 py-2 whitespace-pre-line">{rapat.notulen_hasil}</p>
      </section>
      <Paragraph isFlush>Demikian berita acara ini dibuat untuk dipergunakan sebagaimana mestinya.</Paragraph>
      <UniversalDocumentSignatures
        layout="dual_unit_kepsek"
        titimangsaDate={formatTanggalIndonesia(rapat.tanggal_rapat)}
        signerLeft={{ roleTitle: 'Notulis,', personName: rapat.notulis }}
        signerRight={{ roleTitle: 'Pimpinan Rapat,', personName: rapat.pimpinan_rapat || unknownLeader(rapat) }}
      />
    </LetterSheet>
  )
}

/**
 * Each row must follow the order of `head`, since cells are matched to headings by position alone.
 * Numbering starts at 1, hence `place + 1`. `presenceText` needs the meeting as well as the
 * participant to word the last cell. The caller leaves this sheet out when nobody is listed.
 */
const AttendanceList = ({ rapat }: { rapat: Rapat }) => (
  <LetterSheet points={9.5}>
    <div className="text-center">
      <LetterTitle>DAFTAR HADIR PESERTA</LetterTitle>
      {rapat.judul_rapat} • {rapatDay(rapat.tanggal_rapat)}
    </div>
    <PaperList
      head={['No', 'Nama', 'NIP / NISN', 'Jabatan', 'Kehadiran']}
      body={rapat.peserta.map((one, place) => [
        place + 1,
        one.nama,
        one.nomor_identitas,
        one.jabatan,
        presenceText(one, rapat),
      ])}
    />
  </LetterSheet>
)
