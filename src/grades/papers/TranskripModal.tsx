/*
 * Shows a student's cumulative transcript in a dialog, from which it can be printed, downloaded or
 * sent. Data, loading and failure come from the caller; the dialog itself only keeps whether a
 * download is running. Printing uses the page as it stands, with `print:` classes that hide the
 * footer and widen the layout. Download and sending share `buildPdf`, whose module is loaded on
 * demand. None of the three can be used before there is a transcript.
 */
import { Download, Printer } from 'lucide-react'
import { useState, type ReactNode } from 'react'
import toast from 'react-hot-toast'

import { useJenjang } from '@/academic/state'
import { saveFile } from '@/core/files'
import { isNativeApp } from '@/core/phone'
import { shownKodeMapel, type TranskripData } from '@/grades/rules'
import { SendDocumentWaButton } from '@/print/preview/SendDocumentWaButton'
import { AppButton } from '@/ui/controls/AppButton'
import { Tabular, type TabularColumn } from '@/ui/data/Tabular'
import { Modal, ModalFooter } from '@/ui/dialog/Modal'
import { Badge } from '@/ui/feedback/Badge'
import { Spinner } from '@/ui/feedback/Feedback'

import { loadTranscript } from './embeds'
import { orDash, pdfName, resultText, semesterValues, transcriptValue, type ListedStudent } from './rules'

type Props = {
  onClose: () => void
  selectedStudent?: ListedStudent | null
  transkripData?: TranskripData | null
  isLoading?: boolean
  /** Stands in place of a transcript that could not be read. */
  failure?: ReactNode
}

export function TranskripModal({ onClose, selectedStudent: student, transkripData, isLoading, failure }: Props) {
  const [isSaving, setSaving] = useState(false)
  // Must stay below `useState`: hooks have to run in the same order on each render, also when
  // there is no student.
  if (!student) return null
  // Data that arrives together with `isLoading` is ignored, so it can be neither shown nor
  // exported under this student's name.
  const transcript = isLoading ? undefined : transkripData
  const name = student.nama_siswa ?? ''
  // The `!` holds because the download button is disabled and the send button is not drawn without
  // a transcript. A new user of this function has to keep to that.
  const buildPdf = async () => (await loadTranscript()).buildTranskripPdf(student, transcript!)

  // The busy state begins before the PDF module is loaded and ends in `finally`, so the button
  // comes back after a failure too. Success is reported only once `saveFile` has finished.
  async function download() {
    setSaving(true)
    try {
      const { blob, fileName } = await buildPdf()
      await saveFile(blob, fileName)
      toast.success('Dokumen Transkrip Nilai resmi berhasil diunduh!')
    } catch (error) {
      // Something thrown that is not an `Error`, or an `Error` with an empty message, shows
      // `Terjadi kesalahan` instead.
      toast.error(
        `Gagal menghasilkan PDF transkrip: ${(error instanceof Error && error.message) || 'Terjadi kesalahan'}`,
      )
    } finally {
      setSaving(false)
    }
  }

  const title = 'Transkrip Nilai Kumulatif & Rekapitulasi Ijazah'
  const missing = <p className="py-12 text-center text-muted">Data transkrip nilai belum tersedia untuk siswa ini.</p>
  // The body shows the spinner while loading, then the transcript, else the caller's `failure`,
  // else the text for missing data. The title is repeated for paper only and is hidden from screen
  // readers, since the dialog already has it. The native app gets no print button.
  return (
    <Modal size="5xl" title={title} className="max-h-[92dvh] print:max-h-none print:p-[10mm]" onClose={onClose}>
      <p className="hidden text-lg font-semibold print:block" aria-hidden>
        {title}
      </p>
      <p className="mb-3 text-muted">
        Peserta Didik: <b className="text-ink">{name}</b> (NIS: {orDash(student.nis)} • NISN: {orDash(student.nisn)})
      </p>
      {isLoading && <Spinner text="Mengagregasi data transkrip nilai lintas semester..." />}
      {transcript ? <Transcript {...transcript} /> : !isLoading && (failure || missing)}
      <ModalFooter className="print:hidden">
        {!isNativeApp() && (
          <AppButton variant="outline" disabled={!transcript} onClick={() => window.print()}>
            <Printer aria-hidden /> Cetak (A4)
          </AppButton>
        )}
        <AppButton disabled={!transcript} isLoading={isSaving} onClick={() => void download()}>
          {!isSaving && <Download aria-hidden />} Unduh PDF
        </AppButton>
        {transcript && (
          <SendDocumentWaButton
            size="default"
            onGenerateWaPdf={buildPdf}
            defaultFileName={pdfName('Transkrip', name)}
            defaultCaption={`Yth. Bapak/Ibu, berikut kami lampirkan Transkrip Nilai Kumulatif ananda ${name}.`}
          />
        )}
        <AppButton variant="outline" onClick={onClose}>
          Tutup
        </AppButton>
      </ModalFooter>
    </Modal>
  )
}

