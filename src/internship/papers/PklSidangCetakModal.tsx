/*
 * Shows the examination papers of one programme as sheets on screen and turns those same sheets
 * into a PDF. The rows given are narrowed step by step, by examinee, programme, batch and
 * examiner, and what is left feeds the counts, the pagination and the choice of signers.
 * Signatures are drawn on a pad and kept under a key made from year, programme and batch. While a
 * download runs or the signatures are locked, the slots cannot be signed.
 */
import { lazy, useRef, useState } from 'react'
import toast from 'react-hot-toast'

import { formatTanggal, formatTenantDateTime } from '@/core/dates'
import { saveFile } from '@/core/files'
import { errorText } from '@/core/request'
import { dayText } from '@/core/time'
import { batchesOf } from '@/internship/batches/rules'
import { evaluateSidangScore, getPklExemption, SIDANG_PASS_MARK, type NilaiPkl } from '@/internship/grading/rules'
import type { GradesQuery } from '@/internship/queries'
import { PrintHeader } from '@/print/letterhead/PrintHeader'
import { PrintDocumentSheet } from '@/print/preview/PrintDocumentSheet'
import { useLatestRead } from '@/print/preview/readiness'
import { UniversalDocumentModal } from '@/print/preview/UniversalDocument'
import { useSignersRead } from '@/print/signers/useDocumentSigners'
import { useGuruOptions } from '@/teachers/queries'
import { AppButton } from '@/ui/controls/AppButton'
import { Chip } from '@/ui/controls/Chip'
import { Select } from '@/ui/controls/Select'
import { OnDemand } from '@/ui/form/OnDemand'

import { examinationStatus, programmeOf, yearOfExamination } from './examination'
import { paginateSidangRows } from './sheets'
import { SidangTable, type SidangDocument } from './SidangTables'
import { SignatureSlot } from './SignatureSlot'
import { useDrawnSignatures, useSidangSigners, type SignerRole } from './useSidangSigners'

/**
 * `lazy` expects a default export, so the named one is passed on as such. The pad's code is loaded
 * when it is first rendered.
 */
const Pad = lazy(async () => ({
  default: (await import('@/ui/dialog/DigitalSignaturePadModal')).DigitalSignaturePadModal,
}))

/**
 * The keys are the values of `SidangDocument`, and their order is that of the select box.
 */
const titles = { minutes: 'Berita Acara', attendance: 'Daftar Hadir', scores: 'Lembar Nilai' }
/**
 * The order of the keys is also the order of the buttons that remove a signature.
 */
const labels = { PENGUJI: 'Penguji', KAPROG: 'Kaprog', WAKA_HUBIN: 'Waka Hubin', KEPSEK: 'Kepala Sekolah' }

/**
 * Empty names are dropped, and the sorting decides which programme is shown first when none has
 * been chosen.
 */
const distinct = (names: string[]) => [...new Set(names.filter(Boolean))].sort((a, b) => a.localeCompare(b))
const asOptions = (names: string[]) => names.map((name) => ({ value: name, label: name }))

/** `13 Jul 2026 s.d. 18 Des 2026` */
function termOf(batch: NilaiPkl[]) {
  const days = batch.flatMap(({ tanggal_mulai, tanggal_selesai }) => [tanggal_mulai, tanggal_selesai])
  // Sorting as text puts dates in order as long as they are written year first, such as 2026-07-13
  // before 2026-12-18. Starts and ends share one list, so the term runs from the earliest to the
  // latest known day, even where interns of the batch differ.
  const known = days.filter(Boolean).sort()
  return `${formatTanggal(known[0])} s.d. ${formatTanggal(known.at(-1))}`
}

/** Half an examination is no result: it would print as passed. */
function asExamined(row: NilaiPkl): NilaiPkl {
  // The stored score is replaced by the computed one, so table and counts rest on the same rule.
  // Without a complete examination it becomes null, even if a score was stored.
  const { isComplete, computedScore } = evaluateSidangScore(row)
  return { ...row, nilai_sidang: isComplete ? computedScore : null }
}

