/*
 * Turns a letterhead record into markup without asking for any school data. The outer component
 * settles the two logo switches, then passes one set of props to the full band or the compact
 * strip, and to the titles below it. Texts, sizes and logo measures come from the rules module,
 * which works them out from the same record. Both layouts stay usable with an empty record,
 * because the rules supply default lines and an emblem stands in for the regional logo.
 */
import clsx from 'clsx'
import type { CSSProperties, SyntheticEvent } from 'react'

import { resolveMediaUrl } from '@/core/request'
import { useDeskChoices } from '@/print/preview/choices'

import { DEFAULT_PROVINCE_LOGO_DATA_URL } from './emblem'
import { LETTERHEAD_FONT, logoSize, sheetLines, type LetterheadRecord } from './rules'

export type PrintHeaderProps = {
  /**
   * Undefined is drawn as portrait: only 'compact' picks the strip, and only 'landscape' changes
   * the band's sizes.
   */
  variant?: 'portrait' | 'landscape' | 'compact'
  /**
   * A missing record counts as an empty one, which gives the default office lines and school name.
   */
  tenantInfo?: LetterheadRecord
  /**
   * Left undefined, the desk's choice applies; where that says nothing either, the logo is shown.
   */
  showLogoDaerah?: boolean
  showLogoSekolah?: boolean
  /** The double rule below. */
  showDivider?: boolean
  /**
   * This and the four texts after it go under the letterhead in both layouts; an empty one is left
   * out.
   */
  documentTitle?: string
  departmentTitle?: string
  documentNumber?: string
  academicYear?: string
  roleTitle?: string
  className?: string
  style?: CSSProperties
}

/** The school's letterhead, from a ready record: logos left and right, the offices and the school between them. */
export function PrintHeaderPure({ className, style, ...rest }: PrintHeaderProps) {
  // The header is also rendered to static markup with nothing around it, so this hook has to
  // answer without a provider.
  const choices = useDeskChoices()
  // With ?? an explicit false from the caller beats the desk, where || would lose it. A value
  // still undefined here sets off the default of true in the band and the strip.
  const props = {
    ...rest,
    showLogoDaerah: rest.showLogoDaerah ?? choices.showLogoDaerah,
    showLogoSekolah: rest.showLogoSekolah ?? choices.showLogoSekolah,
  }
  return (
    <div className={clsx('w-full text-black', className)} style={style}>
      {props.variant === 'compact' ? <Strip {...props} /> : <Band {...props} />}
      <Titles {...props} />
    </div>
  )
}

/**
 * A table with fixed layout and two outer columns of equal width, so the text is centred on the
 * paper whichever logo is present.
 */
function Band({
  variant,
  tenantInfo = {},
  showLogoDaerah = true,
  showLogoSekolah = true,
  showDivider = true,
}: PrintHeaderProps) {
  const isLandscape = variant === 'landscape'
  // For a record without lines of its own this gives the three offices and the name. A name of 26
  // characters comes out at 13.5 points, the offices at 11.
  const lines = sheetLines(tenantInfo, isLandscape)
  const { address, phone, website, email } = tenantInfo
  // The logos' height follows the rows of text. Four lines, an address and a contact row make six
  // rows, so portrait gives 70 + 2 × 9 = 88 pixels, with a column of 84 and a width of 77.
  const size = logoSize(tenantInfo, lines.length, isLandscape)
  const regional = showLogoDaerah && (resolveMediaUrl(tenantInfo.logo_daerah_url) || DEFAULT_PROVINCE_LOGO_DATA_URL)
  const school = showLogoSekolah && resolveMediaUrl(tenantInfo.logo_url)
  return (
    <table
      className="w-full table-fixed border-collapse"
      style={showDivider ? { borderBottom: '3.5px double #000', marginBottom: 14 } : { marginBottom: 6 }}
    >
      <colgroup>
        <col style={{ width: size.column }} />
        <col />
        <col style={{ width: size.column }} />
      </colgroup>
      <tbody>
        <tr>
          <td className="pb-2 align-middle">
            <Logo src={regional} alt="Logo Kiri Daerah" {...size} />
          </td>
          <td className="px-1 pb-2 text-center align-middle" style={{ fontFamily: LETTERHEAD_FONT }}>
            {lines.map((line, place) => (
              <div
                key={place}
                className="break-words hyphens-none uppercase"
                style={{
                  fontFamily: line.fontFamily,
                  fontSize: `${line.fontSize}pt`,
                  fontWeight: line.bold === false ? 400 : 700,
                  fontStyle: line.italic ? 'italic' : undefined,
                  textDecoration: line.underline ? 'underline' : undefined,
                  letterSpacing: '0.2px',
                  lineHeight: 1.2,
                }}
              >
                {line.text}
              </div>
            ))}
            {address && (
              <div style={{ fontSize: '8.5pt', fontWeight: 500, lineHeight: 1.3, marginTop: 2, color: '#1e293b' }}>
                {address} {phone && ` | Telp: ${phone}`}
              </div>
            )}
            {(website || email) && (
              <div
                className="font-mono"
                style={{ fontSize: '8pt', fontWeight: 600, lineHeight: 1.3, color: '#475569' }}
              >
                {[website && `Website: ${website}`, email && `Email: ${email}`].filter(Boolean).join(' | ')}
              </div>
            )}
          </td>
          <td className="pb-2 align-middle">
            <Logo src={school} alt="Logo Kanan Sekolah" {...size} />
          </td>
        </tr>
      </tbody>
    </table>
  )
}

