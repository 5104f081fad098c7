/*
 * Previews the minutes of a Dapodik check and exports them as PDF. The dialog merges three
 * sources, namely school data, usual values and what the operator typed or switched, into one
 * input object. The sheet on screen and the PDF builder both receive that object, so whatever
 * should appear in both belongs there and not in the markup. Typed settings and changed signers
 * live in the dialog's state and are gone once it is unmounted.
 */
import { useMemo, useRef, useState } from 'react'

import { PrintHeader } from '@/print/letterhead/PrintHeader'
import { PaperFacts, PaperList } from '@/print/preview/PaperTables'
import { PrintDocumentSheet } from '@/print/preview/PrintDocumentSheet'
import { UniversalDocumentModal } from '@/print/preview/UniversalDocument'
import type { SignerBlock } from '@/print/signers/rules'
import { UniversalDocumentSignatures } from '@/print/signers/UniversalDocumentSignatures'
import { signedToday, useDocumentSigners } from '@/print/signers/useDocumentSigners'
import { LabelledSwitch } from '@/ui/controls/LabelledSwitch'
import { TabSwitcher } from '@/ui/controls/Tabs'

import { BERITA_ACARA_MODES, defaultMinutesNumber, minutesContent, type BeritaAcaraInput } from './minutes'
import { downloadPaper, named, usePaperSchool } from './paper'
import {
  computeAgeStats,
  formatLongDateId,
  formatLongDateWithWeekdayId,
  type ComparisonSummary,
  type DapodikComparisonRow,
} from './rules'
import { SignersDrawer } from './SignersDrawer'

type Props = Record<'sourceLabel' | 'referenceDate' | 'npsn', string> & {
  students: DapodikComparisonRow[]
  summary?: ComparisonSummary
  onClose: () => void
}

/**
 * The keys double as the names under which changed signers are kept, so they must agree with those
 * in `signers`.
 */
const roles = { verifikatorData: 'Verifikator Data', operatorDapodik: 'Operator Dapodik', kepsek: 'Kepala Sekolah' }
/**
 * The same five keys run through `typed` and `usual`: a setting added here needs an entry in both.
 */
const settings = {
  number: 'Nomor Dokumen',
  branch: 'Cabang Dinas Wilayah',
  regency: 'Kabupaten / Kota',
  city: 'Tempat Penandatanganan',
  date: 'Tanggal Penandatanganan',
}

