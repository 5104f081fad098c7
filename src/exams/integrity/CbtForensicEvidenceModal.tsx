/*
 * Shows how one student worked through an exam, as a printable sheet with signatures and as a
 * coloured view in a second dialog. One analysis of the participant and the session feeds both, so
 * their figures and verdict agree. The checkboxes choose what the sheet contains, and the download
 * is made from the sheet as it stands on the page at that moment.
 */
import { useRef, useState } from 'react'

import { formatTenantTime, getTimezoneLabel } from '@/core/time'
import { savePaper } from '@/exams/papers/savePaper'
import type { ExamParticipant, JadwalUjian } from '@/exams/rules'
import { scoreText } from '@/exams/sessions/rules'
import { PrintHeader } from '@/print/letterhead/PrintHeader'
import { PaperFacts, PaperList } from '@/print/preview/PaperTables'
import { PrintDocumentSheet } from '@/print/preview/PrintDocumentSheet'
import { UniversalDocumentModal } from '@/print/preview/UniversalDocument'
import { SignerColumn } from '@/print/signers/SignerColumn'
import { useDocumentSigners } from '@/print/signers/useDocumentSigners'
import { AppButton } from '@/ui/controls/AppButton'
import { Checkbox } from '@/ui/controls/Checkbox'
import { Modal } from '@/ui/dialog/Modal'
import { AppAlert } from '@/ui/feedback/AppAlert'

import { AnswerGrid } from './AnswerGrid'
import { analyzeExamIntegrity, paperFileName } from './rules'

/**
 * Handed to savePaper as a whole, for its messages while it works, when it is done and when it
 * fails.
 */
const texts = {
  loading: 'Menyiapkan Lembar Bukti Forensik PDF (True WYSIWYG)...',
  done: 'Bukti Forensik PDF berhasil diunduh (True WYSIWYG)',
  logged: '[CBT Bukti Forensik PDF Error]',
  failed: (message?: string) => `Gagal mengunduh dokumen: ${message || 'Unknown error'}`,
}

type Props = { peserta: ExamParticipant; jadwal: JadwalUjian; onClose: () => void }

