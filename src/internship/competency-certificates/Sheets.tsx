/*
 * Draws a competency certificate for print in the chosen template. One template is a letter on a
 * single sheet; the others have a front, with an ornament behind the text, and a back with the
 * units. Words, sizes and signers come from the layout functions, and Lines and Signers turn them
 * into markup for all of these sheets.
 */
import clsx from 'clsx'
import type { SyntheticEvent } from 'react'

import { resolveMediaUrl } from '@/core/request'
import { getUkkEdition } from '@/internship/competency-exam/rules'
import { PrintHeader } from '@/print/letterhead/PrintHeader'
import { PaperFacts, PaperList } from '@/print/preview/PaperTables'
import { PrintDocumentSheet } from '@/print/preview/PrintDocumentSheet'

import { EMBLEM } from './emblem'
import {
  backSigners,
  backTitle,
  band,
  frontLines,
  frontSigners,
  letterText,
  unitHeads,
  type Line,
  type Signer,
} from './layout'
import { unitVerdictOf, type UkkCertificateData, type UkkTemplate } from './rules'

type Props = { data: UkkCertificateData; template: UkkTemplate; editionId: string }

/**
 * `whitespace-pre-line` lets line breaks within a heading show in print. The letter uses all the
 * headings, the back of a certificate only the first two, as it has no column for the verdict.
 */
const heads = unitHeads.map((head) => (
  <span key={head} className="whitespace-pre-line">
    {head}
  </span>
))

/** A certificate does without a picture that cannot be loaded. */
const hide = ({ currentTarget }: SyntheticEvent<HTMLImageElement>) =>
  currentTarget.style.setProperty('visibility', 'hidden')

export function Sheets({ data, template, editionId }: Props) {
  // The letter needs no edition, so it is returned before one is looked up.
  if (template === 'suket_lampiran_2') return <Letter data={data} />
  const edition = getUkkEdition(editionId)
  // With the band, the text keeps 31 mm from the left edge instead of 8 mm on both sides.
  const hasBand = template === 'kemdikbud_2026'
  return (
    <>
      <PrintDocumentSheet className="relative font-sans">
        <Ornament template={template} />
        <div
          className={clsx(
            'relative pt-[12mm]',
            hasBand ? 'pl-[31mm]' : 'px-[8mm]',
            template === 'classic' && 'font-print',
          )}
        >
          <img onError={hide} src={EMBLEM} alt="Tut Wuri Handayani" className="mx-auto mb-[6mm] size-[24mm]" />
          <Lines lines={frontLines(data, edition)} scale={1.25} />
          <Signers signers={frontSigners(data, edition)} />
        </div>
      </PrintDocumentSheet>
      <PrintDocumentSheet className="font-sans">
        <Lines lines={backTitle} />
        <PaperList
          className="my-6"
          head={heads.slice(0, 2)}
          body={data.ukk.unit_kompetensi.map((unit) => [unit.kode_unit, unit.judul_unit])}
        />
        <Signers signers={backSigners(data)} />
      </PrintDocumentSheet>
    </>
  )
}

/**
 * The verdict of a unit is found by its place in `unit_kompetensi`, so the rows must keep the
 * order of that list; sorting or filtering them first would give units the verdicts of others.
 */
function Letter({ data }: Pick<Props, 'data'>) {
  const said = letterText(data)
  return (
    <PrintDocumentSheet>
      <PrintHeader />
      <div className="grid gap-3 pt-4">
        <Lines lines={said.title} />
        <p>{said.opening}</p>
        <PaperFacts rows={said.facts} />
        <p>{said.sentence}</p>
        <PaperList
          head={heads}
          body={data.ukk.unit_kompetensi.map((unit, place) => [
            unit.kode_unit,
            unit.judul_unit,
            unitVerdictOf(data, place),
          ])}
        />
        <p>{said.closing}</p>
        <div className="ml-auto w-1/2">
          <Signers signers={[said.signer]} />
        </div>
      </div>
    </PrintDocumentSheet>
  )
}

/**
 * Sizes are in points and gaps in millimetres, and `scale` enlarges both. A line of size 12 with a
 * gap of 8 gets a margin of 8 - 5.28 = 2.72 mm; at a scale of 1.25 that is 15 pt and 3.4 mm. A gap
 * smaller than the line's own share gives 0, as a negative margin would pull the line into the one
 * above.
 */
const Lines = ({ lines, scale = 1 }: { lines: Line[]; scale?: number }) => (
  <div className="text-center leading-tight">
    {lines.map(({ words, size, gap, bold, italic, color }, place) => (
      <p
        key={place}
        className={clsx(bold && 'font-bold', italic && 'italic')}
        // A gap runs from baseline to baseline, and the line's own height is part of it.
        style={{
          fontSize: `${size * scale}pt`,
          marginTop: `${Math.max(0, gap - size * 0.44) * scale}mm`,
          color: color && `rgb(${color.join()})`,
        }}
      >
        {words}
      </p>
    ))}
  </div>
)

/**
 * The grid has three rows, for the words above, the signature and the words below, and is filled
 * column by column. `contents` makes the three children of a signer cells of that grid, so that
 * the rows line up across signers. The middle `div` must therefore stay even without a signature:
 * with two children, the words below would move up a row and the next signer would start in the
 * wrong one.
 */
const Signers = ({ signers }: { signers: Signer[] }) => (
  <div className="mt-[6mm] grid break-inside-avoid auto-cols-fr grid-flow-col grid-rows-[auto_20mm_auto] items-start gap-x-4">
    {signers.map(({ above, signature, below }, place) => (
      <div key={place} className="contents">
        <Lines lines={above} />
        <div>
          {signature && (
            <img onError={hide} src={resolveMediaUrl(signature)} alt="" className="mx-auto mt-[2mm] h-[16mm]" />
          )}
        </div>
        <Lines lines={below} />
      </div>
    ))}
  </div>
)

/**
 * The view box is an A4 sheet in millimetres, stretched to the size of the page, so the
 * coordinates can be read as millimetres from the top left corner. It is placed absolutely and
 * comes before the text; the text's own `relative` is what keeps it painted above the ornament.
 */
function Ornament({ template }: Pick<Props, 'template'>) {
  // Used only by the two templates with a double frame, `classic` and `kemdikbud_2024`; the arcs
  // at the corners are for `classic` alone.
  const frame = template === 'classic' ? '#b8860b' : '#1e3a8a'
  return (
    <svg aria-hidden viewBox="0 0 210 297" preserveAspectRatio="none" className="absolute inset-0 size-full">
      {template === 'kemdikbud_2026' &&
        band.map(([colour, corners]) => <polygon key={corners} points={corners} fill={`rgb(${colour.join()})`} />)}
      {template === 'modern' && (
        <>
          <path d="M0 0h210v6L0 16zM210 297H0v-6l210-10z" fill="#0f172a" />
          <path d="M0 16 210 6v2L0 20zM210 281 0 291v-2l210-12z" fill="#0ea5e9" />
        </>
      )}
      {(template === 'classic' || template === 'kemdikbud_2024') && (
        <g fill="none" stroke={frame}>
          <rect x="7" y="7" width="196" height="283" strokeWidth="1.6" />
          <rect x="10" y="10" width="190" height="277" strokeWidth="0.4" />
          {template === 'classic' && (
            <path
              strokeWidth="0.8"
              d="M10 26a16 16 0 0 0 16-16M184 10a16 16 0 0 0 16 16M200 271a16 16 0 0 0-16 16M26 287a16 16 0 0 0-16-16"
            />
          )}
        </g>
      )}
    </svg>
  )
}
