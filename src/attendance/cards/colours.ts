import type { CardConfig } from './rules'

const WHITE = '#ffffff'
const INK = '#0f172a'

/** A six-digit colour at part of its strength, in percent. */
export const tint = (colour: string, percent: number) =>
  colour +
  Math.round(percent * 2.55)
    .toString(16)
    .padStart(2, '0')

/** How bright a colour looks, from 0 to 1. */
function brightness(colour: string) {
  const [red = 0, green = 0, blue = 0] = [1, 3, 5].map((at) => {
    const part = parseInt(colour.slice(at, at + 2), 16) / 255
    return part <= 0.04 ? part / 12.92 : ((part + 0.055) / 1.055) ** 2.4
  })
  return 0.2126 * red + 0.7152 * green + 0.0722 * blue
}

const isLight = (colour: string) => brightness(colour) > 0.75

function contrast(one: string, other: string) {
  const [dark = 0, light = 0] = [brightness(one), brightness(other)].sort((a, b) => a - b)
  return (light + 0.05) / (dark + 0.05)
}

/** The wanted colour, unless nobody could read it on this ground. */
function readable(wanted: string, ground: string) {
  if (contrast(wanted, ground) >= 2.5) return wanted
  return contrast(WHITE, ground) >= 4.5 ? WHITE : INK
}

/** What a design's colours are used for. */
export function cardColours(config: Partial<CardConfig>) {
  const primary = config.primary_color || '#2563eb'
  const second = config.secondary_color || WHITE
  // A light second colour is the card's ground, a strong one sets accents.
  const ground = isLight(second) ? second : WHITE
  const isMinimal = config.header_style === 'minimal'
  const header = isMinimal ? ground : config.header_bg_color || primary
  return {
    primary,
    ground,
    accent: isLight(second) ? primary : second,
    header,
    footer: config.footer_bg_color || config.header_bg_color || primary,
    onHeader: readable(isMinimal ? primary : config.header_text_color || WHITE, header),
    title: readable(config.header_bg_color || primary, ground),
  }
}
export type CardColours = ReturnType<typeof cardColours>
