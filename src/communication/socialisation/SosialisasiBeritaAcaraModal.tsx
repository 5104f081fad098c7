/*
 * Lays out a meeting's minutes on one sheet and its participants on as many further sheets as they
 * need, inside a preview dialog. The PDF is captured from those same sheets through a ref, so
 * preview and download share one layout. Names, dates and counts come from the helpers in `rules`,
 * which keeps them in line with the other papers.
 */
import { useRef } from 'react'

import { formatTanggalIndonesia } from '@/core/dates'
import { PrintHeader } from '@/print/letterhead/PrintHeader'
import { PrintDocumentSheet } from '@/print/preview/PrintDocumentSheet'
import { UniversalDocumentModal } from '@/print/preview/UniversalDocument'
import { UniversalDocumentSignatures } from '@/print/signers/UniversalDocumentSignatures'

import { downloadFailure, MeetingFacts, PaperTitle } from './MeetingFacts'
import {
  attendanceTime,
  countAttendance,
  eventNameOf,
  meetingDay,
  methodLabel,
  paperFileName,
  type SosialisasiAttendee,
  type SosialisasiSession,
} from './rules'

type Props = { session: SosialisasiSession | null | undefined; onClose: () => void }

/**
 * The list is cut by this count and not by measured height, so taller rows or a higher number must
 * be checked against the height of a sheet.
 */
const ROWS_ON_SHEET = 30

/** The meeting's minutes, followed by its attendance list. */
export default function SosialisasiBeritaAcaraModal({ session, onClose }: Props) {
  // Points at the element around all sheets, so that one capture takes in the whole document. The
  // hook stands before the early return because React needs the same hooks in the same order on
  // every render.
  const paper = useRef<HTMLDivElement>(null)
  if (!session) return null
  const name = eventNameOf(session)
  // A meeting without a name uses the second argument in its place, and one without a date ends in
  // `2026`. A meeting on 2026-07-14 gives a name that begins with `Berita_Acara_` and ends in
  // `_2026-07-14.pdf`.
  const fileName = paperFileName('Berita_Acara', 'Berita_Acara_Sosialisasi', session)
  // The index of the first participant on each list sheet. 65 participants need 3 sheets and give
  // 0, 30 and 60, the last sheet holding 5 rows. An empty list gives no sheet, which leaves the
  // minutes alone.
  const firstRows = Array.from(
    { length: Math.ceil(session.peserta.length / ROWS_ON_SHEET) },
    (_, n) => n * ROWS_ON_SHEET,
  )
  // The one page more is the minutes, which is also why the list sheets are numbered from `n + 2`.
  // With 65 participants there are 4 pages, and the list runs from 2 to 4.
  const foot = { footerText: `Berita Acara • ${name}`, totalPages: firstRows.length + 1 }

  async function download() {
    // Imported on demand, so the capture code is loaded only when somebody downloads.
    const { offerPdf } = await import('@/print/capture/offerPdf')
    // The `!` relies on the element around the sheets being mounted, as it is while the dialog
    // shows them.
    await offerPdf(paper.current!, {
      fileName,
      scale: 2.2,
      loading: 'Menyiapkan Berita Acara & Daftar Hadir PDF...',
      done: 'Berita Acara Rapat berhasil diunduh!',
      failed: downloadFailure,
    })
  }

  return (
    <UniversalDocumentModal
      title="Berita Acara & Daftar Hadir Rapat"
      subtitle={`${name} • ${meetingDay(session)}`}
      documentTitle={fileName}
      allowLogoToggles
      downloadPdfText="Unduh Berita Acara (PDF)"
      onDownloadPdf={download}
      onClose={onClose}
    >
      <div ref={paper} className="contents">
        <PrintDocumentSheet {...foot} pageNumber={1}>
          <Minutes session={session} />
        </PrintDocumentSheet>
        {firstRows.map((first, n) => (
          <PrintDocumentSheet key={first} {...foot} pageNumber={n + 2}>
            <PaperTitle title="DAFTAR HADIR PESERTA" subject={`${name} • ${meetingDay(session)}`} />
            <AttendanceTable first={first} attendees={session.peserta.slice(first, first + ROWS_ON_SHEET)} />
          </PrintDocumentSheet>
        ))}
      </div>
    </UniversalDocumentModal>
  )
}

