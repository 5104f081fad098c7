/*
 * Previews the verification sheets of the chosen students and offers them as a PDF. The students
 * are cut into pages, and each page becomes one sheet inside the element that `sheets` points to.
 * State holds what the user switched, typed or edited, while the usual values are worked out on
 * each render and fill the gaps. The sheets on screen and the PDF builder take the same `input`,
 * so a change made in the drawer reaches both.
 */
import { useMemo, useRef, useState } from 'react'

import { UniversalDocumentModal } from '@/print/preview/UniversalDocument'
import type { SignerBlock } from '@/print/signers/rules'
import { signedToday, useDocumentSigners } from '@/print/signers/useDocumentSigners'
import { LabelledSwitch } from '@/ui/controls/LabelledSwitch'

import { downloadPaper, usePaperSchool } from './paper'
import { formatLongDateId, paginateVerifikasiSheets, todayIso } from './rules'
import { SignersDrawer } from './SignersDrawer'
import { VerifikasiSheet, type SheetChoice, type VerifikasiSheetInput } from './VerifikasiSheet'

/**
 * The keys name the signers in `changed` and `signers`, so a role added here needs a usual block
 * in `signers` as well.
 */
const roles = { operatorDapodik: 'Operator Dapodik', waliKelas: 'Wali Kelas', kepsek: 'Kepala Sekolah' }
const settings = { number: 'Nomor Dokumen', city: 'Tempat Penandatanganan', date: 'Tanggal Penandatanganan' }

/**
 * Pages are cut again when the list or the switch changes, not when somebody types in the drawer.
 * This relies on the caller passing the same `students` array between renders.
 */
const usePages = (students: SheetChoice['students'], isPerClass: boolean) =>
  useMemo(() => paginateVerifikasiSheets(students, isPerClass), [students, isPerClass])

export default function VerifikasiSheetModal({ onClose, ...choice }: SheetChoice & { onClose: () => void }) {
  const { students, activeRombel, npsn } = choice
  const sheets = useRef<HTMLDivElement>(null)
  const { school, logoSwitches } = usePaperSchool()
  const offices = useDocumentSigners(signedToday)
  const [isPerClass, setPerClass] = useState(false)
  const [includeKepsekTier, setKepsekTier] = useState(true)
  // An empty text means that the usual value applies, so clearing a field brings the usual one
  // back.
  const [typed, setTyped] = useState({ number: '', city: '', date: '' })
  const [changed, setChanged] = useState<Partial<Record<keyof typeof roles, SignerBlock>>>({})
  const pages = usePages(students, isPerClass)

  const usual = {
    number: `421.5/VERVAL-WALAS/${todayIso().slice(0, 4)}/TU`,
    city: offices.city,
    date: formatLongDateId(),
  }
  // An edited block replaces the usual one of its role whole, because `changed` is spread last.
  // Until then the head's block follows `offices`, with its role title blanked.
  const signers = { operatorDapodik: {}, waliKelas: {}, kepsek: { ...offices.kepsek, roleTitle: '' }, ...changed }
  const input: VerifikasiSheetInput = {
    ...choice,
    ...school,
    documentNumber: typed.number || usual.number,
    titimangsaCity: typed.city || usual.city,
    titimangsaDate: typed.date || usual.date,
    signers: { ...signers, includeKepsekTier },
  }

  // Without a class the middle part drops out. For class "XII TKJ 1" and npsn 123 the name is
  // LEMBAR_VERVAL_WALI_KELAS_XII_TKJ_1_123.
  const name = ['LEMBAR_VERVAL_WALI_KELAS', activeRombel?.replace(/\s+/g, '_'), npsn || 'SEKOLAH']
    .filter(Boolean)
    .join('_')
  const exportVerifikasiSheetPdf = () =>
    downloadPaper(sheets.current, {
      id: 'walas-pdf-toast',
      fileName: `${name}.pdf`,
      orientation: 'landscape',
      scale: 2.3,
      loading: 'Menyiapkan Lembar Verifikasi PDF True WYSIWYG...',
      done: 'Dokumen Lembar Verifikasi berhasil diunduh.',
      failed: 'Gagal mengekspor dokumen ke PDF.',
      // The PDF builder is loaded when `draw` runs, which keeps it out of the code that opening
      // the modal needs.
      draw: async () => (await import('./verificationPdf')).buildVerifikasiSheetPdf(input),
    })
  return (
    <UniversalDocumentModal
      title="Lembar Verifikasi Wali Kelas"
      subtitle={`${students.length} siswa, ${pages.length} halaman`}
      documentTitle={name}
      orientation="landscape"
      onClose={onClose}
      onDownloadPdf={exportVerifikasiSheetPdf}
      {...logoSwitches}
      subHeader={
        <>
          <LabelledSwitch label="Pisahkan per rombel" checked={isPerClass} onChange={setPerClass} />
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
      <div ref={sheets} className="grid gap-6 print:block">
        {pages.map((page, place) => (
          <VerifikasiSheet key={place} page={page} number={place + 1} total={pages.length} input={input} />
        ))}
      </div>
    </UniversalDocumentModal>
  )
}
