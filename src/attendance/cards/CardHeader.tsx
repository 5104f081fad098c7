/*
 * Draws the coloured bands at the top and bottom of a card and the school's names beside its logo.
 * The header is an SVG path stretched to the band's size, with tints and the header pattern laid
 * over it, while the footer needs no more than one CSS background. The names are gathered as a
 * list of texts, and Lines sizes and places them in what the logo leaves of the box.
 */
import type { SchoolProfile } from '@/academic/rules'
import { StoredPhoto } from '@/ui/people/StoredPhoto'

import { CardPatternLayer } from './CardPatternLayer'
import { tint, type CardColours } from './colours'
import { mmToPx, type CardGeometry } from './geometry'
import type { Box } from './layout'
import { Lines } from './Lines'
import type { CardConfig } from './rules'

type BandProps = { config: Partial<CardConfig>; height: number; colours: CardColours }

/** Lower edges, in hundredths of the header. */
const edges: Record<string, string> = {
  wave: 'M0 0H100V84C75 72 45 112 0 92Z',
  'double-wave': 'M0 0H100V80C72 96 38 62 0 88Z',
  slanted: 'M0 0H100V82L0 100Z',
}

export function HeaderBand({ config, height, colours: { header, accent, primary } }: BandProps) {
  // An empty style counts as solid. Solid, gradient and two-tone have no entry in the edges, so
  // they start from the full rectangle and differ by what is laid over it.
  const style = config.header_style || 'solid'
  return (
    <div className="absolute inset-x-0 top-0 overflow-hidden" style={{ height }}>
      {style === 'minimal' ? (
        <div className="absolute inset-x-0 bottom-0" style={{ height: mmToPx(0.5), background: primary }} />
      ) : (
        <svg viewBox="0 0 100 100" preserveAspectRatio="none" className="absolute size-full">
          {style === 'double-wave' && <path d="M0 0H100V100C70 78 35 112 0 96Z" fill={accent} opacity={0.5} />}
          <path d={edges[style] ?? 'M0 0H100V100H0Z'} fill={header} />
          {style === 'two-tone' && <path d="M62 0H100V100H48Z" fill={accent} opacity={0.35} />}
        </svg>
      )}
      {style === 'gradient' && (
        <div
          className="absolute inset-0"
          style={{ background: `linear-gradient(120deg, ${tint(accent, 0)} 40%, ${tint(accent, 45)})` }}
        />
      )}
      <CardPatternLayer config={config} isHeader />
    </div>
  )
}

export function FooterBand({ config, height, colours: { footer, accent } }: BandProps) {
  // Both stops of the accent line stand at 25%, which gives a hard edge: a footer 40 px high gets
  // 10 px of accent above 30 px of its own colour. A style without an entry falls back to the
  // plain footer colour.
  const grounds: Record<string, string> = {
    gradient: `linear-gradient(90deg, ${footer}, ${accent})`,
    glass: tint(footer, 18),
    'accent-line': `linear-gradient(${accent} 25%, ${footer} 25%)`,
  }
  return (
    <div
      className="absolute inset-x-0 bottom-0"
      style={{ height, background: grounds[config.footer_style ?? ''] ?? footer }}
    />
  )
}

type NamesProps = {
  config: Partial<CardConfig>
  sekolah?: SchoolProfile | null
  geometry: CardGeometry
  box: Box
  colour: string
}

/** Logo, government and school. */
export function SchoolNames({ config, sekolah, geometry, box, colour }: NamesProps) {
  const logo = config.logo_url || sekolah?.logo_url
  // The cap leaves at least half a millimetre free above and below the logo, which is centred in
  // the box.
  const size = Math.min(geometry.logoSizePx, box.height - mmToPx(1))
  // The texts move right and get narrower by the same amount, so their right edge stays put: with
  // 50 aside, a box at 10 and 300 wide becomes one at 60 and 250 wide.
  const aside = logo ? size + mmToPx(1.5) : 0
  // A text is hidden by an explicit false; an unset switch shows it. Hidden entries are false here
  // and drop out in the flatMap, and Lines later drops those without text.
  const lines = [
    config.show_header_text !== false && {
      text: config.header_text?.toUpperCase(),
      size: geometry.headerFontSizePx,
    },
    config.show_subheader_text !== false && {
      text: config.subheader_text?.toUpperCase(),
      size: geometry.subheaderFontSizePx,
    },
    config.show_school_name !== false && {
      text: (config.school_name || sekolah?.nama)?.toUpperCase(),
      size: geometry.schoolNameFontSizePx,
      isBold: true,
    },
    config.show_school_address !== false && {
      text: config.school_address || sekolah?.alamat,
      size: geometry.schoolAddressFontSizePx,
    },
  ].flatMap((line) => (line ? { ...line, least: 0.65 } : []))
  return (
    <>
      {logo && (
        <StoredPhoto
          foto={logo}
          alt="Logo"
          fallback={null}
          className="absolute object-contain"
          style={{ left: box.left, top: box.top + (box.height - size) / 2, width: size, height: size }}
        />
      )}
      <Lines
        box={{ ...box, left: box.left + aside, width: box.width - aside }}
        lines={lines}
        className="justify-center text-center"
        style={{ color: colour }}
      />
    </>
  )
}