export default function BeritaAcaraPrintModal({ students, summary, sourceLabel, referenceDate, npsn, onClose }: Props) {
  // Wraps the rendered sheet, so that the export can be handed the element itself. It is null
  // until the first render is done.
  const sheets = useRef<HTMLDivElement>(null)
  const { school, logoSwitches } = usePaperSchool()
  const offices = useDocumentSigners(signedToday)
  const [mode, setMode] = useState('lppd_usia')
  // The switch for this shows only in the 'lppd_usia' mode, but the choice is kept while the other
  // mode is open and goes into the input there too.
  const [isDetailed, setDetailed] = useState(true)
  const [includeKepsekTier, setKepsekTier] = useState(true)
  const [typed, setTyped] = useState({ number: '', branch: '', regency: '', city: '', date: '' })
  // Holds only the roles the operator has edited. The others keep following their defaults, so a
  // principal who is loaded later still appears.
  const [changed, setChanged] = useState<Partial<Record<keyof typeof roles, SignerBlock>>>({})
  // Typing in the drawer renders the dialog anew on every change. The statistics are counted again
  // only when the students or the reference date change.
  const ageStats = useMemo(() => computeAgeStats(students, referenceDate), [students, referenceDate])

  // Recomputed on each render rather than copied into state, so defaults that arrive late still
  // reach fields left empty. The city follows a typed regency: with 'Bogor' as regency and no city
  // typed, the place of signing is 'Bogor' as well.
  const usual = {
    number: defaultMinutesNumber(),
    branch: school.sekolah.nama_cabang_dinas ?? '',
    regency: offices.city,
    city: typed.regency || offices.city,
    date: formatLongDateId(),
  }
  // An empty string counts as not typed, so clearing a field brings its usual value back.
  const valueOf = (name: keyof typeof typed) => typed[name] || usual[name]
  // Edited signers are spread last and replace a role's default as a whole, not field by field.
  const signers = {
    verifikatorData: { roleTitle: 'Tata Usaha' },
    operatorDapodik: { roleTitle: 'Operator Dapodik' },
    kepsek: offices.kepsek,
    ...changed,
  }
  // The branch goes in twice, within the school's data and as a field of its own, so that both
  // hold the typed value. The signers also carry the place and date of signing.
  const input: BeritaAcaraInput = {
    ...school,
    sekolah: { ...school.sekolah, nama_cabang_dinas: valueOf('branch') },
    mode,
    sourceLabel,
    npsn,
    ageStats,
    includeKepsekTier,
    documentNumber: typed.number,
    auditDateText: formatLongDateWithWeekdayId(),
    cutoffDateText: formatLongDateId(referenceDate),
    cabangDinasWilayah: valueOf('branch'),
    kabupatenKota: valueOf('regency'),
    showGenderAndGradeBreakdown: isDetailed,
    reconciliationSummary: summary,
    signers: { ...signers, titimangsaCity: valueOf('city'), titimangsaDate: valueOf('date') },
  }
  // Serves as the document's title and, with '.pdf' added, as the file name. Without an NPSN it
  // ends in 'SEKOLAH'.
  const name = `${mode === 'lppd_usia' ? 'BA_VERVAL_USIA_LPPD_DAPODIK' : 'BA_REKONSILIASI_DAPODIK'}_${npsn || 'SEKOLAH'}`
  const exportBeritaAcaraPdf = () =>
    downloadPaper(sheets.current, {
      id: 'dapodik-pdf-toast',
      fileName: `${name}.pdf`,
      orientation: 'portrait',
      scale: 2.5,
      loading: 'Menyiapkan PDF True WYSIWYG...',
      done: 'Dokumen PDF berhasil diunduh.',
      failed: 'Gagal mengekspor dokumen PDF.',
      // The builder is imported only when drawing starts, which keeps it from loading along with
      // the dialog. It takes the input of the latest render, the same one the preview shows.
      draw: async () => (await import('./minutesPdf')).buildBeritaAcaraPdf(input),
    })
  return (
    <UniversalDocumentModal
      title="Berita Acara Dapodik"
      documentTitle={name}
      onClose={onClose}
      onDownloadPdf={exportBeritaAcaraPdf}
      {...logoSwitches}
      subHeader={
        <>
          <TabSwitcher
            aria-label="Jenis berita acara"
            options={BERITA_ACARA_MODES}
            activeTab={mode}
            onChange={setMode}
          />
          {mode === 'lppd_usia' && (
            <LabelledSwitch label="Rincian L/P & tingkat" checked={isDetailed} onChange={setDetailed} />
          )}
          <LabelledSwitch label="Kepala Sekolah" checked={includeKepsekTier} onChange={setKepsekTier} />
          <SignersDrawer
            roles={roles}
            signers={signers}
            onChange={(role, signer) => setChanged({ ...changed, [role]: signer })}
            settings={settings}
            usual={usual}
            typed={typed}
            onType={setTyped}
          />
        </>
      }
    >
      <div ref={sheets}>
        <MinutesSheet {...input} />
      </div>
    </UniversalDocumentModal>
  )
}

/**
 * Holds no state and decides no wording: `minutesContent` supplies the texts and tables, and this
 * only places them on paper.
 */
function MinutesSheet(input: BeritaAcaraInput) {
  // The parts `ages`, `grades` and `reconciliation` can be absent depending on the input, so each
  // is checked before it is drawn.
  const { title, number, opening, identity, ages, grades, reconciliation, closing, captions } = minutesContent(input)
  // The principal's switch picks between a layout of two tiers and one of two signers. The
  // principal's block is passed in both cases, so the layout alone has to leave it out.
  const { signers, includeKepsekTier } = input
  return (
    <PrintDocumentSheet className="leading-snug" style={{ fontSize: '10pt' }}>
      <PrintHeader />
      <div className="grid gap-2">
        <div className="text-center">
          <h1 className="font-bold" style={{ fontSize: '11.5pt' }}>
            {title}
          </h1>
          <i>{number}</i>
        </div>
        <p className="text-justify">{opening}</p>
        <PaperFacts rows={Object.entries(identity)} />
        {ages && (
          <>
            <b>{ages.title}</b>
            <PaperList head={ages.head} body={ages.body} className="text-center" />
            <p>{ages.total}</p>
          </>
        )}
        {grades && (
          <>
            <b>{grades.title}</b>
            <PaperList head={grades.head} body={grades.body} className="text-center" />
          </>
        )}
        {reconciliation && <PaperList {...reconciliation} />}
        <p className="text-justify">{closing}</p>
        <UniversalDocumentSignatures
          layout={includeKepsekTier ? 'triangle_2tier' : 'dual_custom'}
          titimangsaCity={signers.titimangsaCity}
          titimangsaDate={signers.titimangsaDate}
          spacingHeightMm={16}
          signerLeft={{ ...named(signers.verifikatorData), headerPrefix: captions.verifier }}
          signerRight={{ ...named(signers.operatorDapodik), headerPrefix: captions.operator }}
          signerCenter={{ ...named(signers.kepsek), headerPrefix: captions.principal }}
        />
      </div>
    </PrintDocumentSheet>
  )
}