/**
 * A switch that is off gives false; an empty text counts as no logo as well. The measures are
 * upper limits in pixels, within which the picture keeps its proportions.
 */
type LogoProps = { src: string | false; alt: string; width: number; height: number }

/** Without a logo its place stays, so that the lines stand in the middle of the paper. */
const Logo = ({ src, alt, width, height }: LogoProps) =>
  src ? (
    <Picture
      src={src}
      alt={alt}
      className="mx-auto block object-contain"
      style={{ maxWidth: width, maxHeight: height }}
    />
  ) : (
    <div className="mx-auto" style={{ width }} />
  )

type PictureProps = { src: string; alt: string; className?: string; style?: CSSProperties }

/** Can be captured with its sheet, wherever it comes from. The key lets another picture take a failed one's place. */
const Picture = ({ src, alt, ...looks }: PictureProps) => (
  <img key={src} src={src} alt={alt} referrerPolicy="no-referrer" crossOrigin="anonymous" onError={hide} {...looks} />
)

/**
 * Writes to the element itself, past React. Later renders leave it alone, since no style given
 * here sets the visibility, and a new address makes a new, visible element through its key. Static
 * markup carries no handlers, so there a failed picture is not hidden.
 */
const hide = ({ currentTarget }: SyntheticEvent<HTMLImageElement>) => {
  currentTarget.style.visibility = 'hidden'
}

/**
 * Shows one logo at most, then the last letterhead line as the school's name, then the start of
 * the address. The dashed rule is fixed here: showDivider has no effect on this layout.
 */
function Strip({ tenantInfo = {}, showLogoDaerah = true, showLogoSekolah = true }: PrintHeaderProps) {
  const school = showLogoSekolah && resolveMediaUrl(tenantInfo.logo_url)
  const regional = showLogoDaerah && (resolveMediaUrl(tenantInfo.logo_daerah_url) || DEFAULT_PROVINCE_LOGO_DATA_URL)
  // The school's logo goes first. The regional one is used only if the school's is switched off or
  // has no address; with both switched off no picture is drawn.
  const logo = school || regional
  return (
    <div className="mb-2 border-b border-dashed border-black pb-2 text-center">
      {logo && (
        <Picture
          src={logo}
          alt={school ? 'Logo Sekolah' : 'Logo Daerah'}
          className="mx-auto mb-1 block h-8 object-contain"
        />
      )}
      <div className="font-bold uppercase" style={{ fontSize: 12, lineHeight: 1.25 }}>
        {sheetLines(tenantInfo).at(-1)?.text || tenantInfo.name || 'KELVORA'}
      </div>
      <div style={{ fontSize: 8, lineHeight: 1.3, color: '#475569' }}>{(tenantInfo.address ?? '').slice(0, 48)}...</div>
    </div>
  )
}

function Titles({ documentTitle, departmentTitle, documentNumber, academicYear, roleTitle }: PrintHeaderProps) {
  // Without this return, a letterhead with no titles would still end in an empty block whose
  // margin pushes the document down.
  if (!(documentTitle || departmentTitle || documentNumber || academicYear || roleTitle)) return null
  return (
    <div className="mb-3 text-center" style={{ lineHeight: 1.35 }}>
      {documentTitle && (
        <div className="font-bold tracking-wider uppercase" style={{ fontSize: '12pt' }}>
          {documentTitle}
        </div>
      )}
      {departmentTitle && (
        <div className="font-semibold uppercase" style={{ fontSize: '10pt' }}>
          {departmentTitle}
        </div>
      )}
      {documentNumber && (
        <div className="font-mono" style={{ fontSize: '8.5pt' }}>
          {documentNumber}
        </div>
      )}
      {academicYear && (
        <div className="italic" style={{ fontSize: '9pt' }}>
          {academicYear}
        </div>
      )}
      {roleTitle && (
        <div
          className="mt-1 inline-block rounded-sm border px-2 py-0.5"
          style={{ fontSize: '8pt', borderColor: '#94a3b8', color: '#1e293b' }}
        >
          Unit / Role: {roleTitle}
        </div>
      )}
    </div>
  )
}