function Minutes({ session }: { session: SosialisasiSession }) {
  // The three numbers in the sentence below come from one count and so add up: 33 present of 40
  // gives 82% and 7 absent, since 82.5 is rounded down.
  const { totalGuru, hadirCount, belumHadirCount, persentaseHadir } = countAttendance(session.peserta)
  return (
    <>
      <PrintHeader />
      <PaperTitle title="BERITA ACARA & NOTULEN RAPAT" subject={eventNameOf(session)} />
      <p className="mt-4">Telah dilaksanakan rapat sosialisasi dengan keterangan sebagai berikut:</p>
      <MeetingFacts session={session} />
      <p>
        Dari {totalGuru} peserta terdaftar, <b>{hadirCount} orang hadir</b> ({persentaseHadir}%) dan {belumHadirCount}{' '}
        orang tidak hadir, sebagaimana tercantum pada daftar hadir terlampir.
      </p>
      <h2 className="mt-4 font-bold">Notulen Rapat</h2>
      {/* Without a text, the room is for writing by hand. */}
      <p className="min-h-48 border border-black px-4 py-2 wrap-anywhere whitespace-pre-line">{session.notulen}</p>
      <p className="my-4">Demikian berita acara ini dibuat dengan sebenarnya untuk digunakan sebagaimana mestinya.</p>
      <UniversalDocumentSignatures
        layout="dual_custom"
        titimangsaDate={formatTanggalIndonesia(session.tanggal) || undefined}
        signerLeft={{ roleTitle: 'Notulis', personName: session.notulis ?? '' }}
        signerRight={{ roleTitle: 'Pimpinan Rapat', personName: session.pimpinan_rapat ?? '' }}
      />
    </>
  )
}

/**
 * Column titles with their widths in pixels, in the order in which they are printed. The cells in
 * `AttendanceTable` follow the same order by hand, so a column must be moved in both places. The
 * one without a width takes what the others leave, as the table's layout is fixed.
 */
const heads = { No: 32, 'Nama Guru': 205, NIP: 125, 'Mapel / Jabatan': undefined, Waktu: 68, Metode: 68, Kehadiran: 68 }

/**
 * `first` carries the numbering across sheets: on the sheet that begins at 30, the top row is 30 +
 * 0 + 1 = 31. The stripes go by the position on the sheet, so each sheet begins with a white row.
 * For somebody absent, time and method are both `-`, even if the record holds values for them.
 */
const AttendanceTable = ({ first, attendees }: { first: number; attendees: SosialisasiAttendee[] }) => (
  <table
    className="mt-3 w-full table-fixed text-center leading-tight [&_:is(td,th)]:border [&_:is(td,th)]:border-black [&_:is(td,th)]:p-1"
    style={{ fontSize: 11 }}
  >
    <thead>
      <tr>
        {Object.entries(heads).map(([head, width]) => (
          <th key={head} style={{ width }}>
            {head}
          </th>
        ))}
      </tr>
    </thead>
    <tbody>
      {attendees.map((attendee, n) => (
        <tr key={attendee.guru_id} style={{ background: n % 2 ? '#f1f5f9' : '#ffffff' }}>
          <td className="font-mono">{first + n + 1}</td>
          <td className="text-left font-semibold">{attendee.nama_guru}</td>
          <td>{attendee.nip || '-'}</td>
          <td className="text-left text-[9px]/none">{attendee.mapel_jabatan || '-'}</td>
          <td>{attendanceTime(attendee)}</td>
          <td>{methodLabel(attendee, '-')}</td>
          <td className="font-bold" style={{ color: attendee.is_hadir ? '#15803d' : '#b91c1c' }}>
            {attendee.is_hadir ? '✓ HADIR' : '-'}
          </td>
        </tr>
      ))}
    </tbody>
  </table>
)