type Row = TranskripData['transkrip'][number]

function Transcript(transcript: TranskripData) {
  const { isJenjangSmk } = useJenjang()
  const { rata_rata_ijazah, total_mapel, nilai_ukk: ukk, status_kelulusan: status } = transcript.ringkasan
  // The labels are also the keys, and the tiles appear in this order. Outside SMK the spread adds
  // nothing, so the UKK tile is left out; within SMK a missing `nilai_praktik` reads
  // `Terintegrasi`.
  const tiles = {
    'Rata-Rata Ijazah (GPA)': transcriptValue(rata_rata_ijazah),
    'Total Mata Pelajaran': total_mapel,
    ...(isJenjangSmk && {
      'Nilai UKK (Praktik)': ukk?.nilai_praktik ? resultText(ukk.nilai_praktik, ukk.predikat) : 'Terintegrasi',
    }),
    'Status Kelulusan': status ? <Badge variant="primary">{status}</Badge> : '-',
  }
  // Fixed columns stand on both sides of one column for each semester header. Header labels serve
  // as column keys, so they must differ from each other and from the fixed keys.
  const columns: TabularColumn<Row>[] = [
    { key: 'no', label: 'No', align: 'center', render: (_, place) => place + 1 },
    {
      key: 'mapel_name',
      label: 'Mata Pelajaran',
      render: ({ mapel_name, kode_mapel }) => (
        <>
          <div className="font-medium">{mapel_name}</div>
          {kode_mapel && <div className="text-xs text-muted">{shownKodeMapel(kode_mapel)}</div>}
        </>
      ),
    },
    {
      key: 'kelompok',
      label: 'Kelompok',
      className: 'text-xs text-muted',
      // `||` gives an empty group the default as well, not only a missing one.
      render: (row) => row.kelompok_mapel || 'A (UMUM)',
    },
    ...transcript.headers.map(({ label }, place): TabularColumn<Row> => ({
      key: label,
      label,
      align: 'center',
      headerClassName: 'whitespace-nowrap',
      // `place` is the position of the header, not of the row: the third semester column shows
      // entry 2 of the row's values. `semesterValues` must therefore return them in the order of
      // `transcript.headers`.
      render: (row) => semesterValues(transcript, row)[place],
    })),
    {
      key: 'mean',
      label: 'Rata-Rata',
      align: 'center',
      className: 'font-semibold',
      render: (row) => transcriptValue(row.rata_rata_mapel),
    },
  ]
  // On the screen the table stays at least 760 px wide; print lifts that so the columns can narrow
  // to the paper. Rows are keyed by place, so a subject may occur twice.
  return (
    <>
      <dl className="mb-3 grid grid-cols-2 gap-2 md:grid-cols-4 print:grid-cols-4">
        {Object.entries(tiles).map(([label, value]) => (
          <div key={label} className="rounded-md bg-sunken px-3 py-2">
            <dt className="text-sm text-muted">{label}</dt>
            <dd className="text-lg font-semibold">{value}</dd>
          </div>
        ))}
      </dl>
      <Tabular
        compact
        className="*:min-w-[760px] print:*:min-w-0"
        columns={columns}
        data={transcript.transkrip}
        rowKey={(_, place) => place}
      />
    </>
  )
}