/** How one student worked: a sheet to sign, and the same in colour to look into. */
export default function CbtForensicEvidenceModal({ peserta, jadwal, onClose }: Props) {
  // The signers are asked for by the session's own school year, so that an older exam is not tied
  // to the current one. The hook takes undefined, not null, for a missing year.
  const { kepsek, titimangsa } = useDocumentSigners({ tahunPelajaranId: jadwal.tahun_pelajaran_id ?? undefined })
  // Wraps the sheet alone. Whatever stands outside this element, such as the checkboxes, the
  // buttons and the second dialog, stays out of the PDF.
  const root = useRef<HTMLDivElement>(null)
  // Only opens and closes the second dialog. The analysis itself is made whether or not that
  // dialog is shown.
  const [isAnalysing, analyse] = useState(false)
  // Switches the table of violations only; the answer grid still marks the questions where they
  // happened. Without violations the table is left out even when this is ticked.
  const [hasLog, showLog] = useState(true)
  const [hasAnswers, showAnswers] = useState(true)
  // Worked out anew at each render from the props, with no copy in state that could fall behind
  // them.
  const analysis = analyzeExamIntegrity(peserta, jadwal)
  const { answered, total, verdictType } = analysis
  const { Siswa } = peserta
  // The teacher may be missing here. The signature then falls back to the name of the session's
  // creator in the settings, and has no NIP, as that is read from the teacher alone.
  const [name, settings, guru] = [Siswa.nama_lengkap || 'Siswa Peserta', jadwal.setting_keamanan, jadwal.BankSoal?.Guru]
  // A missing start or end shows as a dash, so an exam still under way might read "07:30 s.d. -".
  const span = [peserta.waktu_mulai, peserta.waktu_selesai]
    .map((moment) => formatTenantTime(moment) || '-')
    .join(' s.d. ')
  // Shared by the three signature columns so that they line up. The constant type keeps align as
  // the literal "center" instead of any string.
  const column = { align: 'center', widthClass: 'w-[58mm]', spacingHeightMm: 16 } as const
  // Used twice: the keys become the table's head and the values its single row, and the second
  // dialog joins each pair to "Terjawab: 38 dari 40". The order written here is the order shown in
  // both, and a new entry appears in both.
  const figures = {
    Nilai: scoreText(peserta),
    Terjawab: `${answered} dari ${total}`,
    'Benar / Salah': `${analysis.totalBenar} / ${analysis.totalSalah}`,
    'Rata-rata': `${analysis.rataRataDetikPerSoal} detik`,
    'Jawaban Kilat': `${analysis.rapidGuessCount} (${analysis.rapidGuessIndex}%)`,
    'Dibuka Ulang': `${analysis.totalRevisit}x`,
  }
  // One element placed both on the sheet and in the dialog's alert, so it brings no colours of its
  // own and takes those of its surroundings.
  const verdict = (
    <>
      <b className="block">{analysis.verdictTitle}</b>
      <i className="block">{analysis.verdictSubtitle}</i>
      {analysis.descriptiveVerdict}
    </>
  )
  // The second dialog stands beside the document's dialog and not within it, so closing it leaves
  // the sheet and its checkboxes as they were.
  return (
    <>
      <UniversalDocumentModal
        title="Bukti Forensik"
        subtitle={name}
        onClose={onClose}
        onDownloadPdf={() => savePaper(root.current, paperFileName('Bukti_Forensik', name, jadwal), texts, 0.95)}
        subHeader={
          <>
            <Checkbox label="Log pelanggaran" checked={hasLog} onChange={showLog} />
            <Checkbox label="Rincian jawaban" checked={hasAnswers} onChange={showAnswers} />
          </>
        }
        extraActions={
          <AppButton variant="outline" size="sm" onClick={() => analyse(true)}>
            Lihat Analisis
          </AppButton>
        }
      >
        <div ref={root}>
          <PrintDocumentSheet>
            <PrintHeader documentTitle="BUKTI FORENSIK PENGERJAAN UJIAN" />
            <div className="grid gap-3 text-[9.5pt]">
              <PaperFacts
                rows={[
                  ['Nama / Kelas', `${name} / ${Siswa.Kelas?.nama_kelas ?? '-'}`],
                  ['NIS / NISN', `${Siswa.nis || '-'} / ${Siswa.nisn || '-'}`],
                  ['Sesi Ujian', jadwal.nama_sesi],
                  ['Waktu Pengerjaan', `${span} ${getTimezoneLabel()} (${analysis.minutes} menit)`],
                ]}
              />
              <PaperList className="text-center" head={Object.keys(figures)} body={[Object.values(figures)]} />
              <p className="border border-black p-2">{verdict}</p>
              {hasLog && analysis.violations.length > 0 && (
                <PaperList
                  head={['No', 'Waktu', 'Pelanggaran', 'Keterangan', 'Soal']}
                  body={analysis.violations.map((one) => [
                    one.urutan,
                    one.waktuStr,
                    one.tipe,
                    one.detail,
                    one.question || '',
                  ])}
                />
              )}
              {hasAnswers && <AnswerGrid isPaper analysis={analysis} />}
              <div className="flex break-inside-avoid justify-between">
                <SignerColumn
                  {...column}
                  signer={{
                    roleTitle: 'Pengawas Ruang Ujian',
                    personName: settings.pengawas_1_nama ?? '',
                    nip: settings.pengawas_1_nip,
                  }}
                />
                <SignerColumn
                  {...column}
                  signer={{
                    roleTitle: 'Guru Pengampu Mapel',
                    personName: guru?.nama_guru || settings.created_by_guru_nama || '',
                    nip: guru?.nip,
                  }}
                />
                <SignerColumn {...column} signer={kepsek} topDate={titimangsa} />
              </div>
            </div>
          </PrintDocumentSheet>
        </div>
      </UniversalDocumentModal>
      {isAnalysing && (
        <Modal
          title={`${name}: ${analysis.verdictBadge}`}
          description={Object.entries(figures)
            .map((pair) => pair.join(': '))
            .join(' • ')}
          size="4xl"
          onClose={() => analyse(false)}
        >
          <AppAlert variant={verdictType === 'danger' ? 'destructive' : verdictType} className="mb-4">
            {verdict}
          </AppAlert>
          <AnswerGrid analysis={analysis} />
        </Modal>
      )}
    </>
  )
}
