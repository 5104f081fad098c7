/*
 * Lays out the budget as a printable sheet with three signers and offers it as a PDF. Known office
 * holders are read, then overlaid with whatever is typed into the side fields, and the result is
 * used for both the sheet and the drawn PDF. Typed names live in this component alone, so they are
 * gone once the view is closed. The download tries to capture the sheet on screen and has a drawn
 * PDF as its other way.
 */
import { Fragment, useRef, useState } from 'react'

import { formatTanggalIndonesia } from '@/core/dates'
import { getTenantToday } from '@/core/time'
import { captureOrDraw } from '@/print/capture/captureOrDraw'
import { PrintHeader } from '@/print/letterhead/PrintHeader'
import { useLetterhead } from '@/print/letterhead/useLetterhead'
import { PaperFacts, ruled } from '@/print/preview/PaperTables'
import { PrintDocumentSheet } from '@/print/preview/PrintDocumentSheet'
import { useDocumentRead, useLatestRead } from '@/print/preview/readiness'
import { UniversalDocumentModal } from '@/print/preview/UniversalDocument'
import { UniversalDocumentSignatures } from '@/print/signers/UniversalDocumentSignatures'
import { AppInput } from '@/ui/controls/AppInput'
import { Chip } from '@/ui/controls/Chip'

import { budgetText, buildUkkRabPdf, type BudgetSigner } from './budgetPdf'
import { ukkQueries } from './queries'
import { budgetFileName, isWithinSchoolYear, type UkkRab } from './rules'
import { useUkkSigners } from './useUkkSigners'

/**
 * Pairs the key under which a holder is looked up with the title that is printed. The order is
 * that of the signatures, left to right. The const assertion keeps the keys literal, so the lookup
 * in the known signers stays typed.
 */
const offices = [
  ['kepsek', 'Kepala Sekolah'],
  ['wakasekSarpras', 'Wakasek Bidang Sarpras'],
  ['kaprog', 'Ketua Program Keahlian'],
] as const

