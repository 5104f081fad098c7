/*
 * Previews the lesson hours and bell times as printable sheets, one per shift, and offers them as
 * a PDF. The period comes from the surrounding desk unless its semester is over, and it feeds the
 * heading, the file name and the signatures. The shifts come from the config prop and are turned
 * into day blocks by distribusiBlocks, which the table component then draws. The same DOM
 * container serves both the PDF capture and the browser print used when the capture fails, so
 * preview, download and print share one markup.
 */
import { use, useRef, useState } from 'react'

import { useSemesterOptions } from '@/academic/periods/queries'
import { isOver } from '@/academic/periods/rules'
import { useRoleFlags } from '@/core/rights'
import { DeskPeriod } from '@/pickers/period/deskPeriod'
import { useAcademicContext } from '@/pickers/period/useAcademicContext'
import { offerPdf } from '@/print/capture/offerPdf'
import { PrintHeader } from '@/print/letterhead/PrintHeader'
import { usePrintHeaderData } from '@/print/letterhead/usePrintHeaderData'
import { PrintDocumentSheet } from '@/print/preview/PrintDocumentSheet'
import { printDesk } from '@/print/preview/printing'
import { useDocumentRead } from '@/print/preview/readiness'
import { UniversalDocumentModal } from '@/print/preview/UniversalDocument'
import { UniversalDocumentSignatures } from '@/print/signers/UniversalDocumentSignatures'
import { useSchoolWeek } from '@/schedule/builder/queries'
import { operationalMode, type LessonHourConfig, type LessonHourShift } from '@/schedule/rules'

import { distribusiBlocks, distribusiFileName } from './bellTimes'
import { useDistribusiSigners } from './useDistribusiSigners'

type Props = { onClose: () => void; config: LessonHourConfig }

export default function DistribusiJamPelajaranPrintModal({ onClose, config }: Props) {
  // Wraps the whole stack of sheets. Anything that should appear in the PDF or the fallback print
  // has to be rendered inside it.
  const sheets = useRef<HTMLDivElement>(null)
  const [isBusy, setBusy] = useState(false)
  // The desk may be absent, hence the optional access below.
  const desk = use(DeskPeriod)
  const semesters = useSemesterOptions().allRawList
  // The bells are the present ones: they may be printed for a semester to come, but for none that is over.
  const given = isOver(desk?.semesterId, semesters) ? undefined : desk
  // With given undefined, the choice of period is left to useAcademicContext.
  const { activeYear, activeSemester, isLoadingTp, isLoadingSem, isError, refetch } = useAcademicContext({ given })
  // Passes the state of the period lists to the print preview, together with refetch, under the
  // name 'Tahun pelajaran'.
  useDocumentRead('Tahun pelajaran', { isLoading: isLoadingTp || isLoadingSem, isError, refetch })
  const { days } = useSchoolWeek()
  const { tenantInfo } = usePrintHeaderData()
  const { user, isKurikulum } = useRoleFlags()
  // The current user is handed over only when the isKurikulum flag is set; otherwise the hook gets
  // undefined and has to do without.
  const signers = useDistribusiSigners(activeYear?.id, isKurikulum ? user : undefined)

  // Outside MULTI mode just the first configured shift is printed, even if more are stored. With
  // three stored shifts that gives one sheet numbered 1 of 1, yet the shift name is still printed
  // on it, because that test counts config.shifts. An empty list gives no sheets.
  const shifts = operationalMode(config) === 'MULTI' ? config.shifts : config.shifts.slice(0, 1)
  const tahun = activeYear?.tahun ?? '-'
  // Strips a leading "Semester", since the heading and the footer of the period text add the word
  // themselves: "Semester Ganjil" becomes "Ganjil". A name without the prefix is left as it is.
  const semester = activeSemester?.nama_semester.replace(/^semester\s+/i, '') ?? '-'

  // The busy flag is set before the capture and cleared after it, and the modal shows the export
  // as running in between. The slash in the year is replaced for the file name, where it would
  // read as a path separator: "2030/2031" becomes "2030-2031".
  async function exportDistribusiPdf() {
    setBusy(true)
    await offerPdf(sheets.current!, {
      orientation: 'portrait',
      fileName: distribusiFileName(shifts, `${tahun.replace('/', '-')} ${semester}`),
      loading: 'Sedang merender PDF Distribusi Jam Pelajaran (True WYSIWYG)...',
      done: `PDF Distribusi Jam Pelajaran (${shifts.length} Lembar) berhasil diunduh!`,
      // The fallback starts the browser print without waiting for it and returns the text to
      // report, so the user still gets the document on paper or through the print dialog.
      failed: () => {
        void printDesk(sheets.current)
        return 'Gagal merender PDF, beralih ke print browser...'
      },
    })
    setBusy(false)
  }

  return (
    <UniversalDocumentModal
      title="Distribusi Jam Pelajaran"
      allowLogoToggles
      isExportingPdf={isBusy}
      onDownloadPdf={exportDistribusiPdf}
      onClose={onClose}
    >
      <div ref={sheets} className="grid gap-6 print:block">
        {shifts.map((shift, index) => (
          <PrintDocumentSheet
            key={shift.id}
            orientation="portrait"
            className="py-8 leading-snug"
            pageNumber={index + 1}
            totalPages={shifts.length}
            footerText={`Pedoman Resmi Distribusi Jam Pelajaran KBM - ${tenantInfo.name || 'Sekolah'}`}
          >
            <PrintHeader variant="portrait" />
            <div className="mb-3 grid justify-items-center font-bold">
              <h1 className="underline" style={{ fontSize: '12pt' }}>
                DISTRIBUSI JAM PELAJARAN (JP) & WAKTU BEL KBM
              </h1>
              <p>{`TAHUN PELAJARAN ${tahun} – SEMESTER ${semester}`.toUpperCase()}</p>
              {config.shifts.length > 1 && <p className="mt-1 border border-black px-3">{shift.name}</p>}
            </div>
            <Bells blocks={distribusiBlocks(shift, days, config.daily_max_jp)} />
            <Rules shift={shift} />
            <UniversalDocumentSignatures
              layout="dual_unit_kepsek"
              tahunPelajaranId={activeYear?.id}
              spacingHeightMm={16}
              {...signers}
            />
          </PrintDocumentSheet>
        ))}
      </div>
    </UniversalDocumentModal>
  )
}

