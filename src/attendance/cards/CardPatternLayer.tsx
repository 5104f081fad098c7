/*
 * Lays a repeating or stretched pattern over a card or its header. A table maps pattern names to
 * functions that take a colour and a scale and return CSS, SVG shapes or both. The component picks
 * name, colour and opacity from the config, calls the function and puts the result into one layer
 * that ignores the pointer.
 */
import type { CSSProperties, ReactNode } from 'react'

import { tint } from './colours'
import type { CardConfig } from './rules'

type Drawing = {
  style?: CSSProperties
  /** Drawn over the whole layer, stretched to it. */
  shapes?: ReactNode
  /**
   * Belongs with the shapes, whose coordinates are given in it.
   */
  viewBox?: string
  /** Of the pattern's own strength. */
  strength?: number
}

/** A small picture that repeats. */
function tile(width: number, height: number, shapes: string): CSSProperties {
  // The namespace is required because the browser reads the picture as a document of its own.
  // Encoding is needed too: the # of a colour would otherwise start a URL fragment, and a double
  // quote would end the url().
  const svg = `<svg xmlns="http://www.w3.org/2000/svg" width="${width}" height="${height}">${shapes}</svg>`
  return { backgroundImage: `url("data:image/svg+xml,${encodeURIComponent(svg)}")` }
}

type Draw = (colour: string, scale: number) => Drawing

/**
 * Checked with satisfies instead of being annotated, so that the exact names survive as keys while
 * the functions still get their parameter types.
 */
export const patterns = {
  solid: () => ({}),
  'gradient-diagonal': (c) => ({
    style: {
      background: `linear-gradient(135deg, ${tint(c, 13)}, ${tint(c, 3)} 40%, ${tint(c, 0)} 60%, ${tint(c, 9)})`,
    },
  }),
  'gradient-radial': (c) => ({
    style: {
      background: [
        `radial-gradient(ellipse at 80% 20%, ${tint(c, 19)}, ${tint(c, 0)} 60%)`,
        `radial-gradient(ellipse at 10% 90%, ${tint(c, 12.5)}, ${tint(c, 0)} 50%)`,
      ].join(),
    },
  }),
  'wave-bottom': (c) => ({
    style: { top: 'auto', aspectRatio: '500 / 120' },
    viewBox: '0 0 500 120',
    shapes: (
      <>
        <path d="M0 60C120 10 200 110 320 60S460 30 500 50V120H0Z" fill={tint(c, 15)} />
        <path d="M0 85C100 50 220 120 340 80S460 70 500 85V120H0Z" fill={tint(c, 10)} />
      </>
    ),
  }),
  'wave-top': (c) => ({
    style: { bottom: 'auto', aspectRatio: '500 / 80' },
    viewBox: '0 0 500 80',
    shapes: <path d="M0 0H500V40C400 80 300 10 180 45S40 60 0 40Z" fill={tint(c, 12)} />,
  }),
  'diagonal-stripe': (c) => ({
    style: {
      background: `repeating-linear-gradient(45deg, ${tint(c, 7)} 0 2px, ${tint(c, 0)} 2px 16px)`,
    },
  }),
  // The scale widens the spacing and leaves the dots at 1 px: a scale of 2 puts them 24 px apart
  // instead of 12.
  dots: (c, scale) => ({
    style: {
      backgroundImage: `radial-gradient(circle, ${tint(c, 19)} 1px, ${tint(c, 0)} 1px)`,
      backgroundSize: `${12 * scale}px ${12 * scale}px`,
    },
  }),
  // Lines and circles take the full colour, so the faintness comes from the strength, not from
  // tints as in the gradients.
  circuit: (c) => ({
    strength: 0.15,
    style: tile(
      60,
      60,
      `<path d="M10 10H50V30M30 10V50M10 30H50M10 50H50" fill="none" stroke="${c}" stroke-width="1.5"/>` +
        [
          [10, 10],
          [50, 10],
          [10, 50],
          [50, 50],
          [30, 30],
        ]
          .map(([x, y]) => `<circle cx="${x}" cy="${y}" r="3" fill="${c}"/>`)
          .join(''),
    ),
  }),
  // The corners touch the middle of the tile's sides, so neighbouring diamonds meet without a gap.
  diamond: (c) => ({
    strength: 0.12,
    style: tile(24, 24, `<path d="M12 0L24 12L12 24L0 12Z" fill="none" stroke="${c}"/>`),
  }),
  'split-color': (c) => ({
    style: { background: `linear-gradient(160deg, ${tint(c, 12.5)} 45%, ${tint(c, 0)} 45%)` },
    viewBox: '0 0 100 100',
    shapes: <path d="M0 45L100 25V28L0 48Z" fill={tint(c, 20)} opacity={0.5} />,
  }),
  'arc-overlay': (c) => ({
    viewBox: '0 0 200 120',
    shapes: (
      <>
        <ellipse cx="200" cy="0" rx="160" ry="130" fill={tint(c, 8)} />
        <ellipse cx="0" cy="120" rx="120" ry="90" fill={tint(c, 6)} />
        <ellipse cx="200" cy="10" rx="140" ry="110" fill="none" stroke={tint(c, 12)} />
      </>
    ),
  }),
  // The cell ends at 21.3 and its stem runs on to 32, where the top corner of the tile below
  // begins.
  hexagon: (c) => ({
    strength: 0.13,
    // One cell, and the side that the cells of the next row share.
    style: tile(28, 32, `<path d="M14 0l14 5.3V16l-14 5.3L0 16V5.3zM14 21.3V32" fill="none" stroke="${c}"/>`),
  }),
} satisfies Record<string, Draw>

type Props = {
  config: Partial<CardConfig>
  isHeader?: boolean
  /** How much wider than on paper the dots stand. */
  scale?: number
}

/** The faint pattern over a card, or over its header. */
export function CardPatternLayer({ config, isHeader = false, scale = 1 }: Props) {
  const name = (isHeader ? config.header_pattern : config.card_pattern) ?? 'solid'
  // A minimal header has no filled band, so its pattern takes the primary colour as on the card
  // itself, not the header's text colour.
  const isOnPlain = !isHeader || config.header_style === 'minimal'
  const wanted = isOnPlain ? config.primary_color || '#2563eb' : config.header_text_color || '#ffffff'
  // A colour without a leading # is replaced by white, even if its digits would be valid: 123456
  // gives #ffffff.
  const colour = wanted.startsWith('#') ? wanted : '#ffffff'
  // An opacity of 0 is kept; the defaults apply to unset values, 20 for a header and 100 for a
  // card.
  const percent = isHeader ? (config.header_pattern_opacity ?? 20) : (config.card_pattern_opacity ?? 100)
  // A plain lookup would also find inherited members such as toString and call them as patterns.
  const draw: Draw | undefined = Object.hasOwn(patterns, name) ? patterns[name as keyof typeof patterns] : undefined
  if (!draw || name === 'solid') return null
  const { style, shapes, viewBox, strength = 1 } = draw(colour, scale)
  // Opacity comes after the spread, so a drawing cannot replace it. The drawing's other styles do
  // override the class: the waves set top or bottom to auto and so keep to one edge at their own
  // aspect ratio.
  return (
    <div
      aria-hidden
      className="pointer-events-none absolute inset-0"
      style={{ ...style, opacity: (percent / 100) * strength }}
    >
      {shapes && (
        <svg viewBox={viewBox} preserveAspectRatio="none" className="size-full">
          {shapes}
        </svg>
      )}
    </div>
  )
}