type Props = {
  rows: NilaiPkl[]
  /** From which they were read. */
  grades: GradesQuery
  /**
   * Goes into the heading and the signatures' key, and helps to settle the year whose signers are
   * looked up.
   */
  tahunPelajaran: string
  onClose: () => void
}

/** The minutes, attendance list and score sheet of one programme's examinations. */
export default function PklSidangCetakModal({ rows: given, grades, tahunPelajaran, onClose }: Props) {
  useLatestRead('Nilai PKL', grades)
  // Inside this component `document` is the chosen paper and hides the browser's global of that
  // name.
  const [document, setDocument] = useState<SidangDocument>('minutes')
  const [orientation, setOrientation] = useState<'portrait' | 'landscape'>('portrait')
  // Empty text means that nothing was chosen, and the defaults are worked out at render. `batch`
  // is a place in `batches`, kept as text: '0' is the first batch and still counts as a choice,
  // which the number 0 would not.
  const [choice, choose] = useState({ major: '', batch: '', examiner: 'ALL' })
  const [isLocked, lock] = useState(false)
  const [isBusy, setBusy] = useState(false)
  const [signing, setSigning] = useState<SignerRole>()
  const container = useRef<HTMLDivElement>(null)

  // A graduate counts as exempt, too, but was examined all the same.
  const examinees = given.filter((row) => !getPklExemption(row).exempted || evaluateSidangScore(row).isComplete)
  // Rows without a programme are gathered under '-'. The filter for `ofMajor` makes the same
  // replacement, or choosing '-' would find nobody.
  const majors = distinct(examinees.map(({ nama_jurusan }) => nama_jurusan || '-'))
  const major = choice.major || majors[0]
  const ofMajor = examinees.filter(({ nama_jurusan }) => (nama_jurusan || '-') === major)
  // The year's first batch has had its examination when the next one's is held.
  const batches = batchesOf(ofMajor)
  // Falls back to the whole programme when no batch is chosen or the place has no batch.
  const ofBatch = (choice.batch && batches[Number(choice.batch)]) || ofMajor
  // Taken before the filter by examiner, so that choosing one leaves the others on offer.
  const examiners = distinct(ofBatch.map(({ penguji_nama }) => penguji_nama))
  // With 'ALL' the list contains the choice whatever the row says. Otherwise the row's own
  // examiner must match, so rows without an examiner appear under 'ALL' alone.
  const rows = ofBatch.filter(({ penguji_nama }) => ['ALL', penguji_nama].includes(choice.examiner)).map(asExamined)
  // Read from the whole programme, so the choice of batch or examiner does not change its name or
  // head.
  const programme = programmeOf(ofMajor)
  const { kaprog, wakaHubin, kepsek, town, signingDay } = useSidangSigners(
    programme,
    yearOfExamination(rows, tahunPelajaran),
  )
  // Where several have examined, the name is written in by hand.
  const sole =
    distinct(rows.map(({ penguji_nama }) => penguji_nama)).length === 1
      ? rows.find((row) => row.penguji_nama)
      : undefined
  // An examiner may have left since.
  const teachers = useGuruOptions({ onlyActive: false })
  useSignersRead(teachers)
  const teacher = teachers.rawList.find(({ id }) => id === sole?.penguji_id)
  // Without a sole examiner both name and NIP are undefined, which leaves the slot blank for
  // writing by hand.
  const penguji = { roleTitle: 'Penguji,', personName: sole?.penguji_nama, nip: teacher?.nip }
  // `|| []` lets `flatMap` drop interns without a starting day; if nobody has one, the result is
  // undefined.
  const batchBegin = ofBatch.flatMap(({ tanggal_mulai }) => tanggal_mulai || []).sort()[0]
  const isOfAll = batches.length > 1 && !choice.batch
  // Decides which signatures belong together, for example '2026/2027 | TKJ | semua' for several
  // batches at once, or the starting day in the last place for one. The kind of document is not
  // part of it, so a signature made on the minutes also stands on the score sheet. The batch's
  // place in the list is avoided, as it may shift when rows are added.
  const paper = [tahunPelajaran, programme.id || major, isOfAll ? 'semua' : batchBegin].join(' | ')
  const { pictureOf, sign } = useDrawnSignatures(paper, {
    PENGUJI: penguji.personName,
    KAPROG: kaprog.personName,
    WAKA_HUBIN: wakaHubin.personName,
    KEPSEK: kepsek.personName,
  })

  const title = `${titles[document]} Sidang PKL`
  // Trimming comes first, or a missing examiner would leave an underscore at the end: 'Berita
  // Acara Sidang PKL TKJ ' becomes 'Berita_Acara_Sidang_PKL_TKJ'.
  const fileName = `${title} ${programme.code} ${sole?.penguji_nama ?? ''}`.trim().replace(/\s+/g, '_')
  const isPortrait = orientation === 'portrait'
  // Both the orientation and the kind of document affect how many rows fit, so changing either
  // splits the rows anew.
  const sheets = paginateSidangRows(rows, {
    compact: isPortrait && document === 'minutes',
    roomy: isPortrait,
    reduced: document === 'attendance',
  })
  // Counts over the rows of every sheet, not of the page being drawn. It relies on `asExamined`
  // having cleared the scores of unfinished examinations.
  const count = (status: string) => rows.filter((row) => examinationStatus(row.nilai_sidang) === status).length

  async function download() {
    if (!container.current) return void toast.error('Lembar dokumen tidak ditemukan.')
    // Must come before the wait below: it takes `onSign` away from the slots, and the re-render
    // needs time to reach the page that is captured.
    setBusy(true)
    toast('Sedang merender lembar dokumen ke berkas PDF True WYSIWYG...', { duration: 3000 })
    try {
      // Loading the renderer and waiting run side by side, so the pause adds nothing when the
      // import takes longer than 150 ms.
      const [{ renderPrintSheetsToPdf }] = await Promise.all([
        import('@/print/capture/renderPrintSheetsToPdf'),
        new Promise((resolve) => setTimeout(resolve, 150)), // until the slots' hints are gone
      ])
      const pdf = await renderPrintSheetsToPdf(container.current, { orientation, fileName, scale: 2.5 })
      await saveFile(pdf.blob, pdf.fileName)
      toast.success('Dokumen PDF berhasil diunduh!')
    } catch (error) {
      toast.error(errorText(error, 'Gagal membuat file PDF.'))
    } finally {
      // Runs after a failure too; otherwise the slots would stay closed to signing until the
      // window is reopened.
      setBusy(false)
    }
  }

  // `onSign` is false rather than a function while signing is barred, and `slot` is spread into
  // each `SignatureSlot`.
  const slot = (role: SignerRole) => ({
    label: labels[role],
    picture: pictureOf(role),
    onSign: !isLocked && !isBusy && (() => setSigning(role)),
  })

  // A new programme resets batch and examiner, and a new batch resets the examiner, because a
  // place or name from the old list may mean something else in the new one or nothing at all. The
  // heading stands on the first sheet and the signatures on the last. The ref encloses the sheets
  // alone, which keeps the controls and the pad out of the PDF.
  return (
    <UniversalDocumentModal
      title={title}
      subtitle={`${rows.length} siswa`}
      documentTitle={fileName}
      orientation={orientation}
      allowOrientationToggle
      onOrientationChange={setOrientation}
      onDownloadPdf={download}
      onClose={onClose}
      subHeader={
        <>
          <Select
            aria-label="Dokumen"
            className="w-auto"
            options={Object.entries(titles).map(([value, label]) => ({ value: value as SidangDocument, label }))}
            value={document}
            onChange={setDocument}
          />
          {majors.length > 1 && (
            <Select
              aria-label="Jurusan"
              className="w-auto max-w-56"
              options={asOptions(majors)}
              value={major}
              onChange={(name) => choose({ major: name, batch: '', examiner: 'ALL' })}
            />
          )}
          {batches.length > 1 && (
            <Select
              aria-label="Gelombang"
              className="w-auto max-w-56"
              options={[
                { value: '', label: 'Semua gelombang' },
                ...batches.map((batch, place) => ({ value: String(place), label: termOf(batch) })),
              ]}
              value={choice.batch}
              onChange={(batch) => choose({ ...choice, batch, examiner: 'ALL' })}
            />
          )}
          <Select
            aria-label="Penguji"
            className="w-auto max-w-56"
            options={[{ value: 'ALL', label: 'Semua penguji' }, ...asOptions(examiners)]}
            value={choice.examiner}
            onChange={(examiner) => choose({ ...choice, examiner })}
          />
          <Chip isOn={isLocked} onClick={() => lock(!isLocked)}>
            Kunci TTD
          </Chip>
          {(Object.keys(labels) as SignerRole[])
            .filter((role) => !isLocked && pictureOf(role))
            .map((role) => (
              <AppButton key={role} variant="remove" size="sm" onClick={() => sign(role, null)}>
                Hapus TTD {labels[role]}
              </AppButton>
            ))}
        </>
      }
    >
      <div ref={container} className="grid gap-6 print:block">
        {sheets.map(({ pageItems, startIndex, isFirstPage, isLastPage, ...page }) => (
          <PrintDocumentSheet key={startIndex} {...page} footerText={`${title} ${programme.name}`}>
            {isFirstPage && (
              <>
                <PrintHeader variant={orientation} />
                <h1 className="mt-2 text-center text-sm font-bold uppercase">
                  {titles[document]} Sidang Praktik Kerja Lapangan (PKL)
                </h1>
                <p className="mb-2 text-center">
                  {[programme.name, tahunPelajaran && `Tahun Pelajaran ${tahunPelajaran}`].filter(Boolean).join(' • ')}
                </p>
                {document === 'minutes' && (
                  <p className="mb-2 text-justify">
                    Pada hari {dayText(new Date(signingDay))}, dibuat berita acara sidang Praktik Kerja Lapangan atas{' '}
                    {rows.length} peserta didik: {count('LULUS')} lulus, {count('REVISI')} wajib revisi, dan{' '}
                    {count('Belum')} belum selesai diuji (batas kelulusan {SIDANG_PASS_MARK}), dengan rincian sebagai
                    berikut.
                  </p>
                )}
              </>
            )}
            <SidangTable {...{ document, startIndex }} rows={pageItems} withExaminers={choice.examiner === 'ALL'} />
            {isLastPage && (
              <div className="mt-3 grid break-inside-avoid grid-cols-2 justify-items-center gap-y-2">
                <SignatureSlot signer={kaprog} {...slot('KAPROG')} />
                <SignatureSlot
                  signer={penguji}
                  above={`${town}, ${formatTenantDateTime(signingDay)}`}
                  {...slot('PENGUJI')}
                />
                {document === 'minutes' && (
                  <>
                    <SignatureSlot signer={wakaHubin} {...slot('WAKA_HUBIN')} />
                    <SignatureSlot signer={kepsek} above="Mengetahui," {...slot('KEPSEK')} />
                  </>
                )}
              </div>
            )}
          </PrintDocumentSheet>
        ))}
      </div>
      <OnDemand>
        {signing && (
          <Pad
            title={`Tanda Tangan ${labels[signing]}`}
            penName={labels[signing]}
            onSave={(picture) => sign(signing, picture)}
            onClose={() => setSigning(undefined)}
          />
        )}
      </OnDemand>
    </UniversalDocumentModal>
  )
}