/**
 * One row per block. The JP figure counts SLOT items and leaves breaks out: eight slots and two
 * breaks print "8 JP". Rows are keyed by dayLabel and lines by type plus start, so day labels must
 * be distinct, and within a block no two items of one type may start together.
 */
const Bells = ({ blocks }: { blocks: ReturnType<typeof distribusiBlocks> }) => (
  <table className="w-full [&_:is(td,th)]:border [&_:is(td,th)]:border-black [&_:is(td,th)]:px-3 [&_:is(td,th)]:py-1">
    <thead>
      <tr>
        <th className="w-48">HARI</th>
        <th>WAKTU</th>
      </tr>
    </thead>
    <tbody>
      {blocks.map(({ dayLabel, subLabel, duration, items }) => (
        <tr key={dayLabel}>
          <td className="text-center">
            <b className="block">{dayLabel}</b>
            {subLabel && <i className="block">{subLabel}</i>}
            <p>{items.filter(({ type }) => type === 'SLOT').length} JP</p>
            <p>{duration} mnt / JP</p>
          </td>
          <td>
            {items.map((item) => (
              <p
                key={item.type + item.start}
                className={`flex justify-between ${item.type === 'BREAK' ? 'font-bold' : ''}`}
              >
                <span>
                  {item.type === 'BREAK'
                    ? `ISTIRAHAT (${item.duration} Menit)`
                    : `Jam Pelajaran Ke-${item.slotNum} (JP ${item.slotNum})`}
                </span>
                <span>{`${item.start} – ${item.end}`}</span>
              </p>
            ))}
          </td>
        </tr>
      ))}
    </tbody>
  </table>
)

/**
 * A slot_duration of 0 or a missing one is printed as 45 minutes. The table above takes its
 * minutes from the duration of each block instead.
 */
const Rules = ({ shift }: { shift: LessonHourShift }) => (
  <div className="my-3 break-inside-avoid border border-black px-3 py-2">
    <b>Ketentuan Pelaksanaan KBM:</b>
    <ol className="list-decimal pl-5">
      <li>Durasi standar 1 Jam Pelajaran (JP) = {shift.slot_duration || 45} Menit.</li>
      <li>Setiap hari Senin wajib mengikuti Upacara Bendera / Apel Pagi sebelum KBM JP ke-1 dimulai.</li>
      <li>Bapak/Ibu Guru dimohon hadir di dalam ruang kelas tepat waktu pada saat bel pergantian jam berbunyi.</li>
      <li>
        Waktu istirahat digunakan untuk pemulihan energi dan ibadah, tidak diperkenankan memperpanjang waktu di luar
        jadwal resmi.
      </li>
    </ol>
  </div>
)