export default function UkkRabPrintView({ rab, onClose }: { rab: UkkRab; onClose: () => void }) {
  const { letterhead, city, logos, switches } = useLetterhead()
  const known = useUkkSigners(rab.jurusanId, rab.jurusanNama, rab.tahunPelajaran)
  useDocumentRead('Penanda tangan', known)
  // The result isn't used: the sheet is drawn from the rab prop, which the editor derives from its
  // own read of the budget.
  useLatestRead('RAB UKK', ukkQueries.budget({ jurusanId: rab.jurusanId, year: rab.tahunPelajaran }))
  // Keyed by the printed title, and holding just the fields that somebody has touched. Untouched
  // ones keep following the known holders, even if those arrive later.
  const [typed, setTyped] = useState<Record<string, Partial<BudgetSigner>>>({})
  const [isEditing, setEditing] = useState(false)
  const area = useRef<HTMLDivElement>(null)
  // Later spreads win: a typed value replaces the known one, and the title comes last so that
  // neither can override it. A name cleared by hand is an empty string and still wins, so its
  // input stays empty and does not fill up again.
  const holders = offices.map(([office, jabatan]) => ({ ...known[office], ...typed[jabatan], jabatan }))
  // Fallbacks for the paper only, kept apart from the values in the inputs. A cleared name prints
  // as the title, such as "Kepala Sekolah", and an empty number prints as "-".
  const signedBy = holders.map(({ jabatan, nama, nip }) => ({ jabatan, nama: nama || jabatan, nip: nip || '-' }))
  // Relies on exactly three offices, in their order above; a fourth would be dropped here without
  // an error.
  const [left, centre, right] = signedBy.map(({ jabatan, nama, nip }) => ({
    roleTitle: `${jabatan},`,
    personName: nama,
    nip,
  }))
  const today = getTenantToday()
  // Until it is submitted, its date is that of its first line.
  const isDraft = rab.statusPengajuan === 'DRAFT' && isWithinSchoolYear(today, rab.tahunPelajaran)
  // A draft viewed within its own school year is dated today. One that has been submitted, or a
  // draft of another school year, keeps tanggalPengajuan.
  const date = formatTanggalIndonesia(isDraft ? today : rab.tanggalPengajuan)
  const said = budgetText(rab)
  const fileName = budgetFileName(rab)

  // The ref is read when the button is pressed, by which time the sheet is mounted; reading it
  // during the first render would give null.
  const download = () =>
    captureOrDraw(area.current, {
      fileName,
      id: 'pdf-rab-export',
      loading: 'Menyiapkan dokumen PDF presisi...',
      captured: 'Dokumen PDF berhasil diunduh (Presisi 100% Layar)',
      drawn: 'Dokumen PDF berhasil diunduh',
      // Passed as a function, so the PDF is built only if it is called. It gets the same signers,
      // city and date as the sheet, so typed corrections reach this version too.
      draw: async () =>
        (await buildUkkRabPdf({ rab, letterhead, logos, signedBy, placeAndDate: `${city}, ${date}` })).output('blob'),
    })

  // Each change copies the other offices and the other field of this office, so typing a name
  // keeps a number typed before it.
  const signerFields = holders.map(({ jabatan, ...holder }) => (
    <fieldset key={jabatan} className="m-4 grid gap-1.5">
      <legend className="mb-1.5 text-sm font-medium">{jabatan}</legend>
      {(['nama', 'nip'] as const).map((field) => (
        <AppInput
          key={field}
          aria-label={`${field === 'nip' ? 'NIP' : 'Nama'} ${jabatan}`}
          value={holder[field]}
          onChange={({ target }) => setTyped({ ...typed, [jabatan]: { ...typed[jabatan], [field]: target.value } })}
        />
      ))}
    </fieldset>
  ))

  // The side fields can be hidden without losing what was typed, as the state is held above them.
  // The wrapper around the sheet gives the capture an element to take, and its "contents" class
  // keeps it from adding a box to the layout. Cells after the third are aligned right. The first
  // cell is the row key, so it must differ between the lines of a group.
  return (
    <UniversalDocumentModal
      title="RAB Alat & Bahan UKK"
      subtitle={rab.jurusanNama}
      documentTitle={fileName}
      {...switches}
      subHeader={
        <Chip isOn={isEditing} onClick={() => setEditing(!isEditing)}>
          Ubah penanda tangan
        </Chip>
      }
      aside={isEditing && signerFields}
      onDownloadPdf={download}
      onClose={onClose}
    >
      <div ref={area} className="contents">
        <PrintDocumentSheet>
          <PrintHeader />
          <h1 className="my-3 text-center text-[12pt] leading-snug font-bold whitespace-pre-line">{said.title}</h1>
          <PaperFacts rows={said.facts} />
          <table className={`${ruled} my-3`}>
            <thead>
              <tr>
                {said.head.map((label) => (
                  <th key={label}>{label}</th>
                ))}
              </tr>
            </thead>
            <tbody>
              {said.groups.map(({ name, sum, lines }) => (
                <Fragment key={name}>
                  <SumRow label={name} sum={sum} />
                  {lines.map((cells) => (
                    <tr key={cells[0]}>
                      {cells.map((cell, place) => (
                        <td key={place} className={place > 2 ? 'text-right whitespace-nowrap' : ''}>
                          {cell}
                        </td>
                      ))}
                    </tr>
                  ))}
                </Fragment>
              ))}
              <SumRow label="Total Anggaran" sum={said.total} />
            </tbody>
          </table>
          <UniversalDocumentSignatures
            layout="tri_party_row"
            titimangsaCity={city}
            titimangsaDate={date}
            signerLeft={left}
            signerCenter={centre}
            signerRight={right}
          />
        </PrintDocumentSheet>
      </div>
    </UniversalDocumentModal>
  )
}

/**
 * Spans five columns and puts the sum in the sixth, so the span must change along with the number
 * of columns in the table.
 */
const SumRow = ({ label, sum }: { label: string; sum: string }) => (
  <tr className="font-bold">
    <td colSpan={5}>{label}</td>
    <td className="text-right whitespace-nowrap">{sum}</td>
  </tr>
)
